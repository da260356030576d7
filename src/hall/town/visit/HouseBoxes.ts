/*
 * Supplies the raid with its boxes on the map: `Markers` places them over the buildings, and a tap
 * hands over the box alone, since the building plays no part in the request.
 */
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { image } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { waitAtMost } from '../views/effects.ts';
import type { VisitedTown } from './Mode.ts';
import { aboveBadge, Markers } from './markers.ts';
import type { Boxes } from './RaidMode.ts';
import { raidBox } from './raidBox.ts';

const FALL_HEIGHT = 100;

/** Boxes for a raid on the map, one above each building. Bombs fall on them from the sky. */
export class HouseBoxes implements Boxes {
  private readonly markers: Markers;

  constructor(
    private readonly visit: VisitedTown,
    onTap: (box: Node) => void,
  ) {
    this.markers = new Markers(visit.view.markers, raidBox, (_building, box) => onTap(box));
  }

  get nodes(): readonly Node[] {
    return this.markers.nodes;
  }

  show(): Promise<void> {
    const { view, townDataInfo } = this.visit;
    return this.markers.show(townDataInfo.building_info, aboveBadge(view));
  }

  hide(): void {
    this.markers.hide();
  }

  async throwBombAt(box: Node): Promise<void> {
    const bomb = buildNode(image('art://item-bomb', { at: [0, FALL_HEIGHT], size: [72, 72] }), 'bomb', box);
    // The bomb is a child of the box, so it falls from y 100 to 0, the box's own origin, 0.4
    // seconds after the throw.
    await waitAtMost(1, tween(bomb).delay(0.2).by(0.2, { y: -FALL_HEIGHT }, { ease: 'quadIn' }).ended());
    bomb.destroy();
  }

  /**
   * Ignores the box: the second bomb sends 2 wherever it falls. On resuming, results 1 and 2
   * therefore match the first two boxes.
   */
  requestIndexOf(_box: Node, bombNumber: number): number {
    return bombNumber;
  }
}
