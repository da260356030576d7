import { ddzMsg } from '../../src/cards/messages/ddzMsg.ts';
import { requests } from '../../src/cards/messages/requests.ts';
import { doudizhu } from '../../src/cards/rules/CardGame.ts';
import { type CardId, cardValue, faceOf, SMALL_JOKER } from '../../src/cards/rules/cardIds.ts';
import { checkOperBomb } from '../../src/cards/rules/patterns.ts';
import { LAST_HAND_TASKS } from '../../src/cards/rules/tasks.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import type { Desk } from '../Desk.ts';
import { randomBelow } from '../random.ts';
import { bottomBonus } from './bottomBonus.ts';
import { CardDesk } from './CardDesk.ts';
import { shuffledDeck } from './deck.ts';

/** How many times the cards are dealt until somebody calls. After that, the first player has to be the landlord. */
const MAX_DEALS = 3;
const FORCED_LANDLORD = 2;
/** The answers of a seat to a question, in the codes of `CALL_STATE`. */
const CALLED = 2;
const ANSWER_CODES = { [ddzMsg.CALL_REQUEST]: [1, CALLED], [ddzMsg.GRAB_REQUEST]: [3, 4] } as Record<
  number,
  [no: number, yes: number]
>;
const TASK_TIMES = 2;
/** The initial factors of the multiplier. */
const INITIAL_FACTORS = { jiao: 1, qiangjiao: 1, qiang: 1, zha: 1, paidui: 1, chuntian: 1, task: 1, mingpai: 1 };

/** A hand of Dou-Di-Zhu: one landlord, chosen by calling and grabbing, plays against the two others. */
export class DouDiZhuDesk extends CardDesk {
  protected landlord = -1;
  protected readonly ranks = { level: 0, wild: [] };
  private bottom: CardId[] = [];
  private isBottomTaken = false;
  private bonus: [bonus: number, times: number] = [0, 1];
  private dealCount = 0;
  private first: number;
  /** The seat that becomes the landlord if nobody grabs the role; -1 until somebody has called. */
  private claimant = -1;
  /** The last answer of each seat; 0 if it hasn't been asked yet. */
  private answers: number[] = [];
  /** The question that players are currently asked: to call or to grab. */
  private questionKind = 0;
  private readonly open: boolean[];
  private readonly bottomViewers = new Set<number>();
  private readonly counterUsers = new Set<number>();
  private readonly task = randomBelow(LAST_HAND_TASKS.length);
  private isTaskDone = false;
  private parts = { ...INITIAL_FACTORS };
  private spring = 0;
  private lastCode = 0;

  constructor(desk: Desk, deck = () => shuffledDeck(doudizhu)) {
    super(desk, doudizhu, ddzMsg, deck);
    this.first = randomBelow(desk.players.length);
    this.open = desk.players.map(() => false);
  }

  // ---- choosing the landlord

  protected override start(): void {
    this.dealCount++;
    this.answers = this.seats.map(() => 0);
    this.multiple = 1;
    this.parts = { ...INITIAL_FACTORS };
    this.claimant = -1;
    this.isBottomTaken = false;
    this.open.fill(false);
    this.bottomViewers.clear();
    super.start();
  }

  protected override storeBottomCards(cards: CardId[]): void {
    this.bottom = cards;
  }

  protected override afterDeal(): void {
    this.sendAll(ddzMsg.LAST_PLAY_TASK, this.taskMessage(2));
    // After a new deal, clients have lost the card counter and the auto-play state.
    this.sendCounters();
    this.sendAll(ddzMsg.OPT_TUOGUAN, this.trusteeMessage());
    this.askToCall(ddzMsg.CALL_REQUEST, this.first);
  }

  private askToCall(kind: MessageId, seat: number): void {
    this.questionKind = kind;
    this.ask(seat, () => this.handleCall(seat, this.desk.isBot(seat) && isLandlordHand(this.hands[seat]!, kind)));
    this.sendAll(kind, { pSite: seat });
  }

  private handleCall(seat: number, isYes: boolean): void {
    const kind = this.questionKind;
    this.close();
    this.answers[seat] = ANSWER_CODES[kind]![Number(isYes)]!;
    if (kind === ddzMsg.CALL_REQUEST) this.sendAll(ddzMsg.CALL, { pSite: seat, IsJiaoDz: Number(isYes) });
    else this.sendAll(ddzMsg.GRAB, { pSite: seat, IsQiangDz: Number(isYes) });
    if (isYes) this.claimant = seat;
    if (isYes && kind === ddzMsg.GRAB_REQUEST) this.raiseFactor('qiang', 2, ddzMsg.GRAB_REQUEST);
    this.askNext(seat);
  }

