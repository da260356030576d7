import { expect, test } from 'vitest';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { TaskRequirement } from '../taskRequirement.ts';
import { kinds } from './minigames.collection.ts';

test('the gift for a group of tasks counts as a waiting reward until it is claimed', () => {
  setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const { claim, claimable } = kinds[ActiveType.ActTypeCollection]!;
  hall.emitPlayerEvent('counted', player, { [TaskRequirement.hands]: 1, [TaskRequirement.wins]: 1 });

  const claims = [{ seven_type: 1, seven_task_id: 1 }, { seven_type: 1, seven_task_id: 2 }, { seven_type: 1001 }];
  const waiting = claims.map((fields) => {
    claim!(hall, player, fields as never);
    return claimable!(player, {} as never);
  });
  expect(waiting).toEqual([2, 1, 0]);
});
