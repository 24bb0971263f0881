import { picture } from './answers.ts'

/** Other people who play along. Their names fit their pictures. */
const names = [
  '桃子', '阿哲', '大橘', '清禾', '小雨', '豆包', '南风', '木木', '老顾', '兔兔', '橘子汽水', '老夏',
  '晚星', '书白', '橙子猫', '青梅', '可可', '旺财', '知夏', '阿七', '高老师', '雪球', '麦子', '慢慢来',
]

export const person = (number: number) =>
  ({ nickname: names[number % names.length]!, avatar_url: picture(`people/${number % 12 + 1}.webp`) })
