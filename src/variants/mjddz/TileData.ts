import { areTeammates } from '../../cards/board/CardBoard.ts';
import { CardData } from '../../cards/client/CardData.ts';
import type { Factor } from '../../cards/client/multiples.ts';
import { handFactor } from '../../cards/guandan/places.ts';
import { COMMON_PHRASES } from '../../table/chat/phrases.ts';
import type { Badge, SeatMarks } from '../../table/client/mjDataBase.ts';
import { emptyTileState, type TileBoard } from './TileBoard.ts';

/** Factor by which the stake grows if somebody plays alone, and again for each revealed hand. */
const DOUBLING_FACTOR = 2;

/** State of this table, including what the windows shared by all tables need. */
export class TileData extends CardData {
  /** Whether the server is waiting for the player to start the next hand. */
  gold_can_ready = false;
  /** Offers the common chat phrases of mahjong tables, but none in dialect. */
  override chatDc = [COMMON_PHRASES, []] as const;
  override readonly stakeLabel = '底分 ';

  constructor(seats: number) {
    super(seats);
    Object.assign(this.board, emptyTileState());
  }

  /**
   * Marks the player who plays alone, the partner and the opponents. Unless somebody plays alone, the player opposite
   * is the partner.
   */
  override seatMarks(site: number): SeatMarks {
    const board = this.board as TileBoard;
    const { landlord, own, seats, chosen, isOver } = board;
    const isOwn = site === own;
    const playsAlone = site === landlord;
    const isDealt = seats.some(({ count }) => count > 0);
    const badges: Badge[] = [];

    if (playsAlone) {
      badges.push({ words: '吼牌', color: 'gold' });
    } else if (!isOwn && isDealt) {
      const isPartner = areTeammates(board, own, site);
      badges.push(isPartner ? { words: '队友', color: 'jade' } : { words: '对手', color: 'red' });
    }

    // Only the player's own seat needs this badge, because the revealed hands of other players are visible.
    const isOwnHandOpen = isOwn && seats[site]?.isOpen && !isOver;
    if (isOwnHandOpen) badges.push({ words: '明牌', color: 'jade' });

    const isChoosing = !isOwn && chosen[site] === false;
    return { badges, sign: isChoosing ? 'choosing' : undefined };
  }

  /** By how much bombs, playing alone and revealed hands have multiplied the stake. */
  override get times(): number {
    return this.board.multiple;
  }

  /**
   * The factors that determine how much the player wins or loses: those that raised the stake, and one for the result
   * of the hand.
   */
  override get factors(): Factor[] {
    const { landlord, own, seats } = this.board as TileBoard;
    const isPlayedAlone = landlord >= 0;

    if (isPlayedAlone) {
      // The player who plays alone wins from each of the other three, or pays each of them.
      const opponentCount = landlord === own ? seats.length - 1 : 1;
      return [...this.stakeFactors, ['一对三', opponentCount]];
    }

    const placeFactor = handFactor(seats.map(({ place }) => place));
    return [...this.stakeFactors, ['名次', placeFactor]];
  }

  private get stakeFactors(): Factor[] {
    const { landlord, multiple, cap, opened } = this.board as TileBoard;
    // Once the multiple has reached its cap, only the cap is shown instead of the individual factors.
    if (multiple === cap) return [['封顶', cap]];

    const aloneFactor = landlord < 0 ? 1 : DOUBLING_FACTOR;
    const revealFactor = DOUBLING_FACTOR ** opened.filter(Boolean).length;
    // The server only sends the whole multiple. What the other two factors don't explain comes from bombs.
    const bombFactor = multiple / aloneFactor / revealFactor;

    return [
      ['吼牌', aloneFactor],
      ['明牌', revealFactor],
      ['炸弹', bombFactor],
    ];
  }
}
