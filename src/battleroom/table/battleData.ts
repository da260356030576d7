import { globalData } from '../../core/state/GlobalData.ts';
import { type Badge, type SeatMarks, withPerHandFields } from '../../table/client/mjDataBase.ts';
import type { TableRoom } from '../../table/client/roomOf.ts';
import { flowData } from '../../table/flow/flowData.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { discardPlace } from '../../table/tiles/places.ts';
import { RED_DRAGON } from '../net/moves.ts';
import type { BattleClient } from './BattleClient.ts';
import { activeCards, type HandCards } from './handCards.ts';

declare module '../../core/state/tableRecords.ts' {
  interface TableClient {
    /** The data of the hand in a battle room. Absent in all other rooms. */
    model?: BattleClient['model'];
  }
}

const NO_CARDS: HandCards = { redouble: 0, upperlimit: 0 };
/** Badge colors by the level of a card. */
const BADGE_COLORS: readonly Badge['color'][] = ['jade', 'jade', 'gold', 'red'];

export class battleData extends withPerHandFields(
  {
    /** True while the players choose tiles to exchange or a suit to give up. */
    isChoosing: false,
  },
  flowData,
) {
  override readonly wild = [RED_DRAGON];
  override readonly isServerTimed = true;
  /** Players who have won can still choose between another win and a kong. */
  override readonly asksWinners = true;
  /**
   * Winners draw again and again without a choice, so tiles on the table are only highlighted when the player touches an
   * equal one.
   */
  override readonly highlightsDraws = false;
  override room: TableRoom | null = null;
  /** Players can win many times in a hand, so the tiles that they have won with are piled up. */
  override readonly rowPlaces = {
    discards: discardPlace(6, 3),
    won: { tilesPerLine: 4, linesPerLayer: 3, x: -0.6, z: -0.62 },
  };

  /**
   * Also lists the winning tiles if a single touch discards a tile, because players look at the list while sliding a
   * finger over the hand.
   */
  override get showsWaitsOnTouch(): boolean {
    return true;
  }

  private playerAt(site: Seat) {
    return globalData.gameClient?.model?.players[site];
  }

  cardsOf(site: Seat): HandCards {
    return this.playerAt(site) ?? NO_CARDS;
  }

  override seatMarks(site: Seat): SeatMarks {
    const badges = activeCards(this.cardsOf(site)).map(({ name, level, factor }) => {
      return { words: `${name}×${factor}`, color: BADGE_COLORS[level] };
    });

    const isStillChoosing = this.isChoosing && site !== globalData.mySite;
    const sign = super.seatMarks(site).sign ?? (isStillChoosing ? 'choosing' : undefined);

    return { sign, badges, isOut: this.isBroke(site) };
  }

  /** Uses the coins shown on the screen, because the model already includes losses that the player hasn't seen yet. */
  private isBroke(site: Seat): boolean {
    const player = this.playerAt(site);
    if (!player) return false;

    const shownPlayer = globalData.deskPlayers.find(({ uid }) => uid === player.uid);
    // A player whose coins aren't known yet doesn't count as broke.
    const coins = shownPlayer?.score ?? 1;

    return coins <= 0;
  }
}
