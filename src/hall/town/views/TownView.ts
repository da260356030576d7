import type { Building, BuildingChange, TownInfo } from '../../../core/wire/hall/town.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';

/** What of a town is to be seen: its own street and what stands there. */
export type ShownTown = Pick<TownInfo, 'city_grade' | 'building_info'>;

/** A town on the screen, whichever way it is drawn. */
export interface TownView {
  /** Leaves alone what stands as it is to stand. */
  draw(town: ShownTown): Promise<void>;
  /** A building grows or is repaired, which is played and then done, or (not `built`) is damaged. */
  change(change: BuildingChange, built: boolean): Promise<void>;
  /** Where the house or its stars stand, in `markers`. */
  place(building: Building, what: 'house' | 'badge'): Vec2;
  /** The house itself, to put something on it; null when it isn't there. */
  holder(building: number): Node | null;
  /** Above all houses, moved with them: for boxes, crosshairs and coins. */
  readonly markers: Node;
}
