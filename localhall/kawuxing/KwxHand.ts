import { COVERED_FLAG, handOf, hasDeclared, numberOf, type SeatTiles } from '../../src/table/board/Board.ts';
import { changes } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { winningTiles, withoutTile } from '../../src/table/rules/hand.ts';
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
/** A hand can only be shown while at least this many tiles are left. */
const MIN_TILES_LEFT = 6;
/** The highest multiplier of a win unless the rules say otherwise. It also limits the doublings that are reported. */
const DEFAULT_CAP = 64;
const MAX_DOUBLINGS = 1 + Math.log2(DEFAULT_CAP);

export interface KwxRules extends HandRules {
  /** How many horses (tiles that can double the win) are drawn after a self-drawn win. */
  horses: number;
  /** Whether horses are only drawn if the hand was shown. */
  areHorsesForShown?: boolean;
  /** The minimum worth that a hand needs before its player may reveal it, in doublings counted from 1. */
  least: number;
  /** Whether equal dice double the hand, and a plain hand has to be shown before it can win on a discard. */
  isCrazy?: boolean;
  /** Whether equal dice leave the hand's worth unchanged, even if `isCrazy` is set. */
  ignoresDice?: boolean;
  /** Whether a hand must be shown completely, without covered triplets. */
  mustShowAll?: boolean;
  /** The highest multiplier of a win. */
  cap?: number;
  /** Whether all players see each other's doublings, and several dragons can be laid aside at once. */
  isCounted?: boolean;
}

/**
 * One way to make the hand ready: the discard (0 if none is needed), the triplets that stay covered, and the tiles it
 * then waits for.
 */
export interface ReadyWay {
  out: number;
  covered: number[];
  paiArr: ReturnType<typeof readyOptions>[number]['paiArr'];
}

/** Whether a horse (bonus tile) doubles the win: dragons and the numbers 1, 5 and 9 do. */
export const isHorseHit = (value: number): boolean => DRAGONS.includes(value) || [1, 5, 9].includes(numberOf(value));

const isCovered = ({ hand }: SeatTiles, value: number) =>
  hand.some((tile) => tile.facing === 'down' && tile.value === value);

/**
 * Referee for rules in which players can show a ready hand: everybody sees what it waits for, and must not discard
 * those tiles if they have others.
 */
export class KwxHand extends Hand {
  declare protected readonly rules: KwxRules;
  /** What each shown hand waits for and keeps covered, by seat. */
  readonly shown = new Map<Seat, ReadyWay>();
  /** How much each player has raised the stake. */
  raises: number[] = [];
  horses: number[] = [];
  /** The flag of the tile that the player means, if they hold several with the same value. */
  wantedFlag = 0;
  /** Players who could only discard tiles that a shown hand waits for. */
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

  /** Whether equal dice double the hand. */
  get isDoubled(): boolean {
    const [first, second] = this.dice;
    return this.isCrazy && !this.rules.ignoresDice && first !== undefined && first === second;
  }

  /** Whether the discarder pays for everybody, because they could only discard tiles that a shown hand waits for. */
  get paysForAll(): boolean {
    const { winner, from } = this.outcome!;
    return from !== null && this.corneredSeats.has(from) && this.shown.has(winner!);
  }

