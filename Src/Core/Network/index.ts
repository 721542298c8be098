export { BASE_URL, resolveImageUrl, serverUrl, V2_BASE_URL } from './baseUrls'
export { type DeviceIdentityHeaders, getDeviceIdentityHeaders } from './deviceIdentity'
export { API_ENDPOINTS } from './endpoints'
export {
  displayableText,
  extractApiErrorMessage,
  getApiErrorFallbackMessage,
  hasMessage,
  isConnectionError,
  isCredentialRefusal,
  isFinalRefusal,
  isNotFound,
  isRateLimited,
  isSessionOver,
  mayHaveSucceeded,
  NotSentError,
  normalizeTransportErrorMessage,
  RequestError,
  sanitizeApiErrorMessage,
  throwNotSentIfFails,
} from './errors'
export {
  type CallOptions,
  FetchClient,
  type FormOptions,
  onForbidden,
  sendRequest,
  setAuthInvalidHandler,
  uploadFormData,
} from './FetchClient'
export { type ApiResponse, type ParsedResponse, payloadOf, refusalReason } from './response'
export { DHAKA_OFFSET_MS, serverNow, toDhakaClock } from './serverClock'
