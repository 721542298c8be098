import { createSlice, type PayloadAction } from '@reduxjs/toolkit'

export interface DraftMediaItem {
  uri: string
  type?: string
  name?: string
  caption?: string
  [field: string]: unknown
}

/** The post that is being composed. */
export interface PostDraft {
  media: DraftMediaItem[]
  caption?: string
  layout?: 'default' | 'classic' | 'modern'
  visibility?: 'PUBLIC' | 'FRIENDS' | 'PRIVATE'
  postCategory?: 'post' | 'blood' | 'food' | 'essentials'
  categoryMetadata?: Record<string, string | boolean | undefined>
}

const postSlice = createSlice({
  name: 'posts',
  initialState: { media: [] } as PostDraft,
  reducers: {
    /** Takes the whole new media list, never only what is to be added. */
    addPost(state, { payload }: PayloadAction<Partial<PostDraft> & { replaceMedia?: boolean }>) {
      const { replaceMedia: _always, ...fields } = payload
      Object.assign(state, fields)
    },
    resetPost: (): PostDraft => ({ media: [] }),
  },
})

export const { addPost, resetPost } = postSlice.actions
export const postReducer = postSlice.reducer
