/*
 * Powers and trains the town's pets. Power is stored as the time at which it ends, so it runs out
 * without a timer, and replies turn it into the seconds that are left. Experience is stored as
 * progress within the current grade. Pets are numbered from 1 in requests but from 0 in the town's
 * array, and the handlers that change a pet refuse one that doesn't exist or isn't unlocked.
 */
import { FunctionType } from '../../src/core/config/FunctionType.ts';
import { TownItemID } from '../../src/hall/town/rules/kinds.ts';
import { ChangeReason } from '../changeReasons.ts';
import { refuse } from '../handler.ts';
import { withItemRecords } from '../itemRecords.ts';
import { type Player, seconds } from '../Players.ts';
import { petList } from '../tables/petList.ts';
import { TownError } from '../tables/townErrors.ts';
import type { Town } from '../town/Town.ts';
import { hasUnlocked, townOf } from '../town/towns.ts';
import { takeItems } from './bagItems.ts';

type TownPet = Town['pets'][number];

const HOUR = 3600;
/** How long a free claim or an item powers a pet, and the time until the next free claim, in seconds. */
const POWER_TIME = 4 * HOUR;
/**
 * Twice the time that a claim gives, so free claims alone can power a pet for at most half of the
 * day.
 */
const FREE_POWER_WAIT = 8 * HOUR;
const ITEM_EXPERIENCE = 60;

const hasPets = (player: Player) => hasUnlocked(player, FunctionType.town_pet);
const powerTimeOf = ({ until }: TownPet) => Math.max(0, until - seconds());

function addPower(pet: TownPet, time: number): void {
  // Power adds up: a pet with 1 hour left that gets 4 hours has 5. If the power ended long ago,
  // the new time counts from now, not from that moment.
  pet.until = Math.max(pet.until, seconds()) + time;
}

/** Adds experience and raises the pet by as many levels as possible. The rest counts towards the next level. */
function addExperience(pet: TownPet, amount: number): void {
  pet.experience += amount;

  let needed = neededExperience(pet);
  // Repeats because one gift can be enough for several levels. If the pet needs 100 and then 150,
  // an experience of 270 raises it by two levels and leaves 20. A need of 0 stops the loop at the
  // highest level.
  while (needed && pet.experience >= needed) {
    pet.experience -= needed;
    pet.grade++;
    needed = neededExperience(pet);
  }

  const isAtHighestLevel = !needed;
  // Whatever is left over at the highest level is dropped, since there is no further level to
  // count it towards.
  if (isAtHighestLevel) pet.experience = 0;
}

/** The experience that the pet needs for its next level; 0 at the highest level. */
const neededExperience = ({ grade }: TownPet) => petList.rows.find(({ Id }) => Id === grade)?.exp ?? 0;

export const handlers = withItemRecords(ChangeReason.TOWN, {
  getPets: ({ hall, player }) => {
    const { pets, freePower } = townOf(hall, player.user_id);
    // All pets are unlocked together, so each gets the same lock state, which is 1 when they are
    // unlocked.
    const pet_info = pets.map((pet, index) => ({
      pet_id: index + 1,
      lock_state: Number(hasPets(player)),
      grade: pet.grade,
      experience: pet.experience,
      power_time: powerTimeOf(pet),
    }));

    return { pet_info, free_power: Math.max(0, freePower - seconds()) };
  },

  usePetFreePower: ({ hall, player, fields: { pet_id } }) => {
    const town = townOf(hall, player.user_id);
    const pet = town.pets[pet_id - 1];
    if (!pet || !hasPets(player)) return refuse(TownError.PET_LOCKED);
    // The waiting time belongs to the town, not to the pet: a free claim for one pet makes all the
    // others wait too.
    if (town.freePower > seconds()) return refuse(TownError.POWER_NOT_READY);

    town.freePower = seconds() + FREE_POWER_WAIT;
    addPower(pet, POWER_TIME);

    return { pet_id, power_time: powerTimeOf(pet), free_power: FREE_POWER_WAIT };
  },

  givePetPower: ({ hall, player, fields: { pet_id, prop_num } }) => {
    const pet = townOf(hall, player.user_id).pets[pet_id - 1];
    if (!pet || !hasPets(player)) return refuse(TownError.PET_LOCKED);
    if (!takeItems(hall, player, [{ prop_id: TownItemID.TownItem_PetPower, prop_num }]))
      return refuse(TownError.NO_PET_ITEM);
    // Each item gives as much as a free claim, so 3 items add 12 hours. The free claim's waiting
    // time isn't touched.
    addPower(pet, prop_num * POWER_TIME);
    return { pet_id, power_time: powerTimeOf(pet) };
  },

  givePetExperience: ({ hall, player, fields: { pet_id, prop_num } }) => {
    const pet = townOf(hall, player.user_id).pets[pet_id - 1];
    if (!pet || !hasPets(player)) return refuse(TownError.PET_LOCKED);
    // Checked before the items are taken, because a pet at the highest level would gain nothing
    // from them.
    if (!neededExperience(pet)) return refuse(TownError.PET_FULL);
    if (!takeItems(hall, player, [{ prop_id: TownItemID.TownItem_PetExp, prop_num }]))
      return refuse(TownError.NO_PET_ITEM);

    // Two items give 120 experience. The reply shows the grade and progress after any levels
    // gained.
    addExperience(pet, prop_num * ITEM_EXPERIENCE);

    return { pet_id, grade: pet.grade, experience: pet.experience };
  },
});