  protected override applyAndReport(id: MessageId, message: any): void {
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
    for (const seat of hufen.keys()) this.report(plain.WIN_MULTIPLIERS, { hufen }, seat);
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

  /** Dragons can be laid aside one by one, or in some games all together. */
  protected override layAsideChoicesOf(seat: Seat): Choice[] {
    const dragons = this.valuesOf(seat).filter((value) => DRAGONS.includes(value));
    const hasJustClaimed = this.lastMove.operCode === OPT_PENG;
    const canReplaceAll = this.tilesLeft >= dragons.length;
    if (hasDeclared(this.board.seats[seat]!) || hasJustClaimed || !canReplaceAll) return [];
    const singleDragons = [...new Set(dragons)].map((value) => ({ code: BU_PAI, tiles: [value] }));
    const canLayAllAside = this.isCounted && dragons.length > 1;
    return canLayAllAside ? [...singleDragons, { code: QUAN_BU_PAI, tiles: dragons }] : singleDragons;
  }

  /** Whether another player has shown a hand that waits for this tile. */
  private isAwaitedByOthers(seat: Seat, value: number): boolean {
    const otherHands = [...this.shown].filter(([other]) => other !== seat);
    return otherHands.some(([, { paiArr }]) => paiArr.some(({ paiVal }) => paiVal === value));
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();
    const { turn } = this;
    const commonChoices = this.openChoices.get(turn)!;
    const hasShown = hasDeclared(this.board.seats[turn]!);
    const discards = commonChoices.filter(({ code }) => code === OPT_CHU_PAI);
    const safeDiscards = hasShown ? discards : discards.filter(({ tiles }) => !this.isAwaitedByOthers(turn, tiles[0]!));
    if (safeDiscards.length) this.corneredSeats.delete(turn);
    else this.corneredSeats.add(turn);
    // The kongs of these rules replace the common ones.
    const otherChoices = commonChoices.filter(({ code }) => code !== OPT_CHU_PAI && !KONGS.includes(code));
    const kongs = this.kongsOf(turn).filter((kong) => this.hasEnoughTiles(kong));
    const choices = [...otherChoices, ...kongs, ...(safeDiscards.length ? safeDiscards : discards)];
    this.openChoices.set(turn, choices);
    // Comes last, because it depends on the discards that are already offered.
    if (!hasShown) this.offerToShowHand();
  }

  /**
   * A kong uses all equal tiles, even if there are more than four. In a shown hand, only covered triplets can become
   * kongs.
   */
  private kongsOf(seat: Seat): Choice[] {
    const hasJustClaimed = this.lastMove.operCode === OPT_PENG;
    if (hasJustClaimed || !this.tilesLeft) return [];
    const seatTiles = this.board.seats[seat]!;
    const values = this.valuesOf(seat);
    const counts = countsOf(values);
    const isShown = hasDeclared(seatTiles);
    const canBeKong = (value: number) => {
      const completesCoveredTriplet = isCovered(seatTiles, value) && seatTiles.drawn[0]?.value === value;
      return counts[value]! > 3 && (!isShown || completesCoveredTriplet);
    };
    const concealedKongs = [...new Set(values)].filter(canBeKong).map((value) => ({
      code: OPT_AGANG,
      tiles: Array(counts[value]).fill(value),
    }));
    if (isShown) return concealedKongs;
    const extendableMelds = seatTiles.melds.filter(({ code, tiles }) => code !== OPT_AGANG && counts[tiles[0]!.value]);
    const extendedKongs = extendableMelds.map(({ tiles }) => ({
      code: OPT_BGANG,
      tiles: Array(tiles.length + 1).fill(tiles[0]!.value),
    }));
    return [...concealedKongs, ...extendedKongs];
  }

  /**
   * Each tile of a concealed or claimed kong beyond the third is replaced by one from the wall, so enough of them must
   * be left.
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

  /** In some of these games, a hand without any multiplier can't win on a discard. */
  protected override refuseForbiddenWin(seat: Seat, claims: Choice[]): Choice[] {
    const win = claims.find(({ code }) => code === OPT_HU);
    if (!win || !this.isCrazy) return claims;
    const { kinds } = this.worthOf(seat, [...this.valuesOf(seat), ...win.tiles]);
    if (this.multiplierFor(seat, kinds) >= 2) return claims;
    this.report(crazy.REVEAL_FIRST_TIP, { site: seat, type: 1 }, seat);
    return claims.filter((claim) => claim !== win);
  }

  /** Returns the kong that the seat can make with a discard, if any. */
  private claimedKongsOf(seat: Seat, discard: number): Choice[] {
    const seatTiles = this.board.seats[seat]!;
    const tileCount = 1 + this.valuesOf(seat).filter((value) => value === discard).length;
    const isAllowed = !hasDeclared(seatTiles) || isCovered(seatTiles, discard);
    const kong = { code: OPT_MGANG, tiles: Array(tileCount).fill(discard) };
    return tileCount > 3 && isAllowed && this.hasEnoughTiles(kong) ? [kong] : [];
  }

  // ---- showing the hand

  /**
   * All ways in which the hand is ready, or would be after a discard. For each discard, the one without covered
   * triplets comes first.
   */
  readyWaysOf(seat: Seat): ReadyWay[] {
    return readyOptions(this, seat).flatMap(({ chuPai: out, paiArr }) => {
      const openWay: ReadyWay = { out, covered: [], paiArr };
      if (this.shown.has(seat) || this.rules.mustShowAll) return [openWay];
      const hand = out ? withoutTile(this.valuesOf(seat), out) : this.valuesOf(seat);
      return [openWay, ...this.coveredWaysOf(hand, openWay)];
    });
  }

  /** Returns the ways in which the hand stays ready if some of its triplets are covered and can't be used otherwise. */
  private coveredWaysOf(hand: readonly number[], { out, paiArr }: ReadyWay): ReadyWay[] {
    const tripletValues = [...countsOf(hand)].flatMap((count, value) => (count >= 3 ? [value] : []));
    const ways = nonEmptySubsetsOf(tripletValues).map((covered) => {
      const coveredTiles = covered.flatMap((value) => [value, value, value]);
      const openTiles = coveredTiles.reduce<readonly number[]>(withoutTile, hand);
      const waits = winningTiles(openTiles, this.winRules);
      return { out, covered, paiArr: paiArr.filter(({ paiVal }) => waits.includes(paiVal)) };
    });
    return ways.filter((way) => way.paiArr.length > 0);
  }

  /** Lets the player in turn show a ready hand. If it is worth too little, they are told so once. */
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

  /** Shows a hand and discards a tile. The choice contains the discard, then the values of the covered triplets. */
  private showHand(pSite: Seat, choice: Choice): void {
    const [discard, ...covered] = choice.tiles as [number, ...number[]];
    const way = this.readyWaysOf(pSite).find(
      (candidate) => candidate.out === discard && candidate.covered.join() === covered.join(),
    )!;
    const liangDaopaiArr = this.shownTilesOf(pSite, discard, covered);
    // Showing the hand doubles its worth.
    const waits = way.paiArr.map((tile) => ({ ...tile, paiBeiShu: Math.min(this.cap, 2 * tile.paiBeiShu) }));
    this.shown.set(pSite, { out: 0, covered, paiArr: waits });
    this.applyAndReport(plain.REVEALED_HAND, {
      pSite,
      daChupaiVal: discard,
      daChupaiflg: 0,
      paiArr: [{ paiVal: discard, paiflg: 0, paiOwner: pSite }],
      liangDaopaiArr,
    });
    // To a player who reconnects, this is a normal discard.
    this.lastMove.operCode = OPT_CHU_PAI;
    this.discards++;
    this.offerClaims(discard, false);
  }

  /** Returns the hand without the discard, with three tiles of each covered value marked as face down. */
  private shownTilesOf(seat: Seat, discard: number, covered: readonly number[]) {
    const tiles = handOf(this.board.seats[seat]!);
    const equalToDiscard = tiles.filter(({ value }) => value === discard);
    const discardedTile = equalToDiscard.find(({ flag }) => flag === this.wantedFlag) ?? equalToDiscard[0];
    const valuesToCover = covered.flatMap((value) => [value, value, value]);
    const remainingTiles = tiles.filter((tile) => tile !== discardedTile);
    return remainingTiles.map(({ value, flag }) => {
      const coverIndex = valuesToCover.indexOf(value);
      if (coverIndex < 0) return { paiVal: value, paiflg: flag };
      valuesToCover.splice(coverIndex, 1);
      return { paiVal: value, paiflg: flag + COVERED_FLAG };
    });
  }

  /** What a shown hand waits for, with the number of tiles of each value that are left now. */
  currentReadyWay(seat: Seat): ReadyWay {
    const way = this.shown.get(seat)!;
    const seenCounts = seenFrom(this, seat, this.valuesOf(seat));
    const { copies = 4 } = this.rules;
    return { ...way, paiArr: way.paiArr.map((tile) => ({ ...tile, leavenum: copies - seenCounts[tile.paiVal]! })) };
  }

  // ---- what a hand is worth

  /**
   * The multiplier without the hand's patterns. It doubles for every three dragons laid aside, for each tile of a kong
   * beyond the third, and for being shown.
   */
  private baseMultiplierOf(seat: Seat): number {
    const { melds, rows } = this.board.seats[seat]!;
    const extraKongTiles = melds.reduce((sum, { tiles }) => sum + tiles.length - 3, 0);
    const dragonsAside = rows.flowers?.filter(({ value }) => DRAGONS.includes(value)) ?? [];
    const isShown = hasDeclared(this.board.seats[seat]!);
    const doublings = Math.floor(dragonsAside.length / 3) + extraKongTiles + (isShown ? 1 : 0);
    return 2 ** doublings;
  }

  protected multiplierFor(seat: Seat, kinds: readonly Kind[]): number {
    return kinds.reduce((product, { times }) => product * times, this.baseMultiplierOf(seat));
  }

  /**
   * The doublings that each seat already has, counted from 1. For the winner, they include everything but the horses
   * (bonus tiles).
   */
  get doublings(): number[] {
    const { winner = null, kinds = [] } = this.outcome ?? {};
    return this.board.seats.map((_, seat) => {
      const multiplier = this.multiplierFor(seat, seat === winner ? kinds : []);
      return Math.min(1 + Math.log2(multiplier), MAX_DOUBLINGS);
    });
  }

  /** The winner's doublings, including those for horses (bonus tiles). */
  get totalDoublings(): number {
    return Math.min(this.doublings[this.outcome!.winner!]! + this.horseHits, MAX_DOUBLINGS);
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
    const kinds = patternsOf({ hand, melds: this.meldsOf(seat), ...winDetails, afterTheirKong });
    const times = this.multiplierFor(seat, kinds) * 2 ** this.horseHits * this.extraFactor(seat, hand);
    const diceFactor = this.isDoubled ? 2 : 1;
    return { kinds, times: Math.min(this.cap, times) * diceFactor };
  }

  private get cap(): number {
    return this.rules.cap ?? DEFAULT_CAP;
  }

  /** An additional multiplier that only some of these games have. */
  protected extraFactor(_seat: Seat, _hand: readonly number[]): number {
    return 1;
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
   * Lays single dragons aside. Shows the hand so that it waits for the most tiles and, if several ways are equal, keeps
   * the most triplets covered.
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

/** Returns how many tiles the player draws after a move with this many tiles. */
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
