/** Places where shoppers fetch their orders. */
export const shops = [
  { id: 1, name: 'Tessamo 生活馆 · 愚园路店', mobile: '021-62489907', address: '上海市静安区愚园路 608 号', latitude: '31.2213', longitude: '121.4457' },
  { id: 2, name: 'Tessamo 生活馆 · 大学路店', mobile: '021-65120538', address: '上海市杨浦区大学路 86 号', latitude: '31.3046', longitude: '121.5108' },
  { id: 3, name: 'Tessamo 生活馆 · 武康路店', mobile: '021-64370216', address: '上海市徐汇区武康路 378 号', latitude: '31.2069', longitude: '121.4383' },
]
