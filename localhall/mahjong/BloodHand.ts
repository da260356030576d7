import { suitOf, suitsByLength } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { type Kind, kindsOf, type WonHand } from '../../src/table/rules/kinds.ts';
import { COIN_ROOMS, maxTimesOf, optionalKinds } from './bloodRules.ts';
import { type Choice, Hand, type Wins } from './Hand.ts';

const { OPT_CHU_PAI, OPT_HU, OPT_GUO, OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
/** The penalty for still holding the suit that was given up, in stakes. A lower cap of the room also applies to it. */
const SUIT_PENALTY = 32;
/** All sets are melded, and the hand only waited for its pair. */
const SINGLE_WAIT: Kind = { name: '金钩钓', times: 2 };
/** The hand was won on a tile that another player discarded after a kong. */
const KONG_DISCARD: Kind = { name: '杠上炮', times: 2 };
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
  /** The reason for the payment. For a win, the names of its patterns. */
  names: readonly string[];
  times: number;
  /** The winning tile, if the payment is for a win. */
  tile?: number;
}

/**
 * Whether the payment is for a win. Some games have additional codes for wins, all higher than `OPT_HU`. Payments
 * without an operation have code 0.
 */
export const isWin = ({ code }: Payment): boolean => code >= OPT_HU;

/** A payment that is to be made. `from` are the seats that pay. */
export interface PaymentOrder extends Omit<Payment, 'scores'> {
  from: readonly Seat[];
}

const ALL_SEATS: readonly Seat[] = [0, 1, 2, 3];

/** Referee for a blood battle: each player gives up a suit, and winners leave while the others play on. */
export class BloodHand extends Hand {
  roomOptions = COIN_ROOMS;
  /** Payments that haven't been made at the desk yet. */
  readonly payments: Payment[] = [];
  /** The payments for all wins, including those that have already been made. */
  private readonly winPayments: Payment[] = [];
  /** Players who are out of coins, and no longer take part. */
  readonly eliminatedSeats = new Set<Seat>();
  /** The seat whose discard was last claimed for a meld. */
  private kongGiver: Seat = 0;
  protected readonly kongPayments: Payment[] = [];

  override isActive(seat: Seat): boolean {
    return super.isActive(seat) && !this.eliminatedSeats.has(seat);
  }

  /** Whether the player holds no tile of the suit that they have given up. */
  private isFreeOfGivenUpSuit(seat: Seat): boolean {
    return !this.valuesOf(seat).some((value) => this.isOfGivenUpSuit(seat, value));
  }

  protected isOfGivenUpSuit(seat: Seat, value: number): boolean {
    const { givenUpSuit } = this.board.seats[seat]!;
    return givenUpSuit > 0 && suitOf(value) === givenUpSuit;
  }

  protected override canWin(seat: Seat, values: number[]): boolean {
    const usesGivenUpSuit = values.some((value) => this.isOfGivenUpSuit(seat, value));
    return !usesGivenUpSuit && super.canWin(seat, values);
  }

  /** A hand isn't ready as long as it contains tiles of the suit that the player has given up. */
  override waitsOf(seat: Seat, hand: readonly number[]): number[] {
    return super.waitsOf(seat, hand).filter((value) => this.canWin(seat, [...hand, value]));
  }

  // ---- possible moves

  /** Whether tiles of the suit that was given up have to be discarded before others. */
  protected get mustDiscardSuitFirst(): boolean {
    return true;
  }

  /**
   * Tiles of the suit that the player has given up can only be discarded. If `mustDiscardSuitFirst` is set, they have
   * to be discarded before all other tiles.
   */
  protected override offerOwnMoves(): void {
    super.offerOwnMoves();

    const { turn } = this;
    const mustDiscardGivenUpSuit = this.mustDiscardSuitFirst && !this.isFreeOfGivenUpSuit(turn);
    const isAllowed = ({ code, tiles }: Choice) => {
      const usesGivenUpSuit = this.isOfGivenUpSuit(turn, tiles[0]!);
      if (code === OPT_CHU_PAI) return usesGivenUpSuit || !mustDiscardGivenUpSuit;
      return !usesGivenUpSuit;
    };
    this.openChoices.set(turn, this.openChoices.get(turn)!.filter(isAllowed));
  }

