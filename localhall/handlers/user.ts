import { NO_SUCH_PLAYER } from '../errorIds.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';

/** The fields that a player changes with 117017, by its `opt`. */
import { isComputer } from './coinDesks.ts';
import { computer } from './userOthers.ts';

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
  const { target_user_id: uid } = fields;
  const player = hall.players.find(uid);
  if (player) return player.user;
  // Records of friends rooms name computers that sat there.
  return isComputer(uid) ? computer(uid) : refuse(NO_SUCH_PLAYER);
}
