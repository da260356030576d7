/*
 * Checks what is displayed of dan tiers, together with the rules by which the hall server changes
 * them. The display functions run against the local hall's `VQrankConfig` rows, which are copied
 * into `D` once for the whole file. The server's rules run in a `HallServer` that a test creates
 * for itself, so standings don't carry over. `D.VQrankgame`, `D.gameRule` and the clock are shared
 * between tests, so a test that depends on them has to set them itself.
 */
import { expect, test, vi } from 'vitest';
import { HallServer } from '../../../localhall/HallServer.ts';
import { countOf } from '../../../localhall/handlers/bagItems.ts';
import { beginSeason, handlers, setDan, updateStandings } from '../../../localhall/handlers/danTiers.ts';
import { rewardOf } from '../../../localhall/rewards.ts';
import { VQrankReward } from '../../../localhall/tables/VQrankReward.ts';
import { VQseasonConfig } from '../../../localhall/tables/VQseasonConfig.ts';
import { tables } from '../../../localhall/tables.ts';
import { D } from '../../core/config/D.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import type { Grade } from './DanManager.ts';
import { createDanServices } from './dan.ts';
import { bestGrade, danView, rankedRule } from './danView.ts';

const { rows } = tables.VQrankConfig as { rows: { Id: number }[] };
D.VQrankConfig = Object.fromEntries(rows.map((row) => [row.Id, row])) as never;
// `danView` gets the number of stars and the top level from `hub.danManager`, so the service has
// to be there before the first case runs.
Object.assign(hub, createDanServices());

// Tier 0 counts as tier 1. Tier 7 has 7 % 5 = 2 stars; its 2000 points overfill the bar, so `part`
// stops at 1, and place 9 isn't shown below the top level. On the top level, 67500 points make
// 67500 / 13500 + 1 = 6 stars, and 27000 points leave 27000 % 13500 = 0 for the bar.
test.each([
  [0, 40, 0, { stars: 1, progress: '40/120', place: '' }],
  [7, 2000, 9, { stars: 2, progress: '2000/240', part: 1, place: '' }],
  [36, 0, 12, { stars: 1, progress: '0/13500', place: '第12名' }],
  [36, 27_000, 0, { stars: 3, progress: '0/13500', place: '' }],
  [36, 67_500, 1, { stars: 6, place: '第1名' }],
])('displays dan tier %i with %i points and place %i', (dan, score, sort, expected) => {
  expect(danView(dan, score, sort)).toMatchObject(expected);
});

test('a player’s best game is the one with the highest dan tier; if tiers are equal, the better place in the game’s ranking decides', () => {
  const grade = (game_id: number, dan_id: number, sort: number) => ({ game_id, cur_season: { dan_id, sort } }) as Grade;
  // Neither game has a place, so neither is better, and the first one in the list stays.
  expect(bestGrade([grade(1, 1, 0), grade(2, 1, 0)]).game_id).toBe(1);
  // Game 3 has the best place, but its tier 2 loses to tier 5 before places are compared.
  expect(bestGrade([grade(1, 5, 9), grade(2, 5, 3), grade(3, 2, 1)]).game_id).toBe(2);
  // Place 41 beats a missing place, because `sort` 0 counts as infinity.
  expect(bestGrade([grade(1, 1, 0), grade(2, 1, 41), grade(3, 1, 0)]).game_id).toBe(2);
});

test.each([
  [
    'the start button of the dan window opens the preferred game if it has dan tiers and is offered',
    [4118, 4041],
    [4118, 4041],
    4118,
  ],
  [
    'the start button of the dan window opens the game selected there if the preferred game has no dan tiers',
    [4041],
    [4118, 4041],
    4041,
  ],
  [
    'the start button of the dan window opens the game selected there if the preferred game isn’t offered',
    [4118, 4041],
    [4041],
    4041,
  ],
])('%s', (_, ranked, offered, game) => {
  // `rankedRule` only checks whether the game has a row, so empty rows are enough.
  D.VQrankgame = Object.fromEntries(ranked.map((gameid) => [gameid, {}]));
  D.gameRule = Object.fromEntries(offered.map((gameid) => [gameid, { gameid }])) as never;
  expect(rankedRule(4041)?.gameid).toBe(game);
});

