import { beforeEach, expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { type PlayerPlace, restoreScene } from './restoreScene.ts';

const HALL: PlayerPlace = { desk_id: 0, play_type: 0, room_id: 0, game_id: 0, match_entry_id: 0 };

/** What was opened or started for the player, in order. */
let called: string[];
let scene: string;
let time: VirtualClock;
let rooms: { owner_id: number; bf_id: number }[] | null;
/** How many requests for the player's friend rooms get no response. */
let lostResponses: number;
let switches: string[];
let fastEntry: boolean;

const recordCall = (name: string) => (): void => void called.push(name);

beforeEach(() => {
  called = [];
  scene = 'hall';
  rooms = [];
  lostResponses = 0;
  time = setClock(new VirtualClock());
  switches = [];
  fastEntry = false;
  Object.assign(globalData, {
    myUid: 500001,
    isInThirdGame: false,
    isMergeUser: false,
    entergame: undefined,
    deskStateType: DeskState.playing,
    gameClient: { startGame: recordCall('search') },
    netState: true,
  });
  D.roomRule = { 12: { gameid: 4041, personnum: 3, roomrule: 'r' } } as any;
  D.godBeastRoom = { 12: { gameid: 4115, player_count: 2, roomrule: 'g' } } as any;
  onOffManager.getOnff = (key) => switches.includes(key);
  Object.assign(hub, {
    httpHelper: { ipData: null },
    deskManager: { enter_game_scene: (game: number) => called.push(`table ${game}`) },
    matchManager: { matchReConnected: recordCall('match') },
    stateRoomManger: { stateReConnected: ({ desk_id }: PlayerPlace) => called.push(`friends ${desk_id}`) },
    stateRoomService: {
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
      checkFreeHongbao: (_activities: any[], done: () => void) => done(),
    },
    uiManager: { getUiFrmPromise: async (name: string) => void called.push(name) },
    UiToast: { showToast: (text: string) => called.push(text) },
    scenceManager: {
      getCurScence: () => scene,
      isInOfflineGame: () => scene === 'gamemain_maipaimj',
      enter_hall: recordCall('hall'),
      enter_thirdGame: recordCall('third'),
    },
  });
});

test.each<[string, Partial<PlayerPlace>, () => void, string[]]>([
  ['the battle room', { play_type: 8, desk_id: 5 }, () => {}, ['table 4148']],
  ['the match if the player has no desk in a battle room', { play_type: 8, match_entry_id: 3 }, () => {}, ['match']],
  ['a coin room', { room_id: 12, game_id: 1 }, () => {}, ['table 4041']],
  ['a divine-beast room', { room_id: 12, play_type: 6 }, () => {}, ['table 4115']],
  ['a room that is missing from the configuration', { room_id: 13, game_id: 4064 }, () => {}, ['table 4064']],
  ['a friend room', { play_type: 1, desk_id: 7 }, () => {}, ['friends 7']],
  ['the player’s own friend room', {}, () => (rooms = [{ owner_id: 500001, bf_id: 9 }]), ['friends 9']],
  ['the hall', {}, () => (rooms = [{ owner_id: 5, bf_id: 9 }]), ['activities']],
  [
    'no other place if the request for the player’s rooms is refused',
    {},
    () => ([scene, rooms] = ['gamemain_hzxl', null]),
    [],
  ],
  [
    'the hall once the request for the player’s rooms gets a response',
    {},
    () => ([scene, lostResponses] = ['gamemain_hzxl', 2]),
    ['游戏已结束', 'hall'],
  ],
  ['the room that the player was invited to', {}, () => (fastEntry = true), []],
  ['the story for new players', {}, () => (switches = ['hall_cg', 'hall_third']), ['activities', 'story']],
  ['the gift for new players', {}, () => (switches = ['hall_third', 'hall_happy']), ['activities', 'gift']],
  ['the notice about merged accounts', {}, () => (globalData.isMergeUser = true), ['activities', 'uiMergeNotice']],
  ['the hall if the game has ended', {}, () => (scene = 'gamemain_hzxl'), ['游戏已结束', 'hall']],
  ['no other place if the player is in an offline game', {}, () => (scene = 'gamemain_maipaimj'), []],
])('a login takes the player to %s', async (_, place, prepare, expected) => {
  prepare();
  void restoreScene({ ...HALL, ...place }, () => true);
  await time.pass(5000);
  expect(called).toEqual(expected);
});

test.each<[string, DeskState, object, string[]]>([
  ['was searching for players searches again', DeskState.searching, {}, ['search']],
  [
    'searches for a puzzle opponent stays, because that window resumes the search',
    DeskState.searching,
    { isInThirdGame: true },
    [],
  ],
  ['is on the way to the first hand stays', DeskState.none, { entergame: { isNormal: true } }, []],
  [
    'returned to a desk that no longer exists goes to the hall',
    DeskState.none,
    { entergame: { isNormal: false } },
    ['游戏已结束', 'hall'],
  ],
  ['was waiting with others for the hand to start goes to the hall', DeskState.waiting, {}, ['游戏已结束', 'hall']],
  ['is reading the result stays', DeskState.over, {}, []],
  ['is reading the totals of a friend room stays', DeskState.over, { entergame: { bfID: 7 }, bfStatus: 3 }, []],
  [
    'missed the totals of a friend room goes to the hall',
    DeskState.over,
    { entergame: { bfID: 7 }, bfStatus: 2 },
    ['游戏已结束', 'hall'],
  ],
  ['is about to search for players again stays', DeskState.gone, {}, []],
])('without a desk, a player who %s', async (_, deskStateType, fields, expected) => {
  scene = 'gamemain_hzxl';
  Object.assign(globalData, { deskStateType, ...fields });
  void restoreScene(HALL, () => true);
  await time.pass(5000);
  expect(called).toEqual(expected);
});

test.each<[string, () => void]>([
  ['goes to the hall', () => (scene = 'hall')],
  ['gets a table again', () => (globalData.deskID = 5)],
])('a player who %s while the message about the ended game is shown stays there', async (_, change) => {
  scene = 'gamemain_hzxl';
  void restoreScene(HALL, () => true);
  await time.pass(1000);
  change();
  await time.pass(4000);
  expect(called).toEqual(['游戏已结束']);
});

test('a login that was replaced by a newer one doesn’t open anything', async () => {
  await restoreScene(HALL, () => false);
  expect(called).toEqual([]);
});
