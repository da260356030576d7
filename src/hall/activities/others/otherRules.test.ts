/*
 * Checks the rules behind three activities with plain data and without opening a window: the
 * current stage of inviting friends, the extra claims of relief coins, and the rule set offered
 * with trial money. The trial money cases also fill the shared config tables that the lookup
 * reads.
 */
import { expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import type { ClaimState } from '../../../core/wire/ClaimState.ts';
import { canClaim, nextExtraClaim, type ReliefData } from '../relief/relief.ts';
import { currentStage } from './invitation.ts';
import { offeredRule } from './secondCoin.ts';

const stage = (goal: number, status: ClaimState, uids: number[]) => ({ goal, status, uids });

// Each row gives the title, the number of invited friends, the states of the three stages and the
// expected part of the result.
test.each<[string, number, ClaimState[], object]>([
  [
    'the window for inviting friends shows the first stage that hasn’t been reached',
    4,
    [2, 2, 0],
    { index: 2, friendsNeeded: 3, count: 1, invited: [14], isFinished: false },
  ],
  [
    'the window for inviting friends shows the first stage with an unclaimed reward',
    4,
    [2, 1, 0],
    { index: 1, friendsNeeded: 2, count: 3, invited: [12, 13], isFinished: false },
  ],
  [
    'the window for inviting friends shows the last stage if all are finished',
    6,
    [2, 2, 2],
    { index: 2, friendsNeeded: 3, count: 3, invited: [14], isFinished: true },
  ],
])('%s', (_, total_num, [first, second, third], shown) => {
  // Goals and ids are cumulative. With 4 friends and both earlier stages claimed, the third needs
  // 6 - 3 = 3, counts 4 - 3 = 1 and drops three ids, which leaves 14.
  const task_list = [stage(1, first!, [11]), stage(3, second!, [11, 12, 13]), stage(6, third!, [11, 12, 13, 14])];
  expect(currentStage({ total_num, task_list })).toMatchObject(shown);
});

test('the next extra claim of relief coins is one that is still unused and fits the chosen way (advertisement or sharing)', () => {
  const extra = [
    { advert_extra: 1, use_extra: 1, is_extra: 1 },
    { advert_extra: 2, use_extra: 1, is_extra: 0 },
    { advert_extra: 1, is_extra: 1 },
  ];
  const data = { extra } as unknown as ReliefData;

  // The first entry is used up (1 of 1). The third has no `use_extra`, which counts as unused.
  expect(nextExtraClaim(data, 'advert')).toEqual({ extra_index: 2, is_extra: 1, left: 1 });
  expect(nextExtraClaim(data, 'share')).toEqual({ extra_index: 1, is_extra: 0, left: 1 });
});

test('relief coins that require sharing can’t be claimed where sharing isn’t possible', () => {
  const left = (is_extra: number) =>
    ({ state: 2, extra: [{ advert_extra: 1, use_extra: 0, is_extra }] }) as unknown as ReliefData;
  expect([0, 1].map((is_extra) => canClaim(left(is_extra)))).toEqual([false, true]);
});

test.each([
  ['is offered at a table with a matching rule set', 1, 1002, 0, 411],
  ['isn’t offered at a table with another rule set', 1, 1201, 0, undefined],
  ['isn’t offered at a table after it was claimed', 2, 1002, 0, undefined],
  ['is offered in the hall if the promoted rule set is selected', 1, 0, 411, 411],
  ['isn’t offered in the hall if another rule set is selected', 1, 0, 401, undefined],
])('trial money for a new rule set %s', (_, status, room, chosen, rule) => {
  // Rooms 1001 and 1002 share rule set 401, so a player in 1002 matches the offer made for 1001.
  // It recommends room 1101, hence rule set 411, which has a link.
  D.roomRule = { 1001: { playId: 401 }, 1002: { playId: 401 }, 1101: { playId: 411 }, 1201: { playId: 2 } } as never;
  D.gameRule = { 411: { ruleid: 411, goto: 1 } } as never;
  const data = { status, trigger_room_list: [{ room_id: 1001, recommend_room_id: 1101 }], gift_id: 1 };
  expect(offeredRule(data, room, chosen)?.ruleid).toBe(rule);
});
