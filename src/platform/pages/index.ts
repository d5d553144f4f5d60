export * from './life'
export * from './links'
export * from './page'
export { pressBack, takeBackKey, watchOverlays } from './back-key'
export {
  goBack,
  isAlike,
  isPageComing,
  isTop,
  openPage,
  openPages,
  pageBelow,
  pagesSettled,
  passPages,
  relaunch,
  replacePage,
  startPages,
  switchTab,
  topPage,
  toQuery,
  type Change,
  type PageEntry,
  type PageTarget,
  type Query,
  type QueryRecord,
  type Way,
} from './stack'
