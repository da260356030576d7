import { clock, type Stop } from '../../src/engine/clock.ts';
import { handOf } from '../../src/table/board/Board.ts';
import { toldAbout } from '../../src/table/board/snapshot.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import { readRequest } from '../../src/table/protocol/requests.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import type { TableGame } from '../TableGame.ts';
import { decide } from './ComputerPlayer.ts';
import { type Choice, Hand, type HandRules, type Wall } from './Hand.ts';
import { readyOptions } from './readyOptions.ts';
import { scoresOf } from './scores.ts';

const { OPT_CHU_PAI, OPT_AGANG, OPT_GUO } = Opt_Enum_MJ;

/** What the desk needs from the hall around it. */
export interface Room {
  desk: number;
  game: number;
  /** User ids by seat. */
  players: readonly number[];
  /** Coins for a plain hand. */
  stake: number;
  rules: HandRules;
  /** A table message for one player; nobody else may see it. */
  send(uid: number, id: number, body: Uint8Array): void;
  /** A push of the hall for all players. */
  push(id: number, content: object): void;
  isComputer(uid: number): boolean;
  isOnline(uid: number): boolean;
  /** What somebody has to lose. */
  balanceOf(uid: number): number;
  end(scores: number[]): void;
}

/** Seconds that a step may take at the longest, whatever the players' screens do. */
const LIMIT = { ready: 20, start: 8, deal: 15, answer: 16, away: 3, end: 8 };
/** A computer player thinks about as long as a person. */
const thinking = () => 800 + Math.random() * 1200;

/** Plays hands of mahjong at a desk: asks the players in time, and tells each of them what he may know. */
export class MahjongDesk implements TableGame {
  hand: Hand;
  /** Who lets the table play for him. */
  readonly trustees: boolean[];
  /** By seat: the number of the open question, and how to stop its time. */
  private readonly questions = new Map<Seat, { index: number; stop: Stop; since: number }>();
  private index = 0;
  private waiting: { id: number; uids: Set<number>; go: () => void; stop: Stop } | null = null;
  private isOver = false;

  constructor(
    private readonly room: Room,
    wall: Wall = { tiles: shuffle() },
  ) {
    this.trustees = room.players.map(() => false);
    const banker = Math.floor(Math.random() * room.players.length);
    this.hand = new Hand(wall.draws ? 0 : banker, wall, room.rules, (id, message) => this.tell(id, message));
    this.await(Opt_Enum_MJ.OPT_READY, LIMIT.ready, () => this.start());
  }

  // ---- the hand

  private start(): void {
    this.seatAll();
    const players = this.room.players.map((uid) => ({ uid, jifen: 0 }));
    this.sendAll(101, { currJu: 1, maxJu: 1, Room_id: this.room.desk, players });
    this.await(Opt_Enum_MJ.OPT_INIT, LIMIT.start, () => {
      this.hand.deal();
      this.await(Opt_Enum_MJ.OPT_FA_PAI, LIMIT.deal, () => {
        this.sendAll(118, { pai_leavenum: this.hand.left });
        this.sendAll(30, { pSite: this.hand.banker });
        this.hand.begin();
        this.askAll();
      });
    });
  }

  private end(): void {
    if (this.isOver) return;
    this.isOver = true;
    this.closeAll();
    const { outcome, board, banker } = this.hand;
    const scores = scoresOf(outcome!, this.room.players.length, this.room.stake);
    const { players } = this.room;
    if (outcome!.winner !== null) {
      const names = outcome!.kinds.map(({ name }) => name);
      const text = (seat: Seat) => (seat === outcome!.winner ? `${names.join(' ')}:${outcome!.times}番` : '');
      const scoreArr = players.map((_, pSite) => ({ pSite, strContent: text(pSite) }));
      this.sendAll(302, { zhuangSite: banker, scoreArr });
      this.room.push(13009, {
        desk_id: this.room.desk,
        is_over: 1,
        extradata: players.map((_, seat) => (seat === outcome!.winner ? names[0] : '')).join(),
        players: players.map((user_id, seat) => ({
          user_id,
          cur_score: this.room.balanceOf(user_id),
          real_score: scores[seat],
          is_double: 0,
          is_kick: 0,
        })),
      });
    }
    const told = (value: number) => ({ paiVal: value, paiflg: 0 });
    this.sendAll(501, {
      players: board.seats.map((seat, pSite) => ({
        pSite,
        paiArr: handOf(seat).map(({ value }) => told(value)),
        lpaiVal: seat.drawn[0]?.value,
        angArr: seat.melds.filter(({ code }) => code === OPT_AGANG).map(({ tiles }) => told(tiles[0]!.value)),
      })),
    });
    this.sendAll(502, { overtype: outcome!.winner === null ? 1 : 0, currJu: 1, maxJu: 1 });
    this.await(Opt_Enum_MJ.OPT_DAOPAI, LIMIT.end, () => this.room.end(scores));
  }

