import { partnerOf } from '../../src/cards/guandan/places.ts';
import type { CardAnswer } from '../../src/cards/messages/requests.ts';
import { type CardId, cardValue, idsOf, without } from '../../src/cards/rules/cardIds.ts';
import type { pokerCardRecord, pokerPlay } from '../../src/cards/rules/patterns.ts';
import { THINKING_TIMES } from '../../src/core/constants/thinkingTimes.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import { ReadyState } from '../../src/table/protocol/codes.ts';
import { messages, requests } from '../../src/variants/mjddz/messages.ts';
import { chooseLead, isFlower, leastNeeded, tileGame } from '../../src/variants/mjddz/tileGame.ts';
import type { Desk } from '../Desk.ts';
import { countBegunHand } from '../mahjong/firstHand.ts';
import { randomBelow } from '../random.ts';
import { SharedQuestion } from '../SharedQuestion.ts';
import { ANSWER_MARGIN, type Send } from './CardDesk.ts';
import { shuffledDeck } from './deck.ts';
import { PairsDesk } from './PairsDesk.ts';
import { presetDeck } from './presetDeck.ts';
import { FOLLOW, LEAD } from './Tricks.ts';

/** The code with which a player shows their hand. It is sent as a play without tiles. */
const OPEN = 234;
/** Values of the first and the highest of the dragons, which rank above all other tiles. */
const [FIRST_DRAGON, WHITE_DRAGON] = [32, 34];
/** Value of the first of the eight flowers. All of them are wild. */
const FIRST_FLOWER = 46;
/** How long players have to choose tiles to exchange, in milliseconds. */
const EXCHANGE_TIME = 1000 * (THINKING_TIMES.move + ANSWER_MARGIN);
/** Value of `isHuan`: the player exchanges tiles. */
const EXCHANGES = 1;
/** How many points a bot's hand needs for the bot to play alone, and to show the hand. */
const [POINTS_TO_PLAY_ALONE, POINTS_TO_SHOW] = [11, 12];

/** Rates a hand by its highest tiles: the dragons, of which white ones count twice, and the flowers. */
function pointsOf(hand: readonly CardId[]): number {
  const values = hand.map(cardValue);
  const highTiles = values.filter((value) => value >= FIRST_DRAGON);
  const whiteDragons = values.filter((value) => value === WHITE_DRAGON);
  return highTiles.length + whiteDragons.length;
}

/** A hand of Dou-Di-Zhu with mahjong tiles: two pairs of partners, unless one player chooses to play alone. */
export class TileDesk extends PairsDesk {
  protected landlord = -1;
  protected override readonly defaultMaxMultiple = 64;
  protected readonly ranks = { level: 0, wild: [] };
  private readonly banker = randomBelow(4);
  private exchangeQuestion: SharedQuestion<number[]> | null = null;
  /** The seat that is asked whether its player wants to play alone against the others, or -1. */
  private askedSeat = -1;
  private readonly open = [false, false, false, false];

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

  protected override dealMessage(viewer: number): object {
    const paiArr: object[] = [];
    for (const [owner, hand] of this.hands.entries()) {
      for (const id of hand) {
        // The values of the other players' tiles stay hidden.
        const paiVal = owner === viewer ? cardValue(id) : 0;
        paiArr.push({ paiVal, paiOwner: owner, paiIndex: paiArr.length, paiflg: Number(isFlower(paiVal)) });
      }
    }

    return { zhuangSite: this.banker, touzArr: [1 + this.banker, 3], paiArr };
  }

  protected override afterDeal(): void {
    this.sendAll(messages.WILD_CARDS, {
      laiziArr: Array.from({ length: 8 }, (_, index) => ({ laizi: FIRST_FLOWER + index, flag: 1 })),
    });
    this.sendMultiple();
    this.waitForAll(messages.WILD_CARDS, () => this.askToSwap());
  }

  // ---- exchanging three tiles with the partner

  /** Asks all players which tiles they give away. The desk chooses for bots and players on auto-play. */
  private askToSwap(): void {
    const playsFor = (seat: number) => this.desk.isBot(seat) || this.autoPlayStates[seat]! > 0;
    const thinkingTime = () => 1500 + Math.random() * 4000;
    this.exchangeQuestion = new SharedQuestion<number[]>(this.seats, {
      ask: (seat) => this.sendTo(seat, messages.GIVE_TILES_REQUEST, { site: seat }),
      answerTime: (seat) => (playsFor(seat) ? thinkingTime() : EXCHANGE_TIME),
      defaultAnswer: (seat) => this.chooseGivenTiles(seat),
      onAnswer: (seat) => this.sendAll(messages.TILES_CHOSEN, { pSite: seat, isHuan: EXCHANGES }),
      onAllAnswered: (givenTiles) => this.swapTiles(givenTiles),
    });
  }

  private chooseGivenTiles(seat: number): number[] {
    const records = this.hands[seat]!.map((id) => tileGame.recordOf(id, this.ranks));
    return leastNeeded(records).map(({ realval }) => realval);
  }

