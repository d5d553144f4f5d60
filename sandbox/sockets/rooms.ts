import { dialogSocket } from '../core/dialogs'

export default dialogSocket('group_explosive')
