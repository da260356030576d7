/*
 * Checks how scores in hundredths become points, and the exact text of a room's result, with game
 * and player names supplied by the test.
 */
import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { hub } from '../../hub.ts';
import { formatPoints, roomReport } from './report.ts';

test.each([
  [250, '+2.5', '+2.5'],
  [0, '0', '+0'],
  [-250, '-2.5', '-2.5'],
])('displays a score of %i hundredths as points', (score, plain, always) => {
  expect([formatPoints(score), formatPoints(score, true)]).toEqual([plain, always]);
});

test('describes the result of a friend room as text', async () => {
  D.gameList = { 7: { gameId: 7, gameName: '麻将' } };

  const names: Record<number, string> = { 11: '小满', 12: '阿福' };
  const getUserBaseInfo = async (of: { target_user_id: number }) => ({ name: names[of.target_user_id] });
  // Replaces the lookup behind `namesOf`, so that no server is needed.
  Object.assign(hub, { userManager: { getUserBaseInfo } });

  // Built from local time, with month 0 for January.
  const end_time = new Date(2026, 0, 2, 3, 4).getTime() / 1000;
  const room = { game_id: 7, end_time, bf_pwd: 123_457, jushu: 2, max_jushu: 3, owner_id: 12 };
  const scores = [
    { user_id: 11, score: 250 },
    { user_id: 12, score: -250 },
  ];

  // The first player isn't the owner, so the empty mark leaves two spaces.
  expect(await roomReport(room, scores)).toBe(
    '麻将 2026-01-02 03:04\n房号:123457 2/3局\n小满  11 【2.5】\n阿福 (房主) 12 【-2.5】\n\n\n文明游戏 拒绝赌博!',
  );
});
