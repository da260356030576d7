import { partnerOf } from '../../src/cards/guandan/places.ts';
import { autoAnswer, type PlayToBeat } from '../../src/cards/rules/CardGame.ts';
import { type CardId, cardValue, idsOf, without } from '../../src/cards/rules/cardIds.ts';
import type { pokerCardRecord } from '../../src/cards/rules/patterns.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import { ReadyState } from '../../src/table/protocol/codes.ts';
import { messages, requests } from '../../src/variants/mjddz/messages.ts';
import { chooseLead, isFlower, leastNeeded, tileGame } from '../../src/variants/mjddz/tileGame.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { Desk } from '../Desk.ts';
import { countBegunHand } from '../mahjong/firstHand.ts';
import { randomBelow } from '../random.ts';
import { SharedQuestion } from '../SharedQuestion.ts';
import type { Send } from './CardDesk.ts';
import { shuffledDeck } from './deck.ts';
import { PairsDesk } from './PairsDesk.ts';
import { presetDeck } from './presetDeck.ts';

/** The code with which a player shows their hand. It is sent as a play without tiles. */
const OPEN = 234;

/** A hand of Dou-Di-Zhu with mahjong tiles: two pairs of partners, unless one player chooses to play alone. */
export class TileDesk extends PairsDesk {
  protected landlord = -1;
  protected readonly ranks = { level: 0, wild: [] };
  protected override readonly requests = requests;
  private readonly banker = randomBelow(4);
  private choices: SharedQuestion<number[]> | null = null;
  private askedSeat = -1;
  private readonly open = [false, false, false, false];

  protected override readonly plan = (hand: pokerCardRecord[], last: PlayToBeat | null, isFriend: boolean) => {
    if (!last) return tileGame.analyser.checkPokerHands(hand)[0] ?? chooseLead(hand);
    const keepsBombs = !this.hands.some(({ length }) => length < 9);
    return autoAnswer(tileGame, hand, last, { spares: isFriend, keepsBombs });
  };

  constructor(desk: Desk, deck = () => shuffledDeck(tileGame)) {
    super(desk, tileGame, messages, deck);
  }

  /**
   * Players report that they are ready without being asked, as at a mahjong table. They are only asked in tournaments.
   */
  protected override waitUntilReady(): void {
    this.waitForAll(messages.OPT_READY, () => this.start());
    if (this.desk.isTournament) this.sendAll(messages.OPT_READY, { ready: ReadyState.asked });
  }

  protected override get dealer(): number {
    return this.banker;
  }

  protected override dealt(seat: number): object {
    const tiles = this.hands.flatMap((hand, paiOwner) =>
      hand.map((id) => ({ paiVal: paiOwner === seat ? cardValue(id) : 0, paiOwner })),
    );
    const paiArr = tiles.map((tile, paiIndex) => ({ ...tile, paiIndex, paiflg: Number(isFlower(tile.paiVal)) }));
    return { zhuangSite: this.banker, touzArr: [1 + this.banker, 3], paiArr };
  }

  protected override afterDeal(): void {
    this.sendAll(messages.WILD_CARDS, {
      laiziArr: Array.from({ length: 8 }, (_, at) => ({ laizi: 46 + at, flag: 1 })),
    });
    this.sendMultiple();
    this.waitForAll(messages.WILD_CARDS, () => this.askToSwap());
  }

  // ---- exchanging three tiles with the partner

  private askToSwap(): void {
    this.choices = new SharedQuestion<number[]>(this.seats, {
      ask: (seat) => this.sendTo(seat, messages.GIVE_TILES_REQUEST, { site: seat }),
      answerTime: (seat) => (this.desk.isBot(seat) || this.trustees[seat]! > 0 ? 1500 + Math.random() * 4000 : 15_000),
      defaultAnswer: (seat) => {
        this.sendAll(messages.TILES_CHOSEN, { pSite: seat, isHuan: 1 });
        return leastNeeded(this.hands[seat]!.map((id) => tileGame.recordOf(id, this.ranks))).map(
          ({ realval }) => realval,
        );
      },
      onAllAnswered: (givenTiles) => this.swapTiles(givenTiles),
    });
  }

