import { sum } from '../../src/core/tools/sum.ts';
import type { HandScores } from '../../src/core/wire/hall/coinRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import { tileValues } from '../../src/table/board/notation.ts';
import type { Draft } from '../../src/table/protocol/layouts.ts';
import { requests as tableRequests } from '../../src/table/protocol/requests.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import {
  applyMove,
  copyMarket,
  emptyMarket,
  handCapacity,
  insert,
  MARKED,
  type Market,
  type MarketTile,
  MERGED,
  MOVE_CODE,
  type Move,
} from '../../src/variants/zzq/Market.ts';
import { messages, requests } from '../../src/variants/zzq/messages.ts';
import { totalMultiple, worthOf } from '../../src/variants/zzq/worth.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { Desk, DeskGame } from '../Desk.ts';
import { countBegunHand } from '../mahjong/firstHand.ts';
import { randomItem } from '../random.ts';
import { StepBarrier } from '../StepBarrier.ts';
import { adviceFor } from './advice.ts';
import { chooseMarketMove, prices } from './computer.ts';
import { shareUnpaid } from './shareUnpaid.ts';

const ROUNDS = 6;
/** Length of a round, in seconds. */
const ROUND_TIME = 40;
const CRYSTALS_PER_ROUND = 6;
const SHOP_SIZE = 6;
const HAND_SIZE = 13;
/**
 * Maximum time to wait until all players are ready, have seen the start of the game, and have seen the result of a
 * round, in seconds.
 */
const TIME_LIMITS = { ready: 20, start: 8, result: 12 };

const randomTile = (): MarketTile => {
  const isMarked = Math.random() < 0.08;
  return { value: randomItem(PLAIN_VALUES), flag: isMarked ? MARKED : 0 };
};
const randomShop = () => Array.from({ length: SHOP_SIZE }, randomTile);
const toSentTile = ({ value, flag }: MarketTile) => ({ paiVal: value, paiFlag: flag });

const tiles = (text: string, flag = 0): MarketTile[] => tileValues(text).map((value) => ({ value, flag }));
/**
 * A player's first game is arranged: four equal tiles can be merged into one that counts as a whole set, and the shop
 * offers a tile that the hand then needs.
 */
const FIRST_GAME = {
  hand: [...tiles('白', MARKED), ...tiles('2222345条 123万 中中')],
  shop: [...tiles('中 5筒 8万 西 8条'), ...tiles('西', MARKED)],
  gift: tiles('白')[0]!,
};

/** The coin status of players who no longer take part. */
const ELIMINATED = 3;

/** How a player has done in one round of the market game. */
interface RoundResult {
  /** Name of the player's winning hand; empty if they have none. */
  handName: string;
  points: number;
  /** Coins won, or below 0 if they were lost. */
  payment: number;
  /** The player's place in this round; 1 for the best hand. */
  rank: number;
}

/** The index of the box to which a merge has moved the merged tile, or -1 if the tile is in the hand. */
const mergedBoxIndex = (before: Market, after: Market): number =>
  after.boxes.findIndex((tile, index) => tile.flag === MERGED && tile !== before.boxes[index]);

/** Players buy, move and merge tiles in several rounds. After each round, the hands are compared. */
export class MarketDesk implements DeskGame {
  readonly markets: Market[];
  /** The coins that each seat has won or lost so far. */
  private readonly sums: number[];
  private readonly eliminated = new Set<number>();
  /** The hands at the end of the last round. */
  private lastHands: MarketTile[][] = [];
  private round = 0;
  private endsAt = 0;
  private isOpen = false;
  private stopTimers: Stop[] = [];
  private readonly stepBarrier: StepBarrier;
  /** The result of the last round, which players who reconnect get as well. */
  private result: { hands: object; scores: HandScores } | null = null;
  /** The new tiles that players get after their next merges, by seat. Without an entry, the tile is random. */
  private readonly gifts: MarketTile[][];

  constructor(private readonly desk: Desk) {
    this.stepBarrier = new StepBarrier(desk);
    this.markets = desk.players.map(emptyMarket);
    this.sums = desk.players.map(() => 0);
    this.gifts = desk.players.map(() => []);
    this.stepBarrier.waitForAll(tableRequests.OPT_READY, TIME_LIMITS.ready, () => {
      for (const seat of this.seats) this.seatPlayer(seat);
      this.sendAll(messages.OPT_INIT, { currJu: 1, maxJu: 1, Room_id: desk.id });
      this.stepBarrier.waitForAll(messages.OPT_INIT, TIME_LIMITS.start, () => this.begin());
    });
  }

  private get seats(): number[] {
    return [...this.desk.players.keys()];
  }

  // ---- a round

