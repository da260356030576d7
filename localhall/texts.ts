/*
 * Holds the numbered help documents and joins them with the texts from the folder `texts/` into
 * one set of files, each a single string. A numbered document becomes `help_` plus its number and
 * loses its title on the way, while the other texts keep their names. Those are added last, so a
 * text named `help_2005` would replace document 2005.
 */
import { mergeModules } from './mergeModules.ts';

/**
 * The title has to come first, because `textFiles` drops the first entry unseen. A document
 * without one would lose its first paragraph.
 */
type Document = readonly [title: string, ...paragraphs: string[]];

/**
 * Used for 2003, 2006, 2007 and 2008, so an edit here changes all four.
 */
const privacy: Document = [
  '隐私政策',
  '我们只收集让您登录和对局所必需的信息：账号、昵称、头像以及设备型号。',
  '实名认证信息仅用于核验身份，不会展示给其他玩家。',
  '您可以在设置的隐私管理中查看登录、物品和消费记录。使用苹果手机或平板时，还可以在设置中随时申请注销账号。',
];
const terms: Document = [
  '用户协议',
  '欢迎来到游戏大厅。登录即表示您同意本协议。',
  '游戏中的金币、钻石和道具仅供娱乐，不能兑换现金，也不得用于赌博。',
  '请文明发言。使用外挂、刷分或扰乱对局的账号会被暂停使用。',
];
const sharedData: Document = [
  '第三方共享清单',
  '支付渠道：订单编号与金额，用于完成付款。',
  '分享平台：您主动分享的内容。',
];
const minors: Document = [
  '未成年人保护',
  '未成年人只能在周五、周六、周日和法定节假日的二十时至二十一时进行游戏。',
  '监护人可以通过客服申请查询和限制孩子的账号。',
];

const ages: Document = [
  '适龄提示',
  '本游戏适合年满十六周岁的玩家，含有需要策略与计算的棋牌玩法。',
  '玩家须完成实名认证。未成年人的游戏时间与充值金额按国家规定加以限制。',
  '游戏中的金币、钻石和道具仅供娱乐，不能兑换现金。',
];

/** Documents that players can read, by number: the title and the paragraphs. */
export const documents: Record<number, Document> = {
  2003: privacy,
  2004: [
    '免责条款',
    '对局结果以服务器为准。',
    '因网络中断离开牌桌时，系统会代为出牌，重新登录即可回到牌桌。',
    '因不可抗力、设备故障或将账号交给他人使用造成的损失，由玩家自行承担。',
  ],
  2005: terms,
  2006: privacy,
  2007: privacy,
  2008: privacy,
  3007: ages,
  3008: ['绿色游戏', '适度游戏益脑，沉迷游戏伤身。', '每连续游戏一小时，请起身活动十分钟。'],
  3009: [
    '健康游戏',
    '抵制不良游戏，拒绝盗版游戏。',
    '注意自我保护，谨防受骗上当。',
    '适度游戏益脑，沉迷游戏伤身。',
    '合理安排时间，享受健康生活。',
  ],
  3010: minors,
  3013: ages,
  5001: sharedData,
  5002: [
    '个人信息清单',
    '账号、昵称、头像：用于登录和对局。',
    '姓名、证件号：用于实名认证。',
    '设备型号、网络状态：用于排查故障。',
  ],
  5004: sharedData,
  5005: sharedData,
  7001: [
    '贵族说明',
    '累计充值达到要求后，贵族等级自动提升，永不下降。',
    '等级越高，每日登录补足的金币和穗贝越多，在商城购买金币和穗贝时赠送得也越多。',
    '每次升级都可以领取一份升级奖励。',
    '贵族礼包只向达到等级的玩家出售，每日、每周限购一次。',
  ],
};

/**
 * Paragraphs a and b become `a|O_o|b`; a single paragraph gets no separator. The string must not
 * occur within a paragraph, where it would look like a boundary.
 */
const SEPARATOR = '|O_o|';

/** Each file in `texts/` exports `texts`: the paragraphs of each text, by its name. */
const modules = import.meta.glob<Record<string, unknown>>('./texts/*.ts', { eager: true });
const named = mergeModules<readonly string[]>(modules, 'texts');

/** The files of the bundle "ab_text". */
export const textFiles: Record<string, string> = Object.fromEntries([
  ...Object.entries(documents).map(([id, [, ...paragraphs]]) => [`help_${id}`, paragraphs.join(SEPARATOR)]),
  ...Object.entries(named).map(([name, paragraphs]) => [name, paragraphs.join(SEPARATOR)]),
]);
