// Ready-made texts of the publicity material, under /texts/NAME.txt.
import { Hono } from 'hono'

/**
 * The key is the file name without its ending, and each item of a list is one text.
 */
const texts: Record<string, string[]> = {
  品牌介绍文案: [
    '一分钟买到所需，一小时看到世界。',
    '楼下的面馆、街角的花店、隔壁的驿站，都在 Quvaro。',
    '逛一逛、聊一聊、赚一点，日子就这样热闹起来。',
  ],
  朋友圈文案九则: [
    '今天的早餐，是楼下阿姨多加的一个蛋。',
    '在 Quvaro 找到了一起骑车的人。',
    '新人红包到手，晚上加个菜。',
    '把闲着的周末，换成一张寻宝地图。',
    '下单、取件、道谢，一气呵成。',
    '原来附近有这么多好店。',
    '邀请你来，金币分你一半。',
    '拍了一家店，收到一份奖励。',
    '认真生活的人，都在这里。',
  ],
  拜年短信: ['新春快乐，万事顺意。', '愿新的一年，想买的都降价，想见的都在附近。'],
}

export default () =>
  new Hono().get('/texts/:file', (http) => {
    // The ending is cut only at the end of the name, so a file is found with or without it.
    const lines = texts[http.req.param('file').replace(/\.txt$/, '')]
    return lines ? http.text(lines.join('\n\n')) : http.notFound()
  })
