import { operations } from '../../core/server'

export default operations({
  'GET v1/message/totalUnreadNums': () => ({ total_unread: 0 }),
})
