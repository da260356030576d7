import { COVERED, handOf, hasDeclared, type SeatTiles } from '../../src/table/board/Board.ts';
import { changes } from '../../src/table/board/changes.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { waits, without } from '../../src/table/rules/hand.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';
import { kwxChanges } from '../../src/variants/kawuxing/changes.ts';
import { type Choice, Hand, type HandRules, type Outcome } from '../mahjong/Hand.ts';
import { readyOptions, seenFrom } from '../mahjong/readyOptions.ts';
import { TABLE } from '../mahjong/Wall.ts';
import { DRAGONS, namesOf } from './names.ts';

const { OPT_CHU_PAI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU } = Opt_Enum_MJ;
const { LIANG_DAO, BU_PAI, QUAN_BU_PAI, OPT_BUHUA_DUO } = Opt_Enum_MJ;
const KONGS: readonly number[] = [OPT_AGANG, OPT_BGANG];

/** Several tiles at once are told by a message of their own. */
const SEVERAL: Record<number, number | undefined> = { 111: 315, [QUAN_BU_PAI]: OPT_BUHUA_DUO };
/** A hand can be shown as long as so many tiles are left. */
const LEFT = 6;
/** Nothing counts more often where the rules don't say so, and no number is higher. */
const CAP = 64;
const HIGHEST = 1 + Math.log2(CAP);

export interface KwxRules extends HandRules {
  /** Tiles that are drawn after an own draw has won, and what they count for. */
  horses: number;
  /** They are only drawn for a hand that was shown. */
  areHorsesForShown?: boolean;
  /** A hand must count so often to be shown. */
  least: number;
  /** The dice may double the hand, and a plain hand must be shown before it takes a discard. */
  isCrazy?: boolean;
  /** The dice double nothing. */
  ignoresDice?: boolean;
  /** No triplet stays covered in a shown hand. */
  showsAll?: boolean;
  /** Nothing counts more often. */
  cap?: number;
  /** Everybody sees how far the others have come, and several tiles can be drawn together. */
  isCounted?: boolean;
}

/** A way to be ready: the discard, 0 for the hand as it is, what stays covered, and what the hand waits for. */
export interface Way {
  out: number;
  covered: number[];
  paiArr: ReturnType<typeof readyOptions>[number]['paiArr'];
}

export const isHorseHit = (value: number): boolean => DRAGONS.includes(value) || ((value - 10) % 11) % 4 === 0;

const isCovered = ({ hand }: SeatTiles, value: number) =>
  hand.some((tile) => tile.lies === 'down' && tile.value === value);

/** Who is ready may lay his hand open: everybody sees what he waits for, and may not discard it. */
export class KwxHand extends Hand {
  declare protected readonly rules: KwxRules;
  /** What each shown hand waits for. */
  readonly shown = new Map<Seat, Way>();
  /** How far everybody has raised the stake. */
  raises: number[] = [];
  horses: number[] = [];
  /** Of equal tiles the one with this flag is meant. */
  wanted = 0;
  /** Who had nothing to discard but what a shown hand waits for. */
  private readonly cornered = new Set<Seat>();
  private readonly refused = new Set<Seat>();
  private told: readonly number[] = this.numbers;
  /** Tiles that come with the next draw. */
  private coming = 1;

  protected override get changes() {
    return { ...changes, ...kwxChanges };
  }

  get isCrazy(): boolean {
    return !!this.rules.isCrazy;
  }

  get isCounted(): boolean {
    return !!this.rules.isCounted;
  }

  /** Equal dice double the hand. */
  get isDoubled(): boolean {
    const [first, second] = this.dice;
    return this.isCrazy && !this.rules.ignoresDice && first !== undefined && first === second;
  }

  /** Who feeds a shown hand, because he has nothing else, pays for everybody. */
  get paysForAll(): boolean {
    const { winner, from } = this.outcome!;
    return from !== null && this.cornered.has(from) && this.shown.has(winner!);
  }

  protected override do(id: number, message: any): void {
    const { length } = message.paiArr;
    const own = (length > 1 && SEVERAL[id]) || id;
    super.do(own, { ...message, isOnKong: this.drawnAfterKong && KONGS.includes(id) });
    // What was drawn is nobody else's business.
    if (own === 315) this.last = { operCode: 0, pSite: 0, operPaiArr: [] };
    this.coming = id === QUAN_BU_PAI ? length : id === OPT_MGANG || id === OPT_AGANG ? length - 3 : 1;
    if (this.isCounted) this.tellNumbers();
  }

