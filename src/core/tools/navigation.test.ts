/*
 * Runs the navigation against stubbed services that append their name and arguments to one list,
 * so a test compares the whole sequence of effects, including their order. The setup makes a new
 * list and new stubs for each test, while the tests fill the tables in `D` themselves. Keywords
 * act within the call, but windows, icons and effects arrive through promises, so their tests must
 * wait before they look.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { figureAt } from '../../engine/animation/figures.ts';
import { Skeleton } from '../../engine/animation/Skeleton.ts';
import { flushPromises } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { D } from '../config/D.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { globalData } from '../state/GlobalData.ts';
import { initBtnRemoteIcon, initBtnRemoteSpine, navTo, navTo_ByNodeName } from './navigation.ts';

/** The recorded calls with their arguments, leaving out functions. */
let calls: unknown[][];
/**
 * The result that the stubbed share reports; only 0 counts as shared.
 */
let shareResult: number;

beforeEach(() => {
  calls = [];
  shareResult = 0;

  // Callbacks are dropped so that the expected rows can be plain data; `jump`, for example, also
  // gets two empty functions.
  const recordCall =
    (name: string) =>
    (...args: unknown[]) =>
      void calls.push([name, ...args.filter((arg) => typeof arg !== 'function')]);

  vi.spyOn(log, 'write').mockImplementation(() => {});
  vi.spyOn(eventMananger, 'sendEvent').mockImplementation(recordCall('event'));
  Object.assign(hub, {
    UiToast: { showToast: recordCall('toast') },
    miniGame: { jump: recordCall('jump') },
    townBaseManager: { enterSelfTown: recordCall('town') },
    deskManager: { checkAndEnterGameByRoomId: recordCall('room'), checkAndEnterGameC10ttlByRoomId: recordCall('c10') },
    scenceManager: { enter_thirdGame: recordCall('scene') },
    GC10ttlService: { req_share_result: recordCall('report') },
    shareHelper: {
      // Answers at once, so what follows a share is already recorded when `navTo` returns.
      tryShare(type: number, done: (result: number) => void) {
        calls.push(['share', type]);
        done(shareResult);
      },
    },
    uiManager: {
      // Only `UiNowhere` is an unknown window. `UiUnloaded` is a known one whose form resolves to
      // null, so nothing is shown and no message appears.
      isWindowName: (name: string) => name !== 'UiNowhere',
      getUiFrmPromise: async (name: string) => (name === 'UiUnloaded' ? null : { preShow: recordCall(name) }),
    },
  });

  // Vitest runs the returned function after each test. It restores the spies, while the entries in
  // `hub` stay until the next setup overwrites them.
  return () => vi.restoreAllMocks();
});

// Every plain object inherits `constructor`, so this row makes sure that such a name is opened as
// a window and not taken for a keyword. `toc10game` gets a single room, which makes its random
// choice certain.
test.each<[string, any, unknown[][]]>([
  ['', undefined, []],
  ['jump', { appid: 'wx1', path: 'p' }, [['jump', 'wx1', 'p']]],
  ['toAct', { act_id: 3 }, [['event', 'on_navToAct', { act_id: 3 }]]],
  ['toTown', undefined, [['town']]],
  ['toGoldGame', { room_id: 1001 }, [['room', 1001]]],
  ['toFastGoldGame', undefined, [['event', 'on_fastgame']]],
  ['toThirdGame', [{ gameid: '6001', scenceName: 'gamemain_c10ttl' }], [['scene', 'gamemain_c10ttl']]],
  ['toThirdGame', [], []],
  ['toc10game', [42], [['c10', 42]]],
  ['toc10game', [], []],
  [
    'toShare',
    { share_type: 9 },
    [
      ['share', 9],
      ['toast', '分享成功'],
    ],
  ],
  [
    'toc10share',
    undefined,
    [
      ['share', 21],
      ['report', 21],
      ['toast', '分享成功'],
      ['event', 'on_share_success'],
    ],
  ],
  ['uiShoppingMallEx', [2, 'a'], [['uiShoppingMallEx', 2, 'a']]],
  ['constructor', undefined, [['constructor']]],
  ['UiNowhere', undefined, [['toast', '功能暂未开放,尽请期待!']]],
  ['UiUnloaded', undefined, []],
])('navTo runs the command or opens the window "%s" with the arguments %j', async (uiName, args, expected) => {
  D.systemUI = { 5: { uiName, args } };
  expect(navTo(5)).toBe(true);
  // A window opens only after its promise resolves, so it isn't recorded yet when `navTo` returns.
  await flushPromises();
  expect(calls).toEqual(expected);
  // The row holds the game's number as the text '6001', but the state must get a number.
  if (expected[0]?.[0] === 'scene') expect(globalData.gameID).toBe(6001);
});

test('a share that was not finished shows no success message', () => {
  shareResult = -1;
  D.systemUI = { 5: { uiName: 'toc10share' } };
  navTo(5);
  expect(calls).toEqual([['share', 21]]);
});

test('entry buttons navigate by the number in their name', async () => {
  D.systemUI = { 5: { uiName: 'UiHallMail' } };
  D.btnEntry = { 7: { goto: 5 }, 8: { goto: 6 } };
  // Entry 7 leads to row 5. Entry 8 exists, but its row 6 doesn't; a name without a number finds
  // no entry at all.
  expect(['btn_7', 'btn_8', 'btn'].map(navTo_ByNodeName)).toEqual([true, false, false]);
  await flushPromises();
  // The toast for the second button comes first, because it is shown within the call, while the
  // first button's window waits for its promise.
  expect(calls).toEqual([['toast', '未配置导航UI:6'], ['UiHallMail']]);
});

test('buttons show the icon and the effect that the table `btnEntry` defines for them, and an effect without a scale is invisible', async () => {
  D.btnEntry = {
    7: { goto: 0, icon: 'shop_res://icon/a', effurl: 'ab_effect://a', effpos: [5, 6], effscale: [2, 2, 1] },
    8: { goto: 0, effurl: 'ab_effect://a' },
  };

  const picture = { address: 'a', width: 1, height: 1, source: '' };
  Object.assign(hub, {
    remoteAssetsHelper: { load_res: async () => picture },
    dovImageCache: { getSpriteFrame: (image: unknown) => image },
    assetHelper: { load_res: async (address: string) => figureAt(address) },
  });

  const initButton = async (name: string) => {
    const button = new Node(name);
    const icon = button.add(new Node('bg')).addComponent(Sprite);
    const effect = button.add(new Node('eff')).addComponent(Skeleton).node;
    // Starts hidden, so an active node afterwards shows that the effect was loaded and played.
    effect.active = false;
    await Promise.all([initBtnRemoteIcon(button), initBtnRemoteSpine(button)]);
    return [icon.picture, effect.active, effect.position, effect.scale];
  };

  expect(await initButton('btn_7')).toEqual([picture, true, { x: 5, y: 6, z: 0 }, { x: 2, y: 2, z: 1 }]);
  // Without `effscale`, each axis falls back to 0. The button below has no entry, so its effect
  // stays hidden and keeps the scale 1.
  expect(await initButton('btn_8')).toEqual([null, true, { x: 0, y: 0, z: 0 }, { x: 0, y: 0, z: 0 }]);
  expect(await initButton('btn_9')).toEqual([null, false, { x: 0, y: 0, z: 0 }, { x: 1, y: 1, z: 1 }]);
});
