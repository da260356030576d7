import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { handOf, hasDeclared, type Tile, wonTilesOf } from '../../table/board/Board.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { type SeatMarks, withPerHandFields } from '../../table/client/mjDataBase.ts';
import { autoPlayOption, type Option } from '../../table/client/offer.ts';
import { formatAmount } from '../../table/coins/amounts.ts';
import { flowData } from '../../table/flow/flowData.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { discardPlace } from '../../table/tiles/places.ts';
import { CODE, FLIP_CODES, WIN_CODES } from './codes.ts';
import { animalKinds, dbxlKinds } from './kinds.ts';

/** Returns the place for a row next to the discards. Tiles that don't fit lie on top of the others. */
const besideDiscards = (z: number) => ({ tilesPerLine: 4, linesPerLayer: 1, x: -0.62, z });

/** Whether a win reaches the highest multiple that the room allows. */
export function reachesCap(times: number): boolean {
  const cap = D.roomRule[globalData.goldSiteID]?.ceilingmultiple;
  return !!cap && times >= cap;
}

/** Formats a multiple, with larger units from 10,000 on. */
export const formatMultiple = (times: number, decimals = 1): string => dovTools.format(times, decimals, 1, 2);

type Badge = NonNullable<SeatMarks['badges']>[number];

const TREASURE_COLORS: Readonly<Record<number, Badge['color']>> = { 1: 'gold', 2: 'bronze', 3: 'violet' };

const multiplierText = (multiplier: number): string => `×${formatMultiple(multiplier, 2)}`;

/**
 * Color of the badge with the multiplier that a player has from lit stars. The higher the multiplier, the more precious
 * the badge looks.
 */
function colorOfStars(multiplier: number): Badge['color'] {
  if (multiplier >= 80) return 'gold';
  if (multiplier >= 42) return 'violet';
  return multiplier >= 16 ? 'sky' : 'jade';
}

/**
 * The stars that a seat has lit by collecting certain tiles, and the numbers of its complete star maps (groups of
 * stars).
 */
interface Stars {
  stars: readonly number[];
  maps: readonly number[];
}

/**
 * Data of a hand. Contains everything that multiplies a win: treasures (special tiles), lit stars, and the anger that
 * grows when a player pays.
 */
