import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock, type Stop } from '../../src/engine/clock.ts';
import { deal, sizeOfMode } from '../../src/puzzles/maketen/rules/deal.ts';
import { countRemaining, type Game } from '../../src/puzzles/maketen/rules/Game.ts';
import { PROPS } from '../../src/puzzles/maketen/rules/tiles.ts';
import { cellsOf, gameFromMessage } from '../../src/puzzles/maketen/versus/boards.ts';
import { BOARD_STATE, END_REASON, messages, requests, SKILL } from '../../src/puzzles/maketen/versus/messages.ts';
import { C10TTL_MODE } from '../../src/services/rooms/c10ttl.ts';
import type { Draft } from '../../src/table/protocol/layouts.ts';
import { encodeBody } from '../../src/table/protocol/layouts.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import type { Desk, DeskGame } from '../Desk.ts';
import { updateMakeTenRanks } from '../handlers/makeTenPagesDan.ts';
import { StepBarrier } from '../StepBarrier.ts';
import { ComputerPlayer } from './ComputerPlayer.ts';
import { dealFight } from './dealFight.ts';
import { levelRowOf, payGame, takeChosenItems } from './entry.ts';
import { Side } from './Side.ts';

/** The maximum duration of each step, in seconds, whatever the clients do. */
const TIME_LIMITS = { ready: 20, start: 8, deal: 8, end: 5 };
const GAME_SECONDS = { fight: 300, endless: 180 };
/** The score that ends the endless game. Only players who quickly find pairs reach it within the time. */
const TARGET_SCORE = 15_000;
/**
 * How long players have to wait until they can give up, and how long the game goes on after one of them has, in
 * seconds.
 */
const GIVE_UP_DELAY = 60;
const TIME_AFTER_GIVE_UP = 5;
/**
 * A bot gives up if it would need more points than this for each remaining pair to win. With fewer than `MIN_PAIRS`
 * left it plays on, because that takes no longer.
 */
const HOPED_POINTS = 200;
const MIN_PAIRS = 6;
/**
 * How often to check whether a player who has finished waits for an opponent who is gone, in seconds. The game ends if
 * this is still so at the next check.
 */
const ABSENCE_CHECK = 15;
/**
 * How many of each prop tile (a tile with a special effect) the endless game has. Each item that a player brings adds
 * as many of one kind.
 */
const PROP_TILES = 4;
/** The value of `OPT_WANFA` for a game that is decided by points. */
const BY_POINTS = 2;
/** Sent instead of a seat if a message concerns no single player. */
const NO_SEAT = -1;

/** Messages about a board that are forwarded to the other player. */
const RELAYED_MESSAGES: readonly number[] = [
  requests.SUPPLY_TILE,
  requests.SKILL,
  requests.TILES_REMOVED,
  requests.TILES_PLACED,
];
/** After these messages, the other player is sent the whole board again if they are watching it. */
const BOARD_MESSAGES: readonly number[] = [requests.NEW_TILES, requests.FALLEN_TILES, requests.SHUFFLED_TILES];

/**
 * Two players with a board each: the server deals, keeps track of both boards and the time, and determines the winner.
 */
export class MakeTenDesk implements DeskGame {
  sides: Side[] = [];
  private readonly stepBarrier: StepBarrier;
  private state: 'waiting' | 'played' | 'over' = 'waiting';
  private endTime = 0;
  private stopTimers: Stop[] = [];
  private canGiveUp = false;
  /** Whether a player who has finished was waiting for an opponent who is gone at the last check. */
  private wasAbandoned = false;
  /** The seat of the player who has given up; -1 while nobody has. */
  private seatThatGaveUp = NO_SEAT;
  /** For each player who is watching a board: the seat to which that board belongs. */
  private readonly watchedSeats = new Map<number, number>();
  private bots: ComputerPlayer[] = [];

  constructor(private readonly desk: Desk) {
    this.stepBarrier = new StepBarrier(desk);
    // Friends have already confirmed in their room that they are ready.
    if (desk.plan.areFriends) this.start();
    else this.stepBarrier.waitForAll(messages.OPT_READY, TIME_LIMITS.ready, () => this.start());
  }

