/*
 * Checks how records load, report and store their fields, down to the exact keys and JSON text.
 * Every test starts with an empty `MemoryStore`; the sample record writes each reported change to
 * `changes`, and log output lands in `logged`. A second record of the same class plays the part of
 * a restarted app: it has loaded nothing yet, so its values come from the store or from the
 * defaults.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { MemoryStore, setStorage } from '../../engine/storage.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { DataHelper } from './DataHelper.ts';
import { DailyData, GrownData, WeekData } from './playerData.ts';
import { isPopupDue, markPopupShown } from './popupsShown.ts';
import { SettingHelper, settingHelper } from './SettingHelper.ts';
import { UserHelper } from './UserHelper.ts';
import { cacheable, watchable, watchignore } from './watchable.ts';

const changes: string[] = [];

@watchable
class Sample extends DataHelper {
  static customName = 'Sample';
  @cacheable count = 0;
  @cacheable list = [0, 0];
  watched = 'a';
  @watchignore plain = 1;

  /**
   * Storage is read during the call, so each entry shows what it held when the change was
   * reported. Assigning 14 re-enters the setter of `count` while the assignment of 13 is still in
   * progress.
   */
  override dataChanged(field: string, old: unknown, value: unknown): void {
    changes.push(`${field} ${JSON.stringify(old)} ${JSON.stringify(value)} stored ${store.get(`Sample${field}`)}`);
    if (value === 13) this.count = 14;
  }
}

const originalWrite = log.write;
let store: MemoryStore;
let logged: unknown[][];
beforeEach(() => {
  store = setStorage(new MemoryStore());
  changes.length = 0;
  logged = [];
  log.write = (_, parts) => logged.push(parts);
});
afterEach(() => {
  log.write = originalWrite;
});

test('a stored field keeps its value in the next record, and a change is reported before it is stored', () => {
  store.set('Samplecount', '{"data":5}');

  const record = new Sample();
  // The setter loads the stored 5 before it compares, so this is no change. Compared with the
  // default 0, it would be reported.
  record.count = 5;
  expect([record.count, record.list, record.watched, record.plain]).toEqual([5, [0, 0], 'a', 1]);
  expect(changes).toEqual([]);
  expect(store.keys()).toEqual(['Samplecount']);

  record.count = 6;

  // Assigning the very same list is reported too, with an old and a new value that print alike.
  const { list } = record;
  record.list = list;
  record.watched = 'b';
  record.plain = 2;
  expect(changes).toEqual([
    'count 5 6 stored {"data":5}',
    'list [0,0] [0,0] stored null',
    'watched "a" "b" stored null',
  ]);
  expect(store.get('Samplelist')).toBe('{"data":[0,0]}');

  const next = new Sample();
  expect([next.count, next.watched, next.plain]).toEqual([6, 'a', 1]);
});

test('if `dataChanged` corrects a field that has just changed, the corrected value is kept and stored', () => {
  const record = new Sample();
  // The setter keeps 13 before it reports it, and the nested assignment then replaces it with 14.
  // The outer call still carries 13 and must not store that over the 14.
  record.count = 13;
  expect(record.count).toBe(14);
  expect(new Sample().count).toBe(14);
});

// Broken JSON and a bare null give the default 7 and one warning. An object is taken at its word:
// its `data` is returned even when it is null or undefined.
test.each([
  ['', 7, 0],
  ['{"data":', 7, 1],
  ['null', 7, 1],
  ['{"data":null}', null, 0],
  ['{}', undefined, 0],
])('reads the stored entry %j, or the default if it is missing or invalid', (text, value, warnings) => {
  store.set('Sampleany', text);
  const record = new Sample();
  expect(record.getItem('any', 7)).toBe(value);
  expect(logged).toHaveLength(warnings);
});

test('if a class and its subclass are both `watchable`, a change is only reported once; without a `customName`, the class name is used for storage', () => {
  @watchable
  class Upper extends Sample {
    static override customName = '';
    @cacheable more = 1;
  }

  // The constructor of `Sample` runs first and sets the storage name to 'Sample'; that of `Upper`
  // then replaces it. This works because stored fields are loaded on first use, not during
  // construction.
  const record = new Upper();
  record.count = 2;
  record.more = 3;
  expect(changes).toHaveLength(2);
  expect(store.keys()).toEqual(['Uppercount', 'Uppermore']);
});

test('announces and stores a changed setting', () => {
  const received: unknown[][] = [];
  const listener = (...change: unknown[]) => received.push(change);
  eventMananger.AddListener(EventName.on_setting_change, listener);

  const settings = new SettingHelper();
  // True is already the value of `game_music`, so only the next line counts as a change.
  settings.game_music = true;
  settings.game_music = false;
  settings.deskCameraAni = false;
  eventMananger.RemoveListener(EventName.on_setting_change, listener);
  expect(received).toEqual([
    ['game_music', true, false],
    ['deskCameraAni', true, false],
  ]);
  expect(store.keys()).toEqual(['SettingHelpergame_music']);

  const next = new SettingHelper();
  expect([next.game_music, next.deskCameraAni]).toEqual([false, true]);
});

test('shows a popup only once, and never shows one without a key', () => {
  expect(isPopupDue('goldPopUi', '')).toBe(false);
  expect(isPopupDue('goldPopUi', 4113)).toBe(true);
  markPopupShown('goldPopUi', 4113);
  // The second call finds 4113 in the list and adds nothing.
  markPopupShown('goldPopUi', 4113);
  markPopupShown('goldPopUi', 'a.png');
  expect(settingHelper.goldPopUi).toBe('[4113,"a.png"]');
  expect(isPopupDue('goldPopUi', '4113')).toBe(false);
  expect(isPopupDue('gamePopUi', 4113)).toBe(true);
  settingHelper.gamePopUi = 'broken';
  expect(isPopupDue('gamePopUi', 4113)).toBe(true);
});

test('daily tips and counters start again with a new day, weekly counters with a new week', () => {
  // This is a Friday, one minute before midnight. A minute later it is Saturday, a new day in the
  // same week, so `dayWinNum` drops to 0 while `weekWinNum` stays 4. Seven more days always lead
  // into another week.
  const time = setClock(new VirtualClock(new Date(2024, 0, 5, 23, 59).getTime()));
  const user = new UserHelper();
  const day = new DailyData();
  const week = new WeekData();

  expect([user.isSubScribeWheel(), user.checkCanShowAssistantTips()]).toEqual([false, true]);
  user.last_wheel_time = time.now();
  user.lasttime_assistant_tips = time.now();
  day.init();
  week.init();
  day.dayWinNum = 3;
  week.weekWinNum = 4;
  day.init();
  expect([user.isSubScribeWheel(), user.checkCanShowAssistantTips(), day.dayWinNum]).toEqual([true, false, 3]);

  time.advance(60_000);
  day.init();
  week.init();
  expect([user.isSubScribeWheel(), user.checkCanShowAssistantTips()]).toEqual([false, true]);
  expect([day.dayWinNum, week.weekWinNum]).toEqual([0, 4]);

  time.advance(7 * 86_400_000);
  week.init();
  expect(week.weekWinNum).toBe(0);
});

test('stores each counter that is never reset under a key of its own', () => {
  const grown = new GrownData();
  grown.matchTop4_1003 += 1;
  expect(store.keys()).toEqual(['GrownDatamatchTop4_1003']);
  expect(new GrownData().matchTop4_1003).toBe(1);
  // 7 ids with 5 counters each, plus the 2 totals, make 37. Another enumerable field on the record
  // would break this count.
  expect(Object.keys(grown)).toHaveLength(37);
});
