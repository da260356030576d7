import { THINKING_TIMES } from '../../src/core/constants/thinkingTimes.ts';
import { shuffleArray } from '../../src/core/tools/random.ts';
import { sum } from '../../src/core/tools/sum.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { COPIED_FLAG, hasDeclared, wonTilesOf } from '../../src/table/board/Board.ts';
import { type WinKinds, winKindIds } from '../../src/table/flow/winKinds.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { bellGain } from '../../src/variants/zodiac/bellGain.ts';
import { CODE, FLIP_CODES } from '../../src/variants/zodiac/codes.ts';
import { animals, dbxl, requests } from '../../src/variants/zodiac/messages.ts';
import { recordFlip, recordStars, recordTreasures, type Treasures } from '../../src/variants/zodiac/recorded.ts';
import { completedMaps, starMultiplier } from '../../src/variants/zodiac/starMaps.ts';
import type { Desk } from '../Desk.ts';
import { SEATS, TIME_LIMITS } from '../mahjong/BloodDesk.ts';
import type { Payment } from '../mahjong/BloodHand.ts';
import { FlowDesk } from '../mahjong/FlowDesk.ts';
import type { Choice } from '../mahjong/Hand.ts';
import { thinkingTime } from '../mahjong/MahjongDesk.ts';
import type { MahjongGame } from '../mahjong/MahjongGame.ts';
import type { Wall } from '../mahjong/Wall.ts';
import { SharedQuestion } from '../SharedQuestion.ts';
import { bellsAt, ringBell } from './bells.ts';
import type { ZodiacHand, ZodiacRules } from './ZodiacHand.ts';

export interface ZodiacGame extends MahjongGame {
  zodiac: ZodiacRules;
  kinds: WinKinds;
  /**
   * Whether the client confirms automatically that it has shown a payment. Otherwise, the server asks for the
   * confirmation. `isFlip` means that the payment is for tiles that a winner has turned over.
   */
  confirmsPayment(isFlip: boolean): boolean;
  /** Whether players are told how many coins they would get for an offered win. */
  showsWinCoins?: boolean;
}

/**
 * Time limits in seconds: to choose one of the last tiles or a card that multiplies a win (`choice`), and to look at
 * the card (`seen`). Each new star, which raises a player's multiplier, needs additional time (`star`). Before bots
 * choose one of the last tiles, the clients need time to cover the tiles and to show who is choosing (`covering`).
 *
 * On a slow device, clients show the card for up to 5 seconds before they confirm it, and the confirmation takes some
 * time to arrive.
 */
const DURATIONS = {
  // The result has to arrive before the client closes the cards.
  choice: THINKING_TIMES.coveredCard + THINKING_TIMES.coveredCardResult - 1,
  seen: 8,
  star: 5,
  covering: 2,
};
/**
 * The numbers on the cards for a win in anger. Players who have paid a lot can win in anger, and then choose one of
 * these cards, which multiplies the win.
 */
const CARD_MULTIPLIERS = [2, 3, 5];
/** Maximum number of patterns announced for a won hand, the most valuable first. */
const MAX_ANNOUNCED = 4;

/**
 * Desk for a blood battle in which winners play on. Depending on the game, wins are multiplied by treasures (tiles laid
 * aside), stars (for zodiac tiles) and anger (which grows with payments).
 */
export class ZodiacDesk extends FlowDesk {
  declare hand: ZodiacHand;
  declare readonly game: ZodiacGame;
  protected override readonly phases = {
    beforePlay: [this.deal, this.showPowers],
    afterMove: [this.makePayments, this.waitForBrokePlayers, this.reportNextTurn],
    afterPlay: [this.revealHands],
  };
  protected override readonly nextTurnIds = [common.OPT_MO_PAI, animals.ENTER_JSSK];
  cards?: SharedQuestion<number>;
  /** The anger that the players have seen. A payment only changes it once its multiplier has been chosen. */
  reportedAnger: readonly number[] = [];
  /** The players to whom a kind of hand was already recommended. */
  private readonly advisedSeats = new Set<Seat>();
  /** The multipliers of all seats for their treasures (bonus tiles), as last recorded for the replay. */
  private recordedTreasures = '1,1,1,1';

