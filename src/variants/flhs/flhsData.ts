import { globalData } from '../../core/state/GlobalData.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import type { Badge, SeatMarks } from '../../table/client/mjDataBase.ts';
import { flowData } from '../../table/flow/flowData.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { CARD_KINDS, CARD_PICTURES, USED_CARD_OFFSET } from './cards.ts';
import { flhsAudio } from './sounds.ts';
import { flhsKinds } from './winKinds.ts';

/** How a tile that was drawn with a wind card appears: it whirls down. */
const WHIRL_MOTION = { seconds: 0.55, ease: 'cubicOut', dropHeight: 0.45, turns: 1 } as const;
/** How a tile that was drawn with a forest card appears: it grows out of the table. */
const GROWTH_MOTION = { seconds: 0.55, ease: 'backOut', dropHeight: -0.45 } as const;

export class flhsData extends flowData {
  override readonly winKinds = flhsKinds;
  /**
   * Players who run out of coins are marked later than in other games, because fireballs and shields are shown before
   * the amounts.
   */
  override readonly brokeDelay = 4.2;
  override readonly helpedDraws = {
    2: { motion: WHIRL_MOTION, sound: flhsAudio.use_feng },
    4: { motion: GROWTH_MOTION, sound: flhsAudio.use_lin },
    6: { motion: { ...GROWTH_MOTION, turns: 1 }, sound: flhsAudio.use_fenglin },
  };
  /**
   * Number of cards by seat and kind; empty between hands. Set as soon as a message arrives, so restoring the table,
   * which happens later, must not clear it.
   */
  cards: number[][] = [];
  /**
   * Number of cards that the table shows, by seat and kind. It follows `cards` once the players have seen which cards
   * were gained or used.
   */
  shownCards: number[][] = [];
  /** Number of cards that the player can still summon for free. */
  free = 0;
  /** The players' seats by user id, known as soon as the server has sent them. The table shows them later. */
  seatOf: ReadonlyMap<number, Seat> = new Map();

  /**
   * Whether the players have element cards that can be shown. After the end of the hand, the server may still send the
   * cards to a player who reconnects, but nobody can use them any more.
   */
  get areCardsInPlay(): boolean {
    return this.cards.length > 0 && !this.isOver;
  }

  cardCountsOf(seat: Seat): number[] {
    return this.cards[seat] ?? CARD_KINDS.map(() => 0);
  }

  /** Shows how many cards each player has now. */
  showAllCards(): void {
    this.shownCards = this.cards.map((counts) => [...counts]);
  }

  /** Removes the fire and mountain cards that changed this payment, because they are used up. */
  override onPayment({ players }: HandScores): void {
    for (const { user_id, is_pofeng } of players) {
      const seat = this.seatOf.get(user_id) ?? mjTools.getUidToSiteInGame(user_id);
      const usedCard = (is_pofeng ?? 0) - USED_CARD_OFFSET;
      for (const cardCounts of [this.cards[seat], this.shownCards[seat]]) {
        if (cardCounts?.[usedCard]) cardCounts[usedCard]--;
      }
    }
  }

  /**
   * Adds the element cards of other players as badges. The player's own cards are left out, because a separate bar
   * shows them.
   */
  override seatMarks(seat: Seat): SeatMarks {
    const { badges = [], ...marks } = super.seatMarks(seat);
    if (seat === globalData.mySite || !this.areCardsInPlay) return { ...marks, badges: [...badges] };

    const cardBadges: Badge[] = [];
    for (const [kind, count] of (this.shownCards[seat] ?? []).entries()) {
      if (count > 0) cardBadges.push({ words: `${kind} ${count}`, art: CARD_PICTURES[kind], count });
    }

    return { ...marks, badges: [...badges, ...cardBadges] };
  }
}
