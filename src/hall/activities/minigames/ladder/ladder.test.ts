/*
 * Checks, on a ladder with levels at 2, 5 and 10 games, which level the list opens at and how far
 * the bar is filled.
 */
import { expect, test } from 'vitest';
import { barProgress, type LadderData, ladderRows, levelToShow } from './ladder.ts';

const level = (id: number, desk_num: number) => ({
  ...{ id, desk_num, reward: 2, reward_num: 1 },
  ...{ reward_higha: 2, reward_higha_num: 1, reward_highb: 1, reward_highb_num: 1 },
});
/**
 * These are the server's states, in which 2 means claimable, so `state(3, 2, 1)` leaves only the
 * second level to claim.
 */
const state = (...states: number[]) => states.map((is_receive) => ({ is_receive }));
const data = (free: number[], superior: number[], track = 1): LadderData => ({
  confs: [level(1, 2), level(2, 5), level(3, 10)],
  goods_id: 1,
  u_data: { game_count: 0, normal_info: state(...free), superior_info: state(...superior), is_unlock_superior: track },
});

test.each<[string, LadderData, number, number]>([
  ['the first reward that can be claimed', data([3, 2, 1], [2, 2, 1]), 6, 1],
  ['a claimable paid reward if the player has bought the paid rewards', data([3, 3, 1], [2, 2, 1], 2), 6, 0],
  ['the last level reached if there is nothing to claim', data([3, 3, 1], [2, 2, 1]), 6, 1],
  ['the first level if the player hasn’t reached any', data([1, 1, 1], [1, 1, 1]), 1, 0],
])('the list of rewards for played games opens at %s', (_, ladder, games, at) => {
  expect(levelToShow(ladderRows(ladder), games)).toBe(at);
});

test('the progress bar reaches the badge of a level when the player has played enough games for this level', () => {
  const rows = ladderRows(data([1, 1, 1], [1, 1, 1]));
  // Each level takes up 200 of the 600 units and has its badge in the middle, at 100, 300 and 500.
  // 99 games are beyond the last goal, so the bar is full.
  expect([0, 2, 5, 99].map((games) => Math.round(600 * barProgress(rows, games)))).toEqual([0, 100, 300, 600]);
});
