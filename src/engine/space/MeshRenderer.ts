import { registerClass } from '../registry.ts';
import { visual } from '../widgets/visual.ts';
import { type Material, white } from './Material.ts';

export interface MeshLook {
  /** The name of the shape to draw, such as one registered with `registerSolid`. */
  mesh: string;
  face: Material | null;
  /** The material of the back. If null, `face` covers all sides. */
  back: Material | null;
  /** Which cell is shown if the material's picture is a sheet of cells. */
  cell: number;
  /** Multiplied with the colors of `face` and `back`. */
  color: string;
}

/** All meshes that are shown, for the renderer. */
export const shownMeshes = new Set<MeshRenderer>();

/** For each material that was copied for a single mesh, the mesh that it belongs to. */
const owners = new WeakMap<Material, MeshRenderer>();

/** A visible 3D object. Its layer is the layer of its node. */
@registerClass('MeshRenderer')
export class MeshRenderer extends visual<MeshLook>({ mesh: '', face: null, back: null, cell: 0, color: '#ffffff' }) {
  override onEnable(): void {
    shownMeshes.add(this);
  }

  override onDisable(): void {
    shownMeshes.delete(this);
  }

  /** Returns a copy of the material that only this mesh uses. The copy is made on the first call. */
  ownMaterial(slot: 'face' | 'back'): Material {
    const current = this[slot];
    if (current && owners.get(current) === this) return current;

    // Without a material for the back, the back looks like the face.
    const original = current ?? this.face ?? white;
    const copy = original.copy();
    owners.set(copy, this);
    this[slot] = copy;
    return copy;
  }
}
