import { areTeammates } from '../../cards/board/CardBoard.ts';
import { CardData } from '../../cards/client/CardData.ts';
import type { Factor } from '../../cards/client/multiples.ts';
import { handFactor } from '../../cards/guandan/places.ts';
import { COMMON_PHRASES } from '../../table/chat/phrases.ts';
import type { Badge, SeatMarks } from '../../table/client/mjDataBase.ts';
import { emptyTileState, type TileBoard } from './TileBoard.ts';

/** Factor for playing alone, and for each revealed hand. */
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

  /** The player opposite is the partner, unless somebody plays alone. */
  override seatMarks(site: number): SeatMarks {
    const board = this.board as TileBoard;
    const { landlord, own, seats, chosen, isOver } = board;
    const badges: Badge[] = [];
    if (site === landlord) badges.push({ words: '吼牌', color: 'gold' });
    else if (site !== own && seats.some(({ count }) => count > 0)) {
      badges.push(areTeammates(board, own, site) ? { words: '队友', color: 'jade' } : { words: '对手', color: 'red' });
    }
    // Only the player's own hand needs the badge, because the others' revealed hands are visible.
    if (site === own && seats[site]?.isOpen && !isOver) badges.push({ words: '明牌', color: 'jade' });
    return { badges, sign: chosen[site] === false && site !== own ? 'choosing' : undefined };
  }

  /** The combined multiple of bombs, calls and revealed hands. */
  override get times(): number {
    return this.board.multiple;
  }

  override get factors(): Factor[] {
    const { landlord, own, multiple, cap, opened, seats } = this.board as TileBoard;
    const [callFactor, openFactor] = [
      landlord < 0 ? 1 : DOUBLING_FACTOR,
      DOUBLING_FACTOR ** opened.filter(Boolean).length,
    ];
    // Once the cap is reached, the individual factors no longer matter.
    const stakeFactors: Factor[] =
      multiple === cap
        ? [['封顶', cap]]
        : [
            ['吼牌', callFactor],
            ['明牌', openFactor],
            ['炸弹', multiple / callFactor / openFactor],
          ];
    if (landlord < 0) return [...stakeFactors, ['名次', handFactor(seats.map(({ place }) => place))]];
    return [...stakeFactors, ['一对三', landlord === own ? seats.length - 1 : 1]];
  }
}
