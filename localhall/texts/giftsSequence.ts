// biome-ignore format: a line for each paragraph
export const texts: Record<string, readonly string[]> = {
  act_51: ['每天可购买当天的一份礼包，连续七天。', '隔日不买，天数重新从第一天计算。'],
};
