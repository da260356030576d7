import { FunctionType } from '../../src/core/config/FunctionType.ts';
import { NO_SUCH_PLAYER } from '../errorIds.ts';
import type { HallServer } from '../HallServer.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';
import { COINS } from '../items.ts';
import { PlayerError } from '../tables/playerErrors.ts';
import { streetOf } from '../town/Town.ts';
import { hasUnlocked, townOf } from '../town/towns.ts';
import { currentUser } from './bagItems.ts';
import { isBot, unsettledAmountAt } from './coinDesks.ts';
import { currentBotProfile } from './userOthers.ts';

/** The profile fields that `changeProfile` can change, by its `opt`. */
const CHANGEABLE_FIELDS = { 1: 'head', 2: 'name', 3: 'sex', 5: 'ip_address' } as const;

const MAX_NAME_LENGTH = 12;
/** Reserved words, so that no player can pose as the hall's staff. */
const RESERVED_WORDS = /客服|管理员|官方/;
const isValidName = (name = '') => !!name.trim() && [...name].length <= MAX_NAME_LENGTH && !RESERVED_WORDS.test(name);

export const handlers: Handlers = {
  getOwnUser: ({ player }) => currentUser(player),
  getUserDetails: profileOf,
  getUser: profileOf,

  changeProfile: ({ player, fields }) => {
    const field = CHANGEABLE_FIELDS[fields.opt as keyof typeof CHANGEABLE_FIELDS];
    if (field === 'name' && !isValidName(fields.name)) return refuse(PlayerError.BAD_NAME);
    if (field && fields[field] !== undefined) Object.assign(player.user, { [field]: fields[field] });
    return {};
  },
};

/** The street that a player or bot has reached in their town. */
const townLevelOf = (hall: HallServer, uid: number) => streetOf(townOf(hall, uid)).Id;

/** The profile of a player or bot. Its coins include what they have won or lost at the requester's table. */
function profileOf({ hall, player: requester, fields }: Call<'getUserDetails' | 'getUser'>) {
  const { target_user_id: uid } = fields;
  const player = hall.players.find(uid);
  if (!player) {
    if (!isBot(uid)) return refuse(NO_SUCH_PLAYER);
    return { ...currentBotProfile(hall, requester, uid), city_grade: townLevelOf(hall, uid) };
  }

  const user = currentUser(player);
  const hasTown = hasUnlocked(player, FunctionType.town);
  return {
    ...user,
    city_grade: hasTown ? townLevelOf(hall, uid) : 0,
    gold_bean: user.gold_bean + unsettledAmountAt(hall, requester, uid, COINS),
    // Phone numbers are private.
    telephone: player === requester ? requester.user.telephone : undefined,
  };
}
