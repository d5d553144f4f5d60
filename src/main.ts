// First, so that everything else can depart from them.
import '@/app/older-engines'
import '@/app/look.css'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from '@/app/app.vue'
import { fetchTabs, loadComponent } from '@/app/page-modules'
import { start } from '@/app/start'
import { system } from '@/platform/device/system'
import { bringBackStorage } from '@/platform/storage-copy'

// At a tap on a field an iPhone would enlarge the whole app, and its web view leaves it so. In Safari people can still do it themselves.
if (system.name === 'ios')
  document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1'

// Without `await` here: it would cut the app's first file into fifty.
void bringBackStorage()
  .catch((failure) => console.warn('storage begins anew', failure))
  .then(() => start(createApp(App).use(createPinia())))
  .then(() => import('@/app/start-steps'))
  .then(({ takeStartSteps }) => takeStartSteps())
  .then(fetchTabs)
  .then(async () => (await import('@/platform/pages/ahead')).fetchAhead(loadComponent))
  .then(() => {
    if (import.meta.env.VITE_APP_ENV !== 'prod') void import('@/app/beside')
  })