  // ---- questions

  private askAll(): void {
    if (this.hand.outcome) {
      this.end();
      return;
    }
    for (const seat of this.hand.open.keys()) if (!this.questions.has(seat)) this.ask(seat);
  }

  private ask(seat: Seat): void {
    const since = Math.floor(clock.now() / 1000);
    this.questions.set(seat, { index: ++this.index, stop: this.answerLater(seat), since });
    if (!this.room.isComputer(this.room.players[seat]!)) this.sendOffer(seat);
  }

  /** What happens when no answer comes. */
  private answerLater(seat: Seat): Stop {
    const uid = this.room.players[seat]!;
    const isQuick = this.room.isComputer(uid) || this.trustees[seat];
    const seconds = this.room.isOnline(uid) ? LIMIT.answer : LIMIT.away;
    return clock.after(isQuick ? thinking() : 1000 * seconds, () => {
      const { code, tiles } = isQuick ? decide(this.hand, seat) : this.automatic(seat);
      this.take(seat, code, tiles);
    });
  }

  private sendOffer(seat: Seat): void {
    const choices = this.hand.open.get(seat);
    const question = this.questions.get(seat);
    if (!choices || !question) return;
    const automatic = this.automatic(seat);
    const advice = decide(this.hand, seat);
    this.sendReady(seat);
    this.sendTo(seat, 500, {
      pSite: seat,
      operIndex: question.index,
      optArr: choices.map((choice) => ({
        operCode: choice.code,
        flgAuto: isSame(choice, automatic) ? 2 : choice.code === OPT_CHU_PAI && isSame(choice, advice) ? 10 : 0,
        paiArr: choice.tiles.map((paiVal) => ({ paiVal, paiflg: 0 })),
      })),
    });
  }

  /** What is done for a player who does not answer: he passes, or discards what he drew. */
  private automatic(seat: Seat): Choice {
    const choices = this.hand.open.get(seat)!;
    const drawn = this.hand.board.seats[seat]!.drawn[0]?.value;
    const discard = choices.find(({ code, tiles }) => code === OPT_CHU_PAI && tiles[0] === drawn);
    return discard ?? choices.find(({ code }) => code === OPT_GUO) ?? choices.at(-1)!;
  }

  private take(seat: Seat, code: number, tiles: readonly number[]): void {
    if (!this.hand.answer(seat, code, tiles)) return;
    // Others may not be asked any more.
    for (const other of [...this.questions.keys()]) if (!this.hand.open.has(other) || other === seat) this.close(other);
    this.askAll();
  }

  private close(seat: Seat): void {
    this.questions.get(seat)?.stop();
    this.questions.delete(seat);
  }

  private closeAll(): void {
    for (const seat of [...this.questions.keys()]) this.close(seat);
  }

  // ---- from the players

  hear(uid: number, id: number, bytes: Uint8Array): void {
    const seat = this.room.players.indexOf(uid);
    if (seat < 0) return;
    const request = readRequest(id, bytes) as any;
    if (this.waiting?.id === id) this.isDone(uid);
    if (id === 503) this.restore(seat);
    else if (id === 506) this.setTrustee(seat, !!request?.status);
    else if (id === Opt_Enum_MJ.OPT_TINGDATA) this.sendReady(seat);
    else if (request && request.operIndex === this.questions.get(seat)?.index) this.take(seat, id, request.paiArr);
  }

