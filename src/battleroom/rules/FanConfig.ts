/** A fan (番): a pattern or circumstance that counts towards the score of a winning hand. */
export interface Fan {
  id: number;
  name: string;
  /** Score factor. The factors of all fans (winning patterns) that count are multiplied. */
  multiple: number;
  /**
   * Of a hand's fans of type `pattern`, only the best one counts, together with those listed in its `superposition`.
   * Fans of the other types, such as winning on the last tile, always count.
   */
  type: 'pattern' | 'addition' | 'way';
  superposition: readonly number[];
  /** Ids of fans (winning patterns) that this one already implies, so that they aren't shown next to it. */
  exclusion: readonly number[];
  /** Example hand: the hidden tiles, ending with the winning one, then the melds. */
  Card?: readonly string[];
  Introduction: string;
}

// Ids of fans (winning patterns) that can count in addition to many others.
const SUIT_FANS = [5];
const KONG_FANS = [15, 32, 34];
const SINGLE_WAIT_FANS = [12, 1001];
const WAIT_FANS = [10, 11];
const WITH_SUIT = [...SUIT_FANS, ...KONG_FANS, ...SINGLE_WAIT_FANS];
const OF_ONE_SUIT = [...KONG_FANS, ...SINGLE_WAIT_FANS];

type FanDetails = Partial<Pick<Fan, 'superposition' | 'exclusion' | 'Card'>>;

const fanOfType =
  (type: Fan['type'], countedWith: readonly number[]) =>
  (id: number, name: string, multiple: number, Introduction: string, details: FanDetails = {}): Fan => {
    return { id, name, multiple, type, Introduction, superposition: countedWith, exclusion: [], ...details };
  };
const pattern = fanOfType('pattern', WITH_SUIT);
const addition = fanOfType('addition', []);
const winMethod = fanOfType('way', []);

