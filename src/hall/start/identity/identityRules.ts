const CARD = /^(?:\d{15}|\d{17}[\dXx])$/;

/** What is wrong with an identity as it was written; empty when it can be sent. */
export function faultOf(name: string, card: string): string {
  if (!name || !card) return '姓名或证件号不能为空';
  return CARD.test(card) ? '' : '您输入身份信息有误';
}

export const maskedName = (name: string): string => '*'.repeat(Array.from(name).length);

/** The 5th to the 14th sign are nobody's business. */
export const maskedCard = (card: string): string =>
  Array.from(card, (sign, i) => (i >= 4 && i <= 13 ? '*' : sign)).join('');

/** Places of the reward slots by their number; other numbers keep the layout's. */
export const REWARD_PLACES: Record<number, readonly (readonly [x: number, y: number])[] | undefined> = {
  2: [
    [-69.775, -48.817],
    [136.288, -48.817],
  ],
  3: [
    [-69.775, 25.247],
    [136.288, 25.247],
    [32.776, -150.166],
  ],
  4: [
    [-69.775, 25.247],
    [136.288, 25.247],
    [-68.35, -150.166],
    [135.903, -150.166],
  ],
};
