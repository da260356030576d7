import { battleRoom } from '../../src/battleroom/model/BattleRoomConfig.ts';
import type { ReceivedMessage } from '../../src/battleroom/net/frames.ts';
import { battleServer } from '../../src/battleroom/net/schema.ts';
import { battle } from '../../src/battleroom/table/messages.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { SEATS } from '../mahjong/BloodDesk.ts';
import { thinkingTime } from '../mahjong/MahjongDesk.ts';
import { seconds } from '../Players.ts';
import { SharedQuestion } from '../SharedQuestion.ts';
import { BattleDesk } from './BattleDesk.ts';
import { CHOICE_SECONDS } from './battleMessages.ts';
import { type CardPhase, factorOf, hasCards, NO_CARD, REDOUBLE, UPPER_LIMIT, useCard } from './cardPhases.ts';
import { setGiftBase } from './offers.ts';

/** Additional time for each answer, in seconds, because clients only know the deadline in whole seconds. */
const GRACE_SECONDS = 1;
/** How long the hand waits for a player without coins to buy some, and the same for a bot, in seconds. */
const [PURCHASE_SECONDS, BOT_PURCHASE_SECONDS] = [55, 3];
/** The chance that a bot buys coins. The others give up, as some players do. */
const BOT_BUYS_CHANCE = 0.6;
/**
 * The odds that a bot uses a card when players can choose one: one in this many. Bots always use the weakest card, and
 * none in a player's first hand.
 */
const BOLD_ODDS = 4;

/** The coins of the players at a desk. */
export interface Purses {
  /** Called when a bot buys coins. */
  refill(seat: Seat): void;
  /** Called when a player leaves, with what the hand has won or cost them so far. */
  leave(seat: Seat, sum: number): void;
}

/** A question which card of one kind each player uses on the hand. */
interface CardQuestion {
  phase: CardPhase;
  /** When the time for choosing a card is over, in seconds. */
  deadline: number;
  answers: SharedQuestion;
}

/** A battle in a room: players can use cards on the hand, and those who run out of coins may buy some to stay in it. */
export class RoomDesk extends BattleDesk {
  protected override readonly phases = {
    beforePlay: [this.deal, this.exchangeTiles, this.giveUpSuits, this.showSuits, this.useCards],
    afterMove: [this.makePayments, this.waitForPurchases, this.playCrazyHours],
    afterPlay: [this.revealHands, this.showBalances],
  };
  purses: Purses | null = null;
  /** The current question for cards, until everybody has seen what the others have chosen. */
  private cardQuestion: CardQuestion | null = null;
  /**
   * The card that each player has chosen in each card phase. The field names are those of the message that restores a
   * table after a reconnect.
   */
  private readonly playedCards = SEATS.map(() => ({ redouble: 0, upperlimit: 0 }));
  /** Asks players without coins whether they buy some (true) or give up the hand (false). */
  private purchases?: SharedQuestion<boolean>;
  /** When the hand stops waiting for players without coins, in seconds. */
  private purchaseDeadline = 0;

  private get room() {
    return battleRoom(this.deskContext.room)!;
  }

  override stop(): void {
    super.stop();
    this.cardQuestion?.answers.stop();
    this.purchases?.stop();
    this.purchases = undefined;
  }

  // ---- cards

  /** Gives everybody time to see the suits. Sets the room's payout cap, which players can then raise with a card. */
  private showSuits(next: () => void): void {
    this.hand.multiplierCaps.fill(this.room.cap || Number.POSITIVE_INFINITY);
    this.waitForAll(battle.GIVEN_UP_SUITS, 0, next);
  }

  /** Lets players use cards, one kind after the other. */
  private useCards(next: () => void): void {
    this.askForCards(REDOUBLE, () => this.askForCards(UPPER_LIMIT, next));
  }

