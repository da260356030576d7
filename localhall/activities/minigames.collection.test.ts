/*
 * Checks the task collection by sending 'counted' events through a HallServer. The first test
 * claims rewards through the activity's own handlers and reads the waiting count after each claim;
 * the second records the messages pushed to the client.
 */
import { expect, test } from 'vitest';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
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

  // The event completes both tasks of group 1, so three rewards wait: two for tasks and the gift.
  // The type 1001 is group 1 plus the gift offset of 1000.
  const claims = [{ seven_type: 1, seven_task_id: 1 }, { seven_type: 1, seven_task_id: 2 }, { seven_type: 1001 }];
  const waiting = claims.map((fields) => {
    claim!(hall, player, fields as never);
    return claimable!(player, {} as never);
  });
  expect(waiting).toEqual([2, 1, 0]);
});

test('the message about a completed task names the task', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const names: string[] = [];
  hall.push = (_, message, content: any) => {
    if (message === Hall.collectionTaskCompleted) names.push(content.task_name);
  };

  // The second win completes nothing: the task for one win is already done, and the next one needs
  // three.
  for (const requirement of [TaskRequirement.hands, TaskRequirement.wins, TaskRequirement.wins]) {
    hall.emitPlayerEvent('counted', player, { [requirement]: 1 });
  }
  expect(names).toEqual(['完成对局', '赢得对局']);
});