  private begin(): void {
    this.round++;
    this.isOpen = true;
    this.result = null;
    this.endsAt = clock.now() + 1000 * ROUND_TIME;

    // Players who have bought coins in the meantime play again. Their balance tells all clients so.
    const returningSeats = [...this.eliminated].filter((seat) => this.coinsOf(seat) > 0);
    for (const seat of returningSeats) this.eliminated.delete(seat);
    if (returningSeats.length) this.sendBalances();

    for (const seat of this.seats) this.prepareMarket(seat);
    this.announceRound();

    // Players keep their hands in the following rounds.
    const isFirstRound = this.round === 1;
    if (isFirstRound) this.deal();
    this.showTiles(isFirstRound);

    this.stopTimers.push(clock.after(1000 * ROUND_TIME, () => this.end()));
    for (const seat of this.seats) {
      if (this.desk.isBot(seat)) this.scheduleBotMove(seat, 1500 + Math.random() * 2500);
    }
  }

  private announceRound(): void {
    // Eliminated players don't move in this round, so they count as ready.
    for (const seat of this.seats) {
      this.sendAll(messages.READY_STATE, { pSite: seat, readyState: Number(this.eliminated.has(seat)) });
    }
    this.sendAll(messages.ROUND_START, { round: this.round, time: ROUND_TIME, maxRound: ROUNDS });
  }

  /** Shows all players what they can buy, what their tiles could become and, in the first round, their new hands. */
  private showTiles(areHandsNew: boolean): void {
    for (const seat of this.seats) this.sendMarket(seat);
    if (areHandsNew) {
      for (const seat of this.seats) this.send(seat, messages.GRANTED_TILES, this.worthFor(seat));
    }
    for (const seat of this.seats) this.sendAdvice(seat);
  }

  /**
   * Gives the player new crystals (the money of the market game) and, unless they have locked their shop, new tiles to
   * buy.
   */
  private prepareMarket(seat: number): void {
    const market = this.markets[seat]!;
    market.crystals += CRYSTALS_PER_ROUND;
    market.isReady = this.eliminated.has(seat);
    if (!market.isLocked) market.shop = randomShop();
    market.isLocked = false;
  }

  private deal(): void {
    for (const { hand } of this.markets) {
      for (let count = 0; count < HAND_SIZE; count++) insert(hand, randomTile());
    }

    const isFirstGame = countBegunHand(this.desk) === 0;
    // If the player has left before the deal, only bots are at the desk.
    const seat = this.seats.find((otherSeat) => !this.desk.isBot(otherSeat));
    if (!isFirstGame || seat === undefined) return;

    const market = this.markets[seat]!;
    market.hand = [...FIRST_GAME.hand];
    market.shop = [...FIRST_GAME.shop];
    this.gifts[seat]!.push(FIRST_GAME.gift);
  }

  private end(): void {
    if (!this.isOpen) return;

    this.isOpen = false;
    for (const stop of this.stopTimers.splice(0)) stop();

    const results = this.settleRound();
    this.lastHands = this.markets.map(({ hand }) => [...hand]);

    const hands = this.describeHands(results);
    this.sendAll(messages.ROUND_RESULT, hands);
    this.sendBalances();

    const seatsWithCoins = this.seats.filter((seat) => this.coinsOf(seat) > 0);
    const isLastRound = this.round === ROUNDS || seatsWithCoins.length < 2;
    if (isLastRound) {
      this.desk.endHand(this.sums);
      return;
    }

    const scores = this.scoresOf(results);
    this.desk.broadcast(Hall.coinsPaid, scores);
    this.result = { hands, scores };
    this.stepBarrier.waitForAll(messages.ROUND_RESULT, TIME_LIMITS.result, () => {
      this.eliminateBroke();
      this.begin();
    });
  }

  /** Compares the hands, adds the payments to `sums`, and returns the result of each seat. */
  private settleRound(): RoundResult[] {
    const worths = this.markets.map(({ hand }, seat) => (this.eliminated.has(seat) ? null : worthOf(hand)));
    const points = worths.map((worth) => (worth ? totalMultiple(worth) : 0));
    const payments = this.payments(points);
    for (const seat of this.seats) this.sums[seat]! += payments[seat]!;

    return this.seats.map((seat) => ({
      handName: worths[seat]?.name ?? '',
      points: points[seat]!,
      payment: payments[seat]!,
      rank: 1 + points.filter((otherPoints) => otherPoints > points[seat]!).length,
    }));
  }

  private describeHands(results: readonly RoundResult[]) {
    const playerInfos = results.map(({ handName, points, payment, rank }, seat) => ({
      pSite: seat,
      handInfos: this.markets[seat]!.hand.map(toSentTile),
      score: points,
      huName: handName,
      jiesuanfen: payment,
      rankNum: rank,
    }));

    return { playerInfos };
  }

