import { globalData } from '../../core/state/GlobalData.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { handOf, type SeatTiles, type Tile } from '../../table/board/Board.ts';
import type { Selection } from '../../table/board/HandState.ts';
import { COMMON_PHRASES } from '../../table/chat/phrases.ts';
import {
  type Badge,
  mjDataBase,
  type ReadyOption,
  type SeatMarks,
  withPerHandFields,
} from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { plain } from './messages.ts';
import { haveSameValues, toggleCovered } from './toggleCovered.ts';
import { PHRASES } from './voice.ts';

const { LIANG_DAO, LIANG_DAO_KOU, BU_PAI, QUAN_BU_PAI, CHAQI_PAI, OPT_CHU_PAI } = Opt_Enum_MJ;

/**
 * A tile that a revealed hand waits for. `note` is the multiple that it would win, or how many of these tiles are left.
 */
export interface Wait {
  value: number;
  note: string;
  /** All of these tiles are already visible, so players no longer have to avoid discarding one. */
  isGone?: boolean;
}

/** One way to get a ready hand: the discard, the triplets that stay covered, and the tiles it then waits for. */
interface Way {
  out: number;
  covered: number[];
  paiArr: ReadyOption['paiArr'];
  /** The multiple that the hand would then win. */
  times: number;
}

export const RAISE_TEXTS = ['不漂', '漂1', '漂2'];
/** Storage key of the checkbox for setting dragons aside. */
export const AUTO_ASIDE_KEY = 'is_buhua';
const laysAside = () => storage.get(AUTO_ASIDE_KEY) === '1';

const valuesOf = ({ paiArr }: Option) => paiArr.map(({ paiVal }) => paiVal);
/** Operations that set a tapped tile aside. */
const ASIDE_CODES: readonly number[] = [BU_PAI, CHAQI_PAI];
/** Operations that can be carried out automatically, because the player misses nothing by them. */
const AUTOMATIC_CODES: readonly number[] = [BU_PAI, QUAN_BU_PAI, OPT_CHU_PAI];

const isRevealOption = ({ operCode }: Option) => operCode === LIANG_DAO;

/** Places the covered tiles of a revealed hand behind the visible ones. */
export const coveredLast = (tiles: readonly Tile[]): Tile[] =>
  tiles.toSorted((a, b) => Number(a.facing === 'down') - Number(b.facing === 'down'));

/** Text for a seat's multiplier: 1 for `number` 1, and twice as much for each step above. */
function multiplierText(number: number): string {
  const times = 2 ** (number - 1);
  return times > 99 ? `x${times}` : `胡分x${times}`;
}