  private tellNumbers(): void {
    const hufen = this.numbers;
    if (hufen.join() === this.told.join()) return;
    this.told = hufen;
    for (const seat of hufen.keys()) this.tell(312, { hufen }, seat);
  }

  protected override drawsOf(): number {
    return this.coming;
  }

  protected override drawFor(seat: Seat): void {
    this.draw(seat);
  }

  // ---- what can be done

  protected override canWin(seat: Seat, values: number[]): boolean {
    const way = this.shown.get(seat);
    return way ? way.paiArr.some(({ paiVal }) => paiVal === values.at(-1)) : super.canWin(seat, values);
  }

  override waitsOf(seat: Seat, hand: readonly number[]): number[] {
    return this.shown.get(seat)?.paiArr.map(({ paiVal }) => paiVal) ?? super.waitsOf(seat, hand);
  }

  /** Dragons may be laid aside, one by one or all together. */
  protected override asidesOf(seat: Seat): Choice[] {
    const dragons = this.valuesOf(seat).filter((value) => DRAGONS.includes(value));
    if (hasDeclared(this.board.seats[seat]!) || this.last.operCode === OPT_PENG || this.left < dragons.length)
      return [];
    const each = [...new Set(dragons)].map((value) => ({ code: BU_PAI, tiles: [value] }));
    return this.isCounted && dragons.length > 1 ? [...each, { code: QUAN_BU_PAI, tiles: dragons }] : each;
  }

  private isAwaited(seat: Seat, value: number): boolean {
    return [...this.shown].some(
      ([other, { paiArr }]) => other !== seat && paiArr.some(({ paiVal }) => paiVal === value),
    );
  }

  protected override askOwn(): void {
    super.askOwn();
    const { turn } = this;
    const offered = this.open.get(turn)!;
    const isBound = hasDeclared(this.board.seats[turn]!);
    const discards = offered.filter(({ code }) => code === OPT_CHU_PAI);
    const safe = isBound ? discards : discards.filter(({ tiles }) => !this.isAwaited(turn, tiles[0]!));
    if (safe.length) this.cornered.delete(turn);
    else this.cornered.add(turn);
    const others = offered.filter(({ code }) => code !== OPT_CHU_PAI && !KONGS.includes(code));
    const kongs = this.kongsOf(turn).filter((kong) => this.hasEnough(kong));
    const choices = [...others, ...kongs, ...(safe.length ? safe : discards)];
    this.open.set(turn, choices);
    if (!isBound) this.open.set(turn, [...this.showsOf(turn), ...choices]);
  }

  /** A kong takes all equal tiles. In a shown hand only triplets that stayed covered can grow. */
  private kongsOf(seat: Seat): Choice[] {
    const own = this.board.seats[seat]!;
    if (this.last.operCode === OPT_PENG || !this.left) return [];
    const values = this.valuesOf(seat);
    const counts = countsOf(values);
    const isShown = hasDeclared(own);
    const mayGrow = (value: number) => !isShown || (isCovered(own, value) && own.drawn[0]?.value === value);
    const whole = [...new Set(values)].filter((value) => counts[value]! > 3).filter(mayGrow);
    const open = isShown ? [] : own.melds.filter(({ code, tiles }) => code !== OPT_AGANG && counts[tiles[0]!.value]);
    return [
      ...whole.map((value) => ({ code: OPT_AGANG, tiles: Array(counts[value]).fill(value) })),
      ...open.map(({ tiles }) => ({ code: OPT_BGANG, tiles: Array(tiles.length + 1).fill(tiles[0]!.value) })),
    ];
  }

  /** For each tile above three another one comes. */
  private hasEnough({ code, tiles }: Choice): boolean {
    return code === OPT_BGANG || this.left >= tiles.length - 3;
  }

