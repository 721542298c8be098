import { showArea } from './areaPage'
import { showCrosshair } from './crosshairPage'

// Global, as an inline script in the HTML of each page calls one of them.
Object.assign(window, { showArea, showCrosshair })
