import { D } from '../../../core/config/D.ts';
import type { Building } from '../../../core/wire/hall/town.ts';
import { BuildingState } from './kinds.ts';
import type { BuildingRow } from './tables.ts';

/** The work that a building needs: `operate_type` in the request `buildOrRepair`. */
export const Work = { NONE: 0, BUILD: 1, REPAIR: 2 } as const;
export type Work = (typeof Work)[keyof typeof Work];

export function workAt({ building_grade, building_state }: Building, { buildLmt }: BuildingRow): Work {
  if (building_state === BuildingState.DAMAGED) return Work.REPAIR;
  return building_grade < buildLmt || building_state === BuildingState.DESTROYED ? Work.BUILD : Work.NONE;
}

/** Hammers needed for the next work on a building; 0 if there is none. */
export function costOf(building: Building, row: BuildingRow): number {
  const { building_grade: grade } = building;
  const work = workAt(building, row);
  if (work === Work.NONE) return 0;
  return (work === Work.REPAIR ? row.buildRepair[grade - 1] : row.buildCost[grade]) ?? 0;
}

/** Hammers needed for the cheapest work in the player's town; null if everything is finished. */
export function cheapestWork(buildings: readonly Building[]): number | null {
  const costs = buildings.flatMap((building) => {
    const row = D.buildList[building.building_id];
    return row && workAt(building, row) !== Work.NONE ? [costOf(building, row)] : [];
  });
  return costs.length ? Math.min(...costs) : null;
}