  private swapTiles(givenTiles: number[][]): void {
    this.choices = null;
    const rests = this.hands.map((hand, seat) => without(hand, givenTiles[seat]!));
    this.hands = rests.map((rest, seat) => [...rest, ...idsOf(givenTiles[partnerOf(seat)]!, rest)]);
    for (const seat of this.seats) {
      const hpaidata = givenTiles[seat]!.map((chuPai1, at) => {
        const ruPai1 = givenTiles[partnerOf(seat)]![at]!;
        return { chuPai1, chuPai1Flg: Number(isFlower(chuPai1)), ruPai1, ruPai1Flg: Number(isFlower(ruPai1)) };
      });
      this.sendTo(seat, messages.TILES_EXCHANGED, { hpaidata });
    }
    this.waitForAll(messages.TILES_EXCHANGED, () => this.askForHou(this.banker));
  }

  // ---- one against three

  private askForHou(seat: number): void {
    this.askedSeat = seat;
    this.ask(seat, () => this.handleHou(seat, false));
    this.sendTo(seat, messages.PLAY_ALONE_REQUEST, { site: seat });
  }

  private handleHou(seat: number, isYes: boolean): void {
    this.close();
    this.askedSeat = -1;
    if (isYes) this.sendAll(messages.PLAY_ALONE, { site: seat, con: 0 });
    else this.sendAll(messages.PLAY_ALONE_REFUSED, { site: seat });
    const nextSeat = (seat + 1) % 4;
    if (isYes) {
      this.landlord = seat;
      this.raise(2, messages.PLAY_ALONE);
    }
    if (isYes || nextSeat === this.banker) this.begin(isYes ? seat : this.banker, partnerOf);
    else this.askForHou(nextSeat);
  }

  // ---- the play

  /** A new lead clears all played tiles from the table. */
  protected override sendTurn(pSite: number, opt: number): void {
    if (opt === 1) this.tricks!.shown.fill(null);
    this.sendAll(messages.TURN, this.turnMessage(pSite, opt));
  }

  private turnMessage(pSite: number, opt: number) {
    return { pSite, opt, isMing: Number(opt === 1 && !this.open[pSite] && !this.tricks!.playCounts[pSite]) };
  }

  protected override sendMultiple(): void {
    this.sendAll(messages.MULTIPLIER, { intbeishu: this.multiple, fengding: this.cap });
  }

  private get cap(): number {
    return coinRoomRow(this.desk.room)?.ceilingmultiple ?? 64;
  }

  protected override isFriend(seat: number, other: number): boolean {
    return this.landlord < 0 ? super.isFriend(seat, other) : seat !== this.landlord && other !== this.landlord;
  }

  protected override hasEnded(): boolean {
    return this.landlord < 0 ? super.hasEnded() : this.tricks!.out.length > 0;
  }

  protected override end(): void {
    const { landlord } = this;
    if (landlord < 0) {
      super.end();
      return;
    }
    const sum = this.desk.stake * this.multiple * (this.tricks!.out[0] === landlord ? 1 : -1);
    this.pay(this.seats.map((seat) => (seat === landlord ? 3 * sum : -sum)));
  }

  protected override sendResult(): void {
    this.sendAll(messages.Opt_END, { overtype: 0, currJu: 1, maxJu: 1 });
  }

  /** Waits until the players have seen everybody's hands. */
  protected override finish(scores: number[]): void {
    this.waitForAll(messages.OPT_DAOPAI, () => this.desk.endHand(scores));
  }

  // ---- messages from the players

  protected override handleSpecialRequest(seat: number, id: number, request: any): boolean {
    const { tricks, question } = this;
    const isAsked = tricks && question?.seat === seat && question.index === request?.operIndex;
    if (id !== OPEN || request?.paiArr.length || !isAsked) return false;
    if (tricks.last || this.open[seat] || tricks.playCounts[seat]) return true;
    this.open[seat] = true;
    this.sendOpenHand(seat, this.sendAll.bind(this));
    this.raise(2, OPEN);
    // The request has closed the player's buttons, so they are asked again.
    this.askToPlay();
    return true;
  }

