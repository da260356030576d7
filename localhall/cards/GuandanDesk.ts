/*
 * Runs a team hand in which a randomly drawn level decides the wild cards. The constructor fixes
 * both; after the deal, they are sent to all players, and play starts from a random seat once the
 * wait for the players is over. A reconnecting player gets the same two messages, followed by the
 * places already taken.
 */
import { partnerOf } from '../../src/cards/guandan/places.ts';
import { guandanMsg } from '../../src/cards/messages/guandanMsg.ts';
import { guandan } from '../../src/cards/rules/CardGame.ts';
import { type CardId, cardValue, heartOf, idsOf } from '../../src/cards/rules/cardIds.ts';
import type { Desk } from '../Desk.ts';
import { randomBelow } from '../random.ts';
import type { Send } from './CardDesk.ts';
import { shuffledDeck } from './deck.ts';
import { PairsDesk } from './PairsDesk.ts';

export class GuandanDesk extends PairsDesk {
  protected readonly landlord = -1;
  protected override readonly defaultMaxMultiple = 16;
  protected readonly ranks: { level: number; wild: CardId[] };

  constructor(desk: Desk) {
    super(desk, guandan, guandanMsg, () => shuffledDeck(guandan));
    const level = 2 + randomBelow(13);
    // The 2 ranks above the ace, as face number 15.
    const heart = heartOf(level === 2 ? 15 : level);
    // The same heart is passed twice so that both of its copies become wild: with level 5, these
    // are the two 5s of hearts.
    this.ranks = { level, wild: idsOf([heart, heart]) };
  }

  protected override afterDeal(): void {
    this.sendLevel(this.sendAll.bind(this));
    this.waitForAll(guandanMsg.WILD_CARDS, () => this.begin(randomBelow(4), partnerOf));
  }

  private sendLevel(send: Send): void {
    const { level, wild } = this.ranks;
    send(guandanMsg.LEVELS, { one_jipai: level, two_jipao: level, curr_jipai: level });
    send(guandanMsg.WILD_CARDS, { laiziArr: wild.map((id) => ({ laizi: cardValue(id) })) });
  }

  protected override restoreGameState(seat: number): void {
    if (!this.hands.length) return;
    this.sendLevel((id, draft) => this.sendTo(seat, id, draft));
    const finishedSeats = this.tricks?.out ?? [];
    // The order in `out` gives the places: with [2, 0], seat 2 is sent rank 1 and seat 0 rank 2.
    for (const [index, pSite] of finishedSeats.entries()) {
      this.sendTo(seat, guandanMsg.PLAYER_FINISHED, { pSite, rank: index + 1 });
    }
  }
}
