import { gathered } from './gathered.ts';
import type { HallServer } from './HallServer.ts';
import type { Place, Player } from './Players.ts';
import { perHall } from './perHall.ts';
import { rowOf } from './rowOf.ts';

/** The game behind a desk. It sends what its players see, and ends the hand with `desk.end`. */
export interface DeskGame {
  /** A table message of the player on that seat: the number of the operation, and its body. */
  hear(seat: number, operation: number, body: Uint8Array): void;
  /** The player's line is gone, or stands again: he then asks for the table himself. The hand goes on either way. */
  line?(seat: number, stands: boolean): void;
  /** A player uses something of his at the table; false when he can't now, or does so already. */
  use?(seat: number, item: number): boolean;
  /** Somebody begins to look on over the shoulder of the player on that seat, or beside the table. */
  show?(seat: number): void;
  /** The desk closes in the middle of the hand. */
  stop?(): void;
  /** What has been paid so far, by seat, and what for. */
  history?(): { scores: readonly number[]; extradata: string }[];
  /** What each seat has won or lost so far, where money changes hands before the end. */
  paid?(): readonly number[];
  /** Out of coins, the player on that seat doesn't want to go on. */
  admitDefeat?(seat: number): void;
  /** How somebody is doing who is out of coins, as the restored table reads it. */
  standing?(seat: number): number;
}

/** Begins a hand, by game id. A folder's `games.ts` exports them under this name. */
export type Games = Record<number, ((desk: Desk) => DeskGame) | undefined>;

/** A winning hand: how often it counted, and the tiles as a player's record keeps them. */
export interface Win {
  times: number;
  tiles: string;
  /** What it is called. */
  names: string[];
  /** The last tile. */
  on?: number;
}

export interface DeskPlan {
  gameId: number;
  /** Of coin rooms; 0 elsewhere. */
  room?: number;
  /** The choice made for each rule. */
  rule: number[];
  /** How many hands are played in a row, if more than one. */
  hands?: number;
  /** They wait for each other: nobody plays for who is slow or gone. */
  areFriends?: boolean;
  /** What a point is worth, where no room says so. */
  stake?: number;
  /** User ids by seat. */
  players: number[];
  /** User ids of friends who only look on, at a table without secrets. */
  onlookers?(): number[];
  /** Where the players' next login leads, beside the desk and its game. */
  place: Partial<Place>;
  /** What the player on a seat has to lose, as the table shows it. */
  balance(seat: number): number;
  /** What he has won so far, where nobody runs out. */
  score?(seat: number): number;
  /** Tells the players of a new hand, before its game says anything. */
  announce?(): void;
  /** See `Desk.show`. */
  show?(scores: number[], words: string[], more?: object): void;
  /** Pays a player at once who takes no further part in the hand. */
  payOut?(uid: number): void;
  /** Settles a hand; what the scores came to. */
  settle(scores: number[]): number[];
  /** Tells a player how the hand has ended who comes back after it, and sees the table again. */
  tellEnd?(uid: number): void;
}

/** A test puts its own in. */
export const games: Games = gathered(import.meta.glob('./*/games.ts', { eager: true }), 'games');

const WHOLE_TABLE = 503;
const WATCHED_TABLE = 513;

/** In place of a seat: all friends who look on. */
export const ONLOOKERS = -1;

const desksOf = perHall(() => ({ lastId: 0, desks: new Map<number, Desk>() }));

/** A number for a desk, or for a room that becomes one. */
export const newDeskId = (hall: HallServer): number => ++desksOf(hall).lastId;

export const findDesk = (hall: HallServer, id: number): Desk | undefined => desksOf(hall).desks.get(id);

/** The desk at which the player sits; none once he is free. */
export function deskOf(hall: HallServer, { user_id, place }: Player): Desk | undefined {
  const desk = findDesk(hall, place.desk_id);
  return desk?.players.includes(user_id) ? desk : undefined;
}

/** Players, seats and rules of coin rooms, friends rooms and tournaments alike. */
export class Desk {
  /** From 1. */
  hand = 0;
  /** Seats that are ready for the next hand before it can begin. */
  readonly eager = new Set<number>();
  /** Between the hands the players may go. */
  isPlaying = false;
  /** Who doubled what he wins in this hand. */
  doubled: number[] = [];
  /** Who wants to beat a streamer in the next hand, and which one. */
  hunts: ReadonlyMap<number, number> = new Map();
  /** Who has left for good: a computer plays for him. */
  readonly gone = new Set<number>();
  /** Who looks on, by the seat whose tiles he sees. */
  readonly watchers = new Map<number, number>();
  /** Of each hand, by seat. */
  readonly scores: number[][] = [];
  /** What the winners of this hand have won with, by seat. */
  readonly wins = new Map<number, Win>();
  /** What somebody has got or paid already before the hand is settled, by user id. */
  readonly paidOut = new Map<number, number>();
  /** Of the running hand. */
  game?: DeskGame;
  /** Of all who look on, the one who alone is shown the table just now. */
  private newcomer?: number;

  constructor(
    readonly hall: HallServer,
    readonly plan: DeskPlan,
    readonly id = newDeskId(hall),
  ) {
    desksOf(hall).desks.set(id, this);
  }

  /** User ids by seat. */
  get players(): number[] {
    return this.plan.players;
  }

  get room(): number {
    return this.plan.room ?? 0;
  }

  /** Who sits where, as tables are told. */
  get seated(): { uid: number; site: number }[] {
    return this.players.map((uid, site) => ({ uid, site }));
  }

  /** There the players have sat at their table since before there was a desk: it asks whether they are ready. */
  get isTournament(): boolean {
    return !!this.plan.place.match_entry_id;
  }

