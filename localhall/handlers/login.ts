/*
 * Answers keep-alives with the server time packed into four bytes, and the two login requests with
 * plain objects.
 */
import { ByteBuffer } from '../../src/core/wire/ByteBuffer.ts';
import type { Handlers } from '../handler.ts';
import { seconds } from '../Players.ts';

export const handlers: Handlers = {
  keepAlive: () => {
    const time = new ByteBuffer(undefined, 4);
    time.writeInt32(seconds());
    return time.getData();
  },

  logIn: ({ hall, player, connection }) => {
    hall.enter(player.user_id, connection);
    return {
      server_time: seconds(),
      client_id: connection.clientId,
      is_real: 1,
      ...player.identity,
      register_time: player.register_time,
      ...player.place,
    };
  },

  completeLogin: ({ player }) => {
    // Read before the flag is cleared; otherwise the reply would report 0 even for a first login.
    const is_first_login = player.is_first_login ? 1 : 0;
    player.is_first_login = false;
    return { char_id: 0, group_list: [], is_first_login };
  },
};
