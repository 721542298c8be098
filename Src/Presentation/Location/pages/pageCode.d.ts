/** Written by scripts/writeMapPages.js: the code and the style that both map pages run on. */
export const script: string
export const style: string