  /** What a point is worth. */
  get stake(): number {
    return rowOf(this.room)?.golddeposit ?? this.plan.stake ?? 1;
  }

  /** Those who are no computers, gone or not. */
  get people(): Player[] {
    return this.players.flatMap((uid) => this.hall.players.find(uid) ?? []);
  }

  /** What the table shows for the player on a seat. */
  scoreOf(seat: number): number {
    return this.plan.score?.(seat) ?? this.plan.balance(seat);
  }

  /** What a score brings or costs the player on a seat: who has doubled wins twice as much, and loses no more than others. */
  worthOf(seat: number, score: number): number {
    return score > 0 && this.doubled.includes(this.players[seat]!) ? 2 * score : score;
  }

  isComputer(seat: number): boolean {
    const uid = this.players[seat]!;
    return this.gone.has(uid) || !this.hall.players.find(uid);
  }

  /** Whether somebody sees what the player on that seat is told. */
  isSeen(seat: number): boolean {
    return this.watchers.has(seat) || !this.isComputer(seat);
  }

  /** Whether the hand begins or ends those that are played in a row. */
  get isFirst(): boolean {
    return (this.hand - 1) % (this.plan.hands ?? 1) === 0;
  }

  get isLast(): boolean {
    return this.hand % (this.plan.hands ?? 1) === 0;
  }

  /**
   * Seconds until the hand begins, whoever isn't ready. Friends said in their room that they are ready for the first one,
   * and wait for each other before the next.
   */
  patienceFor(seconds: number): number {
    if (!this.plan.areFriends) return seconds;
    const isAgreed = this.hand === 1 || this.players.every((_, seat) => this.eager.has(seat) || this.isComputer(seat));
    return isAgreed ? 0 : Number.POSITIVE_INFINITY;
  }

  /** Begins a hand. From now on the players' next login leads here. */
  begin(): void {
    const { gameId: game_id, place } = this.plan;
    this.hand++;
    this.wins.clear();
    this.paidOut.clear();
    this.isPlaying = true;
    for (const { user_id } of this.people) {
      if (!this.gone.has(user_id)) this.hall.setPlace(user_id, { ...place, game_id, desk_id: this.id });
    }
    this.plan.announce?.();
    this.game = games[game_id]?.(this);
  }

  /** What has been paid so far in this hand. */
  get history() {
    return this.game?.history?.() ?? [];
  }

  /** What the running hand has brought or cost a player so far, and he has not yet. */
  paidTo(uid: number): number {
    if (!this.isPlaying) return 0;
    return (this.game?.paid?.()[this.players.indexOf(uid)] ?? 0) - (this.paidOut.get(uid) ?? 0);
  }

  /** What the hands before have brought a computer: he has no purse to keep it in. */
  keptFor(uid: number): number {
    if (this.hall.players.find(uid)) return 0;
    const seat = this.players.indexOf(uid);
    return this.scores.reduce((sum, hand) => sum + (hand[seat] ?? 0), 0);
  }

  /**
   * Tells the scores while the tiles still lie open; by seat, `words` say what somebody has won with. `more` is what only
   * this game's table reads.
   */
  show(scores: number[], words = scores.map(() => ''), more?: object): void {
    this.plan.show?.(scores, words, more);
  }

  /** Ends the hand; a second end is none. */
  end(scores: number[]): void {
    if (!this.isPlaying) return;
    this.isPlaying = false;
    const settled = this.plan.settle(scores);
    this.game = undefined;
    this.scores.push(settled);
    for (const player of this.people) {
      this.hall.tell('played', player, this, settled[this.players.indexOf(player.user_id)]!);
    }
    if (!this.isLast) this.begin();
  }

  /** Ends the hand without a result. */
  stop(): void {
    this.isPlaying = false;
    this.game?.stop?.();
    this.game = undefined;
  }

  /** A table message to one player, or to all onlookers; nothing reaches a computer, or who has left. */
  send(seat: number, operation: number, body: Uint8Array): void {
    const onlookers = () => (this.newcomer ? [this.newcomer] : (this.plan.onlookers?.() ?? []));
    const uids = seat === ONLOOKERS ? onlookers() : [this.watchers.get(seat) ?? this.players[seat]!];
    for (const uid of uids) {
      if (this.hall.players.find(uid)?.place.desk_id !== this.id) continue;
      this.hall.push(uid, 1000 * this.plan.gameId + operation, body, this.id);
    }
  }

  /** A message of the hall to everybody who is still here. */
  tell(id: number, message: object): void {
    for (const { user_id, place } of this.people) if (place.desk_id === this.id) this.hall.push(user_id, id, message);
  }

  hear({ user_id }: Player, operation: number, body: Uint8Array): void {
    const seat = this.players.indexOf(user_id);
    if (seat >= 0) this.game?.hear(seat, operation, body);
    // Who looks on can only ask for the whole table.
    else if (operation === WHOLE_TABLE && this.plan.onlookers?.().includes(user_id)) this.showTo(user_id);
    else if (operation === WATCHED_TABLE) {
      if (!this.isPlaying) this.plan.tellEnd?.(user_id);
      for (const watched of this.watchers.keys()) this.game?.show?.(watched);
    }
  }

  /** The others who look on go on with what they see. */
  private showTo(onlooker: number): void {
    this.newcomer = onlooker;
    this.game?.show?.(ONLOOKERS);
    this.newcomer = undefined;
  }

  admitDefeat({ user_id }: Player): void {
    this.game?.admitDefeat?.(this.players.indexOf(user_id));
  }

  use({ user_id }: Player, item: number): boolean {
    return this.game?.use?.(this.players.indexOf(user_id), item) ?? false;
  }

  line({ user_id }: Player, stands: boolean): void {
    this.game?.line?.(this.players.indexOf(user_id), stands);
  }
}
