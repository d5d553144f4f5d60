// What a page needs in order to show something, for the test that opens every page. Pages that need nothing are left out.

export interface Sample {
  /** Texts such as "order received" stand for the ids of what the buyer has, see `/sandbox/control/own`. */
  query?: Record<string, string | number>
  /** Who looks: buyer (when not said), merchant, newcomer or guest. */
  as?: string
  /** Pages that leave by themselves, or show nothing on purpose. */
  skip?: string
}

/**
 * Keyed by the full route, so a page that moves needs its key changed as well. Each entry holds
 * either a `query` or a `skip` with its reason. Ids that depend on one another have to be changed
 * together: a line goes with its order, as 'line received' with 'order received', and the chat
 * with `user_id: 4` also passes that person's name and picture. Some pages expect more than ids:
 * the group's video preview takes its data as JSON text in a single value, and the croppers take
 * the path of a picture.
 */
export const samples: Record<string, Sample> = {
  'packages/mall/views/pages/users/order_confirm/index': { skip: 'needs lines of the cart, see buying.test.ts' },
  'packages/mall/views/pages/users/order_confirm/index-old': { skip: 'needs lines of the cart' },
  'packages/mall/views/pages/users/order_confirm/index-stage': { skip: 'needs goods chosen by a post station' },
  'packages/mall/views/pages/order_pay_status/index': { skip: 'needs an order, see buying.test.ts' },
  'packages/mall/views/pages/order_pay_status/index_stage': { skip: 'needs an order' },
  'packages/pexi/views/pages/home/essay': { query: { id: 51 } },
  'packages/pexi/views/pages/home/article': { query: { id: 57 } },
  'packages/pexi/views/pages/home/video-detail': { query: { id: 54 } },
  'packages/pexi/views/pages/draw-video/index': { skip: 'empty on purpose' },
  'packages/pexi/views/pages/publish/agreement': { query: { type: 2 } },
  'packages/pexi/views/pages/publish/preview': { query: { key: 'notes_data', index: 0 } },
  'packages/pexi/views/pages/group-chat/manage': { query: { group_id: 8 } },
  'packages/pexi/views/pages/group-chat/group-qr-code': { query: { group_id: 8 } },
  'packages/pexi/views/pages/group-chat/choose-chat': { query: { group_id: 8 } },
  'packages/pexi/views/pages/group-chat/submit-info': { query: { type: 'group-name' } },
  'packages/pexi/views/pages/group-chat/video-preview': {
    query: { video_info: '{"video_url":"/sandbox/media/camping.mp4","cover_image":"/sandbox/pictures/scenes/camping.svg"}' },
  },
  'packages/pexi/views/pages/group-chat/group-chat': { query: { group_id: 2 } },
  'packages/pexi/views/pages/message/chat': { query: { user_id: 4, user_name: '苏小满', user_avatar: '/sandbox/pictures/faces/fox.svg' } },
  'packages/pexi/views/pages/message/systemNotificationDtl': { query: { id: 12 } },
  'packages/pexi/views/pages/message/chatSetup': { query: { conversation_id: 1, user_id: 4 } },
  'packages/pexi/views/pages/mine/user-page': { query: { user_id: 4 } },
  'packages/pexi/views/pages/mine/user_report_submit': { query: { user_id: 4, title: '侮辱谩骂' } },
  'packages/pexi/views/pages/mine/material2': { query: { title: '宣发素材' } },
  'packages/pexi/views/pages/mine/material3': { query: { id: 12, title: '邀请好友有礼' } },
  'packages/pexi/views/pages/mine/pages/feedback_detail': { query: { id: 3 } },
  'packages/save-money/views/pages/mine/feedback_detail': { query: { id: 3 } },
  'packages/pexi/views/pages/personal-data/edit': { query: { name: 'nickname', value: '林一舟' } },
  'packages/pexi/views/pages/personal-data/details': { query: { user_id: 24 } },
  'packages/pexi/views/pages/personal-data/team': { query: { uid: 22 } },
  'packages/save-money/views/pages/mine/agreement': { query: { type: 2 } },
  'packages/pexi/views/pages/image-cropper/index': { query: { type: 'avatar', url: '/sandbox/pictures/faces/panda.svg?w=800' } },
  'packages/mall/views/pages/goods_details/index': { query: { id: 1091 } },
  'packages/mall/views/pages/chat/customer_list/index': { query: { type: 0 } },
  'packages/mall/views/pages/chat/customer_list/chat': { query: { mer_id: 10, productId: 1091 } },
  'packages/mall/views/pages/columnGoods/goods_search_con/index': { query: { searchValue: '草莓' } },
  'packages/mall/views/pages/columnGoods/goods_coupon_list/index': { query: { coupon_id: 101 } },
  'packages/mall/views/pages/store/list/index': { query: { mer_id: 1 } },
  'packages/mall/views/pages/users/goods_comment_list/index': { query: { product_id: 1091 } },
  'packages/mall/views/pages/activity/combination_details/index': { query: { id: 40_002 } },
  'packages/mall/views/pages/activity/combination_status/index': { query: { id: 901, max: 5 } },
  'packages/mall/views/pages/activity/goods_seckill_details/index': { query: { id: 20_001 } },
  'packages/mall/views/pages/activity/presell_details/index': { query: { id: 50_002 } },
  'packages/mall/views/pages/activity/assist_detail/index': { query: { id: 1 } },
  'packages/mall/views/pages/product/addGoods/crop': { query: { key: 'add_good', localimg: '/sandbox/pictures/goods/headphone.svg' } },
  'packages/mall/views/pages/product/addGoods/crop-v2': { query: { key: 'personal_data', localimg: '/sandbox/pictures/faces/panda.svg?w=800' } },
  'packages/mall/views/pages/product/addGoods/video-preview': { query: { key: 'product_detail_video', index: 0 } },
  'packages/mall/views/pages/supply/explosive_room_details/index': { query: { room_id: 1 } },
  'packages/mall/views/pages/supply/explosive_room/room_record': { query: { room_id: 11 } },
  'packages/mall/views/pages/users/order_list/index': { query: { status: -1 } },
  'packages/mall/views/pages/users/goods_comment_con/index': { query: { uni: 'line received', order_id: 'order received' } },
  'packages/mall/views/pages/users/goods_logistics/index': { query: { orderId: 'order on its way' } },
  'packages/mall/views/pages/users/refund/select': { query: { order_id: 'order on its way', type: 2, order_type: 0 } },
  'packages/mall/views/pages/users/refund/confirm': { query: { order_id: 'order on its way', ids: 'line on its way', type: 2, refund_type: 2 } },
  'packages/mall/views/pages/users/refund/detail': { query: { id: 'refund send back' } },
  'packages/mall/views/pages/users/refund/goods/index': { query: { id: 'refund send back' } },
  'packages/mall/views/pages/users/refund/logistics': { query: { orderId: 'refund on its way back' } },
  'packages/mall/views/pages/order_details/index': { query: { order_id: 'order received' } },
  'packages/mall/views/pages/order_details/stay': { query: { order_id: 'group open' } },
}
