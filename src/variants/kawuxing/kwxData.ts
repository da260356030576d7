import { globalData } from '../../core/state/GlobalData.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { handOf, type SeatTiles, type Tile } from '../../table/board/Board.ts';
import type { Selection } from '../../table/board/HandState.ts';
import { COMMON } from '../../table/chat/phrases.ts';
import { type Badge, mjDataBase, perHand, type ReadyOption, type SeatMarks } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { cover, isSame } from './cover.ts';
import type { plain } from './messages.ts';
import { PHRASES } from './voice.ts';

const { LIANG_DAO, LIANG_DAO_KOU, BU_PAI, QUAN_BU_PAI, CHAQI_PAI, OPT_CHU_PAI } = Opt_Enum_MJ;

/** A tile that a shown hand waits for, and how often it counts or how many are left. */
export interface Wait {
  value: number;
  note: string;
  /** All of them lie open already: nobody has to keep one back. */
  isGone?: boolean;
}

/** A way to be ready: the discard, the triplets that stay covered, and what the hand then waits for. */
export interface Way {
  out: number;
  covered: number[];
  paiArr: ReadyOption['paiArr'];
  /** What the hand counts then. */
  times: number;
}

export const RAISES = ['不漂', '漂1', '漂2'];
/** Under this name the player's tick is kept. */
export const LAYS_ASIDE = 'is_buhua';
const laysAside = () => storage.get(LAYS_ASIDE) === '1';

const valuesOf = ({ paiArr }: Option) => paiArr.map(({ paiVal }) => paiVal);
/** Ways to lay a touched tile aside. */
const ASIDE: readonly number[] = [BU_PAI, CHAQI_PAI];
/** What can be answered without missing anything else. */
const DULL: readonly number[] = [BU_PAI, QUAN_BU_PAI, OPT_CHU_PAI];

const isShow = ({ operCode }: Option) => operCode === LIANG_DAO;

/** What stays covered in a shown hand lies behind what can be read. */
export const coveredLast = (tiles: readonly Tile[]): Tile[] =>
  tiles.toSorted((a, b) => Number(a.lies === 'down') - Number(b.lies === 'down'));

/** What a number means for the stake: each one more doubles it. */
function numberWords(number: number): string {
  const times = 2 ** (number - 1);
  return times > 99 ? `x${times}` : `胡分x${times}`;
}

