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

const NO_SHADE = [1, 1, 1] as const;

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

  // The tile is divided along the x axis, so each part only has the grid positions on its own side of the joint.
  const [xLine, yLine, zLine] = SIZE.map((size) => gridLine(size / 2, steps)) as [number[], number[], number[]];
  const ivoryLine = [JOINT_X, ...xLine.filter((x) => x > JOINT_X)];
  const jadeLine = [...xLine.filter((x) => x <= JOINT_X), JOINT_X];

  // The parts touch each other at the joint, so the ivory needs no back and the jade no front. An outline, which has an
  // outset, isn't shaded.
  addPart(corners, index, { lines: [ivoryLine, yLine, zLine], openSide: -1, isShaded: !outset, outset });
  const jadeStart = index.length;
  addPart(corners, index, { lines: [jadeLine, yLine, zLine], openSide: 1, isShaded: false, outset });

  const geometry = new BufferGeometry();
  geometry.addGroup(0, jadeStart, FACE_GROUP);
  geometry.addGroup(jadeStart, index.length - jadeStart, BACK_GROUP);
  for (const [name, values] of Object.entries(corners)) {
    geometry.setAttribute(name, new Float32BufferAttribute(values, name === 'uv' ? 2 : 3));
  }

  return geometry.setIndex(index);
}

/** The ivory or the jade part of a tile. */
interface PartShape {
  /** The grid positions along each axis. */
  lines: [x: number[], y: number[], z: number[]];
  /** The side without a surface: 1 is the front, and -1 the back. */
  openSide: 1 | -1;
  isShaded: boolean;
  outset: number;
}

/** Adds the surfaces of a part on all sides but the open one. */
function addPart(corners: Corners, index: number[], part: PartShape): void {
  for (const axis of [0, 1, 2] as const) {
    for (const side of [1, -1]) {
      const isOpenSide = axis === 0 && side === part.openSide;
      if (!isOpenSide) addSide(corners, index, part, axis, side);
    }
  }
}

/** Returns the grid positions along one axis: close together at the rounded edges, with a single step in between. */
function gridLine(half: number, steps: number): number[] {
  const flatHalf = half - EDGE_RADIUS;
  const roundedPart = Array.from({ length: steps + 1 }, (_, i) => {
    // Positions at equal angles, from 0 to 45 degrees, are spread evenly over the rounded edge.
    const angle = ((i / steps) * Math.PI) / 4;
    return flatHalf + EDGE_RADIUS * Math.tan(angle);
  });

  const otherEnd = roundedPart.map((x) => -x).reverse();
  return [...otherEnd, ...roundedPart];
}

/**
 * Adds the surface on one side of a part, as a grid of corners. If `side` is 1, the surface faces the positive direction
 * of `axis`, and if it is -1, the negative one.
 */
function addSide(corners: Corners, index: number[], part: PartShape, axis: Axis, side: number): void {
  // The surface extends along the other two axes, which have the columns and the rows of the grid.
  const columnAxis = (axis + 1) % 3;
  const rowAxis = (axis + 2) % 3;
  const columns = part.lines[columnAxis]!;
  const rows = part.lines[rowAxis]!;
  const firstCorner = corners.position.length / 3;

  for (const row of rows) {
    for (const column of columns) {
      const outside = [0, 0, 0];
      outside[axis] = (side * SIZE[axis]) / 2;
      outside[columnAxis] = column;
      outside[rowAxis] = row;
      const [x, y, z] = addCorner(corners, outside, part.outset);

      // Only the face and the back of the tile show their whole picture.
      const isLargeSide = axis === 0;
      corners.uv.push(...(isLargeSide ? [(side * y) / SIZE[1] + 0.5, z / SIZE[2] + 0.5] : BLANK_UV));
      corners.color.push(...(part.isShaded ? shadeAt(x) : NO_SHADE));
    }
  }

  addTriangles(index, firstCorner, columns.length, rows.length, side);
}

/** Returns how much of the red, green and blue light is left at this position on the x axis, from 0 to 1. */
function shadeAt(x: number): number[] {
  // 1 at the joint, 0 beyond the reach of the shade.
  const closeness = Math.max(0, 1 - Math.abs(x - JOINT_X) / JOINT_SHADE.reach) ** 2;
  return JOINT_SHADE.color.map((dark) => 1 - dark * closeness);
}

/** Adds two triangles for each cell between the corners of a grid, which were added row by row from `firstCorner` on. */
function addTriangles(index: number[], firstCorner: number, columns: number, rows: number, side: number): void {
  for (let row = 0; row < rows - 1; row++) {
    for (let column = 0; column < columns - 1; column++) {
      // The four corners of the cell: a and b in this row, c and d in the next one.
      const a = firstCorner + row * columns + column;
      const b = a + 1;
      const c = a + columns;
      const d = c + 1;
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
  // The nearest point of a smaller box inside the tile. The rounded surface has the same distance from it everywhere.
  const inside = outside.map((x, i) => {
    const flatHalf = SIZE[i]! / 2 - EDGE_RADIUS;
    return Math.max(-flatHalf, Math.min(flatHalf, x));
  });

  // The direction from there, as a vector of length 1. The surface faces the same way.
  const difference = outside.map((x, i) => x - inside[i]!);
  const length = Math.hypot(...difference);
  const direction = difference.map((x) => x / length);

  const point = inside.map((x, i) => x + direction[i]! * (EDGE_RADIUS + outset)) as [number, number, number];
  position.push(...point);
  normal.push(...direction);

  return point;
}
