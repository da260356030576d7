import { type Board, COVERED, emptyBoard, handOf, hasDeclared, tilesWith } from '../../src/table/board/Board.ts';
import { changes } from '../../src/table/board/changes.ts';
import { inOrder } from '../../src/table/board/order.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { nextOfKind } from '../../src/table/rules/blocks.ts';
import { isWin, type WinRules, waits, without } from '../../src/table/rules/hand.ts';
import { type Kind, kindsOf, timesOf, type WonHand } from '../../src/table/rules/kinds.ts';
import { TABLE, takeTile, type Wall } from './Wall.ts';

const { OPT_CHU_PAI, OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU, OPT_GUO } = Opt_Enum_MJ;

/** Something that a seat may do. */
export interface Choice {
  code: number;
  tiles: number[];
}

export interface HandRules {
  /** The next player may take a discard for a run. */
  chow: boolean;
  /** A discard can be won on. */
  winOnDiscard: boolean;
  /** Tiles that are never drawn. */
  rest: number;
  /** Who has won leaves, and the others play on until one is left. */
  playsOn?: boolean;
  /** Wild from the deal on. */
  wild?: readonly number[];
  /** One suit from one to nine is a kind of its own. */
  dragon?: boolean;
  /** Other tiles than the common ones, and more or fewer than four of each. */
  values?: readonly number[];
  copies?: number;
  /** What can be laid aside must go before anything else is done. */
  asideFirst?: boolean;
  /** A tile is turned up after the deal: the next one of its kind is wild. */
  flip?: boolean;
  /** Who discards a wild tile binds the others to what they draw, until he discards a plain one. */
  binds?: boolean;
  /** A wild tile may be the fourth of an own kong. */
  wildKongs?: boolean;
}

/** How a hand ended; without a winner the wall was empty. */
export interface Outcome {
  winner: Seat | null;
  /** Who discarded the winning tile. */
  from: Seat | null;
  kinds: Kind[];
  times: number;
}

/** What happens, as a message with every value in it; to one seat alone, if one is named. */
export type Tell = (id: number, message: any, to?: Seat) => void;

/** Below this number and from the discard on are the ids of what players do; others tell of draws, too. */
const OPERATIONS_END = 300;
/** What messages change on the table, by id. */
export type Changes = Record<number, ((board: Board, message: any) => void) | undefined>;

/** What beats what when several want the same tile. */
const RANK: Record<number, number | undefined> = { [OPT_HU]: 3, [OPT_MGANG]: 2, [OPT_PENG]: 2, [OPT_CHI]: 1 };

/** The referee of one hand: knows every tile, says who may do what, and takes their answers. It knows no time. */
export class Hand {
  readonly board: Board;
  /** Who is asked at the moment, and what he may choose. */
  readonly open = new Map<Seat, Choice[]>();
  turn: Seat;
  /** What was done last, for somebody who comes back. */
  last = { operCode: 0, pSite: 0 as Seat, operPaiArr: [] as { paiVal: number; paiflg: number }[] };
  outcome: Outcome | null = null;
  /** Everybody who has won, in that order. */
  readonly winners: Seat[] = [];
  /** Who binds the others. */
  binder: Seat | null = null;
  /** With which it began. */
  dice: readonly number[] = [];
  protected readonly claims = new Map<Seat, Choice>();
  protected drawnAfterKong = false;
  protected discards = 0;
  /** What follows on a question to one seat alone. */
  private alone: ((isTaken: boolean) => void) | null = null;
  /** The player in turn is asked, and not those who may claim. */
  protected asksOwn = false;
  private index = 0;

  constructor(
    readonly banker: Seat,
    protected readonly wall: Wall,
    protected readonly rules: HandRules,
    protected readonly tell: Tell,
    seats = 4,
  ) {
    this.board = { ...emptyBoard(seats), wild: [...(rules.wild ?? [])] };
    this.turn = banker;
  }

  get left(): number {
    return this.wall.tiles.length;
  }

