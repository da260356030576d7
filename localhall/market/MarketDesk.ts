import { ByteBuffer } from '../../src/core/wire/ByteBuffer.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import { suitOf } from '../../src/table/board/Board.ts';
import { type Layout, readBody } from '../../src/table/protocol/layouts.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import {
  ACT,
  copy,
  emptyMarket,
  insert,
  MARKED,
  type Market,
  type MarketTile,
  MERGED,
  type Move,
  roomOf,
  run,
} from '../../src/variants/zzq/Market.ts';
import { messages, requests } from '../../src/variants/zzq/messages.ts';
import { nearest, total, worthOf } from '../../src/variants/zzq/worth.ts';
import type { Desk, DeskGame } from '../Desk.ts';
import { Everybody } from '../Everybody.ts';
import { rowOf } from '../rowOf.ts';
import { choose, prices } from './computer.ts';

/** How many there are: rounds, seconds and crystals for each, tiles in the shop and in the first hand. */
const [ROUNDS, SECONDS, CRYSTALS, SHOP, FIRST] = [6, 40, 6, 6, 13];
/** Seconds to be ready, to see the start, and the result of a round. */
const LIMIT = { ready: 20, start: 8, result: 12 };

const anyTile = (): MarketTile => {
  const isMarked = Math.random() < 0.08;
  return { value: PLAIN_VALUES[Math.floor(Math.random() * PLAIN_VALUES.length)]!, flag: isMarked ? MARKED : 0 };
};
const told = ({ value, flag }: MarketTile) => ({ paiVal: value, paiFlag: flag });

/** Rounds of buying, moving and merging tiles; after each the hands are compared. */
export class MarketDesk implements DeskGame {
  readonly markets: Market[];
  /** Coins won and lost so far. */
  private readonly sums: number[];
  private readonly gone = new Set<number>();
  /** The hands at the end of the last round. */
  private last: MarketTile[][] = [];
  private round = 0;
  private endsAt = 0;
  private isOpen = false;
  private stops: Stop[] = [];
  private readonly everybody: Everybody;

  constructor(private readonly desk: Desk) {
    this.everybody = new Everybody(desk);
    this.markets = desk.players.map(emptyMarket);
    this.sums = desk.players.map(() => 0);
    this.everybody.await(100, LIMIT.ready, () => {
      for (const seat of this.seats) this.seatPlayer(seat);
      this.sendAll(101, { currJu: 1, maxJu: 1, Room_id: desk.id });
      this.everybody.await(101, LIMIT.start, () => this.begin());
    });
  }

  private get seats(): number[] {
    return [...this.desk.players.keys()];
  }

  // ---- a round

  private begin(): void {
    this.round++;
    this.isOpen = true;
    this.endsAt = clock.now() + 1000 * SECONDS;
    for (const seat of this.seats) {
      const market = this.markets[seat]!;
      Object.assign(market, { crystals: market.crystals + CRYSTALS, isReady: this.gone.has(seat) });
      if (!market.isLocked) market.shop = Array.from({ length: SHOP }, anyTile);
      market.isLocked = false;
    }
    for (const seat of this.seats)
      for (const at of this.seats) this.send(at, 316, { pSite: seat, readyState: Number(this.gone.has(seat)) });
    this.sendAll(300, { round: this.round, time: SECONDS, maxRound: ROUNDS });
    for (const seat of this.seats) this.tellAll(seat);
    if (this.round === 1) this.deal();
    this.stops.push(clock.after(1000 * SECONDS, () => this.end()));
    for (const seat of this.seats) if (this.desk.isComputer(seat)) this.playFor(seat);
  }

  private deal(): void {
    for (const seat of this.seats) {
      const { hand } = this.markets[seat]!;
      for (let count = 0; count < FIRST; count++) insert(hand, anyTile());
      this.send(seat, 318, this.worthFor(seat));
    }
  }

