// The markers of a map. Only those in and around what is shown are drawn, however many there are.
import { DivIcon, Marker, type Map as LeafletMap, type Point } from 'leaflet'
import type { Place } from './places'

export interface MapMarker extends Place {
  /** Address of its picture, which is shown round. */
  picture: string
  /** The label for screen readers; with `labelled` it is visible. */
  name: string
  labelled?: boolean
  /** Width in px. */
  size: number
  /** Colour of a pin around the picture, whose tip is at the place. Without one the picture's middle is. */
  pin?: string
  /** There is a video behind it. */
  plays?: boolean
}

const element = (name: string, className: string, content: Partial<HTMLElement & HTMLImageElement> = {}) =>
  Object.assign(document.createElement(name), { className, ...content })

function draw({ picture, name, labelled, size, pin, plays }: MapMarker) {
  const body = element('span', 'map-marker')
  body.style.setProperty('--size', `${size}px`)
  if (pin) body.style.setProperty('--pin', pin)
  body.append(element('img', '', { src: picture, alt: '', draggable: false }))
  if (plays) body.append(element('i', 'plays'))
  if (labelled) body.append(element('b', '', { textContent: name }))
  const height = pin ? size * 1.35 : size
  return new DivIcon({
    html: body,
    className: pin ? 'map-pin' : 'map-picture',
    iconSize: [size, height],
    iconAnchor: [size / 2, pin ? height : size / 2],
  })
}

/** Drawn without a layer of its own: the browser would composite a hundred layers in every frame. */
const FlatMarker = Marker.extend({
  _setPos(
    this: Marker & { _icon: HTMLElement & { _leaflet_pos: Point }; _zIndex: number; _resetZIndex: () => void },
    place: Point,
  ) {
    this._icon._leaflet_pos = place
    this._icon.style.transform = `translate(${place.x}px,${place.y}px)`
    this._zIndex = place.y + (this.options.zIndexOffset ?? 0)
    this._resetZIndex()
  },
}) as unknown as typeof Marker

const covers = (one: DOMRect, other: DOMRect) =>
  one.left < other.right && other.left < one.right && one.top < other.bottom && other.top < one.bottom

/** A name that would cover another one waits until the map is closer. */
function spaceNames(markers: Iterable<Marker>) {
  const taken: DOMRect[] = []
  for (const marker of markers) {
    const name = marker.getElement()!.querySelector('b')
    if (!name) continue
    const box = name.getBoundingClientRect()
    const isFree = !taken.some((other) => covers(box, other))
    name.style.visibility = isFree ? '' : 'hidden'
    if (isFree) taken.push(box)
  }
}

export function keepMarkers<Item extends MapMarker>(map: LeafletMap, onTap: (marker: Item) => void) {
  let all: readonly Item[] = []
  const drawn = new Map<Item, Marker>()

  function update() {
    // Half a screen to each side is drawn ahead.
    const area = map.getBounds().pad(0.5)
    const wanted = new Set(all.filter(({ latitude, longitude }) => area.contains([latitude, longitude])))
    for (const [item, marker] of drawn) {
      if (wanted.has(item)) continue
      marker.remove()
      drawn.delete(item)
    }
    for (const item of wanted) {
      if (drawn.has(item)) continue
      const marker = new FlatMarker([item.latitude, item.longitude], { icon: draw(item) })
        .on('click', () => onTap(item))
        .addTo(map)
      marker.getElement()!.ariaLabel = item.name
      drawn.set(item, marker)
    }
    spaceNames(drawn.values())
  }
  map.on('moveend', update)
  return (items: readonly Item[]) => {
    all = items
    update()
  }
}
