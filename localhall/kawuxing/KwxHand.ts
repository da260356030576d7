import { COVERED_FLAG, handOf, hasDeclared, numberOf, type SeatTiles } from '../../src/table/board/Board.ts';
import { changes } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { winningTiles, withoutTile, withoutTiles } from '../../src/table/rules/hand.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';
import { kwxChanges } from '../../src/variants/kawuxing/changes.ts';
import { crazy, plain } from '../../src/variants/kawuxing/messages.ts';
import { type Choice, Hand, type HandRules, type Outcome } from '../mahjong/Hand.ts';
import { readyOptions, seenFrom } from '../mahjong/readyOptions.ts';
import { TABLE } from '../mahjong/Wall.ts';
import { DRAGONS, patternsOf } from './names.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU } = Opt_Enum_MJ;
const { LIANG_DAO, BU_PAI, QUAN_BU_PAI, OPT_BUHUA_DUO } = Opt_Enum_MJ;
const KONGS: readonly number[] = [OPT_AGANG, OPT_BGANG];

/** Maps the id of a message to the id used instead if the message contains several tiles. */
const MULTI_TILE_IDS: Record<number, number | undefined> = {
  [plain.OPT_MO_PAI]: plain.OPT_FAPAI_BUHUA,
  [QUAN_BU_PAI]: OPT_BUHUA_DUO,
};
/** Revealing a ready hand multiplies a win by this factor. */
const SHOWN_FACTOR = 2;
/** A player can only reveal their ready hand while at least this many tiles are left in the wall. */
const MIN_TILES_LEFT = 6;
/**
 * The highest multiplier of a win, before equal dice double it, unless the rules say otherwise. It also limits the
 * doublings that are reported.
 */
const DEFAULT_CAP = 64;
const MAX_DOUBLINGS = 1 + Math.log2(DEFAULT_CAP);

export interface KwxRules extends HandRules {
  /** How many horses (bonus tiles that can double the win) are drawn after a self-drawn win. */
  horses: number;
  /** Whether horses (bonus tiles) are only drawn if the winner had revealed their ready hand. */
  areHorsesForShown?: boolean;
  /**
   * The least that a ready hand must be worth before its player may reveal it: 1 allows every hand, 2 requires a
   * multiplier of 2, 3 one of 4, and so on.
   */
  least: number;
  /**
   * Whether equal dice double a win, and a hand without a multiplier can only win on a discard after its player has
   * revealed it.
   */
  isCrazy?: boolean;
  /** Whether equal dice don't double a win, even if `isCrazy` is set. */
  ignoresDice?: boolean;
  /** Whether players who reveal their ready hand must show all of it. Otherwise, they can keep triplets face down. */
  mustShowAll?: boolean;
  /** The highest multiplier of a win, before equal dice double it; 64 if not set. */
  cap?: number;
  /**
   * Whether all players see by how much each player's win is already multiplied. In these games, players can also lay
   * several dragons aside at once.
   */
  isCounted?: boolean;
}

/**
 * One way to make the hand ready: the discard (0 if none is needed), the triplets that stay face down when the player
 * reveals the hand, and the tiles that then win.
 */
export interface ReadyWay {
  out: number;
  covered: number[];
  paiArr: ReturnType<typeof readyOptions>[number]['paiArr'];
}

/** What multiplies a win in addition to its patterns, by name. A factor of 1 has no effect. */
export type Factors = Record<string, number>;

const productOf = (factors: Factors): number => Object.values(factors).reduce((product, factor) => product * factor, 1);

/** Lists factors like the patterns of a win, so that the settlement explains the whole multiplier. */
const namesOf = (factors: Factors): Kind[] =>
  Object.entries(factors)
    .filter(([, factor]) => factor > 1)
    // The multiplier already includes them.
    .map(([cause, factor]) => ({ name: `${cause}×${factor}`, times: 1 }));

