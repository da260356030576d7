import type { HallMessage } from '../src/core/wire/defineMessages.ts';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { log } from '../src/engine/log.ts';
import { requests } from '../src/table/protocol/requests.ts';
import { coinRoomRow } from './coinRoomRow.ts';
import type { HallServer } from './HallServer.ts';
import { mergeModules } from './mergeModules.ts';
import { type Place, type Player, seconds } from './Players.ts';
import { perHall } from './perHall.ts';

/** The game played at a desk. It sends its players what they see, and ends the hand with `desk.endHand`. */
export interface DeskGame {
  /** Handles a table message from the player on that seat, given by its operation number and body. */
  handleRequest(seat: number, operation: number, body: Uint8Array): void;
  /**
   * Called when the player's connection drops or is restored. After a reconnect, their client requests the state of the
   * table itself. The hand goes on either way.
   */
  handleConnection?(seat: number, isConnected: boolean): void;
  /**
   * Called when the coins of the player on that seat have changed during a hand for another reason than a payment
   * between players, such as a purchase.
   */
  handleNewBalance?(seat: number): void;
  /** Uses one of the player's items at the table. Returns false if they can't use it now, or are already using it. */
  useItem?(seat: number, item: number): boolean;
  /**
   * Sends the state of the whole table as the player on that seat sees it, for example to somebody who starts watching.
   * With `ONLOOKERS`, sends it to friends who watch without a seat.
   */
  sendTable?(seat: number): void;
  /** Called when the desk closes in the middle of the hand. */
  stop?(): void;
  /** True until the players are ready for the hand, in games that are played in series. */
  readonly isWaiting?: boolean;
  /** The payments made so far, each with its scores by seat and its reason. */
  paymentHistory?(): { scores: readonly number[]; extradata: string }[];
  /** What each seat has won or lost so far, in games that pay before the end of the hand. */
  runningScores?(): readonly number[];
  /** Called when the player on that seat is out of coins and gives up. */
  admitDefeat?(seat: number): void;
  /**
   * Called when the player on that seat goes to the shop. Returns until when the other players wait for them, in
   * seconds since 1970, or undefined if nobody waits.
   */
  waitForShopVisit?(seat: number): number | undefined;
  /** Whether the player on that seat has run out of coins: a value of `CoinState`, or 0. */
  coinStatusOf?(seat: number): number;
}

/** The functions that start a hand, by game id. The `games.ts` in each game's folder exports its own as `games`. */
export type Games = Record<number, ((desk: Desk) => DeskGame) | undefined>;

/** A winning hand: its multiplier, and its tiles in the format of the player's records. */
export interface Win {
  times: number;
  tiles: string;
  /** Names of the winning patterns. */
  names: string[];
  /** The tile that completed the winning hand. */
  winningTile?: number;
}

export interface DeskPlan {
  gameId: number;
  /** Id of the coin room; 0 or absent elsewhere. */
  room?: number;
  /** The chosen rule options, as numbers whose meaning depends on the game. */
  rule: number[];
  /** How many hands are played one after another at this desk; one if absent. */
  hands?: number;
  /**
   * True if the players are friends, who wait for each other: the desk doesn't play for those who are slow or
   * disconnected.
   */
  areFriends?: boolean;
  /** How much a point of the score is worth; 1 if absent. Ignored in coin rooms, whose configuration defines it. */
  stake?: number;
  /** User ids by seat. */
  players: number[];
  /** User ids of friends who only watch, in games without hidden information. */
  onlookers?(): number[];
  /**
   * Where players are taken when they log in again during the hand, such as a coin room or a tournament. The desk and
   * its game are added automatically.
   */
  place: Partial<Place>;
  /**
   * The balance of the player on that seat, without what this hand has won or cost them. Infinite in friend rooms,
   * where tables show `score` instead.
   */
  balance(seat: number): number;
  /** What the player on that seat has won so far. Only set in friend rooms, where players can't run out of coins. */
  score?(seat: number): number;
  /** Called at the beginning of each hand, before its game sends anything. */
  announce?(): void;
  /**
   * Makes two friends change seats, together with their past scores, if the same player would have the first seat twice
   * in a row. For games in which that player has an advantage.
   */
  alternateSeats?(): void;
  /** Announces the scores of a hand while all tiles are still shown, see `Desk.showScores`. */
  showScores?(scores: number[], winTexts: string[], extraFields?: object): void;
  /** Immediately pays a player who takes no further part in the hand. */
  payOut?(uid: number): void;
  /** Settles a hand. Returns what each seat actually won or lost. */
  settle(scores: number[]): number[];
  /**
   * Called when a player reconnects after the last hand has ended. Sends them its result, or sends them back to the
   * hall.
   */
  sendLastResult?(uid: number): void;
}

