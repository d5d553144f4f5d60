// How a person's record reads, row by row.
import type { SocialUserInfo } from '@/api/content/user'
import { momentText } from '@/infrastructure/utils/time'
import { appDictionaries } from '@/store/modules/dictionaries'
import type { SettingsRow } from '@/views/forms/t-col.vue'

export type ProfileField =
  'avatar' | 'bg_img' | 'nickname' | 'signature' | 'gender' | 'birthday' | 'home_city' | 'qq' | 'wechat' | 'email'
export interface ProfileRow extends SettingsRow {
  name: ProfileField
}

const titles: Record<ProfileField, string> = {
  avatar: '头像',
  bg_img: '个人主页背景',
  nickname: '昵称',
  signature: '个人签名',
  gender: '性别',
  birthday: '生日',
  home_city: '城市',
  qq: 'QQ',
  wechat: '微信号',
  email: '邮箱',
}
const types: Partial<Record<ProfileField, string>> = { avatar: 'image', bg_img: 'image', signature: 'signature' }
const membersOnly = new Set<string>(['qq', 'wechat', 'email'])

export const defaultPicture = '/images/mine/profile.png'

const texts: Partial<Record<ProfileField, (user: SocialUserInfo) => string | undefined>> = {
  gender: (user) => appDictionaries.genders.find(({ value }) => value === user.gender)?.text,
  birthday: (user) => momentText(user.birthday, 'date'),
}

export const profileRows = (user: SocialUserInfo) =>
  Object.entries(titles)
    .filter(([name]) => user.user_type === 2 || !membersOnly.has(name))
    .map(([key, title]): ProfileRow => {
      const name = key as ProfileField
      return {
        name,
        title,
        type: types[name],
        value: user[name],
        text: texts[name]?.(user),
        defaultValue: types[name] === 'image' ? defaultPicture : '未设置',
        imageIsCircle: name === 'avatar',
      }
    })
