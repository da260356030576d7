import { D, rowsOf } from '../../../core/config/D.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { group, image } from '../../../ui/kit/elements/basic.ts';
import { buildNode, type NodeProps } from '../../../ui/kit/layout.ts';
import { getHousePos } from '../rules/map.ts';
import { buildingsIn, MIDDLE_HOUSE } from '../rules/tables.ts';
import { ground } from './ground.ts';
import { lanternPost } from './house.ts';
import type { MapLayers } from './MapView.ts';

/** Lanterns at the crossings of a street's paths, relative to the street's center. */
const LAMP_OFFSETS = [
  { x: 74, y: 96 },
  { x: -118, y: 4 },
  { x: 266, y: 4 },
  { x: 74, y: -92 },
];
/** Distance from the middle of a street beyond which trees can grow, in cells. */
const STREET_RADIUS = 5.4;

/** The point halfway between the street's lowest and highest house. */
export function streetCenter(street: number): Vec2 {
  const houses = buildingsIn(D.cityList[street]).map(getHousePos);
  const heights = houses.map(({ y }) => y);
  const lowest = houses.find(({ y }) => y === Math.min(...heights));
  const highest = houses.find(({ y }) => y === Math.max(...heights));

  // A street that doesn't exist has no houses.
  if (!lowest || !highest) return { x: 0, y: 0 };

  return { x: (lowest.x + highest.x) / 2, y: (lowest.y + highest.y) / 2 };
}

/** True if no street of the town will ever cover this cell. */
export const isFreeLand = (i: number, j: number): boolean =>
  !rowsOf(D.cityList).some((street) => {
    const middleHouse = D.buildList[buildingsIn(street)[MIDDLE_HOUSE]!]!;
    return Math.abs(i - middleHouse.tmset_i) < STREET_RADIUS && Math.abs(j - middleHouse.tmset_j) < STREET_RADIUS;
  });

/** Adds a street's ground and lanterns to the map's layers, and returns their nodes. */
export function paveStreet(street: number, { ground: groundLayer, houses, lights }: MapLayers): Node[] {
  const center = streetCenter(street);
  const paving = buildNode(ground({ at: [center.x, center.y] }), `${street}`, groundLayer);
  const isMirrored = street % 2 === 0;
  if (isMirrored) paving.scaleX = -1;

  const nodes = [paving];
  for (const offset of LAMP_OFFSETS) {
    const x = center.x + offset.x;
    const y = center.y + offset.y;
    nodes.push(buildNode(lanternPost(x, y, 0.8), 'lamp', houses));
    // The light surrounds the lantern, which hangs next to the top of its post.
    nodes.push(buildNode(glowImage([x + 17, y + 48], [190, 190]), 'lamp', lights));
  }

  return nodes;
}

/** Cloud that is shown in place of a house in a later street. */
export const cloud = (place: NodeProps) =>
  group({ ...place, scale: 0.68 }, { left: image('art://town-cloud-left'), right: image('art://town-cloud-right') });

/** Light of windows and lanterns. */
export const glowImage = (at: readonly [number, number], size: readonly [number, number]) =>
  image('art://light-glow', { at, size, color: '#C8823C', glow: true });
