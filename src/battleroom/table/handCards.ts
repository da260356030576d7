import { BattleUtils } from '../model/BattleUtils.ts';
import { CARD_FACTORS, E_ITEM_TYPE, ITEM_JB_LEVEL, ITEM_PF_LEVEL } from '../model/itemConfig.ts';

/**
 * The server's codes for the bonus cards that a player uses in a hand: one that multiplies their wins, and one that
 * raises the payout cap.
 */
export interface HandCards {
  redouble: number;
  upperlimit: number;
}

const { JIA_BEI, PO_FAN } = E_ITEM_TYPE;

/** The bonus cards that are in use, with their strength. `item` is an item whose picture stands for the card. */
export function activeCards({ redouble, upperlimit }: HandCards) {
  const cards = [
    { name: '加倍', type: JIA_BEI, level: ITEM_JB_LEVEL[redouble] ?? 0 },
    { name: '破番', type: PO_FAN, level: ITEM_PF_LEVEL[upperlimit] ?? 0 },
  ];

  return cards
    .filter(({ level }) => level)
    .map(({ name, type, level }) => {
      return { name, level, factor: CARD_FACTORS[level]!, item: BattleUtils.getLevelEqualItemIDs(level, type)[0]! };
    });
}

/** Returns by how much the player's card raises the room's payout cap. */
export const capFactorOf = ({ upperlimit }: HandCards): number => CARD_FACTORS[ITEM_PF_LEVEL[upperlimit] ?? 0]!;
