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
  const { init: initial, jiao: call, qiang: grab, qiangjiao, task } = multiples;
  const { paidui: bottomCards, mingpai: openHand, chuntian: spring, zha: bombs } = multiples;

  // The calls for the landlord's role are shown as one factor. A factor of 0 counts as 1.
  const hasCalls = call > 1 || grab > 1;
  const callFactor = hasCalls ? (call || 1) * (grab || 1) * (qiangjiao || 1) : 1;

  const hasFarmersSpring = spring > 1 && isFarmersSpring;
  return [
    ['初始', initial],
    ['叫抢地主', callFactor],
    isLandlord ? ['地主', 2] : ['农民', 1],
    ['底牌', bottomCards],
    ['明牌', openHand],
    [hasFarmersSpring ? '反春天' : '春天', spring],
    ['任务', task],
    ['炸弹', bombs],
  ];
}