/** All games by id. Tests may add their own. */
export const games: Games = mergeModules(import.meta.glob('./*/games.ts', { eager: true }), 'games');

/** Used instead of a seat to address all friends who only watch. */
export const ONLOOKERS = -1;

/**
 * Ids start at the current time, so that they never repeat after a restart of the server. Otherwise, the players' saved
 * records of earlier hands would lead to replays of other hands.
 */
const desksOf = perHall(() => ({ lastId: seconds(), desks: new Map<number, Desk>() }));

/** Returns a new id for a desk, or for a room that will become one. */
export const newDeskId = (hall: HallServer): number => ++desksOf(hall).lastId;

export const findDesk = (hall: HallServer, id: number): Desk | undefined => desksOf(hall).desks.get(id);

/** Returns the player's desk, or undefined if they sit at none. */
export function deskOf(hall: HallServer, { user_id, place }: Player): Desk | undefined {
  const desk = findDesk(hall, place.desk_id);
  return desk?.players.includes(user_id) ? desk : undefined;
}

/**
 * Whether the player takes part in a tournament. Between its rounds, they can be in the hall, but they mustn't begin
 * another game, because their next table would interrupt it.
 */
export const isInTournament = ({ place }: Player): boolean => place.match_entry_id > 0;

/** The players, seats and rules of a table in coin rooms, friend rooms and tournaments alike. */
export class Desk {
  /** The number of the current hand, counted from 1. */
  hand = 0;
  /**
   * The id under which the current hand is recorded. In coin rooms, each hand of a series has its own, because clients
   * only know the id of a recorded hand and not its number.
   */
  recordId: number;
  /** The id under which the last finished hand is recorded. */
  lastRecordId: number;
  /**
   * Seats whose players confirmed that they are ready for the next hand while the result of the last one was still
   * shown.
   */
  readonly readyEarly = new Set<number>();
  /** True from the beginning of a hand until it ends or is stopped. */
  isPlaying = false;
  /** User ids of players who doubled their winnings for this hand. */
  doubled: number[] = [];
  /** The streamers that players try to beat in this hand, by the user id of the player who hunts them. */
  hunts: ReadonlyMap<number, number> = new Map();
  /** User ids of players who left for good; a bot plays for them. */
  readonly departedUids = new Set<number>();
  /** User ids of players who watch, by the seat whose tiles they see. */
  readonly watchers = new Map<number, number>();
  /** Scores of each finished hand, by seat. */
  readonly scores: number[][] = [];
  /** The winning hands of this hand's winners, by seat. */
  readonly wins = new Map<number, Win>();
  /** In card games, by how much the stake of each winner was multiplied in this hand, by seat. */
  readonly cardMultipliers = new Map<number, number>();
  /** What each seat wins or loses in this hand, once the players have seen this. Empty until then. */
  shownScores: readonly number[] = [];
  /** What players have already received or paid before the hand is settled, by user id. */
  readonly paidOut = new Map<number, number>();
  /** How many hands had been finished when a bot took the seat of a player who had left, by the bot's user id. */
  private readonly handsBefore = new Map<number, number>();
  /** The game of the running hand. */
  game?: DeskGame;
  /** The onlooker who has just requested the state of the table. While set, messages to onlookers go only to them. */
  private newcomer?: number;

  constructor(
    readonly hall: HallServer,
    readonly plan: DeskPlan,
    readonly id = newDeskId(hall),
  ) {
    desksOf(hall).desks.set(id, this);
    this.recordId = id;
    this.lastRecordId = id;
  }

  /** User ids by seat. */
  get players(): number[] {
    return this.plan.players;
  }

  get room(): number {
    return this.plan.room ?? 0;
  }

  /** The user id and seat of each player, in the format of table messages. */
  get seatedPlayers(): { uid: number; site: number }[] {
    return this.players.map((uid, site) => ({ uid, site }));
  }

  /**
   * True in tournaments. Their players sit at the table before the desk exists, so the server asks them whether they
   * are ready.
   */
  get isTournament(): boolean {
    return !!this.plan.place.match_entry_id;
  }

  /** How much a point of the score is worth. */
  get stake(): number {
    return coinRoomRow(this.room)?.golddeposit ?? this.plan.stake ?? 1;
  }