  /** Kongs that can't be made any more, because too few tiles are left. */
  refusedKongs(seat: Seat): Choice[] {
    return this.turn === seat && this.asksOwn ? this.kongsOf(seat).filter((kong) => !this.hasEnough(kong)) : [];
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    const own = this.board.seats[seat]!;
    const claims = super.claimsOf(seat, value, isKong).filter(({ code }) => code !== OPT_MGANG);
    const count = 1 + this.valuesOf(seat).filter((other) => other === value).length;
    const mayGrow = !isKong && count > 3 && this.left >= count - 3 && (!hasDeclared(own) || isCovered(own, value));
    const kong = { code: OPT_MGANG, tiles: Array(count).fill(value) };
    const wins = claims.filter(({ code }) => code === OPT_HU);
    const others = claims.filter(({ code }) => code !== OPT_HU);
    const { kinds } = this.worthOf(seat, [...this.valuesOf(seat), value]);
    const isTooPlain = this.isCrazy && this.timesFor(seat, kinds) < 2;
    if (wins.length && isTooPlain) this.tell(314, { site: seat, type: 1 }, seat);
    return [...(isTooPlain ? [] : wins), ...(mayGrow ? [kong] : []), ...others];
  }

  // ---- showing

  /** Every way in which the hand is or becomes ready; for each discard the one without covered triplets comes first. */
  waysOf(seat: Seat): Way[] {
    return readyOptions(this, seat).flatMap(({ chuPai: out, paiArr }) => {
      const whole = { out, covered: [], paiArr };
      if (this.shown.has(seat) || this.rules.showsAll) return [whole];
      const rest = out ? without(this.valuesOf(seat), out) : this.valuesOf(seat);
      const triplets = [...countsOf(rest)].flatMap((count, value) => (count >= 3 ? [value] : []));
      const sets: number[][] = [[]];
      for (const value of triplets) sets.push(...sets.map((set) => [...set, value]));
      const others = sets.slice(1).map((covered) => {
        const left = covered.flatMap((value) => [value, value, value]).reduce<readonly number[]>(without, rest);
        const waiting = waits(left, this.winRules);
        return { out, covered, paiArr: paiArr.filter(({ paiVal }) => waiting.includes(paiVal)) };
      });
      return [whole, ...others.filter((way) => way.paiArr.length)];
    });
  }

  private showsOf(seat: Seat): Choice[] {
    if (this.left < LEFT) return [];
    const ways = this.waysOf(seat);
    const isEnough = ({ paiArr }: Way) => paiArr.some(({ paiBeiShu }) => paiBeiShu >= 2 ** (this.rules.least - 1));
    const enough = ways.filter(isEnough);
    if (ways.length && !enough.length && !this.refused.has(seat)) {
      this.refused.add(seat);
      this.tell(317, { siteId: seat, id: 1, fanshu: this.rules.least }, seat);
    }
    return enough.map(({ out, covered }) => ({ code: LIANG_DAO, tiles: [out, ...covered] }));
  }

  override selects(seat: Seat): boolean {
    return !!this.open.get(seat)?.some(({ code }) => code === LIANG_DAO);
  }

  protected override act(choice: Choice): void {
    if (choice.code === LIANG_DAO) this.show(this.turn, choice.tiles);
    else super.act(choice);
  }

  private show(pSite: Seat, [out, ...covered]: number[]): void {
    const way = this.waysOf(pSite).find((one) => one.out === out && one.covered.join() === covered.join())!;
    const hidden = covered.flatMap((value) => [value, value, value]);
    const tiles = handOf(this.board.seats[pSite]!);
    const same = tiles.filter(({ value }) => value === out);
    const discarded = same.find(({ flag }) => flag === this.wanted) ?? same[0];
    const rest = tiles.filter((tile) => tile !== discarded);
    const liangDaopaiArr = rest.map(({ value: paiVal, flag }) => {
      const at = hidden.indexOf(paiVal);
      if (at >= 0) hidden.splice(at, 1);
      return { paiVal, paiflg: flag + (at < 0 ? 0 : COVERED) };
    });
    // The hand counts once more for being shown.
    const paiArr = way.paiArr.map((tile) => ({ ...tile, paiBeiShu: Math.min(this.cap, 2 * tile.paiBeiShu) }));
    this.shown.set(pSite, { out: 0, covered, paiArr });
    const discard = { daChupaiVal: out, daChupaiflg: 0, paiArr: [{ paiVal: out, paiflg: 0, paiOwner: pSite }] };
    this.do(263, { pSite, ...discard, liangDaopaiArr });
    // For who comes back it is a discard as any other.
    this.last.operCode = OPT_CHU_PAI;
    this.discards++;
    this.askOthers(out!, false);
  }

