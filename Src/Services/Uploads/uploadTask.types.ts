export type UploadKind = 'post' | 'story' | 'feels' | 'flick'
export type UploadStatus = 'uploading' | 'processing' | 'success' | 'failed'

/** Keys of the app's texts, translated where they are shown. */
export type UploadText =
  | 'starting'
  | 'preparing'
  | 'preparingItem'
  | 'applyingSpeed'
  | 'applyingLook'
  | UploadStep
  | 'waitingForNetwork'
  | 'uploaded'
  | 'finishing'
  | 'shared'
  | UploadProblem

/** What the upload of a file is doing: sending, or resuming after an interruption. */
export type UploadStep =
  'sending' | 'sendingVideo' | 'recovering' | 'reconnecting' | 'finalizing' | 'reestablishing'

export type UploadProblem =
  | 'failed'
  | 'interrupted'
  | 'signedOut'
  | 'tooMany'
  | 'fileGone'
  | 'fileTooLarge'
  | 'videoTooLarge'
  | 'stuck'
  | 'videoStuck'
  | 'longVideoStuck'
  | 'longVideoUnfinished'
  | 'fileUnfit'
  | 'videoUnfit'
  | 'notProcessed'
  | 'storyNotProcessed'

/** The key of a text with its values, or a finished message, such as the server's own. */
export type UploadMessage = (
  | { text: UploadText; values?: Record<string, string | number> }
  /** Shown as it is: it was translated, if possible, when the upload failed. */
  | { said: string }
) & { isByContest?: boolean }

/** A photo or video to upload. Picked media can be passed as they are. */
export interface UploadMediaItem {
  address: string
  kind: 'photo' | 'video'
  mimeType?: string
  name?: string
  caption?: string
  /** Nothing else needs the file, so the upload may move it instead of copying it. */
  isHandedOver?: boolean
  /** Already compressed, or to be uploaded without compression. */
  isReduced?: boolean
}

/** Must be plain JSON: it is stored, so that the upload can continue after the app was closed. */
export interface UploadTaskRequest {
  kind?: UploadKind
  /** A text to show next to the progress. */
  caption?: string
  /** What the job needs besides the media, such as the text of a post. `kind` selects the job. */
  input: object
  media?: readonly UploadMediaItem[]
}

interface UploadOutcome {
  /** The id of the post or story that was created. */
  postId?: string
}

export interface UploadTask extends Required<UploadTaskRequest> {
  id: string
  /** The id of the person who started it. The task is hidden from others on this phone. */
  person: string
  status: UploadStatus
  message: UploadMessage
  /** In whole percent; absent while unknown. */
  progress?: number
  postId?: string
  createdAt: number
  /** What its job stores from one try to the next. */
  memory: Record<string, unknown>
  /** Was running when the app closed or the session ended: the person must still be notified. */
  isJustInterrupted?: boolean
  /** Keys of what existed before the first try, so that a retry recognises its own result. */
  former?: readonly string[]
}

/** What a job can read and do while it runs. */
export interface UploadTaskContext {
  readonly input: object
  /** Files in permanent storage. They are deleted once the task is done or dismissed. */
  readonly media: readonly UploadMediaItem[]
  readonly createdAt: number
  /** Aborted when the person dismisses the task or the session ends. */
  readonly signal: AbortSignal
  report(progress: {
    status?: 'uploading' | 'processing'
    text: UploadText
    values?: Record<string, string | number>
    /** From 0 to 100. */
    percent?: number
  }): void
  /** Replaces the files to upload, also for later tries. Resolves to their permanent copies. */
  replaceMedia(media: readonly UploadMediaItem[]): Promise<readonly UploadMediaItem[]>
  recall<T>(name: string): T | undefined
  /** Stored at once; `undefined` deletes the value. */
  remember(name: string, value: unknown): void
  /** Keys of what existed before the first try, and of what other tasks have created since. */
  previousItemKeys(): readonly string[] | undefined
  storePreviousItemKeys(keys: readonly string[] | undefined): void
  /** Tells the other tasks that this one created `key`, so that none takes it for its own. */
  claimItemKey(key: string): void
}

/** Resolves when everything is done. If it throws, the task has failed and the person sees why. */
export type UploadJob = (task: UploadTaskContext) => Promise<UploadOutcome>
