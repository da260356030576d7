import { sum } from '../../src/core/tools/sum.ts';
import { CoinState, type HandScores } from '../../src/core/wire/hall/coinRooms.ts';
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
import { affordableScores } from '../affordable.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { Desk, DeskGame } from '../Desk.ts';
import { countBegunHand } from '../mahjong/firstHand.ts';
import { WAIT_TIME, waitEndsOf } from '../mahjong/OutOfCoins.ts';
import { seconds } from '../Players.ts';
import { randomItem } from '../random.ts';
import { StepBarrier } from '../StepBarrier.ts';
import { adviceFor } from './advice.ts';
import { chooseMarketMove, prices } from './computer.ts';

const ROUNDS = 6;
/** Length of a round, in seconds. */
const ROUND_TIME = 40;
const CRYSTALS_PER_ROUND = 6;
const SHOP_SIZE = 6;
const HAND_SIZE = 13;
/**
 * Maximum time to wait until all players are ready, have seen the start of the game, have seen the result of a round,
 * and have bought new coins if they have none left, in seconds.
 */
const TIME_LIMITS = { ready: 20, start: 8, result: 12, coins: WAIT_TIME };
/** The id under which `StepBarrier` waits for players without coins. Unlike the others, it isn't that of a message. */
const COINS_DECISION = 0;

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

/** Everything about a player that lasts for the whole game. */
interface MarketPlayer {
  readonly seat: number;
  readonly market: Market;
  /** Coins won so far, or below 0 if they were lost. They are transferred at the end of the game. */
  wonCoins: number;
  /** Whether the player has run out of coins, and so doesn't take part until they have new ones. */
  isEliminated: boolean;
  /** The player's hand at the end of the last round. */
  lastHand: readonly MarketTile[];
  /** The new tiles that the player gets after the next merges. If there are none left, the tiles are random. */
  readonly gifts: MarketTile[];
}

const newPlayer = (seat: number): MarketPlayer => ({
  seat,
  market: emptyMarket(),
  wonCoins: 0,
  isEliminated: false,
  lastHand: [],
  gifts: [],
});

/** A player's result in one round. */
interface RoundResult {
  player: MarketPlayer;
  /** What the player's winning hand consists of, as in "平胡 宝牌×2"; empty if they have none. */
  handName: string;
  points: number;
  /** Coins won, or below 0 if they were lost. */
  payment: number;
  /** The player's place in this round; 1 for the best hand. */
  rank: number;
}

/** Players buy, move and merge tiles in several rounds. After each round, the hands are compared. */
export class MarketDesk implements DeskGame {
  readonly players: readonly MarketPlayer[];
  private round = 0;
  /** Whether players can make moves. False between two rounds. */
  private isOpen = false;
  /** When the round ends at the latest, in milliseconds. */
  private endsAt = 0;
  /** Timers that only run during a round: its end, and the next moves of the bots. */
  private stopTimers: Stop[] = [];
  private readonly stepBarrier: StepBarrier;
  /** The messages about the last round until the next one begins. Players who reconnect get them as well. */
  private result: { hands: object; scores: HandScores } | null = null;

  constructor(private readonly desk: Desk) {
    this.players = desk.players.map((_uid, seat) => newPlayer(seat));
    this.stepBarrier = new StepBarrier(desk);
    this.stepBarrier.waitForAll(tableRequests.OPT_READY, TIME_LIMITS.ready, () => this.startGame());
  }

  private startGame(): void {
    for (const { seat } of this.players) this.seatPlayer(seat);
    this.sendAll(messages.OPT_INIT, { currJu: 1, maxJu: 1, Room_id: this.desk.id });
    this.stepBarrier.waitForAll(messages.OPT_INIT, TIME_LIMITS.start, () => this.startRound());
  }

  // ---- the start of a round

  private startRound(): void {
    const { players } = this;
    this.round++;
    this.isOpen = true;
    this.endsAt = clock.now() + 1000 * ROUND_TIME;
    this.result = null;

    this.readmitPlayers();
    for (const player of players) prepareMarket(player);
    this.announceRound();

    // Players keep their hands in the following rounds.
    const isFirstRound = this.round === 1;
    if (isFirstRound) this.deal();

    for (const player of players) this.sendMarket(player);
    if (isFirstRound) {
      for (const player of players) this.send(player.seat, messages.GRANTED_TILES, describeHand(player));
    }
    for (const player of players) this.sendAdvice(player);

    this.stopTimers.push(clock.after(1000 * ROUND_TIME, () => this.endRound()));
    for (const player of players) {
      if (this.desk.isBot(player.seat)) this.scheduleBotMove(player, 1500 + Math.random() * 2500);
    }
  }

