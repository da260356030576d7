import { BufferGeometry, Float32BufferAttribute } from 'three';
import type { Mesh } from './meshes.ts';

/** Depth, width and height: the face looks towards +x, its top towards +z. */
const SIZE = [0.22, 0.3, 0.41] as const;
const EDGE = 0.028;
/** Ivory in front of this plane, jade behind it. */
const JOINT = -0.035;
/** Sides show a plain white point of the face's cell. */
const BLANK = [0.016, 0.988] as const;

/** Both parts of the tile's rounded body, cut by a plain plane. */
export function tileBody(steps: number): Mesh {
  return { face: slice(JOINT, SIZE[0], steps), back: slice(-SIZE[0], JOINT, steps) };
}

function slice(from: number, to: number, steps: number): BufferGeometry {
  const half = SIZE.map((size) => size / 2) as [number, number, number];
  const lines = half.map((h, axis) =>
    gridLine(h, steps, axis === 0 ? [from, to].filter((x) => Math.abs(x) < h - EDGE) : []),
  );
  const positions: number[] = [];
  const normals: number[] = [];
  const uvs: number[] = [];
  const colors: number[] = [];
  const index: number[] = [];
  for (const [axis, u, v] of [
    [0, 1, 2],
    [1, 2, 0],
    [2, 0, 1],
  ] as const) {
    for (const side of [1, -1]) {
      const first = positions.length / 3;
      const [across, along] = [lines[u]!, lines[v]!];
      for (const b of along) {
        for (const a of across) {
          const { point, normal } = rounded(half, axis, side, u, a, v, b);
          positions.push(...point);
          normals.push(...normal);
          uvs.push(...(axis === 0 ? [(side * point[1]!) / SIZE[1] + 0.5, point[2]! / SIZE[2] + 0.5] : BLANK));
          const near = 1 - Math.min(1, Math.abs(point[0]! - JOINT) / 0.02);
          const dark = 1 - 0.28 * near * near;
          colors.push(dark, dark * 0.97, dark * 0.92);
        }
      }
      addFaces(index, positions, first, across.length, along.length, side, from, to);
    }
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
  geometry.setAttribute('normal', new Float32BufferAttribute(normals, 3));
  geometry.setAttribute('uv', new Float32BufferAttribute(uvs, 2));
  geometry.setAttribute('color', new Float32BufferAttribute(colors, 3));
  geometry.setIndex(index);
  return geometry;
}

/** Dense where the edge is round, one step in between; `cuts` are extra lines. */
function gridLine(half: number, steps: number, cuts: number[]): number[] {
  const round = Array.from({ length: steps + 1 }, (_, i) => half - EDGE + EDGE * Math.tan(((i / steps) * Math.PI) / 4));
  return [...round.map((x) => -x), ...cuts, ...round].sort((a, b) => a - b);
}

function rounded(half: readonly number[], axis: number, side: number, u: number, a: number, v: number, b: number) {
  const outside = [0, 0, 0];
  outside[axis] = side * half[axis]!;
  outside[u] = a;
  outside[v] = b;
  const inside = outside.map((x, i) => Math.max(EDGE - half[i]!, Math.min(half[i]! - EDGE, x)));
  const way = outside.map((x, i) => x - inside[i]!);
  const length = Math.hypot(...way);
  const normal = way.map((x) => x / length);
  return { point: inside.map((x, i) => x + normal[i]! * EDGE), normal };
}

function addFaces(
  index: number[],
  positions: number[],
  first: number,
  columns: number,
  rows: number,
  side: number,
  from: number,
  to: number,
): void {
  for (let row = 0; row < rows - 1; row++) {
    for (let column = 0; column < columns - 1; column++) {
      const a = first + row * columns + column;
      const [b, c, d] = [a + 1, a + columns, a + columns + 1];
      const middle = (positions[a * 3]! + positions[b * 3]! + positions[c * 3]! + positions[d * 3]!) / 4;
      if (middle < from || middle > to) continue;
      index.push(...(side > 0 ? [a, b, d, a, d, c] : [a, d, b, a, c, d]));
    }
  }
}
