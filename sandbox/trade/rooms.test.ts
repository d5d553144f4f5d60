import { expect, test } from 'vitest'
import { createSandbox } from '../index'
import { codeById } from '../world/people'
import { roomTypeBy, rooms, takeSeat } from './rooms'
import { balanceOf, pay } from './wallets'

test('a full room pays its owner and goes on as two', () => {
  const { world } = createSandbox()
  const type = { ...roomTypeBy(world, 10), id: 1, points: 30 }
  rooms(world).types.push(type)
  const points = `points of store ${type.store}` as const
  const exitPoints = `exit points of store ${type.store}` as const
  const people = [8, 9, 10, 11, 12, 13, 14].map(codeById)
  const [owner = ''] = people
  const before = balanceOf(world, owner, exitPoints)

  for (const person of people) {
    pay(world, person, points, 30 - balanceOf(world, person, points), { cause: 'test', title: '' })
    takeSeat(world, person, type)
    expect(balanceOf(world, person, points)).toBe(0)
  }

  const [full, ...next] = rooms(world).rooms.filter((room) => room.type === type)
  expect(full!.ended_at).toBeDefined()
  expect(next.map(({ seats }) => seats.map(({ person }) => people.indexOf(person)))).toEqual([
    [1, 3, 4],
    [2, 5, 6],
  ])
  expect(balanceOf(world, owner, exitPoints)).toBe(before + 60)
  expect(() => takeSeat(world, people[1]!, type)).toThrow()
})