  /** Gives each player the tiles that their partner has chosen. `givenTiles` contains the tile values by seat. */
  private swapTiles(givenTiles: number[][]): void {
    this.exchangeQuestion = null;

    this.hands = this.hands.map((hand, seat) => {
      const keptTiles = without(hand, givenTiles[seat]!);
      const receivedTiles = idsOf(givenTiles[partnerOf(seat)]!, keptTiles);
      return [...keptTiles, ...receivedTiles];
    });

    // Each entry of the message contains a tile that the player has given away, and one that they have received.
    for (const seat of this.seats) {
      const receivedTiles = givenTiles[partnerOf(seat)]!;
      const hpaidata = givenTiles[seat]!.map((given, index) => {
        const received = receivedTiles[index]!;
        return {
          chuPai1: given,
          chuPai1Flg: Number(isFlower(given)),
          ruPai1: received,
          ruPai1Flg: Number(isFlower(received)),
        };
      });
      this.sendTo(seat, messages.TILES_EXCHANGED, { hpaidata });
    }

    this.waitForAll(messages.TILES_EXCHANGED, () => this.askToPlayAlone(this.banker));
  }

  // ---- one against three

  private askToPlayAlone(seat: number): void {
    this.askedSeat = seat;
    this.ask(seat, () => {
      const playsAlone = this.desk.isBot(seat) && pointsOf(this.hands[seat]!) >= POINTS_TO_PLAY_ALONE;
      this.handlePlayAlone(seat, playsAlone);
    });
    this.sendTo(seat, messages.PLAY_ALONE_REQUEST, { site: seat });
  }

  /** Handles a player's answer to the question whether they want to play alone against the three others. */
  private handlePlayAlone(seat: number, playsAlone: boolean): void {
    this.closeQuestion();
    this.askedSeat = -1;

    if (playsAlone) {
      this.sendAll(messages.PLAY_ALONE, { site: seat, con: 0 });
      this.landlord = seat;
      this.raise(2, messages.PLAY_ALONE);
      this.begin(seat, partnerOf);
      return;
    }

    this.sendAll(messages.PLAY_ALONE_REFUSED, { site: seat });
    const nextSeat = (seat + 1) % 4;
    const haveAllRefused = nextSeat === this.banker;
    if (haveAllRefused) this.begin(this.banker, partnerOf);
    else this.askToPlayAlone(nextSeat);
  }

  // ---- the play

  /** A new lead clears all played tiles from the table. Passes stay until the turn of the player who has passed. */
  protected override sendTurn(pSite: number, opt: number): void {
    const { shown } = this.tricks!;
    for (const [seat, play] of shown.entries()) {
      const hasPlayedTiles = !!play?.cards.length;
      if (opt === LEAD && hasPlayedTiles) shown[seat] = null;
    }

    this.sendAll(messages.TURN, this.turnMessage(pSite, opt));
  }

  private turnMessage(pSite: number, opt: number) {
    return { pSite, opt, isMing: Number(this.mayShowHand(pSite)) };
  }

  /** Players can only show their hand when they lead and haven't played any tiles yet. */
  private mayShowHand(seat: number): boolean {
    const { last, playCounts } = this.tricks!;
    return !last && !playCounts[seat] && !this.open[seat];
  }

  protected override chooseUsualLead(hand: pokerCardRecord[]): pokerPlay {
    return tileGame.analyser.checkPokerHands(hand)[0] ?? chooseLead(hand);
  }

  /** Bots with an excellent hand show it before they play. */
  protected override playForTurn(): void {
    const seat = this.tricks!.turn;
    const showsHand = this.desk.isBot(seat) && this.mayShowHand(seat) && pointsOf(this.hands[seat]!) >= POINTS_TO_SHOW;
    if (showsHand) this.showHand(seat);
    else super.playForTurn();
  }

  protected override sendMultiple(): void {
    this.sendAll(messages.MULTIPLIER, { intbeishu: this.multiple, fengding: this.maxMultiple });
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

    const price = this.desk.stake * this.multiple;
    const hasLandlordWon = this.tricks!.out[0] === landlord;
    const otherScore = hasLandlordWon ? -price : price;
    // The player who plays alone settles with each of the three others.
    const landlordScore = -3 * otherScore;
    this.pay(this.seats.map((seat) => (seat === landlord ? landlordScore : otherScore)));
  }

  protected override sendResult(): void {
    this.sendAll(messages.Opt_END, { overtype: 0, currJu: 1, maxJu: 1 });
  }

  /** Ends the hand once the players have seen all hands. */
  protected override finish(scores: number[]): void {
    this.waitForAll(messages.OPT_DAOPAI, () => this.desk.endHand(scores));
  }

  // ---- messages from the players

  /**
   * Handles a player's request to show their hand to everybody, which doubles the stakes. It is sent like a play, but
   * without tiles. Returns false for all other messages.
   */
  protected override handleSpecialAnswer(seat: number, code: number, answer: CardAnswer | null): boolean {
    const { tricks, question } = this;
    const isAsked = !!tricks && question?.seat === seat && question.number === answer?.operIndex;
    const isRequestToShowHand = code === OPEN && !answer?.paiArr.length;
    if (!isRequestToShowHand || !isAsked) return false;

    if (this.mayShowHand(seat)) this.showHand(seat);
    return true;
  }

