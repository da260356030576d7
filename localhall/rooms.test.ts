import { expect, test } from 'vitest';
import { PANELS } from '../src/hall/rooms/friends/panels.ts';
import { rowOf } from './rowOf.ts';
import { gameInfo } from './tables/gameInfo.ts';
import { gameList } from './tables/gameList.ts';
import { gameRule } from './tables/gameRule.ts';
import { ruleFiles } from './tables/ruleFiles.ts';
import { systemUI } from './tables/systemUI.ts';
import './tables.ts';

test('nobody is too rich for a game', () => {
  const closed = gameRule.rows.filter(({ roomid }) => {
    const rooms = (roomid as number[]).map(rowOf).filter(Boolean);
    return rooms.length && rooms.every(({ maxcoins }) => maxcoins !== -1);
  });
  expect(closed.map(({ rulename }) => rulename)).toEqual([]);
  expect(gameRule.rows.length).toBeGreaterThan(30);
});

test('every game says how it is played', () => {
  const silent = gameInfo.rows.filter(({ rule_url_new: url }) => !ruleFiles[`${url}`.replace('ab_rule://', '')]);
  const playable = new Set(gameRule.rows.map(({ gameid }) => gameid));
  expect(silent.filter(({ gameid }) => playable.has(gameid as number)).map(({ name }) => name)).toEqual([]);
});

test('the hall leads to the rooms of every game', () => {
  const lobbies = systemUI.rows.flatMap(({ args }) => args as { rule_ids?: number[] }[]);
  const shown = new Set(lobbies.flatMap((lobby) => lobby?.rule_ids ?? []));
  const hidden = gameRule.rows.filter(({ ruleid }) => !shown.has(ruleid as number));
  expect(hidden.map(({ rulename }) => rulename)).toEqual([]);
});

test('friends can make a room for every game of their list', () => {
  const closed = gameList.rows.filter(({ gameId }) => !PANELS[gameId]);
  expect(closed.map(({ gameName }) => gameName)).toEqual([]);
});
