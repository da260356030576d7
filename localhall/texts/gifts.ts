/** Rules of the automatic refills of coins and crystals, and of an offer for players who have run low on coins. */
// biome-ignore format: a line for each paragraph
export const texts: Record<string, readonly string[]> = {
  act_142: ['购买后，在有效期内金币或穗贝不足时自动补足。', '次数用完或有效期结束后可以再次购买。'],
  act_143: ['金币不足时可在此补充，购买后立即到账。', '贵族等级越高，加送越多。'],
  help_8012: ['购买后，在有效期内余额低于补足线时，进入场次即自动补足。', '次数用完或有效期结束后可以再次购买。'],
};
