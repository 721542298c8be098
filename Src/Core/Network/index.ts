export { addressOf, BASE_URL, resolveImageUrl, V2_BASE_URL } from './addresses'
export { type DeviceIdentityHeaders, getDeviceIdentityHeaders } from './deviceIdentity'
export { API_ENDPOINTS } from './endpoints'
export {
  beforeSending,
  extractApiErrorMessage,
  fitText,
  getApiErrorFallbackMessage,
  isDenied,
  isNotFound,
  isRateLimited,
  isRefusal,
  isSessionOver,
  isTransferFailure,
  isUnclear,
  NothingSent,
  normalizeTransportErrorMessage,
  RequestError,
  sanitizeApiErrorMessage,
  says,
} from './errors'
export {
  type CallOptions,
  exchange,
  FetchClient,
  type FormOptions,
  onForbidden,
  setAuthInvalidHandler,
  uploadFormData,
} from './FetchClient'
export { type ApiResponse, contentOf, type ReadReply, reasonIn } from './reply'
export { DHAKA_AHEAD_MS, dhakaClock, serverNow } from './serverClock'