  /** Asks all players for a card of this kind if anybody has one, and waits until they have seen everybody's choice. */
  private askForCards(phase: CardPhase, next: () => void): void {
    const hasAnyoneCards = this.desk.people.some((player) => hasCards(player, phase));
    if (!hasAnyoneCards) {
      next();
      return;
    }

    const deadline = seconds() + CHOICE_SECONDS;
    this.broadcastMessage(battleServer.S2c_Notice_newRound, { stype: phase.stype, time: deadline });

    const endQuestion = () => {
      this.cardQuestion = null;
      next();
    };
    const answers = new SharedQuestion(SEATS, {
      answerTime: (seat) => (this.playsFor(seat) ? thinkingTime() : 1000 * (CHOICE_SECONDS + GRACE_SECONDS)),
      defaultAnswer: (seat) => this.defaultCardOf(seat, phase),
      onAnswer: (seat, code) => this.playCard(phase, seat, code),
      onAllAnswered: () => this.waitForAll(battle.CARD_CHOSEN, 0, endQuestion),
    });
    this.cardQuestion = { phase, deadline, answers };
  }

  /** Chooses for a player who hasn't answered. Some bots use their weakest card, all others none. */
  private defaultCardOf(seat: Seat, phase: CardPhase): number {
    const isBold = !this.isFirstHand && this.desk.isBot(seat) && Math.random() * BOLD_ODDS < 1;
    const weakestCard = phase.levels.lastIndexOf(1);
    return isBold ? weakestCard : NO_CARD;
  }

  /** Applies the card that a player has chosen. It multiplies either their stake or their payout cap. */
  private playCard(phase: CardPhase, seat: Seat, code: number): void {
    const { hand, playedCards } = this;
    const factor = factorOf(phase, code);
    if (phase === REDOUBLE) hand.raises[seat]! *= factor;
    else hand.multiplierCaps[seat]! *= factor;

    playedCards[seat]![phase.restored] = code;
    const [name, reply] = phase.replyTo({ result: true, pid: this.ids[seat]! }, code);
    this.broadcastMessage(name, reply);
  }

  /** Handles a player's choice of a card. Ignores it if the time for this kind of card is over. */
  private handleCard(seat: Seat, phase: CardPhase, code: number): void {
    const { cardQuestion } = this;
    if (cardQuestion?.phase !== phase || !cardQuestion.answers.isOpen(seat)) return;

    const { hall, players } = this.desk;
    const player = hall.players.find(players[seat]!)!;
    if (useCard(hall, player, phase, code)) {
      cardQuestion.answers.submit(seat, code);
      return;
    }

    const [name, reply] = phase.replyTo({ result: false, pid: this.ids[seat]! });
    this.write(seat, name, reply);
  }

  /** If auto-play begins while the player is asked for a card, it also answers this question. */
  protected override setAutoPlay(seat: Seat, on: boolean): void {
    super.setAutoPlay(seat, on);
    const answers = this.cardQuestion?.answers;
    if (answers?.isOpen(seat)) answers.startTimer(seat);
  }

  // ---- players without coins

  /** The players without coins who still have to decide whether to buy some. */
  private get undecidedSeats(): Seat[] {
    return SEATS.filter((seat) => this.purchases?.isOpen(seat));
  }

  /** Waits until every player without coins has bought some or given up. */
  private waitForPurchases(next: () => void): void {
    // A player who has reconnected may have moved while a payment was shown, so that the hand already waits.
    if (this.undecidedSeats.length) return;

    const { desk, hand } = this;
    const brokeSeats = SEATS.filter((seat) => !hand.seatsOut.has(seat) && this.coinsOf(seat) <= 0);
    if (!brokeSeats.length || hand.isCrazy || hand.outcome) {
      next();
      return;
    }

    const buyingBots = brokeSeats.filter((seat) => desk.isBot(seat) && Math.random() < BOT_BUYS_CHANCE);
    this.purchaseDeadline = seconds() + PURCHASE_SECONDS;
    this.purchases = new SharedQuestion<boolean>(brokeSeats, {
      answerTime: (seat) => 1000 * (desk.isBot(seat) ? BOT_PURCHASE_SECONDS : PURCHASE_SECONDS + GRACE_SECONDS),
      defaultAnswer: (seat) => buyingBots.includes(seat),
      onAnswer: (seat, hasPaid) => this.handleDecision(seat, hasPaid),
      // Without a player who has given up, another claim may count, so there may be more to pay.
      onAllAnswered: () => this.makePayments(() => this.waitForPurchases(next)),
    });
    this.announceRuin(brokeSeats);
  }

