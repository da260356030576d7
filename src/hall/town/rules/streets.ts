import { D } from '../../../core/config/D.ts';
import type { Building, BuildingChange, TownInfo } from '../../../core/wire/hall/town.ts';
import { BuildingState } from './kinds.ts';
import { buildingsIn, topGradeOf } from './tables.ts';

/** A street with nothing built. */
export const emptyStreet = (grade: number): Building[] =>
  buildingsIn(D.cityList[grade]).map((building_id) => ({
    building_id,
    building_state: BuildingState.EMPTY,
    building_grade: 0,
  }));

/** A street with everything built. */
export const completeStreet = (grade: number): Building[] =>
  buildingsIn(D.cityList[grade]).map((building_id) => ({
    building_id,
    building_state: BuildingState.STANDING,
    building_grade: topGradeOf(building_id),
  }));

/**
 * After the last street is completed, the server sends the number of a street that doesn't exist. In that case, returns
 * the town with its last street fully built; otherwise returns it unchanged.
 */
export function withinStreets<Town extends Pick<TownInfo, 'city_grade' | 'building_info'>>(town: Town): Town {
  const hasCompletedLastStreet = !D.cityList[town.city_grade];
  if (!hasCompletedLastStreet) return town;
  const lastStreet = town.city_grade - 1;
  return { ...town, city_grade: lastStreet, building_info: completeStreet(lastStreet) };
}

/** Returns the buildings with the given changes applied. */
export function applyChanges(buildings: readonly Building[], changes: readonly BuildingChange[]): Building[] {
  return buildings.map((building) => {
    const change = changes.find(({ building_id }) => building_id === building.building_id);
    if (!change) return building;
    const { new_building_grade: building_grade, new_building_state: building_state } = change;
    return { ...building, building_grade, building_state };
  });
}

/** True if the building was built, upgraded or repaired; false if it was damaged or destroyed. */
export const isImprovement = ({
  old_building_grade,
  new_building_grade,
  new_building_state,
}: BuildingChange): boolean => old_building_grade < new_building_grade || new_building_state === BuildingState.STANDING;

export const canBeAttacked = ({ building_state: state }: Building): boolean =>
  state === BuildingState.STANDING || state === BuildingState.DAMAGED;
