import { Component } from '../../engine/Component.ts';
import { registerClass } from '../../engine/registry.ts';
import type { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';

/**
 * Copies the picture of a flat sprite to a mesh, for example the lettering on a table's cloth. Unused so far; for
 * tables with lettering that changes.
 */
@registerClass('DeskTextComp')
export class DeskTextComp extends Component {
  deskzi_2d: Sprite | null = null;
  meshRenderer: MeshRenderer | null = null;

  override update(): void {
    const { deskzi_2d: sprite, meshRenderer: mesh } = this;
    if (!sprite || !mesh || mesh.face?.look.picture === sprite.picture) return;
    mesh.ownMaterial('face').set({ picture: sprite.picture });
  }
}
