// Runs in the browser, in place of the web map service: just what src/utils/webMap calls, without a key.
import { MapView, Marker } from './mapView.ts'
import { Geocoder, PlacesService } from './services.ts'

const libraries = new URL(document.currentScript?.getAttribute('src') ?? '').searchParams.get('libraries')

Object.assign(window, {
  google: {
    maps: {
      Map: MapView,
      Marker,
      Geocoder,
      event: { clearInstanceListeners: (map: MapView) => map.clearListeners() },
      ...(libraries === 'places' && { places: { PlacesService } }),
    },
  },
})