  protected override createHand(banker: Seat, wall: Wall): ZodiacHand {
    const hand = super.createHand(banker, wall) as ZodiacHand;
    hand.zodiac = this.game.zodiac;
    return hand;
  }

  /** Shows who has golden bells, and how angry the players are. */
  private showPowers(next: () => void): void {
    this.sendBells();
    this.sendAnger();
    next();
  }

  // ---- questions

  private offeredCode(seat: Seat): number {
    return this.hand.openChoices.get(seat)?.[0]?.code ?? 0;
  }

  /**
   * Players who have won play automatically. They are only asked to turn over their tiles, and to choose one of the
   * last tiles in the wall.
   */
  protected override isAsked(seat: Seat): boolean {
    const code = this.offeredCode(seat);
    return super.isAsked(seat) || FLIP_CODES.includes(code) || code === CODE.FATE;
  }

  protected override get answerSeconds(): number {
    return this.offeredCode(this.hand.turn) === CODE.FATE ? DURATIONS.choice : super.answerSeconds;
  }

  protected override thinkingTimeOf(seat: Seat): number {
    const extraSeconds = this.offeredCode(seat) === CODE.FATE ? DURATIONS.covering : 0;
    return super.thinkingTimeOf(seat) + 1000 * extraSeconds;
  }

  /**
   * All players see the last tiles when somebody chooses one of them. They are only shown now, after earlier wins were
   * paid, because the hand goes on as soon as the player has chosen.
   */
  protected override askPlayer(seat: Seat, choices: readonly Choice[]): void {
    if (this.offeredCode(seat) === CODE.FATE) this.sendRedacted(dbxl.FATE_OFFER, this.fateOffer);
    super.askPlayer(seat, choices);
  }

  private get fateOffer() {
    const { turn, openChoices } = this.hand;
    return { pSite: turn, PaiVal: openChoices.get(turn)!.map(({ tiles }) => tiles[0]!) };
  }

  protected override sendOffer(seat: Seat): void {
    // The message about this choice has already been sent to all players.
    if (this.offeredCode(seat) === CODE.FATE) return;
    this.sendWinWorth(seat);
    super.sendOffer(seat);
  }

  /** Recommends a kind of hand after each discard, so that the player can look at it while the others play. */
  protected override handleAnswer(seat: Seat, code: number, tiles: readonly number[]): void {
    super.handleAnswer(seat, code, tiles);
    if (code === Opt_Enum_MJ.OPT_CHU_PAI) this.recommend(seat);
  }

  /** Recommends kinds of hands to aim for, with the player's current tiles and what the best kind is worth now. */
  private recommend(seat: Seat): void {
    const advice = this.hand.recommendedHand(seat);
    if (!advice) return;

    this.advisedSeats.add(seat);
    const kindIds = winKindIds(advice.names, this.game.kinds);
    const toSentTile = (paiVal: number) => ({ paiVal, paiflg: 0 });
    // Contains the fields for all zodiac games. One of them shows several kinds of hands, the others show one hand in
    // detail.
    const suggestion = {
      PaiXingIds: kindIds,
      paiXingId: kindIds[0],
      minBeiShu: advice.leastTimes,
      maxBeiShu: advice.mostTimes,
      anKeInfo: advice.triplets.map((value) => ({ anKePaiInfo: [value, value, value].map(toSentTile) })),
      shouPaiInfo: advice.rest.map(toSentTile),
    };
    this.sendTo(seat, animals.SUGGESTED_HAND, suggestion);
  }