  protected override claimsOf(seat: Seat, value: number, isKong: boolean): Choice[] {
    return this.isOfGivenUpSuit(seat, value) ? [] : super.claimsOf(seat, value, isKong);
  }

  // ---- winning and playing on

  protected override makeOwnMove(choice: Choice): void {
    super.makeOwnMove(choice);
    if (choice.code === OPT_HU) this.continueOrFinish(this.turn);
  }

  /** All players who can win on the same discard may do so. */
  protected override handleClaim(seat: Seat, choice: Choice): void {
    if (choice.code === OPT_HU) this.claims.set(seat, choice);

    const winners = this.seatsFrom(this.turn).filter((winner) => this.claims.get(winner)?.code === OPT_HU);
    if (!winners.length) {
      super.handleClaim(seat, choice);
      return;
    }

    // `openChoices` only contains the players who haven't answered yet.
    const unansweredChoices = [...this.openChoices.values()].flat();
    const canOthersWin = unansweredChoices.some(({ code }) => this.isWinningMove(code));
    if (!canOthersWin) this.winTogether(winners);
  }

  /** Lets all these players win on the same tile. `winners` are in playing order after the player who put it out. */
  private winTogether(winners: readonly Seat[]): void {
    const from = this.turn;
    const robbedKong = this.lastMove.operCode === OPT_BGANG;
    this.openChoices.clear();
    for (const winner of winners) this.win(winner, from, this.claims.get(winner)!.tiles[0]!, robbedKong);

    // The first winner has taken the tile itself, and the others have a copy of it.
    for (const winner of winners.slice(1)) {
      for (const tile of this.board.seats[winner]!.drawn) this.copiedTiles.add(tile);
    }

    if (!robbedKong) this.passKongPayment(winners[0]!, from);
    this.continueOrFinish(winners.at(-1)!);
  }

  protected override win(winner: Seat, from: Seat | null, value: number, robbedKong = false): void {
    const selfDrawn = from === null;
    const afterKong = selfDrawn && this.drawnAfterKong;
    // A tile that the winner has drawn is already part of their hand.
    const wholeHand = selfDrawn ? this.valuesOf(winner) : [...this.valuesOf(winner), value];
    const isKongDiscard = !selfDrawn && !robbedKong && this.drawnAfterKong;
    const { kinds, times } = this.worthOf(winner, wholeHand, { selfDrawn, afterKong, robbedKong, isKongDiscard });

    this.applyAndReport(common.OPT_HU, {
      pSite: winner,
      paiArr: [{ paiVal: value, paiflg: 0, paiOwner: from ?? winner }],
    });

    const payers = from === null ? this.otherSeats() : [from];
    this.pay({ to: winner, from: payers, times, code: OPT_HU, names: this.namesOf(kinds), tile: value });
    this.winners.push(winner);
  }

  /** Returns what this game calls the patterns of a win. */
  protected namesOf(kinds: readonly Kind[]): readonly string[] {
    return kinds.map(({ name }) => name);
  }

  /** Returns the win with the highest multiplier. In some games, players can win several times in a hand. */
  bestWinOf(seat: Seat): Payment | undefined {
    const ownWins = this.winPayments.filter(({ to }) => to === seat);
    const highestTimes = Math.max(...ownWins.map(({ times }) => times));
    return ownWins.findLast(({ times }) => times === highestTimes);
  }

  /** Each winner's best hand. */
  get bestWins(): Wins {
    return new Map(this.winPayments.map(({ to }) => [to, this.bestWinOf(to)!]));
  }

  /**
   * Whether the player who discarded the tile for a kong pays alone, because the tile drawn after that kong wins. Only
   * some rooms have this rule.
   */
  private doesKongGiverPay(to: Seat, code: number): boolean {
    const isWinAfterKong = code === OPT_HU && to === this.turn && this.drawnAfterKong;
    const isKongFromDiscard = this.kongPayments.at(-1)?.code === OPT_MGANG;
    return !this.roomOptions.allPayAfterKong && isWinAfterKong && isKongFromDiscard && this.isActive(this.kongGiver);
  }

