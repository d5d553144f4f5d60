// Where the sample world happens: 深圳, in GCJ-02 degrees.
import gcoord from 'gcoord'

export interface Place {
  name: string
  district: string
  /** The part of the district that parcels are sorted by. */
  town: string
  longitude: number
  latitude: number
}

const place = (name: string, district: string, town: string, longitude: number, latitude: number): Place => ({
  name,
  district,
  town: `${town}街道`,
  longitude,
  latitude,
})

/** The middle of the city, where the sandbox's phones are. */
export const centre = place('市民中心', '福田区', '莲花', 114.0596, 22.5431)

export const places = {
  市民中心: centre,
  莲花山公园: place('莲花山公园', '福田区', '莲花', 114.0583, 22.5553),
  华强北: place('华强北步行街', '福田区', '华强北', 114.0877, 22.5466),
  岗厦: place('岗厦村', '福田区', '福田', 114.0712, 22.5367),
  景田: place('景田北街', '福田区', '莲花', 114.0433, 22.5568),
  水围: place('水围村', '福田区', '福田', 114.0614, 22.5249),
  车公庙: place('车公庙', '福田区', '沙头', 114.0262, 22.5364),
  红树林: place('红树林生态公园', '福田区', '沙头', 114.0213, 22.5232),
  香蜜湖: place('香蜜公园', '福田区', '香蜜湖', 114.0245, 22.5487),
  八卦岭: place('八卦岭美食街', '福田区', '园岭', 114.0989, 22.5619),
  深圳湾: place('深圳湾公园', '南山区', '沙河', 113.9522, 22.5217),
  蛇口: place('蛇口渔港', '南山区', '蛇口', 113.9236, 22.4832),
  海上世界: place('海上世界', '南山区', '招商', 113.9163, 22.4873),
  华侨城: place('华侨城创意文化园', '南山区', '沙河', 113.9894, 22.5404),
  科技园: place('科技园', '南山区', '粤海', 113.9497, 22.5409),
  南头古城: place('南头古城', '南山区', '南头', 113.9231, 22.5437),
  东门: place('东门老街', '罗湖区', '东门', 114.1207, 22.5461),
  翠竹: place('翠竹公园', '罗湖区', '翠竹', 114.1307, 22.5598),
  梧桐山: place('梧桐山', '罗湖区', '东湖', 114.2031, 22.5846),
  大梅沙: place('大梅沙海滨公园', '盐田区', '梅沙', 114.3066, 22.5934),
} satisfies Record<string, Place>

export type PlaceKey = keyof typeof places

export type Point = readonly [longitude: number, latitude: number]

/** Metres as the crow flies. */
export const metres = ([x1, y1]: Point, [x2, y2]: Point) =>
  Math.hypot((x1 - x2) * Math.cos((y1 * Math.PI) / 180), y1 - y2) * 111_195

/** "800m", "1.2km". */
export const farText = (far: number) => (far < 1000 ? `${Math.round(far)}m` : `${(far / 1000).toFixed(1)}km`)

/** What is written as "longitude,latitude"; nothing without both. */
export function pointIn(text: unknown): Point | undefined {
  const [longitude, latitude] = String(text ?? '')
    .split(',')
    .map(Number)
  return longitude && latitude ? [longitude, latitude] : undefined
}

/** Longitude and latitude on the map of a phone that says "latitude,longitude" in WGS-84; nothing without both. */
export function placeOfPhone(text: unknown) {
  const [latitude, longitude] = String(text ?? '')
    .split(',')
    .map(Number)
  return latitude && longitude
    ? gcoord.transform([longitude, latitude] as [number, number], gcoord.WGS84, gcoord.GCJ02)
    : undefined
}
