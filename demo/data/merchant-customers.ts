import type { Address } from '../order-book.ts'

const customer = (id: number, name: string, province: string, city: string, district: string, detail: string): Address =>
  ({ id: 900 + id, name, mobile: '139000000' + String(id).padStart(2, '0'), province, city, district, detail })

/** People all over the country who buy from the fruit merchant. */
export const customers: Address[] = [
  customer(1, '周以宁', '上海市', '上海市', '长宁区', '古北路 555 弄 12 号 1801 室'),
  customer(2, '陈嘉树', '浙江省', '杭州市', '西湖区', '文二路 391 号西湖国际科技大厦 6 楼'),
  customer(3, '许知遥', '江苏省', '苏州市', '姑苏区', '平江路 88 号'),
  customer(4, '何雨田', '上海市', '上海市', '浦东新区', '锦绣路 1650 弄 36 号 502 室'),
  customer(5, '沈小乔', '北京市', '北京市', '朝阳区', '望京街 10 号院 3 号楼 2 单元 901'),
  customer(6, '江楠', '广东省', '广州市', '天河区', '体育东路 140 号南方证券大厦 15 楼前台'),
  customer(7, '白露', '四川省', '成都市', '武侯区', '桐梓林北路 4 号 7 栋 1 单元 603'),
  customer(8, '唐一川', '湖北省', '武汉市', '武昌区', '中北路 109 号 2 栋 1204'),
  customer(9, '孟晚晴', '上海市', '上海市', '徐汇区', '宛平南路 255 弄 8 号 301 室'),
  customer(10, '顾青', '山东省', '青岛市', '市南区', '东海西路 28 号甲 5 单元 202'),
  customer(11, '欧阳明月', '福建省', '厦门市', '思明区', '环岛南路曾厝垵社 213 号（院子里有一棵大榕树的那一家，到了请打电话）'),
  customer(12, '罗格', '重庆市', '重庆市', '渝中区', '中山四路 81 号附 2 号'),
]

/** What they buy, by the names of the pictures; the first are bought most. */
export const baskets: [slug: string, num: number][][] = [
  [['orange', 1]], [['apple', 1]], [['egg', 1]], [['orange', 2]], [['lemon', 1], ['honey', 1]], [['avocado', 1]], [['cherry', 1]],
  [['egg', 1], ['orange', 1]], [['apple', 2]], [['lemon', 2]], [['honey', 2]], [['cherry', 1], ['avocado', 2], ['orange', 1]],
]

/** How well fruit sells, from January to December. */
export const seasons = [1.5, 1.3, .9, .8, .9, 1, 1.1, 1, 1.2, 1.1, 1.3, 1.6]
