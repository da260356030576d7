/*
 * Checks the rankings, towers and dans of the two puzzle games, including the moment when a week
 * or season is settled. Each test starts a server of its own, so players of other tests can't take
 * a place in its rankings. The two games use different message and field names, which are
 * described in one object for each game, so that the same test can run for both. Settlement is
 * tested by setting a virtual clock shortly before it, moving the clock on, and then sending a
 * request or event that makes the server look at the time.
 */
import { expect, test } from 'vitest';
import { GAME_ID } from '../src/core/constants/GAME_ID.ts';
import { setClock, VirtualClock } from '../src/engine/clock.ts';
import { HallServer } from './HallServer.ts';
import { danOf } from './handlers/makeTenPagesDan.ts';
import { type Player, playerData } from './Players.ts';
import { BY_SCORE, BY_TIME, NEW_BEST, NOT_BETTER } from './puzzleResults.ts';

const MINUTE = 60_000;
/** Midnight in China at the beginning of a Monday. */
const MONDAY = Date.UTC(2026, 9, 11, 16);
const [DIAMONDS, COINS, STAMINA, HINT] = [1, 2, 3002, 3029];
const prop = (prop_id: number, prop_num: number) => ({ prop_id, prop_num });

const makeTen = {
  submit: 'submitMakeTenResult',
  getRanking: 'getMakeTenRanking',
  // Puts the number in both fields, so the caller needn't know which of them counts for which
  // ranking. `elimination` has a single field for both.
  resultOf: (rank_type: number, result: number) => ({ rank_type, max_score: result, play_time: result }),
  ownEntry: 'user_rank_info',
  game_id: GAME_ID.c10ttl,
  // First place by points, and last place by time.
  rewards: [
    ['竞速榜奖励', [prop(COINS, 6250), prop(STAMINA, 20)]],
    ['积分榜奖励', [prop(COINS, 50_000), prop(STAMINA, 50), prop(HINT, 5)]],
  ],
};
const elimination = {
  submit: 'submitEliminationResult',
  getRanking: 'getEliminationRanking',
  resultOf: (rank_type: number, score: number) => ({ rank_type, score, settle_type: 1 }),
  ownEntry: 'user_rank',
  game_id: GAME_ID.mjxxl,
  rewards: [
    ['竞速榜奖励', [prop(COINS, 10_000)]],
    ['积分榜奖励', [prop(COINS, 50_000), prop(DIAMONDS, 100)]],
  ],
};

test.each([
  ['make-ten', 'at midnight', makeTen],
  ['elimination', 'at the next login', elimination],
])('the %s rankings end every Monday; the player gets the rewards by mail %s, and only once', (_, moment, game) => {
  const time = setClock(new VirtualClock(MONDAY - MINUTE));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const call = (name: string, fields: object = {}) => (hall.handlers as any)[name]({ hall, player, fields });
  const submit = (kind: number, result: number) => call(game.submit, game.resultOf(kind, result)).is_new;
  // Always asks for the ranking by points, because the entry of the ranking by time wouldn't show
  // the score.
  const ownScore = () =>
    call(game.getRanking, { game_id: game.game_id, rank_type: BY_SCORE, rank_max: 10 })[game.ownEntry].score;
  // Reads the stored letters and keeps only those about rankings, since a player may have others.
  // `mailRewards` sends the letter for points first, but the expected lists begin with the one for
  // time: the newest letter comes first.
  const rewards = () =>
    playerData<{ title: string; prop_info: object[] }[]>(player, 'mails', () => [])
      .filter(({ title }) => title.includes('榜'))
      .map(({ title, prop_info }) => [title, prop_info]);

  expect([submit(BY_SCORE, 99_000), submit(BY_TIME, 3000)]).toEqual([NEW_BEST, NEW_BEST]);
  // A login before the settlement must not send anything yet.
  call('requestRedDots');
  expect([rewards(), ownScore()]).toEqual([[], 99_000]);
  // Moves the clock exactly to the end of the week. `weeklyResults` treats a week as open only
  // while `end > seconds()`, so it is settled at this very second.
  time.advance(MINUTE);
  // The passing of time alone sends no letters. They are sent when the server next needs the
  // player's weekly results, which either of these two triggers.
  if (moment === 'at midnight') hall.emitPlayerEvent('newDay', player);
  else call('requestRedDots');
  expect([rewards(), ownScore()]).toEqual([game.rewards, 0]);

  // A lower score counts for the new week, but isn't a record.
  expect([submit(BY_SCORE, 10), ownScore()]).toEqual([NOT_BETTER, 10]);
  // The first call after the settlement has replaced the stored week by one that ends later, so
  // another login finds nothing to settle.
  call('requestRedDots');
  expect(rewards()).toEqual(game.rewards);
});

