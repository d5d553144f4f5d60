import { isMobile } from '@/views/forms/patterns'

/** Words of letters and digits, joined by single signs, on both sides; a short ending. */
const email = /^[a-z\d]+(?:[_|.][a-z\d]+)*@[a-z\d]+(?:[_|.][a-z\d]+)*\.[a-z]{2,3}$/i

/** Where the mall can answer. */
export const isContact = (text: string) => isMobile(text) || email.test(text)
