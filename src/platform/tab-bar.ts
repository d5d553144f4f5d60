// What the tab bar shows, as far as it changes while the app runs.
import { reactive } from 'vue'

export const tabBar = reactive({
  texts: ['首页', '视频', '任务', '商城', '我的'],
  badges: {} as Record<number, string | true>,
  color: '#B9BECB',
  selectedColor: '#1B9AFF',
})
