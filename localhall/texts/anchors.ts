/** Rules of activities by type. */
// biome-ignore format: a line for each paragraph
export const texts: Record<string, readonly string[]> = {
  act_61: ['在小游戏平台直播本游戏，即可累计今日的直播时长和直播局数。', '完成任务后领取奖励，每日零点重新累计。'],
  act_85: [
    '选择正在直播的主播，进入他所在的场次，系统会安排您与他同桌。',
    '本局主播输分即为狙击成功，可获得狙击补贴；主播没有输分则狙击失败。',
    '每天可狙击5次，未能与主播同桌时不扣除次数。',
  ],
};
