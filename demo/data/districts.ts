/** Provinces with their cities and these cities' districts. Some have none. */
const names: Record<string, Record<string, string>> = {
  上海市: { 上海市: '黄浦区 徐汇区 长宁区 静安区 普陀区 虹口区 杨浦区 闵行区 宝山区 嘉定区 浦东新区 金山区 松江区 青浦区 奉贤区 崇明区' },
  北京市: { 北京市: '东城区 西城区 朝阳区 丰台区 石景山区 海淀区 门头沟区 房山区 通州区 顺义区 昌平区 大兴区 怀柔区 平谷区 密云区 延庆区' },
  浙江省: {
    杭州市: '上城区 拱墅区 西湖区 滨江区 萧山区 余杭区 临平区 钱塘区 富阳区 临安区 建德市 桐庐县 淳安县',
    宁波市: '海曙区 江北区 北仑区 镇海区 鄞州区 奉化区 余姚市 慈溪市 象山县 宁海县',
    温州市: '鹿城区 龙湾区 瓯海区 洞头区 瑞安市 乐清市 龙港市 永嘉县 平阳县 苍南县 文成县 泰顺县',
    嘉兴市: '南湖区 秀洲区 海宁市 平湖市 桐乡市 嘉善县 海盐县',
    湖州市: '吴兴区 南浔区 德清县 长兴县 安吉县',
    绍兴市: '越城区 柯桥区 上虞区 诸暨市 嵊州市 新昌县',
    金华市: '婺城区 金东区 兰溪市 义乌市 东阳市 永康市 武义县 浦江县 磐安县',
    衢州市: '柯城区 衢江区 江山市 常山县 开化县 龙游县',
    舟山市: '定海区 普陀区 岱山县 嵊泗县',
    台州市: '椒江区 黄岩区 路桥区 临海市 温岭市 玉环市 三门县 天台县 仙居县',
    丽水市: '莲都区 龙泉市 青田县 缙云县 遂昌县 松阳县 云和县 庆元县 景宁畲族自治县',
  },
  江苏省: {
    南京市: '玄武区 秦淮区 建邺区 鼓楼区 浦口区 栖霞区 雨花台区 江宁区 六合区 溧水区 高淳区',
    无锡市: '锡山区 惠山区 滨湖区 梁溪区 新吴区 江阴市 宜兴市',
    徐州市: '鼓楼区 云龙区 贾汪区 泉山区 铜山区 新沂市 邳州市 丰县 沛县 睢宁县',
    常州市: '天宁区 钟楼区 新北区 武进区 金坛区 溧阳市',
    苏州市: '姑苏区 虎丘区 吴中区 相城区 吴江区 常熟市 张家港市 昆山市 太仓市',
    南通市: '崇川区 通州区 海门区 启东市 如皋市 海安市 如东县',
    连云港市: '连云区 海州区 赣榆区 东海县 灌云县 灌南县',
    淮安市: '清江浦区 淮安区 淮阴区 洪泽区 涟水县 盱眙县 金湖县',
    盐城市: '亭湖区 盐都区 大丰区 东台市 响水县 滨海县 阜宁县 射阳县 建湖县',
    扬州市: '广陵区 邗江区 江都区 仪征市 高邮市 宝应县',
    镇江市: '京口区 润州区 丹徒区 丹阳市 扬中市 句容市',
    泰州市: '海陵区 高港区 姜堰区 兴化市 靖江市 泰兴市',
    宿迁市: '宿城区 宿豫区 沭阳县 泗阳县 泗洪县',
  },
  宁夏回族自治区: {
    银川市: '兴庆区 金凤区 西夏区 灵武市 永宁县 贺兰县',
    石嘴山市: '大武口区 惠农区 平罗县',
    吴忠市: '利通区 红寺堡区 青铜峡市 盐池县 同心县',
    固原市: '原州区 西吉县 隆德县 泾源县 彭阳县',
    中卫市: '沙坡头区 中宁县 海原县',
  },
  广东省: {
    广州市: '荔湾区 越秀区 海珠区 天河区 白云区 黄埔区 番禺区 花都区 南沙区 从化区 增城区',
    韶关市: '武江区 浈江区 曲江区 乐昌市 南雄市 始兴县 仁化县 翁源县 新丰县 乳源瑶族自治县',
    深圳市: '罗湖区 福田区 南山区 宝安区 龙岗区 盐田区 龙华区 坪山区 光明区',
    珠海市: '香洲区 斗门区 金湾区',
    汕头市: '龙湖区 金平区 濠江区 潮阳区 潮南区 澄海区 南澳县',
    佛山市: '禅城区 南海区 顺德区 三水区 高明区',
    江门市: '蓬江区 江海区 新会区 台山市 开平市 鹤山市 恩平市',
    湛江市: '赤坎区 霞山区 坡头区 麻章区 廉江市 雷州市 吴川市 遂溪县 徐闻县',
    茂名市: '茂南区 电白区 高州市 化州市 信宜市',
    肇庆市: '端州区 鼎湖区 高要区 四会市 广宁县 怀集县 封开县 德庆县',
    惠州市: '惠城区 惠阳区 博罗县 惠东县 龙门县',
    梅州市: '梅江区 梅县区 兴宁市 大埔县 丰顺县 五华县 平远县 蕉岭县',
    汕尾市: '城区 陆丰市 海丰县 陆河县',
    河源市: '源城区 紫金县 龙川县 连平县 和平县 东源县',
    阳江市: '江城区 阳东区 阳春市 阳西县',
    清远市: '清城区 清新区 英德市 连州市 佛冈县 阳山县 连山壮族瑶族自治县 连南瑶族自治县',
    东莞市: '',
    中山市: '',
    潮州市: '湘桥区 潮安区 饶平县',
    揭阳市: '榕城区 揭东区 普宁市 揭西县 惠来县',
    云浮市: '云城区 云安区 罗定市 新兴县 郁南县',
  },
}

