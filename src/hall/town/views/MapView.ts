import { D } from '../../../core/config/D.ts';
import type { Building } from '../../../core/wire/hall/town.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { element, fullScreen, group, image } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';
import { getHousePos, getHouseUIPos } from '../rules/map.ts';
import { completeStreet } from '../rules/streets.ts';
import { daylightTint, isDark } from './daylight.ts';
import { GRASS } from './ground.ts';
import { HousesView, isAlike, type Plot } from './HousesView.ts';
import { house } from './house.ts';
import { panMap } from './panning.ts';
import { stars } from './stars.ts';
import { cloud, glowImage, isFreeLand, paveStreet, streetCenter } from './street.ts';
import type { ShownTown } from './TownView.ts';
import { plantWoods } from './woods.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    MapView: MapView;
  }
}

/**
 * How a street is drawn: as houses if it is an earlier street or the current one, or as clouds if it is a later one.
 */
type StreetKind = 'past' | 'now' | 'later';

interface MapPlot extends Plot {
  kind: StreetKind;
  /** The light from the house's windows at night. */
  light: Node | null;
}

/** How often the map checks whether it has become night, in seconds. */
const DAYLIGHT_INTERVAL = 60;
/**
 * Layers that turn dark at night. They are tinted, because a shade over the whole screen would take far longer to draw.
 */
const DIMMED_LAYERS = ['ground', 'woods', 'houses', 'clouds'] as const;
/** All layers that move when the player drags the map, from back to front. */
const LAYERS = [...DIMMED_LAYERS, 'lights', 'badges', 'markers'] as const;
export type MapLayers = Record<(typeof LAYERS)[number], Node>;
/** How far the grass extends beyond the screen's edges, because the screen shakes when something is hit. */
const SHAKE_MARGIN = 12;
/** Light of a house's windows: its height above the middle of the ground, and its size. */
const WINDOW_LIGHT = { y: 44, size: [310, 250] } as const;

/** All streets of a town on one map, seen from above at an angle. */
@registerClass('MapView')
export class MapView extends HousesView<MapPlot> {
  /** True if the player can't move the map. */
  forbidMove = false;
  grass!: Node;
  /** Contains the layers. */
  world!: Node;
  layers!: MapLayers;
  private readonly streetNodes = new Map<number, Node[]>();
  private isPastShown = true;

  override onLoad(): void {
    listenTouch(this.node, { watch: true, move: (touch) => this.drag(touch) });
  }

  override onEnable(): void {
    this.updateDaylight();
    this.schedule(() => this.updateDaylight(), DAYLIGHT_INTERVAL);
  }

  private updateDaylight(): void {
    const tint = daylightTint();
    this.layers.lights.active = isDark();
    this.grass.tint = tint;
    for (const name of DIMMED_LAYERS) this.layers[name].tint = tint;
  }

  override onDisable(): void {
    this.unscheduleAll();
  }

  // ---- drawing the streets

  override async draw({ city_grade, building_info }: ShownTown): Promise<void> {
    for (let street = 1; D.cityList[street]; street++) {
      // The server only sends the buildings of the current street. Earlier streets are always complete.
      const kind = streetKind(street, city_grade);
      const buildings = kind === 'now' ? building_info : completeStreet(street);
      for (const building of buildings) this.drawBuilding(kind, building);
      this.updatePaving(street, kind !== 'later');
    }

    // The woods never change, so they are only drawn once.
    const { woods } = this.layers;
    if (!woods.children.length) plantWoods(woods, isFreeLand);

    this.sortHouses();
    this.toCityCenter(city_grade, 0, 0);
  }

  /** Sorts the houses so that those in front cover those behind them. */
  private sortHouses(): void {
    const layer = this.layers.houses;
    const fromBackToFront = [...layer.children].sort((a, b) => b.y - a.y);
    for (const node of fromBackToFront) layer.add(node);
  }

  override place({ building_id, building_grade }: Building, part: 'house' | 'badge'): Vec2 {
    return part === 'house' ? getHousePos(building_id) : getHouseUIPos(building_id, building_grade);
  }

  /** Shows or hides the houses of earlier streets. */
  showLastHouse(isVisible: boolean): void {
    this.isPastShown = isVisible;
    for (const plot of this.plots.values()) {
      if (plot.kind !== 'past') continue;
      plot.node.active = isVisible;
      this.showLight(plot);
    }
  }

