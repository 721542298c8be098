export type UploadKind = 'post' | 'story' | 'feels' | 'flick'
export type UploadStatus = 'uploading' | 'processing' | 'success' | 'failed'

/** Texts of the app, written out where they are shown. */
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

/** Where a file is on its way, and how the way was found again. */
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

/** A text of the app with its values, or what the server said. */
export type UploadMessage =
  | { text: UploadText; values?: Record<string, string | number> }
  /** In the language of whom it was said to. */
  | { said: string; isByContest?: boolean }

/** A photo or video to send, as the pickers give it. */
export interface UploadMediaItem {
  address: string
  kind: 'photo' | 'video'
  mimeType?: string
  name?: string
  caption?: string
  /** Nobody else needs its file any more: there is no second one while it is sent. */
  isHandedOver?: boolean
  /** It was made smaller before and goes out as it is. */
  isReduced?: boolean
}

/** What an upload needs to begin, and to begin again after the app was closed: nothing but JSON. */
export interface UploadTaskRequest {
  kind?: UploadKind
  /** Shown with its progress. */
  caption?: string
  /** For the work of this kind; see uploadFeatures. */
  input: object
  media?: readonly UploadMediaItem[]
}

interface UploadOutcome {
  /** What was created. */
  postId?: string
}

export interface UploadTask extends Required<UploadTaskRequest> {
  id: string
  /** Whose it is. Nobody else sees or sends it. */
  person: string
  status: UploadStatus
  message: UploadMessage
  /** Whole percent; none while it cannot be told. */
  progress?: number
  postId?: string
  createdAt: number
  /** What its work remembers from one try to the next. */
  memory: Record<string, unknown>
  /** The end of the app or of the session has interrupted it, and nobody was told so yet. */
  isJustInterrupted?: boolean
  /** See `UploadTaskContext`. */
  former?: readonly string[]
}

/** What the work of a task is given. */
export interface UploadTaskContext {
  readonly input: object
  /** Copies that outlive the app; they go when the task has ended. */
  readonly media: readonly UploadMediaItem[]
  readonly createdAt: number
  /** Aborted when the person dismisses the task or signs out. */
  readonly signal: AbortSignal
  report(progress: {
    status?: 'uploading' | 'processing'
    text: UploadText
    values?: Record<string, string | number>
    /** From 0 to 100. */
    percent?: number
  }): void
  /** What is sent from now on, also after the app was closed. Gives the lasting copies. */
  replaceMedia(media: readonly UploadMediaItem[]): Promise<readonly UploadMediaItem[]>
  recall<T>(name: string): T | undefined
  /** Stored at once; `undefined` forgets. */
  remember(name: string, value: unknown): void
  /** The keys of what there was before this task sent anything, and of what others have made since. */
  former(): readonly string[] | undefined
  noteFormer(keys: readonly string[] | undefined): void
  /** This task has made it: no other one may take it for its own. */
  claim(key: string): void
}

/** Resolves when everything is done; what it raises is what the person reads. */
export type UploadJob = (run: UploadTaskContext) => Promise<UploadOutcome>
