import { beforeEach, expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import type { OnOffKey } from '../../core/config/OnOffType.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { type PlayerPlace, restoreScene } from './restoreScene.ts';

/**
 * A place with every field at 0 passes all the early branches of `restoreScene`, so the player's
 * own friend rooms are requested next. The table tests spread a case's fields over it.
 */
const HALL: PlayerPlace = { desk_id: 0, play_type: 0, room_id: 0, game_id: 0, match_entry_id: 0 };

/** What was opened or started for the player, in order. */
let called: string[];
/**
 * Name of the current scene. A name that starts with "game" counts as a table and leads to
 * `resumeGame`; "hall" goes on to the welcome.
 */
let scene: string;
let time: VirtualClock;
/**
 * The friend rooms in the server's response. Null stands for a refused request (`ret` 0), which
 * differs from no response at all: a refusal isn't repeated.
 */
let rooms: { owner_id: number; bf_id: number }[] | null;
/** How many requests for the player's friend rooms get no response. */
let lostResponses: number;
/**
 * Keys that `getOnff` reports as on. Any other key is off.
 */
let switches: OnOffKey[];
let fastEntry: boolean;

/**
 * The array is looked up when the returned function runs, so a label lands in the current test's
 * `called`. `void` discards the new length that `push` returns.
 */
const recordCall = (name: string) => (): void => void called.push(name);

beforeEach(() => {
  called = [];
  scene = 'hall';
  rooms = [];
  lostResponses = 0;
  time = setClock(new VirtualClock());
  switches = [];
  fastEntry = false;
  // `netState` has to be true, because `fetchOwnRooms` stops repeating a request once the
  // connection is lost. With the state `playing`, a player at a table counts as someone whose game
  // has ended, unless a test sets another state.
  setSession({
    myUid: 500001,
    isInThirdGame: false,
    isMergeUser: false,
    entergame: undefined,
    deskStateType: DeskState.playing,
    gameClient: { startGame: recordCall('search') },
    netState: true,
  });

  // Room 12 is in both tables with different games, so the label shows which table was used: 4041
  // from `roomRule`, 4115 from `godBeastRoom`. Room 13 is in neither, which makes the game ID from
  // the login's response count.
  D.roomRule = { 12: { gameid: 4041, personnum: 3, roomrule: 'r' } } as any;
  D.godBeastRoom = { 12: { gameid: 4115, player_count: 2, roomrule: 'g' } } as any;
  onOffManager.getOnff = (key) => switches.includes(key);
  Object.assign(hub, {
    httpHelper: { ipData: null },
    deskManager: { enter_game_scene: (game: number) => called.push(`table ${game}`) },
    matchManager: { matchReConnected: recordCall('match') },
    stateRoomManger: { stateReConnected: ({ desk_id }: PlayerPlace) => called.push(`friends ${desk_id}`) },
    stateRoomService: {
      // Null means that no response came, and each call uses up one lost response. With
      // `lostResponses` at 2, the first two calls return null and the third one answers.
      getStateRoomList: async () => (lostResponses-- > 0 ? null : rooms ? { ret: 1, room_list: rooms } : { ret: 0 }),
    },
    fastEnterHelper: { checkEnterBfGame: () => fastEntry },
    keptGames: { returnToGame: () => false },
    maipaiLogic: { returnToGame: async () => false },
    storyGuideHelper: { canGuide: true, loginCheckGuide: recordCall('story') },
    newgiftMgr: { dueGift: recordCall('gift') },
    userManager: { queueOffer: (offer: () => unknown) => offer() },
    activityManager: {
      checkStaticActive: async () => [],
      checkLoginActShow: recordCall('activities'),
      // Calls `done` at once, so that the guide or gift follows within the same test.
      checkFreeHongbao: (_activities: any[], done: () => void) => done(),
    },
    uiManager: { getUiFrmPromise: async (name: string) => void called.push(name) },
    UiToast: { showToast: (text: string) => called.push(text) },
    scenceManager: {
      // Reads the variable at every call, so a test can change the scene while the notice is
      // shown.
      getCurScence: () => scene,
      isInOfflineGame: () => scene === 'gamemain_maipaimj',
      enter_hall: recordCall('hall'),
      enter_thirdGame: recordCall('third'),
    },
  });
});

test.each<[string, Partial<PlayerPlace>, () => void, string[]]>([
  ['a login takes the player back to their battle room', { play_type: 8, desk_id: 5 }, () => {}, ['table 4148']],
  [
    'a login takes a player who has no table in a battle room back to their tournament',
    { play_type: 8, match_entry_id: 3 },
    () => {},
    ['match'],
  ],
  ['a login takes the player back to their coin room', { room_id: 12, game_id: 1 }, () => {}, ['table 4041']],
  ['a login takes the player back to their divine-beast room', { room_id: 12, play_type: 6 }, () => {}, ['table 4115']],
  [
    'a login takes the player back to a room that is missing from the configuration',
    { room_id: 13, game_id: 4064 },
    () => {},
    ['table 4064'],
  ],
  [
    'a login takes the player back to their seat in a friend room',
    { play_type: 1, desk_id: 7 },
    () => {},
    ['friends 7'],
  ],
  [
    'a login takes the player to the friend room that they own',
    {},
    () => (rooms = [{ owner_id: 500001, bf_id: 9 }]),
    ['friends 9'],
  ],
  [
    'a login takes the player to the hall if they are in no room',
    {},
    () => (rooms = [{ owner_id: 5, bf_id: 9 }]),
    ['activities'],
  ],
  [
    'a login leaves the player at the table if the request for their friend rooms is refused',
    {},
    () => ([scene, rooms] = ['gamemain_hzxl', null]),
    [],
  ],
  [
    'a login repeats the request for the player’s friend rooms until it gets a response, and then takes the player to the hall',
    {},
    () => ([scene, lostResponses] = ['gamemain_hzxl', 2]),
    ['游戏已结束', 'hall'],
  ],
  ['a login doesn’t open the hall’s activities if the player was invited to a room', {}, () => (fastEntry = true), []],
  [
    'a login opens the story for new players',
    {},
    () => (switches = ['hall_cg', 'hall_third']),
    ['activities', 'story'],
  ],
  [
    'a login opens the gift for new players',
    {},
    () => (switches = ['hall_third', 'hall_happy']),
    ['activities', 'gift'],
  ],
  [
    'a login opens the notice about merged accounts if the player’s account was merged',
    {},
    () => setSession({ isMergeUser: true }),
    ['activities', 'uiMergeNotice'],
  ],
  [
    'a login takes the player to the hall if their game has ended',
    {},
    () => (scene = 'gamemain_hzxl'),
    ['游戏已结束', 'hall'],
  ],
  ['a login leaves the player in an offline game', {}, () => (scene = 'gamemain_maipaimj'), []],
])('%s', async (_, place, prepare, expected) => {
  // Runs after `beforeEach`, so a case's changes override the defaults before the login is
  // handled.
  prepare();
  void restoreScene({ ...HALL, ...place }, () => true);
  // Long enough for the slowest case: two retries of 1000 ms and the notice of 2600 ms end at 4600
  // ms.
  await time.pass(5000);
  expect(called).toEqual(expected);
});

// `restoreScene` must not clear `bfID` before it has found the player's own room. The ID is
// checked along with the calls, because clearing it too early would leave `called` unchanged.
test('after a login, the owner of a waiting friend room can use its buttons before the room has loaded again', async () => {
  rooms = [{ owner_id: 500001, bf_id: 9 }];
  setSession({ bfID: 9 });
  void restoreScene(HALL, () => true);
  await time.pass(5000);
  expect([called, globalData.bfID]).toEqual([['friends 9'], 9]);
});

test.each<[string, DeskState, object, string[]]>([
  ['after a login, a player who was searching for players searches again', DeskState.searching, {}, ['search']],
  [
    'after a login, a player who was searching for a puzzle opponent isn’t moved, because the puzzle resumes the search itself',
    DeskState.searching,
    { isInThirdGame: true },
    [],
  ],
  [
    'after a login, a player on the way to their first hand stays at the table',
    DeskState.none,
    { entergame: { isNormal: true } },
    [],
  ],
  [
    'after a login, a player whose desk no longer exists goes to the hall',
    DeskState.none,
    { entergame: { isNormal: false } },
    ['游戏已结束', 'hall'],
  ],
  [
    'after a login, a player who was waiting with others for the hand to start goes to the hall',
    DeskState.waiting,
    {},
    ['游戏已结束', 'hall'],
  ],
  ['after a login, a player who is reading the result of a hand stays at the table', DeskState.over, {}, []],
  [
    'after a login, a player who is reading the totals of a friend room stays there',
    DeskState.over,
    { entergame: { bfID: 7 }, bfStatus: 3 },
    [],
  ],
  [
    'after a login, a player who missed the totals of a friend room goes to the hall',
    DeskState.over,
    { entergame: { bfID: 7 }, bfStatus: 2 },
    ['游戏已结束', 'hall'],
  ],
  ['after a login, a player who is about to search for players again stays at the table', DeskState.gone, {}, []],
])('%s', async (_, deskStateType, fields, expected) => {
  // Each of these cases starts at a table without a desk on the server, so that `resumeGame`
  // decides by the state of the desk.
  scene = 'gamemain_hzxl';
  setSession({ deskStateType, ...fields });
  void restoreScene(HALL, () => true);
  await time.pass(5000);
  expect(called).toEqual(expected);
});

test.each<[string, () => void]>([
  [
    'a player who goes to the hall while the message about the ended game is shown isn’t moved again',
    () => (scene = 'hall'),
  ],
  [
    'a player who gets a new table while the message about the ended game is shown isn’t taken to the hall',
    () => setSession({ deskID: 5 }),
  ],
])('%s', async (_, change) => {
  scene = 'gamemain_hzxl';
  void restoreScene(HALL, () => true);
  // The notice lasts 2600 ms, so the change at 1000 ms happens while it is shown. The next 4000 ms
  // take the clock past its end, where `leaveGame` checks the scene and then the desk.
  await time.pass(1000);
  change();
  await time.pass(4000);
  expect(called).toEqual(['游戏已结束']);
});

test('a login that was replaced by a newer one doesn’t open anything', async () => {
  // Can be awaited directly, because the first response ends the function before anything sleeps.
  await restoreScene(HALL, () => false);
  expect(called).toEqual([]);
});

test('a player who reconnects while the notice about merged accounts is open doesn’t see it again after claiming the gift', async () => {
  const waitingOffers: (() => Promise<unknown>)[] = [];
  // Keeps the offer instead of running it, as if another window were still open. The next
  // `beforeEach` puts a new `userManager` in its place.
  hub.userManager.queueOffer = async (offer) => {
    waitingOffers.push(offer);
    return null;
  };

  setSession({ isMergeUser: true });
  await restoreScene(HALL, () => true);
  // Claiming the gift clears the flag between queueing the notice and its turn, so
  // `prepareMergeNotice` has to check it again when it runs.
  setSession({ isMergeUser: false });

  expect(waitingOffers).toHaveLength(1);
  expect(await waitingOffers[0]!()).toBeNull();
  // Loading the form would have added "uiMergeNotice", so this also proves that the notice wasn't
  // even loaded.
  expect(called).toEqual(['activities']);
});