  /** Asks every player once: to call, or to grab once somebody has called. A caller who was outbid is asked again. */
  private askNext(seat: number): void {
    const { claimant, answers, first } = this;
    const nextUnasked = this.seats
      .map((step) => (seat + 1 + step) % this.seats.length)
      .find((index) => !answers[index]);
    const caller = answers.indexOf(CALLED);
    if (nextUnasked !== undefined)
      this.askToCall(claimant < 0 ? ddzMsg.CALL_REQUEST : ddzMsg.GRAB_REQUEST, nextUnasked);
    else if (caller >= 0 && caller !== claimant) this.askToCall(ddzMsg.GRAB_REQUEST, caller);
    else if (claimant >= 0) this.setLandlord(claimant, 1);
    else if (this.dealCount < MAX_DEALS) this.start();
    else this.setLandlord(first, FORCED_LANDLORD);
  }

  private setLandlord(seat: number, dizhu_type: number): void {
    this.landlord = seat;
    this.questionKind = ddzMsg.BOTTOM_CARDS_TAKEN;
    this.sendAll(ddzMsg.LANDLORD, { dizuSite: seat, beishu: this.multiple, dizhu_type });
    this.waitForAll(ddzMsg.LANDLORD, () => this.giveBottom());
  }

  private giveBottom(): void {
    this.bonus = bottomBonus(this.bottom);
    const [dipai_task, dipai_task_beishu] = this.bonus;
    this.hands[this.landlord]!.push(...this.bottom);
    this.isBottomTaken = true;
    for (const seat of this.seats) this.bottomViewers.add(seat);
    this.sendAll(ddzMsg.BOTTOM_CARDS_TAKEN, {
      pSite: this.landlord,
      beishu: this.multiple,
      dizhu_type: 1,
      paiArr: this.bottom.map((id) => ({ dipaival: cardValue(id) })),
      dipai_task,
      dipai_task_beishu,
    });
    if (dipai_task) this.raiseFactor('paidui', dipai_task_beishu, ddzMsg.BOTTOM_CARDS_TAKEN);
    this.sendCounters();
    this.waitForAll(ddzMsg.BOTTOM_CARDS_TAKEN, () => {
      this.questionKind = 0;
      this.begin(this.landlord);
    });
  }

  private raiseFactor(part: keyof typeof this.parts, times: number, opt: number): void {
    if (this.raise(times, opt)) this.parts[part] *= times;
  }

  // ---- the play

  protected override isFriend(seat: number, other: number): boolean {
    return seat !== this.landlord && other !== this.landlord;
  }

  protected override afterPlay(_seat: number, code: number): void {
    this.lastCode = code;
    this.sendCounters();
  }

  /** Bombs are counted here, because every change of the multiplier passes through this method. */
  protected override raise(times: number, opt: number): boolean {
    const isRaised = super.raise(times, opt);
    if (isRaised && checkOperBomb(opt)) this.parts.zha *= times;
    return isRaised;
  }

  protected override hasEnded(): boolean {
    return this.tricks!.out.length > 0;
  }

  protected override end(): void {
    const { landlord } = this;
    const { stake } = this.desk;
    const { playCounts, out } = this.tricks!;
    const hasWon = out[0] === landlord;
    const farmers = this.seats.filter((seat) => seat !== landlord);
    if (hasWon && farmers.every((seat) => !playCounts[seat])) this.spring = 1;
    if (!hasWon && playCounts[landlord] === 1) this.spring = 2;
    if (this.spring) this.raiseFactor('chuntian', 2, ddzMsg.SPRING);
    this.isTaskDone = LAST_HAND_TASKS[this.task]!.codes.includes(this.lastCode);
    if (this.isTaskDone) {
      this.sendAll(ddzMsg.LAST_PLAY_TASK, this.taskMessage(1));
      this.raiseFactor('task', TASK_TIMES, ddzMsg.LAST_PLAY_TASK);
    }
    const sum = stake * this.multiple * (hasWon ? 1 : -1);
    this.pay(this.seats.map((seat) => (seat === landlord ? 2 * sum : -sum)));
  }

  protected override sendResult(): void {
    if (this.spring) this.sendAll(ddzMsg.SPRING, { ChunTian: this.spring });
    this.sendAll(ddzMsg.MULTIPLIER_FACTORS, { init: 1, ...this.parts, sum: this.multiple });
  }

  private taskMessage(sendtype: number) {
    return { DeskTsk: this.task + 1, DeskTskBei: TASK_TIMES, sendtype };
  }

