import { expect, test } from 'vitest'
import { loadRegions, lookupRegionCodes, regionNameByCode, regionText } from './regions'

test.each([
  ['深圳市', '南山区', '4403', '440305'],
  ['深圳市', '没有的区', '4403', ''],
  ['北京市', '朝阳区', '1101', '110105'],
  // A province's own counties have no city of their name, and Chongqing has two groups of districts.
  ['湖北省', '仙桃市', '4290', '429004'],
  ['重庆市', '城口县', '5002', '500229'],
  ['东莞市', '', '4419', '441900'],
  ['', '', '', ''],
])('the codes of %s %s', async (city, district, city_code, area_code) => {
  expect(await lookupRegionCodes(city, district)).toEqual({ city_code, area_code })
})

test('every region has a name by its code and says it once in a text', async () => {
  expect(await Promise.all(['44', '4403', 440305, '440399', ''].map(regionNameByCode))).toEqual([
    '广东省',
    '深圳市',
    '南山区',
    '',
    '',
  ])
  const texts = (await loadRegions()).flatMap((province) =>
    province.children!.map((city) => regionText([province, city, city.children![0]!])),
  )
  expect(texts).toEqual(
    expect.arrayContaining(['北京市东城区', '重庆市城口县', '湖北省仙桃市', '广东省东莞市', '河北省石家庄市长安区']),
  )
})
