import type { MailBody } from '../../src/core/wire/hall/mails.ts';

type Letter = Pick<MailBody, 'title' | 'title_replace' | 'info' | 'info_replace' | 'prop_info' | 'sender'>;

const gift = (title: string, info: string, ...props: [id: number, count: number][]): Letter => ({
  title,
  info,
  prop_info: props.map(([prop_id, prop_num]) => ({ prop_id, prop_num })),
  sender: '游戏大厅',
});

const notice = (title: string, info: string, more: Partial<Letter> = {}): Letter => ({
  ...gift(title, info),
  ...more,
});

const GREETING = '亲爱的玩家：\n　　';

/** What the hall writes to each player, in that order. */
export const letters: Letter[] = [
  notice(
    '版本更新说明',
    `${GREETING}新版大厅上线了。\n　　一、首页换上了灯会夜景；\n　　二、牌桌的出牌动画更流畅；\n　　三、好友房可以随时回看战绩；\n　　四、修复了断线重连后偶尔听不到语音的问题；\n　　五、小镇新增了茶馆和戏台，盖好之后可以领取金币。\n　　玩得开心！`,
  ),
  gift(
    '灯会登录礼',
    `${GREETING}花灯初上，好友满座。感谢您一路相伴，今晚特为您备下一份登录礼，请在有效期内领取。\n　　祝您把把好牌，夜夜欢喜！`,
    [2, 20000],
    [1, 60],
    [7, 5],
    [904, 20],
  ),
  notice('{$}送来问候', `${GREETING}您的好友{$}邀请您一起打牌，人齐就开局！`, {
    title_replace: ['云淡风轻的老张'],
    info_replace: ['云淡风轻的老张'],
    sender: '',
  }),
  ...Array.from({ length: 19 }, (_, i) =>
    i % 3
      ? notice(`每周小贴士${i + 1}`, `${GREETING}听牌以后不要急着换张，先数数桌上还剩几张。`)
      : gift(`周末福袋${i + 1}`, `${GREETING}周末愉快，小小心意请收下。`, [2, 2000 * (i + 1)]),
  ),
];
