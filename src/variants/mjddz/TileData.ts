import { areFriends } from '../../cards/board/CardBoard.ts';
import { CardData } from '../../cards/client/CardData.ts';
import type { Factor } from '../../cards/client/multiples.ts';
import { timesFor } from '../../cards/guandan/places.ts';
import { COMMON } from '../../table/chat/phrases.ts';
import type { Badge, SeatMarks } from '../../table/client/mjDataBase.ts';
import { emptyPart, type TileBoard } from './TileBoard.ts';

/** By a call and by each open hand. */
const DOUBLED = 2;

/** What the windows ask that all tables share. */
export class TileData extends CardData {
  /** The desk waits for the player to go on. */
  gold_can_ready = false;
  /** Spoken as at a mahjong table. */
  override chatDc = [COMMON, []] as const;

  constructor(seats: number) {
    super(seats);
    Object.assign(this.board, emptyPart());
  }

  /** Opposite sits the partner, unless somebody plays alone. */
  override seatMarks(site: number): SeatMarks {
    const board = this.board as TileBoard;
    const { landlord, own, seats, chosen, isOver } = board;
    const badges: Badge[] = [];
    if (site === landlord) badges.push({ words: '吼牌', color: 'gold' });
    else if (site !== own && seats.some(({ count }) => count > 0)) {
      badges.push(areFriends(board, own, site) ? { words: '队友', color: 'jade' } : { words: '对手', color: 'red' });
    }
    // The others' open hands are seen.
    if (site === own && seats[site]?.isOpen && !isOver) badges.push({ words: '明牌', color: 'jade' });
    return { badges, sign: chosen[site] === false && site !== own ? 'choosing' : undefined };
  }

  /** Bombs, calls and open hands together. */
  override get times(): number {
    return this.board.multiple;
  }

  override get factors(): Factor[] {
    const { landlord, own, multiple, cap, opened, seats } = this.board as TileBoard;
    const [called, shown] = [landlord < 0 ? 1 : DOUBLED, DOUBLED ** opened.filter(Boolean).length];
    // From the cap on nothing counts any more.
    const raised: Factor[] =
      multiple === cap
        ? [['封顶', cap]]
        : [
            ['吼牌', called],
            ['明牌', shown],
            ['炸弹', multiple / called / shown],
          ];
    if (landlord < 0) return [...raised, ['名次', timesFor(seats.map(({ place }) => place))]];
    return [...raised, ['一对三', landlord === own ? seats.length - 1 : 1]];
  }
}
