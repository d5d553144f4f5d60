import { createApp, effectScope, nextTick, ref } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import type { SocialUserInfo } from '@/api/content/user'
import { noAnswer } from '@/infrastructure/request/failure'
import { emit } from '@/platform/events'
import { createLife, lifeKey, onShow } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { notice } from '@/platform/ui'
import { createSandbox } from '#sandbox/index'
import { connect } from '../../../tests/connect'
import { useRecord, useRecordOf, type RecordState } from './record'

beforeEach(() => {
  notice.shown = false
})

test('a record is read anew for who logs in, but not when its user only logs in again', async () => {
  storage.remove('userInfo')
  const readBy: (string | undefined)[] = []
  useRecord(async () => {
    readBy.push(storage.get('userInfo')?.user_code)
    return '地址'
  })
  for (const user_code of ['A1', 'A1', 'B2']) {
    await new Promise((done) => {
      setTimeout(done)
    })
    storage.set('userInfo', { user_code } as SocialUserInfo)
    emit('user-came')
  }
  expect(readBy).toEqual([undefined, 'A1', 'B2'])
})

test('a record that the server refuses is told with its reason and can be asked for again', async () => {
  const answers = [
    () => {
      throw '商品已下架'
    },
    () => ({ name: '茶' }),
  ]
  const goods = useRecord(async () => answers.shift()!())
  await new Promise((done) => {
    setTimeout(done)
  })
  expect(goods).toMatchObject({ loading: false, failed: true, empty: false })
  expect(notice.text).toBe('商品已下架')
  const again = goods.next()
  // What stands below it stays meanwhile.
  expect(goods).toMatchObject({ loading: true, failed: false, begun: true })
  await again
  expect(goods).toMatchObject({ data: { name: '茶' }, loading: false, failed: false })
})

test('the newest answer counts, and what is held outlives a failure', async () => {
  const waiting: ((name: string) => void)[] = []
  const user = useRecord(
    () =>
      new Promise<string>((resolve, reject) => {
        waiting.push((name) => (name ? resolve(name) : reject('没有网络')))
      }),
  )
  const newer = user.load()
  waiting[1]!('新')
  await newer
  waiting[0]!('旧')
  const failing = user.load()
  waiting[2]!('')
  await failing
  expect(user).toMatchObject({ data: '新', failed: true })
})

test('a poll is silent while there is no network, and tells what the server refuses', async () => {
  const answers = [
    () => '待核销',
    () => {
      throw noAnswer
    },
    () => {
      throw '订单不存在'
    },
    () => {
      throw '订单不存在'
    },
  ]
  const order = useRecord(async () => answers.shift()!())
  await new Promise((done) => {
    setTimeout(done)
  })
  await order.poll()
  expect([order.data, notice.shown]).toEqual(['待核销', false])
  await order.poll()
  expect(notice.text).toBe('订单不存在')
  notice.text = ''
  await order.poll()
  expect(notice.text).toBe('')
})

test('another question takes away what belongs to the last one', async () => {
  const waiting: Record<string, (sum: number) => void> = {}
  const month = ref('一月')
  const sum = useRecordOf(month, (asked) => new Promise<number>((resolve) => (waiting[asked] = resolve)))
  waiting['一月']!(1)
  await vi.waitFor(() => expect(sum.data).toBe(1))
  month.value = '二月'
  await nextTick()
  expect(sum).toMatchObject({ data: undefined, loading: true })
  waiting['二月']!(2)
  await vi.waitFor(() => expect(sum.data).toBe(2))
})

test('what there is not stays so while it is asked for again, and is open again after a failure', async () => {
  const answers = [
    () => [],
    () => [],
    () => {
      throw noAnswer
    },
  ]
  const talks = useRecord(async () => answers.shift()!())
  await new Promise((done) => {
    setTimeout(done)
  })
  const polling = talks.poll()
  expect(talks).toMatchObject({ loading: true, empty: true })
  await polling
  expect(talks.empty).toBe(true)
  await talks.poll()
  expect(talks).toMatchObject({ failed: true, empty: false })
})