  /** The human players, including those who have left. */
  get people(): Player[] {
    return this.players.flatMap((uid) => this.hall.players.find(uid) ?? []);
  }

  /** Whether no human player is left. Another hand would still change the coins of those who have left. */
  private get haveAllDeparted(): boolean {
    return this.departedUids.size > 0 && this.people.every(({ user_id }) => this.departedUids.has(user_id));
  }

  /** The score that the table shows for the player on that seat. */
  scoreOf(seat: number): number {
    return this.plan.score?.(seat) ?? this.plan.balance(seat);
  }

  /**
   * What a score wins or costs the player on that seat. Players who doubled win twice as much, but lose no more than
   * others.
   */
  payoutOf(seat: number, score: number): number {
    return score > 0 && this.doubled.includes(this.players[seat]!) ? 2 * score : score;
  }

  isBot(seat: number): boolean {
    const uid = this.players[seat]!;
    return this.departedUids.has(uid) || !this.hall.players.find(uid);
  }

  /** Whether anybody receives the messages sent to that seat. */
  hasViewer(seat: number): boolean {
    return this.watchers.has(seat) || !this.isBot(seat);
  }

  /** True if this is the first of the hands that are played one after another, see `DeskPlan.hands`. */
  get isFirst(): boolean {
    return (this.hand - 1) % (this.plan.hands ?? 1) === 0;
  }

  get isLast(): boolean {
    return this.hand % (this.plan.hands ?? 1) === 0;
  }

  /**
   * Returns how long to wait for players who aren't ready before the hand begins, in seconds. Friends wait for each
   * other without a limit. They don't wait if all of them have already confirmed that they are ready: in their room
   * before the first hand, or while the last result was shown.
   */
  readyTimeLimit(seconds: number): number {
    if (!this.plan.areFriends) return seconds;
    const haveAllConfirmed = this.players.every((_, seat) => this.readyEarly.has(seat) || this.isBot(seat));
    const areAllReady = this.hand === 1 || haveAllConfirmed;
    return areAllReady ? 0 : Number.POSITIVE_INFINITY;
  }

  /** Begins a hand. From now on, players who log in again are taken to this desk. */
  beginHand(): void {
    const { gameId: game_id, place } = this.plan;
    this.hand++;
    if (this.room && this.hand > 1) this.recordId = newDeskId(this.hall);
    this.wins.clear();
    this.cardMultipliers.clear();
    this.shownScores = [];
    this.paidOut.clear();
    this.isPlaying = true;

    for (const { user_id } of this.people) {
      if (!this.departedUids.has(user_id)) this.hall.setPlace(user_id, { ...place, game_id, desk_id: this.id });
    }

    this.plan.announce?.();
    const startGame = games[game_id];
    if (!startGame) log.warn(`game ${game_id} is in no games.ts, so nothing happens at its tables`);
    this.game = startGame?.(this);
  }

  /** The payments made so far in this hand. */
  get paymentHistory() {
    return this.game?.paymentHistory?.() ?? [];
  }

  /** What a player has won or lost in the current hand that hasn't been added to their balance yet. */
  unsettledAmount(uid: number): number {
    if (!this.isPlaying) return 0;
    const scores = this.game?.runningScores?.() ?? this.shownScores;
    return (scores[this.players.indexOf(uid)] ?? 0) - (this.paidOut.get(uid) ?? 0);
  }

  /**
   * What a bot has won or lost in the previous hands, because bots have no account that stores it. Returns 0 for
   * players.
   */
  botWinnings(uid: number): number {
    if (this.hall.players.find(uid)) return 0;
    const seat = this.players.indexOf(uid);
    const ownHands = this.scores.slice(this.handsBefore.get(uid));
    return ownHands.reduce((sum, hand) => sum + (hand[seat] ?? 0), 0);
  }

  /** Gives the seats of players who have left to bots, so that another hand doesn't change the players' coins. */
  replaceDeparted(createBot: () => number): void {
    for (const [seat, uid] of this.players.entries()) {
      if (!this.departedUids.has(uid)) continue;
      const bot = createBot();
      this.players[seat] = bot;
      this.handsBefore.set(bot, this.scores.length);
    }
  }

  /**
   * Announces the scores while all tiles are still shown. `winTexts` names what each seat won with; `extraFields` holds
   * fields that only this game's table reads.
   */
  showScores(scores: number[], winTexts = scores.map(() => ''), extraFields?: object): void {
    this.plan.showScores?.(scores, winTexts, extraFields);
  }