test('players see each other in the weekly ranking of a puzzle, and only the best one gets the reward for the first place', () => {
  const time = setClock(new VirtualClock(MONDAY - MINUTE));
  const hall = new HallServer();
  const [winner, friend] = ['a', 'b'].map((name) => hall.players.createPlayer('guest', name));
  const call = (player: Player | undefined, name: string, fields: object = {}) =>
    (hall.handlers as any)[name]({ hall, player, fields });

  call(winner, makeTen.submit, makeTen.resultOf(BY_SCORE, 99_000));
  call(friend, makeTen.submit, makeTen.resultOf(BY_SCORE, 98_000));
  const { rank_list } = call(friend, makeTen.getRanking, { rank_type: BY_SCORE, rank_max: 2 });
  expect(rank_list.map(({ uid }: { uid: number }) => uid)).toEqual([winner!.user_id, friend!.user_id]);

  time.advance(MINUTE);
  // The winner's login comes first and starts a new week for them. The friend is still second
  // because `entriesOfPeriod` also finds the settled week that the winner keeps in `previous`.
  // Without it, both would be told that they were first.
  const places = [winner, friend].map((player) => {
    call(player, 'requestRedDots');
    const mails = playerData<{ info: string }[]>(player!, 'mails', () => []);
    // The place appears only in the text of the letter, as in 第2名. Letters without a place give
    // `undefined` and are skipped.
    return mails.map(({ info }) => /第(\d+)名/.exec(info)?.[1]).find(Boolean);
  });
  expect(places).toEqual(['1', '2']);
});

test.each([
  ['make-ten', makeTen],
  ['elimination', elimination],
])('players see each other in the tower of the %s game, and whom they overtake there', (_, { game_id }) => {
  const hall = new HallServer();
  const [player, friend] = ['a', 'b'].map((name) => hall.players.createPlayer('guest', name));
  const call = (sender: Player | undefined, name: string, fields: object = {}) =>
    (hall.handlers as any)[name]({ hall, player: sender, fields: { game_id, ...fields } });

  // The friend enters the tower first and stays on floor 1. The player meets them there and, by
  // passing this floor, gets to floor 2 and overtakes them.
  call(friend, 'getTowerFloor');
  expect(call(player, 'getTowerFloor').current_layers_users).toContain(friend!.user_id);
  expect(call(player, 'passTowerFloor', { layer: 1 }).transcend_user).toContain(friend!.user_id);
  expect(call(friend, 'getTowerFloor').rank).toContainEqual({ uid: player!.user_id, layers: 2 });
});

test('players see each other in the ranking of the make-ten dans (skill ranks), and reach different places in a season', () => {
  const time = setClock(new VirtualClock(MONDAY));
  const hall = new HallServer();
  const players = ['a', 'b'].map((name) => hall.players.createPlayer('guest', name));
  const call = (player: Player, name: string, fields: object = {}) =>
    (hall.handlers as any)[name]({ hall, player, fields });

  // Writes the dans 40 and 39 directly into the stored state, which saves playing up to them and
  // puts both ahead of the bots.
  for (const [index, player] of players.entries()) Object.assign(danOf(hall, player), { dan: 40 - index });
  const { rank_list, user_rank } = call(players[1]!, 'getMakeTenDanRanking', { rank_max: 2 });
  expect(rank_list.map(({ user_id }: { user_id: number }) => user_id)).toEqual(players.map(({ user_id }) => user_id));
  expect(user_rank.rank).toBe(2);

  time.advance(28 * 24 * 60 * MINUTE);
  // The first request takes the first player into the next season before the second one asks. The
  // second must still get place 2, so the first player's old dan has to remain available.
  expect(players.map((player) => call(player, 'getMakeTenSeasonResult').old_sort)).toEqual([1, 2]);
});
