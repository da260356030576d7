import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { hasDeclared, type Tile } from '../../table/board/Board.ts';
import { type Badge, mjDataBase, type SeatMarks, withPerHandFields } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { MarkName } from '../../table/tiles/looks.ts';
import type { messages } from './messages.ts';

/** Flag of a treasure tile, which adds to the score of a winning hand. */
export const TREASURE = 5;

export class duelData extends withPerHandFields(
  {
    /** Values of the treasure tiles, each of which adds to the score of a winning hand. */
    currBaopaiArr: [] as number[],
    /** The multiplier of a win, by seat, and the highest possible multiplier. */
    multiples: [1, 1],
    mostOf: 0,
    /** The amount that the offered win would bring. */
    worth: 0,
    /** Whether the player is holding the button that shows which tiles each of the two hands is waiting for. */
    isshow: false,
    /** Details of the winning hand. */
    record: null as MessageOf<typeof messages.PIAOFEN> | null,
  },
  mjDataBase,
) {
  override hava_dachulztip = false;
  override readonly showsAdvice = true;

  override markOf(tile: Tile, isOwn = false): MarkName | null {
    return super.markOf(tile, isOwn) ?? this.worthMarkOf(tile);
  }

  /**
   * Marks treasure tiles wherever they are visible, because those in melds add to the score, too. The mark stays visible
   * next to advice about the same tile.
   */
  override worthMarkOf(tile: Tile): MarkName | null {
    const isTreasure = this.currBaopaiArr.includes(tile.value) || tile.flag === TREASURE;
    return isTreasure ? 'bao' : null;
  }

  /** Shows a player's multiplier, and whether they have declared a ready hand. */
  override seatMarks(seat: Seat): SeatMarks {
    const isBeforeDeal = this.board.wall < 0;
    if (isBeforeDeal) return {};

    const multiplier = this.multiples[seat] ?? 1;
    const isHighest = multiplier > 1 && multiplier >= this.mostOf;
    const badges: Badge[] = [{ words: `×${multiplier}`, color: isHighest ? 'red' : 'jade' }];

    const tiles = this.board.seats[seat];
    const hasDeclaredHand = !!tiles && hasDeclared(tiles);
    if (hasDeclaredHand) badges.push({ words: '报听', color: 'gold' });

    return { badges };
  }

  override buttonNoteOf({ operCode }: Option): string | undefined {
    return operCode === Opt_Enum_MJ.OPT_HU && this.worth ? this.worthText : undefined;
  }

  /** Text for the amount that the offered win would bring. In friend rooms, it is sent in hundredths of a point. */
  private get worthText(): string {
    if (globalData.isAmongFriends()) return `${this.worth / 100}分`;
    const isCapped = !!this.room?.cap && this.worth >= this.room.cap;
    return `${dovTools.format(this.worth)}金币${isCapped ? ' 封顶' : ''}`;
  }
}
