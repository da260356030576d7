/*
 * Draws one street as a layered scene. `stageView` builds the fixed background and the empty
 * layers and hands them to the component, whose `draw` fills them from the town's data. The
 * `plots` map, keyed by building id, remembers what is drawn: a repeated `draw` only updates
 * buildings that differ, and a change of street empties the map first.
 */
import { D } from '../../../core/config/D.ts';
import type { Building } from '../../../core/wire/hall/town.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { element, fullScreen, group, image } from '../../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { starsHeight } from '../rules/map.ts';
import type { BuildingRow } from '../rules/tables.ts';
import { HousesView, isAlike, type Plot } from '../views/HousesView.ts';
import { house } from '../views/house.ts';
import { stars } from '../views/stars.ts';
import type { ShownTown } from '../views/TownView.ts';
import { island } from './island.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    StageView: StageView;
  }
}

/**
 * Applies to the island's layers together with their shift of 40: a tree at x 180 ends up at 180 *
 * 1.1 + 40 = 238.
 */
const SCENE_SCALE = 1.1;
const LAYER_COUNT = 4;
/**
 * The hills stand on this line and the water hangs from it, 680 high, so it reaches from 176 down
 * to -504.
 */
const HORIZON_Y = 176;

/** Trees between the houses, from back to front. */
const TREES = [
  [-186, 76, 'scene-tree-blossom', 0.62],
  [180, 80, 'scene-tree-green', 0.62],
  [-420, -34, 'scene-bush', 0.6],
  [424, -30, 'scene-tree-blossom', 0.6],
  [120, -132, 'scene-bush', 0.7],
] as const;
const LOTUS = [
  [-520, -120],
  [-470, -250],
  [330, -210],
  [470, -140],
  [90, -290],
] as const;

/** Shows a single street of the town as an island in a lake. */
@registerClass('StageView')
export class StageView extends HousesView {
  land!: Node;
  /** One layer for each `zorder`, starting with 1. */
  houses!: Node;
  badges!: Node;
  private street = 0;

  override async draw({ city_grade, building_info }: ShownTown): Promise<void> {
    // Must come before the buildings, because it destroys all existing plots.
    if (this.street !== city_grade) this.drawIsland(city_grade);
    for (const building of building_info) this.drawBuilding(building);
  }

  /**
   * The badge shares the house's x and sits `starsHeight` above it: with `offset_y` 50 and a
   * height of 80, its y is 130.
   */
  override place({ building_id, building_grade }: Building, part: 'house' | 'badge'): Vec2 {
    const row = D.buildList[building_id]!;
    const house = { x: row.offset_x, y: row.offset_y };
    return part === 'house' ? house : { x: house.x, y: house.y + starsHeight(row, building_grade) };
  }

  /** Removes the previous street and draws the island for this one. */
  private drawIsland(street: number): void {
    this.street = street;

    // Houses and badges lie in layers of their own, so emptying `land` wouldn't remove them.
    for (const { node, badge } of this.plots.values()) {
      node.destroy();
      badge?.destroy();
    }
    // Otherwise `drawBuilding` would find plots whose nodes are destroyed.
    this.plots.clear();

    const { land } = this;
    land.removeChildren();
    buildNode(image(island(street)), 'island', land);
    for (const [x, y, name, scale] of TREES)
      buildNode(image(`art://${name}`, { at: [x, y], anchor: [0.5, 0], scale }), 'tree', land);
  }

  private drawBuilding(building: Building): void {
    const { building_id } = building;
    const row = D.buildList[building_id];
    if (!row) return;

    const existing = this.plots.get(building_id);
    const isUnchanged = !!existing && isAlike(existing.building, building);
    if (isUnchanged) return;

    const plot = existing ?? this.createPlot(building, row);
    // `show` receives only the plot, so the new data has to be in it by then. The next `draw` also
    // compares against it.
    plot.building = building;
    this.plots.set(building_id, plot);
    this.show(plot);
  }

  private createPlot(building: Building, { offset_x, offset_y, scale, zorder }: BuildingRow): Plot {
    const { building_id } = building;
    // `zorder` must be from 1 to `LAYER_COUNT`: 1 gives the first child, at the back, and 4 the
    // last.
    const layer = this.houses.children[zorder - 1]!;
    const node = buildNode(house({ at: [offset_x, offset_y], scale }), `build_${building_id}`, layer);
    const badge = buildNode(stars({}), `${building_id}`, this.badges);
    return { building, node, badge };
  }
}

/** View of a single street that fills the screen. */
export const stageView = () =>
  element<'StageView'>(fullScreen, (node) => {
    buildNode(image('art://scene-sky-day', { at: [0, 120] }), 'sky', node);
    buildNode(image('art://scene-hills-day', { at: [0, HORIZON_Y], anchor: [0.5, 0] }), 'hills', node);
    buildNode(
      image('art://scene-water-day', { at: [0, HORIZON_Y], anchor: [0.5, 1], size: [1600, 680] }),
      'water',
      node,
    );
    for (const [x, y] of LOTUS) buildNode(image('art://scene-lotus', { at: [x, y], scale: 0.7 }), 'lotus', node);

    // Layers for everything on the island, from back to front.
    const scene = buildNode(group({ at: [40, 0], scale: SCENE_SCALE }, {}), 'scene', node);
    const land = buildNode(group({}, {}), 'land', scene);
    const houses = buildNode(
      numberedKids(LAYER_COUNT, () => group({}, {})),
      'houses',
      scene,
    );
    // Built after the houses, so that no house covers another's stars.
    const badges = buildNode(group({}, {}), 'badges', scene);
    const markers = buildNode(group({}, {}), 'markers', scene);

    node.addComponent(StageView, { land, houses, badges, markers });
  });
