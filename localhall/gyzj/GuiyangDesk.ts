import { optionsOf } from '../../src/services/rooms/roomOptions.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { BLACK, CHICKEN, PLAIN } from '../../src/variants/gyzj/chickens.ts';
import { messages } from '../../src/variants/gyzj/messages.ts';
import type { Wins } from '../mahjong/Hand.ts';
import { outgoing } from '../mahjong/MahjongGame.ts';
import { RaisingDesk } from '../mahjong/RaisingDesk.ts';
import { winAndDiscarderTexts, winsMessage, winText } from '../mahjong/resultMessages.ts';
import { balanceOf, chickensOf, type Debt, debtsOf } from './debts.ts';
import type { GuiyangHand } from './GuiyangHand.ts';

/** How long the chickens (bonus tiles counted at the end of a hand) are shown at most, in seconds. */
const COUNT_TIME = 14;
/** The final count of the chickens (bonus tiles) sends scores in hundredths of a point. */
const POINT = 100;
/** Values of `isTing` (a seat's state) in the message with the final count of chickens (bonus tiles). */
const [NOT_READY, READY, WON] = [0, 1, 2];

export class GuiyangDesk extends RaisingDesk {
  declare hand: GuiyangHand;
  protected override readonly phases = {
    beforePlay: optionsOf(4133, this.desk.plan.rule).asksToRaise ? [this.chooseRaises, this.deal] : [this.deal],
    afterMove: [],
    afterPlay: [this.revealHands, this.countChickens],
  };
  protected override readonly maxRaise = 4;
  private wins: Wins = new Map();

  /** Announces only the winning hand: the scores aren't known until the chickens (bonus tiles) are counted. */
  protected override reportWin(): Wins {
    const { winner, kinds, times } = this.hand.outcome!;
    if (winner === null) return this.wins;

    this.wins = new Map([[winner, { names: [kinds[0]!.name], times, unit: '分' }]]);
    this.sendMessages([winsMessage(this.hand, this.wins)]);
    return this.wins;
  }

  /**
   * Sends nothing, because friends see their scores in the message that follows, the final count of chickens (bonus
   * tiles).
   */
  protected override sendScores(): void {}

  /** Saves nothing yet, because the scores aren't known until the chickens (bonus tiles) are counted. */
  protected override saveReplay(): void {}

  private countChickens(next: () => void): void {
    const { hand, seats } = this;
    const { winner, from } = hand.outcome!;

    const [turnedUpTile, extraChicken] = hand.turnChicken();
    const chickenValues = [...new Set([extraChicken ?? PLAIN, PLAIN, BLACK])];
    // A tile that always is a chicken becomes golden if it is also the extra one.
    const golden = [PLAIN, BLACK].find((value) => value === extraChicken);
    const chickens = seats.map((seat) => chickensOf(hand, seat, chickenValues, golden));
    const isReady = seats.map((seat) => seat === winner || hand.isReady(seat));
    const debts = debtsOf(hand, isReady, chickens);

    // Friends who reconnect while the chickens (bonus tiles) are counted are sent these scores as well.
    this.sentScores = seats.map((seat) => POINT * balanceOf(debts, seat));
    this.waitForAll(messages.CHICKEN_RESULT, COUNT_TIME, () => {
      this.settle(debts);
      next();
    });

    const turnedUpTiles = turnedUpTile ? [{ paiVal: turnedUpTile, paiflg: 0 }] : [];
    const chickenTiles = chickenValues.map((paiVal) => ({ paiVal, paiflg: CHICKEN }));
    const chickensBySeat = chickens.map((seatChickens, siteid) => ({
      siteid,
      jipaiData: seatChickens.map(({ value, count, flag }) => ({ paiVal: value, paiNum: count, paiflg: flag })),
    }));
    const result = outgoing(messages.CHICKEN_RESULT, {
      playerArr: seats.map((seat) => this.seatResult(seat, debts, isReady[seat]!)),
      jipaiArr: [...turnedUpTiles, ...chickenTiles],
      siteid: from ?? winner ?? 0,
      zSite: hand.banker,
      cSite: -1,
      otherData: chickensBySeat,
      isHu: Number(winner !== null),
    });

    // The settlement may open while a player who has reconnected still sees the count, so its texts are sent first.
    // They also say who wasn't ready, because these players get nothing for their chickens and kongs.
    const scoreArr = winAndDiscarderTexts(hand, this.wins).map((text, pSite) => {
      const unreadyText = text ? `${text} 未叫嘴` : ':未叫嘴';
      return { pSite, strContent: isReady[pSite] ? text : unreadyText };
    });
    const fen = seats.map((seat) => balanceOf(debts, seat));
    this.sendResult([outgoing(messages.PIAOFEN, { zhuangSite: hand.banker, scoreArr, fen }), result]);
  }

  /** Returns a seat's part of the message with the final count of chickens (bonus tiles). */
  private seatResult(seat: Seat, debts: readonly Debt[], isReady: boolean) {
    const readyState = isReady ? READY : NOT_READY;
    const score = this.sentScores[seat]!;
    return {
      pSite: seat,
      uid: this.desk.players[seat],
      strContent: winText(this.wins.get(seat)),
      isTing: seat === this.hand.outcome!.winner ? WON : readyState,
      jifen: this.desk.plan.areFriends ? this.desk.scoreOf(seat) + score : 0,
      changeFen: score,
      hufen: POINT * balanceOf(debts, seat, 'win'),
      gumai: POINT * balanceOf(debts, seat, 'raises'),
      jifenArr: [POINT * balanceOf(debts, seat, 'chickens')],
      douArr: [POINT * balanceOf(debts, seat, 'kongs')],
    };
  }

  private settle(debts: readonly Debt[]): void {
    const { seats } = this;
    // Each seat gets a single payment, which contains everything that the others owe it.
    const payments = seats.map((to) => ({ ...PAYMENT, to, scores: paymentsTo(to, debts, seats) }));
    const changes = this.transferCoins(payments);
    const patternNames = seats.map((seat) => this.wins.get(seat)?.names[0]);
    this.sendPayment(changes, { score_type: messages.CHICKEN_RESULT, extradata: patternNames.join() });
    super.saveReplay(this.scores(), this.wins);
  }
}

const PAYMENT = { code: messages.CHICKEN_RESULT, names: [], times: 1 };

/** Returns what each seat pays to the receiver, as negative scores. */
function paymentsTo(receiver: Seat, debts: readonly Debt[], seats: readonly Seat[]): number[] {
  const scores = seats.map(() => 0);
  for (const { from, to, points } of debts) if (to === receiver) scores[from]! -= points;
  return scores;
}
