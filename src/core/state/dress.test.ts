/*
 * Checks which portrait frame a player gets and which period of the prize draw counts as open. The
 * asset loader is replaced by one whose promises stay pending in `loads`, so a test decides when
 * and in which order loads end. The setup before each test renews the skins, the skeleton and the
 * session's room.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { figureAt } from '../../engine/animation/figures.ts';
import { Skeleton } from '../../engine/animation/Skeleton.ts';
import { clock } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { D } from '../config/D.ts';
import type { DressCallRow } from './dress.ts';
import { globalData } from './GlobalData.ts';

/** Pending loads, by address. A test calls one to end the load. */
let loads: Record<string, (asset: unknown) => void>;
let skeleton: Skeleton;

beforeEach(() => {
  loads = {};
  Object.assign(hub, {
    assetHelper: { load_res: (address: string) => new Promise((done) => (loads[address] = done)) },
  });

  D.itemDress = {
    1: { dressPrefab: 'gold' },
    2: { dressPrefab: 'jade' },
    3: {},
  };

  skeleton = new Node('', { root: true }).addComponent(Skeleton);
  setSession({ bfID: 0 });
});

/**
 * Creates a new object on each call, so `toBe` accepts only the very figure that the load
 * delivered.
 */
const figure = (name: string) => Object.create(figureAt(name));

test.each([
  [1, 0, 'gold'],
  [3, 0, 'headframe_default'],
  [undefined, 0, 'headframe_default'],
  [1, 77, 'headframe_default'],
])('the portrait frame of a player with skin %s, in friend room %i, is %s', async (dress, room, name) => {
  setSession({ bfID: room });
  const loading = globalData.setUserHeadframe(dress, skeleton);
  const frame = figure(name);
  // `setUserHeadframe` requests the asset before its first `await`, so the entry exists already.
  // With another address, this call would throw.
  loads[`ui_hall://static/headframe/${name}`]!(frame);
  expect(await loading).toBe(frame);
  expect([skeleton.figure, skeleton.animation]).toEqual([frame, 'animation']);
});

test('a frame that loads late neither replaces a newer one nor reaches a destroyed node', async () => {
  const [late, newest] = [globalData.setUserHeadframe(1, skeleton), globalData.setUserHeadframe(2, skeleton)];
  const jade = figure('jade');

  loads['ui_hall://static/headframe/jade']!(jade);
  await newest;
  // Gold was requested first but arrives last, so its call must return null and leave jade in
  // place.
  loads['ui_hall://static/headframe/gold']!(figure('gold'));
  expect([await late, skeleton.figure]).toEqual([null, jade]);

  const lost = globalData.setUserHeadframe(1, skeleton);
  skeleton.node.destroy();
  loads['ui_hall://static/headframe/gold']!(figure('gold'));
  expect(await lost).toBeNull();
});

test('returns the last open period of the prize draw for skins; a period is open while its skins can be drawn or bought', () => {
  vi.spyOn(clock, 'now').mockReturnValue(150_000);
  globalData.setServerTime(150_000);

  const row = (starttime: number, endtime: number, shopendtime: number) =>
    ({ starttime, endtime, shopendtime }) as DressCallRow;
  // At 150 seconds, row 1 is in its draw (100 to 200), row 2 is past its draw but still sells
  // until 160, and row 3 hasn't started. Row 2 wins as the last open one.
  D.DressCall = { 1: row(100, 200, 300), 2: row(50, 120, 160), 3: row(160, 200, 300) };
  expect(globalData.dressSummon_IsOpen()).toEqual({ ...row(50, 120, 160), style: 2 });
  // The style is written into the table's own rows, even into an open one that isn't returned.
  expect(D.DressCall[1]!.style).toBe(1);
  D.DressCall = { 3: row(160, 200, 300) };
  expect(globalData.dressSummon_IsOpen()).toBeNull();
  vi.restoreAllMocks();
});