  private showHand(seat: number): void {
    this.open[seat] = true;
    this.sendOpenHand(seat, this.sendAll.bind(this));
    this.raise(2, OPEN);
    // The player's buttons closed when they showed their hand, so the desk asks the player again.
    this.askToPlay();
  }

  private sendOpenHand(pSite: number, send: Send): void {
    const tile = (id: CardId) => ({ paiVal: cardValue(id), paiflg: Number(isFlower(cardValue(id))) });
    send(messages.SHOWN_HAND, { pSite, paiArr: this.hands[pSite]!.map(tile) });
  }

  protected override handleGameRequest(seat: number, id: number, bytes: Uint8Array): void {
    if (id === requests.PLAY_ALONE_CHOICE) {
      const isAsked = this.question?.seat === seat && this.askedSeat === seat;
      if (isAsked) this.handlePlayAlone(seat, requests.readRequest(requests.PLAY_ALONE_CHOICE, bytes)?.opt === 2);
    } else if (id === requests.GIVEN_TILES) {
      const given = requests.readRequest(requests.GIVEN_TILES, bytes);
      if (given) this.handleSwap(seat, [given.pai1, given.pai2, given.pai3]);
    } else if (id === messages.TILE_COUNTS) {
      this.sendCounter(seat);
    }
  }

  private handleSwap(seat: number, values: number[]): void {
    if (!this.exchangeQuestion?.isOpen(seat)) return;
    const hand = this.hands[seat]!;
    const holdsAllThree = without(hand, values).length === hand.length - 3;
    if (holdsAllThree) this.exchangeQuestion.submit(seat, values);
  }

  private sendCounter(seat: number): void {
    const hiddenHands = this.hands.filter((_, other) => other !== seat);
    const hiddenValues = hiddenHands.flat().map(cardValue);
    const plainValues = [...new Set(hiddenValues.filter((value) => !isFlower(value)))];
    const shengYuArr = plainValues.map((val) => ({ val, num: hiddenValues.filter((value) => value === val).length }));
    // All flowers are counted together, because they are all wild.
    const flowerCount = hiddenValues.filter(isFlower).length;

    if (flowerCount) shengYuArr.push({ val: FIRST_FLOWER, num: flowerCount });
    this.sendTo(seat, messages.TILE_COUNTS, { site: seat, shengYuArr });
  }

  protected override setAutoPlay(seat: number, status: number): void {
    super.setAutoPlay(seat, status);
    if (this.exchangeQuestion?.isOpen(seat)) this.exchangeQuestion.startTimer(seat);
  }

  // ---- reconnecting

  protected override restoreGameState(seat: number): void {
    if (!this.hands.length) return;

    const { tricks, exchangeQuestion } = this;
    const finishedSeats = tricks?.out ?? [];
    const playerData = this.seats.map((other) => {
      const hasGivenTiles = exchangeQuestion?.isOpen(other) === false;
      const playsAlone = other === this.landlord;
      return {
        // Counted from 1, or 0 if the player still has tiles.
        rank: finishedSeats.indexOf(other) + 1,
        HuanSate: Number(hasGivenTiles),
        isMingPai: Number(this.open[other]),
        Hou: Number(playsAlone),
      };
    });

    this.sendTo(seat, messages.HAND_STATE, {
      curr_opercode: this.openQuestionId,
      playerData,
      site: Math.max(0, this.askedSeat),
    });
    this.sendTo(seat, messages.MULTIPLIER, { intbeishu: this.multiple, fengding: this.maxMultiple });

    for (const other of this.seats) {
      if (this.open[other]) this.sendOpenHand(other, (id, draft) => this.sendTo(seat, id, draft));
    }

    if (tricks && !this.isOver) {
      this.sendTo(seat, messages.TURN, this.turnMessage(tricks.turn, tricks.last ? FOLLOW : LEAD));
    }

    if (exchangeQuestion?.isOpen(seat)) this.sendTo(seat, messages.GIVE_TILES_REQUEST, { site: seat });
    if (this.askedSeat === seat) this.sendTo(seat, messages.PLAY_ALONE_REQUEST, { site: seat });
  }

  /** The id of the question that players are being asked before the first play; 0 if there is none. */
  private get openQuestionId(): number {
    if (this.askedSeat >= 0) return messages.PLAY_ALONE_REQUEST;
    return this.exchangeQuestion ? messages.GIVE_TILES_REQUEST : 0;
  }

  override stop(): void {
    this.exchangeQuestion?.stop();
    super.stop();
  }
}

/**
 * In their first hand, players get a straight, consecutive pairs, consecutive triplets (a plane), bombs and wild tiles.
 */
const FIRST_HAND = tileValues('12345筒 334455条 777888万 1199万 2万 中中 发发发发 白白 夏兰').join(' ');

export const openTileDesk = (desk: Desk): TileDesk =>
  countBegunHand(desk) === 0 ? new TileDesk(desk, presetDeck(desk, tileGame, [FIRST_HAND])) : new TileDesk(desk);
