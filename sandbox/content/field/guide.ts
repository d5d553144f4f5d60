// How shops are to be photographed.
import { picture } from '../../world/pictures'

/**
 * What the app asks for by id. The content is HTML and is only sent when a single article is
 * opened.
 */
interface Article {
  id: number
  title: string
  content: string
}

/**
 * The wording on the sign travels in the picture's address, so it has to be encoded: Chinese
 * characters or an ampersand would not survive there as they are.
 */
const shot = (sign: string, text: string) =>
  `<img src="${picture(`shops/${sign}.svg?${new URLSearchParams({ text })}`)}" alt="">`
/**
 * One paragraph for each text, joined without anything in between.
 */
const lines = (...texts: string[]) => texts.map((text) => `<p>${text}</p>`).join('')

type Row = [title: string, content: string]
const rows: [name: string, article: Row[]][] = [
  [
    '拍照流程',
    [
      [
        '拍照流程',
        lines(
          '1. 领取任务后，在两小时内到达门店。',
          '2. 站在门店 50 米以内，获取定位。',
          '3. 拍摄门脸照，再补充电话和营业时间。',
          '4. 提交后 1-7 个工作日完成审核，通过后发放兑换券。',
        ),
      ],
    ],
  ],
  [
    '拍照范围',
    [
      [
        '拍照范围',
        lines(
          '可以拍：有固定实体招牌、正在营业的店铺。',
          '不要拍：装修中的门店、流动摊位、公共设施，以及平台已经收录的门店。',
          '拍摄时请注意安全，尊重店员和顾客。',
        ),
      ],
    ],
  ],
  [
    '拍照示例',
    [
      [
        '门脸照',
        shot('steaming-bowl', '老街肠粉王') + lines('正对门脸，招牌文字完整清晰。有门牌号时，另外拍一张特写。'),
      ],
      ['门店地图位置', lines('站在门店门口获取定位，地图上的标记应当落在门店所在的楼栋。')],
      ['营业电话', lines('招牌、菜单、名片上的手机号或座机号，拍近一些。拍不到时，可以问过店员后手动填写。')],
      ['营业时间', lines('多半贴在门上。拍清楚每一天的时间；拍不到时，可以手动填写。')],
    ],
  ],
]

/**
 * Runs on across all categories, because an article is looked up by its id alone.
 */
let last = 0
/**
 * Numbers are handed out in reading order: '拍照流程' is 1, '拍照范围' 2, and the four examples 3 to 6. An
 * article inserted earlier moves the later ones up.
 */
const toArticle = ([title, content]: Row): Article => ({ id: (last += 1), title, content })
export const articles = rows.map(([name, article]) => ({ name, article: article.map(toArticle) }))