/** Whether a horse (bonus tile) doubles the win: dragons and the numbers 1, 5 and 9 do. */
export const isHorseHit = (value: number): boolean => DRAGONS.includes(value) || [1, 5, 9].includes(numberOf(value));

/**
 * Whether a revealed hand contains a face-down triplet that can become a kong. If the hand has a fourth tile of this
 * value, that one belongs to a run or the pair. The hand would lose it, because a kong uses all equal tiles.
 */
function isFreeTriplet({ hand }: SeatTiles, value: number): boolean {
  const equalTiles = hand.filter((tile) => tile.value === value);
  return equalTiles.length === 3 && equalTiles.every(({ facing }) => facing === 'down');
}

/**
 * Referee for rules in which players can reveal a ready hand. Everybody then sees which tiles it waits for, and the
 * other players may only discard these tiles if they have no others.
 */
export class KwxHand extends Hand {
  declare protected readonly rules: KwxRules;
  /** The tiles that each revealed hand waits for, and the triplets that its player keeps face down, by seat. */
  readonly shown = new Map<Seat, ReadyWay>();
  /** How much each player has raised the stake. */
  raises: number[] = [];
  horses: number[] = [];
  /**
   * The flag of the tile that the player has chosen. It tells apart tiles of the same value, such as a red and a plain
   * five.
   */
  wantedFlag = 0;
  /** Players who could only discard tiles that a revealed hand waits for. */
  private readonly corneredSeats = new Set<Seat>();
  private readonly informedSeats = new Set<Seat>();
  private sentDoublings: readonly number[] = this.doublings;
  /** The number of tiles in the next draw. */
  private nextDrawCount = 1;

  protected override get changes() {
    return { ...changes, ...kwxChanges };
  }

  get isCrazy(): boolean {
    return !!this.rules.isCrazy;
  }

  get isCounted(): boolean {
    return !!this.rules.isCounted;
  }

  /** Whether the dice are equal and therefore double a win. */
  get isDoubled(): boolean {
    const [first, second] = this.dice;
    return this.isCrazy && !this.rules.ignoresDice && first !== undefined && first === second;
  }

  /**
   * Whether the discarder pays for all losers: they could only discard tiles that revealed hands waited for, and one of
   * these hands has won.
   */
  get paysForAll(): boolean {
    const { winner, from } = this.outcome!;
    return from !== null && this.corneredSeats.has(from) && this.shown.has(winner!);
  }

  protected override applyAndReport(id: MessageId, message: any): void {
    // Some events have another message if they consist of several tiles.
    const tileCount = message.paiArr.length;
    const multiTileId = tileCount > 1 ? MULTI_TILE_IDS[id] : undefined;
    const sentId = (multiTileId ?? id) as MessageId;

    super.applyAndReport(sentId, { ...message, isOnKong: this.drawnAfterKong && KONGS.includes(id) });
    // Clears the last move, so that players who reconnect don't see which tiles were drawn.
    if (sentId === plain.OPT_FAPAI_BUHUA) this.lastMove = { operCode: 0, pSite: 0, operPaiArr: [] };
    this.nextDrawCount = replacementCountFor(id, tileCount);
    if (this.isCounted) this.sendDoublings();
  }

  private sendDoublings(): void {
    const hufen = this.doublings;
    if (hufen.join() === this.sentDoublings.join()) return;
    this.sentDoublings = hufen;
    this.report(plain.WIN_MULTIPLIERS, { hufen });
  }

  protected override drawCountOf(): number {
    return this.nextDrawCount;
  }

  protected override drawReplacements(seat: Seat): void {
    this.draw(seat);
  }

  // ---- possible moves

  protected override canWin(seat: Seat, values: number[]): boolean {
    const way = this.shown.get(seat);
    return way ? way.paiArr.some(({ paiVal }) => paiVal === values.at(-1)) : super.canWin(seat, values);
  }

  override waitsOf(seat: Seat, hand: readonly number[]): number[] {
    return this.shown.get(seat)?.paiArr.map(({ paiVal }) => paiVal) ?? super.waitsOf(seat, hand);
  }

