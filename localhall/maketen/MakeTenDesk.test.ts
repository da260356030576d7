/*
 * Plays Make Ten games against a `MakeTenDesk` and checks its replies, the scores and the result
 * it hands on. `begin` puts a new desk on a stubbed table, whose output collects in `sent`, `paid`
 * and `results`. Requests go in through `sendFrom`, and `lastSent` reads the newest reply. Moves
 * come either from bots that report like clients or from single requests built by hand. The desk
 * and the bots share one virtual clock, so their timers fire when a test advances it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { bestPair } from '../../src/puzzles/maketen/rules/judge.ts';
import { cellsOf, gameFromMessage } from '../../src/puzzles/maketen/versus/boards.ts';
import {
  BOARD_STATE,
  END_REASON,
  messages,
  READY,
  requests,
  SKILL,
} from '../../src/puzzles/maketen/versus/messages.ts';
import { C10TTL_MODE } from '../../src/services/rooms/c10ttl.ts';
import { encodeBody } from '../../src/table/protocol/layouts.ts';
import { localDesk } from '../../testing/localDesk.ts';
import type { Desk } from '../Desk.ts';
import { seededRandom } from '../mahjong/seededRandom.ts';
import type { Player } from '../Players.ts';
import { ComputerPlayer } from './ComputerPlayer.ts';
import { levelRowOf } from './entry.ts';
import { MakeTenDesk } from './MakeTenDesk.ts';

const time = setClock(new VirtualClock());
let desk: MakeTenDesk;
let sent: [seat: number, id: number, message: any][];
let paid: number[][];
let results: any[];
const players: ComputerPlayer[] = [];

/**
 * An id without a request layout goes out with an empty body, which the desk takes as a mere
 * confirmation of the current step.
 */
const sendFrom = (seat: number, id: number, draft: object = {}) => {
  const layout = requests.layoutOf(id);
  desk.handleRequest(seat, id, layout ? encodeBody(layout, draft) : new Uint8Array());
};
const both = (id: number, draft = {}) => {
  for (const seat of [0, 1]) sendFrom(seat, id, draft);
};
/**
 * Searches from the end, so a board that was sent again hides the one first dealt. Gives undefined
 * if the seat got no such message.
 */
const lastSent = (seat: number, id: number) => sent.findLast(([to, sentId]) => to === seat && sentId === id)?.[2];

/** Starts a game between two real players, each with their own client. */
function begin(
  room_id: number,
  confirmedSteps: readonly number[] = [messages.OPT_READY, messages.OPT_INIT, messages.OPT_FA_PAI],
): void {
  // Without this reset, a later round in the same test would find the previous game's end message
  // and stop at once.
  [sent, paid, results] = [[], [], []];

  const table = Object.assign(localDesk({ gameId: 6001, players: [11, 12], place: { room_id } }), {
    hand: 1,
    // With no seat marked as a bot, the desk starts no bots of its own and sends its messages to
    // both seats.
    isBot: () => false,
    endHand: (scores: number[]) => paid.push(scores),
    broadcast: (_: number, message: any) => results.push(message),
    send: (seat: number, id: number, bytes: Uint8Array) => sent.push([seat, id, messages.DecodeMsg(id, bytes)]),
  });

  desk = new MakeTenDesk(table);
  // The order matters: the desk starts to wait for a step when the one before is complete.
  // Confirming ready, seats and board in turn brings it to a running game without advancing the
  // clock.
  for (const id of confirmedSteps) both(id, { ready: READY });
}

/**
 * Lets a bot play for a seat. Like a client, the bot has its own copy of the board and reports its moves to the desk.
 */
function play(seat: number, room: number): ComputerPlayer {
  const isEndless = room === C10TTL_MODE.ENDLESS;
  const game = gameFromMessage(isEndless, { ...lastSent(seat, messages.OPT_FA_PAI), plan: levelRowOf(room) });
  players.push(new ComputerPlayer(game, (id, draft) => sendFrom(seat, id, { pSite: seat, ...draft })));
  return players.at(-1)!;
}

afterEach(() => {
  vi.restoreAllMocks();
  // The clock outlives each test, so a bot left running would go on moving in the next one.
  // `splice(0)` also empties the shared list.
  for (const player of players.splice(0)) player.stop();
  desk.stop();
});

