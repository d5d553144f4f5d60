// What lies beside the phone on a wide screen, while the sandbox stands in for the servers: who one can be, the SMS that arrive,
// and the time. Not part of production builds.
import { createApp } from 'vue'
import { appConfig } from '../settings'
import Desk from './desk.vue'

if (appConfig.smsInboxUrl) createApp(Desk).mount(document.body.appendChild(document.createElement('aside')))
