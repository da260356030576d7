import { globalData } from '../../../core/state/GlobalData.ts';
import { handOf, type SeatTiles, type Tile } from '../../../table/board/Board.ts';
import { type SeatMarks, withPerHandFields } from '../../../table/client/mjDataBase.ts';
import type { Option } from '../../../table/client/offer.ts';
import type { Seat } from '../../../table/protocol/seats.ts';
import type { MessageOf } from '../../../table/protocol/TableMessages.ts';
import { MARKS, type MarkName } from '../../../table/tiles/looks.ts';
import { crazyData, GREAT_PATTERNS } from '../crazy.ts';
import type { bounty } from './messages.ts';
import { getShowPaiVal, isRedFive, RED_FIVE_MULTIPLIER } from './redFives.ts';

export type SentTile = MessageOf<typeof bounty.BOUNTIES>['rewardPaiDataArr'][number];
export type SeatFlags = MessageOf<typeof bounty.PLANTED_FLAG>['zhanqiArr'][number];

/** Multipliers that can be shown as a mark on a tile, such as `x2`, highest first. */
const MARKED_MULTIPLIERS = Object.keys(MARKS)
  .filter((name) => /^x\d+$/.test(name))
  .map((name) => Number(name.slice(1)))
  .sort((a, b) => b - a);

const toSentTile = ({ value, flag }: Tile): SentTile => ({ paiVal: value, paiflg: flag });

/** Data of the game with bounties, red fives and flags, which all multiply a win. */
export class bountyData extends withPerHandFields(
  {
    /**
     * Tiles with a bounty (which doubles a win), in the order in which they were revealed. A value that appears several
     * times has several bounties. New tiles are added once the player has seen them.
     */
    xuanshangl_pai: [] as SentTile[],
    /** How many of the tiles in `xuanshangl_pai` were added by a win. They are at the end of that list. */
    ewPaiNum: 0,
    /** The flags (special tiles that multiply a win) that each seat has planted, and the multiplier that they give. */
    zhanqiInfo: [] as SeatFlags[],
  },
  crazyData,
) {
  override bigHuType = new Set([...GREAT_PATTERNS, '双龙七对', '三龙七对']);

  override get stakeFactor(): number {
    return 10_000;
  }

  /** Places red fives before the other fives of their suit. */
  override sortTiles(seat: SeatTiles): Tile[] {
    const redFives = seat.hand.filter(({ value, flag }) => isRedFive(value, flag));
    const otherTiles = seat.hand.filter(({ value, flag }) => !isRedFive(value, flag));
    return super.sortTiles({ ...seat, hand: [...redFives, ...otherTiles] });
  }

  override faceOf({ value, flag }: Tile): number {
    return getShowPaiVal(value, flag);
  }

  /** Whether a tile is highlighted: a red five, or a tile with a bounty (which doubles a win). */
  isShowPaiguang(value: number, flag = 0): boolean {
    return isRedFive(value, flag) || this.xuanshangl_pai.some(({ paiVal }) => paiVal === value);
  }

  /** Returns the combined multiplier of these tiles, or 0 if none of them is highlighted. */
  getPaiguangTxt(tiles: readonly SentTile[] = [], withoutRed = false): number {
    const highlighted = tiles.filter(({ paiVal, paiflg }) => this.isShowPaiguang(paiVal, paiflg));
    if (!highlighted.length) return 0;

    let multiplier = 1;
    for (const { paiVal, paiflg } of highlighted) {
      // Each bounty doubles the win, and a tile can have several.
      const bountyCount = this.xuanshangl_pai.filter((bounty) => bounty.paiVal === paiVal).length;
      multiplier *= 2 ** bountyCount;

      const countsAsRed = !withoutRed && isRedFive(paiVal, paiflg);
      if (countsAsRed) multiplier *= RED_FIVE_MULTIPLIER;
    }

    return multiplier;
  }

  /** Returns the multiplier that the player's current tiles get from bounties. */
  updateXSNum(): number {
    const ownSeat = this.board.seats[globalData.mySite];
    if (!ownSeat) return 1;

    const allTiles = [...handOf(ownSeat), ...ownSeat.melds.flatMap((meld) => meld.tiles)];
    const knownTiles = allTiles.filter(({ value }) => value > 0);

    // Red fives have a multiplier of their own, which isn't a bounty.
    const withoutRed = true;
    const multiplier = this.getPaiguangTxt(knownTiles.map(toSentTile), withoutRed);
    return Math.max(1, multiplier);
  }

  /** Only considers options for the tapped tile, because a red five and an ordinary one have separate options. */
  override choose(tile: Tile, options: readonly Option[]): ReturnType<crazyData['choose']> {
    const isRed = isRedFive(tile.value, tile.flag);
    const matchingOptions = options.filter(({ paiArr: [firstTile] }) => {
      if (!firstTile) return true;
      return isRedFive(firstTile.paiVal, firstTile.paiflg) === isRed;
    });

    return super.choose(tile, matchingOptions);
  }

  override markOf(tile: Tile, isOwn = false): MarkName | null {
    return super.markOf(tile, isOwn) ?? this.worthMarkOf(tile);
  }

  override worthMarkOf(tile: Tile): MarkName | null {
    const multiplier = this.multiplierOn(tile);
    if (!multiplier) return null;
    if (multiplier < 2) return 'bounty';

    // There isn't a mark for every multiplier. Shows the highest one that isn't above the real value.
    const shownMultiplier = MARKED_MULTIPLIERS.find((marked) => marked <= multiplier)!;
    return `x${shownMultiplier}` as MarkName;
  }

  /**
   * Returns the multiplier to show on a tile: 0 for none, 1 to only highlight the tile. If every tile of a meld counts,
   * one tile shows their combined multiplier, and the others are only highlighted. Once the hand is over, no
   * multipliers are shown.
   */
  private multiplierOn(tile: Tile): number {
    const multiplierOf = (candidate: Tile) => this.getPaiguangTxt([toSentTile(candidate)]);
    const ownMultiplier = multiplierOf(tile);
    if (this.isOver) return Math.min(1, ownMultiplier);

    const melds = this.board.seats.flatMap((seat) => seat.melds);
    const meld = melds.find(({ tiles }) => tiles.includes(tile));
    const doesWholeMeldCount = !!meld && meld.tiles.every((meldTile) => multiplierOf(meldTile) > 0);
    if (!doesWholeMeldCount) return ownMultiplier;

    // The fourth tile of a kong, or the middle one of three.
    const labelledTile = meld.tiles[3] ?? meld.tiles[1];
    return tile === labelledTile ? this.getPaiguangTxt(meld.tiles.map(toSentTile)) : 1;
  }

  override seatMarks(seat: Seat): SeatMarks {
    const marks = super.seatMarks(seat);
    const multiplier = this.zhanqiInfo[seat]?.totalBei ?? 1;
    if (multiplier < 2) return marks;
    const flags = { words: `旗×${multiplier}`, color: 'gold', opens: 'uigamexsZhanqiInfo' } as const;
    return { badges: [...(marks.badges ?? []), flags] };
  }
}
