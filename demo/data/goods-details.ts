/*
 * Turns a goods into the data of its page: texts, pictures, attribute groups, prices and stock per
 * combination. detailOf finds the written details, groupsOf gives their values numeric ids, and
 * variantsOf multiplies the groups into combinations; goodsDetails gathers these with the HTML
 * from describe. findVariant goes the other way, from chosen ids back to a combination, and works
 * because ids are computed the same way each time from the goods' id and the position of group and
 * value. Nothing is stored between calls, but the folder of goods pictures is read once,
 * synchronously, when the module loads, so that folder must exist.
 */
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { picture } from '../answers.ts'
import { dishDetails, isDish } from './cafe.ts'
import { detail, type Detail } from './detail.ts'
import { cover, findGoods, goods as allGoods, money, type Goods } from './goods.ts'
import { isService, serviceDetails } from './services.ts'

/**
 * Keyed by slug. In the facts a full-width comma separates entries, and the first space in each
 * separates name from value. A "+12" after an attribute value is its surcharge. An entry of
 * soldOut must name one value per group, in the order of the groups, joined by single spaces and
 * without surcharges: "白 英标" for the value "英标+20". A misspelt one matches nothing and leaves the
 * combination on sale.
 */
const details: Record<string, Detail> = {
  cup: detail('杯口微微外翻，入口正好贴着唇。釉是手刷的，每一只的深浅都有一点不同。', '材质 粗陶，容量 240ml / 350ml，口径 8.2cm，产地 江西景德镇，清洁 可进洗碗机', {
    groups: { 釉色: ['燕麦白', '雾蓝', '苔绿', '炭黑'], 容量: ['240ml', '350ml+12'], 配件: ['单杯', '配榉木杯垫+15'] },
    soldOut: ['雾蓝 350ml 配榉木杯垫', '炭黑 240ml 单杯', '炭黑 240ml 配榉木杯垫', '苔绿 350ml 单杯'], limit: 6,
  }),
  teapot: detail('侧把顺手，出水利落不滴漏。一个人泡茶，这个容量刚好两杯。', '材质 紫泥，容量 180ml，滤网 壶内球孔，产地 江苏宜兴', { forMembers: 0.9 }),
  glass: detail('双层中空，倒进热水也不烫手，加冰不会在桌上留下一圈水。', '材质 高硼硅玻璃，容量 250ml × 2，耐温 -20℃ 至 130℃'),
  thermos: detail('早上八点灌的热水，下午四点还能泡开一包燕麦。', '内胆 316 不锈钢，容量 480ml，保温 8 小时 62℃ 以上，重量 240g',
    { groups: { 颜色: ['米白', '豆绿', '深空灰', '樱粉'] }, soldOut: ['樱粉'] }),
  bowl: detail('花在釉下，怎么洗也不会掉色。四只花样各不相同，认得出哪只是自己的。', '材质 骨瓷，口径 11.5cm，件数 4 只，微波炉 可用'),
  plate: detail('石纹是釉料在窑里自己流出来的，衬得一块简单的煎蛋也像样。', '材质 炻瓷，直径 25.5cm，重量 680g', { groups: { 颜色: ['石灰白', '岩灰'] } }),
  tray: detail('一整块榉木铣出来，没有拼缝，端着一壶茶四只杯也不晃。', '材质 榉木，尺寸 38 × 22cm，涂层 食品级木蜡油'),
  pan: detail('煎牛排、烤面包、做锅贴都靠它。第一次用之前抹一层油，越用越不粘。', '材质 铸铁，直径 26cm，重量 2.3kg，适用 燃气灶 / 电磁炉 / 烤箱', { forMembers: 0.92 }),
  kettle: detail('壶嘴细，水流听话。温度可以定在 92℃，手冲咖啡刚好。', '容量 0.8L，功率 1000W，控温 40℃ 至 100℃，保温 60 分钟',
    { groups: { 颜色: ['白', '墨黑'], 插头: ['国标', '英标+20'] }, soldOut: ['白 英标'], forMembers: 0.95 }),
  board: detail('整块橡木，不用胶拼。一面切菜，翻过来就是面包板。', '材质 橡木，尺寸 40 × 26 × 2.5cm，保养 每月擦一次油'),
  lamp: detail('光从亚麻里透出来，不刺眼。夜里留一盏，起身喝水也找得到拖鞋。', '底座 陶瓷，灯罩 亚麻，高度 42cm，灯头 E27，附送 2700K 灯泡',
    { groups: { 底座: ['米白', '赭石'], 灯罩: ['本色亚麻', '深灰亚麻'] }, soldOut: ['赭石 本色亚麻'] }),
  pendant: detail('圆顶把光拢在桌面上，菜的颜色好看，人脸也好看。', '材质 铝，直径 40cm，吊线 1.5m 可调，安装 包含配件'),
  stool: detail('坐得住，也放得下一盏灯和一本书。三条腿，地不平也不晃。', '材质 白橡木，坐高 44cm，承重 120kg，安装 免安装'),
  clock: detail('没有滴答声，只在该响的时候响。背面一个旋钮，老人孩子都会用。', '尺寸 9 × 9 × 4cm，电池 5 号 1 节，闹铃 渐强', { groups: { 颜色: ['奶油白', '薄荷绿', '复古红'] } }),
  vase: detail('不插花也好看。瓶口收得小，三五枝野花就能站稳。', '材质 素烧陶，高度 22cm，瓶口 3.5cm，工艺 手工拉坯'),
  planter: detail('连盆发货，到家摆好就行。十天浇一次水，晒得到太阳就会自己长胖。', '品种 随机三款，盆径 8cm，养护 见盆底卡片'),
  candle: detail('雪松在前，琥珀在后，点上二十分钟，整间屋子都安静下来。', '蜡 大豆蜡，净重 220g，燃烧 约 45 小时', { groups: { 香型: ['雪松与琥珀', '白茶', '无花果'] }, forMembers: 0.9 }),
  diffuser: detail('不用点火，也不用插电。藤条多插几根香味就浓一些。', '容量 120ml，留香 约 60 天，香调 白茶、佛手柑、麝香'),
  basket: detail('羊毛毡软硬刚好，装满毯子也不塌，空着可以折起来。', '材质 羊毛毡，尺寸 40 × 30 × 28cm，提手 真皮'),
  cushion: detail('洗过水的棉麻，第一天就是旧的那种软。枕芯可以拆下来晒。', '面料 棉麻，尺寸 45 × 45cm，填充 羽丝绒',
    {
      groups: { 颜色: ['燕麦', '陶土', '灰蓝', '芥黄', '墨绿'], 尺寸: ['45 × 45cm', '50 × 30cm', '60 × 60cm+30'] },
      soldOut: ['灰蓝 60 × 60cm', '芥黄 45 × 45cm', '墨绿 50 × 30cm'],
    }),
  blanket: detail('华夫格蓬松透气，空调房盖着不闷，洗过几次会更软。', '材质 100% 棉，尺寸 150 × 200cm，重量 0.9kg，清洗 机洗', { album: true, forMembers: 0.9 }),
  towel: detail('三条三个颜色，一家人不会拿错。吸水快，晾半天就干。', '材质 新疆长绒棉，尺寸 34 × 74cm，克重 120g / 条，件数 3 条'),
  rug: detail('一张要织十二天。踩上去是厚的，边角不会翘。', '材质 羊毛，尺寸 140 × 200cm，工艺 手工编织，清洁 吸尘或干洗'),
  orange: detail('树上自然转色才摘，果皮上有点风疤，里面都是汁。', '产地 江西赣州，甜度 13° 以上，果径 75 至 85mm，保存 阴凉处 20 天', { groups: { 规格: ['5斤装', '9斤装+28'] } }),
  apple: detail('昼夜温差二十度，糖分都留在了果子里。咔嚓一口，汁会溅出来。', '产地 陕西洛川，数量 12 枚，果径 80mm 以上，包装 礼盒'),
  lemon: detail('皮薄，切开就有香。泡水、腌鸡爪、挤在烤鱼上都好。', '产地 四川安岳，净重 3 斤，保存 冷藏 30 天'),
  cherry: detail('空运到仓，第二天送到家。颜色越深越甜。', '产地 智利，果径 28 至 30mm，净重 2 斤，保存 冷藏 3 天', { limit: 3 }),
  avocado: detail('已经放到刚好，收到当天就能吃。想晚点吃就放进冰箱。', '产地 墨西哥，数量 6 枚，单果 160g 以上'),
  tea: detail('清明前五天采的头一批。龙井有豆香，正山小种带一点松烟，八十五度的水泡最好。', '产地 浙江西湖 / 福建桐木关，等级 特级，采摘 2026 年明前，保质期 18 个月', {
    video: 'tea', groups: { 茶叶: ['明前龙井', '正山小种'], 规格: ['150g罐装', '300g礼盒+140'] }, soldOut: ['正山小种 300g礼盒'],
  }),
  coffee: detail('日晒处理，有莓果和红糖的味道。下单当天烘，养三天最好喝。', '产区 云南保山，海拔 1500m，烘焙 中浅，净重 250g', { groups: { 研磨: ['咖啡豆', '手冲粉', '摩卡壶粉'] } }),
  chocolate: detail('先是苦，然后海盐把甜带出来。一块掰成十二格，一天一格。', '可可含量 72%，净重 80g，保存 25℃ 以下'),
  nuts: detail('七种果仁两种果干，低温烘烤，没有另外加油和盐。', '净重 25g × 30 包，保质期 8 个月，过敏提示 含坚果'),
  honey: detail('一年只割一次，会结晶，颜色不透亮。土蜂蜜本来就是这样。', '产地 秦岭，净重 500g，保存 常温避光'),
  egg: detail('鸡在林子里跑，吃玉米和虫子。每一枚都有防震托，破了就赔。', '数量 30 枚，单枚 45g 以上，保存 冷藏 30 天'),
  soap: detail('冷制四十五天，泡沫细，洗完不紧绷。', '油脂 橄榄油 72%，净重 100g，适用 脸和身体'),
  shampoo: detail('氨基酸表活，头皮不痒，吹干以后是蓬的。', '容量 500ml，香调 鼠尾草与海盐，适用 油性和中性发质'),
  cream: detail('换季脸上发红起皮的时候，厚涂一层睡觉。', '净含量 50g，成分 神经酰胺 3%，不含 香精和酒精', { forMembers: 0.92 }),
  perfume: detail('像刚下过雨的木头。近了才闻得到，办公室用也不打扰别人。', '容量 50ml，前调 佛手柑，中调 鸢尾，后调 檀木与雪松'),
  lipstick: detail('豆沙色不挑肤色，哑光但不拔干，吃完饭补一下就好。', '净含量 3.4g，质地 丝绒哑光', { groups: { 色号: ['01 豆沙', '02 奶茶', '03 砖红', '04 梅子'] } }),
  toothbrush: detail('竹柄握着不滑，刷毛软，四支一家人用三个月。', '材质 楠竹，刷毛 0.15mm，件数 4 支'),
  speaker: detail('巴掌大，声音却能填满一间客厅。布面脏了拆下来洗。', '续航 14 小时，防水 IPX5，蓝牙 5.3', { groups: { 颜色: ['燕麦灰', '石墨黑'] } }),
  headphones: detail('戴上的一刻，地铁就安静了。耳罩是蛋白皮，夏天也不闷。', '续航 40 小时，降噪 42dB，重量 254g',
    { groups: { 颜色: ['沙白', '曜黑'], 版本: ['标准版', '含收纳盒+60'] }, soldOut: ['沙白 含收纳盒'], forMembers: 0.9 }),
  earbuds: detail('一只只有四克，跑步也甩不掉。充十分钟，听两小时。', '续航 28 小时（含盒），防水 IPX4，蓝牙 5.3', { groups: { 颜色: ['白', '黑', '雾紫'] } }),
  fan: detail('三档风都轻，最大一档也不吵人说话。', '噪音 28dB 起，摆角 90°，供电 USB-C'),
  powerbank: detail('线就在机身上，不用再找。能给手机充满两次，也能带上飞机。', '容量 10000mAh，快充 22.5W，重量 215g'),
  notebook: detail('摊得平，钢笔不洇。点阵很浅，写字画图都不碍眼。', '尺寸 A5，页数 192 页，纸张 100g 道林纸', { groups: { 封面: ['亚麻', '墨蓝', '砖红'] } }),
  pencils: detail('椴木削起来不断芯，HB 到 4B 都有，盒子留着还能装别的。', '件数 12 支，硬度 HB / 2B / 4B，材质 椴木'),
  bag: detail('厚帆布自己站得住，放得下电脑、水杯和一把葱。', '材质 16 安帆布，尺寸 38 × 36 × 12cm，内袋 有拉链'),
  umbrella: detail('一按就开，再按就收。晴天挡得住太阳，雨天抖一抖就干。', '伞面 黑胶，直径 105cm，骨数 10 骨，防晒 UPF 50+'),
  bottle: detail('一升，喝完两瓶就够一天的量。杯盖单手能开。', '材质 Tritan，容量 1L，刻度 有，清洁 可拆洗'),
}

