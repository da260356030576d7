import { beforeEach, expect, test, vi } from 'vitest';
import { figureAt } from '../../engine/animation/figures.ts';
import { Skeleton } from '../../engine/animation/Skeleton.ts';
import { clock, settle } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { D } from '../config/D.ts';
import type { DressCallRow } from './dress.ts';
import { globalData } from './GlobalData.ts';

/** Loads end when the test says so. */
let loads: Record<string, (asset: unknown) => void>;
let skeleton: Skeleton;

beforeEach(() => {
  loads = {};
  Object.assign(hub, {
    assetHelper: { load_res: (address: string) => new Promise((done) => (loads[address] = done)) },
  });
  D.itemDress = {
    1: { dressPrefab: 'gold', dresslv: 3 },
    2: { dressPrefab: 'jade', dresslv: 2 },
    3: {},
    4: { dressPrefab: 'ui_hall://static/chatFrame/moon' },
  };
  skeleton = new Node('', { root: true }).addComponent(Skeleton);
  globalData.bfID = 0;
});

const figure = (name: string, animations: string[] = []) =>
  Object.create(figureAt(name), { animations: { value: animations } });

test.each([
  [1, 0, 'gold'],
  [3, 0, 'headframe_default'],
  [undefined, 0, 'headframe_default'],
  [1, 77, 'headframe_default'],
])('head frame of dress %s in friends room %i: %s', async (dress, room, name) => {
  globalData.bfID = room;
  const loading = globalData.setUserHeadframe(dress, skeleton);
  const frame = figure(name);
  loads[`ui_hall://static/headframe/${name}`]!(frame);
  expect(await loading).toBe(frame);
  expect([skeleton.figure, skeleton.animation]).toEqual([frame, 'animation']);
});

test('a late picture neither replaces a newer one nor reaches a destroyed node', async () => {
  const [late, newest] = [globalData.setUserHeadframe(1, skeleton), globalData.setUserHeadframe(2, skeleton)];
  const jade = figure('jade');
  loads['ui_hall://static/headframe/jade']!(jade);
  await newest;
  loads['ui_hall://static/headframe/gold']!(figure('gold'));
  expect([await late, skeleton.figure]).toEqual([null, jade]);

  const sprite = skeleton.node.addComponent(Sprite);
  const lost = globalData.setUserChatframe(4, sprite);
  skeleton.node.destroy();
  loads['ui_hall://static/chatFrame/moon/spriteFrame']!({});
  expect([await lost, sprite.picture]).toEqual([null, null]);
});

test.each([
  ['a level beyond them: the first', 1, ['low', 'high'], 'low'],
  ["the level's own", 2, ['low', 'high'], 'high'],
])('a title plays, of its animations, %s', async (_, dress, animations, played) => {
  const loading = globalData.setUserDesignation(dress, skeleton);
  loads[`ui_hall://static/designation/${dress === 1 ? 'gold' : 'jade'}`]!(figure(`title ${dress}`, animations));
  await loading;
  expect(skeleton.animation).toBe(played);
});

test('without a title its node is hidden, whatever still loads', async () => {
  void globalData.setUserDesignation(1, skeleton);
  expect(skeleton.node.active).toBe(true);
  await globalData.setUserDesignation(0, skeleton);
  loads['ui_hall://static/designation/gold']!(figure('gold'));
  await settle();
  expect([skeleton.node.active, skeleton.figure]).toEqual([false, null]);
});

test('a chat frame that can not be had leaves no picture', async () => {
  const sprite = skeleton.node.addComponent(Sprite, { picture: { address: 'a', width: 1, height: 1, source: '' } });
  const loading = globalData.setUserChatframe(99, sprite);
  loads['ui_hall://static/chatFrame/chatframe_2120001/spriteFrame']!(null);
  expect([await loading, sprite.picture]).toEqual([null, null]);
});

test('the last open period of the summon counts, drawn from or only sold', () => {
  vi.spyOn(clock, 'now').mockReturnValue(150_000);
  globalData.setServerTime(150_000);
  const row = (starttime: number, endtime: number, shopendtime: number) =>
    ({ starttime, endtime, shopendtime }) as DressCallRow;
  D.DressCall = { 1: row(100, 200, 300), 2: row(50, 120, 160), 3: row(160, 200, 300) };
  expect(globalData.dressSummon_IsOpen()).toEqual({ ...row(50, 120, 160), style: 2 });
  expect(D.DressCall[1]!.style).toBe(1);
  D.DressCall = { 3: row(160, 200, 300) };
  expect(globalData.dressSummon_IsOpen()).toBeNull();
  vi.restoreAllMocks();
});
