/*
 * Reports several invitations among three players and checks whose lists grew.
 */
import { expect, test } from 'vitest';
import { HallServer } from '../HallServer.ts';
import { handlers, invitationsOf } from './invitations.ts';

test('a new player counts as invited only once, and only if the inviting player registered earlier', () => {
  const hall = new HallServer();
  const [host, other, guest] = ['a', 'b', 'c'].map((name) => hall.players.createPlayer('guest', name));
  const invite = (player = guest!, by = host!) =>
    (handlers.reportInvitation as any)({ hall, player, fields: { act_id: 0, invite_uid: by.user_id } });

  invite();
  invite();
  invite(guest, other);
  // The guest has the higher user id, so can't have invited the host. Inviting oneself fails too,
  // as equal ids aren't lower.
  invite(host, guest);
  invite(other, other);
  expect([host, other, guest].map((player) => invitationsOf(player!).uids)).toEqual([[guest!.user_id], [], []]);
});
