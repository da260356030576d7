import type { Building, BuildingChange, TownInfo } from '../../../core/wire/hall/town.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';

/** The part of a town that is shown: its current street and the buildings there. */
export type ShownTown = Pick<TownInfo, 'city_grade' | 'building_info'>;

/** A view of a town, either on the map or as a single street. */
export interface TownView {
  /** Draws the town. Parts that haven't changed are left as they are. */
  draw(town: ShownTown): Promise<void>;
  /**
   * Shows a change to a building. If `isBuilt` is true, the building was built, upgraded or repaired, and the promise
   * resolves after the animation. Otherwise it was damaged or destroyed.
   */
  change(change: BuildingChange, options: { isBuilt: boolean }): Promise<void>;
  /** Position of a house or of its stars, in the coordinates of `markers`. */
  place(building: Building, part: 'house' | 'badge'): Vec2;
  /** The node of a house, for adding something to it; null if there is none. */
  holder(building: number): Node | null;
  /** Layer above all houses that moves with them, for boxes, crosshairs and coins. */
  readonly markers: Node;
}
