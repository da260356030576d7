/*
 * Drives a single dan manager against a fake hall and a virtual clock, covering star counts,
 * standings, cached responses and the announcements of promotions and new seasons. The manager is
 * created once and stays awake for the whole run, so what it remembers would carry over from test
 * to test. The setup before each test therefore replaces the clock, the hall and the tables in
 * `D`, and clears the manager's data. Tests then act as the server by changing `hall.replies` or
 * pushing messages, and read the outcome from `hall.sent`, `hall.toasts` and `hall.open`.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { createDanServices } from './dan.ts';

const { danManager } = createDanServices();
let time: VirtualClock;
let hall: FakeHall;
let stop: Stop;
let isInHall: boolean;

beforeAll(() => {
  stop = danManager.wake();
});
afterAll(() => stop());

beforeEach(() => {
  time = setClock(new VirtualClock());

  const cur_season = { season_id: 4, dan_id: 7, sort: 0, score: 90 };
  // Game 1 has no row in `D.VQrankgame` below, and 4064 has a row but no grade, so one reply
  // covers both kinds of mismatch.
  hall = new FakeHall({
    getDanStandings: { ret: 1, cur_season: 4, grade_list: [{ game_id: 4041, cur_season }, { game_id: 1 }] },
  });

  isInHall = true;
  // The function reads the variable at each call, so a test can move the player to a table after
  // this setup.
  Object.assign(hub, { scenceManager: { isInHall: () => isInHall } });
  Object.assign(hub.uiManager, { get_loaded_ui: () => null });

  D.VQrankgame = { 4064: {}, 4041: {} };
  D.VQrankConfig = { 1: { danLV: 1 }, 36: { danLV: 8 } } as never;
  danManager.clearMapData();
});

// Dan 36 gains a star for every 13,500 points, starting from 1: 13,473,000 / 13,500 = 998, which
// gives 999. That is also the upper limit, as the last row shows.
test.each([
  [0, 0, 1],
  [7, 0, 2],
  [10, 0, 5],
  [36, 0, 1],
  [36, 13_499, 1],
  [36, 13_500, 2],
  [36, 13_473_000, 999],
  [36, 99_999_999, 999],
])('a player with dan %i and %i points has %i stars', (danId, score, stars) => {
  expect(danManager.danIdToStarNum(danId, score)).toBe(stars);
});

test('returns a standing for every ranked game, even those that the player hasn’t played', async () => {
  const initial = { season_id: 4, dan_id: 1, sort: 0, score: 0 };
  const grades = await danManager.getMyDanDetail();

  // Game 1 is dropped, and 4064 is filled in with dan 1. Integer keys are enumerated in ascending
  // order, so 4041 comes first although the table lists it second.
  expect(grades?.map(({ game_id, cur_season }) => [game_id, cur_season.dan_id])).toEqual([
    [4041, 7],
    [4064, 1],
  ]);

  expect(grades?.[1]).toEqual({ game_id: 4064, cur_season: initial, history_season: initial });
  expect(globalData.curSeason).toBe(4);
});

test('responses about dan tiers are cached for a limited time, separately for each player', async () => {
  await danManager.getMyDanDetail();
  time.advance(30_000);
  await danManager.getMyDanDetail();
  await danManager.getMyDanDetail(30, 500002);
  time.advance(1);
  await danManager.getMyDanDetail(0);
  // The call at exactly 30,000 ms adds no request, while the one a millisecond later does. The
  // request for 500002 in between doesn't replace the player's own entry.
  expect(hall.sent.map(({ uid }) => uid)).toEqual([0, 500002, 0]);

  hall.replies.getDanRanking = { ret: 0, err_id: 1 };
  D.errorCode = { 1: { type: 1, errorInfo: '稍后再试' } };
  // Failures aren't remembered: the second call has to fail anew and show its own toast.
  for (let i = 0; i < 2; i++) expect(await danManager.getDanRankByGameId(4041)).toBeNull();
  expect(hall.toasts).toEqual(['稍后再试', '稍后再试']);
});

test('returns an empty list of past seasons if none has ended yet', async () => {
  hall.replies.getPastDanSeasons = { ret: 1 };
  expect(await danManager.getMySeasonDetail()).toHaveLength(0);
});

test('a new season invalidates the cached responses about dan tiers', async () => {
  onOffManager.onoffConfig = [{ id: 1, key: 'hall_rank', ids: 0 }];
  await danManager.getMyDanDetail();
  // The clock stands still here, so only the push can cause the second request.
  hall.push(Hall.danSeasonEnded, {});
  await danManager.getMyDanDetail();
  expect(hall.sent.length).toBe(2);
});

test.each<[string, boolean, boolean, string[]]>([
  ['windows about dan tiers don’t open while the feature is off', false, true, []],
  ['at a table, windows about dan tiers stay closed, and only a new season is announced later', true, false, []],
  ['windows about dan tiers open in the hall', true, true, ['uiNewDan', 'uiNewSeason']],
])('%s', (_, isOn, inHall, open) => {
  onOffManager.onoffConfig = isOn ? [{ id: 1, key: 'hall_rank', ids: 0 }] : [];
  isInHall = inHall;
  hall.push(Hall.danRaised, {});
  hall.push(Hall.danSeasonEnded, {});
  expect(hall.open).toEqual(open);
  // A new season that began at a table is announced once, after the return to the hall.
  for (const event of [EventName.on_gold_to_hall, EventName.on_reJoin_hall]) eventMananger.sendEvent(event);
  // Only the new season is kept for later; the promotion is dropped. The last row also checks that
  // windows already shown in the hall don't open again.
  expect(hall.open).toEqual(isOn && !inHall ? ['uiNewSeason'] : open);
});

test('a new season announced while a table is loading is shown after the return to the hall', () => {
  onOffManager.onoffConfig = [{ id: 1, key: 'hall_rank', ids: 0 }];
  // `isInHall` is still true at this point, so the loading flag alone has to hold the window back.
  setSession({ isLoadGameScence: true });
  hall.push(Hall.danSeasonEnded, {});
  setSession({ isLoadGameScence: false });
  expect(hall.open).toEqual([]);
  eventMananger.sendEvent(EventName.on_gold_to_hall);
  expect(hall.open).toEqual(['uiNewSeason']);
});

test('a new season announced at a table isn’t shown to another account that signs in', () => {
  onOffManager.onoffConfig = [{ id: 1, key: 'hall_rank', ids: 0 }];
  isInHall = false;
  hall.push(Hall.danSeasonEnded, {});
  // The account change has to discard the remembered season before the return to the hall is
  // reported.
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  eventMananger.sendEvent(EventName.on_reJoin_hall);
  expect(hall.open).toEqual([]);
});