  /**
   * Players can lay dragons aside and draw other tiles instead. Every three dragons laid aside double a win. Some games
   * also offer to lay all of them aside at once. Once the hand is revealed, only a drawn dragon can be laid aside.
   */
  protected override layAsideChoicesOf(seat: Seat): Choice[] {
    const { drawn } = this.board.seats[seat]!;
    const values = this.isHandFixed(seat) ? drawn.map(({ value }) => value) : this.valuesOf(seat);
    const dragons = values.filter((value) => DRAGONS.includes(value));
    const hasJustClaimed = this.lastMove.operCode === OPT_PENG;
    const canReplaceAll = this.tilesLeft >= dragons.length;
    if (hasJustClaimed || !canReplaceAll) return [];

    const singleDragons = [...new Set(dragons)].map((value) => ({ code: BU_PAI, tiles: [value] }));
    const canLayAllAside = this.isCounted && dragons.length > 1;

    return canLayAllAside ? [...singleDragons, { code: QUAN_BU_PAI, tiles: dragons }] : singleDragons;
  }

  /**
   * A player who has revealed their hand isn't asked about a drawn dragon either. The client lays it aside if the player
   * has ticked 自动补牌, and otherwise discards it.
   */
  override isMoveForced(seat: Seat): boolean {
    const otherChoices = this.openChoices.get(seat)!.filter(({ code }) => code !== BU_PAI);
    return hasDeclared(this.board.seats[seat]!) && otherChoices.length === 1;
  }

  /** Whether another player has revealed a hand that waits for this tile. */
  private isAwaitedByOthers(seat: Seat, value: number): boolean {
    const otherHands = [...this.shown].filter(([other]) => other !== seat);
    return otherHands.some(([, { paiArr }]) => paiArr.some(({ paiVal }) => paiVal === value));
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();

    const { turn } = this;
    const commonChoices = this.openChoices.get(turn)!;
    const discards = this.allowedDiscards(commonChoices.filter(({ code }) => code === OPT_CHU_PAI));
    // In these rules, `kongsOf` determines the possible kongs, so those of the base class are removed.
    const kongs = this.kongsOf(turn).filter((kong) => this.hasEnoughTiles(kong));
    const otherChoices = commonChoices.filter(({ code }) => code !== OPT_CHU_PAI && !KONGS.includes(code));

    this.openChoices.set(turn, [...otherChoices, ...kongs, ...discards]);
    // Comes last, because it depends on the discards that are already offered.
    if (!hasDeclared(this.board.seats[turn]!)) this.offerToShowHand();
  }

  /**
   * Removes the tiles that a revealed hand waits for, unless the player has no others or has revealed their own hand.
   * Also stores whether the player has no safe tile, because they may then have to pay for all losers.
   */
  private allowedDiscards(discards: Choice[]): Choice[] {
    const { turn } = this;
    const hasShown = hasDeclared(this.board.seats[turn]!);
    const safeDiscards = hasShown ? discards : discards.filter(({ tiles }) => !this.isAwaitedByOthers(turn, tiles[0]!));
    if (!safeDiscards.length) {
      this.corneredSeats.add(turn);
      return discards;
    }

    this.corneredSeats.delete(turn);
    return safeDiscards;
  }

