import { ok, type Endpoints } from '../answers.ts'

const rule = `1. 参与抽奖不花钱：选一件喜欢的，点“立即抽奖”就有一个幸运码。
2. 邀请好友参与，每来一位多得一个幸运码，中奖机会更大。
3. 活动结束时统一开奖，系统从全部幸运码中随机抽取。
4. 中奖后请在 7 天内点“立即兑换”填写收货地址，也可以到店自取。
5. 没中奖也别灰心，场馆里每天都有新的好物。`

export const endpoints: Endpoints = {
  'lottery/setting': () => ok({ title: '0元抽奖', rule }),
}
