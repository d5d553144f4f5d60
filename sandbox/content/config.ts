// The switches that the server hands to every app at its start.
import type { userCenterApi } from '@/api/content/user'
import { answer, operations } from '../core/server'
import { codePicture } from '../world/pictures'
import { serviceCharge } from './earning/tasks/amounts'

export default operations({
  'GET config/default': answer<typeof userCenterApi.getConfigDefaultApi>(({ http }) => ({
    // Above every installed version: an app at or beyond it is under review and hides half of itself.
    new_version: '9.9.9',
    filter_phone: '13800009999',
    order_jump_method: 2,
    ai_assistant: 'true',
    my_order: 'true',
    my_wallet: 'true',
    ai_jump_method: 1,
    withdrawal_jump_method: 1,
    reward_service_charge: serviceCharge,
    platform_customer_qrcode: new URL(codePicture('quvaro-service'), http.req.url).href,
  })),
  'GET ai/cozeToken': answer<typeof userCenterApi.getCozeToken>(() => ({ access_token: 'sandbox-bot-token' })),
})
