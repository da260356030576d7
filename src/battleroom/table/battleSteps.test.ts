/*
 * Plays single steps of the battle rooms against small stubs of the client, then checks the data,
 * the board or the calls that the stubs received. Some tests first run a server message through
 * the real converters and hand the resulting id and message to battleSteps, so that conversion and
 * step are checked together; the others write the step's message by hand. The tests share hub,
 * globalData and settingHelper, so what one test stores there stays until something overwrites it.
 */
import { expect, test, vi } from 'vitest';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { COPIED_FLAG, emptyBoard, wonTilesOf } from '../../table/board/Board.ts';
import { tiles, tileValues } from '../../table/board/notation.ts';
import { BattleModel } from '../model/BattleModel.ts';
import { cardOf } from '../net/cards.ts';
import { contentOf } from '../net/schema.ts';
import { battleSteps } from './battleSteps.ts';
import { battle } from './messages.ts';
import { handleWins } from './moves.ts';
import { offerMoves } from './offers.ts';
import { toTableMessages } from './toTableMessages.ts';

test('the player is shown with their name and portrait from the hall, the others with those from the battle rooms', () => {
  const user = { name: '小明', head: 'own.png' };
  // storePlayers starts loadBadges without waiting for it. That function asks getUserBaseInfo
  // about both players, because their uids are positive, and then skips the refresh because
  // get_loaded_ui returns null.
  Object.assign(hub, {
    uiManager: { getUiFrm: () => {}, get_loaded_ui: () => null },
    userManager: { getLocalUserData: () => user, getUserBaseInfo: async () => user },
  });
  const players = [7, 8].map((uid) => ({ uid, nick: `玩家${uid}`, head: `${uid}.jpg`, gold: 100 }));
  // With own: 1 the second player is the user, so their nick and portrait from the battle room
  // must give way to those from the hall.
  battleSteps[battle.OPT_REFLASH_SITE]!.play!({}, { players, own: 1 });
  expect(globalData.deskPlayers.map(({ nick, head }) => `${nick} ${head}`)).toEqual(['玩家7 7.jpg', '小明 own.png']);
});

test('the time that a question waits behind other steps is deducted from the time to answer it', () => {
  const time = setClock(new VirtualClock());
  const model = Object.assign(new BattleModel(), { own: 0, hand: [cardOf(12)] });
  // The question is created before the clock advances, because its deadline is a fixed moment, not
  // a remaining time.
  const [[id, question]] = offerMoves(model, [], { isOwnTurn: true }) as [[number, object]];
  time.advance(3000);

  const data = { currThinkTime: 12 };
  // The step rounds the remaining time up to whole seconds and never goes below 1. A deadline 12
  // seconds after the start leaves 12 - 3 = 9.
  battleSteps[id]!.play!({ data, offer: { ask: () => {} } }, question);
  expect(data.currThinkTime).toBe(9);
});

test('if the server has chosen the tiles to exchange for a slow player, these are put forward instead of the picked ones', () => {
  Object.assign(hub, { uiManager: { getUiFrm: () => {} } });
  // The step looks for the given tiles in the hand at globalData.mySite, so this must be the seat
  // filled below.
  setSession({ mySite: 0 });

  const board = emptyBoard(4);
  board.seats[0]!.hand = tiles('123条 789筒');
  const data = { hand: { picks: board.seats[0]!.hand.slice(0, 3) }, choices: new Map() };
  // Reads the picks at the moment of the call, so its return value shows whether they were
  // replaced before the tiles were put forward.
  const putForward = vi.fn(() => data.hand.picks.map(({ value }) => value));

  const model = Object.assign(new BattleModel(), { own: 0, players: [{ id: 7 }] });
  const cards = tileValues('789筒').map((value) => cardOf(value));
  const [[id, message]] = toTableMessages(model, 'S2c_Shift_card_three', { pid: 7, cards }) as [[number, object]];
  battleSteps[id]!.play!({ data, board, gameDesk: { putForward } }, message);
  expect(putForward).toHaveReturnedWith(tileValues('789筒'));
});

test('players who win on the same discard are announced together, and only the first gets the tile itself', async () => {
  const announcedSeats: number[] = [];
  const tile = { value: 12, flag: 0 };
  const board = emptyBoard(3);

  board.seats[0]!.discards.push(tile);
  board.latest = { seat: 0, tiles: [tile] };

  // The promise never resolves, so the second winner can only be announced if the step starts both
  // wins without waiting for the first. For the same reason the test can't await play.
  const play_HuAni = ({ pSite }: { pSite: number }) => {
    announcedSeats.push(pSite);
    return new Promise(() => {});
  };

  const gameDesk = { play_HuAni, deskLeftNum: { stopTimer: () => {} } };
  const table = { gameDesk, board, data: { huSites: [], hand: {}, playsOn: true }, offer: { close: () => {} } };
  const model = Object.assign(new BattleModel(), { own: 0, players: [{ id: 7 }, { id: 8 }, { id: 9 }] });
  const huData = [8, 9].map((pid) => ({ pid, huCard: cardOf(12) }));
  // Skips the first message and takes the second, which carries both wins. Nothing may follow it,
  // or a win would be shown separately.
  const [, [id, message], ...rest] = handleWins(model, contentOf('S2c_Gamer_win', { provider: 7, huData })) as [
    unknown,
    [number, object],
  ];

  expect(rest).toEqual([]);
  battleSteps[id]!.change!(board, message);
  void battleSteps[id]!.play!(table, message);
  expect(announcedSeats).toEqual([1, 2]);
  // The discard leaves seat 0. Seat 1 gets the tile itself with flag 0, and seat 2 gets a copy.
  expect(board.seats.map((seat) => [...seat.discards, ...wonTilesOf(seat)].map(({ flag }) => flag))).toEqual([
    [],
    [0],
    [COPIED_FLAG],
  ]);
});