/** Goods that share their pictures with another one. */
const special: Record<number, Detail> = {
  51: detail('把家里的尺寸和想法告诉我们，师傅上门量好再画图。从选板到交货大约四十天。', '材质 北美白橡木，范围 书柜 / 餐桌 / 床，保修 五年', { onRequest: true }),
  52: detail('师傅吹出来的杯子，竖纹把光折得满桌都是。两只一盒，送人也体面。', '材质 高硼硅玻璃，容量 380ml × 2，附件 杯刷、竹杯垫'),
}

/**
 * The id is tried first, because a goods in special may share its slug with another one whose
 * details would otherwise win. If nothing is found, the goods' name serves as the story, and there
 * are no groups.
 */
const detailOf = (goods: Goods): Detail =>
  special[goods.id] ?? dishDetails[goods.slug] ?? serviceDetails[goods.slug] ?? details[goods.slug] ?? detail(goods.name, '')

/** What a shopper chose in one of a goods' attribute groups. */
export interface Choice { attr_group_id: number, attr_group_name: string, attr_id: number, attr_name: string }

/**
 * One combination: attr holds one choice per group in the order of the groups, num is the stock.
 */
export interface Variant { attr: Choice[], price: number, num: number, pic: string }

/** A goods without attributes has one value all the same. */
const groupsOf = (goods: Goods) => Object.entries(detailOf(goods).groups ?? { 规格: ['默认'] }).map(([attr_group_name, values], group) => ({
  attr_group_id: goods.id * 10 + group, attr_group_name,
  attr_list: values.map((value, index) => {
    // "350ml+12" gives the name "350ml" and "12"; without a plus the surcharge is 0.
    const [attr_name = '', more = 0] = value.split('+')
    // For goods 7, the second value of the second group is 7000 + 100 + 1 = 7101. Ids stay
    // distinct for up to 100 values per group and 10 groups. They depend on position, so
    // reordering values changes what a stored id means.
    return { attr_id: goods.id * 1000 + group * 100 + index, attr_name, more: Number(more) }
  }),
}))

