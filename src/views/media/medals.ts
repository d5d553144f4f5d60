// The medals of the platform, by the names that the servers have for them.
import type { Component } from 'vue'
import type { MedalKey } from '@/api/content/user'
import Calendar from '~icons/fluent-emoji-flat/spiral-calendar'
import First from '~icons/fluent-emoji-flat/1st-place-medal'
import Military from '~icons/fluent-emoji-flat/military-medal'
import Second from '~icons/fluent-emoji-flat/2nd-place-medal'
import Third from '~icons/fluent-emoji-flat/3rd-place-medal'

export const medals: Record<MedalKey, { label: string; icon: Component }> = {
  expert_teacher: { label: '达人导师', icon: Military },
  assistant_colonel: { label: '副团长', icon: Third },
  colonel: { label: '团长', icon: Second },
  big_colonel: { label: '大团长', icon: First },
  sign_in: { label: '签到达人', icon: Calendar },
}