test('who has gone sets nothing off', async () => {
  const started: string[] = []
  const scope = effectScope()
  const packet = scope.run(() =>
    useRecord(
      async () => '红包',
      (name) => started.push(name),
    ),
  )!
  const again = packet.load()
  await again
  expect(started).toEqual(['红包'])
  const late = packet.load()
  scope.stop()
  await late
  expect(started).toHaveLength(1)
})

/** Makes the records of a page that shows. */
function onPage(make: () => void) {
  const life = createLife()
  const setup = () => {
    make()
    return () => undefined
  }
  createApp({ setup }).provide(lifeKey, life).mount(document.createElement('div'))
  life.show()
  return life
}

test('a page asks once for each of its records, and again after a refused tap; a covered one when it shows', async () => {
  const asked: string[] = []
  const ask = (name: string) => async () => asked.push(name)
  const life = onPage(() => {
    const shown = useRecord(ask('shown'))
    onShow(shown.refresh)
    useRecord(ask('plain'))
  })
  await nextTick()
  expect(asked.splice(0)).toEqual(['shown', 'plain'])
  life.renew()
  expect(asked.splice(0)).toEqual(['shown', 'plain'])
  life.hide()
  life.renew()
  expect(asked).toEqual([])
  life.show()
  expect(asked).toEqual(['shown', 'plain'])
})

test.each([false, true])(
  'what a record has chosen at first is chosen anew only when the record has changed (asked for by onShow: %s)',
  async (isShown) => {
    let packages = [{ name: '月卡' }, { name: '年卡' }]
    const chosen: unknown[] = []
    let record!: RecordState<typeof packages>
    const life = onPage(() => {
      record = useRecord(
        async () => structuredClone(packages),
        ([first]) => chosen.push(first!.name),
      )
      if (isShown) onShow(record.refresh)
    })
    await nextTick()
    const [first] = record.data!
    life.renew()
    await nextTick()
    await record.poll()
    expect(chosen).toEqual(['月卡'])
    expect(record.data![0]).toBe(first)
    packages = [{ name: '季卡' }]
    life.renew()
    await nextTick()
    expect(chosen).toEqual(['月卡', '季卡'])
  },
)

test('what a new look is to set off happens, also when a renewal has overtaken it', async () => {
  const arrived = vi.fn()
  let record!: RecordState<string>
  const life = onPage(() => {
    record = useRecord(async () => '评论', arrived)
  })
  await record.load()
  expect(arrived).toHaveBeenCalledTimes(1)
  const look = record.load()
  life.renew()
  await look
  await nextTick()
  expect(arrived).toHaveBeenCalledTimes(2)
})

test('who looks at what is gone by now reads so and is led away, but not by a server that is busy', async () => {
  const refused = vi.fn()
  let isThere = true
  let prize!: RecordState<string>
  const life = onPage(() => {
    prize = useRecord(
      async () => {
        if (!isThere) throw '该奖品已核销'
        return '茶'
      },
      undefined,
      refused,
    )
  })
  await vi.waitFor(() => expect(prize.data).toBe('茶'))
  isThere = false
  const busy = vi.fn(async () => Response.json({ code: 500, status: 400, message: '服务器正忙' }))
  vi.stubGlobal('fetch', busy)
  await prize.load()
  await vi.waitFor(() => expect(busy).toHaveBeenCalledTimes(2))
  await new Promise((done) => {
    setTimeout(done)
  })
  expect(refused).not.toHaveBeenCalled()
  connect(createSandbox())
  isThere = true
  await prize.load()
  isThere = false
  notice.text = ''
  life.renew()
  // What is refused next, as after a second tap, doesn't keep them.
  await prize.poll()
  await vi.waitFor(() => expect(refused).toHaveBeenCalledOnce())
  expect(notice.text).toBe('该奖品已核销')
  expect(prize.data).toBe('茶')
})

test('what the page has changed is not taken back by an answer from before', async () => {
  let answer = (_: { on: boolean }) => {}
  const settings = useRecord(
    () =>
      new Promise<{ on: boolean }>((resolve) => {
        answer = resolve
      }),
  )
  settings.data = { on: true }
  answer({ on: false })
  await Promise.resolve()
  expect(settings).toMatchObject({ data: { on: true }, loading: false })
})