  private get mode(): number {
    return this.desk.plan.areFriends ? C10TTL_MODE.ENDLESS : this.desk.plan.place.room_id!;
  }

  private get isEndless(): boolean {
    return this.mode === C10TTL_MODE.ENDLESS;
  }

  private get level() {
    return levelRowOf(this.mode)!;
  }

  // ---- the game

  private start(): void {
    const { desk } = this;
    for (const player of desk.people) payGame(desk.hall, player, this.level.costNum);
    for (const seat of desk.players.keys()) this.seatPlayer(seat);
    this.stepBarrier.waitForAll(messages.OPT_INIT, TIME_LIMITS.start, () => this.deal());
    const players = desk.players.map((uid) => ({ uid, jifen: 0 }));
    this.sendAll(messages.OPT_INIT, { currJu: desk.hand, maxJu: desk.plan.hands ?? 1, Room_id: desk.id, players });
  }

  /** Deals the game. Both players get the same board, apart from the items that they bring. */
  private deal(): void {
    const sharedGame = this.isEndless ? deal(sizeOfMode(this.mode), this.level) : dealFight();
    this.sendAll(messages.OPT_WANFA, { wanfa_arr: [BY_POINTS] });
    this.stepBarrier.waitForAll(messages.OPT_FA_PAI, TIME_LIMITS.deal, () => this.begin());
    this.sides = this.desk.players.map((uid, seat) => {
      const game = structuredClone(sharedGame);
      if (this.isEndless) this.prepareEndless(game, uid);
      this.sendTo(seat, messages.OPT_FA_PAI, { paiArr: cellsOf(game), leftpai_Arr: game.reserve });
      return new Side(game);
    });
  }

  /**
   * Adds prop tiles (tiles with special effects) to the endless game of one player. The items that the player brings
   * are used up and add more of them.
   */
  private prepareEndless(game: Game, uid: number): void {
    const player = this.desk.hall.players.find(uid);
    const chosenProps = player ? takeChosenItems(this.desk.hall, player) : [];
    const propTiles = [...PROPS, ...chosenProps].flatMap((value) => Array.from({ length: PROP_TILES }, () => value));
    game.reserve = [...game.pile, ...propTiles];
    game.endless = { turns: 0, gone: [] };
  }

  private begin(): void {
    const seconds = this.isEndless ? GAME_SECONDS.endless : GAME_SECONDS.fight;
    this.state = 'played';
    this.endTime = clock.now() + 1000 * seconds;
    this.stopTimers = [
      clock.after(1000 * seconds, () => this.finish(END_REASON.time)),
      clock.after(1000 * GIVE_UP_DELAY, () => this.offerToGiveUp()),
      clock.every(1000 * ABSENCE_CHECK, () => this.endIfAbandoned()),
    ];

    for (const seat of this.desk.players.keys()) if (this.desk.isBot(seat)) this.seatBot(seat);
    this.sendAll(messages.OPT_LEFTTIME, { time: seconds });
  }

  /** Starts a bot. Like a client, it has its own copy of the board and reports its moves in messages. */
  private seatBot(seat: number): void {
    const { game, remainingValues } = this.sides[seat]!;
    const ownCopy = gameFromMessage(this.isEndless, {
      paiArr: cellsOf(game),
      leftpai_Arr: remainingValues,
      plan: this.level,
      isNew: true,
    });

    const send = (id: MessageId, request: object) => {
      const bytes = encodeBody(requests.layoutOf(id)!, request);
      this.handleRequest(seat, id, bytes);
    };
    this.bots.push(new ComputerPlayer(ownCopy, send));
  }

  /** Ends the game if only an opponent who has left or lost the connection hasn't finished yet. */
  private endIfAbandoned(): void {
    const { desk, sides } = this;
    const isHere = (seat: number) => !desk.isBot(seat) && desk.hall.isOnline(desk.players[seat]!);
    const isGone = (seat: number) => !!desk.hall.players.find(desk.players[seat]!) && !isHere(seat);
    const isAbandoned = sides.some(({ isDone }, seat) => isDone && isHere(seat) && isGone(1 - seat));

    if (isAbandoned && this.wasAbandoned) this.finish(END_REASON.done);
    this.wasAbandoned = isAbandoned;
  }

