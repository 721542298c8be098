declare module 'leaflet/dist/images/*.png' {
  const address: string
  export default address
}
