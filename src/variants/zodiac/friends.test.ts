/*
 * Plays one hand of each of three games through a whole client, with auto-play making the moves,
 * and compares the scores on the client with those of the desk. The cases share one client, so
 * each has to end its room before the next one starts.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { ZodiacDesk } from '../../../localhall/zodiac/ZodiacDesk.ts';
import { endRoom, sitWithFriends } from '../../../testing/friendsRoom.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { zodiacData } from './zodiacData.ts';

const client = new WholeClient();
const { time, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

/**
 * Looked up on each call, because the data may not exist until the table is open.
 */
const data = () => globalData.gameData as zodiacData;

test.each([4123, 4146, 4150])('friends play a hand of game %i for points', async (game) => {
  const room = await sitWithFriends(client, game);
  await client.until('tiles', () => data()?.board.wall > 0, 60);

  const desk = client.desk!;
  const deskGame = desk.game as unknown as ZodiacDesk;

  tableClient(mjClientBase).cmd_506(1);
  // Auto-play has to be on before the next wait, which would otherwise end at once on
  // `!isAutoPlayOn()`.
  await time.pass(100);

  // Even after a win, the player still has to turn over tiles. Only auto-play does that for them.
  const isAutoPlayOn = () => deskGame.autoPlayStates[globalData.mySite];
  // Also stops when auto-play ends, so that the check below fails right away instead of after the
  // full time limit.
  await client.until('the end of the hand', () => deskGame.hand.outcome || !isAutoPlayOn(), 1200);
  // Auto-play must not end before the hand does.
  expect(deskGame.hand.outcome).toBeTruthy();
  await client.until('the scores', () => globalData.deskStateType === DeskState.over);
  await time.pass(2000);

  // Compared as whole hundredths, because multiplying can leave a fraction: 0.29 * 100 gives
  // 28.999999999999996, which rounds to 29.
  const scores = globalData.deskPlayers.map(({ score }) => Math.round(100 * score));
  // Without a winner there may be no points at all.
  expect(scores.some((score) => score > 0) || !deskGame.hand.winners.length).toBe(true);
  expect(scores).toEqual(deskGame.runningScores());
  // Points only move between the players, so gains and losses cancel out.
  expect(scores.reduce((sum, score) => sum + score)).toBe(0);
  await endRoom(client, room);
  expect(problems).toEqual([]);
});
