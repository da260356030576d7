import type { Vec2 } from '../math.ts';

/** The outline of a flat shape, as a list of its corners. */
export type Outline = readonly Vec2[];

/** A flat shape that is extruded upwards. The outline's x and y lie on the ground, with y pointing towards -z. */
export interface Solid {
  outline: Outline;
  hole?: Outline;
  height: number;
  /** How far the rounded edges extend beyond the outline and the height. */
  bevel: number;
}

const solids = new Map<string, Solid>();

/** Registers a shape as a mesh. Its pictures are laid on it as seen from above, in the units of its outline. */
export function registerSolid(name: string, solid: Solid): void {
  solids.set(name, solid);
}

export const solidOf = (name: string): Solid | undefined => solids.get(name);