  /** Draws a building as a house or as a cloud, unless it already looks like that. */
  private drawBuilding(kind: StreetKind, building: Building): void {
    const previous = this.plots.get(building.building_id);
    // Clouds look the same for all buildings.
    const isUnchanged = previous?.kind === kind && (kind === 'later' || isAlike(previous.building, building));
    if (isUnchanged) return;

    previous?.node.destroy();
    previous?.badge?.destroy();
    previous?.light?.destroy();

    if (kind === 'later') {
      this.plots.set(building.building_id, this.createCloud(building));
      return;
    }

    const plot = this.createHouse(kind, building);
    this.plots.set(building.building_id, plot);
    this.show(plot);
  }

  private createCloud(building: Building): MapPlot {
    const { x, y } = getHousePos(building.building_id);
    const node = buildNode(cloud({ at: [x, y] }), `${building.building_id}`, this.layers.clouds);
    return { kind: 'later', building, node, badge: null, light: null };
  }

  /** Creates a house with the light of its windows. Only houses of the current street have a badge with their stars. */
  private createHouse(kind: 'past' | 'now', building: Building): MapPlot {
    const name = `${building.building_id}`;
    const { x, y } = getHousePos(building.building_id);
    const node = buildNode(house({ at: [x, y] }), name, this.layers.houses);
    node.active = kind === 'now' || this.isPastShown;

    const badge = kind === 'now' ? buildNode(stars({}), name, this.layers.badges) : null;
    const light = buildNode(glowImage([x, y + WINDOW_LIGHT.y], WINDOW_LIGHT.size), name, this.layers.lights);

    return { kind, building, node, badge, light };
  }

  protected override show(plot: MapPlot): void {
    super.show(plot);
    this.showLight(plot);
  }

  /** Lights the windows of a house while it is visible. Empty plots and clouds have none. */
  private showLight({ node, light, building }: MapPlot): void {
    if (light) light.active = node.active && building.building_grade > 0;
  }

  /** Adds the ground and the lanterns of a street if they are missing, or removes them if `isPaved` is false. */
  private updatePaving(street: number, isPaved: boolean): void {
    const existing = this.streetNodes.get(street);
    if (isPaved && !existing) {
      const nodes = paveStreet(street, this.layers);
      this.streetNodes.set(street, nodes);
    }

    if (!isPaved && existing) {
      this.streetNodes.delete(street);
      for (const node of existing) node.destroy();
    }
  }

  // ---- moving the map

  /** Centers the map on a street, offset by `dx` and `dy`. */
  toCityCenter(street: number, dx: number, dy: number, animate = false): void {
    const { world } = this;
    stopTweens(world);

    // The map moves in the opposite direction, so that the street gets to the middle of the screen.
    const center = streetCenter(street);
    const target = { x: dx - center.x, y: dy - center.y };
    const isFar = Math.abs(world.x - target.x) > 0.1 || Math.abs(world.y - target.y) > 0.1;
    if (animate && isFar) tween(world).to(0.2, target, { ease: 'sineInOut' }).start();
    else world.setPosition(target.x, target.y);
  }

  private drag(touch: Touch): void {
    if (this.forbidMove) return;
    const houses = [...this.plots.keys()].map(getHousePos);
    panMap(this.node, this.world, touch, houses);
  }
}

/** How a street is shown while the town has reached `currentStreet`. */
function streetKind(street: number, currentStreet: number): StreetKind {
  if (street === currentStreet) return 'now';
  return street < currentStreet ? 'past' : 'later';
}

/** Map of a town that fills the screen. */
export const mapView = () =>
  element<'MapView'>(fullScreen, (node) => {
    const size = [1280 + 2 * SHAKE_MARGIN, 720 + 2 * SHAKE_MARGIN] as const;
    const edge = { left: -SHAKE_MARGIN, right: -SHAKE_MARGIN, top: -SHAKE_MARGIN, bottom: -SHAKE_MARGIN };
    const grass = buildNode(image(solidColor(GRASS), { size, edge }), 'grass', node);
    const world = buildNode(group({}, {}), 'world', node);
    const layers = {} as MapLayers;
    for (const name of LAYERS) layers[name] = buildNode(group({}, {}), name, world);

    node.addComponent(MapView, { grass, world, layers, markers: layers.markers });
  });