/** Every combination of one value per group. */
export function variantsOf(goods: Goods): Variant[] {
  // Read from the details again, since groupsOf passes on only the groups.
  const { soldOut = [] } = detailOf(goods)
  // Starts from a single empty combination and, for each group, replaces every combination by one
  // copy per value, adding up the surcharges. The empty start is needed: from an empty list
  // nothing would grow. The cup has 4 × 2 × 2 = 16 combinations, and "350ml" with "配榉木杯垫" costs 12
  // + 15 = 27 more. The surcharge is split off so that attr carries only ids and names.
  const combinations = groupsOf(goods).reduce<{ attr: Choice[], more: number }[]>(
    (all, { attr_group_id, attr_group_name, attr_list }) => all.flatMap(({ attr, more }) =>
      attr_list.map(({ more: own, ...value }) => ({ attr: [...attr, { attr_group_id, attr_group_name, ...value }], more: more + own }))),
    [{ attr: [], more: 0 }])
  // The stock is shared out evenly and rounded up: 100 pieces over 16 combinations make 7 each, so
  // the sum can exceed the goods' own number, but a small stock doesn't round down to nothing.
  // Sold-out combinations count in the division too, and their share isn't given to the others.
  return combinations.map(({ attr, more }) => ({
    attr, price: goods.price + more, pic: cover(goods),
    num: soldOut.includes(attr.map(({ attr_name }) => attr_name).join(' ')) ? 0 : Math.ceil(goods.num / combinations.length),
  }))
}

