/** What the service centre explains; "注册协议" is what new shoppers agree to. */
const texts: [text: string, title: string][] = [
  ['agreement', '用户注册协议'], ['privacy', '隐私政策'], ['delivery', '配送与运费'], ['returns', '退换货与售后'],
  ['group', '拼团规则'], ['coupons', '优惠券、积分与余额'], ['invoice', '怎样开发票'], ['contact', '联系我们'],
]

/** The category of the service centre. */
const serviceCentre = 2
export const articles = texts.map(([text, title], index) => ({ id: index + 1, cat_id: serviceCentre, title, text: 'service/' + text }))
