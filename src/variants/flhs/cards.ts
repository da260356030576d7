import { type Board, mayDiscard } from '../../table/board/Board.ts';
import { defineChanges } from '../../table/board/changes.ts';
import { messages } from './messages.ts';

/** Kinds of element cards, which are also the indexes in a seat's list of counts. */
export const [WIND, FOREST, FIRE, MOUNTAIN] = [0, 1, 2, 3] as const;
export const CARD_KINDS = [WIND, FOREST, FIRE, MOUNTAIN];
export const CARD_PICTURES = ['wind', 'forest', 'fire', 'mountain'].map((name) => `element-${name}`);
/** Element cards can be drawn like tiles. This is the tile value of the first kind; the other kinds follow. */
export const CARD_TILE = 54;

/** If a card has changed a payment, `is_pofeng` is this number plus the card's kind. */
export const USED_CARD_OFFSET = 100;

/** Values of `elementCardType`: how a player got the card. */
export const [DEALT, DRAWN, SUMMONED] = [0, 1, 3] as const;
/** Item type for `useProp` that summons a card. */
export const SUMMON_ITEM_TYPE = 11;

export const cardChanges = defineChanges(messages, {
  /** A drawn element card leaves the hand: it joins the player's other cards, and another tile is drawn instead. */
  CARDS_RECEIVED: (board: Board, { elementCardPai }: { elementCardPai: number }): void => {
    const isDrawn = elementCardPai > 0;
    const drawingSeat = board.seats.find(mayDiscard);
    if (isDrawn && drawingSeat) drawingSeat.drawn = [];
  },
});
