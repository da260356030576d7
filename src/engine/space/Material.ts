import { changes } from '../changes.ts';
import { log } from '../log.ts';
import type { Vec2 } from '../math.ts';
import type { Picture } from '../Picture.ts';

/**
 * The lighting of a material. It is painted, because 3D scenes have no light sources. `hand` is for ivory tiles that
 * stand upright and face the camera.
 */
export type Light = 'ivory' | 'hand' | 'jade' | 'porcelain' | 'cinnabar' | 'lacquer' | 'gold' | 'night';

export interface MaterialLook {
  /** The painted lighting. If null, the material's colors are shown without any lighting. */
  light: Light | null;
  /** The picture on the surface, which may be one that a camera draws into. */
  picture: Picture | null;
  /** Multiplied with the colors of the picture, as "#rrggbb". */
  color: string;
  /** 0 to 1; below 1, whatever is behind the surface shows through. */
  alpha: number;
  /** How many times the picture repeats along each side (a negative number mirrors it), and where it begins. */
  tiling: Vec2;
  offset: Vec2;
  /** The number of columns and rows if the picture is a sheet of cells; each mesh shows one cell. */
  cells: readonly [columns: number, rows: number];
  /**
   * True for a picture that lies on another surface, such as a glow on the table. The surface shows through its
   * transparent parts, and the picture never hides objects that are drawn later.
   */
  flat: boolean;
  /** Materials with a higher order are drawn later, and those above 0 after everything solid. */
  order: number;
  /** Draws only the inner sides, which gives an outline around whatever is inside. */
  inside: boolean;
}

const DEFAULT_LOOK: MaterialLook = {
  light: null,
  picture: null,
  color: '#ffffff',
  alpha: 1,
  tiling: { x: 1, y: 1 },
  offset: { x: 0, y: 0 },
  cells: [1, 1],
  flat: false,
  order: 0,
  inside: false,
};

/** The surface of a mesh. Changing a material changes all meshes that use it; `copy` returns an independent one. */
export class Material {
  /** Increases with every change, so that the renderer notices it. */
  version = 0;

  constructor(
    readonly name: string,
    readonly look: Readonly<MaterialLook>,
  ) {}

  set(look: Partial<MaterialLook>): void {
    Object.assign(this.look, look);
    this.version++;
    changes.version++;
  }

  copy(): Material {
    return new Material(this.name, { ...this.look });
  }
}

const materials = new Map<string, Material>();

export function registerMaterial(name: string, look: Partial<MaterialLook>): Material {
  const material = new Material(name, { ...DEFAULT_LOOK, ...look });
  materials.set(name, material);
  return material;
}

/** The material of meshes that have none of their own. */
export const white = registerMaterial('white', {});

/** Returns the shared material of that name. For an unknown name, returns a plain white one and logs a warning. */
export function materialOf(name: string): Material {
  const registered = materials.get(name);
  if (registered) return registered;
  log.warn('no material is called', name);
  return registerMaterial(name, {});
}