test('in the crazy hours (when several players draw at once) each winner is announced once, the device vibrates for the player’s own win, and other players’ winning hands are laid face down', async () => {
  const openVibration = vi.fn();
  Object.assign(hub, { GSdkHelper: { openVibration } });
  settingHelper.hupai_zhendong = true;
  setSession({ mySite: 0 });

  const announcedSeats: number[] = [];
  const gameDesk = {
    deskLeftNum: { stopTimer: () => {} },
    // Calls coverHand at once, so the hands are already covered when the awaited step ends.
    play_HuAni: ({ pSite }: { pSite: number }, _sign: undefined, coverHand: () => void) => {
      announcedSeats.push(pSite);
      coverHand();
    },
    wait: () => {},
  };
  // Only play runs in this test, not change, so the won tile of seat 2 has to be on the board
  // beforehand.
  const seats = [0, 1, 2].map((site) => {
    return { hand: [{ value: 12 }], drawn: [], melds: [], rows: { won: site === 2 ? [{ value: 13 }] : [] } };
  });

  const table = {
    gameDesk,
    board: { seats },
    data: { huSites: [], hand: {}, playsOn: true },
    offer: { close: () => {} },
  };

  // Seat 2 wins twice, but the set of winners is 2, 0. Only seat 0 is the player's own, which
  // accounts for the single vibration.
  await battleSteps[battle.CRAZY_WINS]!.play!(table, { wins: [{ site: 2 }, { site: 0 }, { site: 2 }] });
  settingHelper.hupai_zhendong = false;
  expect(announcedSeats).toEqual([2, 0]);
  expect(openVibration).toHaveBeenCalledTimes(1);
  expect(seats.map(({ hand }) => hand)).toEqual([[{ value: 12 }], [{ value: 12 }], [{ value: 12, facing: 'down' }]]);
});

test('the tiles that the player’s hand waits for aren’t computed while some of its tiles are unknown', () => {
  const board = emptyBoard(1);
  // Three of the five tiles have the value 0, which marks them as unknown.
  board.seats[0]!.hand = [12, 12, 0, 0, 0].map((value) => ({ value, flag: 0 }));
  setSession({ mySite: 0 });
  expect(() => battleSteps[battle.OPT_TINGDATA]!.play!({ board, data: {} }, {})).not.toThrow();
});

test('a discard isn’t marked as the best one only because discarding a red dragon (the wild tile) would be worse', () => {
  Object.assign(hub, { uiManager: { getUiFrm: () => {} } });
  setSession({ mySite: 0 });
  const board = emptyBoard(1);
  // Discarding the red dragon leaves 3346条, which 5条 completes as 33 and 456. The other discards
  // keep the wild tile in the hand.
  board.seats[0]!.hand = tileValues('3346条 中').map((value) => ({ value, flag: 0 }));
  const data = { board, huSites: [], hand: { biggest: [] } };

  battleSteps[battle.OPT_TINGDATA]!.play!({ board, data }, {});
  expect(data.hand.biggest).toEqual([]);
});

// The limit is the cap divided by the stake: 320 / 10 = 32. With an upperlimit of 3 it doubles to
// 64.
test.each([
  ['the room’s payout cap', 0, 32],
  ['the payout cap that the player’s card has raised', 3, 64],
])('the list of awaited tiles promises no more than %s', (_, upperlimit, factor) => {
  Object.assign(hub, { uiManager: { getUiFrm: () => {} } });
  setSession({ mySite: 0 });
  const board = emptyBoard(1);
  // These 13 tiles are six pairs and a single 9条, so another 9条 completes seven pairs, a win large
  // enough to reach either limit.
  board.seats[0]!.hand = tiles('3344556677889条');
  const room = { stake: 10, cap: 320 };
  const data = { board, huSites: [], hand: {}, room, cardsOf: () => ({ redouble: 0, upperlimit }), tingArr: new Map() };

  battleSteps[battle.OPT_TINGDATA]!.play!({ board, data }, {});
  const waits = data.tingArr.get(0).paiArr as { paiVal: number; paiBeiShu: number }[];
  expect(waits.find(({ paiVal }) => paiVal === tileValues('9条')[0])!.paiBeiShu).toBe(factor);
});