  /**
   * Returns the kongs that the player's tiles allow in their turn. A concealed kong uses all equal tiles, even if there
   * are more than four. Once the hand is revealed, only triplets that were kept face down can become kongs.
   */
  private kongsOf(seat: Seat): Choice[] {
    const hasJustClaimed = this.lastMove.operCode === OPT_PENG;
    if (hasJustClaimed || !this.tilesLeft) return [];

    const seatTiles = this.board.seats[seat]!;
    const values = this.valuesOf(seat);
    const counts = countsOf(values);
    const kongValues = [...new Set(values)].filter((value) => counts[value]! > 3);
    const toConcealedKong = (value: number) => ({ code: OPT_AGANG, tiles: Array(counts[value]).fill(value) });

    const isShown = hasDeclared(seatTiles);
    if (isShown) {
      const drawnValue = seatTiles.drawn[0]?.value;
      const completedTriplets = kongValues.filter((value) => value === drawnValue && isFreeTriplet(seatTiles, value));
      return completedTriplets.map(toConcealedKong);
    }

    const concealedKongs = kongValues.map(toConcealedKong);
    // The player can add a tile to an open meld of equal tiles.
    const openMelds = seatTiles.melds.filter(({ code }) => code !== OPT_AGANG);
    const extendableMelds = openMelds.filter(({ tiles }) => values.includes(tiles[0]!.value));
    const extendedKongs = extendableMelds.map(({ tiles }) => ({
      code: OPT_BGANG,
      tiles: Array(tiles.length + 1).fill(tiles[0]!.value),
    }));

    return [...concealedKongs, ...extendedKongs];
  }

  /**
   * Whether enough tiles are left to draw after this kong: one for a kong of four tiles, two for a kong of five, and so
   * on. After adding a tile to a meld, the player only draws one.
   */
  private hasEnoughTiles({ code, tiles }: Choice): boolean {
    return code === OPT_BGANG || this.tilesLeft >= tiles.length - 3;
  }

  /** Kongs that the player can't make because too few tiles are left. */
  refusedKongs(seat: Seat): Choice[] {
    return this.turn === seat && this.isOwnTurnOpen
      ? this.kongsOf(seat).filter((kong) => !this.hasEnoughTiles(kong))
      : [];
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    const commonClaims = super.claimsOf(seat, value, isKong);
    const wins = commonClaims.filter(({ code }) => code === OPT_HU);
    const pungs = commonClaims.filter(({ code }) => code === OPT_PENG);
    return [...wins, ...(isKong ? [] : this.claimedKongsOf(seat, value)), ...pungs];
  }

  /**
   * In games with `isCrazy`, a hand without a multiplier can't win on a discard. The player is told to reveal the hand
   * first, which doubles a win.
   */
  protected override refuseForbiddenWin(seat: Seat, claims: Choice[]): Choice[] {
    const win = claims.find(({ code }) => code === OPT_HU);
    if (!win || !this.isCrazy) return claims;

    const winningHand = [...this.valuesOf(seat), ...win.tiles];
    const { kinds } = this.worthOf(seat, winningHand, this.circumstancesOf(seat, this.turn));
    if (this.multiplierFor(seat, kinds) >= 2) return claims;
    this.report(crazy.REVEAL_FIRST_TIP, { site: seat, type: 1 }, seat);
    return claims.filter((claim) => claim !== win);
  }

  /** Returns the kong that the seat can make with a discard, if any. */
  private claimedKongsOf(seat: Seat, discard: number): Choice[] {
    const seatTiles = this.board.seats[seat]!;
    // Once the hand is revealed, only triplets that were kept face down can become kongs.
    const isAllowed = !hasDeclared(seatTiles) || isFreeTriplet(seatTiles, discard);
    const tileCount = 1 + this.valuesOf(seat).filter((value) => value === discard).length;
    if (!isAllowed || tileCount < 4) return [];

    const kong = { code: OPT_MGANG, tiles: Array(tileCount).fill(discard) };
    return this.hasEnoughTiles(kong) ? [kong] : [];
  }

  // ---- revealing a ready hand

  /**
   * All ways in which the hand is ready, or would be after a discard. Each way also names the triplets that stay face
   * down when the player reveals the hand. For each discard, the way without such triplets comes first.
   */
  readyWaysOf(seat: Seat): ReadyWay[] {
    return readyOptions(this, seat).flatMap(({ chuPai: out, paiArr }) => {
      const openWay: ReadyWay = { out, covered: [], paiArr };
      if (this.shown.has(seat) || this.rules.mustShowAll) return [openWay];
      const hand = out ? withoutTile(this.valuesOf(seat), out) : this.valuesOf(seat);
      return [openWay, ...this.coveredWaysOf(hand, openWay)];
    });
  }

