const CARD_PATTERN = /^(?:\d{15}|\d{17}[\dXx])$/;

/** Returns an error message for the entered name and card number, or an empty string if they are valid. */
export function identityError(name: string, card: string): string {
  if (!name || !card) return '姓名或证件号不能为空';
  return CARD_PATTERN.test(card) ? '' : '您输入身份信息有误';
}

export function maskedName(name: string): string {
  // `name.length` would count some rare characters twice.
  const characterCount = Array.from(name).length;
  return '*'.repeat(characterCount);
}

/** Masks the 5th to the 14th character of a card number. */
export function maskedCard(card: string): string {
  const hiddenPart = card.slice(4, 14);
  return card.slice(0, 4) + '*'.repeat(hiddenPart.length) + card.slice(14);
}

/** Positions of the reward slots, by the number of rewards. For other numbers, the layout's positions stay. */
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
