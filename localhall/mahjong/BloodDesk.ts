import { sum } from '../../src/core/tools/sum.ts';
import { optionsOf, type RoomOptions } from '../../src/services/rooms/roomOptions.ts';
import { bloodMessages, SuitProgress } from '../../src/table/blood/messages.ts';
import { ANY_THREE } from '../../src/table/blood/swapKinds.ts';
import { suitsByLength } from '../../src/table/board/Board.ts';
import { requests } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { isCheckPayment } from '../../src/table/screens/winSigns.ts';
import { messages as xuezddMessages } from '../../src/variants/xuezdd/messages.ts';
import type { SharedQuestion } from '../SharedQuestion.ts';
import { type BloodHand, isWin, type Payment } from './BloodHand.ts';
import { COIN_ROOMS, withCombinedNames } from './bloodRules.ts';
import type { Wins } from './Hand.ts';
import { outgoing } from './MahjongGame.ts';
import { OutOfCoins } from './OutOfCoins.ts';
import { PayingDesk } from './PayingDesk.ts';
import { winTexts } from './resultMessages.ts';
import { type ExchangeRules, TileExchange } from './TileExchange.ts';
import type { Wall } from './Wall.ts';

/** How long to wait until players on slow devices have seen a win or a payment, in seconds. */
export const TIME_LIMITS = { effects: 15, scores: 15 };
export const SEATS: readonly Seat[] = [0, 1, 2, 3];

/**
 * Desk for a blood battle: players exchange tiles unless the room's options exclude it, each gives up a suit, and
 * payments are made during the hand.
 */
export class BloodDesk extends PayingDesk {
  declare hand: BloodHand;
  protected override readonly phases = {
    beforePlay: [this.deal, this.exchangeTiles, this.giveUpSuits],
    afterMove: [this.makePayments, this.waitForBrokePlayers, this.reportNextTurn],
    afterPlay: [this.revealHands],
  };
  readonly exchangeRules: ExchangeRules = { kind: ANY_THREE };
  protected readonly exchange = new TileExchange(this);
  private suitQuestion?: SharedQuestion;
  /** All payments of this hand. */
  protected readonly madePayments: Payment[] = [];
  private readonly outOfCoins = new OutOfCoins(this.desk, {
    coinsOf: (seat) => this.coinsOf(seat),
    eliminate: (seats) => this.hand.eliminate(seats),
  });

  /** The options in the room's rule, or the defaults if the room has none. */
  protected get roomOptions(): RoomOptions<4041> {
    const { rule } = this.desk.plan;
    return rule.length ? optionsOf(4041, rule) : COIN_ROOMS;
  }

  protected override createHand(banker: Seat, wall: Wall): BloodHand {
    const hand = super.createHand(banker, wall) as BloodHand;
    hand.roomOptions = this.roomOptions;
    return hand;
  }

  protected exchangeTiles(next: () => void): void {
    this.exchange.run(next);
  }

  /** Each player gives up a suit. They can't win while they hold tiles of it. */
  protected giveUpSuits(next: () => void): void {
    const { hand } = this;
    this.sendSuits();
    this.suitQuestion = this.askTogether(SEATS, {
      defaultAnswer: (seat) => suitsByLength(hand.valuesOf(seat))[0]!,
      onAnswer: (seat, suit) => {
        hand.board.seats[seat]!.givenUpSuit = suit;
        this.sendSuits();
      },
      onAllAnswered: next,
    });
  }

  protected submitSuit(seat: Seat, suit: number): void {
    if (suit >= 1 && suit <= 3) this.suitQuestion?.submit(seat, suit);
  }