  /**
   * With the option `passesKongs`, a win on the tile discarded after a kong also brings what the discarder was paid for
   * that kong. If several players win on the tile, only the first one gets it.
   */
  private passKongPayment(winner: Seat, from: Seat): void {
    const lastKong = this.kongPayments.at(-1);
    if (!this.roomOptions.passesKongs || !this.drawnAfterKong || lastKong?.to !== from) return;
    this.kongPayments.pop();
    this.pay({ to: winner, from: [from], times: lastKong.scores[from]!, code: 0, names: ['呼叫转移'] });
  }

  override worthOf(seat: Seat, hand: readonly number[], winDetails: Partial<WonHand> = {}) {
    const { doublesSelfDrawn, countsFirst } = this.roomOptions;
    const maxTimes = maxTimesOf(this.roomOptions);
    const { selfDrawn = false } = winDetails;

    const isFirst = countsFirst && selfDrawn && this.isFirstTurn(seat);
    const firstWinner = seat === this.banker ? 'banker' : 'other';
    const wonHand: WonHand = {
      hand,
      melds: this.meldsOf(seat),
      lastTile: !this.tilesLeft,
      first: isFirst ? firstWinner : undefined,
      ...winDetails,
    };

    const commonKinds = kindsOf(wonHand);
    const isSingleWait = hand.length === 2;
    const kinds = [
      ...commonKinds,
      ...(isSingleWait ? [SINGLE_WAIT] : []),
      ...(wonHand.isKongDiscard ? [KONG_DISCARD] : []),
      ...optionalKinds(wonHand, commonKinds, this.roomOptions),
      ...extraFoursOf(wonHand, commonKinds),
    ];

    // All patterns multiply each other.
    const times = kinds.reduce((product, kind) => product * kind.times, 1);

    if (selfDrawn && doublesSelfDrawn) return { kinds, times: Math.min(maxTimes, 2 * times) };
    // In the other rooms, a self-drawn win counts one stake more, even above the cap.
    const selfDrawnBonus = selfDrawn ? 1 : 0;
    return { kinds, times: Math.min(maxTimes, times) + selfDrawnBonus };
  }

  /** Whether at most one player is left. */
  protected get isDecided(): boolean {
    return this.board.seats.filter((_, seat) => this.isActive(seat)).length < 2;
  }

  /** Removes players who are out of coins. Their tiles stay on the table, and the others play on. */
  eliminate(seats: readonly Seat[]): void {
    for (const seat of seats) this.eliminatedSeats.add(seat);
    if (this.outcome) return;

    if (this.isDecided || this.eliminatedSeats.has(this.turn)) {
      this.continueOrFinish(this.turn);
      return;
    }

    // They may have been about to win on a tile, but can't any more.
    for (const seat of seats) this.answer(seat, OPT_GUO, []);
  }

