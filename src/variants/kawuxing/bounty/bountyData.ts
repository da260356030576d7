import { globalData } from '../../../core/state/GlobalData.ts';
import { handOf, type SeatTiles, type Tile } from '../../../table/board/Board.ts';
import { perHand, type SeatMarks } from '../../../table/client/mjDataBase.ts';
import type { Option } from '../../../table/client/offer.ts';
import type { Seat } from '../../../table/protocol/seats.ts';
import type { MessageOf } from '../../../table/protocol/TableMessages.ts';
import { MARKS, type MarkName } from '../../../table/tiles/looks.ts';
import { crazyData, GREAT } from '../crazy.ts';
import type { bounty } from './messages.ts';
import { getShowPaiVal, isRedFive, RED_TIMES } from './redFives.ts';

export type Told = MessageOf<typeof bounty, 317>['rewardPaiDataArr'][number];
export type SeatFlags = MessageOf<typeof bounty, 318>['zhanqiArr'][number];

/** What marks can say, from the most on. */
const TIMES = Object.keys(MARKS)
  .flatMap((name) => Number(/^x(\d+)$/.exec(name)?.[1] ?? []))
  .sort((a, b) => b - a);

const told = ({ value, flag }: Tile): Told => ({ paiVal: value, paiflg: flag });

/** Of the table with bounties, red fives and flags. */
export class bountyData extends perHand(
  {
    /** On these values stands a bounty, in the order in which that became known; each may come again. */
    xuanshangl_pai: [] as Told[],
    /** So many of them, from the end, came with the win. */
    ewPaiNum: 0,
    /** What everybody has planted, by seat. */
    zhanqiInfo: [] as SeatFlags[],
    /** By how much that multiplies his win, as far as it was shown. */
    flagTimes: [] as number[],
  },
  crazyData,
) {
  override bigHuType = new Set([...GREAT, '双龙七对', '三龙七对']);

  override get partsOfStake(): number {
    return 10_000;
  }

  /** Of equal tiles the red one stands first. */
  override sorted(seat: SeatTiles): Tile[] {
    const isRed = ({ value, flag }: Tile) => Number(isRedFive(value, flag));
    return super.sorted({ ...seat, hand: seat.hand.toSorted((a, b) => isRed(b) - isRed(a)) });
  }

  override faceOf({ value, flag }: Tile): number {
    return getShowPaiVal(value, flag);
  }

  /** Whether a tile shines: a red five, or one with a bounty. */
  isShowPaiguang(value: number, flag = 0): boolean {
    return isRedFive(value, flag) || this.xuanshangl_pai.some(({ paiVal }) => paiVal === value);
  }

  /** What tiles count together; 0 for those without a bounty. */
  getPaiguangTxt(tiles: readonly Told[] = [], withoutRed = false): number {
    const shining = tiles.filter(({ paiVal, paiflg }) => this.isShowPaiguang(paiVal, paiflg));
    const timesOf = ({ paiVal, paiflg }: Told) => {
      const bounties = this.xuanshangl_pai.filter((other) => other.paiVal === paiVal).length;
      return (isRedFive(paiVal, paiflg) && !withoutRed ? RED_TIMES : 1) * 2 ** bounties;
    };
    return shining.length && shining.reduce((product, tile) => product * timesOf(tile), 1);
  }

  /** By how much the bounties multiply what the player holds. */
  updateXSNum(): number {
    const own = this.board.seats[globalData.mySite];
    if (!own) return 1;
    const tiles = [...handOf(own), ...own.melds.flatMap((meld) => meld.tiles)].filter(({ value }) => value > 0);
    return this.getPaiguangTxt(tiles.map(told), true) || 1;
  }

  /** A red five and a plain one are offered apart. */
  override choose(tile: Tile, options: readonly Option[]): ReturnType<crazyData['choose']> {
    const isRed = isRedFive(tile.value, tile.flag);
    const fitting = options.filter(({ paiArr: [first] }) => !first || isRedFive(first.paiVal, first.paiflg) === isRed);
    return super.choose(tile, fitting);
  }

  override markOf(tile: Tile, isOwn = false): MarkName | null {
    const mark = super.markOf(tile, isOwn);
    const times = mark ? 0 : this.timesOn(tile);
    if (times < 2) return times ? 'bounty' : mark;
    return `x${TIMES.find((most) => most <= times)!}` as MarkName;
  }

  /**
   * The number on a tile; 0 for none. A meld of which each tile counts wears on one what all count together: the others
   * only shine, as all do when the hand is over.
   */
  private timesOn(tile: Tile): number {
    const timesOf = (one: Tile) => this.getPaiguangTxt([told(one)]);
    if (this.isOver) return Math.min(1, timesOf(tile));
    const melds = this.board.seats.flatMap((seat) => seat.melds);
    const tiles = melds.find((meld) => meld.tiles.includes(tile))?.tiles ?? [];
    if (!tiles.length || !tiles.every(timesOf)) return timesOf(tile);
    return tile === (tiles[3] ?? tiles[1]) ? this.getPaiguangTxt(tiles.map(told)) : 1;
  }

  override seatMarks(seat: Seat): SeatMarks {
    const marks = super.seatMarks(seat);
    const times = this.flagTimes[seat] ?? 1;
    if (times < 2) return marks;
    const flags = { words: `旗×${times}`, color: 'gold', opens: 'uigamexsZhanqiInfo' } as const;
    return { badges: [...(marks.badges ?? []), flags] };
  }
}
