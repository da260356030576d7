/*
 * Runs a real badge and dan manager against a fake hall, and looks at the badge's node while a
 * request is still pending.
 */
import { expect, test } from 'vitest';
import { CSrankConfig } from '../../../../../localhall/tables/CSrankConfig.ts';
import { FakeHall } from '../../../../../testing/fakeHall.ts';
import { D } from '../../../../core/config/D.ts';
import { app } from '../../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../../engine/clock.ts';
import { hub } from '../../../../hub.ts';
import { buildNode } from '../../../../ui/kit/layout.ts';
import { c10ttlDanManager } from './c10ttlDanManager.ts';
import { c10ttlDanBadge, danBadge } from './DanBadge.ts';

test('a player’s dan (skill rank) stays visible while it is fetched again, but not for another player', async () => {
  setClock(new VirtualClock());
  // The reply is the same for both players, so only the changed uid can make the badge disappear.
  new FakeHall({ getMakeTenDan: { ret: 1, cur_dan_id: 6, cur_score: 0 } });
  D.CSrankConfig = Object.fromEntries(CSrankConfig.rows.map((row) => [row.Id, row]));
  hub.c10ttlDanManager = new c10ttlDanManager();
  const node = buildNode(danBadge(), 'badge', app.scene.canvas);
  const badge = node.component(c10ttlDanBadge)!;

  await badge.setInfo(1);
  expect(node.active).toBe(true);
  // Not awaited on purpose: `setInfo` runs up to its first `await` at once, so the next line sees
  // the state before the reply.
  void badge.setInfo(1);
  expect(node.active).toBe(true);
  void badge.setInfo(2);
  expect(node.active).toBe(false);
});
