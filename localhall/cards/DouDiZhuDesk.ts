import { ddzMsg } from '../../src/cards/messages/ddzMsg.ts';
import { requests } from '../../src/cards/messages/requests.ts';
import { doudizhu } from '../../src/cards/rules/CardGame.ts';
import { type CardId, cardValue, faceOf, SMALL_JOKER } from '../../src/cards/rules/cardIds.ts';
import { checkOperBomb } from '../../src/cards/rules/patterns.ts';
import { LAST_HAND_TASKS } from '../../src/cards/rules/tasks.ts';
import { clock } from '../../src/engine/clock.ts';
import type { Desk } from '../Desk.ts';
import { randomBelow } from '../random.ts';
import { type BottomBonus, bottomBonus } from './bottomBonus.ts';
import { CardDesk } from './CardDesk.ts';
import { shuffledDeck } from './deck.ts';

/**
 * Maximum number of deals in which nobody wants to be the landlord. After that, the first player has to take the role.
 */
const MAX_DEALS = 3;
/** How long players see that nobody wants to be the landlord before the cards are dealt again, in seconds. */
const REDEAL_DELAY = 1.5;
/** Values of `dizhu_type`: the landlord wanted the role, or nobody did. */
const [CHOSEN_LANDLORD, FORCED_LANDLORD] = [1, 2];
/** Types of items that help during a hand: one shows the bottom cards, the other counts the played cards. */
const [BOTTOM_VIEWER, CARD_COUNTER] = [1, 2];
/** The faces of cards, from the 3 to the big joker. */
const ALL_FACES = Array.from({ length: 15 }, (_, index) => index + 3);
/** Values of `sendtype`: the task has been fulfilled, or is only shown. */
const [TASK_DONE, TASK_SHOWN] = [1, 2];
/**
 * Values of `ChunTian` (spring, a one-sided win): the farmers haven't played a card, or the landlord has played only
 * once.
 */
const [NO_SPRING, SPRING, REVERSE_SPRING] = [0, 1, 2];
const TASK_TIMES = 2;
/** The initial factors of the multiplier. */
const INITIAL_FACTORS = { jiao: 1, qiangjiao: 1, qiang: 1, zha: 1, paidui: 1, chuntian: 1, task: 1, mingpai: 1 };

/** A player's answer to the question whether they want to be the landlord. */
interface Answer {
  seat: number;
  wantsRole: boolean;
  /** Whether another player had already called the role, so that this one could only grab it. */
  isGrab: boolean;
}

/** A hand of Dou-Di-Zhu: one landlord, chosen by calling and grabbing, plays against the two others. */
export class DouDiZhuDesk extends CardDesk {
  /** The landlord's seat; -1 until the landlord has been chosen. */
  protected landlord = -1;
  protected readonly ranks = { level: 0, wild: [] };
  private dealCount = 0;
  /** The players' answers since the deal, oldest first. */
  private answers: Answer[] = [];
  private bottom: CardId[] = [];
  /** The bonus for the bottom cards; null until the landlord has taken them. */
  private bonus: BottomBonus | null = null;
  /** The seats of players whose hands are visible to all. */
  private readonly openSeats = new Set<number>();
  /** The seats of players who may see the bottom cards. An item for this is valid for the whole hand. */
  private readonly bottomViewers = new Set<number>();
  private readonly counterUsers = new Set<number>();
  private readonly task = randomBelow(LAST_HAND_TASKS.length);
  private readonly firstSeat = randomBelow(this.desk.players.length);
  private factors = { ...INITIAL_FACTORS };

  constructor(desk: Desk, deck = () => shuffledDeck(doudizhu)) {
    super(desk, doudizhu, ddzMsg, deck);
  }

  // ---- choosing the landlord

  protected override start(): void {
    this.dealCount++;
    this.answers = [];
    this.multiple = 1;
    this.factors = { ...INITIAL_FACTORS };
    this.openSeats.clear();
    this.bottom = [];
    super.start();
  }

  protected override storeBottomCards(cards: CardId[]): void {
    this.bottom = cards;
  }

  protected override afterDeal(): void {
    this.sendAll(ddzMsg.LAST_PLAY_TASK, this.taskMessage(TASK_SHOWN));
    // After a new deal, clients have lost the card counter, the view of the bottom cards and the auto-play state.
    this.sendCounters();
    for (const seat of this.bottomViewers) this.showBottom(seat);
    this.sendAll(ddzMsg.OPT_TUOGUAN, this.autoPlayMessage());
    this.showExcellentHands();
    this.askForRole(this.firstSeat);
  }