  /**
   * Returns the ways in which the hand stays ready if some triplets are kept face down. The tiles of these triplets
   * can't be used for runs or the pair.
   */
  private coveredWaysOf(hand: readonly number[], { out, paiArr }: ReadyWay): ReadyWay[] {
    const tripletValues = [...countsOf(hand)].flatMap((count, value) => (count >= 3 ? [value] : []));
    const ways = nonEmptySubsetsOf(tripletValues).map((covered) => {
      const coveredTiles = covered.flatMap((value) => [value, value, value]);
      const waits = winningTiles(withoutTiles(hand, coveredTiles), this.winRules);
      return { out, covered, paiArr: paiArr.filter(({ paiVal }) => waits.includes(paiVal)) };
    });

    return ways.filter((way) => way.paiArr.length > 0);
  }

  /** The highest multiplier of a win once the player has revealed their hand in this way. */
  timesOnceShown(seat: Seat, { paiArr }: ReadyWay): number {
    const times = Math.max(...paiArr.map(({ paiBeiShu }) => paiBeiShu));
    return this.shown.has(seat) ? times : Math.min(SHOWN_FACTOR * times, this.cap * this.diceFactor);
  }

  /** Offers the player in turn to reveal a ready hand. If the hand is worth too little, the player is told so once. */
  private offerToShowHand(): void {
    const { turn, tilesLeft, rules } = this;
    if (tilesLeft < MIN_TILES_LEFT) return;

    const ways = this.readyWaysOf(turn);
    const minimumTimes = 2 ** (rules.least - 1);
    const allowedWays = ways.filter(({ paiArr }) => paiArr.some(({ paiBeiShu: times }) => times >= minimumTimes));
    const isWorthTooLittle = ways.length > 0 && !allowedWays.length;
    if (isWorthTooLittle && !this.informedSeats.has(turn)) {
      this.informedSeats.add(turn);
      this.report(plain.REVEAL_REFUSED, { siteId: turn, id: 1, fanshu: rules.least }, turn);
    }

    const showChoices = allowedWays.map(({ out, covered }) => ({ code: LIANG_DAO, tiles: [out, ...covered] }));
    this.openChoices.set(turn, [...showChoices, ...this.openChoices.get(turn)!]);
  }

  override canSelectTiles(seat: Seat): boolean {
    return !!this.openChoices.get(seat)?.some(({ code }) => code === LIANG_DAO);
  }

  protected override makeOwnMove(choice: Choice): void {
    if (choice.code === LIANG_DAO) this.showHand(this.turn, choice);
    else super.makeOwnMove(choice);
  }

  /**
   * Reveals a hand and discards a tile. The choice contains the discard, then the values of the triplets that stay face
   * down.
   */
  private showHand(pSite: Seat, choice: Choice): void {
    const [discard, ...covered] = choice.tiles as [number, ...number[]];
    const way = this.readyWaysOf(pSite).find(
      (candidate) => candidate.out === discard && candidate.covered.join() === covered.join(),
    )!;

    const liangDaopaiArr = this.shownTilesOf(pSite, discard, covered);
    this.shown.set(pSite, { ...way, out: 0 });
    this.applyAndReport(plain.REVEALED_HAND, {
      pSite,
      daChupaiVal: discard,
      daChupaiflg: 0,
      paiArr: [{ paiVal: discard, paiflg: 0, paiOwner: pSite }],
      liangDaopaiArr,
    });

    // Players who reconnect see this move as a normal discard.
    this.lastMove.operCode = OPT_CHU_PAI;
    this.discarders.push(this.turn);
    this.offerClaims(discard, false);
  }