  /** Called after a win or a defeat. If the hand goes on, the player after `lastSeat` draws. */
  protected continueOrFinish(lastSeat: Seat): void {
    this.openChoices.clear();
    this.claims.clear();
    if (this.isDecided) this.finish();
    else this.draw(this.nextActiveSeat(lastSeat));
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

  /** Lets the other players pay for a kong. If it was made with a discard, only the discarder pays. */
  protected payKong(seat: Seat): void {
    const { operCode: code } = this.lastMove;
    const kong = KONG_PAYMENTS[code];
    if (!kong) return;

    const otherPlayers = ALL_SEATS.filter((other) => other !== seat && this.isActive(other));
    const from = code === OPT_MGANG ? [this.kongGiver] : otherPlayers;
    const payment = this.pay({ to: seat, from, times: kong.times, code, names: [kong.name] });
    this.kongPayments.push(payment);
  }

  protected pay({ to, from, times, code, names, tile }: PaymentOrder): Payment {
    const scores = [0, 0, 0, 0];
    const payers = this.doesKongGiverPay(to, code) ? [this.kongGiver] : from;
    for (const payer of payers) {
      scores[payer]! -= times;
      scores[to]! += times;
    }

    const payment = { scores, code, to, names, times, tile };
    this.payments.push(payment);
    if (tile) this.winPayments.push(payment);

    return payment;
  }

  /**
   * Players who still hold the suit that they gave up pay the others. Players who aren't ready pay those who are, and
   * return what they were paid for kongs.
   */
  protected settleEmptyWall(): void {
    const activeSeats = ALL_SEATS.filter((seat) => this.isActive(seat));
    // The highest multiplier that each hand could win with; 0 if it isn't ready.
    const readyTimes = new Map(activeSeats.map((seat) => [seat, this.bestReadyTimes(seat)]));

    const suitKeepers = activeSeats.filter((seat) => !this.isFreeOfGivenUpSuit(seat));
    const others = activeSeats.filter((seat) => !suitKeepers.includes(seat));
    const unreadySeats = others.filter((seat) => !readyTimes.get(seat));
    const suitPenalty = Math.min(SUIT_PENALTY, maxTimesOf(this.roomOptions));

    for (const to of others) {
      if (suitKeepers.length) this.pay({ to, from: suitKeepers, times: suitPenalty, code: 0, names: ['查花猪'] });

      // Players who aren't ready pay what the ready hand could have won.
      const times = readyTimes.get(to)!;
      const isReady = times > 0;
      if (isReady && unreadySeats.length) this.pay({ to, from: unreadySeats, times, code: 0, names: ['查大叫'] });
    }

    for (const kongPayment of this.kongPayments) {
      const mustReturn = this.isActive(kongPayment.to) && !readyTimes.get(kongPayment.to);
      if (mustReturn) this.returnPayment(kongPayment);
    }

    this.finish();
  }

  /** Returns the highest multiplier with which a seat could win on its next tile, or 0 if its hand isn't ready. */
  private bestReadyTimes(seat: Seat): number {
    const hand = this.valuesOf(seat);
    const waits = this.waitsOf(seat, hand);
    // Nobody really wins here, so the bonus for winning on the last tile doesn't apply.
    const timesWith = (value: number) => this.worthOf(seat, [...hand, value], { lastTile: false }).times;
    return Math.max(0, ...waits.map(timesWith));
  }

  private returnPayment({ to: receiver, scores }: Payment): void {
    for (const [payer, score] of scores.entries()) {
      if (score < 0) this.pay({ to: payer, from: [receiver], times: -score, code: 0, names: ['退税'] });
    }
  }
}

/**
 * Returns the pattern for sets of four equal tiles, each of which doubles the win. If the hand has the pattern 豪华七对, one
 * of these sets doesn't count, because the pattern already includes it.
 */
function extraFoursOf({ hand, melds }: WonHand, kinds: readonly Kind[]): Kind[] {
  const counts = countsOf([...hand, ...melds.flatMap(({ values }) => values)]);
  const fours = counts.filter((count) => count === 4).length;
  const isOneInPattern = kinds.some(({ name }) => name === '豪华七对');
  const extraFours = isOneInPattern ? fours - 1 : fours;
  if (!extraFours) return [];
  return [{ name: extraFours > 1 ? `根x${extraFours}` : '根', times: 2 ** extraFours }];
}

/** How well a tile fits into the hand: equal tiles count 2, tiles that could form a run with it count 1. */
function usefulnessOf(value: number, hand: readonly number[]): number {
  const equalCount = hand.filter((other) => other === value).length;
  const nearCount = hand.filter((other) => other !== value && Math.abs(other - value) <= 2).length;
  return 2 * equalCount + nearCount;
}

/**
 * Chooses three tiles to give away: the least useful ones of the shortest suit that has at least three. Three equal
 * tiles are only given away if there is no other choice. If no suit has three tiles, dragons are kept as far as
 * possible.
 */
export function tilesToGive(values: readonly number[]): number[] {
  // The shortest suit comes first.
  const tilesBySuit = suitsByLength(values).map((suit) => values.filter((value) => suitOf(value) === suit));
  const longEnoughSuits = tilesBySuit.filter((tiles) => tiles.length >= 3);
  if (!longEnoughSuits.length) {
    const dragonsLast = values.toSorted((a, b) => suitOf(b) - suitOf(a));
    return dragonsLast.slice(0, 3);
  }

  const leastUsefulThrees = longEnoughSuits.map((tiles) =>
    tiles.toSorted((a, b) => usefulnessOf(a, tiles) - usefulnessOf(b, tiles) || a - b).slice(0, 3),
  );
  const isMixed = (tiles: number[]) => new Set(tiles).size > 1;
  return leastUsefulThrees.find(isMixed) ?? leastUsefulThrees[0]!;
}