  /** The seat that becomes the landlord if nobody else grabs the role. */
  private get claimant(): number | undefined {
    return this.answers.findLast(({ wantsRole }) => wantsRole)?.seat;
  }

  /** The id of the question whether a player wants to be the landlord: they can call the role, or grab the claimant's. */
  private get roleQuestion() {
    return this.claimant === undefined ? ddzMsg.CALL_REQUEST : ddzMsg.GRAB_REQUEST;
  }

  /** The id of the next question or step until the landlord leads; 0 while the cards are dealt and during the play. */
  private get expectedId(): number {
    if (this.tricks) return 0;
    if (this.landlord >= 0) return ddzMsg.BOTTOM_CARDS_TAKEN;
    return this.question ? this.roleQuestion : 0;
  }

  private askForRole(seat: number): void {
    const { roleQuestion } = this;
    this.ask(seat, () => {
      const neededPoints = roleQuestion === ddzMsg.CALL_REQUEST ? POINTS_TO_CALL : POINTS_TO_GRAB;
      const wantsRole = this.desk.isBot(seat) && pointsOf(this.hands[seat]!) >= neededPoints;
      this.handleAnswer(seat, wantsRole);
    });
    this.sendAll(roleQuestion, { pSite: seat });
  }

  /** Handles the answer to the question whether the player wants to be the landlord. */
  private handleAnswer(seat: number, wantsRole: boolean): void {
    const isGrab = this.claimant !== undefined;
    this.closeQuestion();
    this.answers.push({ seat, wantsRole, isGrab });

    if (isGrab) this.sendAll(ddzMsg.GRAB, { pSite: seat, IsQiangDz: Number(wantsRole) });
    else this.sendAll(ddzMsg.CALL, { pSite: seat, IsJiaoDz: Number(wantsRole) });
    if (isGrab && wantsRole) this.raiseFactor('qiang', 2, ddzMsg.GRAB_REQUEST);

    this.continueCalling();
  }

  /** Asks every player once whether they want to be the landlord. A caller who was outbid is asked again. */
  private continueCalling(): void {
    const { answers, claimant, firstSeat } = this;
    const { length: playerCount } = this.seats;
    if (answers.length < playerCount) {
      this.askForRole((firstSeat + answers.length) % playerCount);
      return;
    }

    const caller = answers.find(({ wantsRole }) => wantsRole)?.seat;
    const wasAskedAgain = answers.length > playerCount;
    if (caller !== undefined && caller !== claimant && !wasAskedAgain) {
      this.askForRole(caller);
      return;
    }

    // All answers are known. If nobody wants the role, the cards are dealt again, but not without end.
    if (claimant !== undefined) this.setLandlord(claimant, CHOSEN_LANDLORD);
    else if (this.dealCount < MAX_DEALS) this.dealAgain();
    else this.setLandlord(firstSeat, FORCED_LANDLORD);
  }

  /** Deals again after a pause. Until then, players can't spend items on the old cards. */
  private dealAgain(): void {
    this.hands = [];
    this.stopStart = clock.after(1000 * REDEAL_DELAY, () => this.start());
  }

  private setLandlord(seat: number, dizhu_type: number): void {
    this.landlord = seat;
    this.sendAll(ddzMsg.LANDLORD, { dizuSite: seat, beishu: this.multiple, dizhu_type });
    this.waitForAll(ddzMsg.LANDLORD, () => this.giveBottom());
  }

  /** Gives the landlord the bottom cards and shows them to everybody. Some patterns in them raise the stakes. */
  private giveBottom(): void {
    this.hands[this.landlord]!.push(...this.bottom);
    for (const seat of this.seats) this.bottomViewers.add(seat);

    this.bonus = bottomBonus(this.bottom);
    const { pattern, times } = this.bonus;
    this.sendAll(ddzMsg.BOTTOM_CARDS_TAKEN, {
      pSite: this.landlord,
      beishu: this.multiple,
      dizhu_type: CHOSEN_LANDLORD,
      paiArr: this.bottom.map((id) => ({ dipaival: cardValue(id) })),
      dipai_task: pattern,
      dipai_task_beishu: times,
    });

    if (pattern) this.raiseFactor('paidui', times, ddzMsg.BOTTOM_CARDS_TAKEN);
    this.sendCounters();
    this.waitForAll(ddzMsg.BOTTOM_CARDS_TAKEN, () => this.begin(this.landlord));
  }

  private raiseFactor(cause: keyof typeof INITIAL_FACTORS, times: number, opt: number): void {
    if (this.raise(times, opt)) this.factors[cause] *= times;
  }

  // ---- the play