  /** What a shown hand waits for, with what is left of it now. */
  liveWay(seat: Seat): Way {
    const way = this.shown.get(seat)!;
    const seen = seenFrom(this, seat, this.valuesOf(seat));
    const { copies = 4 } = this.rules;
    return { ...way, paiArr: way.paiArr.map((tile) => ({ ...tile, leavenum: copies - seen[tile.paiVal]! })) };
  }

  // ---- what a hand counts for

  /** Twice for every three tiles laid aside, for each tile of a kong above three, and for being shown. */
  private baseOf(seat: Seat): number {
    const { melds, rows, declared } = this.board.seats[seat]!;
    const kongs = melds.reduce((sum, { tiles }) => sum + tiles.length - 3, 0);
    const aside = rows.flowers?.filter(({ value }) => DRAGONS.includes(value)) ?? [];
    return 2 ** (Math.floor(aside.length / 3) + kongs + Number(declared !== null));
  }

  protected timesFor(seat: Seat, kinds: readonly Kind[]): number {
    return kinds.reduce((product, { times }) => product * times, this.baseOf(seat));
  }

  /** The doublings that each seat has for sure, counted from 1; of who has won, all but the horses. */
  get numbers(): number[] {
    const { winner = null, kinds = [] } = this.outcome ?? {};
    const numberOf = (seat: Seat) => 1 + Math.log2(this.timesFor(seat, seat === winner ? kinds : []));
    return this.board.seats.map((_, seat) => Math.min(numberOf(seat), HIGHEST));
  }

  /** The same with the horses. */
  get wholeNumber(): number {
    return Math.min(this.numbers[this.outcome!.winner!]! + this.hits, HIGHEST);
  }

  /** Six horses of which none hits count as if all did. */
  get hits(): number {
    const { length } = this.horses.filter(isHorseHit);
    return length || (this.horses.length === 6 ? 6 : 0);
  }

  override worthOf(seat: Seat, hand: readonly number[], how: Partial<WonHand> = {}): Pick<Outcome, 'kinds' | 'times'> {
    const afterTheirKong = how.selfDrawn === false && !how.robbedKong && this.drawnAfterKong;
    const kinds = namesOf({ hand, melds: this.meldsOf(seat), ...how, afterTheirKong });
    const times = this.timesFor(seat, kinds) * 2 ** this.hits * this.moreTimes(seat, hand);
    return { kinds, times: Math.min(this.cap, times) * (this.isDoubled ? 2 : 1) };
  }

  private get cap(): number {
    return this.rules.cap ?? CAP;
  }

  /** What only some tables count. */
  protected moreTimes(_seat: Seat, _hand: readonly number[]): number {
    return 1;
  }

  protected override win(winner: Seat, from: Seat | null, value: number): void {
    if (from === null && (!this.rules.areHorsesForShown || this.shown.has(winner))) {
      const count = Math.min(this.rules.horses, this.left);
      this.horses = Array.from({ length: count }, () => this.take(TABLE).paiVal);
    }
    super.win(winner, from, value);
    if (this.isCounted) this.tellNumbers();
  }

  // ---- computers

  /** Lays single dragons aside, and shows the hand where it waits for the most tiles, with the most of it covered. */
  override advise(seat: Seat): Choice | undefined {
    const choices = this.open.get(seat)!;
    const counts = countsOf(this.valuesOf(seat));
    const find = (fits: (choice: Choice) => boolean) => choices.find(fits);
    const count = ({ out, covered, paiArr }: Way) =>
      10 * paiArr.reduce((sum, { leavenum }) => sum + leavenum, 0) + covered.length + out / 100;
    const shows = choices.filter(({ code }) => code === LIANG_DAO);
    const best = shows.length ? this.waysOf(seat).sort((a, b) => count(b) - count(a)) : [];
    const isBest = ({ tiles }: Choice, { out, covered }: Way) => tiles.join() === [out, ...covered].join();
    return (
      find(({ code }) => code === OPT_HU) ??
      find(({ code, tiles }) => code === BU_PAI && counts[tiles[0]!] === 1) ??
      best.flatMap((way) => shows.find((choice) => isBest(choice, way)) ?? [])[0]
    );
  }
}