test.each([
  ['in the fight mode, the server’s copies of both boards always match those of the players', C10TTL_MODE.FIGHT],
  ['in the endless game, the server’s copies of both boards always match those of the players', C10TTL_MODE.ENDLESS],
])('%s', (_, room) => {
  for (let round = 0; round < 12; round++) {
    const chance = seededRandom(round + 1);
    // Replaced before the deal, so that both the board and the bots' delays follow from the
    // round's seed.
    vi.spyOn(Math, 'random').mockImplementation(() => chance(1e6) / 1e6);
    begin(room);
    const both = [play(0, room), play(1, room)];
    for (let second = 0; second < 290 && !lastSent(0, messages.OPT_GAMEOVER_TIPS); second++) {
      // These bots are not hurried and take at least 2.2 seconds for a move, so steps of one
      // second compare the boards after every single move.
      time.advance(1000);
      for (const [seat, { game }] of both.entries()) {
        const side = desk.sides[seat]!;
        expect(cellsOf(side.game)).toEqual(cellsOf(game));
        expect(side.game.supply?.value).toBe(game.supply?.value);
        if (!game.endless) expect(side.game.reserve).toEqual(game.reserve);
      }
    }
    for (const player of players.splice(0)) player.stop();
    const [first, other] = desk.sides;
    // Makes sure that both bots really scored, since two untouched boards would match as well.
    expect(Math.min(first!.score, other!.score)).toBeGreaterThan(0);
    desk.stop();
  }
});

test('a bot plays faster while another player waits for it, but scores the same points', () => {
  begin(C10TTL_MODE.FIGHT);

  const games = [false, true].map((isAwaited) => {
    // The same seed gives both runs the same delays before scaling by speed.
    const chance = seededRandom(5);
    vi.spyOn(Math, 'random').mockImplementation(() => chance(1e6) / 1e6);

    const start = time.now();
    let score = 0;
    let end = 0;
    const game = gameFromMessage(false, { ...lastSent(0, messages.OPT_FA_PAI), plan: null });
    // The reports stay in this callback and don't reach the desk, so both runs start from the same
    // dealt message.
    const player = new ComputerPlayer(game, (id, draft: any) => {
      if (id === requests.SCORE) ({ score } = draft);
      if (id === requests.SUPPLY_TILE && draft.satate >= BOARD_STATE.dead) end = time.now();
    });

    players.push(player);
    if (isAwaited) player.hurry();
    time.advance(600_000);

    return { score, seconds: (end - start) / 1000 };
  });

  // A delay of 9,600 ms passes in 3,200 ms when hurried. The bot still counts 9,600, which is over
  // its limit of 8,000, and begins a new chain as it would at normal speed.
  expect(games[1]!.score).toBe(games[0]!.score);
  // The limit is above a third because the constructor has already scheduled the first move at
  // normal speed before `hurry` is called.
  expect(games[1]!.seconds).toBeLessThan(0.4 * games[0]!.seconds);
});

/** The cells of a matching pair among the top tiles of a seat's board. */
function pairOf(seat: number) {
  const [first, other] = bestPair(desk.sides[seat]!.game)!;
  const cells = cellsOf(desk.sides[seat]!.game);
  return [first, other].map((tile) => {
    // Compares by identity, so the tiles must come from the desk's own board and not from a
    // player's copy.
    const pai_x = desk.sides[seat]!.game.columns.findIndex((column) => column[0] === tile);
    return cells.find((cell) => cell.pai_x === pai_x && cell.pai_y === 0)!;
  });
}

test('a pair scores only once, and an invalid one makes the server send the correct board', () => {
  begin(C10TTL_MODE.FIGHT);

  const pair = pairOf(0);
  sendFrom(0, requests.SCORE, { dan_score: 500 });
  expect(desk.sides[0]!.score).toBe(0);
  sendFrom(0, requests.TILES_REMOVED, { pai_arr: pair });
  // The desk ignores the claimed total of 9999 and counts `dan_score`. The second claim has no
  // removed pair left to pay for it.
  for (const _ of 'ab') sendFrom(0, requests.SCORE, { score: 9999, dan_score: 10 });
  expect([desk.sides[0]!.score, lastSent(1, messages.OPT_SCORE).score_arr[0].score]).toEqual([10, 10]);
  expect(lastSent(1, messages.OPT_WATCH_REMOVE).pSite).toBe(0);

  const before = cellsOf(desk.sides[1]!.game);
  // Names the same cell twice, which is no pair. The desk goes by the sending seat, so `pSite: 0`
  // doesn't touch the other board.
  sendFrom(1, requests.TILES_REMOVED, { pSite: 0, pai_arr: [before[0]!, before[0]!] });
  expect(cellsOf(desk.sides[1]!.game)).toEqual(before);
  expect(lastSent(1, messages.OPT_FA_PAI)).toMatchObject({ is_con: 1, paiArr: before });
});

