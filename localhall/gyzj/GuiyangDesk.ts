import type { Seat } from '../../src/table/protocol/seats.ts';
import { BLACK, CHICKEN, PLAIN } from '../../src/variants/gyzj/chickens.ts';
import { messages } from '../../src/variants/gyzj/messages.ts';
import { RULE } from '../../src/variants/gyzj/rule.ts';
import { RaisingDesk } from '../mahjong/RaisingDesk.ts';
import { resultTextsMessage, winsMessage } from '../mahjong/resultMessages.ts';
import { chickensOf, type Debt, debtsOf, sumOf } from './debts.ts';
import type { GuiyangHand } from './GuiyangHand.ts';

/** How long the chickens are shown at most, in seconds. */
const COUNT_TIME = 14;
/** Scores are sent in hundredths of a point. */
const POINT = 100;
const [WON, READY] = [2, 1];

export class GuiyangDesk extends RaisingDesk {
  declare hand: GuiyangHand;
  private texts: string[] = [];

  protected override beforeDeal(): void {
    if (this.desk.plan.rule[RULE.asksToRaise]) super.beforeDeal();
    else this.deal();
  }

  /** Announces only the winning hand: the scores aren't known until the chickens are counted. */
  protected override reportWin(scores: number[]): string[] {
    const { winner, kinds, times } = this.hand.outcome!;
    this.texts = scores.map((_, seat) => (seat === winner ? `${kinds[0]!.name}:${times}分` : ''));
    if (winner !== null) this.sendMessages([winsMessage(this.hand, this.texts)]);
    return this.texts;
  }

  /** Sends nothing, because friends see the score of each part when the chickens are counted. */
  protected override sendScores(): void {}

  protected override onEndSeen(): void {
    const { hand, texts, seats } = this;
    const { plan } = this.desk;
    const { winner, from } = hand.outcome!;
    const [turned, chicken] = hand.turnChicken();
    const values = [...new Set([chicken ?? PLAIN, PLAIN, BLACK])];
    const isReady = seats.map((seat) => seat === winner || hand.isReady(seat));
    const chickens = seats.map((seat) => chickensOf(hand, seat, values));
    const debts = debtsOf(hand, isReady, chickens);
    // Players who reconnect during the count are sent these scores as well.
    this.sentScores = seats.map((seat) => POINT * sumOf(debts, seat));
    this.waitForAll(messages.CHICKEN_RESULT, COUNT_TIME, () => this.settle(debts));
    this.sendAll(messages.CHICKEN_RESULT, {
      playerArr: seats.map((pSite) => ({
        pSite,
        uid: this.desk.players[pSite],
        strContent: texts[pSite],
        isTing: pSite === winner ? WON : isReady[pSite] ? READY : 0,
        jifen: plan.areFriends ? this.desk.scoreOf(pSite) + this.sentScores[pSite]! : 0,
        changeFen: this.sentScores[pSite]!,
        hufen: POINT * sumOf(debts, pSite, 'win'),
        gumai: POINT * sumOf(debts, pSite, 'raises'),
        jifenArr: [POINT * sumOf(debts, pSite, 'chickens')],
        douArr: [POINT * sumOf(debts, pSite, 'kongs')],
      })),
      jipaiArr: [
        ...(turned ? [{ paiVal: turned, paiflg: 0 }] : []),
        ...values.map((paiVal) => ({ paiVal, paiflg: CHICKEN })),
      ],
      siteid: from ?? winner ?? 0,
      zSite: hand.banker,
      cSite: -1,
      otherData: chickens.map((seatChickens, siteid) => ({
        siteid,
        jipaiData: seatChickens.map(({ value, count, flag }) => ({ paiVal: value, paiNum: count, paiflg: flag })),
      })),
      isHu: Number(winner !== null),
    });
  }

  private settle(debts: readonly Debt[]): void {
    const { seats } = this;
    const [id, message] = resultTextsMessage(this.hand, this.texts);
    this.sendAll(id, { ...message, fen: seats.map((seat) => sumOf(debts, seat)) });
    const payments = seats.map((to) => ({ ...PAYMENT, to, scores: paidTo(debts, to, seats) }));
    const names = this.texts.map((text) => text.split(':')[0]);
    this.sendPayment(this.transferCoins(payments), { score_type: messages.CHICKEN_RESULT, extradata: names.join() });
    super.onEndSeen(this.scores());
  }
}

const PAYMENT = { code: messages.CHICKEN_RESULT, name: '', times: 1 };

const paidTo = (debts: readonly Debt[], to: Seat, seats: readonly Seat[]) =>
  seats.map((seat) =>
    seat === to
      ? 0
      : -debts.filter((debt) => debt.to === to && debt.from === seat).reduce((sum, { points }) => sum + points, 0),
  );
