import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from '@/app/app.vue'
import { start } from '@/app/start'
import '@/app/look.css'

// Without `await` here: it would cut the app's first file into fifty.
void start(createApp(App).use(createPinia()))
  .then(() => import('@/app/start-steps'))
  .then(({ takeStartSteps }) => takeStartSteps())