  private sendBalances(): void {
    const players = this.desk.players.map((user_id, seat) => ({ user_id, gold: this.coinsOf(seat) }));
    this.desk.broadcast(Hall.deskBalancesChanged, { type: 0, players });
  }

  private scoresOf(results: readonly RoundResult[]): HandScores {
    const players = results.map(({ payment, rank }, seat) => ({
      user_id: this.desk.players[seat]!,
      real_score: payment,
      cur_score: this.coinsOf(seat) - payment,
      rank,
      is_kick: Number(this.coinsOf(seat) <= 0),
    }));

    return { desk_id: this.desk.id, is_over: 0, extradata: '', players };
  }

  /**
   * Players without coins no longer take part. Also announced for those who were already out, because they are offered
   * coins after every round, and the offer closes now.
   */
  private eliminateBroke(): void {
    for (const seat of this.seats) {
      if (this.coinsOf(seat) > 0) continue;
      this.eliminated.add(seat);
      this.desk.broadcast(Hall.playerOutOfCoins, { op_user_id: this.desk.players[seat]! });
    }
  }

  coinStatusOf(seat: number): number {
    return this.eliminated.has(seat) ? ELIMINATED : 0;
  }

  private coinsOf(seat: number): number {
    return this.desk.plan.balance(seat) + this.sums[seat]!;
  }

  /** Every two players settle the difference between their hands. Nobody pays more than they have. */
  private payments(points: readonly number[]): number[] {
    const ticket = coinRoomRow(this.desk.room)?.roomticket ?? 1;
    const playingSeats = this.seats.filter((seat) => !this.eliminated.has(seat));
    const payments = this.seats.map((seat) => {
      if (this.eliminated.has(seat)) return 0;
      const gains = playingSeats.map((otherSeat) => (points[seat]! - points[otherSeat]!) * ticket);
      return Math.max(sum(gains), -this.coinsOf(seat));
    });

    return shareUnpaid(payments).map((payment, seat) => this.desk.payoutOf(seat, payment));
  }

  runningScores(): readonly number[] {
    return this.sums;
  }

  // ---- moves

  handleRequest(seat: number, id: number, bytes: Uint8Array): void {
    this.stepBarrier.confirmSeat(seat, id);

    if (id === tableRequests.OPT_RECONECT) {
      this.restore(seat);
      // A reloaded page no longer confirms the beginning of the game.
      this.stepBarrier.confirmSeat(seat, messages.OPT_INIT);
    } else if (id === requests.MOVE) {
      const move = requests.readRequest(requests.MOVE, bytes);
      if (move) this.move(seat, move);
    } else if (id === requests.LAST_HAND) {
      const request = requests.readRequest(requests.LAST_HAND, bytes);
      if (request) this.sendLastHand(seat, request.playersite);
    }
  }

  /** Makes a player's move and replies to it. `ret` is 0 in the reply if the move was possible, and 1 if it wasn't. */
  private move(seat: number, request: Required<Move> & { callbackid: number }): void {
    const market = this.markets[seat]!;
    const mayMove = this.isOpen && !market.isReady && !this.eliminated.has(seat);

    // The move is made on a copy, which only replaces the market if the move was possible.
    const changed = copyMarket(market);
    const isDone = mayMove && applyMove(changed, request, prices);

    const isMerge = request.act === MOVE_CODE.merge;
    const reply = { ...request, optIdx1: isMerge ? mergedBoxIndex(market, changed) : request.optIdx1 };
    if (!isDone) {
      this.send(seat, messages.MOVE_REPLY, { ...reply, ret: 1 });
      this.send(seat, messages.ERROR_TEXT, { pSite: seat, errinfo: mayMove ? '操作失败' : '本轮已结束' });
      return;
    }

    Object.assign(market, changed);
    // The client has to apply a merge before it gets the new tile, so the reply is sent first.
    this.send(seat, messages.MOVE_REPLY, { ...reply, ret: 0 });
    this.afterMove(seat, request.act);
  }

  /** Handles the consequences of a move, and notifies the players. */
  private afterMove(seat: number, act: number): void {
    const market = this.markets[seat]!;
    if (act === MOVE_CODE.ready) {
      this.sendAll(messages.READY_STATE, { pSite: seat, readyState: 1 });
      if (this.markets.every(({ isReady }) => isReady)) this.end();
      return;
    }

    if (act === MOVE_CODE.refresh) {
      market.shop = randomShop();
      this.sendShop(seat);
    }

    if (act === MOVE_CODE.merge) this.giveMergeTile(seat);
    this.send(seat, messages.CRYSTALS, { pSite: seat, count: market.crystals });
    this.send(seat, messages.HAND_STATE, this.worthFor(seat));
    this.sendAdvice(seat);
  }

