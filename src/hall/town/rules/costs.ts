import { D } from '../../../core/config/D.ts';
import type { Building } from '../../../core/wire/hall/town.ts';
import { BuildingState } from './kinds.ts';
import type { BuildingRow } from './tables.ts';

/** The work that a building of the town needs: `operate_type` in the request `buildOrRepair`. */
export const Work = { NONE: 0, BUILD: 1, REPAIR: 2 } as const;
export type Work = (typeof Work)[keyof typeof Work];

export function workAt({ building_grade, building_state }: Building, { buildLmt: topGrade }: BuildingRow): Work {
  if (building_state === BuildingState.DAMAGED) return Work.REPAIR;
  return building_grade < topGrade || building_state === BuildingState.DESTROYED ? Work.BUILD : Work.NONE;
}

/** Hammers (the item that pays for work in the town) needed for the next work on a building; 0 if there is none. */
export function costOf(building: Building, row: BuildingRow): number {
  const { building_grade: grade } = building;
  switch (workAt(building, row)) {
    case Work.BUILD:
      return row.buildCost[grade] ?? 0;
    case Work.REPAIR:
      return row.buildRepair[grade - 1] ?? 0;
    case Work.NONE:
      return 0;
  }
}

/** Hammers needed for the cheapest work on a building in the player's town; null if everything is finished. */
export function cheapestWork(buildings: readonly Building[]): number | null {
  const costs: number[] = [];
  for (const building of buildings) {
    const row = D.buildList[building.building_id];
    if (row && workAt(building, row) !== Work.NONE) costs.push(costOf(building, row));
  }
  return costs.length ? Math.min(...costs) : null;
}
