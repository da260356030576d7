/** Rules of the treasury, the make-ten card and the three-day gift. */
// biome-ignore format: a line for each paragraph
export const texts: Record<string, readonly string[]> = {
  act_115: ['首日登录即可领奖，第二、三日完成一局后领取。', '三日奖励全部领取后，可领取终极大奖。', '当日奖励过期不补。'],
  act_121: ['购买后立即获得全部道具，周卡七日内有效。', '有效期内不能重复购买，到期后可再次开通。'],
  help_8007: ['折扣越低，同样的价格得到的金币越多。', '每天可免费刷新一次，之后可以看广告或用钻石刷新。', '每天最多购买两次，购买次数和刷新次数次日重置。'],
};
