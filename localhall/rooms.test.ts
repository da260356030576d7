/*
 * Checks that the games in the tables can be played: coin rooms, rules texts, hall lobbies and
 * friend rooms. Each test collects the names of offending games and expects an empty list, so a
 * failure says which games are affected. Importing `tables.ts` matters for its side effect, which
 * adds the rows of the feature files.
 */
import { expect, test } from 'vitest';
import { RULE_PANELS } from '../src/hall/rooms/friends/panels.ts';
import { coinRoomRow } from './coinRoomRow.ts';
import { gameInfo } from './tables/gameInfo.ts';
import { gameList } from './tables/gameList.ts';
import { gameRule } from './tables/gameRule.ts';
import { friendsRuleFiles, ruleFiles } from './tables/ruleFiles.ts';
import { systemUI } from './tables/systemUI.ts';
import './tables.ts';

test('every game has a room without an upper coin limit', () => {
  const closed = gameRule.rows.filter(({ roomid }) => {
    const rooms = (roomid as number[]).map(coinRoomRow).filter(Boolean);
    // Without the length check, a game that has no coin rooms would count as closed, because
    // `every` is true for an empty list.
    return rooms.length && rooms.every(({ maxcoins }) => maxcoins !== -1);
  });
  expect(closed.map(({ rulename }) => rulename)).toEqual([]);
  expect(gameRule.rows.length).toBeGreaterThan(30);
});

test('every playable game has a rules text, also in friend rooms', () => {
  const files = { ...ruleFiles, ...friendsRuleFiles };
  // A missing address becomes the key `undefined`, which finds no file either, so it is reported
  // too.
  const isMissing = (url: unknown) => !files[`${url}`.replace('ab_rule://', '')];
  const withoutRules = gameInfo.rows.filter((row) => isMissing(row.rule_url_new) || isMissing(row.rule2_url));
  const playable = new Set(gameRule.rows.map(({ gameid }) => gameid));
  expect(withoutRules.filter(({ gameid }) => playable.has(gameid as number)).map(({ name }) => name)).toEqual([]);
});

test('every game’s rooms can be opened from the hall', () => {
  const lobbies = systemUI.rows.flatMap(({ args }) => args as { rule_ids?: number[] }[]);
  const shown = new Set(lobbies.flatMap((lobby) => lobby?.rule_ids ?? []));
  // The battle rooms have no rooms in this table, because their lobby is different.
  const hidden = gameRule.rows.filter(
    ({ ruleid, roomid }) => (roomid as number[]).length && !shown.has(ruleid as number),
  );
  expect(hidden.map(({ rulename }) => rulename)).toEqual([]);
});

test('friend rooms can be created for every listed game', () => {
  const closed = gameList.rows.filter(({ gameId }) => !RULE_PANELS[gameId]);
  expect(closed.map(({ gameName }) => gameName)).toEqual([]);
});
