/*
 * Checks that replies with missing fields are completed before callers of `assistantService` see
 * them.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../../../testing/fakeHall.ts';
import { reportView } from '../rules/report.ts';
import { assistantService } from './assistantService.ts';

test('fields that the server leaves out count as 0', async () => {
  new FakeHall({
    getAssistants: { ret: 1, assistant_arr: [{ assistant_id: 1, is_lock: 1, star_lv: 1 }] },
    getAssistantReport: { ret: 1, assistant_id: 1, game_nums: 1, gold_num_2: 5000 },
  });

  expect(await assistantService.getAssistantInfo({ a_type: 0 })).toMatchObject({
    guidance: 0,
    assistant_arr: [{ star_lv: 1, assistant_status1: 0, assistant_status2: 0, hp: 0 }],
  });

  // The reply has no `gold_nums`. If it stayed undefined, the sums would be NaN; as 0, it leaves
  // the remaining 5000 coins unchanged.
  const { texts, sums } = reportView((await assistantService.getBattleReport({ assistant_id: 1 }))!);
  expect([texts.lb_tili, sums.lb_zhanji.text, sums.lb_left.text]).toEqual(['0', '+0', '+5000']);
});
