import type { Building } from '../../src/core/wire/hall/town.ts';
import { BuildingState } from '../../src/hall/town/rules/kinds.ts';
import { MaxGrade } from '../tables/cityList.ts';
import { petList } from '../tables/petList.ts';
import { buildingRow, emptyStreet, newTown, starsIn, starsNeeded, type Town } from './Town.ts';

/**
 * One in this many bots has defense cards. If all had some, no player's missile would get through, because players
 * rarely have a second one for the same town.
 */
const BOTS_PER_DEFENDED_TOWN = 7;

/** Computes a bot's town from its user ID, so that it is the same every time. */
export function createBotTown(uid: number): Town {
  const street = 1 + (uid % MaxGrade);
  const buildings = emptyStreet(street).map((plot, index) => botBuilding(uid, plot, index));
  let stars = starsIn(buildings);
  for (let earlierStreet = 1; earlierStreet < street; earlierStreet++) stars += starsNeeded(earlierStreet);

  // The pets always have power, so that players sometimes see one that guards a building.
  const petLevel = 1 + (uid % petList.rows.length);
  const pets = newTown().pets.map((pet) => ({ ...pet, grade: petLevel, until: Number.POSITIVE_INFINITY }));

  return { ...newTown(), street, buildings, stars, pets };
}

/** Computes a bot's building from its user ID: some buildings stand, some are damaged, and some plots are empty. */
function botBuilding(uid: number, { building_id }: Building, index: number): Building {
  const { buildLmt: topGrade } = buildingRow(building_id)!;
  const variation = Math.floor(uid / 7) + 2 * index;
  const building_grade = variation % (topGrade + 1);
  if (!building_grade) return { building_id, building_grade, building_state: BuildingState.EMPTY };
  const isDamaged = (uid + index) % 6 === 0;
  return { building_id, building_grade, building_state: isDamaged ? BuildingState.DAMAGED : BuildingState.STANDING };
}

/** Every day, a bot's buildings return to their initial state, and only some bots get new defense cards. */
export function resetBotTown(town: Town, uid: number): void {
  town.buildings = createBotTown(uid).buildings;
  const hasCards = uid % BOTS_PER_DEFENDED_TOWN === 0;
  if (!hasCards) town.defence = 0;
}