  /** Returns the hand without the discard, with the chosen triplets marked as face down. */
  private shownTilesOf(seat: Seat, discard: number, covered: readonly number[]) {
    const tiles = handOf(this.board.seats[seat]!);
    // If the player holds a red and a plain five, `wantedFlag` tells which of them they discard.
    const equalToDiscard = tiles.filter(({ value }) => value === discard);
    const discardedTile = equalToDiscard.find(({ flag }) => flag === this.wantedFlag) ?? equalToDiscard[0];
    const remainingTiles = tiles.filter((tile) => tile !== discardedTile);

    // Only three tiles of each value are covered. A fourth one stays open.
    const coveredTiles = covered.flatMap((value) => remainingTiles.filter((tile) => tile.value === value).slice(0, 3));
    return remainingTiles.map((tile) => {
      const coverFlag = coveredTiles.includes(tile) ? COVERED_FLAG : 0;
      return { paiVal: tile.value, paiflg: tile.flag + coverFlag };
    });
  }

  /**
   * What a revealed hand waits for now. Since it was revealed, the player may have formed a kong, which doubles a win,
   * and fewer of the tiles may be left.
   */
  currentReadyWay(seat: Seat): ReadyWay {
    const way = this.shown.get(seat)!;
    const seenCounts = seenFrom(this, seat, this.valuesOf(seat));
    // Without the tile that the player may have just drawn.
    const waitingHand = this.board.seats[seat]!.hand.map(({ value }) => value);
    const { copies = 4 } = this.rules;

    const paiArr = way.paiArr.map((tile) => ({
      ...tile,
      leavenum: copies - seenCounts[tile.paiVal]!,
      paiBeiShu: this.worthOf(seat, [...waitingHand, tile.paiVal]).times,
    }));
    return { ...way, paiArr };
  }

  // ---- what a hand is worth

  private countExtraKongTiles(seat: Seat): number {
    return this.board.seats[seat]!.melds.reduce((sum, { tiles }) => sum + tiles.length - 3, 0);
  }

  private countDragonsAside(seat: Seat): number {
    const { flowers = [] } = this.board.seats[seat]!.rows;
    return flowers.filter(({ value }) => DRAGONS.includes(value)).length;
  }

  /**
   * What multiplies a win in addition to the hand's patterns. It doubles for every three dragons that the player has
   * laid aside, for each tile of a kong beyond the third, and if the player has revealed their hand.
   */
  private baseFactorsOf(seat: Seat): Factors {
    const isShown = hasDeclared(this.board.seats[seat]!);
    const dragonTriplets = Math.floor(this.countDragonsAside(seat) / 3);
    return { 杠牌: 2 ** this.countExtraKongTiles(seat), 补牌: 2 ** dragonTriplets, 亮倒: isShown ? SHOWN_FACTOR : 1 };
  }

  protected multiplierFor(seat: Seat, kinds: readonly Kind[]): number {
    return kinds.reduce((product, { times }) => product * times, productOf(this.baseFactorsOf(seat)));
  }

  /**
   * How many times each player's win is already doubled, plus 1. For the winner, this includes the patterns of their
   * hand, but not the horses (bonus tiles). These are shown afterwards and continue from this number, so it leaves room
   * for those that hit.
   */
  get doublings(): number[] {
    const { winner = null, kinds = [] } = this.outcome ?? {};
    return this.board.seats.map((_, seat) => {
      const hasWon = seat === winner;
      const multiplier = this.multiplierFor(seat, hasWon ? kinds : []);
      const limit = hasWon ? MAX_DOUBLINGS - this.horseHits : MAX_DOUBLINGS;
      return Math.min(1 + Math.log2(multiplier), limit);
    });
  }

  /** Like `doublings`, but including the horses (bonus tiles), which only the winner gets. */
  get totalDoublings(): number[] {
    const { winner } = this.outcome!;
    return this.doublings.map((count, seat) => (seat === winner ? count + this.horseHits : count));
  }

  /** If none of six horses (bonus tiles) doubles the win, they count as if all did. */
  get horseHits(): number {
    const hits = this.horses.filter(isHorseHit).length;
    if (hits === 0 && this.horses.length === 6) return 6;
    return hits;
  }