/**
 * An id is unique across the levels only through the number of its digits, as the ids of cities
 * and districts are built on those of their parents.
 */
interface District { id: number, name: string }
interface City extends District { list: District[] }
export interface Province extends District { list: City[] }

/**
 * Ids come from the position in names, so inserting or moving an entry renumbers those behind it,
 * and an id stored elsewhere would then point at another place. Counting starts at 1.
 */
export const districts: Province[] = Object.entries(names).map(([name, cities], province) => ({
  id: province + 1, name, list: Object.entries(cities).map(([name, districts], city) => {
    // Two decimal digits are added per level: 浙江省 is the third province, so 杭州市 is 301 and its
    // third district, 西湖区, is 30103. This holds for up to 99 cities per province and 99 districts
    // per city.
    const id = (province + 1) * 100 + city + 1
    // Splitting an empty string gives one empty name. The filter drops it, so 东莞市 ends up with an
    // empty list, which findRegion tests for.
    return { id, name, list: districts.split(' ').filter(Boolean).map((name, district) => ({ id: id * 100 + district + 1, name })) }
  }),
}))

/**
 * The entries found in the table are handed out as they are, not copied, so a province still
 * carries its cities, and changing it changes districts.
 */
export interface Region { province: District, city: District, district: District }

/** A region by its three ids or names. */
export function findRegion(province: string | undefined, city: string | undefined, district: string | undefined): Region | undefined {
  // The key is a decimal id or the exact name. A missing list or key finds nothing.
  const find = <Entry extends District>(list: Entry[] | undefined, key: string | undefined) =>
    list?.find(({ id, name }) => String(id) === key || name === key)
  const ofProvince = find(districts, province)
  // Searching inside the parent keeps equal names apart: 鼓楼区 exists in both 南京市 and 徐州市.
  const ofCity = find(ofProvince?.list, city)
  // A city without districts gets a blank one with id 0, whatever was asked for. For an unknown
  // city the comparison is false, and the search gives undefined.
  const ofDistrict = ofCity?.list.length === 0 ? { id: 0, name: '' } : find(ofCity?.list, district)
  // One miss makes the whole result undefined. The blank district is an object and so still counts
  // as found.
  return ofProvince && ofCity && ofDistrict && { province: ofProvince, city: ofCity, district: ofDistrict }
}
