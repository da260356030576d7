import type { Handlers } from '../handler.ts';

export const handlers: Handlers = {
  113007: ({ hall, fields }) => ({
    player_count: fields.room_list.map((room: number) => hall.players.inRoom(room).length),
  }),
};