  /** Three rounds of four tiles each, one each, and one more for the banker. */
  deal(): void {
    const round = this.seatsFrom(this.banker);
    const owners = [0, 1, 2].flatMap(() => round.flatMap((seat) => Array<Seat>(4).fill(seat)));
    owners.push(...round, this.banker);
    const paiArr = owners.map((paiOwner) => ({ ...this.take(paiOwner), paiOwner }));
    // By chance, like the wall.
    this.dice = this.wall.tiles.slice(0, 2).map((value) => 1 + (value % 6));
    this.do(110, { zhuangSite: this.banker, touzArr: this.dice, paiArr });
  }

  get winRules(): WinRules {
    const { values, copies } = this.rules;
    return { wild: this.board.wild, values, copies };
  }

  /** Turns up the tile behind which the wild one comes. */
  turnUp(): void {
    const { paiVal: laizp } = this.take(TABLE);
    this.board.wild = this.wildFor(laizp);
    for (const tile of this.board.seats.flatMap(handOf)) tile.flag = this.flagOf(tile.value);
    const paiArr = this.board.wild.map((paiVal) => ({ paiVal, paiflg: this.flagOf(paiVal) }));
    this.tell(114, { laizp, laiz: this.board.wild.at(-1), paiflg1: 1, paiArr });
  }

  /** What the tile that is turned up makes wild. */
  protected wildFor(turned: number): number[] {
    return [nextOfKind(turned)];
  }

  /** What a tile says of itself: 1 is wild. */
  protected flagOf(value: number): number {
    return Number(this.board.wild.includes(value));
  }

  /** The same of a tile in something that is offered. */
  flagIn(_choice: Choice, value: number): number {
    return this.flagOf(value);
  }

  /** The banker discards first. */
  begin(): void {
    this.askOwn();
  }

  /** False for what was not offered, or is no longer. */
  answer(seat: Seat, code: number, tiles: readonly number[]): boolean {
    const choice = this.open.get(seat)?.find((other) => isSame(other, { code, tiles }));
    if (!choice) return false;
    this.open.delete(seat);
    if (this.alone) {
      const go = this.alone;
      this.alone = null;
      go(choice.code !== OPT_GUO);
    } else if (this.asksOwn) this.act(choice);
    else this.claim(seat, choice);
    return true;
  }

  protected canWin(_seat: Seat, values: number[]): boolean {
    return isWin(values, this.winRules);
  }

  /**
   * Asks one seat for a yes or no that only this game knows; the desk sends it in the game's own message. Computers say
   * yes where that is wise.
   */
  protected askAlone(seat: Seat, code: number, go: (isTaken: boolean) => void, isWise = true): void {
    const choices = [code, OPT_GUO].map((one) => ({ code: one, tiles: [] }));
    this.open.clear();
    this.open.set(seat, isWise ? choices : choices.reverse());
    this.alone = go;
  }

  /** All seats in the order of play. */
  protected seatsFrom(first: Seat): Seat[] {
    const { length } = this.board.seats;
    return Array.from({ length }, (_, k) => (first + k) % length);
  }

  /** Still plays. */
  isIn(seat: Seat): boolean {
    return !this.winners.includes(seat);
  }

  /** Who draws after that seat. */
  protected after(seat: Seat): Seat {
    const [, ...others] = this.seatsFrom(seat);
    return others.find((other) => this.isIn(other)) ?? seat;
  }

  /** Those who may claim, the nearest to the player in turn first. */
  protected others(): Seat[] {
    const [, ...others] = this.seatsFrom(this.turn);
    return others.filter((seat) => this.isIn(seat));
  }

  // ---- the own turn

  protected draw(seat: Seat, afterKong = false): void {
    if (this.left <= this.rules.rest) {
      this.outcome = { winner: null, from: null, kinds: [], times: 0 };
      return;
    }
    this.turn = seat;
    this.drawnAfterKong = afterKong;
    const paiArr = Array.from({ length: Math.min(this.drawsOf(seat), this.left) }, () => this.take(seat));
    this.do(111, { pSite: seat, paiArr, showAni: afterKong ? 1 : 0 });
    this.askOwn();
  }

  /** Tiles that come with one draw. */
  protected drawsOf(_seat: Seat): number {
    return 1;
  }