export class zodiacData extends withPerHandFields(
  {
    /** By seat, how much treasures (special tiles) multiply a win. */
    treasures: [] as number[],
    /**
     * By seat, the kind of the multiplier in `treasures`, counted from 1. It determines the color in which the
     * multiplier is shown.
     */
    treasureKinds: [] as number[],
    stars: [] as (Stars | undefined)[],
    starWorth: [] as number[],
    anger: [] as number[],
    /**
     * Whether the last phase of the hand has begun, in which players who have already won turn over the tiles that they
     * draw.
     */
    isLastPhase: false,
    /** The multiple of the win that the player could declare now, and how many coins it would bring. */
    worth: null as { beishu: number } | null,
    coins: 0,
    /** The kinds of winning hands that the server recommends to the player, the most recommended first. */
    advice: null as AdvisedHands | null,
    /**
     * True after a reconnect until the hand goes on. The server may repeat its recommendation then, which the player has
     * already seen, so it doesn't open.
     */
    isBack: false,
  },
  flowData,
) {
  /**
   * At the table whose tiles show star signs, 1 if the player has switched to pictures of animals. The table with
   * animals stores this choice on the device.
   */
  pai_main_select = 0;

  override readonly rowPlaces = {
    discards: discardPlace(6, 3),
    won: besideDiscards(-0.6),
    flowers: besideDiscards(-0.7875),
    bao: besideDiscards(-0.975),
  };

  /**
   * Which notes are shown above a win: that it has reached the maximum, that it is the first one, and the value of
   * later wins.
   */
  protected readonly shownNotes = { most: true, first: true, later: false };

  override readonly hidesBanker = true;
  override readonly asksWinners = true;
  /**
   * Winners may draw several tiles at once, so tiles on the table are only highlighted when the player touches an equal
   * one.
   */
  override readonly highlightsDraws = false;

  /**
   * Without auto-play, only makes moves that the server marks as automatic. This also applies after a win, because
   * winners turn over their drawn tiles themselves.
   */
  override autoAnswer(options: readonly Option[]): Option | undefined {
    const isAutoPlayOn = this.trusteeshipState;
    return isAutoPlayOn ? autoPlayOption(options) : options.find(({ flgAuto }) => flgAuto === 1);
  }

  /**
   * How long a tile is shown before it is played automatically, in seconds. Discards that the player can't avoid take
   * longer if auto-play is off.
   */
  override autoPlayDelay(choice: Option): number {
    if (choice.operCode === CODE.TREASURE) return 0.8;
    const isForcedDiscard = choice.operCode === Opt_Enum_MJ.OPT_CHU_PAI && !this.trusteeshipState;
    return isForcedDiscard ? 1 : super.autoPlayDelay(choice);
  }

  /** Players whose hand was revealed can still discard every tile that the server offers. */
  override isBarred(tile: Tile): boolean {
    const isBarred = super.isBarred(tile);
    if (!isBarred || this.hasWon(globalData.mySite)) return isBarred;
    return !tableClient(mjClientBase).offer.discards.includes(tile.value);
  }

  /** Whether flames mark a player's revealed hand. They go out when the player can no longer win with it. */
  private isBurning(site: Seat): boolean {
    const tiles = this.board.seats[site];
    const isRevealed = !!tiles && hasDeclared(tiles);
    return isRevealed && !this.isOver && !this.sitesOut.includes(site);
  }

  override get burningTiles(): readonly Tile[] {
    return this.board.seats.filter((_, site) => this.isBurning(site)).flatMap(handOf);
  }

  override seatMarks(seat: Seat): SeatMarks {
    const badges: Badge[] = [];

    const treasureMultiplier = this.treasures[seat];
    if (treasureMultiplier) {
      const color = TREASURE_COLORS[this.treasureKinds[seat] ?? 1];
      badges.push({ words: multiplierText(treasureMultiplier), color });
    }

    const starMultiplier = this.starWorth[seat];
    if (starMultiplier) {
      const color = colorOfStars(starMultiplier);
      badges.push({ words: multiplierText(starMultiplier), color, opens: 'uigame12xzStarSign' });
    }

    // The player's anger is shown once the server has sent it, even if it is 0 by now.
    const anger = this.anger[seat];
    if (anger !== undefined) badges.push({ words: `怒气值:${anger}`, color: 'red' });

    return { sign: this.isBurning(seat) ? 'art://flame-small' : undefined, badges };
  }

  /**
   * Words for a seat in the settlement: how many times the player has won, and what they have won and paid. The wins are
   * counted on the table, because the server doesn't repeat the patterns after a reconnect.
   */
  override resultWords(seat: Seat) {
    const tiles = this.board.seats[seat];
    const wins = tiles ? wonTilesOf(tiles).length : 0;
    if (!wins) return this.addSums({ patterns: ['未胡牌'], details: [] }, seat);

    const { patterns, details } = this.sentWords(seat);
    return this.addSums({ patterns: [`共胡${wins}次`, ...patterns], details }, seat);
  }

  /** Returns whether the player would win on one of the tiles that they turn over. */
  isWinningFlip({ operCode, paiArr }: Option): boolean {
    const awaitedValues = this.tingArr.get(0)?.paiArr.map(({ paiVal }) => paiVal) ?? [];
    return operCode !== CODE.FLIP_FIRST && paiArr.some(({ paiVal }) => awaitedValues.includes(paiVal));
  }

  /** Describes an offered win above its button: whether it is the first one of the hand, and what it is worth. */
  override buttonNoteOf({ operCode, paiArr }: Option): string | undefined {
    // If the player wins in anger, the note is left out, because a card that they turn over afterwards decides the
    // multiple.
    const hasNote = WIN_CODES.includes(operCode) && operCode !== CODE.ANGER;
    if (!hasNote) return undefined;

    const notes: string[] = [];

    // After the winning tile, there may be another entry. Its value is above 0 if nobody has won in this hand yet.
    const [, ...furtherEntries] = paiArr;
    const isFirstWin = (furtherEntries.at(-1)?.paiVal ?? 0) > 0;
    if (isFirstWin && this.shownNotes.first) notes.push('首胡');

    // In the last phase of a hand, players who have already won don't decide whether to win again. Most tables
    // therefore don't show what another win is worth.
    const isLaterWin = this.isLastPhase && this.hasWon(globalData.mySite);
    const isWorthShown = isLaterWin ? this.shownNotes.later : true;
    if (isWorthShown) notes.push(...this.valueNotes());

    return notes.join(' ');
  }

  /** Describes what the offered win is worth: whether it reaches the maximum, and its coins or multiple. */
  private valueNotes(): string[] {
    const multiple = this.worth?.beishu ?? 0;
    const notes: string[] = [];
    if (this.shownNotes.most && reachesCap(multiple)) notes.push('封顶');

    if (this.coins) notes.push(formatAmount(this.coins));
    else if (multiple > 0) notes.push(`${formatMultiple(multiple)}倍`);

    return notes;
  }
}

export class dbxlData extends zodiacData {
  override readonly winKinds = dbxlKinds;
  protected override readonly shownNotes = { most: false, first: true, later: false };
}

/** The gods of luck, wealth and long life, which are wild tiles. */
const GOD_TILES = [81, 82, 83];

export class animalData extends zodiacData {
  override readonly wild = GOD_TILES;
  override readonly winKinds = animalKinds;
}

export class starData extends animalData {
  protected override readonly shownNotes = { most: true, first: false, later: true };

  /**
   * If the player would win on one of the tiles that they turn over, also shows the value of that win above the button
   * for turning them over.
   */
  override buttonNoteOf(option: Option): string | undefined {
    const isWin = FLIP_CODES.includes(option.operCode) && this.isWinningFlip(option);
    return super.buttonNoteOf(isWin ? { ...option, operCode: CODE.WIN_ON_FLIP } : option);
  }
}

/**
 * The kinds of winning hands that the server recommends, by number. If there is only one, also contains the range of
 * its multiples and the player's tiles.
 */
export interface AdvisedHands {
  kinds: readonly number[];
  range?: readonly [least: number, most: number];
  triplets?: readonly number[];
  rest?: readonly number[];
}
