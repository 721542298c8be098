/**
 * Stickers on a photo, and a free crop. `stickers`: picture addresses. Gives a new JPEG, or the same
 * address where nothing was changed. `null`: closed.
 */
export type EditPhoto = (address: string, stickers: string[]) => Promise<string | null>
