// Runs in the browser, in place of the web map service: just what src/utils/webMap calls, without a key.
import { MapView } from './mapView.ts'
import { Marker } from './marker.ts'
import { Geocoder, PlacesService } from './services.ts'

const libraries = new URL(document.currentScript?.getAttribute('src') ?? '').searchParams.get('libraries')

class Size {
  constructor(
    readonly width: number,
    readonly height: number,
  ) {}
}

Object.assign(window, {
  google: {
    maps: {
      Map: MapView,
      Marker,
      Size,
      // Every picture is anchored at its middle.
      Point: Size,
      SymbolPath: { CIRCLE: 0 },
      Geocoder,
      event: { clearInstanceListeners: (map: MapView) => map.clearListeners() },
      ...(libraries === 'places' && { places: { PlacesService } }),
    },
  },
})
