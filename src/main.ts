import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from '@/app/app.vue'
import { start } from '@/app/start'
import '@/app/look.css'

start(createApp(App).use(createPinia()))
