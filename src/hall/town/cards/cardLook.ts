import type { TownCard } from '../../../core/wire/hall/town.ts';
import type { CardRow } from '../../../services/player/rewards/rewards.ts';

/** What of the player's own decides how a card looks. */
interface Means {
  /** The street of his town. */
  grade: number;
  wildCards: number;
}

/** How a card of the collection looks; without an entry it is missing. */
export function cardLook({ condition }: CardRow, card: TownCard | undefined, { grade, wildCards }: Means) {
  const num = card?.num ?? 0;
  const isOpen = grade >= condition;
  return {
    isLocked: !isOpen,
    isOwned: num > 0,
    isLit: isOpen && num > 0,
    isNew: isOpen && card?.new_card === 1,
    /** A wild card can take its place. */
    isForWild: card?.state === 1 && num <= 0 && wildCards > 0,
    count: isOpen && num > 1 ? `+${num}` : '',
  };
}
