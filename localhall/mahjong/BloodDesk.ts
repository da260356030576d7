import { sum } from '../../src/core/tools/sum.ts';
import { optionsOf, type RoomOptions } from '../../src/services/rooms/roomOptions.ts';
import { exchangeTiles } from '../../src/table/blood/exchange.ts';
import { bloodMessages, SuitProgress } from '../../src/table/blood/messages.ts';
import { ANY_THREE, canExchange } from '../../src/table/blood/swapKinds.ts';
import { receiverOf } from '../../src/table/blood/swapRoutes.ts';
import { handOf, suitsByLength, tilesWith } from '../../src/table/board/Board.ts';
import { parsePaymentItems } from '../../src/table/flow/flow.ts';
import { requests } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { missingToWin } from '../../src/table/rules/hand.ts';
import { isCheckPayment } from '../../src/table/screens/winSigns.ts';
import { messages as xuezddMessages } from '../../src/variants/xuezdd/messages.ts';
import { randomBelow } from '../random.ts';
import { type BloodHand, isWin, type Payment, tilesToGive } from './BloodHand.ts';
import { COIN_ROOMS, withCombinedNames } from './bloodRules.ts';
import { outgoing } from './MahjongGame.ts';
import { OutOfCoins } from './OutOfCoins.ts';
import { PAYMENT_LIMITS as PAID, PayingDesk } from './PayingDesk.ts';
import type { Wall } from './Wall.ts';

/** How long to wait for animations and payments, in seconds. */
export const TIME_LIMITS = { exchange: 12, effects: 15, ...PAID };
export const SEATS: readonly Seat[] = [0, 1, 2, 3];

/** Values of `changeProcess`: the players are choosing tiles, or the exchange is over. */
const [EXCHANGE_OPEN, EXCHANGE_DONE] = [1, 4];
/** A player's answer before the first discard: to give away three tiles, or to keep their hand. */
const [GIVES, KEEPS] = [1, 2];
const choiceOf = (givenTiles: readonly number[]) => (givenTiles.length ? GIVES : KEEPS);

/**
 * In some games, players can keep all their tiles instead of exchanging three. Bots do so if their hand is at most this
 * many tiles away from a win.
 */
const GOOD_HAND_DISTANCE = 2;

type Phase = 'exchange' | 'suits' | 'play';

/**
 * Desk for a blood battle: players exchange tiles unless the room's options exclude it, each gives up a suit, and
 * payments are made during the hand.
 */
export class BloodDesk extends PayingDesk {
  declare hand: BloodHand;
  protected phase: Phase = 'exchange';
  /** Which tiles a player may choose for the exchange, as an index in `SWAP_KINDS`. */
  protected readonly swapKind: number = ANY_THREE;
  /** The tiles that each seat gives away. The list is empty if the seat keeps its hand. */
  protected readonly givenTiles = new Map<Seat, number[]>();
  private die = 0;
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

  // ---- before the first discard

  protected override afterDeal(): void {
    if (!this.hand.roomOptions.exchanges) {
      this.phase = 'suits';
      this.askForSuits();
      return;
    }

    this.askTogether<number[]>(SEATS, {
      ask: (seat) => this.askForTiles(seat),
      defaultAnswer: (seat) => this.defaultTilesOf(seat),
      onAnswer: (seat, values) => {
        this.givenTiles.set(seat, values);
        this.sendAll(bloodMessages.HUAN_SAN_Z_REPLY, { pSite: seat, isHuan: choiceOf(values) });
      },
      onAllAnswered: () => this.exchange(),
    });
  }

  /** Chooses the tiles to give away for a player who hasn't chosen any. Bots keep a good hand if the rules allow it. */
  protected defaultTilesOf(seat: Seat): number[] {
    const values = this.hand.valuesOf(seat);
    const canKeepHand = canExchange(this.swapKind, []);
    if (canKeepHand && this.desk.isBot(seat)) {
      const isGood = missingToWin(values, this.hand.winRules) <= GOOD_HAND_DISTANCE;
      if (isGood) return [];
    }

    return tilesToGive(values);
  }

  /** Called once all choices have been made, or if there are none to make. */
  protected startPlay(): void {
    this.phase = 'play';
    this.begin();
  }

  private askForTiles(seat: Seat): void {
    const paiArr = tilesToGive(this.hand.valuesOf(seat)).map((paiVal) => ({ paiVal }));
    this.sendTo(seat, bloodMessages.HUAN_SAN_Z, {
      changeProcess: EXCHANGE_OPEN,
      luanHuanType: SEATS.map(() => this.swapKind),
      paiArr,
    });
  }

