/*
 * Builds the list of letters by passing texts through two helpers: `gift` attaches items, and
 * `notice` reuses it without any. Two fixed notices and a login gift come first, then the tips,
 * with a coin gift inserted before every second one.
 */
import type { MailBody } from '../../src/core/wire/hall/mails.ts';

type Letter = Pick<MailBody, 'title' | 'title_replace' | 'info' | 'info_replace' | 'prop_info' | 'sender'>;

/**
 * Each `[id, count]` pair becomes one attachment. Without pairs, `prop_info` is an empty array,
 * not undefined.
 */
const gift = (title: string, info: string, ...props: [id: number, count: number][]): Letter => ({
  title,
  info,
  prop_info: props.map(([prop_id, prop_num]) => ({ prop_id, prop_num })),
  sender: '游戏大厅',
});

/**
 * The overrides are spread last, so they win over the defaults, including the sender.
 */
const notice = (title: string, info: string, overrides: Partial<Letter> = {}): Letter => ({
  ...gift(title, info),
  ...overrides,
});

const GREETING = '亲爱的玩家：\n　　';

const TIPS = [
  '听牌以后不要急着换张，先数数桌上还剩几张。',
  '先打孤张，再拆边张，手牌会顺得更快。',
  '别人连着不要的花色，后面打出来通常更安全。',
  '碰牌之前想一想：碰了以后，听的牌会不会变少？',
  '有事离开一会儿，可以点牌桌右上角的机器人，请它代打。',
  '两面听比单吊好胡，能留两面就留两面。',
  '手气不顺就歇一歇，换个底分小的房间再来。',
  '牌墙快摸完的时候，先求不点炮，再求胡牌。',
  '对手打出的牌都摆在桌上，多看一眼，就多一分把握。',
  '好友房可以自己定规则，约上好友，人齐就开局。',
  '四张一样的牌不一定要杠，先看看会不会拆了顺子。',
  '每天签到别忘了领，签满七天还有豪华礼包。',
];
/** The number of tips that follow each gift. */
const TIPS_PER_GIFT = 2;

/** The letters that the hall sends to each player, in this order. */
export const letters: Letter[] = [
  notice(
    '版本更新说明',
    `${GREETING}新版大厅上线了。\n　　一、首页换上了灯会夜景；\n　　二、牌桌的出牌动画更流畅；\n　　三、好友房可以随时回看战绩；\n　　四、修复了断线重连后偶尔听不到语音的问题；\n　　五、小镇新增了茶馆和戏台，盖好之后可以领取金币。\n　　玩得开心！`,
  ),
  gift(
    '灯会登录礼',
    `${GREETING}花灯初上，好友满座。感谢您一路相伴，今晚特为您备下一份登录礼，请在有效期内领取。\n　　祝您把把好牌，天天开心！`,
    [2, 20000],
    [1, 60],
    [7, 5],
    [904, 20],
  ),
  notice('{$}送来问候', `${GREETING}{$}想和您再打一局。点“快速开始”，马上入座！`, {
    title_replace: ['小满'],
    info_replace: ['小满'],
    sender: '',
  }),
  ...TIPS.flatMap((tip, index) => {
    const tipLetter = notice(`牌友小贴士${index + 1}`, `${GREETING}${tip}`);
    // True for indexes 0, 2, 4 and so on, so the twelve tips bring six gifts.
    const hasGiftBefore = index % TIPS_PER_GIFT === 0;
    if (!hasGiftBefore) return [tipLetter];
    const giftNumber = index / TIPS_PER_GIFT + 1;
    // The coins grow with each gift: index 2 gives gift 2 with 10000 coins, index 10 gives gift 6
    // with 30000.
    const coins: [id: number, count: number] = [2, 5000 * giftNumber];
    return [gift(`惊喜福袋${giftNumber}`, `${GREETING}打牌愉快，小小心意请收下。`, coins), tipLetter];
  }),
];
