/*
 * Checks three kinds of state in `OnOffManager`: switches that it takes from `D.onoff` on an
 * event, unlocked features that depend on the player's account level, and a record of opened
 * features in the storage. Each test gets a new store and a new manager, but `D`, `hub` and the
 * event manager are shared.
 */
import { beforeEach, expect, it } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { MemoryStore, setStorage, storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { globalData } from '../state/GlobalData.ts';
import { D, type OnOffRow } from './D.ts';
import { FunctionType } from './FunctionType.ts';
import { OnOffManager } from './OnOffManager.ts';
import type { OnOffKey } from './OnOffType.ts';

let manager: OnOffManager;

beforeEach(() => {
  setStorage(new MemoryStore());
  manager = new OnOffManager();
});

it('updates the feature switches each time the configuration tables are loaded', () => {
  // One row with 0 is enough to turn `hall_mail` on, although a later row has 1. `hall_rank` stays
  // off despite its 0, because its row also has a column named after the key. The 2 for
  // `collage_cdk` activates exchange codes.
  const rows: (OnOffRow & { hall_rank?: number })[] = [
    { id: 1, key: 'hall_mail', ids: 0 },
    { id: 2, key: 'hall_mail', ids: 1 },
    { id: 3, key: 'hall_city', ids: 1 },
    { id: 4, key: 'hall_rank', ids: 0, hall_rank: 1 },
    { id: 5, key: 'collage_cdk', ids: 2 },
  ];
  D.onoff = Object.fromEntries(rows.map((row) => [row.id, row]));

  const stop = manager.wake();
  const keys: OnOffKey[] = ['hall_mail', 'hall_city', 'hall_rank', 'hall_name'];
  const on = () => keys.filter((key) => manager.getOnff(key));

  expect(on()).toEqual([]);
  eventMananger.sendEvent(EventName.on_load_bundle_ok);
  expect([on(), globalData.exchangeCodeActived]).toEqual([['hall_mail'], true]);

  // The second table lacks `hall_mail` and `collage_cdk`, so values left over from the first load
  // would show up here.
  D.onoff = { 1: { id: 1, key: 'hall_city', ids: 0 } };
  eventMananger.sendEvent(EventName.on_load_bundle_ok);
  expect([on(), globalData.exchangeCodeActived]).toEqual([['hall_city'], false]);
  stop();
});

it('a feature of the game is only unlocked at the account levels that list it', () => {
  // Level 7 has no row, so even the feature listed at level 5 is locked there. Levels 5 and 8 both
  // list feature 1, and the lower one is reported.
  D.accountLevel = { 8: { level: 8, funcUnlock: [1, 2] }, 5: { level: 5, funcUnlock: [1] }, 6: { level: 6 } };

  let level = 5;
  const getLocalUserData = (uid: number) => ({ account_level: uid === globalData.myUid ? level : 0 });

  Object.assign(hub, { userManager: { getLocalUserData } });
  setSession({ myUid: 500001 });

  const open = () =>
    [FunctionType.town, FunctionType.msxy, FunctionType.match].map((id) => manager.checkFunctionOpen(id));

  expect(open()).toEqual([true, false, false]);
  level = 7;
  expect(open()).toEqual([false, false, false]);
  expect(manager.findUnlockLevel(FunctionType.town)).toMatchObject({ level: 5 });
  expect(manager.findUnlockLevel(FunctionType.match)).toBe(-1);
});

it('remembers after a restart which features of the game the player has opened', () => {
  for (const id of [1, 2, 1]) manager.setRecord(id);
  expect(storage.get('OnOffManageronOffRecord')).toBe('{"data":"|1|2"}');
  // Only the storage connects the two managers, as after a restart.
  const later = new OnOffManager();
  expect([1, 2, 11].map((id) => later.getRecord(id))).toEqual([true, true, false]);
});
