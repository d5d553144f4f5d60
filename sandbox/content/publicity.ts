// Ready-made material for promotion: a tree of categories with packages of pictures, videos and files.
import type { userCenterApi } from '@/api/content/user'
import type { PublicityFile } from '@/api/content/user-records'
import { answer, operations, refuse } from '../core/server'
import { media, picture } from '../world/pictures'

interface Package {
  id: number
  category: number
  title: string
  posters: [thing: string, text: string][]
  clips?: string[]
  texts?: string
}

const categories = [
  { id: 0, name: '宣发素材', parent_id: 0 },
  { id: 1, name: '节日活动', parent_id: 0 },
  { id: 2, name: '新人福利', parent_id: 0 },
  { id: 3, name: '骑行与户外', parent_id: 0 },
  { id: 4, name: '春节', parent_id: 1 },
  { id: 5, name: '中秋', parent_id: 1 },
]

const packages: Package[] = [
  {
    id: 11,
    category: 0,
    title: '品牌介绍',
    posters: [
      ['glowing-star', '一分钟买到所需'],
      ['house', '楼下的好店都在这里'],
    ],
    clips: ['night-with-stars'],
    texts: '品牌介绍文案',
  },
  {
    id: 12,
    category: 2,
    title: '邀请好友有礼',
    posters: [
      ['wrapped-gift', '邀请好友，一起领金币'],
      ['red-envelope', '新人红包等你拆'],
    ],
    texts: '朋友圈文案九则',
  },
  { id: 13, category: 2, title: '首单立减', posters: [['shopping-bags', '第一单，更便宜']] },
  {
    id: 14,
    category: 3,
    title: '周末去海边',
    posters: [
      ['bicycle', '沿着海边骑'],
      ['sailboat', '累了就坐船回来'],
    ],
    clips: ['sunrise-over-mountains', 'water-wave'],
  },
  {
    id: 15,
    category: 4,
    title: '新春海报',
    posters: [
      ['red-paper-lantern', '新春大吉'],
      ['fireworks', '年年有余'],
    ],
    texts: '拜年短信',
  },
  { id: 16, category: 5, title: '中秋海报', posters: [['moon-cake', '人月两圆']] },
]

const textFile = (name: string): PublicityFile => ({
  url: `/sandbox/texts/${encodeURIComponent(name)}.txt`,
  origin_name: `${name}.txt`,
})

export default operations({
  'GET publicity/show/:id': answer<typeof userCenterApi.get_show_list>(({ params }) => {
    const detail = categories.find(({ id }) => String(id) === params.id)
    if (!detail) throw refuse(500, '分类不存在')
    return {
      detail,
      category: categories
        .filter(({ id, parent_id }) => id && parent_id === detail.id)
        .map(({ id, name }) => ({ id, name })),
      files: packages.filter(({ category }) => category === detail.id).map(({ id, title }) => ({ id, title })),
    }
  }),
  'GET publicity/detail/:id': answer<typeof userCenterApi.get_detail_list>(({ params }) => {
    const found = packages.find(({ id }) => String(id) === params.id)
    if (!found) throw refuse(500, '素材不存在')
    const { posters, clips = [], texts } = found
    return {
      images: posters.map(([thing, text]) => ({
        url: picture(`banners/${thing}.png?w=1372&text=${encodeURIComponent(text)}`),
        origin_name: `${text}.png`,
      })),
      video_files: clips.map((clip) => ({ url: media(`${clip}.mp4`), origin_name: `${clip}.mp4` })),
      attachment_file: texts ? [textFile(texts)] : [],
    }
  }),
})
