export { createWebMap, type WebMap } from './map'
export type { NearbyAnswer, PlaceFinder, PlacesAnswer } from './places'
export { ensureGoogle } from './script'
