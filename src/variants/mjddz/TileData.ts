import { areTeammates } from '../../cards/board/CardBoard.ts';
import { CardData } from '../../cards/client/CardData.ts';
import type { Factor } from '../../cards/client/multiples.ts';
import { handFactor } from '../../cards/guandan/places.ts';
import { COMMON_PHRASES } from '../../table/chat/phrases.ts';
import type { Badge, SeatMarks } from '../../table/client/mjDataBase.ts';
import { emptyTileState, type TileBoard } from './TileBoard.ts';

/** By how much playing alone multiplies the stake, and each revealed hand as well. */
const DOUBLING_FACTOR = 2;

/** Data of the table. Also contains what the windows common to all tables need. */
export class TileData extends CardData {
  /** Whether the desk is waiting for the player to continue. */
  gold_can_ready = false;
  /** Offers the same chat phrases as mahjong tables. */
  override chatDc = [COMMON_PHRASES, []] as const;

  constructor(seats: number) {
    super(seats);
    Object.assign(this.board, emptyTileState());
  }

  /** Marks the partner and the opponents. The player opposite is the partner, unless somebody plays alone. */
  override seatMarks(site: number): SeatMarks {
    const board = this.board as TileBoard;
    const { landlord, own, seats, chosen, isOver } = board;
    const badges: Badge[] = [];
    const isOwn = site === own;
    const isDealt = seats.some(({ count }) => count > 0);
    if (site === landlord) badges.push({ words: '吼牌', color: 'gold' });
    else if (!isOwn && isDealt) {
      badges.push(areTeammates(board, own, site) ? { words: '队友', color: 'jade' } : { words: '对手', color: 'red' });
    }
    // Only the player's own hand needs the badge, because the others' revealed hands are visible.
    if (isOwn && seats[site]?.isOpen && !isOver) badges.push({ words: '明牌', color: 'jade' });
    const isChoosing = !isOwn && chosen[site] === false;
    return { badges, sign: isChoosing ? 'choosing' : undefined };
  }

  /** The combined multiple of bombs, calls and revealed hands. */
  override get times(): number {
    return this.board.multiple;
  }

  /** The factors that make up the player's sum: those of the stake, and one for the result of the hand. */
  override get factors(): Factor[] {
    const { landlord, own, seats } = this.board as TileBoard;
    const isPlayedAlone = landlord >= 0;
    const resultFactor: Factor = isPlayedAlone
      ? ['一对三', landlord === own ? seats.length - 1 : 1]
      : ['名次', handFactor(seats.map(({ place }) => place))];
    return [...this.stakeFactors, resultFactor];
  }

  private get stakeFactors(): Factor[] {
    const { landlord, multiple, cap, opened } = this.board as TileBoard;
    // Once the cap is reached, the individual factors no longer matter.
    if (multiple === cap) return [['封顶', cap]];
    const aloneFactor = landlord < 0 ? 1 : DOUBLING_FACTOR;
    const revealFactor = DOUBLING_FACTOR ** opened.filter(Boolean).length;
    return [
      ['吼牌', aloneFactor],
      ['明牌', revealFactor],
      ['炸弹', multiple / aloneFactor / revealFactor],
    ];
  }
}
