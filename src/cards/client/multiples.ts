/** The factors of a hand's multiplier, as the server sends them at the end. */
export interface Multiples {
  init: number;
  jiao: number;
  qiangjiao: number;
  qiang: number;
  zha: number;
  paidui: number;
  chuntian: number;
  task: number;
  mingpai: number;
  sum: number;
}

/** Something that raises the multiplier, and its factor; 1 if it didn't apply. */
export type Factor = [name: string, times: number];

/** Lists the factors of the player's multiplier. */
export function factorsOf(multiples: Multiples, isLandlord: boolean, isReverse: boolean): Factor[] {
  const { init, jiao, qiang, qiangjiao, paidui, mingpai, chuntian, task, zha } = multiples;
  const calls = jiao > 1 || qiang > 1 ? (jiao || 1) * (qiang || 1) * (qiangjiao || 1) : 1;
  return [
    ['初始', init],
    ['叫抢地主', calls],
    [isLandlord ? '地主' : '农民', isLandlord ? 2 : 1],
    ['底牌', paidui],
    ['明牌', mingpai],
    [chuntian > 1 && isReverse ? '反春天' : '春天', chuntian],
    ['任务', task],
    ['炸弹', zha],
  ];
}
