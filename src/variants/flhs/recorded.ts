import type { Seat } from '../../table/protocol/seats.ts';
import type { MoveReaders } from '../../table/replay/moveReaders.ts';
import { CARD_KINDS } from './cards.ts';
import { messages } from './messages.ts';

/** In the recording, the value of the tile is the kind of the element card that has changed the seat's payment. */
export const recordUsedCard = (pSite: Seat, card: number) => ({ pSite, paiArr: [{ paiVal: card }] });

export const moveReaders: MoveReaders = {
  [messages.CARDS_USED]: ({ pSite: site, paiArr: [{ paiVal: usedCard }] }) => {
    // How many cards the player has left isn't recorded, and replays don't show it.
    const playerArr = CARD_KINDS.map((kind) => ({ changeTimes: Number(kind === usedCard), finalTimes: 0 }));
    return messages.create(messages.CARDS_USED, { site, playerArr });
  },
};