  /** Gives the player a new tile after a merge. It goes to the hand, or to an empty box if the hand is full. */
  private giveMergeTile(seat: number): void {
    const { hand, boxes } = this.markets[seat]!;
    const tile = this.gifts[seat]!.shift() ?? randomTile();

    const hasRoomInHand = hand.length < handCapacity(hand);
    if (hasRoomInHand) {
      insert(hand, tile);
      this.send(seat, messages.MERGED_TILE, { ...toSentTile(tile), type: 1, toIndex: hand.indexOf(tile) });
      return;
    }

    const emptyBox = boxes.findIndex(({ value }) => !value);
    boxes[emptyBox] = tile;
    this.send(seat, messages.MERGED_TILE, { ...toSentTile(tile), type: 0, toIndex: emptyBox });
  }

  // ---- bots

  /** Makes the bot's next move after `delay` milliseconds, so that bots take about as long as people. */
  private scheduleBotMove(seat: number, delay: number): void {
    this.stopTimers.push(clock.after(delay, () => this.moveForBot(seat)));
  }

  /** Makes one move for a bot. Further moves follow until the bot is ready or the round ends. */
  private moveForBot(seat: number): void {
    const market = this.markets[seat]!;
    if (!this.isOpen || market.isReady) return;

    const move = chooseMarketMove(market);
    applyMove(market, move, prices);
    if (move.act === MOVE_CODE.ready) {
      this.afterMove(seat, MOVE_CODE.ready);
      return;
    }

    if (move.act === MOVE_CODE.refresh) market.shop = randomShop();
    if (move.act === MOVE_CODE.merge) this.giveMergeTile(seat);
    this.scheduleBotMove(seat, 400 + Math.random() * 1200);
  }

  // ---- messages to the players

  private worthFor(seat: number) {
    const { hand } = this.markets[seat]!;
    const { name, times, more, canWin } = worthOf(hand);
    return {
      pSite: seat,
      cardInfo: hand.map(toSentTile),
      score: times,
      huName: name,
      canHu: Number(canWin),
      score_1: more,
    };
  }

  private sendShop(seat: number): void {
    const { shop, isLocked } = this.markets[seat]!;
    this.send(seat, messages.SHOP, { pSite: seat, shopLock: Number(isLocked), cardInfo: shop.map(toSentTile) });
  }

  private sendMarket(seat: number): void {
    const { boxes, crystals } = this.markets[seat]!;
    this.send(seat, messages.CRYSTALS, { pSite: seat, count: crystals });
    this.send(seat, messages.BAG, { pSite: seat, paiInfo: boxes.map(toSentTile) });
    this.sendShop(seat);
  }

  private sendAdvice(seat: number): void {
    if (this.desk.isBot(seat)) return;
    this.send(seat, messages.RECOMMENDED_HANDS, { pSite: seat, ...adviceFor(this.markets[seat]!) });
  }

  private sendLastHand(seat: number, playersite: number): void {
    this.send(seat, messages.LAST_HAND, { playersite, handInfos: (this.lastHands[playersite] ?? []).map(toSentTile) });
  }

  private restore(seat: number): void {
    this.seatPlayer(seat);

    const { hand } = this.markets[seat]!;
    const { name, times, more, canWin } = worthOf(hand);
    const secondsLeft = Math.max(0, Math.ceil((this.endsAt - clock.now()) / 1000));

    this.send(seat, messages.OPT_RECONECT, {
      now_round: this.round,
      max_round: ROUNDS,
      time: secondsLeft,
      pSite: seat,
      handInfos: hand.map(toSentTile),
      typeScore: times,
      huName: name,
      canHu: Number(canWin),
      score_1: more,
    });
    if (!this.round) return;

    this.sendMarket(seat);
    for (const [otherSeat, { isReady }] of this.markets.entries())
      this.send(seat, messages.READY_STATE, { pSite: otherSeat, readyState: Number(isReady) });
    this.sendAdvice(seat);
    if (!this.result) return;

    this.send(seat, messages.ROUND_RESULT, this.result.hands);
    this.desk.hall.push(this.desk.players[seat]!, Hall.coinsPaid, this.result.scores);
  }

  stop(): void {
    for (const stop of this.stopTimers.splice(0)) stop();
    this.stepBarrier.stop();
  }

  private seatPlayer(seat: number): void {
    const { plan, id: deskId, seatedPlayers: playerArr } = this.desk;
    this.send(seat, messages.OPT_REFLASH_SITE, { gameId: plan.gameId, deskId, playerArr });
  }

  private sendAll<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    for (const seat of this.seats) this.send(seat, id, draft);
  }

  private send<L>(seat: number, id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    if (!this.desk.isBot(seat)) this.desk.send(seat, id, messages.encode(id, draft));
  }
}