  private end(): void {
    if (!this.isOpen) return;
    this.isOpen = false;
    for (const stop of this.stops.splice(0)) stop();
    const { desk, seats, markets } = this;
    const worths = markets.map(({ hand }, seat) => (this.gone.has(seat) ? null : worthOf(hand)));
    const points = worths.map((worth) => (worth ? total(worth) : 0));
    const paid = this.payments(points);
    for (const seat of seats) this.sums[seat]! += paid[seat]!;
    const ranks = points.map((own) => 1 + points.filter((other) => other > own).length);
    this.last = markets.map(({ hand }) => [...hand]);
    this.sendAll(302, {
      playerInfos: seats.map((pSite) => ({
        pSite,
        handInfos: markets[pSite]!.hand.map(told),
        score: points[pSite]!,
        huName: worths[pSite]?.name ?? '',
        jiesuanfen: paid[pSite]!,
        rankNum: ranks[pSite]!,
      })),
    });
    const left = seats.map((seat) => this.coinsOf(seat));
    desk.tell(13050, { type: 0, players: desk.players.map((user_id, seat) => ({ user_id, gold: left[seat] })) });
    if (this.round === ROUNDS || left.filter((coins) => coins > 0).length < 2) {
      desk.end(this.sums);
      return;
    }
    const players = desk.players.map((user_id, seat) => ({
      user_id,
      real_score: paid[seat],
      cur_score: left[seat]! - paid[seat]!,
      rank: ranks[seat],
      is_kick: Number(left[seat]! <= 0),
    }));
    desk.tell(13009, { desk_id: desk.id, is_over: 0, extradata: '', players });
    for (const seat of seats) if (left[seat]! <= 0) this.gone.add(seat);
    this.everybody.await(302, LIMIT.result, () => this.begin());
  }

  private coinsOf(seat: number): number {
    return this.desk.plan.balance(seat) + this.sums[seat]!;
  }

  /** Between each two players the difference of their hands; nobody pays more than he has. */
  private payments(points: readonly number[]): number[] {
    const ticket = rowOf(this.desk.room)?.roomticket ?? 1;
    const playing = this.seats.filter((seat) => !this.gone.has(seat));
    const paid = this.seats.map((seat) => {
      if (this.gone.has(seat)) return 0;
      const sum = playing.reduce((all, other) => all + (points[seat]! - points[other]!) * ticket, 0);
      return Math.max(sum, -this.coinsOf(seat));
    });
    // What somebody couldn't pay the greatest winner goes without.
    paid[paid.indexOf(Math.max(...paid))]! -= paid.reduce((sum, one) => sum + one, 0);
    return paid;
  }

  paid(): readonly number[] {
    return this.sums;
  }

  // ---- moves

  hear(seat: number, id: number, bytes: Uint8Array): void {
    this.everybody.hear(seat, id);
    const layout = (requests as Record<number, Layout>)[id];
    const request = layout && bytes.length ? (readBody(layout, new ByteBuffer(bytes)) as any) : null;
    if (id === 503) this.restore(seat);
    else if (id === 301 && request) this.move(seat, request);
    else if (id === 303 && request) this.tellLast(seat, request.playersite);
  }

  private move(seat: number, request: Required<Move> & { callbackid: number }): void {
    const market = this.markets[seat]!;
    const mayMove = this.isOpen && !market.isReady && !this.gone.has(seat);
    const changed = copy(market);
    const isDone = mayMove && run(changed, request, prices);
    // Where a merged tile has gone: into a box, or -1 for the hand.
    const merged = changed.boxes.findIndex((tile, box) => tile.flag === MERGED && tile !== market.boxes[box]);
    const optIdx1 = request.act === ACT.merge ? merged : request.optIdx1;
    if (isDone) Object.assign(market, changed);
    // The answer comes first: what is pushed before it would count twice.
    this.send(seat, 301, { ...request, optIdx1, ret: isDone ? 0 : 1 });
    if (isDone) this.after(seat, request.act);
    else this.send(seat, 317, { pSite: seat, errinfo: mayMove ? '操作失败' : '本轮已结束' });
  }

  private after(seat: number, act: number): void {
    const market = this.markets[seat]!;
    if (act === ACT.ready) {
      this.sendAll(316, { pSite: seat, readyState: 1 });
      if (this.markets.every(({ isReady }) => isReady)) this.end();
      return;
    }
    if (act === ACT.refresh) {
      market.shop = Array.from({ length: SHOP }, anyTile);
      this.tellShop(seat);
    }
    if (act === ACT.merge) this.grant(seat);
    this.send(seat, 314, { pSite: seat, count: market.crystals });
    this.send(seat, 315, this.worthFor(seat));
    this.advise(seat);
  }

