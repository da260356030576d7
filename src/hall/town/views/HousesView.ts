import { D } from '../../../core/config/D.ts';
import type { Building, BuildingChange } from '../../../core/wire/hall/town.ts';
import { Component } from '../../../engine/Component.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { BuildingState } from '../rules/kinds.ts';
import { Effect, playEffect, waitAtMost } from './effects.ts';
import { house, showHouse } from './house.ts';
import { showStars } from './stars.ts';
import type { ShownTown, TownView } from './TownView.ts';

/** A plot of the town with its house, if there is one. `badge` contains the stars; it is null where none are shown. */
export interface Plot {
  building: Building;
  node: Node;
  badge: Node | null;
}

/** Draws the houses of a town and their changes. Each view decides where the houses are placed. */
export abstract class HousesView<P extends Plot = Plot> extends Component implements TownView {
  protected readonly plots = new Map<number, P>();
  private hasStars = true;

  markers!: Node;
  abstract draw(town: ShownTown): Promise<void>;
  abstract place(building: Building, part: 'house' | 'badge'): Vec2;

  async change(change: BuildingChange, { isBuilt }: { isBuilt: boolean }): Promise<void> {
    const plot = this.plots.get(change.building_id);
    if (!plot) return;

    plot.building = {
      building_id: change.building_id,
      building_grade: change.new_building_grade,
      building_state: change.new_building_state,
    };

    const hadHouse = change.old_building_state > BuildingState.EMPTY;
    if (isBuilt) await waitAtMost(4, this.rebuild(plot, hadHouse));

    // Another town may have been drawn in the meantime.
    if (!plot.node.isValid) return;

    // If the animation was too slow, the house may still be small.
    fieldsOf(plot.node, house).body.setScale(1);
    this.show(plot);
  }

  holder(building: number): Node | null {
    return this.plots.get(building)?.node ?? null;
  }

  /** Shows or hides the stars above the houses. */
  showStar(isShown: boolean): void {
    this.hasStars = isShown;
    for (const plot of this.plots.values()) this.showBadge(plot);
  }

  protected show(plot: P): void {
    showHouse(plot.node, plot.building);
    this.showBadge(plot);
  }

  private showBadge({ badge, building }: P): void {
    if (!badge) return;

    const { building_id, building_grade: grade, building_state: state } = building;
    const hasHouse = grade > 0 && state !== BuildingState.DESTROYED;
    badge.active = this.hasStars && hasHouse;

    const { x, y } = this.place(building, 'badge');
    badge.setPosition(x, y);

    const topGrade = D.buildList[building_id]?.buildLmt ?? 0;
    showStars(badge, topGrade, grade);
  }

  /** Animates a change of a house: the old house shrinks away, and the new one appears out of the light. */
  private async rebuild({ node, badge, building }: P, hadHouse: boolean): Promise<void> {
    const { body } = fieldsOf(node, house);
    if (badge) badge.active = false;
    if (hadHouse) await tween(body).to(0.1, { scale: 1.1 }).to(0.5, { scale: 0 }).ended();

    // Drawn in `markers`, because that layer isn't darkened at night.
    const light = playEffect(this.markers, Effect.BUILDING_UPGRADE, { at: [node.x, node.y] }, 'animation1');

    // If there was no old house, the empty plot is still visible. It disappears behind the light, which brightens first.
    await tween(body).delay(0.2).to(0.2, { scale: 0 }).delay(0.4).ended();

    showHouse(node, building);
    await tween(body).to(0.5, { scale: 1.1 }, { ease: 'quadOut' }).to(0.1, { scale: 1 }).ended();
    await light;
  }
}

/** True if a building looks the same in both states. */
export const isAlike = (a: Building, b: Building): boolean =>
  a.building_grade === b.building_grade && a.building_state === b.building_state;