test('a player who reaches a new dan tier receives its reward only once', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', '');
  const win = () => updateStandings(hall, 4041, [{ user_id: player.user_id, real_score: 5 }])[player.user_id];
  setDan(player, 4041, 5, 400);

  const { rewardId } = VQrankReward.rows.find(({ gameid, danId }) => gameid === 4041 && danId === 6)!;
  const [{ prop_id, prop_num } = { prop_id: 0, prop_num: 0 }] = rewardOf(Number(rewardId));
  // Has to be counted before the first win, which already hands out the items.
  const before = countOf(player, prop_id);

  expect(win()).toMatchObject({ cur_dan_id: 6, reward_id: rewardId });
  expect(countOf(player, prop_id)).toBe(before + prop_num);
  expect(win()).toMatchObject({ cur_dan_id: 6, reward_id: 0 });
});

test('players at a desk are sent their places in the ranking of the game, or 0 if they have none', async () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', '');
  const newcomer = hall.players.createPlayer('guest2', '');
  // Only this player gets a standing, so they lead the ranking of this new hall.
  setDan(player, 4041, 36, 60_000);

  const uids = [player.user_id, newcomer.user_id];
  const reply = await handlers.getDeskDans!({ hall, player, fields: { game_id: 4041, uids } } as never);
  expect(reply).toMatchObject({ grade_list: { [uids[0]!]: { sort: 1 }, [uids[1]!]: { sort: 0 } } });
});

// Both start with 0 points, so the loss can't be taken from the points within the tier. Dan 2 is
// kept, whereas dan 8 drops to 7.
test.each([
  ['a newcomer', 2, 2],
  ['an advanced player', 8, 7],
])('%s with dan %i has dan %i after a loss, and their best result is remembered', async (_, best, current) => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', '');
  setDan(player, 4041, best, 0);
  updateStandings(hall, 4041, [{ user_id: player.user_id, real_score: -5 }]);
  const reply = await handlers.getDanStandings!({ hall, player, fields: { uid: 0 } } as never);
  expect(reply).toMatchObject({ grade_list: [{ cur_season: { dan_id: current }, history_season: { dan_id: best } }] });
});

test.each([
  ['a player who returns in a new season is notified once of how the last one ended', beginSeason],
  [
    'a player who plays a ranked hand in a new season is notified once of how the last one ended',
    (hall, { user_id }) => updateStandings(hall, 4041, [{ user_id, real_score: 5 }]),
  ],
] as [string, typeof beginSeason][])('%s', (_, act) => {
  const hall = new HallServer();
  const push = vi.spyOn(hall, 'push');
  const player = hall.players.createPlayer('guest', '');
  // `beganDate` is in seconds, the clock in milliseconds.
  const [spring, summer] = VQseasonConfig.rows.map(({ beganDate }) => new VirtualClock(1000 * Number(beganDate)));

  setClock(spring!);
  // Has to happen while the clock is in the first season, so that the standing is outdated once
  // the clock moves on.
  setDan(player, 4041, 17, 120);
  setClock(summer!);
  for (let time = 0; time < 2; time++) act(hall, player);

  // Other pushes are left out. Comparing with a list of one message also fails if the second call
  // sends it again.
  const messages = push.mock.calls.flatMap(([, message, content]) =>
    message === Hall.danSeasonEnded ? [content] : [],
  );
  expect(messages).toEqual([expect.objectContaining({ old_season: 1, old_dan_id: 17, cur_season: 2, cur_dan_id: 12 })]);
});

test('returns no changes of dan tiers for a game that isn’t ranked', () => {
  expect(updateStandings({ players: { find: () => null } } as never, 4132, [{ user_id: 1, real_score: 5 }])).toEqual(
    {},
  );
});
