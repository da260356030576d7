import { type CardId, cardValue } from '../../src/cards/rules/cardIds.ts';
import { FOLLOW, LEAD, type Tricks } from './Tricks.ts';

/** The states of a desk, as sent to clients. */
const [WAITING, DEALT, PLAYED, ENDED] = [0, 10, 30, 60];

interface Cards {
  /** The cards of each seat; empty before the deal. */
  hands: readonly CardId[][];
  tricks: Tricks | null;
  isOver: boolean;
}

/** Returns the state of the table as the player on seat `mySite` sees it. */
export function wholeTable({ hands, tricks, isOver }: Cards, mySite: number, seats: readonly number[]) {
  const isDealt = hands.length > 0;
  const turn = tricks && !isOver ? tricks.turn : -1;
  const openPlays = tricks ? shownPlays(tricks, seats) : [];
  return {
    deskState: stateCodeOf({ hands, tricks, isOver }),
    mySite,
    playerArr: seats.map((pSite) => {
      const hand = hands[pSite] ?? [];
      const isSeen = pSite === mySite || isOver;
      const showArr = hand.map((id) => ({ paiVal: isSeen ? cardValue(id) : 0, paiflg: 0 }));
      return { pSite, state: isDealt ? 30 : 0, handNum: hand.length, showArr };
    }),
    operArr: isOver ? remainingCards(hands) : openPlays,
    curruser: turn,
    curropt: tricks?.last ? FOLLOW : LEAD,
    deskchupai: Number(tricks?.playCounts.some((plays) => plays > 0) ?? false),
  };
}

function stateCodeOf({ hands, tricks, isOver }: Cards): number {
  if (isOver) return ENDED;
  if (tricks) return PLAYED;
  return hands.length > 0 ? DEALT : WAITING;
}

const remainingCards = (hands: readonly CardId[][]) =>
  hands.map((hand, optsite) => ({
    optsite,
    paiArr: hand.map((id) => ({ paiVal: cardValue(id), paiflg: 0, hold: 0 })),
  }));

/** The plays on the table, the latest first. Leaves out the seat whose turn it is. */
function shownPlays({ turn, shown }: Tricks, seats: readonly number[]) {
  const plays = [];
  for (let distance = 1; distance < seats.length; distance++) {
    const seat = (turn - distance + seats.length) % seats.length;
    const play = shown[seat];
    if (!play) continue;
    const paiArr = play.cards.map(({ paiVal, paifrom }) => ({ paiVal, paiflg: 0, hold: paifrom }));
    plays.push({ operCode: play.res, optsite: seat, paiArr });
  }

  return plays;
}
