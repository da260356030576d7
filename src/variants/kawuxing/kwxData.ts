import { globalData } from '../../core/state/GlobalData.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { handOf, mayDiscard, type SeatTiles, type Tile } from '../../table/board/Board.ts';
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
import { ROW_PLACES } from '../../table/tiles/places.ts';
import type { plain } from './messages.ts';
import { haveSameValues, toggleCovered } from './toggleCovered.ts';
import { PHRASES } from './voice.ts';

const { LIANG_DAO, LIANG_DAO_KOU, BU_PAI, QUAN_BU_PAI, CHAQI_PAI, OPT_CHU_PAI } = Opt_Enum_MJ;

/**
 * A tile that a revealed hand waits for. `note` is the multiplier of a win with it, or how many of these tiles are
 * left; empty if the server sends neither.
 */
export interface Wait {
  value: number;
  note: string;
  /** Whether no copy of this tile is left. */
  isGone?: boolean;
}

/** One way to reveal the hand. */
export interface RevealWay {
  /** Value of the tile that is discarded, or 0 if the hand is ready without a discard. */
  discard: number;
  /** Values of the triplets that stay face down. */
  covered: number[];
  /** The tiles that the hand waits for once it is revealed in this way. */
  awaitedTiles: ReadyOption['paiArr'];
  /** The multiplier of a win with the hand revealed in this way, or 0 if the server doesn't send it. */
  multiple: number;
}

export const RAISE_TEXTS = ['不漂', '漂1', '漂2'];
/** Storage key of the checkbox for setting dragons aside. */
export const AUTO_ASIDE_KEY = 'is_buhua';
const isAutoAsideOn = () => storage.get(AUTO_ASIDE_KEY) === '1';

const valuesOf = ({ paiArr }: Option) => paiArr.map(({ paiVal }) => paiVal);
/** Operations that set a tapped tile aside. */
const ASIDE_CODES: readonly number[] = [BU_PAI, CHAQI_PAI];
/** If these are a player's only options, a dragon can be set aside automatically. */
const AUTOMATIC_CODES: readonly number[] = [BU_PAI, QUAN_BU_PAI, OPT_CHU_PAI];

const isRevealOption = ({ operCode }: Option) => operCode === LIANG_DAO;

/**
 * Returns the tiles that the hand waits for, with the multipliers that they have once the hand is revealed. The server
 * only sends the highest of these.
 */
function awaitedOnceRevealed({ awaitedTiles, multiple: highestMultiple }: RevealWay): RevealWay['awaitedTiles'] {
  const highestNow = Math.max(...awaitedTiles.map(({ paiBeiShu }) => paiBeiShu));
  const factor = highestMultiple && highestNow ? highestMultiple / highestNow : 1;
  return awaitedTiles.map((tile) => ({ ...tile, paiBeiShu: tile.paiBeiShu * factor }));
}

/** Id of the game 胡分卡五星. */
const DOUBLING_HORSES_GAME = 4126;
/**
 * Whether the current game is 胡分卡五星, which shows the multiplier that results from the horses (tiles drawn after a win).
 */
export const doHorsesAddDoublings = (): boolean => globalData.gameID === DOUBLING_HORSES_GAME;

/** Places the tiles that lie face down in a revealed hand behind the visible ones. */
export const coveredLast = (tiles: readonly Tile[]): Tile[] =>
  tiles.toSorted((a, b) => Number(a.facing === 'down') - Number(b.facing === 'down'));

/** Text for a multiplier that the server sends as a level: level 1 is 1, and each further level doubles it. */
function multiplierText(level: number): string {
  const multiplier = 2 ** (level - 1);
  const hasRoomForName = multiplier < 100;
  return hasRoomForName ? `胡分x${multiplier}` : `x${multiplier}`;
}