  /** A merge brings a new tile. */
  private grant(seat: number): void {
    const { hand, boxes } = this.markets[seat]!;
    const tile = anyTile();
    const isForHand = hand.length < roomOf(hand);
    const toIndex = isForHand ? 0 : boxes.findIndex(({ value }) => !value);
    if (isForHand) insert(hand, tile);
    else boxes[toIndex] = tile;
    this.send(seat, 319, { ...told(tile), type: Number(isForHand), toIndex: isForHand ? hand.indexOf(tile) : toIndex });
  }

  // ---- computers

  private playFor(seat: number): void {
    const act = () => {
      const market = this.markets[seat]!;
      if (!this.isOpen || market.isReady) return;
      const move = choose(market);
      run(market, move, prices);
      if (move.act === ACT.refresh) market.shop = Array.from({ length: SHOP }, anyTile);
      if (move.act === ACT.merge) this.grant(seat);
      if (move.act === ACT.ready) this.after(seat, ACT.ready);
      else this.stops.push(clock.after(400 + Math.random() * 1200, act));
    };
    this.stops.push(clock.after(1500 + Math.random() * 2500, act));
  }

  // ---- what a player is told

  private worthFor(pSite: number) {
    const { hand } = this.markets[pSite]!;
    const { name, times, more, canWin } = worthOf(hand);
    return { pSite, cardInfo: hand.map(told), score: times, huName: name, canHu: Number(canWin), score_1: more };
  }

  private tellShop(pSite: number): void {
    const { shop, isLocked } = this.markets[pSite]!;
    this.send(pSite, 312, { pSite, shopLock: Number(isLocked), cardInfo: shop.map(told) });
  }

  private tellAll(pSite: number): void {
    const { boxes, crystals } = this.markets[pSite]!;
    this.send(pSite, 314, { pSite, count: crystals });
    this.send(pSite, 313, { pSite, paiInfo: boxes.map(told) });
    this.tellShop(pSite);
  }

  private advise(pSite: number): void {
    if (this.desk.isComputer(pSite)) return;
    const { hand, boxes } = this.markets[pSite]!;
    const all = [...hand, ...boxes.filter(({ value }) => value)];
    const suit = [1, 2, 3].sort((a, b) => count(all, b) - count(all, a))[0]!;
    const hands = [
      nearest(all),
      nearest(
        all,
        PLAIN_VALUES.filter((value) => [0, suit].includes(suitOf(value))),
      ),
    ];
    const [one, two] = hands.map((tiles) => ({ tiles: tiles.map(told), ...worthOf(tiles) }));
    this.send(pSite, 304, {
      pSite,
      handInfos1: one!.tiles,
      huName1: one!.name,
      huBei1: one!.times,
      handInfos2: two!.tiles,
      huName2: two!.name,
      huBei2: two!.times,
      haveTuiJian: 1,
    });
  }

  private tellLast(seat: number, playersite: number): void {
    this.send(seat, 303, { playersite, handInfos: (this.last[playersite] ?? []).map(told) });
  }

  private restore(seat: number): void {
    this.seatPlayer(seat);
    const { hand } = this.markets[seat]!;
    const { name, times, more, canWin } = worthOf(hand);
    const time = Math.max(0, Math.ceil((this.endsAt - clock.now()) / 1000));
    this.send(seat, 503, {
      now_round: this.round,
      max_round: ROUNDS,
      time,
      pSite: seat,
      handInfos: hand.map(told),
      typeScore: times,
      huName: name,
      canHu: Number(canWin),
      score_1: more,
    });
    if (!this.round) return;
    this.tellAll(seat);
    for (const [pSite, { isReady }] of this.markets.entries())
      this.send(seat, 316, { pSite, readyState: Number(isReady) });
  }

  stop(): void {
    for (const stop of this.stops.splice(0)) stop();
    this.everybody.stop();
  }

  private seatPlayer(seat: number): void {
    const playerArr = this.desk.players.map((uid, site) => ({ uid, site }));
    this.send(seat, 104, { gameId: this.desk.plan.gameId, deskId: this.desk.id, playerArr });
  }

  private sendAll(id: number, draft: object): void {
    for (const seat of this.seats) this.send(seat, id, draft);
  }

  private send(seat: number, id: number, draft: object): void {
    if (!this.desk.isComputer(seat)) this.desk.send(seat, id, messages.encode(id as 300, draft));
  }
}

const count = (tiles: readonly MarketTile[], suit: number) =>
  tiles.filter(({ value }) => suitOf(value) === suit).length;
