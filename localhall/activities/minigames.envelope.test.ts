/*
 * Checks who can open an envelope and what its owner sees, by calling the activity's handlers
 * directly on a new HallServer. The tests watch the effects of a claim, which are the player's
 * coins and the owner's list of receivers, and not its answer.
 */
import { expect, test } from 'vitest';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import { MAX_RECEIVERS } from '../../src/hall/activities/minigames/packets/envelope.ts';
import { HallServer } from '../HallServer.ts';
import { countOf } from '../handlers/bagItems.ts';
import { COINS } from '../items.ts';
import { kinds } from './minigames.envelope.ts';

test('a player can open only one envelope a day, whatever date they send', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const open = (date?: string) => {
    const balance = countOf(player, COINS);
    kinds[ActiveType.ActTypeFreeHongbao]!.claim!(hall, player, { date } as never);
    return countOf(player, COINS) > balance;
  };

  // The second call fails because the player is already among today's receivers, the other two
  // because no envelope is stored under those dates.
  expect([open(), open(), open('20200101'), open('tomorrow')]).toEqual([true, false, false, false]);
});

test('a shared envelope is left to the players who open its link', () => {
  const hall = new HallServer();
  // One owner, and exactly as many friends as one envelope has room for.
  const [owner, ...friends] = Array.from({ length: 1 + MAX_RECEIVERS }, (_, index) =>
    hall.players.createPlayer('guest', `${index}`),
  );
  const { act, claim, data } = kinds[ActiveType.ActTypeFreeHongbao]!;
  const receivers = () => (data(owner!, {} as never, { hall, fields: {} }) as any).receive_detail;

  act!(hall, owner!, { action_type: ActivityAction.ENVELOPE_SHARED } as never);
  // The list is empty, not undefined: sharing creates it without using up a place for the owner.
  expect(receivers()).toEqual([]);

  for (const friend of friends) claim!(hall, friend, { red_bag_owner_uid: `${owner!.user_id}` } as never);
  expect(receivers().map(({ uid }: { uid: number }) => uid)).toEqual(friends.map(({ user_id }) => user_id));
});