  /** Lets eliminated players who have bought coins play again. The new balances tell the clients about it. */
  private readmitPlayers(): void {
    const returningPlayers = this.players.filter((player) => player.isEliminated && this.coinsOf(player) > 0);
    for (const player of returningPlayers) player.isEliminated = false;
    if (returningPlayers.length) this.desk.broadcastBalances(this.balances);
  }

  private announceRound(): void {
    // Eliminated players don't move in this round, so they count as ready.
    for (const { seat, isEliminated } of this.players) {
      this.sendAll(messages.READY_STATE, { pSite: seat, readyState: Number(isEliminated) });
    }
    this.sendAll(messages.ROUND_START, { round: this.round, time: ROUND_TIME, maxRound: ROUNDS });
  }

  private deal(): void {
    for (const { market } of this.players) {
      for (let count = 0; count < HAND_SIZE; count++) insert(market.hand, randomTile());
    }

    const isFirstGame = countBegunHand(this.desk) === 0;
    // If the player has left before the deal, only bots are at the desk.
    const person = this.players.find(({ seat }) => !this.desk.isBot(seat));
    if (!isFirstGame || !person) return;

    person.market.hand = [...FIRST_GAME.hand];
    person.market.shop = [...FIRST_GAME.shop];
    person.gifts.push(FIRST_GAME.gift);
  }

  // ---- the end of a round

  /** Called when the time is over or all players are ready. */
  private endRound(): void {
    if (!this.isOpen) return;

    this.isOpen = false;
    for (const stop of this.stopTimers.splice(0)) stop();

    const results = this.settleRound();
    const hands = describeHands(results);
    this.sendAll(messages.ROUND_RESULT, hands);
    this.desk.broadcastBalances(this.balances);

    const playersWithCoins = this.players.filter((player) => this.coinsOf(player) > 0);
    const isLastRound = this.round === ROUNDS || playersWithCoins.length < 2;
    if (isLastRound) {
      this.desk.endHand(this.runningScores());
      return;
    }

    const scores = this.scoresOf(results);
    this.desk.broadcast(Hall.coinsPaid, scores);
    this.result = { hands, scores };
    // Eliminated players are offered coins again, but only until the next round begins.
    for (const player of this.players) if (player.isEliminated) this.setWaitEnd(player, TIME_LIMITS.result);
    this.stepBarrier.waitForAll(messages.ROUND_RESULT, TIME_LIMITS.result, () => this.waitForCoins());
  }

  /** Starts the next round once all players who have just run out of coins have bought new ones or given up. */
  private waitForCoins(): void {
    this.stepBarrier.waitForAll(COINS_DECISION, TIME_LIMITS.coins, () => {
      this.forgetWaitEnds();
      this.eliminateBroke();
      this.startRound();
    });

    for (const player of this.players) {
      const isDeciding = !this.desk.isBot(player.seat) && this.coinsOf(player) <= 0 && !player.isEliminated;
      if (isDeciding) this.setWaitEnd(player, TIME_LIMITS.coins);
      else this.stepBarrier.confirmSeat(player.seat, COINS_DECISION);
    }
  }

  /** Sets how long the player is offered coins, in seconds. */
  private setWaitEnd(player: MarketPlayer, time: number): void {
    waitEndsOf(this.desk.hall).set(this.uidOf(player), seconds() + time);
  }

  private forgetWaitEnds(): void {
    for (const player of this.players) waitEndsOf(this.desk.hall).delete(this.uidOf(player));
  }

  /** Compares the hands, adds what each player has won or lost to their coins, and returns the result of each player. */
  private settleRound(): RoundResult[] {
    const worths = this.players.map(({ isEliminated, market }) => (isEliminated ? null : worthOf(market.hand)));
    const points = worths.map((worth) => (worth ? totalMultiple(worth) : 0));
    const payments = this.paymentsFor(points);

    for (const player of this.players) {
      player.wonCoins += payments[player.seat]!;
      player.lastHand = [...player.market.hand];
    }

    // Players who have no coins left come last.
    const rankedPoints = this.players.map((player) => (this.coinsOf(player) > 0 ? points[player.seat]! : -1));
    return this.players.map((player) => ({
      player,
      handName: worths[player.seat]?.causes.join(' ') ?? '',
      points: points[player.seat]!,
      payment: payments[player.seat]!,
      rank: 1 + rankedPoints.filter((otherPoints) => otherPoints > rankedPoints[player.seat]!).length,
    }));
  }