  protected submitTiles(seat: Seat, values: number[]): void {
    const isHeld = tilesWith(handOf(this.hand.board.seats[seat]!), values).length === values.length;
    if (this.phase === 'exchange' && isHeld && canExchange(this.swapKind, values))
      this.sharedQuestion?.submit(seat, values);
  }

  /** Rolls the die that determines who gets whose tiles. */
  protected rollExchange(): number {
    return 1 + randomBelow(6);
  }

  /** Passes the chosen tiles on to other players, and shows each player what they gave and got. */
  private exchange(): void {
    const saiZi = this.rollExchange();
    this.die = saiZi;

    const givers = SEATS.filter((seat) => this.givenTiles.get(seat)!.length);
    const out = SEATS.map((seat) => this.givenTiles.get(seat)!);
    exchangeTiles(this.hand.board, { siteArr: givers, saiZi, out });

    for (const seat of SEATS) this.showExchange(seat, givers);

    this.phase = 'suits';
    this.waitForAll(bloodMessages.HUAN_SAN_Z_ANI, TIME_LIMITS.exchange, () => this.askForSuits());
  }

  /** Shows a player which tiles they gave and got. `givers` are the players who took part in the exchange. */
  private showExchange(seat: Seat, givers: Seat[]): void {
    const [chuPai1, chuPai2, chuPai3] = this.givenTiles.get(seat)!;

    // Players who keep their hand don't get tiles from anybody.
    const giver = givers.find((other) => receiverOf(other, this.die, givers) === seat);
    const [ruPai1, ruPai2, ruPai3] = giver === undefined ? [] : this.givenTiles.get(giver)!;

    const exchangedTiles = { ruPai1, ruPai2, ruPai3, chuPai1, chuPai2, chuPai3 };
    this.sendTo(seat, bloodMessages.HUAN_SAN_Z_ANI, {
      changeProcess: EXCHANGE_DONE,
      siteArr: givers,
      saiZi: this.die,
      ...exchangedTiles,
    });
  }

  private askForSuits(): void {
    const { seats } = this.hand.board;
    this.sendSuits(SuitProgress.ask);
    this.askTogether(SEATS, {
      ask: () => {},
      defaultAnswer: (seat) => suitsByLength(this.hand.valuesOf(seat))[0]!,
      onAnswer: (seat, suit) => {
        seats[seat]!.givenUpSuit = suit;
        const haveAllChosen = seats.every(({ givenUpSuit }) => givenUpSuit > 0);
        this.sendSuits(haveAllChosen ? SuitProgress.allChosen : SuitProgress.chosen);
      },
      onAllAnswered: () => this.startPlay(),
    });
  }

  private sendSuits(dqProcess: number, viewers: readonly Seat[] = SEATS): void {
    const { board, banker } = this.hand;
    const haveAllChosen = dqProcess === SuitProgress.allChosen;
    for (const viewer of viewers) {
      const dqArr = board.seats.map(({ givenUpSuit }, seat) => {
        // Until all players have chosen, each of them only sees their own suit.
        const isVisible = haveAllChosen || seat === viewer;
        return {
          dqFlag: Number(givenUpSuit > 0),
          dqValue: isVisible ? givenUpSuit : 0,
          lastPai: Number(seat === banker),
        };
      });
      this.sendTo(viewer, bloodMessages.GIVEN_UP_SUITS, { dqProcess, dqArr });
    }
  }

  protected submitSuit(seat: Seat, suit: number): void {
    if (this.phase === 'suits' && suit >= 1 && suit <= 3) this.sharedQuestion?.submit(seat, suit);
  }

  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    if (id === requests.HUAN_SAN_Z) {
      const exchange = requests.readRequest(requests.HUAN_SAN_Z, bytes);
      if (!exchange?.isHuan) return;
      const { isHuan: choice, chuPai1, chuPai2, chuPai3 } = exchange;
      this.submitTiles(seat, choice === KEEPS ? [] : [chuPai1, chuPai2, chuPai3]);
      return;
    }

    if (id === requests.GIVEN_UP_SUIT) {
      const choice = requests.readRequest(requests.GIVEN_UP_SUIT, bytes);
      this.submitSuit(seat, choice?.dqValue ?? 0);
      return;
    }