  /** Reports what the offered win is worth: its multiplier and, in some games, the coins that the player would get. */
  private sendWinWorth(seat: Seat): void {
    const choices = this.hand.openChoices.get(seat) ?? [];
    const win = choices.find(({ code }) => code === Opt_Enum_MJ.OPT_HU || code === CODE.WIN_ON_FLIP);
    if (!win) return;

    const winningTile = win.tiles[0]!;
    const selfDrawn = this.hand.turn === seat;
    const heldValues = this.hand.board.seats[seat]!.hand.map(({ value }) => value);
    const circumstances = this.hand.circumstancesOf(seat, selfDrawn ? null : this.hand.turn);
    const { times } = this.hand.worthOf(seat, [...heldValues, winningTile], circumstances);
    this.sendTo(seat, animals.TILE_MULTIPLIER, { site: seat, paival: winningTile, beishu: times });

    // Outside coin rooms, players win points, so there is no number of coins to report.
    const isForCoins = !!this.desk.room;
    if (this.game.showsWinCoins && isForCoins) this.sendWinCoins(seat, times, selfDrawn);
  }

  /**
   * Reports how many coins the player would get for the offered win. All others pay for a self-drawn tile, but nobody
   * pays more than they have.
   */
  private sendWinCoins(seat: Seat, times: number, selfDrawn: boolean): void {
    const { hand, desk } = this;
    const others = SEATS.filter((other) => other !== seat && hand.isActive(other));
    const payers = selfDrawn ? others : [hand.turn];

    const price = times * desk.stake;
    const paidCoins = sum(payers.map((payer) => this.affordableCoins(payer, price)));
    desk.hall.push(desk.players[seat]!, Hall.winValueChanged, { score: desk.payoutOf(seat, paidCoins) });
  }

  override handleRequest(seat: Seat, id: number, bytes: Uint8Array): void {
    // The choice of one of the last tiles in the wall.
    const tileChoice = id === requests.FATE_CHOICE ? requests.readRequest(requests.FATE_CHOICE, bytes) : undefined;
    if (tileChoice) {
      if (this.questions.at(seat)) this.handleAnswer(seat, CODE.FATE, [tileChoice.PaiVal]);
      return;
    }

    // The choice of a card that multiplies a win in anger.
    const isCardChoice = id === requests.ANGER_CARD_CHOICE;
    const cardChoice = isCardChoice ? requests.readRequest(requests.ANGER_CARD_CHOICE, bytes) : undefined;
    if (cardChoice) {
      this.cards?.submit(seat, cardChoice.Index);
      return;
    }

    super.handleRequest(seat, id, bytes);
  }

  // ---- payments

  /** Clients always confirm payments, because the server asks them to if they don't do it automatically. */
  protected override waitForPayment(onDone: () => void): void {
    this.waitForAll(animals.SHOWN_REQUEST, TIME_LIMITS.scores, onDone);
  }

  /**
   * If a star was lit since the last payment, the clients show it first, so they need more time to confirm the payment.
   * Stars raise a player's multiplier.
   */
  override waitForAll(id: number, seconds: number, onDone: () => void): void {
    const isForPayment = id === animals.SHOWN_REQUEST;
    const extraSeconds = isForPayment && this.hand.hasNewStar ? DURATIONS.star : 0;
    super.waitForAll(id, seconds + extraSeconds, onDone);
    if (isForPayment) this.hand.hasNewStar = false;
  }

  protected override isCapped({ times }: Payment): boolean {
    return times >= this.game.zodiac.maxTimes;
  }

  protected override announcementIdsFor(patternNames: readonly string[]): number[] {
    return winKindIds(patternNames, this.game.kinds).slice(0, MAX_ANNOUNCED);
  }

  protected override payNext(payments: Payment[], next: () => void): void {
    const isFlipNext = payments[0]!.code === CODE.FLIP;
    if (!isFlipNext) {
      super.payNext(payments, next);
      return;
    }

    const flipCount = payments.filter(({ code }) => code === CODE.FLIP).length;
    this.payFlips(payments.splice(0, flipCount), next);
  }

