/** Rules of the divine beasts' rooms. */
// biome-ignore format: a line for each paragraph
export const texts: Record<string, readonly string[]> = {
  help_8008: [
    '在指定的金币场赢牌，可以得到神兽的钥匙。集齐三把，这只神兽的宝藏就会为你开启两小时。',
    '宝藏里进行二人对局，一共三局。赢得的金币都放进宝箱，输了不会扣金币。',
    '第三局需要少量钻石，底分越高，价格越高。每局结束后，可以继续挑战，也可以领取宝箱里的金币。领取后本次宝藏结束。',
    '打完三局，可以用钻石双倍领取。',
    '宝藏关闭后不能再开始新的对局，请在离开牌桌前领取奖励。',
  ],
};