  // ---- messages from the players

  protected override handleGameRequest(seat: number, id: number, request: any): void {
    const isAsked = this.question?.seat === seat && this.questionKind === id;
    if (id === requests.CALL && isAsked) this.handleCall(seat, request?.IsJiaoDz === 1);
    else if (id === requests.GRAB && isAsked) this.handleCall(seat, request?.IsQiangDz === 1);
    else if (id === requests.OPEN_HAND) this.showHand(seat);
  }

  /** Players can only show their hand while the cards are being dealt. */
  private showHand(seat: number): void {
    if (!this.isWaitingFor(ddzMsg.OPT_FA_PAI) || this.open[seat]) return;
    this.open[seat] = true;
    this.sendAll(ddzMsg.OPEN_HAND, { site: seat, opt: 2 });
    this.sendAll(ddzMsg.OPEN_HANDS, this.openHands());
    this.raiseFactor('mingpai', 2, requests.OPEN_HAND);
  }

  private openHands() {
    const cardsOf = (seat: number) =>
      this.open[seat] ? this.hands[seat]!.map((id) => ({ paiVal: cardValue(id) })) : [];
    return { playerArr: this.seats.map((seat) => ({ paiArr: cardsOf(seat) })) };
  }

  /**
   * Item 1 shows the bottom cards, item 2 counts the played cards. Returns false if the item is already in use or can't
   * be used now.
   */
  useItem(seat: number, item: number): boolean {
    const users = item === 1 ? this.bottomViewers : this.counterUsers;
    if (!this.hands.length || this.isOver || users.has(seat)) return false;
    users.add(seat);
    if (item === 1)
      this.sendTo(seat, ddzMsg.BOTTOM_CARDS_SHOWN, {
        dipaiArr: this.bottom.map((id) => ({ dipaival: cardValue(id) })),
      });
    else this.sendCounter(seat);
    return true;
  }

  private sendCounters(): void {
    for (const seat of this.counterUsers) this.sendCounter(seat);
  }

  private sendCounter(seat: number): void {
    const hidden = this.hands.flatMap((hand, index) => (index === seat ? [] : hand));
    if (!this.isBottomTaken) hidden.push(...this.bottom);
    const allCards = [...hidden, ...this.hands[seat]!];
    const counts = (cards: CardId[], isRest: boolean) =>
      Array.from({ length: 15 }, (_, index) => index + 3).map((val) => {
        const num = cards.filter((id) => faceOf(id) === val).length;
        return { val, num: isRest ? (val < SMALL_JOKER ? 4 : 1) - num : num };
      });
    this.sendTo(seat, ddzMsg.CARD_COUNTS, {
      site: seat,
      shengYuArr: counts(hidden, false),
      yiChuArr: counts(allCards, true),
    });
  }

  // ---- reconnecting

  protected override visibleBottomCards(seat: number): number[] {
    return this.bottomViewers.has(seat) ? this.bottom.map(cardValue) : [];
  }

  protected override restoreGameState(seat: number): void {
    const [dipai_task, dipai_task_beishu] =
      this.landlord >= 0 && this.questionKind !== ddzMsg.CALL_REQUEST ? this.bonus : [0, 0];
    if (this.hands.length && !this.isOver) {
      this.sendTo(seat, ddzMsg.CALL_STATE, {
        WantCode: this.questionKind,
        DiZhuSite: this.landlord,
        curruser: this.question?.seat ?? -1,
        PlayerArr: this.answers.map((JiaoFen, pSite) => ({ pSite, JiaoFen })),
        dipai_task,
        dipai_task_beishu,
        leftwang: this.hands.flat().filter((id) => faceOf(id) >= SMALL_JOKER).length,
      });
      if (this.open.includes(true)) this.sendTo(seat, ddzMsg.OPEN_HANDS, this.openHands());
      this.sendTo(seat, ddzMsg.LAST_PLAY_TASK, this.taskMessage(2));
    }
    if (this.counterUsers.has(seat)) this.sendCounter(seat);
  }
}

/** Whether a hand is good enough to be the landlord's; high cards and bombs count. */
function isLandlordHand(hand: readonly CardId[], kind: number): boolean {
  const faces = hand.map(faceOf);
  const highCardValue = faces.reduce((sum, face) => sum + ({ 17: 4, 16: 3, 15: 2, 14: 0.5 }[face] ?? 0), 0);
  const bombs = new Set(faces.filter((face) => faces.filter((other) => other === face).length === 4)).size;
  return highCardValue + 3 * bombs >= (kind === ddzMsg.CALL_REQUEST ? 5 : 7.5);
}
