import { showArea } from './areaPage'
import { showCrosshair } from './crosshairPage'

// The text of each page ends with a call of one of them.
Object.assign(window, { showArea, showCrosshair })