  /** Tiles that a seat may lay aside in its turn. */
  protected asidesOf(_seat: Seat): readonly Choice[] {
    return [];
  }

  isAside(seat: Seat, { code }: Choice): boolean {
    return this.asidesOf(seat).some((aside) => aside.code === code);
  }

  /** What comes for so many tiles that were laid aside. */
  protected drawFor(seat: Seat, _count: number): void {
    this.draw(seat, true);
  }

  protected askOwn(): void {
    this.asksOwn = true;
    const asides = this.asidesOf(this.turn);
    if (asides.length && this.rules.asideFirst) {
      this.open.set(this.turn, [...asides]);
      return;
    }
    const seat = this.board.seats[this.turn]!;
    const values = this.valuesOf(this.turn);
    const count = (value: number) => values.filter((other) => other === value).length;
    const isBound = this.isBound(this.turn);
    const kinds = [...new Set(inOrder(isBound ? seat.drawn : handOf(seat)).map(({ value }) => value))];
    const plain = isBound ? [] : kinds.filter((value) => !this.board.wild.includes(value));
    const pungs = seat.melds.filter(({ code }) => code === OPT_PENG).map(({ tiles }) => tiles[0]!.value);
    // Right after a claim nothing was drawn.
    const hasDrawn = this.last.operCode !== OPT_CHI && this.last.operCode !== OPT_PENG;
    const more = this.left > this.rules.rest && hasDrawn;
    this.open.set(this.turn, [
      ...(hasDrawn && this.canWin(this.turn, values) ? [{ code: OPT_HU, tiles: [seat.drawn[0]!.value] }] : []),
      ...(more ? plain.filter((value) => count(value) >= 4).map((value) => kong(OPT_AGANG, value)) : []),
      ...(more && !isBound && this.rules.wildKongs ? this.wildKongs(values, pungs) : []),
      ...(more && !isBound ? pungs.filter((value) => count(value)).map((value) => kong(OPT_BGANG, value)) : []),
      ...kinds.map((value) => ({ code: OPT_CHU_PAI, tiles: [value] })),
      ...asides,
    ]);
  }

  /** Three of a kind in the hand, or lying open, and a wild one. */
  private wildKongs(values: readonly number[], pungs: readonly number[]): Choice[] {
    const wild = this.board.wild.find((value) => values.includes(value));
    if (!wild) return [];
    const threes = [...new Set(values)].filter(
      (value) => !this.board.wild.includes(value) && values.filter((other) => other === value).length >= 3,
    );
    const kongOf = (code: number) => (value: number) => ({ code, tiles: [value, value, value, wild] });
    return [...threes.map(kongOf(OPT_AGANG)), ...pungs.map(kongOf(OPT_BGANG))];
  }

  protected act({ code, tiles }: Choice): void {
    const seat = this.turn;
    if (code === OPT_HU) {
      this.win(seat, null, tiles[0]!);
      return;
    }
    if (this.isAside(seat, { code, tiles })) {
      this.do(code, { pSite: seat, paiArr: tiles.map((paiVal) => ({ paiVal, paiflg: 0, paiOwner: seat })) });
      this.drawFor(seat, tiles.length);
      return;
    }
    const isWild = code === OPT_CHU_PAI && this.board.wild.includes(tiles[0]!);
    const flag = code === OPT_AGANG ? COVERED : this.flagOf(tiles[0]!);
    if (this.rules.binds && code === OPT_CHU_PAI) {
      if (isWild) this.binder = seat;
      else if (this.binder === seat) this.binder = null;
    }
    this.do(code, { pSite: seat, paiArr: tiles.map((paiVal) => ({ paiVal, paiflg: flag, paiOwner: seat })) });
    if (code === OPT_CHU_PAI) this.discards++;
    if (code === OPT_AGANG) this.draw(seat, true);
    else this.askOthers(tiles.at(-1)!, code === OPT_BGANG);
  }

  // ---- the others

