// From a tap on a shop to its prize: which dialog the player sees, and what the next step asks of the server.
import { reactive } from 'vue'
import type {
  BoxTaskInfo,
  RoadmapTreasure,
  TreasureTask,
  TreasureTaskTag,
  TreasureType,
} from '@/api/earning/hunt-records'
import { exactlyOnce } from '@/infrastructure/request/exactly-once'
import { quietly } from '@/infrastructure/request/failure'
import { onRenewal } from '@/platform/pages'
import { needPlace } from '@/infrastructure/utils/location'
import { scanFor } from '@/infrastructure/utils/scan-for'
import { toast } from '@/platform/ui'
import { useTreasureStore } from '@/store/modules/treasure'
import { useAction } from '@/views/page/timing'
import type { Ask } from '@/packages/save-money/views/components/ask-dialog.vue'

export type Step = 'boxes' | 'tasks' | 'video' | 'password' | 'chest' | 'prize' | 'nothing'

const runningElsewhere = 8111

export const tasksToDo = (info: BoxTaskInfo | undefined) =>
  info?.task_user.task_data.filter(({ task_tag }) => info.task_user.verify_code[task_tag]?.status === 2) ?? []

/** `path` names its shops. `closed` runs when the last dialog goes: the path may look different then. */
export function useBoxes(ask: Ask, path: () => number[], closed: () => void) {
  const hunt = useTreasureStore()
  let shop = 0
  let box = { roadmap_treasure_id: 0 }

  const game = reactive({
    open: false,
    step: 'boxes' as Step,
    boxes: [] as RoadmapTreasure[],
    info: undefined as BoxTaskInfo | undefined,
    tag: 'watch-video' as TreasureTaskTag,
    video: '',
    password: '',
    prize: 'red_packet' as TreasureType,
  })
  const show = (step: Step) => Object.assign(game, { step, open: true })

  async function look(id: number) {
    shop = id
    game.boxes = await hunt.getRoadmapTreasure({ roadmap_id: id })
    show('boxes')
  }

  async function loadTasks() {
    game.info = await hunt.getUserTask(box)
    // The prize could not be taken the last time.
    show(tasksToDo(game.info).length ? 'tasks' : 'chest')
  }

  const newestPrize = async () => (await hunt.getTreasureMyList({ page: 1, page_size: 1, status: '' })).items[0]
  async function extract() {
    const reply = await exactlyOnce(() => hunt.extractTreasure(box), newestPrize)
    const type = reply?.type ?? (await newestPrize())!.win_treasure_type
    if (type === 'empty') return show('nothing')
    game.prize = type
    show('prize')
  }

  /** Another box has its tasks under way, maybe that of another shop: the player goes on with them or gives them up. */
  async function settleRunning() {
    const begun = await Promise.all(
      path().map(async (at) => {
        const boxes = await hunt.getRoadmapTreasure({ roadmap_id: at })
        return boxes.flatMap(({ id, task_status }) => (task_status === 1 ? { at, id } : []))
      }),
    )
    const [running] = begun.flat()
    if (!running) return toast('其他寻宝活动中还有进行中的任务，请先去完成或放弃')
    box = { roadmap_treasure_id: running.id }
    const goOn = await ask({
      title: '温馨提示',
      content: '存在进行中任务的宝箱，无法开启其他宝箱',
      cancelText: '放弃任务',
      confirmText: '继续完成',
    })
    if (goOn) {
      shop = running.at
      return loadTasks()
    }
    if (goOn === undefined) return undefined
    await hunt.cancelUserTask(box)
    toast('放弃成功')
    return look(shop)
  }

  async function open(id: number) {
    const asked = { roadmap_treasure_id: id }
    const result = await hunt.openTreasure(asked).catch((failure: { code?: number }) => {
      if (failure.code !== runningElsewhere) throw failure
    })
    if (!result) return settleRunning()
    box = asked
    if (!result.is_win) return show('nothing')
    return result.is_task === 1 ? loadTasks() : extract()
  }

  function obtained(password?: string) {
    if (!password) return
    game.password = password
    show('password')
  }

  async function checkIn() {
    const place = await needPlace()
    if (!place) return
    const where = { u_long: String(place.longitude), u_lat: String(place.latitude) }
    return obtained((await hunt.obtainThePassword({ ...box, task_tag: game.tag, ...where })).verify_code)
  }

  async function scanCard() {
    const code = await scanFor('zelpo:')
    if (code === undefined) return
    const { command } = await hunt.getReachStoreCardVerifyCode({
      verify_code: code,
      user_task_id: game.info!.task_user.id,
    })
    if (!command?.verify_code) return toast('无法获取到达店口令')
    obtained(command.verify_code)
  }

  async function start({ task_tag, video_url = '' }: TreasureTask) {
    game.tag = task_tag
    if (task_tag === 'location-sign') return checkIn()
    if (task_tag === 'reach-store-card') return scanCard()
    game.video = video_url
    return show('video')
  }

  async function submit({ task_tag }: TreasureTask, verify_code: string) {
    const left = tasksToDo(game.info).length
    await exactlyOnce(
      () => hunt.submitTask({ ...box, task_tag, verify_code }),
      async () => tasksToDo(await hunt.getUserTask(box)).length,
      left,
    )
    toast('提交任务成功')
    if (left === 1) show('chest')
    else await loadTasks()
  }

  // One step at a time, whichever picture or button is tapped. A box that can't be opened may have been open already.
  const steps = useAction((step: () => unknown) => Promise.resolve(step()))
  onRenewal(() => {
    // An empty chest may have been opened without an answer: its box tells.
    if (game.open && (game.step === 'boxes' || game.step === 'chest')) quietly(look(shop))
  })
  return Object.assign(game, {
    look: (id: number) => steps.run(() => look(id)),
    openBox: (id: number) => steps.run(() => open(id)),
    start: (task: TreasureTask) => steps.run(() => start(task)),
    watched: () =>
      steps.run(async () =>
        obtained((await hunt.obtainThePassword({ ...box, task_tag: game.tag, u_long: '', u_lat: '' })).verify_code),
      ),
    submit: (task: TreasureTask, password: string) => steps.run(() => submit(task, password)),
    loadTasks: () => steps.run(loadTasks),
    extract: () => steps.run(extract),
    close() {
      game.open = false
      closed()
    },
  })
}

export type Boxes = ReturnType<typeof useBoxes>