/** What a choice of values stands for, whatever their order. */
export function findVariant(goods_id: string | number | undefined, attr_ids: (string | number)[]): Variant | undefined {
  const goods = findGoods(goods_id)
  // Ids may arrive as text or numbers; converting them makes "7101" and 7101 equal, and the set
  // drops duplicates.
  const ids = new Set(attr_ids.map(Number))
  // Both checks are needed: the size rejects a choice with an extra or a missing value, and the
  // membership test rejects two values of one group or ids of another goods. An unknown goods or
  // an incomplete choice gives undefined. A goods without groups is matched by its single default
  // id, its own id times 1000.
  return goods && variantsOf(goods).find(({ attr }) => attr.length === ids.size && attr.every(({ attr_id }) => ids.has(attr_id)))
}

/**
 * The second parameter lets a caller reduce the price of a certain combination instead of the base
 * price.
 */
export const memberPrice = (goods: Goods, price = goods.price): number | undefined => {
  const { forMembers } = detailOf(goods)
  // Undefined means that members get no reduction. Otherwise the result is rounded to a whole
  // number: 89 at 0.9 is 80.1 and becomes 80.
  return forMembers && Math.round(price * forMembers)
}

function promises(goods: Goods): string[] {
  // Dishes and services must be handled before the category check, or they would fall through to
  // promises about shipping and returns.
  if (isDish(goods)) return ['现点现做', '到店自取', '做好提醒']
  if (isService(goods)) return ['使用前随时退', '免费改期', '准时开始']
  // Category 4 has its own promises, without the seven-day return. Within it only 41 gets "坏果包赔";
  // the others, such as 42, get "破损包赔".
  return Math.floor(goods.cat_id / 10) === 4
    ? [goods.cat_id === 41 ? '坏果包赔' : '破损包赔', '48小时发货', '产地直发']
    : ['7天无理由退换', '48小时发货', '满99元包邮', '破损补寄']
}