    super.handleRequest(seat, id, bytes);
  }

  override stop(): void {
    super.stop();
    this.outOfCoins.stop();
  }

  // ---- coins

  protected override askAll(): void {
    const { payments, outcome } = this.hand;
    if (payments.length || outcome || !this.outOfCoins.hasBrokePlayers) super.askAll();
    else this.outOfCoins.wait(() => this.askAll());
  }

  protected override registerBrokePlayers(): Seat[] {
    const { game, desk, hand } = this;
    const canBeEliminated = game.eliminatesBrokePlayers && desk.room > 0 && !hand.outcome;
    if (!canBeEliminated) return [];
    return SEATS.filter((seat) => hand.isActive(seat) && this.outOfCoins.register(seat));
  }

  protected override pay(payment: Payment): void {
    this.madePayments.push(payment);
    const names = withCombinedNames(payment.name.split(' ')).join(' ');
    // For a plain hand, 自摸 says more than 平胡: it tells the other players why they all pay.
    super.pay({ ...payment, name: names.replace('平胡 自摸', '自摸') });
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

  protected override afterPayment(next: () => void): void {
    this.waitForAll(bloodMessages.SHOWN_REQUEST, TIME_LIMITS.scores, next);
    this.sendAll(bloodMessages.SHOWN_REQUEST, {});
  }

  protected override reportWin(): string[] {
    const { winTexts } = this.hand;
    const playArr = winTexts.map((huName, site) => ({ site, turn: this.hand.winners.indexOf(site) + 1, huName }));
    this.sendResult([outgoing(xuezddMessages.HAND_NAMES, { playArr })]);
    return winTexts;
  }

  protected override replayData() {
    const given = SEATS.map((playerSite) => {
      const [chuPai1, chuPai2, chuPai3] = this.givenTiles.get(playerSite) ?? [];
      return { playerSite, chuPai1, chuPai2, chuPai3 };
    });
    const suits = this.hand.board.seats.map(({ givenUpSuit }) => givenUpSuit);
    const texts = this.hand.winTexts.map((text, seat) =>
      text ? announcedText(text) : this.penaltiesOf(seat).join(' '),
    );
    const huTexts = texts.flatMap((text, site) => (text ? [{ site, text }] : []));
    return { kind: 'blood', more: { huanszTouzi: this.die, given, suits, huTexts } } as const;
  }

  /** Names the penalties that a seat has paid because the wall was empty, for example because its hand wasn't ready. */
  private penaltiesOf(seat: Seat): string[] {
    const paidReports = this.reportedPayments.filter(({ scores }) => scores[seat]! < 0);
    const names = paidReports.flatMap(({ extradata }) => parsePaymentItems(extradata).map(({ detail }) => detail));
    return [...new Set(names.filter(isCheckPayment))];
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
    const isExchanging = this.phase === 'exchange';
    const playerData = SEATS.map((other) => {
      const givenTiles = this.givenTiles.get(other);
      return { luanHuan: this.swapKind, kouPai: givenTiles ? choiceOf(givenTiles) : 0, ...this.winsOf(other) };
    });

    this.sendTo(seat, xuezddMessages.Reconect_SELF, {
      changeProcess: isExchanging ? EXCHANGE_OPEN : EXCHANGE_DONE,
      playerData,
      ...this.exchangeChoiceOf(seat),
      ...this.extraProgress(seat),
    });

    // Players aren't asked for a suit until the exchange has been shown.
    const isQuestionOpen = !!this.sharedQuestion?.askedAt;
    const hasAnybodyChosenSuit = this.hand.board.seats.some(({ givenUpSuit }) => givenUpSuit);
    const areSuitsRequested = !isExchanging && (isQuestionOpen || hasAnybodyChosenSuit);
    if (!areSuitsRequested) return;

    // With `ask`, the client ignores the suit that the player has already chosen.
    const choiceProgress = hasAnybodyChosenSuit ? SuitProgress.chosen : SuitProgress.ask;
    this.sendSuits(this.phase === 'play' ? SuitProgress.allChosen : choiceProgress, [seat]);
  }

  /** The tiles that a player gives away in the exchange, or a recommendation if they still have to choose. */
  private exchangeChoiceOf(seat: Seat) {
    const [chuPai1, chuPai2, chuPai3] = this.givenTiles.get(seat) ?? [];
    const mustChoose = this.phase === 'exchange' && this.sharedQuestion?.isOpen(seat);
    const recommendedTiles = mustChoose ? tilesToGive(this.hand.valuesOf(seat)) : [];
    const [tuijianPai1, tuijianPai2, tuijianPai3] = recommendedTiles;
    return { chuPai1, chuPai2, chuPai3, tuijianPai1, tuijianPai2, tuijianPai3 };
  }
}

/** Names the patterns in a text such as "清一色 对对胡:8倍" as they were announced during the hand. */
function announcedText(winText: string): string {
  const [names = '', multiplier] = winText.split(':');
  return `${withCombinedNames(names.split(' ')).join(' ')}:${multiplier}`;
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
  if (!isWin(payment)) return payment.name;
  return payment.name.includes('自摸') ? '被自摸' : '点炮';
}
