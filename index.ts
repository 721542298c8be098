import { registerRootComponent } from 'expo'
import { App } from '@/Navigation/App'

registerRootComponent(App)
