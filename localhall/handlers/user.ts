import { NO_SUCH_PLAYER } from '../errorIds.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';

/** The fields that a player changes with 117017, by its `opt`. */
const CHANGES: Record<number, string> = { 1: 'head', 2: 'name', 3: 'sex', 5: 'ip_address' };

export const handlers: Handlers = {
  117001: ({ player }) => player.user,
  117003: recordOf,
  117018: recordOf,

  117017: ({ player, fields }) => {
    const field = CHANGES[fields.opt];
    if (field) player.user[field] = fields[field];
    return {};
  },
};

function recordOf({ hall, fields }: Call): object {
  return hall.players.find(fields.target_user_id)?.user ?? refuse(NO_SUCH_PLAYER);
}
