export const gifs = {
  title: 'Choose a GIF',
  poweredBy: 'Powered by GIPHY',
  hint: 'Search GIFs...',
  search: 'Search',
  noneFound: 'No GIFs found for this search.',
  noneAvailable: 'No GIFs available right now.',
  notLoaded: "Couldn't load GIFs",
} as const