  /**
   * Returns what each seat wins or loses. Every two players settle the difference between their points. Nobody pays more
   * than they have.
   */
  private paymentsFor(points: readonly number[]): number[] {
    const ticket = coinRoomRow(this.desk.room)?.roomticket ?? 1;
    const pointsInPlay = points.filter((_points, seat) => !this.players[seat]!.isEliminated);

    const scores = this.players.map(({ seat, isEliminated }) => {
      if (isEliminated) return 0;
      return sum(pointsInPlay.map((otherPoints) => (points[seat]! - otherPoints) * ticket));
    });

    const payments = affordableScores(scores, this.balances);
    return payments.map((payment, seat) => this.desk.payoutOf(seat, payment));
  }

  private scoresOf(results: readonly RoundResult[]): HandScores {
    const players = results.map(({ player, payment, rank }) => {
      const coins = this.coinsOf(player);
      return {
        user_id: this.uidOf(player),
        real_score: payment,
        cur_score: coins - payment,
        rank,
        is_kick: Number(coins <= 0),
      };
    });

    return { desk_id: this.desk.id, is_over: 0, extradata: '', players };
  }

  /**
   * Eliminates players without coins. Also announces those who were already eliminated: they are offered coins after
   * every round, and this message closes the offer.
   */
  private eliminateBroke(): void {
    for (const player of this.players) {
      if (this.coinsOf(player) > 0) continue;
      player.isEliminated = true;
      this.desk.broadcast(Hall.playerOutOfCoins, { op_user_id: this.uidOf(player) });
    }
  }

  // ---- coins

  private coinsOf({ seat, wonCoins }: MarketPlayer): number {
    return this.desk.plan.balance(seat) + wonCoins;
  }

  private get balances(): number[] {
    return this.players.map((player) => this.coinsOf(player));
  }

  coinStatusOf(seat: number): number {
    return this.players[seat]!.isEliminated ? CoinState.OUT : 0;
  }

  admitDefeat(seat: number): void {
    const player = this.players[seat]!;
    // Otherwise, players could give up to avoid paying for a round.
    if (this.coinsOf(player) > 0) return;

    player.isEliminated = true;
    this.stepBarrier.confirmSeat(seat, COINS_DECISION);
  }

  /** For players who were eliminated before, the new balance is only announced when they return in the next round. */
  handleNewBalance(seat: number): void {
    const player = this.players[seat]!;
    if (!player.isEliminated) this.desk.broadcastBalances(this.balances);
    if (this.coinsOf(player) > 0) this.stepBarrier.confirmSeat(seat, COINS_DECISION);
  }

  runningScores(): number[] {
    return this.players.map(({ wonCoins }) => wonCoins);
  }

  // ---- moves

  handleRequest(seat: number, id: number, bytes: Uint8Array): void {
    const player = this.players[seat]!;
    this.stepBarrier.confirmSeat(seat, id);

    if (id === tableRequests.OPT_RECONECT) {
      this.restore(player);
      // A reloaded page no longer confirms the beginning of the game.
      this.stepBarrier.confirmSeat(seat, messages.OPT_INIT);
    } else if (id === requests.MOVE) {
      const move = requests.readRequest(requests.MOVE, bytes);
      if (move) this.handleMove(player, move);
    } else if (id === requests.LAST_HAND) {
      const request = requests.readRequest(requests.LAST_HAND, bytes);
      if (request) this.sendLastHand(seat, request.playersite);
    }
  }

  /** Makes a player's move and replies to it. `ret` is 0 in the reply if the move was possible, and 1 if it wasn't. */
  private handleMove(player: MarketPlayer, request: Required<Move> & { callbackid: number }): void {
    const { seat, market, isEliminated } = player;
    const mayMove = this.isOpen && !market.isReady && !isEliminated;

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
    this.finishMove(player, request.act);
    if (request.act === MOVE_CODE.ready) return;

    this.send(seat, messages.CRYSTALS, { pSite: seat, count: market.crystals });
    this.send(seat, messages.HAND_STATE, describeHand(player));
    this.sendAdvice(player);
  }

  /** Does what only the server can do after a move: hands out new tiles, or ends the round once everybody is ready. */
  private finishMove(player: MarketPlayer, act: number): void {
    const { seat, market } = player;
    if (act === MOVE_CODE.refresh) {
      market.shop = randomShop();
      this.sendShop(player);
    } else if (act === MOVE_CODE.merge) {
      this.giveMergeTile(player);
    } else if (act === MOVE_CODE.ready) {
      this.sendAll(messages.READY_STATE, { pSite: seat, readyState: 1 });
      if (this.players.every((other) => other.market.isReady)) this.endRound();
    }
  }