/**
 * The path is relative to the pictures and includes its extension. The width is fixed at 750, so
 * the height sets the proportions: 375 makes a wide banner, 750 a square.
 */
const image = (path: string, height: number) => `<p><img src="${picture(path)}" width="750" height="${height}" alt=""></p>`
/** Where goods of a category are at home; some of the second level have a place of their own. */
const scenes: Record<number, string> = {
  1: 'kitchen', 2: 'living', 24: 'night', 3: 'living', 32: 'bath', 4: 'fruit', 42: 'tea-time', 5: 'bath', 52: 'gift', 6: 'desk', 7: 'desk',
  8: 'tea-time', 83: 'kitchen',
  91: 'kitchen', 92: 'tea-time', 93: 'desk', 94: 'living',
}
/** Goods were photographed up to three times. */
const photos = new Set(readdirSync(join(import.meta.dirname, '../pictures/goods')))

/**
 * Gives paths relative to the pictures, main picture first. The list feeds both the gallery and
 * the pictures under the text.
 */
function shots(goods: Goods): string[] {
  // A goods with a photo of its own skips the search by slug. These paths lack only the extension;
  // no folder is added, so they must name it themselves.
  if (goods.photo) return [goods.photo, ...detailOf(goods).photos ?? []].map(photo => photo + '.webp')
  // Only numbers whose file was in the folder at load time remain, so a goods with fewer than
  // three pictures gets a shorter list.
  return [1, 2, 3].map(number => `${goods.slug}-${number}.webp`).filter(name => photos.has(name)).map(name => 'goods/' + name)
}