  private finish(over_state: number, site = NO_SEAT): void {
    if (this.state !== 'played') return;
    this.state = 'over';
    this.stopAll();
    this.stepBarrier.waitForAll(messages.OPT_GAMEOVER_TIPS, TIME_LIMITS.end, () => this.settle());
    this.sendAll(messages.OPT_GAMEOVER_TIPS, { site, over_state, give_up_site: this.seatThatGaveUp });
  }

  /**
   * The seat that wins. A player who gives up loses. Otherwise the higher score wins; if both are equal, the one that
   * was reached first.
   */
  private get winningSeat(): number {
    if (this.seatThatGaveUp >= 0) return 1 - this.seatThatGaveUp;
    const [first, second] = this.sides as [Side, Side];
    if (first.score !== second.score) return first.score > second.score ? 0 : 1;
    return first.scoredAt <= second.scoredAt ? 0 : 1;
  }

  private settle(): void {
    const { desk, winningSeat } = this;
    const [first, second] = this.sides as [Side, Side];
    const lead = Math.max(1, Math.abs(first.score - second.score));
    const scores = desk.players.map((_, seat) => (seat === winningSeat ? lead : -lead) * desk.stake);

    if (desk.plan.areFriends) this.sendFriendResult(winningSeat);
    else this.sendRankedResult(winningSeat);
    desk.endHand(scores);
  }

  private sendFriendResult(winningSeat: number): void {
    this.sendAll(messages.OPT_RESULT, {
      scoreArr: this.sides.map(({ score }, pSite) => ({ pSite, fen: score, change: score })),
      scoreArr1: this.sides.map(({ state }, seat) => ({ biger: Number(seat === winningSeat), state })),
    });
  }

  private sendRankedResult(winningSeat: number): void {
    const { desk } = this;
    const players = desk.players.map((user_id, seat) => {
      const { state: zimo_num, score: real_score } = this.sides[seat]!;
      return { user_id, dianpao_num: Number(seat === winningSeat), zimo_num, real_score };
    });

    // The client needs the new ranks when it shows the result.
    updateMakeTenRanks(desk.hall, desk.people, desk.players[winningSeat]!);
    desk.broadcast(Hall.coinHandSettled, { players, is_last_ju: 1, is_win: 0 });
  }

  // ---- messages from the players

  handleRequest(seat: number, id: number, bytes: Uint8Array): void {
    this.stepBarrier.confirmSeat(seat, id);

    if (id === requests.OPT_RECONECT) {
      this.restore(seat);
      // The player has received the board instead of what the game may be waiting for. Only that they are ready, players
      // always confirm themselves.
      const { currentId } = this.stepBarrier;
      if (currentId !== messages.OPT_READY) this.stepBarrier.confirmSeat(seat, currentId);
      return;
    }

    const onlyConfirmsStep = !bytes.length || !requests.layoutOf(id);
    const hasRunningGame = this.sides.length > 0 && this.state !== 'over';
    if (!onlyConfirmsStep && hasRunningGame) this.handleGameRequest(seat, id, bytes);
  }

  private handleGameRequest(seat: number, id: number, bytes: Uint8Array): void {
    // A bot doesn't stop playing by itself when it has given up.
    const hasGivenUp = seat === this.seatThatGaveUp;
    if (hasGivenUp) return;

    switch (id) {
      case requests.SCORE:
        this.scorePair(seat, requests.DecodeMsg(requests.SCORE, bytes)!);
        return;
      case requests.WATCHED_BOARD:
        this.watch(seat, requests.DecodeMsg(requests.WATCHED_BOARD, bytes)!.rSite);
        return;
      case requests.GIVING_UP:
        this.giveUp(seat);
        return;
      case requests.SUPPLY_TILES_LEFT:
        this.sendTo(seat, messages.OPT_LEFTPAI, { pSite: seat, leftpai_Arr: this.sides[seat]!.remainingValues });
        return;
    }

    // The message about the supply tile also reports the end of the player's board.
    if (id === requests.SUPPLY_TILE) {
      const { satate: boardState } = requests.DecodeMsg(requests.SUPPLY_TILE, bytes)!;
      if (boardState >= BOARD_STATE.dead) {
        this.finishSide(seat, boardState);
        return;
      }
    }

    this.handleMove(seat, id, requests.DecodeMsg(id, bytes));
  }

