import { changes } from '../changes.ts';
import { log } from '../log.ts';
import type { Vec2 } from '../math.ts';
import type { Picture } from '../Picture.ts';

/** Painted lights; there are no others in space. `hand` is ivory that stands upright before the eye. */
export type Light = 'ivory' | 'hand' | 'jade' | 'porcelain' | 'cinnabar' | 'lacquer' | 'gold' | 'night';

export interface MaterialLook {
  /** Null shows its colours as they are. */
  light: Light | null;
  /** May be one that a camera draws. */
  picture: Picture | null;
  /** Multiplied with the picture: "#rrggbb". */
  color: string;
  /** 0 to 1; below 1 what lies behind shines through. */
  alpha: number;
  /** How often the picture fits along each side (below 0 it is mirrored), and where it begins. */
  tiling: Vec2;
  offset: Vec2;
  /** The picture is a sheet of that many columns and rows; each mesh says which cell it shows. */
  cells: readonly [columns: number, rows: number];
  /** Lies on something: shows what its picture leaves clear, and hides nothing behind it. */
  flat: boolean;
  /** The higher are drawn later; those above 0 after all that is solid. */
  order: number;
  /** Only the inner sides show: an outline around what stands inside. */
  inside: boolean;
}

const PLAIN: MaterialLook = {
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

/** The surface of a mesh. All meshes with the same material change together; `copy` gives one of its own. */
export class Material {
  /** Counts its changes, for painters. */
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
  const material = new Material(name, { ...PLAIN, ...look });
  materials.set(name, material);
  return material;
}

/** What a mesh without a material shows. */
export const white = registerMaterial('white', {});

/** The shared material of that name; an unknown one is plain white and told in the log. */
export function materialOf(name: string): Material {
  const known = materials.get(name);
  if (known) return known;
  log.warn('no material is called', name);
  return registerMaterial(name, {});
}
