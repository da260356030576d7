import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Tile } from '../../table/board/Board.ts';
import { type Badge, mjDataBase, perHand, type SeatMarks } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** The flag of a treasure, wherever it lies. */
export const TREASURE = 5;

export class duelData extends perHand(
  {
    /** The treasure: each one in a hand that wins counts. */
    currBaopaiArr: [] as number[],
    /** How often a win of each seat counts, and how often at most. */
    multiples: [1, 1],
    mostOf: 0,
    /** What the win brings that is offered. */
    worth: 0,
    /** He looks at what both hands wait for. */
    isshow: false,
    /** The hand that has won. */
    record: null as Message<302> | null,
  },
  mjDataBase,
) {
  override hava_dachulztip = false;
  override readonly recommends = true;

  override readonly wildMark = 'bao';

  /** In the player's own hand, in everybody's once it is decided, and wherever the server says so. */
  override markOf(tile: Tile, isOwn = false) {
    const counts = (isOwn || this.isOver) && this.currBaopaiArr.includes(tile.value);
    return counts || tile.flag === TREASURE ? 'bao' : super.markOf(tile, isOwn);
  }

  override seatMarks(seat: Seat): SeatMarks {
    if (this.board.wall < 0) return {};
    const times = this.multiples[seat] ?? 1;
    const badges: Badge[] = [{ words: `×${times}`, color: times > 1 && times >= this.mostOf ? 'red' : 'jade' }];
    if (this.locked(seat)) badges.push({ words: '报听', color: 'gold' });
    return { badges };
  }

  override noteOf({ operCode }: Option): string | undefined {
    return operCode === Opt_Enum_MJ.OPT_HU && this.worth ? this.worthWords : undefined;
  }

  /** Friends play for points, which travel in hundredths. */
  private get worthWords(): string {
    if (globalData.isAmongFriends()) return `${this.worth / 100}分`;
    const isMost = !!this.room?.cap && this.worth >= this.room.cap;
    return `${dovTools.format(this.worth)}金币${isMost ? ' 封顶' : ''}`;
  }
}
