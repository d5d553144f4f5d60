// The feed and the home tab.
import { defineStore } from 'pinia'
import { homeApi } from '@/api/home'

export const useHomeStore = defineStore('home', () => {
  return {
    attentionAPI: async (fields: Parameters<typeof homeApi.attentionAPI>[0]) => { await homeApi.attentionAPI(fields) },
  }
})
