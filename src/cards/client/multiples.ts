/** Parts of the hand's multiple, as the server tells them at its end. */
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

/** Something that has made a hand count more, and how often; 1 for what hasn't. */
export type Factor = [name: string, times: number];

/** Of what the multiple is made for the player. */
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