export class kwxData extends withPerHandFields(
  {
    /** Tiles that the revealed hands wait for, by seat. */
    waits: [] as (Wait[] | undefined)[],
    ways: [] as Way[],
    /** The triplets chosen to stay covered when the hand is revealed, and the combinations that are allowed. */
    koupai_arr: [] as number[],
    can_koupai: [] as number[][],
    /** The triplets that can be covered, if the server sends them. */
    allkoupai: [] as number[],
    /** The number of doublings that each seat already has, plus 1. */
    userHuNum: [] as number[],
    /** Whether the hand counts double because the dice were equal. */
    isDoubled: false,
    /** The horses: tiles that are drawn after a win and can double it. */
    horses: null as MessageOf<typeof plain.HORSES> | null,
    results: null as MessageOf<typeof plain.HAND_RECORD> | null,
  },
  mjDataBase,
) {
  /** Whether a revealed hand other than the one in front waits for this tile. */
  isAwaited(value: number): boolean {
    const isMatch = (wait: Wait) => wait.value === value && !wait.isGone;
    return this.waits.some((waits, seat) => seat !== globalData.ownerSite && waits?.some(isMatch));
  }

  /** Sorts tiles or options in the same order as the player's hand. */
  sortLikeHand<Of extends { value: number }>(items: Of[]): Of[] {
    return items;
  }

  override chatDc = [COMMON_PHRASES, PHRASES] as const;

  /** The server sends the stake of a great win multiplied by this number. */
  get stakeFactor(): number {
    return 10_000;
  }

  override readonly showsAdvice = true;

  // ---- display

  override sortTiles(seat: SeatTiles): Tile[] {
    return coveredLast(super.sortTiles(seat));
  }

  override markOf(tile: Tile, isOwn = false) {
    if (isOwn && (tile.facing === 'down' || this.tilesToCover.includes(tile))) return 'covered';
    if (isOwn && !this.locked(globalData.ownerSite) && this.isAwaited(tile.value)) return 'barred';
    return super.markOf(tile, isOwn);
  }

  override seatMarks(seat: Seat): SeatMarks {
    const [raise, number] = [this.raises[seat], this.userHuNum[seat]];
    const badges: (Badge | false)[] = [
      raise !== undefined && { words: RAISE_TEXTS[raise]!, color: raise ? 'jade' : 'red' },
      !!number && { words: multiplierText(number), color: 'gold' },
      this.isDoubled && seat === globalData.ownerSite && { words: '上楼×2', color: 'red' },
    ];
    return { badges: badges.filter((badge) => !!badge) };
  }

  /** Text for the number of horses that hit, with the resulting multiplier if the server sends it. */
  horseText(hits: number): string {
    const { init_hufen: first, hufen: last } = this.horses!;
    const number = first ? ` ${multiplierText(Math.min(first + hits, Math.max(first, last)))}` : '';
    return `中${hits}马${number}`;
  }

  // ---- revealing the hand

  /** Returns the ways to reveal the hand with exactly these triplets covered. */
  waysWith(covered: readonly number[]): Way[] {
    return this.ways.filter((way) => haveSameValues(way.covered, covered));
  }

  /** Lets the player choose the triplets that stay covered, if there are any, and then the discard. */
  beginShowing(options: readonly Option[]): Selection {
    const revealOptions = options.filter(isRevealOption);
    const coverOption = options.find(({ operCode }) => operCode === LIANG_DAO_KOU);
    this.koupai_arr = [];
    this.can_koupai = revealOptions.map((option) => valuesOf(option).slice(1)).filter(({ length }) => length);
    const allowed = [
      this.allkoupai,
      coverOption ? valuesOf(coverOption) : [],
      [...new Set(this.can_koupai.flat())],
    ].find((v) => v.length);
    const next = () => this.discardWith(revealOptions);
    return allowed ? { code: LIANG_DAO_KOU, tip: '请选择要暗铺的牌张', allowed, next } : next();
  }

  /**
   * Lets the player choose the discard. The covered triplets may be part of the offer or only of `ways`; without any,
   * every offered discard is allowed.
   */
  protected discardWith(revealOptions: readonly Option[]): Selection {
    const covered = this.koupai_arr;
    const discards = this.waysWith(covered).map(({ out }) => out);
    const matching = revealOptions.map(valuesOf).filter(([out, ...others]) => {
      return !covered.length || haveSameValues(others, covered) || discards.includes(out!);
    });
    return { code: LIANG_DAO, tip: '请选择出牌完成亮倒', allowed: matching.map(([out]) => out!) };
  }

  /** Returns the tiles that the hand would wait for after this discard, with the triplets covered as chosen. */
  waitsWithout(out: number): ReadyOption | null {
    const way = this.waysWith(this.hand.selecting ? this.koupai_arr : []).find((candidate) => candidate.out === out);
    return way ? { chuPai: out, tingcnt: way.paiArr.length, paiArr: way.paiArr } : null;
  }

  /** The tiles of the triplets that are to stay covered. They remain marked while the player chooses the discard. */
  private get tilesToCover(): Tile[] {
    if (!this.hand.selecting) return [];
    const ownTiles = handOf(this.board.seats[globalData.mySite]!);
    return this.koupai_arr.flatMap((value) => ownTiles.filter((other) => other.value === value).slice(0, 3));
  }

  override pick(tile: Tile, picks: readonly Tile[]): Tile[] {
    if (this.hand.selecting?.code !== LIANG_DAO_KOU) return super.pick(tile, picks);
    this.koupai_arr = toggleCovered(this.koupai_arr, this.can_koupai, tile.value);
    return this.tilesToCover;
  }

  override choose(tile: Tile, options: readonly Option[]): ReturnType<mjDataBase['choose']> {
    if (this.hand.selecting) return this.showWith(tile.value, options.filter(isRevealOption)) ?? null;
    const offered = options.filter((option) => valuesOf(option)[0] === tile.value);
    const canDiscard = offered.some(({ operCode }) => operCode === OPT_CHU_PAI);
    const asideOption = offered.find(({ operCode }) => ASIDE_CODES.includes(operCode));
    if (asideOption && (!canDiscard || (asideOption.operCode === BU_PAI && laysAside()))) return asideOption;
    if (!canDiscard && this.isAwaited(tile.value)) hub.UiToast.showToast('不可打出亮倒炮牌');
    return super.choose(tile, options);
  }

  /** The tiles of the option are the discard, followed by the triplets that stay covered. */
  protected showWith(out: number, revealOptions: readonly Option[]): Option | undefined {
    const option = revealOptions.find((candidate) => valuesOf(candidate)[0] === out);
    const covered = this.koupai_arr.toSorted((a, b) => a - b).map((paiVal) => ({ paiVal, paiflg: 0 }));
    return option && { ...option, paiArr: [option.paiArr[0]!, ...covered] };
  }

  /** Revealing the hand starts with a discard, so that discard is the move to show. */
  override moveOf(answer: Option): Option {
    return isRevealOption(answer) ? { ...answer, operCode: OPT_CHU_PAI, paiArr: answer.paiArr.slice(0, 1) } : answer;
  }

  /** If the checkbox is set, dragons are set aside automatically, unless there is more to decide. */
  override autoAnswer(options: readonly Option[]): Option | undefined {
    const isPlain = options.every(({ operCode }) => AUTOMATIC_CODES.includes(operCode));
    const asideOption =
      isPlain && laysAside() ? options.findLast(({ operCode }) => operCode !== OPT_CHU_PAI) : undefined;
    // If a dragon can be either set aside or discarded, the checkbox decides. A flag is discarded in that case.
    const priorityOf = ({ operCode }: Option) =>
      operCode === BU_PAI && laysAside() ? -1 : ASIDE_CODES.indexOf(operCode) + 1;
    return asideOption ?? super.autoAnswer(options.toSorted((a, b) => priorityOf(a) - priorityOf(b)));
  }
}
