import { beforeEach, expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { useClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { type PlayerPlace, restoreScene } from './restoreScene.ts';

const HALL: PlayerPlace = { desk_id: 0, play_type: 0, room_id: 0, game_id: 0, match_entry_id: 0 };

/** What the player saw, in its order. */
let called: string[];
let scene: string;
let time: VirtualClock;
let rooms: { owner_id: number; bf_id: number }[] | null;
/** So many times the question about them gets no answer. */
let silences: number;
let switches: string[];
let fastEntry: boolean;

const note = (name: string) => (): void => void called.push(name);

beforeEach(() => {
  called = [];
  scene = 'hall';
  rooms = [];
  silences = 0;
  time = useClock(new VirtualClock());
  switches = [];
  fastEntry = false;
  Object.assign(globalData, {
    myUid: 500001,
    isInThirdGame: false,
    isMergeUser: false,
    entergame: undefined,
    deskStateType: DeskState.playing,
    gameClient: { startGame: note('search') },
    netState: true,
  });
  D.roomRule = { 12: { gameid: 4041, personnum: 3, roomrule: 'r' } } as any;
  D.godBeastRoom = { 12: { gameid: 4115, player_count: 2, roomrule: 'g' } } as any;
  onOffManager.getOnff = (key) => switches.includes(key);
  Object.assign(hub, {
    httpHelper: { ipData: null },
    deskManager: { enter_game_scene: (game: number) => called.push(`table ${game}`) },
    matchManager: { matchReConnected: note('match') },
    stateRoomManger: { stateReConnected: ({ desk_id }: PlayerPlace) => called.push(`friends ${desk_id}`) },
    stateRoomService: {
      getStateRoomList: async () => (silences-- > 0 ? null : rooms ? { ret: 1, room_list: rooms } : { ret: 0 }),
    },
    fastEnterHelper: { checkEnterBfGame: () => fastEntry },
    keptGames: { returnToGame: () => false },
    maipaiLogic: { returnToGame: async () => false },
    storyGuideHelper: { canGuide: true, loginCheckGuide: note('story') },
    newgiftMgr: { dueGift: note('gift') },
    userManager: { queueOffer: (offer: () => unknown) => offer() },
    activityManager: {
      checkStaticActive: async () => [],
      checkLoginActShow: note('activities'),
      checkFreeHongbao: (_activities: any[], done: () => void) => done(),
    },
    uiManager: { getUiFrmPromise: async (name: string) => void called.push(name) },
    UiToast: { showToast: (text: string) => called.push(text) },
    scenceManager: {
      getCurScence: () => scene,
      isInOfflineGame: () => scene === 'gamemain_maipaimj',
      enter_hall: note('hall'),
      enter_thirdGame: note('third'),
    },
  });
});

test.each<[string, Partial<PlayerPlace>, () => void, string[]]>([
  ['the battle room', { play_type: 8, desk_id: 5 }, () => {}, ['table 4148']],
  ['no battle room without a desk', { play_type: 8, match_entry_id: 3 }, () => {}, ['match']],
  ['a coin room', { room_id: 12, game_id: 1 }, () => {}, ['table 4041']],
  ['a divine-beast room', { room_id: 12, play_type: 6 }, () => {}, ['table 4115']],
  ['a room without a row', { room_id: 13, game_id: 4064 }, () => {}, ['table 4064']],
  ['a friends room', { play_type: 1, desk_id: 7 }, () => {}, ['friends 7']],
  ['his own friends room', {}, () => (rooms = [{ owner_id: 500001, bf_id: 9 }]), ['friends 9']],
  ['the hall', {}, () => (rooms = [{ owner_id: 5, bf_id: 9 }]), ['activities']],
  ['nowhere when he may not hear of his rooms', {}, () => ([scene, rooms] = ['gamemain_hzxl', null]), []],
  ['the hall after a silence', {}, () => ([scene, silences] = ['gamemain_hzxl', 2]), ['游戏已结束', 'hall']],
  ['the room of an invitation', {}, () => (fastEntry = true), []],
  ['the story', {}, () => (switches = ['hall_cg', 'hall_third']), ['activities', 'story']],
  ['the gift', {}, () => (switches = ['hall_third', 'hall_happy']), ['activities', 'gift']],
  ['the notice', {}, () => (globalData.isMergeUser = true), ['activities', 'uiMergeNotice']],
  ['a game that is over', {}, () => (scene = 'gamemain_hzxl'), ['游戏已结束', 'hall']],
  ['a game on the device', {}, () => (scene = 'gamemain_maipaimj'), []],
])('a login leads to %s', async (_, place, prepare, expected) => {
  prepare();
  void restoreScene({ ...HALL, ...place }, () => true);
  await time.pass(5000);
  expect(called).toEqual(expected);
});

test.each<[string, DeskState, object, string[]]>([
  ['looks for players, and does so anew', DeskState.searching, {}, ['search']],
  ['looks for an opponent at a puzzle, whose window sees to it', DeskState.searching, { isInThirdGame: true }, []],
  ['is on his way to the first hand', DeskState.none, { entergame: { isNormal: true } }, []],
  ['came back to a desk that is gone', DeskState.none, { entergame: { isNormal: false } }, ['游戏已结束', 'hall']],
  ['sits with others before the hand', DeskState.waiting, {}, ['游戏已结束', 'hall']],
  ['reads the result', DeskState.over, {}, []],
  ['reads the totals of his friends', DeskState.over, { entergame: { bfID: 7 }, bfStatus: 3 }, []],
  ['has missed them', DeskState.over, { entergame: { bfID: 7 }, bfStatus: 2 }, ['游戏已结束', 'hall']],
  ['is about to look for players again', DeskState.gone, {}, []],
])('without a desk, who %s', async (_, deskStateType, more, expected) => {
  scene = 'gamemain_hzxl';
  Object.assign(globalData, { deskStateType, ...more });
  void restoreScene(HALL, () => true);
  await time.pass(5000);
  expect(called).toEqual(expected);
});

test.each<[string, () => void]>([
  ['went to the hall himself', () => (scene = 'hall')],
  ['has a table again', () => (globalData.deskID = 5)],
])('who %s while he hears that his game is over is left there', async (_, go) => {
  scene = 'gamemain_hzxl';
  void restoreScene(HALL, () => true);
  await time.pass(1000);
  go();
  await time.pass(4000);
  expect(called).toEqual(['游戏已结束']);
});

test('after the next login the earlier one leads nowhere', async () => {
  await restoreScene(HALL, () => false);
  expect(called).toEqual([]);
});