function describe(goods: Goods): string {
  const { story, facts, album } = detailOf(goods)
  // The exact category wins over its first level: 42 shows "tea-time", while 41 has no entry and
  // falls back to 4, "fruit". There is no entry for 9, so a new category among the nineties needs
  // one of its own.
  const scene = scenes[goods.cat_id] ?? scenes[Math.floor(goods.cat_id / 10)]
  // The default text matters for a fact without a space: its value is undefined, and the cell
  // stays blank instead of showing that word.
  const cell = (text = '', style = '') => `<td style="padding:10px 0;border-bottom:1px solid #ececf1;${style}">${text}</td>`
  // Splits at the first space only. The captured rest is kept as one piece, so "容量 240ml / 350ml"
  // becomes "容量" and "240ml / 350ml"; the empty string that split adds at the end is ignored.
  const rows = facts.map(fact => fact.split(/ (.*)/s))
    .map(([name, value]) => `<tr>${cell(name, 'width:28%;color:#6e6e79')}${cell(value)}</tr>`)
  // An album shows the first picture of the first 40 goods in the whole list instead of the shots
  // of this one.
  const pictures = album ? allGoods.slice(0, 40).map(item => `goods/${item.slug}-1.webp`) : shots(goods)
  return `<p style="margin:8px 0 20px;font-size:16px;line-height:1.8">${story}</p>
${image(`scenes/${scene}.webp`, 375)}
<table style="width:100%;margin:24px 0;border-collapse:collapse;font-size:14px">${rows.join('')}</table>
${album ? '<h3 style="margin:0 0 12px;font-size:16px;font-weight:600">搭配图册</h3>' : ''}${pictures.map(path => image(path, 750)).join('')}
<p style="margin:24px 0 0;color:#6e6e79;font-size:13px">${isService(goods) ? '到店请提前十分钟，出示订单里的核销码即可。'
  : '照片在自然光下拍摄，颜色请以实物为准。'}</p>`
}

/** Everything that the page of a goods shows. */
export function goodsDetails(goods: Goods) {
  // The raw groups decide use_attr: it is 0 for a goods without any, although attr_group_list
  // still holds the default group with its single value. With onRequest the lowest price is
  // replaced by a text and is_negotiable becomes 1.
  const { groups, forMembers, limit = 0, video, onRequest } = detailOf(goods)
  // Computed once for both the lowest price and the attr field. That field is a JSON string,
  // unlike attr_group_list, which stays an array; the ids in both come from groupsOf and therefore
  // agree.
  const variants = variantsOf(goods)
  // Sold-out combinations count as well. The member price shown is worked out from this lowest
  // price, not from the base price.
  const lowest = Math.min(...variants.map(({ price }) => price))
  return {
    id: goods.id, name: goods.name, detail: describe(goods), pic_list: shots(goods).map(path => ({ pic_url: picture(path) })),
    video_url: video ? picture(`video/${video}.mp4`) : '',
    price: money(goods.price), min_price: onRequest ? '价格面议' : money(lowest), original_price: money(goods.original_price),
    min_member_price: forMembers ? money(memberPrice(goods, lowest)!) : 0, is_level: Boolean(forMembers),
    is_negotiable: Number(onRequest ?? false), num: goods.num, one_buy_limit: limit, use_attr: Number(Boolean(groups)),
    sales: goods.sales, unit: goods.unit, service_list: promises(goods),
    max_share_price: money(goods.price * 0.08), is_share: 1,
    attr_group_list: groupsOf(goods).map(group => ({
      ...group, attr_list: group.attr_list.map(({ attr_id, attr_name }) => ({ attr_id, attr_name })),
    })),
    attr: JSON.stringify(variants.map(({ attr, price, num, pic }) => ({
      attr_list: attr.map(({ attr_group_name, attr_id, attr_name }) => ({ attr_group_name, attr_id, attr_name })),
      num, price: money(price), pic,
    }))),
  }
}
