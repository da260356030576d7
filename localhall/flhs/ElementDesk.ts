import { sum } from '../../src/core/tools/sum.ts';
import { ANY_THREE } from '../../src/table/blood/swapKinds.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { recordMessage } from '../../src/table/replay/sentMessages.ts';
import { CARD_KINDS, FIRE, MOUNTAIN, SUMMONED, USED_CARD_OFFSET } from '../../src/variants/flhs/cards.ts';
import { messages } from '../../src/variants/flhs/messages.ts';
import { flhsKinds } from '../../src/variants/flhs/winKinds.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { isWin, type Payment } from '../mahjong/BloodHand.ts';
import { announcementIds, FlowDesk } from '../mahjong/FlowDesk.ts';
import { randomBelow } from '../random.ts';
import type { ElementHand } from './ElementHand.ts';

declare module '../../src/core/state/rooms.ts' {
  interface RoomRuleRow {
    /** Which tiles players may exchange, as an index in `SWAP_KINDS`. */
    exchange?: number;
  }
}

/**
 * The longest time for which the first element cards (cards that help a player draw, win more or pay less) are shown,
 * in seconds.
 */
const DEAL_TIME = 6;
/**
 * A fire card raises what the losers pay its owner by this share. A mountain card reduces what its owner pays by this
 * share.
 */
const CHANGE_SHARE = 0.2;
/** On average, bots summon their free element card after this many of their turns. */
const TURNS_BEFORE_SUMMON = 4;

/** The desk of a mahjong game with element cards, in which all players play on after a win. */
export class ElementDesk extends FlowDesk {
  declare hand: ElementHand;
  protected override readonly phases = {
    beforePlay: [this.deal, this.dealCards, this.exchangeTiles, this.giveUpSuits],
    afterMove: [this.makePayments, this.waitForBrokePlayers, this.reportNextTurn, this.summonForBot],
    afterPlay: [this.revealHands],
  };
  override readonly exchangeRules = { kind: coinRoomRow(this.desk.room)?.exchange ?? ANY_THREE };
  /** The card that changed each seat's last payment; 0 for none. */
  private usedCards: number[] = [];

  /** Deals the first element cards. */
  private dealCards(next: () => void): void {
    this.waitForAll(messages.CARDS_RECEIVED, DEAL_TIME, next);
    this.hand.dealCards();
  }

  /** Bots summon their free element card, too. They don't in an arranged hand, where it could change who pays what. */
  private summonForBot(next: () => void): void {
    const { hand, desk } = this;
    const { turn } = hand;
    const maySummon = this.canSummon && desk.isBot(turn) && !hand.isArranged;
    const hasFreeCard = hand.freeSummonsLeft(turn) > 0 && hand.hasRoomForCard(turn);
    if (maySummon && hasFreeCard && !randomBelow(TURNS_BEFORE_SUMMON)) hand.summon(turn);
    next();
  }

  /**
   * Reports a summoned card at once, because the player is waiting for it. After a payment, the message would still
   * contain the cards that the payment has used up.
   */
  protected override sendRedacted(id: MessageId, message: any, to?: Seat): void {
    const isSummonedCard = id === messages.CARDS_RECEIVED && message.elementCardType === SUMMONED;
    if (isSummonedCard && to !== undefined) this.sendTo(to, id, message);
    else super.sendRedacted(id, message, to);
  }

  protected override announcementIdsFor(patternNames: readonly string[]): number[] {
    return announcementIds(patternNames, flhsKinds);
  }

  /** Fire cards raise what players without a mountain card pay, and a mountain card reduces its owner's payment. */
  protected override transferCoins(payments: readonly Payment[]): number[] {
    const wins = payments.filter(isWin);

    // Each player uses at most one card, which depends on whether they win or lose in total.
    this.usedCards = this.seats.map((seat) => {
      const total = sum(wins.map(({ scores }) => scores[seat]!));
      return this.hand.cardFor(seat, total);
    });
    for (const [seat, card] of this.usedCards.entries()) {
      if (!card) continue;
      this.hand.cards[seat]![card]!--;
      this.recordUsedCard(seat, card);
    }

    const changedPayments = payments.map((payment) => (isWin(payment) ? this.applyCards(payment) : payment));
    return super.transferCoins(changedPayments);
  }

  /** Lets replays show this card like one that improves a draw. They don't show how many cards are left. */
  private recordUsedCard(site: Seat, card: number): void {
    const playerArr = CARD_KINDS.map((kind) => ({ changeTimes: Number(kind === card), finalTimes: 0 }));
    this.record.add([recordMessage(messages, messages.CARDS_USED, { site, playerArr })]);
  }

  /** Returns the payment for a win after the element cards used by winner and losers have changed it. */
  private applyCards({ scores, to, ...payment }: Payment): Payment {
    const fireFactor = this.usedCards[to] === FIRE ? 1 + CHANGE_SHARE : 1;
    const factorOf = (payer: Seat) => (this.usedCards[payer] === MOUNTAIN ? 1 - CHANGE_SHARE : fireFactor);
    const changedScores = scores.map((score, seat) => (score < 0 ? score * factorOf(seat) : 0));
    changedScores[to] = -sum(changedScores);
    return { ...payment, to, scores: changedScores };
  }

  /**
   * Adds which element cards have changed the payment, because its amount doesn't match the multiplier then. The winner
   * and all who pay see the same text, so it says if only some of them have used a mountain card.
   */
  protected override describePayment(payment: Payment): string {
    const description = super.describePayment(payment);
    if (!isWin(payment)) return description;

    const { to, scores } = payment;
    const payers = this.seats.filter((seat) => scores[seat]! < 0);
    const mountainCount = payers.filter((seat) => this.usedCards[seat] === MOUNTAIN).length;

    const cardNames: string[] = [];
    if (this.usedCards[to] === FIRE) cardNames.push('火');
    if (mountainCount > 0) cardNames.push(mountainCount === payers.length ? '山' : `${mountainCount}家有山`);
    return [description, ...cardNames].join(' ');
  }

  protected override paymentFields(seat: Seat): object {
    return { is_pofeng: this.usedCards[seat] ? USED_CARD_OFFSET + this.usedCards[seat] : 0 };
  }

  protected override extraProgress(seat: Seat): object {
    const free_getSkillCount = this.hand.freeSummonsLeft(seat);
    return { playerArr: this.hand.cards.map((finalTimes) => ({ finalTimes })), free_getSkillCount };
  }

  /**
   * As soon as the first element cards are dealt, even during the tile exchange, players can summon more of them (get
   * one free, then buy them).
   */
  get canSummon(): boolean {
    return this.hand.areCardsDealt && !this.hand.outcome;
  }
}