  protected override isFriend(seat: number, other: number): boolean {
    return seat !== this.landlord && other !== this.landlord;
  }

  protected override afterPlay(): void {
    this.sendCounters();
  }

  /** Bombs are counted here, because every change of the multiplier passes through this method. */
  protected override raise(times: number, opt: number): boolean {
    const isRaised = super.raise(times, opt);
    if (isRaised && checkOperBomb(opt)) this.factors.zha *= times;
    return isRaised;
  }

  protected override hasEnded(): boolean {
    return this.tricks!.out.length > 0;
  }

  private get hasLandlordWon(): boolean {
    return this.tricks!.out[0] === this.landlord;
  }

  protected override end(): void {
    if (this.findSpring()) this.raiseFactor('chuntian', 2, ddzMsg.SPRING);

    const isTaskDone = LAST_HAND_TASKS[this.task]!.codes.includes(this.tricks!.last!.res);
    if (isTaskDone) {
      this.sendAll(ddzMsg.LAST_PLAY_TASK, this.taskMessage(TASK_DONE));
      this.raiseFactor('task', TASK_TIMES, ddzMsg.LAST_PLAY_TASK);
    }

    const price = this.desk.stake * this.multiple;
    const farmerScore = this.hasLandlordWon ? -price : price;
    // The landlord settles with each of the two farmers.
    const landlordScore = -2 * farmerScore;
    this.pay(this.seats.map((seat) => (seat === this.landlord ? landlordScore : farmerScore)));
  }

  private findSpring(): number {
    const { playCounts } = this.tricks!;
    const farmers = this.seats.filter((seat) => seat !== this.landlord);
    if (this.hasLandlordWon) return farmers.every((seat) => !playCounts[seat]) ? SPRING : NO_SPRING;
    return playCounts[this.landlord] === 1 ? REVERSE_SPRING : NO_SPRING;
  }

  protected override sendResult(): void {
    for (const seat of this.seats) this.sendResultTo(seat);
  }

  private sendResultTo(seat: number): void {
    const spring = this.findSpring();
    if (spring) this.sendTo(seat, ddzMsg.SPRING, { ChunTian: spring });
    this.sendTo(seat, ddzMsg.MULTIPLIER_FACTORS, { init: 1, ...this.factors, sum: this.multiple });
  }

  private taskMessage(sendtype: number) {
    return { DeskTsk: this.task + 1, DeskTskBei: TASK_TIMES, sendtype };
  }

  // ---- messages from the players

  protected override handleGameRequest(seat: number, id: number, bytes: Uint8Array): void {
    if (id === requests.OPEN_HAND) {
      // Players can only show their hand while the cards are being dealt.
      const mayShowHand = this.isWaitingFor(ddzMsg.OPT_FA_PAI) && !this.openSeats.has(seat);
      if (mayShowHand) this.showHand(seat);
      return;
    }

    // All other requests answer the question whether the player wants to be the landlord.
    const isAsked = this.question?.seat === seat && this.expectedId === id;
    if (!isAsked) return;

    if (id === requests.CALL) this.handleAnswer(seat, requests.readRequest(requests.CALL, bytes)?.IsJiaoDz === 1);
    if (id === requests.GRAB) this.handleAnswer(seat, requests.readRequest(requests.GRAB, bytes)?.IsQiangDz === 1);
  }

  /** Bots with an excellent hand show it, which raises the stakes. */
  private showExcellentHands(): void {
    for (const seat of this.seats) {
      if (this.desk.isBot(seat) && pointsOf(this.hands[seat]!) >= POINTS_TO_SHOW) this.showHand(seat);
    }
  }

  private showHand(seat: number): void {
    this.openSeats.add(seat);
    this.sendAll(ddzMsg.OPEN_HAND, { site: seat, opt: 2 });
    this.sendAll(ddzMsg.OPEN_HANDS, this.openHands());
    this.raiseFactor('mingpai', 2, requests.OPEN_HAND);
  }

  private openHands() {
    const cardsOf = (seat: number) =>
      this.openSeats.has(seat) ? this.hands[seat]!.map((id) => ({ paiVal: cardValue(id) })) : [];
    return { playerArr: this.seats.map((seat) => ({ paiArr: cardsOf(seat) })) };
  }

  /** Returns false if the item is already in use or can't be used now. */
  useItem(seat: number, itemType: number): boolean {
    const isPlaying = this.hands.length > 0 && !this.isOver;
    if (!isPlaying) return false;

    if (itemType === CARD_COUNTER && !this.counterUsers.has(seat)) {
      this.counterUsers.add(seat);
      this.sendCounter(seat);
      return true;
    }

    // Once there is a landlord, everybody is about to see the bottom cards.
    const canPeek = this.landlord < 0 && !this.bottomViewers.has(seat);
    if (itemType === BOTTOM_VIEWER && canPeek) {
      this.bottomViewers.add(seat);
      this.showBottom(seat);
      return true;
    }

    return false;
  }