  /** Applies a move to the player's board, and shows it to the opponent. */
  private handleMove(seat: number, id: number, request: any): void {
    const side = this.sides[seat]!;
    if (side.isDone) return;

    const isPossible = side.applyReport(id, request);
    if (!isPossible) {
      this.desk.warnAboutMove(seat, 'removed tiles that are no pair');
      this.restore(seat);
      return;
    }

    const opponent = 1 - seat;
    if (RELAYED_MESSAGES.includes(id)) {
      this.sendTo(opponent, id as MessageId, { ...request, b_paival: request.paival, pSite: seat });
      return;
    }

    const isWatched = this.watchedSeats.get(opponent) === seat;
    if (!isWatched || !BOARD_MESSAGES.includes(id)) return;

    // Tells the watching player why all tiles change.
    const hasShuffled = id === requests.SHUFFLED_TILES;
    if (hasShuffled) this.sendTo(opponent, messages.OPT_WATCH_PROP, { pSite: seat, type: SKILL.exchange });
    this.showBoard(opponent, seat);
  }

  private scorePair(seat: number, { dan_score, hit }: { dan_score: number; hit: number }): void {
    const side = this.sides[seat]!;
    if (!side.scorePair(dan_score, hit, clock.now())) return;
    this.sendScores(seat);
    if (this.isEndless && side.score >= TARGET_SCORE) this.finish(END_REASON.target, seat);
    if (this.desk.isBot(seat) && this.isHopeless(seat)) this.giveUp(seat);
  }

  /** Whether a player can hardly reach the score with which the opponent has finished. */
  private isHopeless(seat: number): boolean {
    const [side, opponent] = [this.sides[seat]!, this.sides[1 - seat]!];
    const remainingPairs = countRemaining(side.game) / 2;
    const missingPoints = opponent.score - side.score;
    return opponent.isDone && remainingPairs >= MIN_PAIRS && missingPoints > HOPED_POINTS * remainingPairs;
  }

  private finishSide(seat: number, state: number): void {
    if (!this.sides[seat]!.finish(state)) return;
    this.sendScores(seat);
    if (this.sides.every(({ isDone }) => isDone)) this.finish(END_REASON.done);
    for (const bot of this.bots) bot.hurry();
  }

  private offerToGiveUp(): void {
    this.canGiveUp = true;
    this.sendAll(messages.OPT_BTNGIVEUP, { type: 1 });
  }

  private giveUp(seat: number): void {
    if (!this.canGiveUp) return;
    this.canGiveUp = false;
    this.seatThatGaveUp = seat;
    this.endTime = Math.min(this.endTime, clock.now() + 1000 * TIME_AFTER_GIVE_UP);
    this.sendAll(messages.OPT_GIVEUP, { pSite: seat, time: TIME_AFTER_GIVE_UP });
    this.stopTimers.push(clock.after(1000 * TIME_AFTER_GIVE_UP, () => this.finish(END_REASON.givenUp)));
  }

  /**
   * Shows a player the opponent's board, which they may only watch once they have finished, or their own board again.
   */
  private watch(seat: number, watchedSeat: number): void {
    this.watchedSeats.delete(seat);

    if (watchedSeat === seat) {
      this.restore(seat);
      return;
    }

    const mayWatch = this.sides[seat]!.isDone;
    if (!mayWatch || !this.sides[watchedSeat]) return;

    this.watchedSeats.set(seat, watchedSeat);
    this.showBoard(seat, watchedSeat);
  }

  stop(): void {
    this.stopAll();
    this.stepBarrier.stop();
    this.state = 'over';
  }

  private stopAll(): void {
    for (const stop of this.stopTimers) stop();
    for (const bot of this.bots) bot.stop();
  }

  // ---- messages to the players

  private seatPlayer(seat: number): void {
    const { plan, id: deskId, seatedPlayers: playerArr } = this.desk;
    this.sendTo(seat, messages.OPT_REFLASH_SITE, { gameId: plan.gameId, deskId, playerArr });
  }