  /** Gives the player a new tile after a merge. It goes to the hand, or to an empty box if the hand is full. */
  private giveMergeTile({ seat, market: { hand, boxes }, gifts }: MarketPlayer): void {
    const tile = gifts.shift() ?? randomTile();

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
  private scheduleBotMove(bot: MarketPlayer, delay: number): void {
    this.stopTimers.push(clock.after(delay, () => this.moveForBot(bot)));
  }

  /** Makes one move for a bot. Further moves follow until the bot is ready or the round ends. */
  private moveForBot(bot: MarketPlayer): void {
    const { market } = bot;
    if (!this.isOpen || market.isReady) return;

    const move = chooseMarketMove(market);
    applyMove(market, move, prices);
    this.finishMove(bot, move.act);

    const isDone = move.act === MOVE_CODE.ready;
    if (!isDone) this.scheduleBotMove(bot, 400 + Math.random() * 1200);
  }

  // ---- messages to the players

  private sendMarket(player: MarketPlayer): void {
    const { seat, market } = player;
    this.send(seat, messages.CRYSTALS, { pSite: seat, count: market.crystals });
    this.send(seat, messages.BAG, { pSite: seat, paiInfo: market.boxes.map(toSentTile) });
    this.sendShop(player);
  }

  private sendShop({ seat, market: { shop, isLocked } }: MarketPlayer): void {
    this.send(seat, messages.SHOP, { pSite: seat, shopLock: Number(isLocked), cardInfo: shop.map(toSentTile) });
  }

  private sendAdvice({ seat, market }: MarketPlayer): void {
    if (this.desk.isBot(seat)) return;
    this.send(seat, messages.RECOMMENDED_HANDS, { pSite: seat, ...adviceFor(market) });
  }

  private sendLastHand(seat: number, playersite: number): void {
    const lastHand = this.players[playersite]?.lastHand ?? [];
    this.send(seat, messages.LAST_HAND, { playersite, handInfos: lastHand.map(toSentTile) });
  }

  /** Sends the whole table to a player who reconnects. */
  private restore(player: MarketPlayer): void {
    const { seat } = player;
    this.seatPlayer(seat);

    const { cardInfo: handInfos, score: typeScore, ...worth } = describeHand(player);
    const secondsLeft = Math.max(0, Math.ceil((this.endsAt - clock.now()) / 1000));
    this.send(seat, messages.OPT_RECONECT, {
      now_round: this.round,
      max_round: ROUNDS,
      time: secondsLeft,
      handInfos,
      typeScore,
      ...worth,
    });

    const hasBegun = this.round > 0;
    if (!hasBegun) return;

    this.sendMarket(player);
    for (const { seat: otherSeat, market } of this.players)
      this.send(seat, messages.READY_STATE, { pSite: otherSeat, readyState: Number(market.isReady) });
    this.sendAdvice(player);

    if (!this.result) return;
    this.send(seat, messages.ROUND_RESULT, this.result.hands);
    this.desk.hall.push(this.uidOf(player), Hall.coinsPaid, this.result.scores);
  }

  stop(): void {
    for (const stop of this.stopTimers.splice(0)) stop();
    this.stepBarrier.stop();
    this.forgetWaitEnds();
  }

  private uidOf({ seat }: MarketPlayer): number {
    return this.desk.players[seat]!;
  }

  private seatPlayer(seat: number): void {
    const { plan, id: deskId, seatedPlayers: playerArr } = this.desk;
    this.send(seat, messages.OPT_REFLASH_SITE, { gameId: plan.gameId, deskId, playerArr });
  }

  private sendAll<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    for (const { seat } of this.players) this.send(seat, id, draft);
  }

  private send<L>(seat: number, id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    if (!this.desk.isBot(seat)) this.desk.send(seat, id, messages.encode(id, draft));
  }
}

/**
 * Gives the player new crystals (the money of the market game) and, unless they have locked their shop, new tiles to
 * buy.
 */
function prepareMarket({ market, isEliminated }: MarketPlayer): void {
  market.crystals += CRYSTALS_PER_ROUND;
  market.isReady = isEliminated;
  if (!market.isLocked) market.shop = randomShop();
  market.isLocked = false;
}

/** The index of the box to which a merge has moved the merged tile, or -1 if the tile is in the hand. */
const mergedBoxIndex = (before: Market, after: Market): number =>
  after.boxes.findIndex((tile, index) => tile.flag === MERGED && tile !== before.boxes[index]);

/** Returns a player's hand and what it is worth, as sent to this player. */
function describeHand({ seat, market: { hand } }: MarketPlayer) {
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

/** Returns all players' hands at the end of a round, as sent to everybody. */
function describeHands(results: readonly RoundResult[]) {
  const playerInfos = results.map(({ player, handName, points, payment, rank }) => ({
    pSite: player.seat,
    handInfos: player.lastHand.map(toSentTile),
    score: points,
    huName: handName,
    jiesuanfen: payment,
    rankNum: rank,
  }));

  return { playerInfos };
}
