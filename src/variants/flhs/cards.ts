import { type Board, mayDiscard } from '../../table/board/Board.ts';

/** The element cards, as a seat counts them. */
export const [WIND, FOREST, FIRE, MOUNTAIN] = [0, 1, 2, 3] as const;
export const KINDS = [WIND, FOREST, FIRE, MOUNTAIN];
export const PICTURES = ['wind', 'forest', 'fire', 'mountain'].map((name) => `element-${name}`);
/** As tiles that are drawn they begin here. */
export const CARD_TILE = 54;

/** What a payment says of the card that has changed it. */
export const USED = 100;

/** How a card comes. */
export const [DEALT, DRAWN, SUMMONED] = [0, 1, 3] as const;
/** Of the request that asks for one. */
export const SUMMON = 11;

export const cardChanges = {
  /** A card that was drawn goes to its player's others, and a tile comes for it. */
  320: (board: Board, { elementCardPai }: { elementCardPai: number }): void => {
    const drawer = board.seats.find(mayDiscard);
    if (elementCardPai && drawer) drawer.drawn = [];
  },
};
