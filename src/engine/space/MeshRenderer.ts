import { named } from '../registry.ts';
import { visual } from '../widgets/visual.ts';
import { Material, materialOf } from './Material.ts';

export interface MeshLook {
  /** Name of the mesh, as painters know it. */
  mesh: string;
  face: Material | null;
  back: Material | null;
  /** Which cell of the face's picture it shows. */
  cell: number;
  /** Multiplied with the colours of both materials. */
  color: string;
}

/** All that are shown, for the painter. */
export const shownMeshes = new Set<MeshRenderer>();

/** A solid thing in space. Its layer is that of its node. */
@named('MeshRenderer')
export class MeshRenderer extends visual<MeshLook>({ mesh: '', face: null, back: null, cell: 0, color: '#ffffff' }) {
  private readonly own = new Set<'face' | 'back'>();

  override onEnable(): void {
    shownMeshes.add(this);
  }

  override onDisable(): void {
    shownMeshes.delete(this);
  }

  /** By name, shared with all others of it. */
  setMaterial(slot: 'face' | 'back', material: Material | string): void {
    this.own.delete(slot);
    this[slot] = typeof material === 'string' ? materialOf(material) : material;
  }

  /** A copy of the material for this mesh alone, made on first use. */
  ownMaterial(slot: 'face' | 'back'): Material {
    const now = this[slot] ?? new Material('', materialOf('white').copy().look);
    if (this.own.has(slot)) return now;
    this.own.add(slot);
    const copy = now.copy();
    this[slot] = copy;
    return copy;
  }
}
