import { picture } from '../answers.ts'

const rows: [title: string, photo: string, layout: 0 | 1, reads: string, goods: number][] = [
  ['一只好锅，能陪你煎多少年的蛋', 'story-2', 1, '1.2万', 4],
  ['小户型的暖光：三盏灯就够了', 'night', 0, '8600', 3],
  ['赣南脐橙怎么挑？果农说看这里', 'fruit', 0, '2.3万', 2],
  ['毛巾多久换一次才算讲究', 'bath', 0, '6420', 0],
  ['在家手冲咖啡，先买哪一样', 'story-1', 1, '1.8万', 5],
  ['换季收纳：把冬天装进一只篮子', 'living', 0, '5310', 3],
]

/** Stories that the shop tells about its goods. */
export const topics = rows.map(([title, photo, layout, reads, goods], index) => ({
  id: index + 1, title, layout, cover_pic: picture(`scenes/${photo}.webp`),
  read_count: reads + '人浏览', goods_count: goods ? goods + '件宝贝' : '',
}))
