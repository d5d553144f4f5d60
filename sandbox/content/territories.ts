// Territories: districts that people own and put a notice board up in.
import type { territoryApi } from '@/api/earning/territory'
import { answer, operations, refuse } from '../core/server'
import { slice } from '../core/world'
import { codeOf } from '../world/people'

/** Pictures on the boards, by the district's code. */
export const boards = slice(() => new Map<string, string>())

/** Who owns a district: `user_code` by the district's code. */
export const landlords = slice(() => new Map([['440304', codeOf('许嘉禾')], ['440305', codeOf('程屿')]]))

export default operations({
  'POST landlord/setting': answer<typeof territoryApi.landlordSettingApi>(({ world, me, data: { area_code, board } }) => {
    if (!me || !area_code) throw refuse(500, '请选择领地')
    boards(world).set(area_code, board)
  }),
})