  /**
   * Does nothing while players decide whether to buy coins. A player who reconnects in the meantime can already move, but
   * the hand only goes on after the decisions.
   */
  protected override continueHand(): void {
    if (!this.undecidedSeats.length) super.continueHand();
  }

  /**
   * Announces which players have run out of coins. These players are offered gift packs, whose size depends on how many
   * coins they have lost in this hand.
   */
  private announceRuin(seats: readonly Seat[]): void {
    const { hall, players } = this.desk;
    for (const seat of seats) {
      const player = hall.players.find(players[seat]!);
      if (!player) continue;
      const lostCoins = -this.runningScores()[seat]!;
      setGiftBase(player, lostCoins, this.room.need_min);
    }

    this.broadcastMessage(battleServer.S2c_Need_recharge, this.rechargeMessage(seats));
  }

  private rechargeMessage(seats: readonly Seat[]) {
    return { pids: seats.map((seat) => this.ids[seat]!), time: this.purchaseDeadline };
  }

  /** Called when a player without coins has bought some, or has given up. */
  private handleDecision(seat: Seat, hasPaid: boolean): void {
    const p_id = this.ids[seat];
    if (!hasPaid) {
      this.setAutoPlay(seat, false);
      this.hand.giveUp(seat);
      this.broadcastMessage(battleServer.S2c_Gamer_end_game, { p_id });
      return;
    }

    // Bots get their coins here. Players have already received theirs.
    if (this.desk.isBot(seat)) {
      this.purses?.refill(seat);
      this.broadcastBalances();
    }
    this.broadcastMessage(battleServer.S2c_Gamer_charge_complete, { p_id });
  }

  /** Called when a player has received coins. */
  handleRecharge(uid: number): void {
    const seat = this.desk.players.indexOf(uid);
    this.broadcastBalances();
    if (this.coinsOf(seat) > 0) this.purchases?.submit(seat, true);
  }

  /** Called when a player leaves the desk. If they haven't given up the hand, the server plays on for them. */
  handleDeparture(uid: number): void {
    const { desk } = this;
    const seat = desk.players.indexOf(uid);
    this.purses?.leave(seat, this.runningScores()[seat]!);
    desk.departedUids.add(uid);
    this.broadcastMessage(battleServer.S2c_Player_leave, { id: this.ids[seat] });
    if (desk.people.every(({ user_id }) => desk.departedUids.has(user_id))) desk.stop();
  }

  // ---- messages from the players

  override handleBattleMessage(seat: Seat, received: ReceivedMessage): void {
    const { name, message } = received;
    if (name === battleServer.C2s_Redouble) this.handleCard(seat, REDOUBLE, message.rType);
    else if (name === battleServer.C2s_UpperLimit) this.handleCard(seat, UPPER_LIMIT, message.uType);
    else if (name === battleServer.C2s_Game_end) this.purchases?.submit(seat, false);
    else super.handleBattleMessage(seat, received);
  }

  override wholeTableFor(viewer: Seat) {
    const whole = super.wholeTableFor(viewer);
    const player_info = whole.player_info.map((player, seat) => ({
      ...player,
      ...this.playedCards[seat],
      giveup: this.hand.seatsOut.has(seat),
      leave: this.desk.departedUids.has(this.desk.players[seat]!),
    }));

    if (this.cardQuestion) {
      const { phase, deadline } = this.cardQuestion;
      return { ...whole, player_info, room_state: phase.stype, time: deadline };
    }

    // Nobody's countdown runs while players without coins decide whether to buy some.
    return { ...whole, player_info, time: this.undecidedSeats.length ? 0 : whole.time };
  }

  protected override sendWholeTable(viewer: Seat): void {
    super.sendWholeTable(viewer);
    const { undecidedSeats } = this;
    if (!undecidedSeats.length) return;
    this.write(viewer, battleServer.S2c_Need_recharge, this.rechargeMessage(undecidedSeats));
  }
}
