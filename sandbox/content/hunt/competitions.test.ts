/*
 * Plays competitions through in a sample world whose clock the tests move by hand, from setting up
 * and joining to the prizes or the cancelling. begun creates the world and one competition, and
 * returns helpers bound to both. Finds are made directly with award, without a hunt. The stock of
 * the bag shows where prizes went: setting up lowers it, and prizes that nobody wins raise it
 * again.
 */
import { describe, expect, it } from 'vitest'
import { createWorld, day } from '../../core/world'
import { buyer, codeOf, merchant } from '../../world/people'
import { competitionBy, isOn, join, ranksOf, remove, setUp, stageOfGame, type Group } from './competitions'
import { award } from './prizes'
import { hunt, placementBy, treasureBy } from './records'
import { sampleTreasures } from './samples'

const player = buyer.user_code
const rival = codeOf('苏小满')
const treasureNamed = (wanted: string) => sampleTreasures(0).find(({ name }) => name === wanted)!.id
const [noodles, croissant] = [treasureNamed('招牌牛肉面一碗'), treasureNamed('现烤可颂一只')]
/** No other competition's prize. */
const bag = treasureNamed('帆布购物袋一只')

/** A competition of the merchant in the first activity, where noodles for 28 元 and a croissant for 16 lie. */
function begun(...groups: Partial<Omit<Group, 'players'>>[]) {
  const world = createWorld()
  hunt(world)
  // Read before setUp takes the prizes, so that left() can be compared with it.
  const stock = treasureBy(world, bag).stock
  // The defaults make a group for any number of players that begins with its first one, since a
  // least of 0 still needs somebody.
  const game = setUp(world, merchant.user_code, {
    store: 1,
    activity: 1,
    name: '测试赛',
    days: 2,
    groups: groups.map((group) => ({ size: 0, least: 0, prizes: [bag], ranked_by: 'number', from: 1, ...group })),
  })
  // The treasure's id also serves as the id of its placement, so this works only for samples where
  // the two agree.
  const find = (code: string, treasure: number) => award(world, code, treasure, { placement: treasure })
  const prizesOf = (code: string) =>
    hunt(world).finds.filter((one) => one.player === code && 'game' in one.source && one.source.game === game.id)
  return { world, game, stock, find, prizesOf, left: () => treasureBy(world, bag).stock }
}

describe('a competition', () => {
  it('runs from its first player to the prizes: only what was found meanwhile counts', () => {
    const { world, game, stock, find, prizesOf, left } = begun({
      prizes: [bag, bag, bag],
      ranked_by: 'value',
      from: 20,
    })
    // ranksOf counts only finds from the competition's own activity, so the noodles must lie in
    // activity 1 for the scores below to mean anything.
    expect(placementBy(world, noodles).activity).toBe(1)
    expect([stageOfGame(world, game), left()]).toEqual([0, stock - 3])
    find(player, noodles)
    // Puts the find above before the beginning. In the same millisecond it would still count.
    world.advance(1000)
    join(world, game, 0, player)
    join(world, game, 0, rival)
    join(world, game, 0, codeOf('阿南'))
    world.advance(1000)
    find(rival, noodles)
    find(player, noodles)
    find(player, croissant)
    find(codeOf('阿南'), croissant)
    // The player has 28 + 16 = 44, without the early noodles. 阿南 has 16, which is below the 20
    // needed for the list.
    expect(ranksOf(world, game, game.groups[0]!).map(({ code, score }) => [code, score])).toEqual([
      [player, 44],
      [rival, 28],
    ])

    world.advance(2 * day)
    find(rival, noodles)
    expect(stageOfGame(world, game)).toBe(2)
    expect([player, rival, codeOf('阿南')].map((code) => prizesOf(code).length)).toEqual([1, 1, 0])
    // Nobody had the third place.
    expect(left()).toBe(stock - 2)
  })

  it('waits until a group has enough players, and others of its groups still wait', () => {
    const { world, game } = begun({ size: 5, least: 2 }, { size: 2, least: 2 })
    const [five, two] = game.groups as [Group, Group]
    join(world, game, 5, player)
    expect([stageOfGame(world, game), isOn(world, game, five)]).toEqual([0, false])
    join(world, game, 5, rival)
    join(world, game, 2, codeOf('阿南'))
    // The competition is on because the group of five has its two players, but the group of two
    // has only one and can't hunt yet.
    expect([stageOfGame(world, game), isOn(world, game, five), isOn(world, game, two)]).toEqual([1, true, false])
  })

  it('takes nobody twice, nobody into a full group and nobody when it is over', () => {
    const { world, game } = begun({ size: 2, least: 2 }, {})
    join(world, game, 2, player)
    join(world, game, 2, rival)
    // One group per competition: the player is already in the group of two, so the open one
    // refuses as well.
    expect(() => join(world, game, 0, player)).toThrow(expect.objectContaining({ message: '您已报名该比赛' }))
    expect(() => join(world, game, 2, codeOf('阿南'))).toThrow(expect.objectContaining({ message: '该组别已满员' }))
    expect(() => remove(world, game)).toThrow(expect.objectContaining({ message: '比赛正在进行，结束后才能删除' }))
    // Exactly two days after the beginning, the moment of the end already counts as over.
    world.advance(2 * day)
    expect(() => join(world, game, 0, codeOf('阿南'))).toThrow(expect.objectContaining({ message: '比赛已结束' }))
  })

  it('gives its prizes back when nobody came, or when it is taken back', () => {
    const waiting = begun({})
    // Far enough to pass the end of the activity, which is where a competition without players
    // ends.
    waiting.world.advance(60 * day)
    expect([stageOfGame(waiting.world, waiting.game), waiting.left()]).toEqual([2, waiting.stock])

    const { world, game, stock, left } = begun({})
    remove(world, game)
    // Passes the end that setUp had planned. The bag came back with remove and mustn't come back a
    // second time.
    world.advance(60 * day)
    expect(left()).toBe(stock)
    expect(() => competitionBy(world, game.id)).toThrow(expect.objectContaining({ message: '比赛不存在' }))
  })
})