  /** Ends the hand, settles it, and begins the next one if there is one. Does nothing if the hand has already ended. */
  endHand(scores: number[]): void {
    if (!this.isPlaying) return;

    this.isPlaying = false;
    this.lastRecordId = this.recordId;
    const settled = this.plan.settle(scores);
    this.game = undefined;
    this.scores.push(settled);

    for (const player of this.people) {
      this.hall.emitPlayerEvent('played', player, this, settled[this.players.indexOf(player.user_id)]!);
    }

    if (!this.isLast && !this.haveAllDeparted) this.beginHand();
  }

  /** Ends the current hand without settling it. */
  stop(): void {
    this.isPlaying = false;
    this.game?.stop?.();
    this.game = undefined;
  }

  /** Sends a table message to one player or to all onlookers. Bots and players who have left receive nothing. */
  send(seat: number, operation: number, body: Uint8Array): void {
    for (const uid of this.recipientsAt(seat)) {
      const isAtDesk = this.hall.players.find(uid)?.place.desk_id === this.id;
      if (isAtDesk) this.hall.pushToTable(uid, 1000 * this.plan.gameId + operation, body, this.id);
    }
  }

  /** User ids of those who receive the messages for a seat, or for `ONLOOKERS`. */
  private recipientsAt(seat: number): number[] {
    if (seat !== ONLOOKERS) return [this.watchers.get(seat) ?? this.players[seat]!];
    return this.newcomer ? [this.newcomer] : (this.plan.onlookers?.() ?? []);
  }

  /** Sends a hall message to every player who is still at this desk, and to everybody who only watches. */
  broadcast<Message extends HallMessage>(message: Message, content: Message['content']): void {
    const onlookers = this.plan.onlookers?.() ?? [];
    for (const uid of [...this.players, ...onlookers, ...this.watchers.values()]) {
      const isAtDesk = this.hall.players.find(uid)?.place.desk_id === this.id;
      if (isAtDesk) this.hall.push(uid, message, content);
    }
  }

  /** Sends everybody at the desk the players' balances, by seat. `type` can be `TOPPED_UP`. */
  broadcastBalances(balances: readonly number[], type = 0): void {
    const players = this.players.map((user_id, seat) => ({ user_id, gold: balances[seat]! }));
    this.broadcast(Hall.deskBalancesChanged, { type, players });
  }

  /** Logs why a move was refused. Only called if the player's client has a fault, and not if the move came too late. */
  warnAboutMove(seat: number, problem: string): void {
    log.warn(`game ${this.plan.gameId}: seat ${seat} ${problem}`);
  }

  /** Handles a table message from a player. Players who only watch can request nothing but the state of the table. */
  handleRequest({ user_id }: Player, operation: number, body: Uint8Array): void {
    const seat = this.players.indexOf(user_id);
    if (seat >= 0) {
      this.game?.handleRequest(seat, operation, body);
      return;
    }

    // Onlookers are friends without a seat. All others here watch the table from the seat of another player.
    const isOnlooker = !!this.plan.onlookers?.().includes(user_id);
    if (isOnlooker && operation === requests.OPT_RECONECT) this.sendTableTo(user_id);
    else if (operation === requests.WATCHED_TABLE) this.sendTableToWatchers(user_id);
  }

  /**
   * Sends the state of the table to the players who watch another player's tiles. If the hand is over, the player who
   * made the request returns to the hall instead.
   */
  private sendTableToWatchers(requesterUid: number): void {
    if (!this.isPlaying) this.plan.sendLastResult?.(requesterUid);
    for (const watchedSeat of this.watchers.keys()) this.game?.sendTable?.(watchedSeat);
  }

  /** Sends the state of the table to this onlooker only, so that the other onlookers aren't interrupted. */
  private sendTableTo(onlooker: number): void {
    this.newcomer = onlooker;
    this.game?.sendTable?.(ONLOOKERS);
    this.newcomer = undefined;
  }

  admitDefeat({ user_id }: Player): void {
    this.game?.admitDefeat?.(this.players.indexOf(user_id));
  }

  useItem({ user_id }: Player, item: number): boolean {
    return this.game?.useItem?.(this.players.indexOf(user_id), item) ?? false;
  }

  handleConnection({ user_id }: Player, isConnected: boolean): void {
    this.game?.handleConnection?.(this.players.indexOf(user_id), isConnected);
    this.broadcast(Hall.deskPlayerConnectionChanged, { uid: user_id, flag: Number(isConnected) });
  }
}