  /** All tiles that a winner turns over at once (a flip) are paid for together, but reported one by one. */
  private payFlips(payments: readonly Payment[], next: () => void): void {
    const { players } = this.desk;
    const reports = payments.map((payment) => this.settle([payment]));
    const sums = players.map((_, seat) => sum(reports.map(({ scores }) => scores[seat]!)));

    // For each payment, what every player has won or lost, and for what.
    const players2 = reports.map(({ scores, reasons }) =>
      players.map((user_id, seat) => ({ user_id, real_score: scores[seat]!, name: reasons[seat]! })),
    );

    this.waitForAll(animals.SHOWN_REQUEST, TIME_LIMITS.scores, () => {
      this.sendAnger();
      next();
    });
    this.sendPayment(sums, { score_type: CODE.FLIP, extradata: '', players2 });
  }

  /**
   * Makes payments, for example for wins. If a player has won in anger (a bonus for those who have paid a lot), they
   * first choose a card that multiplies the payment.
   */
  protected override payAll(payments: readonly Payment[], next: () => void): void {
    const { angryWins } = this.hand;
    const angryWin = payments.find((payment) => angryWins.has(payment));
    if (angryWin) {
      angryWins.delete(angryWin);
      this.offerCards(angryWin, () => this.payAll(payments, next));
      return;
    }

    super.payAll(payments, next);
    this.sendAnger();
  }

  protected override sendPayment(
    changes: readonly number[],
    extraFields: Parameters<FlowDesk['sendPayment']>[1],
  ): void {
    const { players2: flippedTiles } = extraFields;
    // The tiles of a flip (turned over at once) count as separate payments, and each of them can use up a golden bell,
    // which turns a loss into a gain.
    if (flippedTiles?.length) {
      for (const players of flippedTiles) this.ringBells(players.map(({ real_score }) => real_score));
    } else {
      this.ringBells(changes);
    }

    super.sendPayment(changes, extraFields);
    // Outside coin rooms, clients don't confirm payments automatically, so the server has to ask.
    const isConfirmedAutomatically = this.desk.room > 0 && this.game.confirmsPayment(!!flippedTiles);
    if (!isConfirmedAutomatically) this.sendAll(animals.SHOWN_REQUEST, {});
  }

  /** Replays show all tiles anyway, so opened hands aren't recorded. */
  protected override replayStepsOf(id: number, message: any) {
    if (id === animals.REVEALED_HAND) return [];
    // In games without stars, this id belongs to another message.
    const areStars = id === animals.STARS && this.game.zodiac.hasStars;
    if (areStars) return super.replayStepsOf(id, recordStars(message));
    if (id === animals.TREASURE_MULTIPLIERS) return this.treasureSteps(message);
    return super.replayStepsOf(id, FLIP_CODES.includes(id) ? recordFlip(message) : message);
  }

  /** Only records multipliers that have changed, because each step takes time in the replay. */
  private treasureSteps(message: Treasures) {
    const recorded = recordTreasures(message);
    const multipliers = recorded.paiArr.map(({ paiVal }) => paiVal).join();
    if (multipliers === this.recordedTreasures) return [];
    this.recordedTreasures = multipliers;
    return super.replayStepsOf(animals.TREASURE_MULTIPLIERS, recorded);
  }

  // ---- golden bells

  private sendBells(to: readonly Seat[] = SEATS): void {
    const players = bellsAt(this.desk);
    if (!players.some(({ now_buff }) => now_buff)) return;
    for (const seat of to) this.desk.hall.push(this.desk.players[seat]!, Hall.goldenBellsChanged, { players });
  }

  /** Each golden bell (an item of the player) turns a loss into a gain of the same amount. */
  private ringBells(changes: readonly number[]): void {
    for (const [seat, change] of changes.entries()) {
      const isBellUsed = change < 0 && ringBell(this.desk, seat);
      if (!isBellUsed) continue;

      const gain = bellGain(seat, -change);
      this.addCoins(seat, gain.scores[seat]!);
      // Players who reconnect get all payments again.
      this.reportedPayments.push({ ...gain, names: [] });
    }
  }

  /** Reports the players' anger after a payment, unless it is still the same. */
  private sendAnger(): void {
    const { anger } = this.hand;
    if (anger.join() === this.reportedAnger.join()) return;

    this.reportedAnger = [...anger];
    if (this.game.zodiac.hasAnger) this.sendAll(animals.ANGER_VALUES, this.angerMessage);
  }

