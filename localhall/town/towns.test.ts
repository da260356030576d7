/*
 * Fires one missile from a new guest at each of 300 bot towns and counts the results. Pets block
 * by chance, so the test checks loose bounds instead of exact counts.
 */
import { expect, test } from 'vitest';
import { Hit } from '../../src/hall/town/rules/kinds.ts';
import { canBeAttacked } from '../../src/hall/town/rules/streets.ts';
import { HallServer } from '../HallServer.ts';
import { attackBuilding } from './townChanges.ts';
import { townOf } from './towns.ts';

test('a player’s first missile hits most bots’ buildings, but a defense card or a pet blocks some', () => {
  const hall = new HallServer();
  const { user_id } = hall.players.createPlayer('guest', 'one');

  const countByResult: Record<number, number> = {};
  // Of these 300 consecutive ids, 43 are divisible by 7, and only those bots keep defense cards
  // after the daily reset in `townOf`.
  for (let bot = 200_000; bot < 200_300; bot++) {
    const target = townOf(hall, bot).buildings.find(canBeAttacked);
    if (!target) continue;
    const result = attackBuilding(hall, bot, target, user_id);
    countByResult[result] = (countByResult[result] ?? 0) + 1;
  }

  expect(countByResult[Hit.THROUGH]).toBeGreaterThan(150);
  expect(countByResult[Hit.BLOCKED]).toBeGreaterThan(0);
  expect(countByResult[Hit.GUARDED]).toBeGreaterThan(0);
});
