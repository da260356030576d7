import { named } from '../registry.ts';
import { visual } from '../widgets/visual.ts';
import { type Material, white } from './Material.ts';

export interface MeshLook {
  /** Name of the mesh, as painters know it. */
  mesh: string;
  face: Material | null;
  /** Without one the face goes all around. */
  back: Material | null;
  /** Which cell of a material's sheet it shows. */
  cell: number;
  /** Multiplied with the colours of both materials. */
  color: string;
}

/** All that are shown, for the painter. */
export const shownMeshes = new Set<MeshRenderer>();

/** Whose copy a material is. */
const owners = new WeakMap<Material, MeshRenderer>();

/** A solid thing in space. Its layer is that of its node. */
@named('MeshRenderer')
export class MeshRenderer extends visual<MeshLook>({ mesh: '', face: null, back: null, cell: 0, color: '#ffffff' }) {
  override onEnable(): void {
    shownMeshes.add(this);
  }

  override onDisable(): void {
    shownMeshes.delete(this);
  }

  /** A copy of the material for this mesh alone, made on first use. */
  ownMaterial(slot: 'face' | 'back'): Material {
    const now = this[slot] ?? (slot === 'back' ? this.face : null) ?? white;
    if (this[slot] === now && owners.get(now) === this) return now;
    const copy = now.copy();
    owners.set(copy, this);
    this[slot] = copy;
    return copy;
  }
}