  private get angerMessage() {
    return { angerInfo: this.reportedAnger.map((angerVal) => ({ angerVal, enableGray: 0 })) };
  }

  private repeatAnger(seat: Seat): void {
    if (this.game.zodiac.hasAnger) this.sendTo(seat, animals.ANGER_VALUES, this.angerMessage);
  }

  /** Lets a player choose a card after a win in anger, and multiplies the payment by the number on it. */
  private offerCards(payment: Payment, onDone: () => void): void {
    const { to } = payment;
    const cardFactors = shuffleArray(CARD_MULTIPLIERS);
    const multiplyPayment = (cardIndex: number) => {
      const factor = cardFactors[cardIndex] ?? cardFactors[0]!;
      payment.scores = payment.scores.map((score) => score * factor);
      payment.times *= factor;
      payment.names = [...payment.names, `怒气×${factor}`];

      this.waitForAll(animals.ANGER_CARD, DURATIONS.seen, onDone);
      this.sendAll(animals.ANGER_CARD, { Site: to, Index: cardIndex, BeiVal: factor, BeiVals: cardFactors });
    };

    const isAutoPlayed = this.desk.isBot(to) || this.autoPlayStates[to];
    this.cards = new SharedQuestion<number>([to], {
      ask: () => this.askForCard(to),
      answerTime: () => (isAutoPlayed ? thinkingTime() : 1000 * DURATIONS.choice),
      defaultAnswer: () => 0,
      onAllAnswered: ([cardIndex]) => multiplyPayment(cardIndex!),
    });
  }

  private askForCard(seat: Seat): void {
    this.sendTo(seat, animals.ANGER_CARDS_OFFER, { pSite: seat, AngerBeiNum: CARD_MULTIPLIERS.length });
  }

  override stop(): void {
    super.stop();
    this.cards?.stop();
  }

  // ---- after a reconnect

  protected override sendProgress(seat: Seat): void {
    const { hand } = this;
    this.sendBells([seat]);
    this.sendTo(seat, animals.Reconect_SELF, {
      playerData: this.seats.map((other) => this.progressOf(other)),
      jsskstate: Number(hand.isLastPhase),
      jiban_Arr: hand.stars.map((stars) => ({ all_xingtu: completedMaps(stars).map((tuid) => ({ tuid })) })),
    });

    hand.sendTreasures(seat);
    this.repeatAnger(seat);
    // Before their first discard, players get no recommendation.
    if (this.advisedSeats.has(seat)) this.recommend(seat);
    this.repeatOpenChoices(seat);
  }

  /**
   * Sends open choices again to a player who reconnects: their own choice of a card, and the choice of one of the last
   * tiles, which everybody sees.
   */
  private repeatOpenChoices(seat: Seat): void {
    const { hand } = this;
    if (this.cards?.isOpen(seat)) {
      this.cards.restartTimerOnce(seat);
      this.askForCard(seat);
    }

    const isTileOffered = this.offeredCode(hand.turn) === CODE.FATE && !!this.questions.at(hand.turn);
    if (isTileOffered) this.sendTo(seat, dbxl.FATE_OFFER, this.fateOffer);
  }

  /**
   * What everybody knows about a seat: whether it has declared, its wins, its treasures (tiles that raise the
   * multiplier) and its stars.
   */
  private progressOf(seat: Seat) {
    const seatTiles = this.hand.board.seats[seat]!;
    const stars = this.hand.stars[seat]!;
    const treasures = seatTiles.rows.bao ?? [];
    return {
      mingpai: Number(hasDeclared(seatTiles)),
      huData: wonTilesOf(seatTiles).map(({ value, flag }) => ({
        paiValu: value,
        huFlag: Number(flag === COPIED_FLAG),
      })),
      baoData: treasures.map(({ value }) => ({ baoPai: value })),
      Xingbeishu: stars.length ? starMultiplier(stars.length) : 0,
      xzData: stars.map((XingVal) => ({ XingVal })),
    };
  }
}

export const zodiacDesk = (game: ZodiacGame) => (desk: Desk) => new ZodiacDesk(desk, game);