test.each<[string, number, () => void, object]>([
  [
    'the game ends when its time is up',
    C10TTL_MODE.ENDLESS,
    () => time.advance(180_000),
    { over_state: END_REASON.time },
  ],
  [
    'the game ends after a player has given up',
    C10TTL_MODE.FIGHT,
    () => {
      // Comes before the 60 seconds after which giving up is allowed, so it has no effect. The
      // second request counts and ends the game 5 seconds later.
      sendFrom(0, requests.GIVING_UP);
      time.advance(60_000);
      sendFrom(0, requests.GIVING_UP);
      time.advance(5000);
    },
    { over_state: END_REASON.givenUp, give_up_site: 0 },
  ],
  [
    'the game ends when neither player can make another move',
    C10TTL_MODE.FIGHT,
    () => both(requests.SUPPLY_TILE, { satate: BOARD_STATE.dead }),
    { over_state: END_REASON.done },
  ],
  [
    'a player who has finished doesn’t wait long for an opponent who has lost the connection',
    C10TTL_MODE.FIGHT,
    () => {
      const { hall, players } = (desk as any).desk as Desk;
      hall.isOnline = (uid) => uid === players[1];
      // A player counts as gone if the hall knows them but they are not online, so the lookup has
      // to find somebody.
      const find = vi.spyOn(hall.players, 'find').mockReturnValue({ place: {} } as Player);
      sendFrom(1, requests.SUPPLY_TILE, { satate: BOARD_STATE.dead });
      // Covers two checks, 15 seconds apart: the first notes the absence, the second ends the
      // game.
      time.advance(30_000);
      find.mockRestore();
    },
    { over_state: END_REASON.done },
  ],
])('%s', (_, room, play, message) => {
  begin(room);
  // Gives seat 1 a lead of 10 points, so it wins in every case below. A score counts only after
  // its pair was removed.
  sendFrom(1, requests.TILES_REMOVED, { pai_arr: pairOf(1) });
  sendFrom(1, requests.SCORE, { dan_score: 10 });
  // A player can't clear the board while tiles are still face down.
  sendFrom(0, requests.SUPPLY_TILE, { satate: BOARD_STATE.cleared });
  expect(desk.sides[0]!.isDone).toBe(false);
  play();
  expect(lastSent(1, messages.OPT_GAMEOVER_TIPS)).toMatchObject(message);
  // The desk settles once both seats have confirmed the end.
  both(messages.OPT_GAMEOVER_TIPS);
  expect(results[0].players.map(({ dianpao_num }: any) => dianpao_num)).toEqual([0, 1]);
  expect(paid).toEqual([[-10, 10]]);
});

test('a bot that can’t win any more gives up instead of keeping the opponent waiting', () => {
  begin(C10TTL_MODE.FIGHT);
  // Set after `begin`, so the desk treats the seat as a bot without having started one, and the
  // test makes its moves.
  (desk as any).desk.isBot = (seat: number) => seat === 1;
  // Before this, the desk would refuse to let the bot give up.
  time.advance(60_000);
  // After its first pair the bot is 19,990 points behind. At 200 points per pair, even 99
  // remaining pairs would bring just 19,800.
  desk.sides[0]!.score = 20_000;
  sendFrom(0, requests.SUPPLY_TILE, { satate: BOARD_STATE.dead });

  const removePair = () => {
    sendFrom(1, requests.TILES_REMOVED, { pai_arr: pairOf(1) });
    sendFrom(1, requests.SCORE, { dan_score: 10 });
  };
  removePair();
  expect(lastSent(0, messages.OPT_GIVEUP)).toMatchObject({ pSite: 1, time: 5 });

  // The bot makes no further moves.
  removePair();
  expect(desk.sides[1]!.score).toBe(10);
  time.advance(5000);
  expect(lastSent(0, messages.OPT_GAMEOVER_TIPS)).toMatchObject({ over_state: END_REASON.givenUp, give_up_site: 1 });
});

test('nobody waits for a player who reconnects before the game begins', () => {
  begin(C10TTL_MODE.FIGHT, []);
  both(messages.OPT_READY, { ready: READY });
  // The player reconnects while the seats are shown, and again while the board is dealt.
  for (const id of [messages.OPT_INIT, messages.OPT_FA_PAI]) {
    sendFrom(0, id);
    sendFrom(1, requests.OPT_RECONECT);
  }
  // Seat 0 doesn't reconnect and no time has passed, so this message can only come from the start
  // of the game.
  expect(lastSent(0, messages.OPT_LEFTTIME)).toBeDefined();
});

test('a player who watches the opponent is told about a shuffle before the new board arrives', () => {
  begin(C10TTL_MODE.FIGHT);
  // Watching is allowed only to a player whose own board is finished.
  sendFrom(0, requests.SUPPLY_TILE, { satate: BOARD_STATE.dead });
  sendFrom(0, requests.WATCHED_BOARD, { pSite: 0, rSite: 1 });

  // Drops the earlier messages, so the check below sees exactly what the shuffle causes, in order.
  sent = [];
  sendFrom(1, requests.SHUFFLED_TILES);
  expect(sent.map(([seat, id]) => [seat, id])).toEqual([
    [0, messages.OPT_WATCH_PROP],
    [0, messages.OPT_WATCH],
  ]);
  expect(lastSent(0, messages.OPT_WATCH_PROP)).toMatchObject({ pSite: 1, type: SKILL.exchange });
});