  private sendSuits(viewers: readonly Seat[] = SEATS): void {
    const { board, banker } = this.hand;
    const suits = board.seats.map(({ givenUpSuit }) => givenUpSuit);
    const haveAllChosen = suits.every(Boolean);
    const choiceProgress = suits.some(Boolean) ? SuitProgress.chosen : SuitProgress.ask;
    const dqProcess = haveAllChosen ? SuitProgress.allChosen : choiceProgress;

    for (const viewer of viewers) {
      const dqArr = suits.map((suit, seat) => {
        // Until all players have chosen, each of them only sees their own suit.
        const isVisible = haveAllChosen || seat === viewer;
        return { dqFlag: Number(suit > 0), dqValue: isVisible ? suit : 0, lastPai: Number(seat === banker) };
      });
      this.sendTo(viewer, bloodMessages.GIVEN_UP_SUITS, { dqProcess, dqArr });
    }
  }

  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    if (id === requests.HUAN_SAN_Z) this.exchange.handleRequest(seat, bytes);
    else if (id === requests.GIVEN_UP_SUIT)
      this.submitSuit(seat, requests.readRequest(requests.GIVEN_UP_SUIT, bytes)?.dqValue ?? 0);
    else super.handleRequest(seat, id, bytes);
  }

  override stop(): void {
    super.stop();
    this.outOfCoins.stop();
  }

  // ---- coins

  /** If players have run out of coins, waits until they have got new ones or are out of the hand. */
  protected waitForBrokePlayers(next: () => void): void {
    const mustWait = this.outOfCoins.hasBrokePlayers && !this.hand.outcome;
    // Without these players, the hand may be over or another claim may count, so there may be more to pay.
    if (mustWait) this.outOfCoins.wait(() => this.makePayments(() => this.waitForBrokePlayers(next)));
    else next();
  }

  protected override registerBrokePlayers(): Seat[] {
    const { game, desk, hand } = this;
    const canBeEliminated = game.eliminatesBrokePlayers && desk.room > 0 && !hand.outcome;
    if (!canBeEliminated) return [];
    return SEATS.filter((seat) => hand.isActive(seat) && this.outOfCoins.register(seat));
  }

  protected override payNext(payments: Payment[], next: () => void): void {
    const payment = payments.shift()!;
    this.madePayments.push(payment);
    const names = withCombinedNames(payment.names);
    // For a plain hand, 自摸 says more than 平胡: it tells the other players why they all pay.
    const isPlainDraw = names[0] === '平胡' && names[1] === '自摸';
    this.pay({ ...payment, names: isPlainDraw ? names.slice(1) : names });

    this.waitForAll(bloodMessages.SHOWN_REQUEST, TIME_LIMITS.scores, next);
    this.sendAll(bloodMessages.SHOWN_REQUEST, {});
  }

  /** Friends only see their points at the end of the hand, so the texts also say what the other payments were for. */
  protected override sendScores(scores: readonly number[], texts: readonly string[] = [], more: object = {}): void {
    const completeTexts = scores.map((_, seat) => {
      const parts = [texts[seat], ...paymentTexts(seat, this.madePayments)];
      return parts.filter(Boolean).join(' ');
    });
    super.sendScores(scores, completeTexts, more);
  }

  /** If the player had run out of coins, the new balance is announced when the others stop waiting for them. */
  override handleNewBalance(seat: Seat): void {
    const isOutOfCoins = this.coinStatusOf(seat) > 0;
    if (!isOutOfCoins) super.handleNewBalance(seat);
  }

  admitDefeat(seat: Seat): void {
    this.outOfCoins.admitDefeat(seat);
  }

  waitForShopVisit(seat: Seat): number | undefined {
    return this.outOfCoins.waitForShopVisit(seat);
  }

  coinStatusOf(seat: Seat): number {
    return this.outOfCoins.statusOf(seat);
  }

  /** Each winner's best hand, with its patterns named as they were announced. */
  private get announcedWins(): Wins {
    const wins = new Map(this.hand.bestWins);
    for (const [seat, win] of wins) wins.set(seat, { ...win, names: withCombinedNames(win.names) });
    return wins;
  }

  protected override reportWin(): Wins {
    const { hand, announcedWins } = this;
    const texts = winTexts(hand, announcedWins);
    const playArr = texts.map((huName, site) => ({ site, turn: hand.winners.indexOf(site) + 1, huName }));
    this.sendResult([outgoing(xuezddMessages.HAND_NAMES, { playArr })]);
    // Tasks count each pattern, also in a combination.
    return hand.bestWins;
  }

  protected override replayData() {
    const suits = this.hand.board.seats.map(({ givenUpSuit }) => givenUpSuit);
    const winningTexts = winTexts(this.hand, this.announcedWins);
    const texts = winningTexts.map((text, seat) => text || this.penaltiesOf(seat).join(' '));
    const huTexts = texts.flatMap((text, site) => (text ? [{ site, text }] : []));
    return { kind: 'blood', more: { ...this.exchange.record, suits, huTexts } } as const;
  }

  /** Names the penalties that a seat has paid because the wall was empty, for example because its hand wasn't ready. */
  private penaltiesOf(seat: Seat): string[] {
    const paidReports = this.reportedPayments.filter(({ scores }) => scores[seat]! < 0);
    const reasons = paidReports.flatMap(({ names }) => names);
    return [...new Set(reasons.filter(isCheckPayment))];
  }

  // ---- after a reconnect

  /** A seat's wins, as sent to a player who reconnects. */
  protected winsOf(seat: Seat): object {
    const { winners } = this.hand;
    return { isHu: Number(winners.includes(seat)), hushunxu: winners.indexOf(seat) + 1 };
  }

  /** Additional data for a player who reconnects. */
  protected extraProgress(_seat: Seat): object {
    return {};
  }

  protected override sendWholeTable(seat: Seat): void {
    super.sendWholeTable(seat);
    this.sendProgress(seat);
  }

  /** Sends the progress of the hand: who has chosen what, and who has won. */
  protected sendProgress(seat: Seat): void {
    this.sendTo(seat, xuezddMessages.Reconect_SELF, {
      ...this.exchange.stateFor(seat),
      playerData: SEATS.map((other) => ({
        luanHuan: this.exchangeRules.kind,
        kouPai: this.exchange.choiceOf(other),
        ...this.winsOf(other),
      })),
      ...this.extraProgress(seat),
    });
    if (this.suitQuestion) this.sendSuits([seat]);
  }
}

/**
 * Lists what a seat has won or lost, with a sum for each reason, such as "刮风+2". A single win of its own is left out,
 * because the patterns of the best one are shown anyway.
 */
function paymentTexts(seat: Seat, payments: readonly Payment[]): string[] {
  const pointsIn = ({ scores }: Payment) => scores[seat]!;
  const isOwnWin = (payment: Payment) => isWin(payment) && payment.to === seat;
  const sums = new Map<string, number>();

  const ownWins = payments.filter(isOwnWin);
  if (ownWins.length > 1) sums.set(`胡${ownWins.length}次`, sum(ownWins.map(pointsIn)));

  for (const payment of payments) {
    if (isOwnWin(payment)) continue;
    const reason = reasonOf(payment);
    sums.set(reason, (sums.get(reason) ?? 0) + pointsIn(payment));
  }

  return [...sums]
    .filter(([, points]) => points)
    .map(([reason, points]) => `${reason}${points > 0 ? '+' : ''}${points}`);
}

/** Says what a player has paid for, or what they were paid for if it wasn't a win. */
function reasonOf(payment: Payment): string {
  if (!isWin(payment)) return payment.names[0]!;
  return payment.names.includes('自摸') ? '被自摸' : '点炮';
}