const FANS = {
  // ---- wins with the last tile, which are announced rather than the following fans with the same factor
  Haidilaoyue: addition(28, '海底捞月', 2, '自摸最后一张牌。'),
  Miaoshouhuichun: addition(29, '妙手回春', 2, '胡最后打出的牌。'),
  // ---- sets and pairs
  Pinghu: pattern(3, '平胡', 1, '四组顺子或刻子，加一对将牌。', { Card: ['123条 456条 34万 中 55条 67筒 8筒'] }),
  Duiduipeng: pattern(6, '对对胡', 2, '四组刻子或杠，加一对将牌。', { Card: ['222888万 44条', '555条', '333筒'] }),
  Laoshaopei: pattern(30, '老少配', 2, '同一花色的一二三和七八九。', { Card: ['123789条 345万 678筒 55万'] }),
  Yitiaolong: pattern(44, '一条龙', 2, '一二三、四五六、七八九，花色不限。', {
    Card: ['123条 456筒 789万 222万 55筒'],
  }),
  Qinglong: pattern(18, '青龙', 4, '同一花色从一到九。', { Card: ['123456789条 234万 55筒'] }),
  Qidui: pattern(7, '七对', 4, '七个对子。', { superposition: SUIT_FANS, Card: ['1133条 5577条 2244万 99万'] }),
  Longqidui: pattern(8, '龙七对', 8, '七对里有四张相同的牌。', {
    superposition: SUIT_FANS,
    Card: ['2222万 446688条 5599万'],
  }),
  Lianqidui: pattern(25, '连七对', 64, '同一花色七个相连的对子。', {
    superposition: [],
    Card: ['11223344556677筒'],
  }),
  // ---- suits and ranks
  Qingyise: pattern(5, '清一色', 4, '整副牌只有一门花色。', {
    superposition: [6, 20, 30, 44, ...OF_ONE_SUIT],
    Card: ['23445667899万', '111万'],
  }),
  Lvyise: pattern(56, '绿一色', 32, '只用条子的二、三、四、六、八。', {
    superposition: OF_ONE_SUIT,
    Card: ['22334466888条', '666条'],
  }),
  Tuibudao: pattern(54, '推不倒', 4, '牌面倒过来看也一样：条子二四五六八九，筒子一二三四五八九。', {
    Card: ['456条 88条 123筒 345筒', '999筒'],
  }),
  Baiwandan: pattern(55, '百万石', 16, '万子的点数合计一百以上。', {
    superposition: OF_ONE_SUIT,
    Card: ['66777888999万 567万'],
  }),
  Quandaiyao: pattern(33, '全带幺', 4, '每一组和将牌都有一或九。', { Card: ['123789条 111万 789筒 99筒'] }),
  Quandaiwu: pattern(19, '全带五', 8, '每一组和将牌都有五。', { Card: ['345567条 456万 555筒 55万'] }),
  Qingyaojiu: pattern(26, '清幺九', 32, '全部是一和九的刻子与将牌。', { Card: ['111999条 111万 11筒', '999筒'] }),
  Quanshuangke: pattern(27, '全双刻', 8, '全部是双数的刻子与将牌。', { Card: ['222444条 666万 88筒', '888万'] }),
  Dayuwu: pattern(23, '大于五', 4, '全部大于五。', { Card: ['678789条 666万 678筒 99筒'] }),
  Xiaoyuwu: pattern(24, '小于五', 4, '全部小于五。', { Card: ['123234条 444万 123筒 11筒'] }),
  Quanda: pattern(57, '全大', 16, '只有七、八、九。', { Card: ['789789条 777万 789筒 99筒'] }),
  Quanzhong: pattern(58, '全中', 16, '只有四、五、六。', { Card: ['456456条 444万 456筒 55筒'] }),
  Quanxiao: pattern(59, '全小', 16, '只有一、二、三。', { Card: ['123123条 222万 123筒 11筒'] }),
  // ---- triplets
  Shuanganke: pattern(20, '双暗刻', 1, '两组没有碰过的刻子。'),
  Sananke: pattern(21, '三暗刻', 2, '三组没有碰过的刻子。', { Card: ['222888万 44条 555筒', '123条'] }),
  Sianke: pattern(22, '四暗刻', 8, '四组没有碰过的刻子。', { Card: ['222888万 44条 555333筒'] }),
  Wuanke: pattern(143, '五暗刻', 16, '五组没有碰过的刻子。'),
  Liuanke: pattern(144, '六暗刻', 32, '六组没有碰过的刻子。'),
  Qianke: pattern(145, '七暗刻', 64, '七组没有碰过的刻子。'),
  Baanke: pattern(146, '八暗刻', 128, '八组没有碰过的刻子。'),
  Sanjiegao: pattern(16, '三节高', 8, '同一花色三组相连的刻子。', { Card: ['222333444条 567万 99筒'] }),
  Sijiegao: pattern(17, '四节高', 32, '同一花色四组相连的刻子。', { Card: ['222333444555条 99筒'] }),
  Wujiegao: pattern(139, '五节高', 64, '同一花色五组相连的刻子。'),
  Liujiegao: pattern(140, '六节高', 128, '同一花色六组相连的刻子。'),
  Qijiegao: pattern(141, '七节高', 256, '同一花色七组相连的刻子。'),
  Bajiegao: pattern(142, '八节高', 512, '同一花色八组相连的刻子。'),
  Hunsanjie: pattern(60, '混三节', 4, '三组相连的刻子，花色不限。', { Card: ['222条 333筒 444万 567万 99筒'] }),
  Hunsijie: pattern(61, '混四节', 16, '四组相连的刻子，花色不限。', { Card: ['222条 333筒 444万 555条 99筒'] }),
  HunWujie: pattern(148, '混五节', 32, '五组相连的刻子，花色不限。'),
  HunLiujie: pattern(149, '混六节', 64, '六组相连的刻子，花色不限。'),
  HunQijie: pattern(150, '混七节', 128, '七组相连的刻子，花色不限。'),
  HunBajie: pattern(151, '混八节', 256, '八组相连的刻子，花色不限。'),
  ShuangSanJie: pattern(154, '双三节', 64, '同一花色三个相连的点数，每个两组刻子。'),
  ShaungSiJie: pattern(155, '双四节', 256, '同一花色四个相连的点数，每个两组刻子。'),
  ShuangHunSanJie: pattern(160, '双混三节', 32, '三个相连的点数，每个两组刻子，花色不限。'),
  ShuangHunSiJie: pattern(161, '双混四节', 128, '四个相连的点数，每个两组刻子，花色不限。'),
  // ---- kongs, and hands with only two hidden tiles
  Shuangminggang: pattern(34, '双杠', 2, '两组杠。', { superposition: [...SUIT_FANS, ...SINGLE_WAIT_FANS] }),
  Shierjinchai: pattern(32, '十二金钗', 8, '三组杠。', { superposition: [...SUIT_FANS, ...SINGLE_WAIT_FANS] }),
  Shibaluohan: pattern(15, '十八罗汉', 64, '四组杠，单钓一张。', {
    superposition: SUIT_FANS,
    Card: ['66条', '1111条', '3333条', '5555万', '9999万'],
  }),
  Wuzidengke: pattern(135, '五子登科', 128, '五组杠。', { superposition: SUIT_FANS }),
  Liuhetongfeng: pattern(136, '六合同风', 256, '六组杠。', { superposition: SUIT_FANS }),
  Qixingganyue: pattern(137, '七星赶月', 512, '七组杠。', { superposition: SUIT_FANS }),
  Babutianlong: pattern(138, '八部天龙', 1024, '八组杠。', { superposition: SUIT_FANS }),
  Jingougou: pattern(12, '金钩钓', 2, '四组都已碰或杠，手里只剩一张牌单钓。', {
    superposition: [...SUIT_FANS, 34],
    Card: ['77筒', '222筒', '555筒', '888条', '333条'],
  }),
  Redjingougou: pattern(1001, '红中金钩钓', 4, '金钩钓，两张都是红中。', {
    superposition: [...SUIT_FANS, 34],
    Card: ['中中', '222筒', '555筒', '888条', '333条'],
  }),
  // ---- whole hands
  Jiulianbaodeng: pattern(14, '九莲宝灯', 64, '同一花色的一一一二三四五六七八九九九，再加任意一张。', {
    superposition: WAIT_FANS,
    Card: ['1112345678999万 5万'],
  }),
  Yiseshuanglonghui: pattern(31, '一色双龙会', 64, '同一花色的两副老少配，五作将牌。', {
    superposition: WAIT_FANS,
    Card: ['11223355778899筒'],
  }),
  // ---- additions, which count with any pattern
  Bianzhang: addition(10, '边张', 1, '一二胡三，或八九胡七。'),
  Kanzhang: addition(11, '坎张', 1, '胡顺子中间的一张。'),
  Duanyaojiu: addition(38, '断幺九', 1, '没有一和九。'),
  Menqing: addition(37, '门清', 1, '没有碰和明杠，胡别人打出的牌。'),
  Buqiuren: addition(39, '不求人', 2, '没有碰和明杠，自摸胡牌。'),
  Quanqiuren: addition(40, '全求人', 2, '四组都靠别人的牌，最后一张也是。'),
  Juezhang: addition(35, '绝张', 2, '胡的是同样的牌中的最后一张。'),
  Qishoujiao: addition(43, '起手叫', 2, '起手就已听牌，一张没换。'),
  Daigen: addition(48, '带根', 2, '手里有四张相同的牌。'),
};