  private setTrustee(seat: Seat, on: boolean): void {
    this.trustees[seat] = on;
    // What is open is answered sooner or later now; the question stays the same.
    const question = this.questions.get(seat);
    if (question) {
      question.stop();
      question.stop = this.answerLater(seat);
    }
    this.sendAll(506, { playerArr: this.trustees.map((status) => ({ status: Number(status), num: 0 })) });
  }

  /** The whole table, for a player whose line was cut. */
  private restore(seat: Seat): void {
    const { hand } = this;
    const isPlayed = this.hand.board.wall !== -1 || hand.board.seats.some(({ hand: tiles }) => tiles.length);
    this.seatPlayer(seat);
    this.sendTo(seat, 503, {
      deskState: this.isOver ? 60 : isPlayed ? 20 : 0,
      daoState: Number(this.isOver),
      mySite: seat,
      currJu: 1,
      maxJu: 1,
      zhuangSite: hand.banker,
      chupaiSite: hand.turn,
      playerData: hand.board.seats.map((tiles, at) => toldAbout(tiles, at, seat, this.isOver)),
      ...hand.last,
      pai_leavenum: hand.left,
      thinkTime: this.room.players.map((_, at) => this.questions.get(at)?.since ?? Math.floor(clock.now() / 1000)),
    });
    this.sendTo(seat, 506, { playerArr: this.trustees.map((status) => ({ status: Number(status), num: 0 })) });
    this.sendOffer(seat);
  }

  /** Goes on when every player has said that he is done with a step, or when its time is over. */
  private await(id: number, seconds: number, go: () => void): void {
    this.waiting?.stop();
    const uids = new Set(this.room.players.filter((uid) => !this.room.isComputer(uid)));
    const proceed = () => {
      this.waiting?.stop();
      this.waiting = null;
      go();
    };
    this.waiting = { id, uids, go: proceed, stop: clock.after(1000 * seconds, proceed) };
  }

  private isDone(uid: number): void {
    this.waiting!.uids.delete(uid);
    if (!this.waiting!.uids.size) this.waiting!.go();
  }

  // ---- to the players

  /** Tells what has happened, without the tiles that a player must not see. */
  private tell(id: number, message: any): void {
    this.room.players.forEach((_, viewer) => {
      const hidden = id === 110 || id === 111 || id === OPT_AGANG;
      const isSecret = (tile: any) => hidden && (tile.paiOwner ?? message.pSite) !== viewer;
      const paiArr = message.paiArr.map((tile: any) => (isSecret(tile) ? { ...tile, paiVal: 0 } : tile));
      this.sendTo(viewer, id, { ...message, paiArr });
      if (id === 111) this.sendTo(viewer, 118, { pai_leavenum: this.hand.left });
    });
  }

  private sendReady(seat: Seat): void {
    const tingArr = readyOptions(this.hand, seat);
    this.sendTo(seat, 210, { site: seat, tingflag: Number(tingArr.length > 0), tingArr });
  }

  private seatPlayer(seat: Seat): void {
    const playerArr = this.room.players.map((uid, site) => ({ uid, site }));
    this.sendTo(seat, 104, { gameId: this.room.game, deskId: this.room.desk, playerArr });
  }

  private seatAll(): void {
    for (const seat of this.room.players.keys()) this.seatPlayer(seat);
  }

  private sendAll(id: keyof typeof common.layouts & number, draft: object): void {
    for (const seat of this.room.players.keys()) this.sendTo(seat, id, draft);
  }

  private sendTo(seat: Seat, id: number, draft: object): void {
    const uid = this.room.players[seat]!;
    if (!this.room.isComputer(uid)) this.room.send(uid, id, common.encode(id as 500, draft));
  }
}

const isSame = (a: Choice, b: Choice) => a.code === b.code && a.tiles.join() === b.tiles.join();

function shuffle(): number[] {
  const tiles = PLAIN_VALUES.flatMap((value) => [value, value, value, value]);
  for (let at = tiles.length - 1; at > 0; at--) {
    const other = Math.floor(Math.random() * (at + 1));
    [tiles[at], tiles[other]] = [tiles[other]!, tiles[at]!];
  }
  return tiles;
}
