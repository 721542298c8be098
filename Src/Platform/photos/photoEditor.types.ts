/**
 * Lets the user add stickers to a photo and crop it. `stickers`: URLs of pictures. Returns a new
 * JPEG, or the same URL if nothing was changed. `null`: closed.
 */
export type EditPhoto = (url: string, stickers: string[]) => Promise<string | null>