  protected askOthers(value: number, isKong: boolean): void {
    this.claims.clear();
    this.asksOwn = false;
    for (const seat of this.others()) {
      const choices = this.claimsOf(seat, value, isKong);
      if (choices.length) this.open.set(seat, [...choices, { code: OPT_GUO, tiles: [] }]);
    }
    if (!this.open.size) this.goOn();
  }

  protected claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    const hand = this.valuesOf(seat);
    const same = hand.filter((other) => other === value).length;
    const canWin = this.rules.winOnDiscard && this.canWin(seat, [...hand, value]);
    const wins = canWin ? [{ code: OPT_HU, tiles: [value] }] : [];
    if (isKong || this.left <= this.rules.rest || this.isBound(seat)) return wins;
    if (this.board.wild.includes(value)) return [];
    const rest = hand.filter((other) => !this.board.wild.includes(other));
    const runs = this.rules.chow && seat === this.after(this.turn) && value >= 10 ? runsWith(rest, value) : [];
    return [
      ...wins,
      ...(same >= 3 ? [kong(OPT_MGANG, value)] : []),
      ...(same >= 2 ? [{ code: OPT_PENG, tiles: [value, value, value] }] : []),
      ...runs.map((tiles) => ({ code: OPT_CHI, tiles })),
    ];
  }

  protected claim(seat: Seat, choice: Choice): void {
    if (choice.code !== OPT_GUO) this.claims.set(seat, choice);
    const best = this.bestClaim();
    const rank = best ? this.rankOf(best.seat, best.choice.code) : 0;
    const canBeat = [...this.open].some(([other, choices]) =>
      choices.some(({ code }) => code !== OPT_GUO && this.rankOf(other, code) > rank),
    );
    if (canBeat) return;
    this.open.clear();
    if (best) this.grant(best.seat, best.choice);
    else this.goOn();
  }

  /** Of equal claims the nearer one to the discarder counts. */
  protected rankOf(seat: Seat, code: number): number {
    return (RANK[code] ?? 0) * 4 - this.seatsFrom(this.turn).indexOf(seat);
  }

  protected bestClaim() {
    const claims = [...this.claims].map(([seat, choice]) => ({ seat, choice, rank: this.rankOf(seat, choice.code) }));
    return claims.sort((a, b) => b.rank - a.rank)[0];
  }

  /** Of the tiles that were put out the one with which the hand has all of these. */
  claimedOf(seat: Seat, tiles: readonly number[]): number {
    const hand = handOf(this.board.seats[seat]!);
    const completes = (value: number) => tilesWith(hand, without(tiles, value)).length === tiles.length - 1;
    return this.board.latest!.tiles.find(({ value }) => tiles.includes(value) && completes(value))!.value;
  }

  protected grant(seat: Seat, { code, tiles }: Choice): void {
    const from = this.turn;
    const value = this.claimedOf(seat, tiles);
    if (code === OPT_HU) {
      this.win(seat, from, value);
      return;
    }
    const claimed = tiles.indexOf(value);
    const paiArr = tiles.map((paiVal, at) => ({ paiVal, paiflg: 0, paiOwner: at === claimed ? from : seat }));
    this.do(code, { pSite: seat, paiArr });
    this.turn = seat;
    if (code === OPT_MGANG) this.draw(seat, true);
    else this.askOwn();
  }

  /** Nobody wants what was put out. */
  protected goOn(): void {
    if (this.last.operCode === OPT_BGANG) this.draw(this.turn, true);
    else this.draw(this.after(this.turn));
  }

  protected win(winner: Seat, from: Seat | null, value: number): void {
    const robbedKong = this.last.operCode === OPT_BGANG;
    this.do(OPT_HU, { pSite: winner, paiArr: [{ paiVal: value, paiflg: 0, paiOwner: from ?? winner }] });
    const { kinds, times } = this.worthOf(winner, this.valuesOf(winner), {
      selfDrawn: from === null,
      afterKong: from === null && this.drawnAfterKong,
      robbedKong,
      lastTile: this.left <= this.rules.rest,
      first: this.discards ? undefined : winner === this.banker ? 'banker' : 'other',
    });
    this.open.clear();
    this.won({ winner, from, kinds, times });
  }

  /** What a win leads to. */
  protected won(outcome: Outcome & { winner: Seat }): void {
    const { winner } = outcome;
    this.winners.push(winner);
    if (this.rules.playsOn && this.winners.length < this.board.seats.length - 1) this.draw(this.after(winner));
    else this.outcome = outcome;
  }

  valuesOf(seat: Seat): number[] {
    return handOf(this.board.seats[seat]!).map(({ value }) => value);
  }

  /** What a hand with its last tile in it is called, and how often it counts; the ready list asks it, too. */
  worthOf(seat: Seat, hand: readonly number[], how: Partial<WonHand> = {}): Pick<Outcome, 'kinds' | 'times'> {
    const melds = this.meldsOf(seat);
    const kinds = kindsOf({ hand, melds, wild: this.board.wild, countsDragon: this.rules.dragon, ...how });
    return { kinds, times: timesOf(kinds, melds) * (this.binder === seat ? 2 : 1) };
  }

  protected meldsOf(seat: Seat): WonHand['melds'] {
    return this.board.seats[seat]!.melds.map(({ code, tiles }) => ({ code, values: tiles.map(({ value }) => value) }));
  }

  /** What a hand without its last tile waits for. */
  waitsOf(_seat: Seat, hand: readonly number[]): number[] {
    return waits(hand, this.winRules);
  }

  /** What a sensible player does who knows this game; without it the common sense of `decide` counts. */
  advise(_seat: Seat): Choice | undefined {
    return undefined;
  }

  /** What is declared even for who is away: without it his hand could never win. */
  needed(_seat: Seat): Choice | undefined {
    return undefined;
  }

  // ---- inside

  /** Who is bound and has one choice only sees what he has drawn. */
  isForced(seat: Seat): boolean {
    return hasDeclared(this.board.seats[seat]!) && this.open.get(seat)?.length === 1;
  }

  /** The player may choose tiles in his hand before he answers, which takes longer. */
  selects(_seat: Seat): boolean {
    return false;
  }

  protected isBound(seat: Seat): boolean {
    return hasDeclared(this.board.seats[seat]!) || (this.binder !== null && this.binder !== seat);
  }

  /** What messages change at this game's tables. */
  protected get changes(): Changes {
    return changes;
  }

  /** Changes the record and tells of it. */
  protected do(id: number, message: any): void {
    this.changes[id]!(this.board, message);
    if (id >= OPT_CHU_PAI && id < OPERATIONS_END)
      this.last = { operCode: id, pSite: message.pSite, operPaiArr: this.latestOf(message) };
    else this.last = { operCode: 0, pSite: 0, operPaiArr: [] };
    this.tell(id, message);
  }

  /** What can be claimed of a move, for somebody who comes back: all of it, or its first tile. */
  private latestOf({ paiArr }: { paiArr: { paiVal: number; paiflg: number }[] }) {
    return paiArr.slice(0, Math.max(1, this.board.latest?.tiles.length ?? 0));
  }

  /** For tests: what a seat draws next, as far as the wall still has it. */
  expect(seat: Seat, tiles: number[]): void {
    this.wall.draws = { ...this.wall.draws, [seat]: tiles };
  }

  protected take(seat: Seat): { paiVal: number; paiIndex: number; paiflg: number } {
    const paiVal = takeTile(this.wall, seat);
    return { paiVal, paiIndex: this.index++, paiflg: this.flagOf(paiVal) };
  }
}

const kong = (code: number, value: number): Choice => ({ code, tiles: [value, value, value, value] });

/** Their order counts: the first tile may be a discard, and the others what stays covered. */
export const isSame = (choice: Choice, other: { code: number; tiles: readonly number[] }): boolean =>
  choice.code === other.code && choice.tiles.join() === other.tiles.join();

/** The runs that a value makes with two tiles of the hand. */
function runsWith(hand: readonly number[], value: number): number[][] {
  return [-2, -1, 0]
    .map((first) => [0, 1, 2].map((k) => value + first + k))
    .filter((run) => run.every((tile) => tile === value || hand.includes(tile)));
}