  override worthOf(
    seat: Seat,
    hand: readonly number[],
    winDetails: Partial<WonHand> = {},
  ): Pick<Outcome, 'kinds' | 'times'> {
    const isWonOnDiscard = winDetails.selfDrawn === false && !winDetails.robbedKong;
    const afterTheirKong = isWonOnDiscard && this.drawnAfterKong;
    const patterns = patternsOf({ hand, melds: this.meldsOf(seat), ...winDetails, afterTheirKong });

    const extraFactors = { [`中${this.horseHits}马`]: 2 ** this.horseHits, ...this.extraFactorsOf(seat, hand) };
    const times = this.multiplierFor(seat, patterns) * productOf(extraFactors);
    const { diceFactor } = this;

    const allFactors = { ...this.baseFactorsOf(seat), ...extraFactors, 上楼: diceFactor };
    return { kinds: [...patterns, ...namesOf(allFactors)], times: Math.min(this.cap, times) * diceFactor };
  }

  private get diceFactor(): number {
    return this.isDoubled ? 2 : 1;
  }

  private get cap(): number {
    return this.rules.cap ?? DEFAULT_CAP;
  }

  /** Additional factors for special tiles. Subclasses with such tiles override this. */
  protected extraFactorsOf(_seat: Seat, _hand: readonly number[]): Factors {
    return {};
  }

  protected override win(winner: Seat, from: Seat | null, value: number): void {
    const isSelfDrawn = from === null;
    const getsHorses = isSelfDrawn && (!this.rules.areHorsesForShown || this.shown.has(winner));
    if (getsHorses) {
      const count = Math.min(this.rules.horses, this.tilesLeft);
      this.horses = Array.from({ length: count }, () => this.takeFromWall(TABLE).paiVal);
    }

    super.win(winner, from, value);
    if (this.isCounted) this.sendDoublings();
  }

  // ---- bots

  /**
   * Returns the move of a bot if it can win, lay aside a dragon of which it holds only one, or reveal its hand. It
   * reveals the hand in the way that leaves the most winning tiles; if several ways are equal, it keeps as many
   * triplets as possible face down.
   */
  override findBestMove(seat: Seat): Choice | undefined {
    const choices = this.openChoices.get(seat)!;
    const counts = countsOf(this.valuesOf(seat));
    const win = choices.find(({ code }) => code === OPT_HU);
    const singleDragon = choices.find(({ code, tiles }) => code === BU_PAI && counts[tiles[0]!] === 1);
    return win ?? singleDragon ?? this.bestWayToShow(seat, choices);
  }

  private bestWayToShow(seat: Seat, choices: readonly Choice[]): Choice | undefined {
    const showChoices = choices.filter(({ code }) => code === LIANG_DAO);
    if (!showChoices.length) return undefined;

    // The number of winning tiles counts most, then the number of covered triplets. The discard only breaks ties.
    const ratingOf = ({ out, covered, paiArr }: ReadyWay) => {
      const winningTileCount = paiArr.reduce((sum, { leavenum }) => sum + leavenum, 0);
      return 10 * winningTileCount + covered.length + out / 100;
    };

    const bestWaysFirst = this.readyWaysOf(seat).sort((a, b) => ratingOf(b) - ratingOf(a));
    for (const { out, covered } of bestWaysFirst) {
      const choice = showChoices.find(({ tiles }) => tiles.join() === [out, ...covered].join());
      if (choice) return choice;
    }

    return undefined;
  }
}

/** Returns how many tiles are drawn after a move with this many tiles. */
function replacementCountFor(id: number, tileCount: number): number {
  if (id === QUAN_BU_PAI) return tileCount;
  const isCompleteKong = id === plain.OPT_MGANG || id === plain.OPT_AGANG;
  return isCompleteKong ? tileCount - 3 : 1;
}

function nonEmptySubsetsOf(values: readonly number[]): number[][] {
  const subsets: number[][] = [[]];
  for (const value of values) subsets.push(...subsets.map((subset) => [...subset, value]));
  return subsets.slice(1);
}
