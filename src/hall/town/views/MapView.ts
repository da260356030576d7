import { globalData } from '../../../core/state/GlobalData.ts';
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
import { isNight } from '../../widgets/HallBgComp.ts';
import { getHousePos, getHouseUIPos } from '../rules/map.ts';
import { completeStreet } from '../rules/streets.ts';
import { MaxGrade } from '../rules/tables.ts';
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

/** A house in an earlier street or in the current one, or a cloud over a later one. */
type StreetKind = 'past' | 'now' | 'later';

interface MapPlot extends Plot {
  kind: StreetKind;
  /** The light from its windows at night. */
  light: Node | null;
}

const CHECK_INTERVAL = 60;
/**
 * Layers that turn dark at night. They are tinted, because a shade over the whole screen would take far longer to draw.
 */
const DIMMED_LAYERS = ['ground', 'woods', 'houses', 'clouds'];
const [DAY, NIGHT] = ['#ffffff', '#8780C2'];
const SHAKE_MARGIN = 12;

/** All streets of a town on one map, seen from above at an angle. */
@registerClass('MapView')
export class MapView extends HousesView<MapPlot> {
  /** True if the player can't move the map. */
  forbidMove = false;
  private readonly streetNodes = new Map<number, Node[]>();
  private isPastShown = true;

  override onLoad(): void {
    listenTouch(this.node, { watch: true, move: (touch) => this.drag(touch) });
  }

  override onEnable(): void {
    const updateDaylight = () => {
      const isDark = isNight(globalData.getNowTimeHours());
      this.layer('lights').active = isDark;
      for (const node of [this.node.child('grass')!, ...DIMMED_LAYERS.map((name) => this.layer(name))])
        node.tint = isDark ? NIGHT : DAY;
    };
    updateDaylight();
    this.schedule(updateDaylight, CHECK_INTERVAL);
  }

  override onDisable(): void {
    this.unscheduleAll();
  }

  override get markers(): Node {
    return this.layer('markers');
  }

  // ---- contents

  override async draw({ city_grade, building_info }: ShownTown): Promise<void> {
    for (let street = 1; street <= MaxGrade; street++) {
      const kind = street < city_grade ? 'past' : street > city_grade ? 'later' : 'now';
      const buildings = kind === 'now' ? building_info : completeStreet(street);
      for (const building of buildings) this.drawBuilding(kind, building);
      this.updatePaving(street, kind !== 'later');
    }
    if (!this.layer('woods').children.length) plantWoods(this.layer('woods'), isFreeLand);
    // Sort the houses so that those in front cover those behind them.
    const layer = this.layer('houses');
    for (const node of [...layer.children].sort((a, b) => b.y - a.y)) layer.add(node);
    this.toCityCenter(city_grade, 0, 0);
  }

  override place({ building_id, building_grade }: Building, part: 'house' | 'badge'): Vec2 {
    return part === 'house' ? getHousePos(building_id) : getHouseUIPos(building_id, building_grade);
  }

  /** Shows or hides the houses of earlier streets. */
  showLastHouse(isVisible: boolean): void {
    this.isPastShown = isVisible;
    for (const { kind, node, light } of this.plots.values())
      if (kind === 'past') node.active = light!.active = isVisible;
  }

  private drawBuilding(kind: StreetKind, building: Building): void {
    const previous = this.plots.get(building.building_id);
    const isSame = previous?.kind === kind && (kind === 'later' || isAlike(previous.building, building));
    if (isSame) return;
    previous?.node.destroy();
    previous?.badge?.destroy();
    previous?.light?.destroy();
    const { x, y } = getHousePos(building.building_id);
    const place = { at: [x, y] } as const;
    const isHidden = kind === 'later';
    const node = buildNode(
      isHidden ? cloud(place) : house(place),
      `${building.building_id}`,
      this.layer(isHidden ? 'clouds' : 'houses'),
    );
    const badge = kind === 'now' ? buildNode(stars({}), `${building.building_id}`, this.layer('badges')) : null;
    node.active = kind !== 'past' || this.isPastShown;
    const light = isHidden
      ? null
      : buildNode(glowImage([x, y + 44], [310, 250]), `${building.building_id}`, this.layer('lights'));
    const plot = { kind, building, node, badge, light };
    this.plots.set(building.building_id, plot);
    if (!isHidden) this.show(plot);
  }

  protected override show(plot: MapPlot): void {
    super.show(plot);
    if (plot.light) plot.light.active = plot.node.active && plot.building.building_grade > 0;
  }

  private updatePaving(street: number, isPaved: boolean): void {
    const existing = this.streetNodes.get(street);
    if (isPaved === !!existing) return;
    if (isPaved)
      this.streetNodes.set(
        street,
        paveStreet(street, (name) => this.layer(name)),
      );
    else this.streetNodes.delete(street);
    for (const node of existing ?? []) node.destroy();
  }

  // ---- position

  /** Centres the map on a street, offset by `dx` and `dy`. */
  toCityCenter(street: number, dx: number, dy: number, animate = false): void {
    const { x, y } = streetCenter(street);
    const world = this.world;
    stopTweens(world);
    const target = { x: dx - x, y: dy - y };
    const isFar = Math.abs(world.x - target.x) > 0.1 || Math.abs(world.y - target.y) > 0.1;
    if (animate && isFar) tween(world).to(0.2, target, { ease: 'sineInOut' }).start();
    else world.setPosition(target.x, target.y);
  }

  private drag(touch: Touch): void {
    if (!this.forbidMove) panMap(this.node, this.world, touch, [...this.plots.keys()].map(getHousePos));
  }

  private get world(): Node {
    return this.node.child('world')!;
  }

  private layer(name: string): Node {
    return this.world.child(name)!;
  }
}

/** Map of a town that fills the screen. */
export const mapView = () =>
  element<'MapView'>(fullScreen, (node) => {
    // Extends beyond the screen's edges, because the screen shakes when something is hit.
    const edge = { left: -SHAKE_MARGIN, right: -SHAKE_MARGIN, top: -SHAKE_MARGIN, bottom: -SHAKE_MARGIN };
    buildNode(
      image(solidColor(GRASS), { size: [1280 + 2 * SHAKE_MARGIN, 720 + 2 * SHAKE_MARGIN], edge }),
      'grass',
      node,
    );
    const layers = [...DIMMED_LAYERS, 'lights', 'badges', 'markers'];
    buildNode(group({}, Object.fromEntries(layers.map((name) => [name, group({}, {})]))), 'world', node);
    node.addComponent(MapView);
  });
