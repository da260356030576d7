/*
 * Tests when HotConfigCheck notifies the player. The control file, the file list and the presence
 * at a table are plain variables that each step changes before the virtual clock moves on. The
 * steps build on each other, because one instance keeps the table versions of its first check
 * throughout.
 */
import { expect, test } from 'vitest';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { HotConfigCheck } from './HotConfigCheck.ts';

const HALL = '检测到新版本，请前往更新~';
const TABLES = '检测到有新的游戏内容，请重新登录后进行游戏~';
const rooms = `roomRule_${AppConfig.ApkID}`;

test('the player is notified of a new version or changed configuration tables at most every five minutes, and never at a game table', async () => {
  const time = setClock(new VirtualClock());
  const control = { init: async () => true, hall: 40, tips: undefined as unknown };
  let files: Record<string, string> | null = { [rooms]: 'a', shopGoods: 'a' };
  let isPlaying = false;

  Object.assign(hub, {
    GControl: control,
    scenceManager: { isInGamesceen: () => isPlaying },
    remoteAssetsHelper: { getConfig: async () => ({ ab_config: 1 }), getBundle: async () => files },
  });

  storage.set('MODULE_VERSION', '{"hall":40}');
  setSession({ loginState: true });

  const notices: string[] = [];
  eventMananger.AddListener(EventName.on_new_version, (notice) => notices.push(String(notice)));

  const noticesAfter = async (change: () => void) => {
    change();
    // One tick of 10 seconds more than the 300 seconds between checks, so that a check falls due
    // in every step.
    await time.pass(310_000);
    // Empties the list, so each step returns only its own notices.
    return notices.splice(0);
  };

  new HotConfigCheck().start();

  expect(await noticesAfter(() => {})).toEqual([]);
  // A failed request doesn't count as a change.
  expect(await noticesAfter(() => (files = null))).toEqual([]);
  expect(await noticesAfter(() => (files = { [rooms]: 'a', shopGoods: 'b' }))).toEqual([TABLES]);
  expect(await noticesAfter(() => (isPlaying = true))).toEqual([]);
  // Hall 41 is newer than the installed 40, but the player is still at a table.
  expect(await noticesAfter(() => Object.assign(control, { hall: '41', tips: '0' }))).toEqual([]);
  isPlaying = false;
  // The text "0" turns off the hall notice, so the check goes on to the tables, which still differ
  // from the first check.
  expect(await noticesAfter(() => {})).toEqual([TABLES]);
  // The hall notice ends the check, so the changed tables aren't reported as well.
  expect(await noticesAfter(() => (control.tips = '1'))).toEqual([HALL]);
});
