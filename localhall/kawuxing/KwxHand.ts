import { COVERED_FLAG, handOf, hasDeclared, type SeatTiles } from '../../src/table/board/Board.ts';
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
import { DRAGONS, namesOf } from './names.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU } = Opt_Enum_MJ;
const { LIANG_DAO, BU_PAI, QUAN_BU_PAI, OPT_BUHUA_DUO } = Opt_Enum_MJ;
const KONGS: readonly number[] = [OPT_AGANG, OPT_BGANG];

/** Maps the id of a message to the id used instead if the message contains several tiles. */
const MULTI_TILE_IDS: Record<number, number | undefined> = { 111: 315, [QUAN_BU_PAI]: OPT_BUHUA_DUO };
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
  /** The minimum worth of a hand that can be shown, in doublings counted from 1. */
  least: number;
  /** Whether equal dice double the hand, and a plain hand has to be shown before it can win on a discard. */
  isCrazy?: boolean;
  /** Whether equal dice don't double the hand, even if `isCrazy` is set. */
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

export const isHorseHit = (value: number): boolean => DRAGONS.includes(value) || ((value - 10) % 11) % 4 === 0;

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
    const { length } = message.paiArr;
    const own = ((length > 1 && MULTI_TILE_IDS[id]) || id) as MessageId;
    super.applyAndReport(own, { ...message, isOnKong: this.drawnAfterKong && KONGS.includes(id) });
    // Clears the last move, so that players who reconnect don't see which tiles were drawn.
    if (own === plain.OPT_FAPAI_BUHUA) this.lastMove = { operCode: 0, pSite: 0, operPaiArr: [] };
    this.nextDrawCount =
      id === QUAN_BU_PAI ? length : id === plain.OPT_MGANG || id === plain.OPT_AGANG ? length - 3 : 1;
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
    if (hasDeclared(this.board.seats[seat]!) || this.lastMove.operCode === OPT_PENG || this.tilesLeft < dragons.length)
      return [];
    const each = [...new Set(dragons)].map((value) => ({ code: BU_PAI, tiles: [value] }));
    return this.isCounted && dragons.length > 1 ? [...each, { code: QUAN_BU_PAI, tiles: dragons }] : each;
  }

  private isAwaited(seat: Seat, value: number): boolean {
    return [...this.shown].some(
      ([other, { paiArr }]) => other !== seat && paiArr.some(({ paiVal }) => paiVal === value),
    );
  }

  protected override offerOwnMoves(): void {
    super.offerOwnMoves();
    const { turn } = this;
    const offered = this.openChoices.get(turn)!;
    const hasShown = hasDeclared(this.board.seats[turn]!);
    const discards = offered.filter(({ code }) => code === OPT_CHU_PAI);
    const safe = hasShown ? discards : discards.filter(({ tiles }) => !this.isAwaited(turn, tiles[0]!));
    if (safe.length) this.corneredSeats.delete(turn);
    else this.corneredSeats.add(turn);
    const others = offered.filter(({ code }) => code !== OPT_CHU_PAI && !KONGS.includes(code));
    const kongs = this.kongsOf(turn).filter((kong) => this.hasEnoughTiles(kong));
    const choices = [...others, ...kongs, ...(safe.length ? safe : discards)];
    this.openChoices.set(turn, choices);
    if (!hasShown) this.openChoices.set(turn, [...this.showChoicesOf(turn), ...choices]);
  }

  /**
   * A kong uses all equal tiles, even if there are more than four. In a shown hand, only covered triplets can become
   * kongs.
   */
  private kongsOf(seat: Seat): Choice[] {
    const own = this.board.seats[seat]!;
    if (this.lastMove.operCode === OPT_PENG || !this.tilesLeft) return [];
    const values = this.valuesOf(seat);
    const counts = countsOf(values);
    const isShown = hasDeclared(own);
    const canBeKong = (value: number) => !isShown || (isCovered(own, value) && own.drawn[0]?.value === value);
    const whole = [...new Set(values)].filter((value) => counts[value]! > 3).filter(canBeKong);
    const extendableMelds = isShown
      ? []
      : own.melds.filter(({ code, tiles }) => code !== OPT_AGANG && counts[tiles[0]!.value]);
    return [
      ...whole.map((value) => ({ code: OPT_AGANG, tiles: Array(counts[value]).fill(value) })),
      ...extendableMelds.map(({ tiles }) => ({
        code: OPT_BGANG,
        tiles: Array(tiles.length + 1).fill(tiles[0]!.value),
      })),
    ];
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
    const own = this.board.seats[seat]!;
    const claims = super.claimsOf(seat, value, isKong).filter(({ code }) => code !== OPT_MGANG);
    const count = 1 + this.valuesOf(seat).filter((other) => other === value).length;
    const canBeKong =
      !isKong && count > 3 && this.tilesLeft >= count - 3 && (!hasDeclared(own) || isCovered(own, value));
    const kong = { code: OPT_MGANG, tiles: Array(count).fill(value) };
    const wins = claims.filter(({ code }) => code === OPT_HU);
    const others = claims.filter(({ code }) => code !== OPT_HU);
    const { kinds } = this.worthOf(seat, [...this.valuesOf(seat), value]);
    const isTooPlain = this.isCrazy && this.multiplierFor(seat, kinds) < 2;
    if (wins.length && isTooPlain) this.report(crazy.REVEAL_FIRST_TIP, { site: seat, type: 1 }, seat);
    return [...(isTooPlain ? [] : wins), ...(canBeKong ? [kong] : []), ...others];
  }

  // ---- showing the hand

  /**
   * All ways in which the hand is ready, or would be after a discard. For each discard, the one without covered
   * triplets comes first.
   */
  readyWaysOf(seat: Seat): ReadyWay[] {
    return readyOptions(this, seat).flatMap(({ chuPai: out, paiArr }) => {
      const whole = { out, covered: [], paiArr };
      if (this.shown.has(seat) || this.rules.mustShowAll) return [whole];
      const rest = out ? withoutTile(this.valuesOf(seat), out) : this.valuesOf(seat);
      const triplets = [...countsOf(rest)].flatMap((count, value) => (count >= 3 ? [value] : []));
      const sets: number[][] = [[]];
      for (const value of triplets) sets.push(...sets.map((set) => [...set, value]));
      const others = sets.slice(1).map((covered) => {
        const left = covered.flatMap((value) => [value, value, value]).reduce<readonly number[]>(withoutTile, rest);
        const waiting = winningTiles(left, this.winRules);
        return { out, covered, paiArr: paiArr.filter(({ paiVal }) => waiting.includes(paiVal)) };
      });
      return [whole, ...others.filter((way) => way.paiArr.length)];
    });
  }

  private showChoicesOf(seat: Seat): Choice[] {
    if (this.tilesLeft < MIN_TILES_LEFT) return [];
    const ways = this.readyWaysOf(seat);
    const isWorthShowing = ({ paiArr }: ReadyWay) =>
      paiArr.some(({ paiBeiShu }) => paiBeiShu >= 2 ** (this.rules.least - 1));
    const showable = ways.filter(isWorthShowing);
    if (ways.length && !showable.length && !this.informedSeats.has(seat)) {
      this.informedSeats.add(seat);
      this.report(plain.REVEAL_REFUSED, { siteId: seat, id: 1, fanshu: this.rules.least }, seat);
    }
    return showable.map(({ out, covered }) => ({ code: LIANG_DAO, tiles: [out, ...covered] }));
  }

  override canSelectTiles(seat: Seat): boolean {
    return !!this.openChoices.get(seat)?.some(({ code }) => code === LIANG_DAO);
  }

  protected override makeOwnMove(choice: Choice): void {
    if (choice.code === LIANG_DAO) this.show(this.turn, choice.tiles);
    else super.makeOwnMove(choice);
  }

  private show(pSite: Seat, [out, ...covered]: number[]): void {
    const way = this.readyWaysOf(pSite).find(
      (candidate) => candidate.out === out && candidate.covered.join() === covered.join(),
    )!;
    const hidden = covered.flatMap((value) => [value, value, value]);
    const tiles = handOf(this.board.seats[pSite]!);
    const same = tiles.filter(({ value }) => value === out);
    const discarded = same.find(({ flag }) => flag === this.wantedFlag) ?? same[0];
    const rest = tiles.filter((tile) => tile !== discarded);
    const liangDaopaiArr = rest.map(({ value: paiVal, flag }) => {
      const index = hidden.indexOf(paiVal);
      if (index >= 0) hidden.splice(index, 1);
      return { paiVal, paiflg: flag + (index < 0 ? 0 : COVERED_FLAG) };
    });
    // Showing the hand doubles its worth.
    const paiArr = way.paiArr.map((tile) => ({ ...tile, paiBeiShu: Math.min(this.cap, 2 * tile.paiBeiShu) }));
    this.shown.set(pSite, { out: 0, covered, paiArr });
    const discard = { daChupaiVal: out, daChupaiflg: 0, paiArr: [{ paiVal: out, paiflg: 0, paiOwner: pSite }] };
    this.applyAndReport(plain.REVEALED_HAND, { pSite, ...discard, liangDaopaiArr });
    // To a player who reconnects, this is a normal discard.
    this.lastMove.operCode = OPT_CHU_PAI;
    this.discards++;
    this.offerClaims(out!, false);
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
    const { melds, rows, declared } = this.board.seats[seat]!;
    const kongs = melds.reduce((sum, { tiles }) => sum + tiles.length - 3, 0);
    const aside = rows.flowers?.filter(({ value }) => DRAGONS.includes(value)) ?? [];
    return 2 ** (Math.floor(aside.length / 3) + kongs + Number(declared !== null));
  }

  protected multiplierFor(seat: Seat, kinds: readonly Kind[]): number {
    return kinds.reduce((product, { times }) => product * times, this.baseMultiplierOf(seat));
  }

  /**
   * The doublings that each seat already has, counted from 1. For the winner, they include everything but the horses.
   */
  get doublings(): number[] {
    const { winner = null, kinds = [] } = this.outcome ?? {};
    const numberOf = (seat: Seat) => 1 + Math.log2(this.multiplierFor(seat, seat === winner ? kinds : []));
    return this.board.seats.map((_, seat) => Math.min(numberOf(seat), MAX_DOUBLINGS));
  }

  /** The winner's doublings, including the horses. */
  get totalDoublings(): number {
    return Math.min(this.doublings[this.outcome!.winner!]! + this.horseHits, MAX_DOUBLINGS);
  }

  /** If none of six horses hits, they count as if all did. */
  get horseHits(): number {
    const { length } = this.horses.filter(isHorseHit);
    return length || (this.horses.length === 6 ? 6 : 0);
  }

  override worthOf(
    seat: Seat,
    hand: readonly number[],
    winDetails: Partial<WonHand> = {},
  ): Pick<Outcome, 'kinds' | 'times'> {
    const afterTheirKong = winDetails.selfDrawn === false && !winDetails.robbedKong && this.drawnAfterKong;
    const kinds = namesOf({ hand, melds: this.meldsOf(seat), ...winDetails, afterTheirKong });
    const times = this.multiplierFor(seat, kinds) * 2 ** this.horseHits * this.extraFactor(seat, hand);
    return { kinds, times: Math.min(this.cap, times) * (this.isDoubled ? 2 : 1) };
  }

  private get cap(): number {
    return this.rules.cap ?? DEFAULT_CAP;
  }

  /** An additional multiplier that only some of these games have. */
  protected extraFactor(_seat: Seat, _hand: readonly number[]): number {
    return 1;
  }

  protected override win(winner: Seat, from: Seat | null, value: number): void {
    if (from === null && (!this.rules.areHorsesForShown || this.shown.has(winner))) {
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
    const find = (matches: (choice: Choice) => boolean) => choices.find(matches);
    const count = ({ out, covered, paiArr }: ReadyWay) =>
      10 * paiArr.reduce((sum, { leavenum }) => sum + leavenum, 0) + covered.length + out / 100;
    const shows = choices.filter(({ code }) => code === LIANG_DAO);
    const best = shows.length ? this.readyWaysOf(seat).sort((a, b) => count(b) - count(a)) : [];
    const isBest = ({ tiles }: Choice, { out, covered }: ReadyWay) => tiles.join() === [out, ...covered].join();
    return (
      find(({ code }) => code === OPT_HU) ??
      find(({ code, tiles }) => code === BU_PAI && counts[tiles[0]!] === 1) ??
      best.flatMap((way) => shows.find((choice) => isBest(choice, way)) ?? [])[0]
    );
  }
}