  private sendOpenHand(pSite: number, send: Send): void {
    const tile = (id: CardId) => ({ paiVal: cardValue(id), paiflg: Number(isFlower(cardValue(id))) });
    send(messages.SHOWN_HAND, { pSite, paiArr: this.hands[pSite]!.map(tile) });
  }

  protected override handleGameRequest(seat: number, id: number, request: any): void {
    if (id === requests.PLAY_ALONE_CHOICE && this.question?.seat === seat && this.askedSeat === seat)
      this.handleHou(seat, request?.opt === 2);
    else if (id === requests.GIVEN_TILES) this.handleSwap(seat, [request?.pai1, request?.pai2, request?.pai3]);
    else if (id === messages.TILE_COUNTS) this.sendCounter(seat);
  }

  private handleSwap(seat: number, values: number[]): void {
    if (!this.choices?.isOpen(seat) || without(this.hands[seat]!, values).length !== this.hands[seat]!.length - 3)
      return;
    this.sendAll(messages.TILES_CHOSEN, { pSite: seat, isHuan: 1 });
    this.choices.submit(seat, values);
  }

  private sendCounter(seat: number): void {
    const others = this.hands.flatMap((hand, at) => (at === seat ? [] : hand.map(cardValue)));
    const wild = others.filter(isFlower).length;
    const kinds = [...new Set(others.filter((value) => !isFlower(value)))];
    const shengYuArr = kinds.map((val) => ({ val, num: others.filter((value) => value === val).length }));
    if (wild) shengYuArr.push({ val: 46, num: wild });
    this.sendTo(seat, messages.TILE_COUNTS, { site: seat, shengYuArr });
  }

  protected override setTrustee(seat: number, status: number): void {
    super.setTrustee(seat, status);
    if (this.choices?.isOpen(seat)) this.choices.startTimer(seat);
  }

  // ---- reconnecting

  protected override restoreGameState(seat: number): void {
    if (!this.hands.length) return;
    const out = this.tricks?.out ?? [];
    this.sendTo(seat, messages.HAND_STATE, {
      curr_opercode: this.askedSeat >= 0 ? messages.PLAY_ALONE_REQUEST : this.choices ? messages.GIVE_TILES_REQUEST : 0,
      playerData: this.seats.map((at) => ({
        rank: out.indexOf(at) + 1,
        HuanSate: Number(this.choices?.isOpen(at) === false),
        isMingPai: Number(this.open[at]),
        Hou: Number(at === this.landlord),
      })),
      site: Math.max(0, this.askedSeat),
    });
    this.sendTo(seat, messages.MULTIPLIER, { intbeishu: this.multiple, fengding: this.cap });
    for (const at of this.seats) if (this.open[at]) this.sendOpenHand(at, (id, draft) => this.sendTo(seat, id, draft));
    const { tricks } = this;
    if (tricks && !this.isOver) this.sendTo(seat, messages.TURN, this.turnMessage(tricks.turn, tricks.last ? 2 : 1));
    if (this.choices?.isOpen(seat)) this.sendTo(seat, messages.GIVE_TILES_REQUEST, { site: seat });
    if (this.askedSeat === seat) this.sendTo(seat, messages.PLAY_ALONE_REQUEST, { site: seat });
  }

  override stop(): void {
    this.choices?.stop();
    super.stop();
  }
}

/** In their first hand, players get a straight, a run of pairs, a plane, bombs and wild tiles. */
const FIRST_HAND = tileValues('12345筒 334455条 777888万 1199万 2万 中中 发发发发 白白 夏兰').join(' ');

export const openTileDesk = (desk: Desk): TileDesk =>
  countBegunHand(desk) === 0 ? new TileDesk(desk, presetDeck(desk, tileGame, [FIRST_HAND])) : new TileDesk(desk);