const WIN_METHODS = {
  Zi_mo: winMethod(4, '自摸', 1, '胡自己摸到的牌，三家付。'),
  Flower: winMethod(13, '杠上开花', 2, '胡杠后摸到的牌。', { exclusion: [4] }),
  RobKong: winMethod(36, '抢杠胡', 2, '胡别人补杠的牌。'),
  Born: winMethod(41, '天胡', 32, '庄家起手胡牌。', { exclusion: [4] }),
  Lack_Born: winMethod(42, '地胡', 32, '闲家第一次摸牌就胡，或胡庄家打出的第一张牌。', { exclusion: [4, 45] }),
  Ping_hu: winMethod(45, '接炮', 1, '胡别人打出的牌，由他一人付。'),
  Re_Pao: winMethod(46, '杠上炮', 2, '胡别人杠后打出的牌。', { exclusion: [45] }),
};

/**
 * Fans (winning patterns) that only some servers send. They are listed here for their names; the client never computes
 * them.
 */
const SERVER_FANS = [
  winMethod(9, '缺一门', 1, '只有两门花色。'),
  winMethod(49, '幸运星', 2, '胡到幸运牌。'),
  winMethod(51, '软胡', 1, '用红中代替别的牌。'),
  winMethod(52, '硬胡', 2, '没有用红中代替别的牌。'),
  winMethod(53, '六红中', 4, '手里有六张红中。'),
  winMethod(65, '四方来财', 4, '手里有四张红中。'),
  winMethod(66, '六六大顺', 16, '手里有六张红中。'),
  winMethod(67, '八仙过海', 64, '手里有八张红中。'),
  winMethod(70, '明牌', 2, '亮出手牌后胡牌。'),
];

const idsOf = <Name extends string>(fans: Record<Name, Fan>) =>
  Object.fromEntries(Object.entries<Fan>(fans).map(([name, { id }]) => [name, id])) as Record<Name, number>;

/**
 * Ids that the server uses for the fans (winning patterns) of a hand. `HU_TYPE_X8G` contains those for the way it was
 * won.
 */
export const CARD_TYPE_X8G = idsOf(FANS);
export const HU_TYPE_X8G = idsOf(WIN_METHODS);

/**
 * Sorted by factor, the highest first, because the first matching fan (winning pattern) decides which winning effect is
 * shown. Of those with the same factor, the lucky ways to win come first. Otherwise, 杠上开花 would never be announced,
 * because a hand with a kong nearly always has 带根 or 双杠, too.
 */
export const FanConfig = {
  fanInfo: [...Object.values(WIN_METHODS), ...Object.values(FANS), ...SERVER_FANS].sort(
    (a, b) => b.multiple - a.multiple,
  ),
};

const fansById = new Map(FanConfig.fanInfo.map((fan) => [fan.id, fan]));
export const fanOf = (id: number): Fan | undefined => fansById.get(id);