export class kwxData extends withPerHandFields(
  {
    /** Tiles that the revealed hands wait for, by seat. */
    waits: [] as (Wait[] | undefined)[],
    ways: [] as RevealWay[],
    /** The triplets chosen to stay face down when the hand is revealed, and the combinations that are allowed. */
    koupai_arr: [] as number[],
    can_koupai: [] as number[][],
    /** The triplets that can stay face down when the hand is revealed, if the server sends them. */
    allkoupai: [] as number[],
    /** The level of each seat's multiplier: 1 without doublings, and 1 more for each doubling. */
    userHuNum: [] as number[],
    /** Whether the hand counts double because the dice were equal. */
    isDoubled: false,
    /** The horses: tiles that are drawn after a win and can double it. */
    horses: null as MessageOf<typeof plain.HORSES> | null,
    results: null as MessageOf<typeof plain.HAND_RECORD> | null,
  },
  mjDataBase,
) {
  override get paysAfterReveal(): boolean {
    return globalData.isForCoins();
  }

  override get movesCameraToWinner(): boolean {
    return globalData.isForCoins();
  }

  /** Whether a revealed hand waits for this tile. The hand at the bottom of the screen doesn't count. */
  isAwaited(value: number): boolean {
    const isMatch = (wait: Wait) => wait.value === value && !wait.isGone;
    return this.waits.some((waits, seat) => seat !== globalData.ownerSite && waits?.some(isMatch));
  }

  /** Sorts tiles or options like the player's hand, in games where the hand has an order of its own. */
  sortLikeHand<Of extends { value: number }>(items: Of[]): Of[] {
    return items;
  }

  /**
   * Dragons and flags that were laid aside need a place of their own, because there can be more than ten: in line with
   * the hand, they would reach beyond the table. Two columns are short enough for the list of bounty tiles not to cover
   * those of the player on the right.
   */
  override readonly rowPlaces = {
    ...ROW_PLACES,
    flowers: { ...ROW_PLACES.won, tilesPerLine: 2, linesPerLayer: 4 },
  };

  override chatDc = [COMMON_PHRASES, PHRASES] as const;

  /** The server sends the stake of a win multiplied by this number. */
  get stakeFactor(): number {
    return 10_000;
  }

  override readonly showsAdvice = true;

  // ---- display

  override sortTiles(seat: SeatTiles): Tile[] {
    return coveredLast(super.sortTiles(seat));
  }

  override markOf(tile: Tile, isOwn = false) {
    if (!isOwn) return super.markOf(tile, isOwn);

    const isCovered = tile.facing === 'down' || this.tilesToCover.includes(tile);
    if (isCovered) return 'covered';

    // A player who hasn't revealed their hand can't discard tiles that a revealed hand waits for.
    const isBarred = !this.isHandFixed(globalData.ownerSite) && this.isAwaited(tile.value);
    return isBarred ? 'barred' : super.markOf(tile, isOwn);
  }

  /** While the player chooses triplets that stay in the hand, advice about discards would be misleading. */
  protected override get canChoose(): boolean {
    return this.hand.selecting?.code !== LIANG_DAO_KOU && super.canChoose;
  }

  override seatMarks(seat: Seat): SeatMarks {
    const raise = this.raises[seat];
    const multiplierLevel = this.userHuNum[seat];
    const badges: Badge[] = [];

    if (raise !== undefined) badges.push({ words: RAISE_TEXTS[raise]!, color: raise ? 'jade' : 'red' });
    if (multiplierLevel) badges.push({ words: multiplierText(multiplierLevel), color: 'gold' });
    if (this.isDoubled && seat === globalData.ownerSite) badges.push({ words: '上楼×2', color: 'red' });

    return { badges };
  }

  /** Whether the player has discarded the winning tile and pays what all losers owe. */
  paysForOthers(seat: Seat): boolean {
    // `playArr` and `liangbao` list the players in the same order.
    const playerIndex = this.results?.playArr.findIndex(({ site }) => site === seat) ?? -1;
    return !!this.results?.liangbao?.[playerIndex]?.bao;
  }

  /**
   * After a win, the settlement also names the raises, which are added to each payment, because it covers the badges that
   * show them during the hand.
   */
  override resultWords(seat: Seat) {
    const { patterns, details } = super.resultWords(seat);
    const raise = this.huSites.length ? this.raises[seat] : 0;
    const additions = [this.paysForOthers(seat) ? '包' : '', raise ? RAISE_TEXTS[raise]! : ''];
    return { patterns, details: [...details, ...additions] };
  }

  /**
   * Text for the number of horses (tiles drawn after a win) and how many of them have hit so far, with the resulting
   * multiplier if the server sends it.
   */
  horseText(hits: number): string {
    const { maima_num: count, init_hufen: initialLevel } = this.horses!;
    const countText = `买${count}马 中${hits}马`;
    // Each hit raises the level by 1.
    return initialLevel ? `${countText} ${multiplierText(initialLevel + hits)}` : countText;
  }

  // ---- revealing the hand

  /** Returns the ways to reveal the hand in which exactly these triplets stay face down. */
  waysWith(covered: readonly number[]): RevealWay[] {
    return this.ways.filter((way) => haveSameValues(way.covered, covered));
  }

  /**
   * Starts the choice of how to reveal the hand. The player first chooses the triplets that stay face down, if there
   * are any, and then the discard.
   */
  beginShowing(options: readonly Option[]): Selection {
    const revealOptions = options.filter(isRevealOption);
    // Each option lists its discard, in some games followed by the triplets that stay face down.
    const coveredSets = revealOptions.map((option) => valuesOf(option).slice(1));
    this.can_koupai = coveredSets.filter((covered) => covered.length > 0);
    this.koupai_arr = [];

    const selectDiscard = () => this.selectDiscard(revealOptions);
    const coverableTriplets = this.findCoverableTriplets(options);
    if (!coverableTriplets.length) return selectDiscard();

    return { code: LIANG_DAO_KOU, tip: '请选择要暗铺的牌张', allowed: coverableTriplets, next: selectDiscard };
  }

  /**
   * Returns the triplets that can stay face down. Depending on the game, the server sends them in a message of their
   * own, in one of the options, or together with each possible discard.
   */
  private findCoverableTriplets(options: readonly Option[]): number[] {
    if (this.allkoupai.length) return this.allkoupai;

    const coverOption = options.find(({ operCode }) => operCode === LIANG_DAO_KOU);
    if (coverOption?.paiArr.length) return valuesOf(coverOption);

    return [...new Set(this.can_koupai.flat())];
  }

  /**
   * Asks the player for the discard. Only allows discards that are possible while the chosen triplets stay face down.
   */
  protected selectDiscard(revealOptions: readonly Option[]): Selection {
    const possibleOptions = revealOptions.filter((option) => this.allowsChosenTriplets(option));
    const allowedDiscards = possibleOptions.map((option) => valuesOf(option)[0]!);
    return { code: LIANG_DAO, tip: '请选择出牌完成亮倒', allowed: allowedDiscards };
  }

  /** Returns whether the triplets that the player has chosen can stay face down with the discard of this option. */
  private allowsChosenTriplets(option: Option): boolean {
    const chosenTriplets = this.koupai_arr;
    if (!chosenTriplets.length) return true;

    // In some games, each option lists its triplets after the discard. In the other games, only `ways` contains them.
    const [discard, ...tripletsOfOption] = valuesOf(option);
    const isInWays = this.waysWith(chosenTriplets).some((way) => way.discard === discard);
    return isInWays || haveSameValues(tripletsOfOption, chosenTriplets);
  }

  /**
   * Returns the tiles that the hand would wait for after this discard if the chosen triplets stay face down. Null if it
   * wouldn't be ready.
   */
  waitsWithout(discard: number): ReadyOption | null {
    const isRevealing = !!this.hand.selecting;
    const covered = isRevealing ? this.koupai_arr : [];
    const way = this.waysWith(covered).find((candidate) => candidate.discard === discard);
    if (!way) return null;

    const paiArr = isRevealing ? awaitedOnceRevealed(way) : way.awaitedTiles;
    return { chuPai: discard, tingcnt: paiArr.length, paiArr };
  }

  /** The tiles of the triplets that will stay face down. They remain marked while the player chooses the discard. */
  private get tilesToCover(): Tile[] {
    if (!this.hand.selecting) return [];
    const ownTiles = handOf(this.board.seats[globalData.mySite]!);
    const tripletOf = (value: number) => ownTiles.filter((tile) => tile.value === value).slice(0, 3);
    return this.koupai_arr.flatMap(tripletOf);
  }

  /** The tiles that will stay face down can't be chosen as the discard, only another tile of the same value. */
  override isBarred(tile: Tile): boolean {
    const isChoosingDiscard = this.hand.selecting?.code === LIANG_DAO;
    return (isChoosingDiscard && this.tilesToCover.includes(tile)) || super.isBarred(tile);
  }

  override pick(tile: Tile, picks: readonly Tile[]): Tile[] {
    if (this.hand.selecting?.code !== LIANG_DAO_KOU) return super.pick(tile, picks);
    this.koupai_arr = toggleCovered(this.koupai_arr, this.can_koupai, tile.value);
    return this.tilesToCover;
  }

  override choose(tile: Tile, options: readonly Option[]): ReturnType<mjDataBase['choose']> {
    const isRevealing = !!this.hand.selecting;
    if (isRevealing) return this.revealOptionFor(tile.value, options);

    const tileOptions = options.filter((option) => valuesOf(option)[0] === tile.value);
    const canDiscard = tileOptions.some(({ operCode }) => operCode === OPT_CHU_PAI);
    const asideOption = tileOptions.find(({ operCode }) => ASIDE_CODES.includes(operCode));

    // If the tile can also be discarded, it is only set aside if it is a dragon and the checkbox for that is on.
    const isAsidePreferred = asideOption?.operCode === BU_PAI && isAutoAsideOn();
    if (asideOption && (isAsidePreferred || !canDiscard)) return asideOption;

    // A player who can only claim a tile can't discard any, so they don't need this explanation.
    const isBarred = !canDiscard && this.isAwaited(tile.value) && mayDiscard(this.board.seats[globalData.mySite]!);
    if (isBarred) hub.UiToast.showToast('不可打出亮倒炮牌');

    return super.choose(tile, options);
  }

  /** Returns the triplets that stay face down if the hand is revealed with this discard. */
  protected tripletsToCover(_discardValue: number): number[] {
    return this.koupai_arr;
  }

  /**
   * Returns the answer to the server: the discard, followed by the triplets that stay face down. Null if this discard
   * isn't offered.
   */
  private revealOptionFor(discardValue: number, options: readonly Option[]): Option | null {
    const offered = options.find((option) => isRevealOption(option) && valuesOf(option)[0] === discardValue);
    if (!offered) return null;

    const discard = offered.paiArr[0]!;
    const coveredValues = this.tripletsToCover(discardValue).toSorted((a, b) => a - b);
    const covered = coveredValues.map((paiVal) => ({ paiVal, paiflg: 0 }));
    return { ...offered, paiArr: [discard, ...covered] };
  }

  /** Revealing the hand starts with a discard, so that discard is the move to show. */
  override moveOf(answer: Option): Option {
    if (!isRevealOption(answer)) return answer;
    return { ...answer, operCode: OPT_CHU_PAI, paiArr: answer.paiArr.slice(0, 1) };
  }

  /** Sets dragons aside automatically if the checkbox for that is on and the player could only discard instead. */
  override autoAnswer(options: readonly Option[]): Option | undefined {
    const isAutoAside = isAutoAsideOn();
    const hasNoOtherMoves = options.every(({ operCode }) => AUTOMATIC_CODES.includes(operCode));
    if (isAutoAside && hasNoOtherMoves) {
      const asideOption = options.findLast(({ operCode }) => operCode !== OPT_CHU_PAI);
      if (asideOption) return asideOption;
    }

    // The first suitable option is chosen. Setting a dragon aside comes first if the checkbox is on. All other options
    // that set a tile aside come last, after the discards.
    const isPreferred = ({ operCode }: Option) => operCode === BU_PAI && isAutoAside;
    const isAvoided = (option: Option) => ASIDE_CODES.includes(option.operCode) && !isPreferred(option);
    const preferred = options.filter(isPreferred);
    const avoided = options.filter(isAvoided);
    const others = options.filter((option) => !isPreferred(option) && !isAvoided(option));
    return super.autoAnswer([...preferred, ...others, ...avoided]);
  }
}