  private sendScores(changedSeat: number, receivingSeat?: number): void {
    const { sides } = this;
    const message = {
      score_arr: sides.map(({ score, state, combo }, pSite) => ({ pSite, score, state, hit: combo.index })),
      dan_score_arr: sides.map(({ gain: dan_score }, pSite) => ({ pSite, dan_score })),
      max_score_arr: sides.map((_, pSite) => ({ pSite, max_score: TARGET_SCORE })),
      cSite: changedSeat,
    };

    if (receivingSeat === undefined) this.sendAll(messages.OPT_SCORE, message);
    else this.sendTo(receivingSeat, messages.OPT_SCORE, message);
  }

  private showBoard(watchingSeat: number, watchedSeat: number): void {
    const { game, remainingValues } = this.sides[watchedSeat]!;
    this.sendTo(watchingSeat, messages.OPT_WATCH, {
      pSite: watchedSeat,
      paiArr: cellsOf(game),
      b_paival: game.supply?.value ?? 0,
      state: Number(!!game.supply),
      leftnum: remainingValues.length,
    });
  }

  /** Sends players their own board, for example after a reconnect. */
  private restore(seat: number): void {
    this.watchedSeats.delete(seat);
    this.seatPlayer(seat);

    const side = this.sides[seat];
    if (!side) return;

    this.sendTo(seat, messages.OPT_WANFA, { wanfa_arr: [BY_POINTS] });
    this.sendTo(seat, messages.OPT_FA_PAI, this.restoredBoard(side));
    this.sendScores(NO_SEAT, seat);

    const secondsLeft = Math.max(0, Math.ceil((this.endTime - clock.now()) / 1000));
    this.sendTo(seat, messages.OPT_LEFTTIME, { time: secondsLeft });
    this.sendEffects(seat);
    if (this.canGiveUp) this.sendTo(seat, messages.OPT_BTNGIVEUP, { type: 1 });

    // Otherwise, a player who has given up could go on playing after a reconnect.
    const hasGivenUp = this.seatThatGaveUp === seat;
    if (hasGivenUp) this.sendTo(seat, messages.OPT_GIVEUP, { pSite: seat, time: secondsLeft });
  }

  /**
   * The message that restores a player's board. Where it contains the supply tile, the extra tile next to the board,
   * depends on the kind of game and on whether the board is finished.
   */
  private restoredBoard({ game, remainingValues, state, isDone }: Side) {
    const supply = game.supply?.value ?? 0;
    const board = { paiArr: cellsOf(game), is_con: 1, turn_count: game.endless?.turns ?? 0 };
    // On a finished board, `state` contains the result.
    if (isDone) return { ...board, state, b_Val: supply, leftpai_Arr: remainingValues };

    // Before that, `state` is 1 if there is a supply tile.
    const hasSupply = !!supply;
    if (game.endless) return { ...board, state: Number(hasSupply), b_Val: supply, leftpai_Arr: remainingValues };

    const leftpai_Arr = hasSupply ? [supply, ...remainingValues] : remainingValues;
    return { ...board, state: Number(hasSupply), b_Val: 0, leftpai_Arr };
  }

  private sendEffects(seat: number): void {
    const states = this.sides.map(({ combo }) => combo.state);
    this.sendTo(seat, messages.OPT_DOU_DE_TIME, {
      player_Arr: states.map(({ doubleTimeLeft, delayTimeLeft }) => ({
        dou_time: Math.ceil(doubleTimeLeft),
        delay_time: Math.ceil(delayTimeLeft),
      })),
      times: states.map(({ pairTimeLeft, index, spareDelays, delays }) => ({
        time: Math.ceil(pairTimeLeft),
        hit: index,
        delay_num: spareDelays,
        active_num: delays,
      })),
    });
  }

  private sendAll<L>(id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    for (const seat of this.desk.players.keys()) this.sendTo(seat, id, draft);
  }

  private sendTo<L>(seat: number, id: MessageId<L>, draft: Draft<NoInfer<L>>): void {
    if (!this.desk.isBot(seat)) this.desk.send(seat, id, messages.encode(id, draft));
  }
}
