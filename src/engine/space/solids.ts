import type { Vec2 } from '../math.ts';

/** The edge of a flat shape, from corner to corner. */
export type Outline = readonly Vec2[];

/** A shape that is given height: x and y of its outline lie on the ground, y towards -z, and it grows upwards. */
export interface Solid {
  outline: Outline;
  hole?: Outline;
  height: number;
  /** How far its edges are rounded, outwards and upwards. */
  bevel: number;
}

const solids = new Map<string, Solid>();

/** Makes a shape known as a mesh. Its pictures lie on it as seen from above, in the measure of its outline. */
export function registerSolid(name: string, solid: Solid): void {
  solids.set(name, solid);
}

export const solidOf = (name: string): Solid | undefined => solids.get(name);
