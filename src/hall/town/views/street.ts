import { D, rowsOf } from '../../../core/config/D.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { group, image } from '../../../ui/kit/elements/basic.ts';
import { buildNode, type NodeProps } from '../../../ui/kit/layout.ts';
import { getHousePos } from '../rules/map.ts';
import { buildingsIn } from '../rules/tables.ts';
import { ground } from './ground.ts';
import { lanternPost } from './house.ts';

/** Lanterns at the crossings of a street's paths. */
const LAMP_OFFSETS = [
  [74, 96],
  [-118, 4],
  [266, 4],
  [74, -92],
] as const;
/** Distance from the middle of a street beyond which the land is free for other things, in cells. */
const STREET_RADIUS = 5.4;

/** The point halfway between the street's lowest and highest house. */
export function streetCenter(street: number): Vec2 {
  const places = buildingsIn(D.cityList[street]).map(getHousePos);
  const heights = places.map(({ y }) => y);
  const [lowestHouse, highestHouse] = [Math.min, Math.max].map((pickHeight) =>
    places.find(({ y }) => y === pickHeight(...heights)),
  );
  return lowestHouse && highestHouse
    ? { x: (lowestHouse.x + highestHouse.x) / 2, y: (lowestHouse.y + highestHouse.y) / 2 }
    : { x: 0, y: 0 };
}

/** True if no street will ever cover this cell. */
export const isFreeLand = (i: number, j: number): boolean =>
  !rowsOf(D.cityList).some((street) => {
    const [, , middle] = buildingsIn(street).map((building) => D.buildList[building]!);
    return Math.abs(i - middle!.tmset_i) < STREET_RADIUS && Math.abs(j - middle!.tmset_j) < STREET_RADIUS;
  });

/** Adds a street's ground and lanterns to the map's layers, and returns their nodes. */
export function paveStreet(street: number, layer: (name: string) => Node): Node[] {
  const { x, y } = streetCenter(street);
  const paving = buildNode(ground({ at: [x, y] }), `${street}`, layer('ground'));
  // Every other street is mirrored.
  if (street % 2 === 0) paving.scaleX = -1;
  const lamps = LAMP_OFFSETS.flatMap(([dx, dy]) => [
    buildNode(lanternPost(x + dx, y + dy, 0.8), 'lamp', layer('houses')),
    buildNode(glowImage([x + dx + 17, y + dy + 48], [190, 190]), 'lamp', layer('lights')),
  ]);
  return [paving, ...lamps];
}

/** Cloud that covers the houses of later streets. */
export const cloud = (place: NodeProps) =>
  group({ ...place, scale: 0.68 }, { left: image('art://town-cloud-left'), right: image('art://town-cloud-right') });

/** Light of windows and lanterns. */
export const glowImage = (at: readonly [number, number], size: readonly [number, number]) =>
  image('art://light-glow', { at, size, color: '#C8823C', glow: true });
