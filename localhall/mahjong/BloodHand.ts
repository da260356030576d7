import { handOf, isGivenUp, suitOf, suitsByLength } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { winningTiles } from '../../src/table/rules/hand.ts';
import { kindsOf, type WonHand } from '../../src/table/rules/kinds.ts';
import { COIN_ROOMS, chosenKinds } from './bloodRules.ts';
import { type Choice, Hand } from './Hand.ts';

const { OPT_CHU_PAI, OPT_HU, OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
/** The penalty for still holding the suit that was given up, in stakes. The cap doesn't apply to it. */
const SUIT_PENALTY = 32;
const KONG_PAYMENTS: Record<number, { times: number; name: string } | undefined> = {
  [OPT_MGANG]: { times: 2, name: '刮风' },
  [OPT_AGANG]: { times: 2, name: '下雨' },
  [OPT_BGANG]: { times: 1, name: '刮风' },
};

/** A payment made during a hand. */
export interface Payment {
  /** How many stakes each seat wins or loses. */
  scores: number[];
  /** The operation that caused the payment; 0 if there was none. */
  code: number;
  to: Seat;
  /** The reason for the payment. For a win, the names of its patterns, the most valuable first. */
  name: string;
  times: number;
}

/** Referee for a blood battle: each player gives up a suit, and winners leave while the others play on. */
export class BloodHand extends Hand {
  roomOptions = COIN_ROOMS;
  /** Payments that haven't been made at the desk yet. */
  readonly payments: Payment[] = [];
  /** The patterns and the multiplier of each winner's hand. */
  readonly winTexts = ['', '', '', ''];
  /** Players who are out of coins, and no longer take part. */
  readonly eliminatedSeats = new Set<Seat>();
  /** The seat whose discard became the last kong. */
  private kongGiver: Seat = 0;
  protected readonly kongPayments: Payment[] = [];

  override isActive(seat: Seat): boolean {
    return super.isActive(seat) && !this.eliminatedSeats.has(seat);
  }

  private isFreeOfGivenUpSuit(seat: Seat): boolean {
    const seatTiles = this.board.seats[seat]!;
    return !handOf(seatTiles).some((tile) => isGivenUp(seatTiles, tile));
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    const { givenUpSuit } = this.board.seats[seat]!;
    const usesGivenUpSuit = givenUpSuit > 0 && values.some((value) => suitOf(value) === givenUpSuit);
    return !usesGivenUpSuit && super.canWin(seat, values);
  }

  // ---- possible moves

  /** Whether tiles of the suit that was given up have to be discarded before others. */
  protected get mustDiscardSuitFirst(): boolean {
    return true;
  }

  /** Tiles of the suit that was given up have to be discarded first. */
  protected override offerOwnMoves(): void {
    super.offerOwnMoves();
    const { turn } = this;
    const { givenUpSuit } = this.board.seats[turn]!;
    const usesGivenUpSuit = ({ tiles }: Choice) => givenUpSuit > 0 && suitOf(tiles[0]!) === givenUpSuit;
    const mustDiscardSuit = this.mustDiscardSuitFirst && !this.isFreeOfGivenUpSuit(turn);
    const choices = this.openChoices.get(turn)!;
    this.openChoices.set(
      turn,
      choices.filter((choice) =>
        choice.code === OPT_CHU_PAI ? !mustDiscardSuit || usesGivenUpSuit(choice) : !usesGivenUpSuit(choice),
      ),
    );
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    const { givenUpSuit } = this.board.seats[seat]!;
    return givenUpSuit > 0 && suitOf(value) === givenUpSuit ? [] : super.claimsOf(seat, value, isKong);
  }

  // ---- winning and playing on

  protected override makeOwnMove(choice: Choice): void {
    super.makeOwnMove(choice);
    if (choice.code === OPT_HU) this.continueOrFinish(this.turn);
  }

  /** All players who can win on the same discard may do so. */
  protected override handleClaim(seat: Seat, choice: Choice): void {
    if (choice.code === OPT_HU) this.claims.set(seat, choice);
    const wins = [...this.claims].filter(([, { code }]) => code === OPT_HU);
    if (!wins.length) {
      super.handleClaim(seat, choice);
      return;
    }
    if ([...this.openChoices.values()].some((choices) => choices.some(({ code }) => code === OPT_HU))) return;
    const { turn: from } = this;
    const distance = (winner: Seat) => (winner - from + 4) % 4;
    const winners = wins.map(([winner]) => winner).sort((a, b) => distance(a) - distance(b));
    const tileFor = (winner: Seat) => this.claims.get(winner)!.tiles[0]!;
    const robbedKong = this.lastMove.operCode === OPT_BGANG;
    this.openChoices.clear();
    for (const winner of winners) this.win(winner, from, tileFor(winner), robbedKong);
    if (!robbedKong) this.passKongPayment(winners[0]!, from);
    this.continueOrFinish(winners.at(-1)!);
  }

  protected override win(winner: Seat, from: Seat | null, value: number, robbedKong = false): void {
    const selfDrawn = from === null;
    const winDetails = { selfDrawn, afterKong: selfDrawn && this.drawnAfterKong, robbedKong };
    const values = this.valuesOf(winner);
    const { kinds, times } = this.worthOf(winner, selfDrawn ? values : [...values, value], winDetails);
    const name = kinds.map((kind) => kind.name).join(' ');
    this.applyAndReport(common.OPT_HU, {
      pSite: winner,
      paiArr: [{ paiVal: value, paiflg: 0, paiOwner: from ?? winner }],
    });
    this.winTexts[winner] = `${name}:${times}倍`;
    this.pay(winner, from === null ? this.otherSeats() : [from], times, OPT_HU, name);
    this.winners.push(winner);
  }

  /** A player who discarded the tile for a kong may have to pay alone if the tile drawn after it wins. */
  private payersOf(to: Seat, from: readonly Seat[], code: number): readonly Seat[] {
    const isDrawn = code === OPT_HU && to === this.turn && this.drawnAfterKong;
    const isGiven = isDrawn && this.kongPayments.at(-1)?.code === OPT_MGANG && this.isActive(this.kongGiver);
    return isGiven && this.roomOptions.giverPays ? [this.kongGiver] : from;
  }

  /** If the tile discarded after a kong wins, the winner also gets what the discarder was paid for that kong. */
  private passKongPayment(winner: Seat, from: Seat): void {
    const kong = this.kongPayments.at(-1);
    if (!this.roomOptions.passesKongs || !this.drawnAfterKong || kong?.to !== from) return;
    this.kongPayments.pop();
    this.pay(winner, [from], kong.scores[from]!, 0, '呼叫转移');
  }

  protected isFirst(seat: Seat): boolean {
    const { seats } = this.board;
    return !seats[seat]!.discards.length && seats.every(({ melds }) => !melds.length);
  }

  override worthOf(seat: Seat, hand: readonly number[], winDetails: Partial<WonHand> = {}) {
    const melds = this.meldsOf(seat);
    const { maxTimes, doublesSelfDrawn, countsFirst } = this.roomOptions;
    const isFirst = countsFirst && !!winDetails.selfDrawn && this.isFirst(seat);
    const first = isFirst ? (seat === this.banker ? 'banker' : 'other') : undefined;
    const wonHand = { hand, melds, lastTile: !this.tilesLeft, first, ...winDetails } as const;
    const common = kindsOf(wonHand);
    const kinds = [...common, ...chosenKinds(wonHand, common, this.roomOptions)];
    const fours = countsOf([...hand, ...melds.flatMap((meld) => meld.values)]).filter((count) => count === 4).length;
    const isCounted = kinds.some((kind) => kind.name === '豪华七对') ? 1 : 0;
    const product = kinds.reduce((sum, kind) => sum * kind.times, winDetails.selfDrawn && doublesSelfDrawn ? 2 : 1);
    return {
      kinds,
      times:
        Math.min(maxTimes, product * 2 ** (fours - isCounted)) + (winDetails.selfDrawn && !doublesSelfDrawn ? 1 : 0),
    };
  }

  /** Whether at most one player is left. */
  protected get isDecided(): boolean {
    return this.board.seats.filter((_, seat) => this.isActive(seat)).length < 2;
  }

  /** Removes players who are out of coins. Their tiles stay on the table, and the others play on. */
  eliminate(seats: readonly Seat[]): void {
    for (const seat of seats) this.eliminatedSeats.add(seat);
    if (!this.outcome && (this.isDecided || this.eliminatedSeats.has(this.turn))) this.continueOrFinish(this.turn);
  }

  protected continueOrFinish(last: Seat): void {
    this.openChoices.clear();
    this.claims.clear();
    if (this.isDecided) this.finish();
    else this.draw(this.nextActiveSeat(last));
  }

  protected finish(): void {
    this.outcome = { winner: this.winners[0] ?? null, from: null, kinds: [], times: 0 };
  }

  // ---- kongs, and the end of the wall

  protected override applyClaim(seat: Seat, choice: Choice): void {
    this.kongGiver = this.turn;
    super.applyClaim(seat, choice);
  }

  protected override draw(seat: Seat, afterKong = false): void {
    if (afterKong) this.payKong(seat);
    if (this.tilesLeft) super.draw(seat, afterKong);
    else this.settleEmptyWall();
  }

  protected payKong(seat: Seat): void {
    const kong = KONG_PAYMENTS[this.lastMove.operCode];
    if (!kong) return;
    const from =
      this.lastMove.operCode === OPT_MGANG
        ? [this.kongGiver]
        : [0, 1, 2, 3].filter((other) => other !== seat && this.isActive(other));
    this.kongPayments.push(this.pay(seat, from, kong.times, this.lastMove.operCode, kong.name));
  }

  protected pay(to: Seat, from: readonly Seat[], times: number, code: number, name: string): Payment {
    const scores = [0, 0, 0, 0];
    for (const payer of this.payersOf(to, from, code)) {
      scores[payer]! -= times;
      scores[to]! += times;
    }
    const payment = { scores, code, to, name, times };
    this.payments.push(payment);
    return payment;
  }

  /**
   * Players who still hold the suit that they gave up pay the others. Players who aren't ready pay those who are, and
   * return what they were paid for kongs.
   */
  protected settleEmptyWall(): void {
    const activeSeats = [0, 1, 2, 3].filter((seat) => this.isActive(seat));
    const suitKeepers = activeSeats.filter((seat) => !this.isFreeOfGivenUpSuit(seat));
    const bestOf = (seat: Seat) => {
      const hand = this.valuesOf(seat);
      const ready = winningTiles(hand, this.winRules).filter((value) => this.canWin(seat, [...hand, value]));
      // Nobody really wins here, so the bonus for winning on the last tile doesn't apply.
      const worthWith = (value: number) => this.worthOf(seat, [...hand, value], { lastTile: false }).times;
      return Math.max(0, ...ready.map(worthWith));
    };
    const ready = new Map(activeSeats.map((seat) => [seat, bestOf(seat)]));
    for (const other of activeSeats) {
      if (suitKeepers.includes(other)) continue;
      if (suitKeepers.length) this.pay(other, suitKeepers, SUIT_PENALTY, 0, '查花猪');
      const unready = activeSeats.filter((seat) => seat !== other && !ready.get(seat) && !suitKeepers.includes(seat));
      if (ready.get(other) && unready.length) this.pay(other, unready, ready.get(other)!, 0, '查大叫');
    }
    for (const { to, scores } of this.kongPayments) {
      if (!this.isActive(to) || ready.get(to)) continue;
      for (const payer of [0, 1, 2, 3]) if (scores[payer]! < 0) this.pay(payer, [to], -scores[payer]!, 0, '退税');
    }
    this.finish();
  }
}

/** How well a tile fits into the hand: equal tiles count 2, tiles that could form a run with it count 1. */
const usefulnessOf = (values: readonly number[], value: number): number =>
  values.reduce((sum, other) => sum + (other === value ? 2 : Number(Math.abs(other - value) <= 2)), 0);

/**
 * Chooses three tiles to give away: the least useful ones of the smallest suit with at least three. Three equal tiles
 * are only given away if no suit offers others. If the hand holds so many dragons that no suit has three tiles, dragons
 * are given away last.
 */
export function tilesToGive(values: readonly number[]): number[] {
  const choices = suitsByLength(values)
    .map((suit) => values.filter((value) => suitOf(value) === suit))
    .filter(({ length }) => length >= 3)
    .map((tiles) => tiles.sort((a, b) => usefulnessOf(tiles, a) - usefulnessOf(tiles, b) || a - b).slice(0, 3));
  const fallback = () => values.toSorted((a, b) => suitOf(b) - suitOf(a)).slice(0, 3);
  return choices.find((tiles) => new Set(tiles).size > 1) ?? choices[0] ?? fallback();
}
