import { BufferGeometry, Float32BufferAttribute } from 'three';

/** Depth, width and height of a tile. Its face looks towards +x, with the top towards +z. */
const SIZE = [0.22, 0.3, 0.41] as const;
const EDGE_RADIUS = 0.028;
/** Where the ivory front of a tile meets its jade back, on the x axis. */
const JOINT_X = -0.035;
/**
 * Darkens the ivory near the jade. `reach` is how far the shade extends from there, and `color` how much red, green and
 * blue are reduced where it is darkest.
 */
const JOINT_SHADE = { reach: 0.02, color: [0.28, 0.3, 0.34] } as const;
/**
 * Texture coordinates of a plain white point in the picture of the tile's face. The narrow sides of the tile show only
 * this point, so that they stay plain.
 */
const BLANK_UV = [0.016, 0.988] as const;

/** Groups of a mesh: the first one gets the face material, the second one the back material. */
const [FACE_GROUP, BACK_GROUP] = [0, 1];

type Axis = 0 | 1 | 2;
interface Corners {
  position: number[];
  normal: number[];
  uv: number[];
  color: number[];
}

/**
 * Builds the mesh of a tile: a box with rounded edges, with an ivory front and a jade back. More `steps` make the edges
 * smoother, and `outset` enlarges the box by that much on all sides.
 */
export function tileBody(steps: number, outset = 0): BufferGeometry {
  const corners: Corners = { position: [], normal: [], uv: [], color: [] };
  const index: number[] = [];
  const geometry = new BufferGeometry();
  for (const part of ['ivory', 'jade'] as const) {
    const isIvory = part === 'ivory';
    const firstIndex = index.length;
    const lines = SIZE.map((size) => gridLine(size / 2, steps));
    const linesOfPart = lines[0]!.filter((x) => (isIvory ? x > JOINT_X : x <= JOINT_X));
    lines[0] = [JOINT_X, ...linesOfPart].sort((a, b) => a - b);
    for (const axis of [0, 1, 2] as const) {
      for (const side of [1, -1]) {
        // The ivory and the jade part touch each other, so the ivory needs no back and the jade no front.
        const isOpenSide = axis === 0 && side === (isIvory ? -1 : 1);
        const isShaded = isIvory && !outset;
        if (!isOpenSide) addSide(corners, index, { lines, axis, side, isShaded, outset });
      }
    }
    geometry.addGroup(firstIndex, index.length - firstIndex, isIvory ? FACE_GROUP : BACK_GROUP);
  }

  for (const [name, values] of Object.entries(corners)) {
    geometry.setAttribute(name, new Float32BufferAttribute(values, name === 'uv' ? 2 : 3));
  }

  return geometry.setIndex(index);
}

interface SideShape {
  /** The grid positions along each axis. */
  lines: number[][];
  axis: Axis;
  side: number;
  isShaded: boolean;
  outset: number;
}

/** Returns the grid positions along one axis: close together at the rounded edges, with a single step in between. */
function gridLine(half: number, steps: number): number[] {
  const roundedPart = Array.from(
    { length: steps + 1 },
    (_, i) => half - EDGE_RADIUS + EDGE_RADIUS * Math.tan(((i / steps) * Math.PI) / 4),
  );
  return [...roundedPart.map((x) => -x).reverse(), ...roundedPart];
}

/**
 * Adds one side of the ivory or the jade part: a grid of corners, and two triangles for each cell of the grid. If
 * `side` is 1, the surface faces the positive direction of `axis`, and if it is -1, the negative one.
 */
function addSide(corners: Corners, index: number[], { lines, axis, side, isShaded, outset }: SideShape): void {
  const [u, v] = [(axis + 1) % 3, (axis + 2) % 3];
  const [across, along] = [lines[u]!, lines[v]!];
  const firstIndex = corners.position.length / 3;

  for (const b of along) {
    for (const a of across) {
      const outside = [0, 0, 0];
      outside[axis] = (side * SIZE[axis]) / 2;
      outside[u] = a;
      outside[v] = b;
      const [x, y, z] = addCorner(corners, outside, outset);
      corners.uv.push(...(axis === 0 ? [(side * y) / SIZE[1] + 0.5, z / SIZE[2] + 0.5] : BLANK_UV));
      const closeness = isShaded ? Math.max(0, 1 - Math.abs(x - JOINT_X) / JOINT_SHADE.reach) ** 2 : 0;
      corners.color.push(...JOINT_SHADE.color.map((dark) => 1 - dark * closeness));
    }
  }

  for (let row = 0; row < along.length - 1; row++) {
    for (let column = 0; column < across.length - 1; column++) {
      const a = firstIndex + row * across.length + column;
      const [b, c, d] = [a + 1, a + across.length, a + across.length + 1];
      // The order of the corners tells the graphics card which side of a triangle is the outer one.
      index.push(...(side > 0 ? [a, b, d, a, d, c] : [a, d, b, a, c, d]));
    }
  }
}

/**
 * Adds a corner to the mesh. `outside` is its position on a box with sharp edges, which is moved onto the rounded box.
 * Returns the new position.
 */
function addCorner({ position, normal }: Corners, outside: number[], outset: number): [number, number, number] {
  const inside = outside.map((x, i) => {
    const flatHalf = SIZE[i]! / 2 - EDGE_RADIUS;
    return Math.max(-flatHalf, Math.min(flatHalf, x));
  });

  const direction = outside.map((x, i) => x - inside[i]!);
  const length = Math.hypot(...direction);
  const unit = direction.map((x) => x / length);
  const point = inside.map((x, i) => x + unit[i]! * (EDGE_RADIUS + outset)) as [number, number, number];

  position.push(...point);
  normal.push(...unit);

  return point;
}
