/** Rules of the ranks (dans). */
// biome-ignore format: a line for each paragraph
export const texts: Record<string, readonly string[]> = {
  Rank_rule: [
    '在排位玩法中赢牌可以获得积分，输牌会扣除积分。',
    '积分达到要求后升一星，集满五星后晋升下一段位；已达到的段位不会降级，雀徒段位也不会掉星。',
    '每个赛季结束时，按最终段位发放奖励，并继承部分段位进入新赛季。',
  ],
};