  private showBottom(seat: number): void {
    const dipaiArr = this.bottom.map((id) => ({ dipaival: cardValue(id) }));
    this.sendTo(seat, ddzMsg.BOTTOM_CARDS_SHOWN, { dipaiArr });
  }

  private sendCounters(): void {
    for (const seat of this.counterUsers) this.sendCounter(seat);
  }

  /** Sends how many cards of each face are hidden from the player, and how many have been played. */
  private sendCounter(seat: number): void {
    const otherHands = this.hands.filter((_, other) => other !== seat).flat();
    // Until the landlord takes the bottom cards, they are in no hand.
    const hiddenCards = this.bonus ? otherHands : [...otherHands, ...this.bottom];
    const unplayedCards = [...hiddenCards, ...this.hands[seat]!];

    const countOf = (face: number, cards: CardId[]) => cards.filter((id) => faceOf(id) === face).length;
    const countInPack = (face: number) => (face < SMALL_JOKER ? 4 : 1);
    this.sendTo(seat, ddzMsg.CARD_COUNTS, {
      site: seat,
      shengYuArr: ALL_FACES.map((val) => ({ val, num: countOf(val, hiddenCards) })),
      yiChuArr: ALL_FACES.map((val) => ({ val, num: countInPack(val) - countOf(val, unplayedCards) })),
    });
  }

  // ---- reconnecting

  protected override visibleBottomCards(seat: number): number[] {
    return this.bottomViewers.has(seat) ? this.bottom.map(cardValue) : [];
  }

  protected override restoreGameState(seat: number): void {
    const isDealt = this.hands.length > 0;
    if (isDealt && !this.isOver) {
      this.sendCallState(seat);
      if (this.openSeats.size) this.sendTo(seat, ddzMsg.OPEN_HANDS, this.openHands());
      this.sendTo(seat, ddzMsg.LAST_PLAY_TASK, this.taskMessage(TASK_SHOWN));
    }

    if (isDealt && this.counterUsers.has(seat)) this.sendCounter(seat);
    // The player's settlement, which lists the factors of the multiplier, only opens after this.
    if (this.isOver) this.sendResultTo(seat);
  }

  /** Sends who has called or grabbed the landlord's role, and the bonus for the bottom cards once it is known. */
  private sendCallState(seat: number): void {
    const { pattern, times } = this.bonus ?? { pattern: 0, times: 0 };
    const jokersInHands = this.hands.flat().filter((id) => faceOf(id) >= SMALL_JOKER);

    this.sendTo(seat, ddzMsg.CALL_STATE, {
      WantCode: this.expectedId,
      DiZhuSite: this.landlord,
      curruser: this.question?.seat ?? -1,
      PlayerArr: this.seats.map((pSite) => ({ pSite, JiaoFen: this.answerCodeOf(pSite) })),
      dipai_task: pattern,
      dipai_task_beishu: times,
      leftwang: jokersInHands.length,
    });
  }

  /** Returns the code of a seat's last answer in `CALL_STATE`; 0 if it hasn't been asked yet. */
  private answerCodeOf(seat: number): number {
    const lastAnswer = this.answers.findLast((answer) => answer.seat === seat);
    if (!lastAnswer) return 0;
    if (lastAnswer.isGrab) return lastAnswer.wantsRole ? 4 : 3;
    return lastAnswer.wantsRole ? 2 : 1;
  }
}

/** Points for the big joker, the small joker, a 2 and an ace. */
const HIGH_CARD_POINTS: Record<number, number | undefined> = { 17: 4, 16: 3, 15: 2, 14: 0.5 };
/** How many points a bot's hand needs for the bot to call the landlord's role, to grab it, and to show the hand. */
const [POINTS_TO_CALL, POINTS_TO_GRAB, POINTS_TO_SHOW] = [5, 7.5, 11];

/** Rates a hand by its high cards and bombs. */
function pointsOf(hand: readonly CardId[]): number {
  const faces = hand.map(faceOf);
  const highCardPoints = faces.reduce((sum, face) => sum + (HIGH_CARD_POINTS[face] ?? 0), 0);
  const isBomb = (face: number) => faces.filter((other) => other === face).length === 4;
  const bombCount = new Set(faces.filter(isBomb)).size;
  return highCardPoints + 3 * bombCount;
}