export class kwxData extends perHand(
  {
    /** By seat, of hands that lie open. */
    waits: [] as (Wait[] | undefined)[],
    ways: [] as Way[],
    /** Triplets that are to stay covered when the hand is shown, and which can do so together. */
    koupai_arr: [] as number[],
    can_koupai: [] as number[][],
    /** What can be covered, where the server says so itself. */
    allkoupai: [] as number[],
    /** How far each seat has come: every number more counts twice. */
    userHuNum: [] as number[],
    /** The dice were equal. */
    isDoubled: false,
    /** Tiles that are drawn after a win. */
    horses: null as MessageOf<typeof plain, 309> | null,
    results: null as MessageOf<typeof plain, 398> | null,
  },
  mjDataBase,
) {
  /** Whether another's shown hand waits for it than the one in front. */
  isAwaited(value: number): boolean {
    const isMeant = (wait: Wait) => wait.value === value && !wait.isGone;
    return this.waits.some((waits, seat) => seat !== globalData.ownerSite && waits?.some(isMeant));
  }

  /** What the player waits for, and can do, stands as in his hand. */
  inOrder<Of extends { value: number }>(all: Of[]): Of[] {
    return all;
  }

  override chatDc = [COMMON, PHRASES] as const;

  /** In which parts the stake of a great win travels. */
  get partsOfStake(): number {
    return 10_000;
  }

  override readonly recommends = true;

  // ---- how the table looks

  override sorted(seat: SeatTiles): Tile[] {
    return coveredLast(super.sorted(seat));
  }

  override markOf(tile: Tile, isOwn = false) {
    if (isOwn && (tile.lies === 'down' || this.toCover.includes(tile))) return 'covered';
    if (isOwn && !this.locked(globalData.ownerSite) && this.isAwaited(tile.value)) return 'barred';
    return super.markOf(tile, isOwn);
  }

  override seatMarks(seat: Seat): SeatMarks {
    const [raise, number] = [this.raises[seat], this.userHuNum[seat]];
    const badges: (Badge | false)[] = [
      raise !== undefined && { words: RAISES[raise]!, color: raise ? 'jade' : 'red' },
      !!number && { words: numberWords(number), color: 'gold' },
      this.isDoubled && seat === globalData.ownerSite && { words: '上楼×2', color: 'red' },
    ];
    return { badges: badges.filter((badge) => !!badge) };
  }

  /** What is said when so many horses have hit; not every server tells a number with them. */
  horseWords(hits: number): string {
    const { init_hufen: first, hufen: last } = this.horses!;
    const number = first ? ` ${numberWords(Math.min(first + hits, Math.max(first, last)))}` : '';
    return `中${hits}马${number}`;
  }

  // ---- showing the hand

  /** Each discard with what the hand then waits for, while those triplets stay covered. */
  waysWith(covered: readonly number[]): Way[] {
    return this.ways.filter((way) => isSame(way.covered, covered));
  }

  /** First the triplets that stay covered are chosen, where there are any, then the discard. */
  beginShowing(options: readonly Option[]): Selection {
    const shows = options.filter(isShow);
    const told = options.find(({ operCode }) => operCode === LIANG_DAO_KOU);
    this.koupai_arr = [];
    this.can_koupai = shows.map((option) => valuesOf(option).slice(1)).filter(({ length }) => length);
    const allowed = [this.allkoupai, told ? valuesOf(told) : [], [...new Set(this.can_koupai.flat())]].find(
      (v) => v.length,
    );
    const next = () => this.discardWith(shows);
    return allowed ? { code: LIANG_DAO_KOU, tip: '请选择要暗铺的牌张', allowed, next } : next();
  }

  /** What is covered may come with the offer or with the ways alone; where nothing is, each discard will do. */
  protected discardWith(shows: readonly Option[]): Selection {
    const covered = this.koupai_arr;
    const told = this.waysWith(covered).map(({ out }) => out);
    const fitting = shows.map(valuesOf).filter(([out, ...others]) => {
      return !covered.length || isSame(others, covered) || told.includes(out!);
    });
    return { code: LIANG_DAO, tip: '请选择出牌完成亮倒', allowed: fitting.map(([out]) => out!) };
  }

  /** What the hand would wait for without this tile, as it is to be shown. */
  waitsWithout(out: number): ReadyOption | null {
    const way = this.waysWith(this.hand.selecting ? this.koupai_arr : []).find((one) => one.out === out);
    return way ? { chuPai: out, tingcnt: way.paiArr.length, paiArr: way.paiArr } : null;
  }

  /** The triplets that are to stay covered, also while he chooses the discard. */
  private get toCover(): Tile[] {
    if (!this.hand.selecting) return [];
    const own = handOf(this.board.seats[globalData.mySite]!);
    return this.koupai_arr.flatMap((value) => own.filter((other) => other.value === value).slice(0, 3));
  }

  override pick(tile: Tile, picks: readonly Tile[]): Tile[] {
    if (this.hand.selecting?.code !== LIANG_DAO_KOU) return super.pick(tile, picks);
    this.koupai_arr = cover(this.koupai_arr, this.can_koupai, tile.value);
    return this.toCover;
  }

  override choose(tile: Tile, options: readonly Option[]): ReturnType<mjDataBase['choose']> {
    if (this.hand.selecting) return this.showWith(tile.value, options.filter(isShow)) ?? null;
    const offered = options.filter((option) => valuesOf(option)[0] === tile.value);
    const canGo = offered.some(({ operCode }) => operCode === OPT_CHU_PAI);
    const aside = offered.find(({ operCode }) => ASIDE.includes(operCode));
    if (aside && (!canGo || (aside.operCode === BU_PAI && laysAside()))) return aside;
    if (!canGo && this.isAwaited(tile.value)) hub.UiToast.showToast('不可打出亮倒炮牌');
    return super.choose(tile, options);
  }

  /** The discard comes first, then the triplets that stay covered. */
  protected showWith(out: number, shows: readonly Option[]): Option | undefined {
    const option = shows.find((one) => valuesOf(one)[0] === out);
    const covered = this.koupai_arr.toSorted((a, b) => a - b).map((paiVal) => ({ paiVal, paiflg: 0 }));
    return option && { ...option, paiArr: [option.paiArr[0]!, ...covered] };
  }

  /** Who shows his hand has discarded first. */
  override moveOf(answer: Option): Option {
    return isShow(answer) ? { ...answer, operCode: OPT_CHU_PAI, paiArr: answer.paiArr.slice(0, 1) } : answer;
  }

  /** With the tick dragons are laid aside as soon as they are there, unless there is more to decide. */
  override autoAnswer(options: readonly Option[]): Option | undefined {
    const isPlain = options.every(({ operCode }) => DULL.includes(operCode));
    const aside = isPlain && laysAside() ? options.findLast(({ operCode }) => operCode !== OPT_CHU_PAI) : undefined;
    // What may go either way also goes as he has ticked; a flag is discarded then.
    const placeOf = ({ operCode }: Option) => (operCode === BU_PAI && laysAside() ? -1 : ASIDE.indexOf(operCode) + 1);
    return aside ?? super.autoAnswer(options.toSorted((a, b) => placeOf(a) - placeOf(b)));
  }
}
