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

/** Lists the factors of the player's multiplier. A spring is a shut-out by one side. */
export function factorsOf(
  multiples: Multiples,
  { isLandlord, isFarmersSpring }: { isLandlord: boolean; isFarmersSpring: boolean },
): Factor[] {
  const { init, jiao, qiang, qiangjiao, paidui, mingpai, chuntian, task, zha } = multiples;

  // A factor of 0 counts as 1.
  const hasCalls = jiao > 1 || qiang > 1;
  const callFactor = hasCalls ? (jiao || 1) * (qiang || 1) * (qiangjiao || 1) : 1;

  const hasFarmersSpring = chuntian > 1 && isFarmersSpring;
  return [
    ['初始', init],
    ['叫抢地主', callFactor],
    isLandlord ? ['地主', 2] : ['农民', 1],
    ['底牌', paidui],
    ['明牌', mingpai],
    [hasFarmersSpring ? '反春天' : '春天', chuntian],
    ['任务', task],
    ['炸弹', zha],
  ];
}
