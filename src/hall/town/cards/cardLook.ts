import type { TownCard } from '../../../core/wire/hall/town.ts';
import type { CardRow } from '../../../services/player/rewards/rewards.ts';

/** The state of the player's town and bag that affects how a card looks. */
interface PlayerState {
  /** The street that the player's town has reached. */
  grade: number;
  wildCards: number;
}

/** `state` of a missing card that a wild card can replace. */
const REPLACEABLE = 1;

/** True if the player can exchange a wild card for this missing card. */
export const canUseWildCard = ({ state, num }: TownCard, wildCards: number): boolean =>
  state === REPLACEABLE && num <= 0 && wildCards > 0;

/** Determines how a card of the collection looks. If `card` is undefined, the player doesn't have it. */
export function cardLook({ condition }: CardRow, card: TownCard | undefined, { grade, wildCards }: PlayerState) {
  const num = card?.num ?? 0;
  const isOpen = grade >= condition;
  return {
    isLocked: !isOpen,
    isOwned: num > 0,
    isLit: isOpen && num > 0,
    isNew: isOpen && card?.new_card === 1,
    isForWild: !!card && canUseWildCard(card, wildCards),
    count: isOpen && num > 1 ? `+${num}` : '',
  };
}
