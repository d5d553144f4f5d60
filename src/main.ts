import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from '@/app/app.vue'
import { start } from '@/app/start'
import '@/app/look.css'

await start(createApp(App).use(createPinia()))
const { takeStartSteps } = await import('@/app/start-steps')
takeStartSteps()
