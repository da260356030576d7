/** How the kinds of a win are called out. */
const SIGNS: Record<string, string | undefined> = {
  天胡: 'tianhu',
  地胡: 'dihu',
  豪华七对: 'haohuaqidui',
  七对: 'qidui',
  七小对: 'xiaoqidui',
  对对胡: 'duiduihu',
  碰碰胡: 'pengpenghu',
  清一色: 'qingyise',
  混一色: 'hunyise',
  自摸: 'zimo',
  杠上开花: 'gangshanghua',
  抢杠胡: 'qiangganghu',
  海底捞月: 'haidi',
  一条龙: 'yitiaolong',
  双豪华七对: 'shuanghaohuaqidui',
  大四喜: 'dasixi',
  小四喜: 'xiaosixi',
};

/** A kind without a picture of its own is a plain win. */
export const winSign = (name: string): string => `art://tiles/call-${SIGNS[name.trim()] ?? 'hu'}`;
