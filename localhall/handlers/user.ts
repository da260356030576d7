import { NO_SUCH_PLAYER } from '../errorIds.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';

/** The fields that a player changes with 117017, by its `opt`. */
const CHANGES = { 1: 'head', 2: 'name', 3: 'sex', 5: 'ip_address' } as const;

export const handlers: Handlers = {
  117001: ({ player }) => player.user,
  117003: recordOf,
  117018: recordOf,

  117017: ({ player, fields }) => {
    const field = CHANGES[fields.opt as keyof typeof CHANGES];
    if (field && fields[field] !== undefined) Object.assign(player.user, { [field]: fields[field] });
    return {};
  },
};

function recordOf({ hall, fields }: Call<117003 | 117018>) {
  return hall.players.find(fields.target_user_id)?.user ?? refuse(NO_SUCH_PLAYER);
}
