/** Stickers and a free crop on a photo. `stickers`: picture addresses. `null`: closed without a change. */
export type EditPhoto = (address: string, stickers: string[]) => Promise<string | null>
