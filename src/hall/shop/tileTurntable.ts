import { Node } from '../../engine/Node.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { type Light, registerMaterial } from '../../engine/space/Material.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { tileBack } from '../../table/tileBack.ts';
import { element, image } from '../../ui/kit/elements/basic.ts';
import { buildNode, type Element, type NodeProps } from '../../ui/kit/layout.ts';
import { CModelTurntable } from './CModelTurntable.ts';

/** Layer that is rendered only by this tile's camera. */
const TILE_LAYER = 1 << 20;
const faceMaterial = registerMaterial('ivory in the shop', { light: 'ivory' });
const backMaterial = registerMaterial('tile back in the shop', { light: 'jade', picture: tileBack });

export const showBack = (light: Light): void => backMaterial.set({ light });

/** A rotating tile that can be seen from all sides. */
export function tileTurntable(
  place: NodeProps & { size: readonly [number, number] },
): Element<'CModelTurntable' | 'UITransform'> {
  return element<'CModelTurntable'>(place, (node) => {
    const space = node.add(new Node('space'));
    // The camera is in front of the tile and looks slightly down on it.
    const cameraNode = space.add(new Node('camera').setPosition(0, 0.3, 1.7).setRotation(-10, 0, 0));
    const camera = cameraNode.addComponent(Camera, { fov: 16, mask: TILE_LAYER });

    // The tile stands upright in a holder, which turns it.
    const holder = space.add(new Node('holder').setRotation(0, 150, 0));
    const tile = holder.add(new Node('tile').setRotation(-90, 0, 0));
    tile.layer = TILE_LAYER;
    tile.addComponent(MeshRenderer, { mesh: 'tile', face: faceMaterial, back: backMaterial });

    // The turntable rotates the holder, and shows what the camera sees in the sprite.
    const modelSprite = buildNode(image(null, { size: place.size }), 'model', node).component(Sprite);
    node.addComponent(CModelTurntable, { previewNode: holder, camera, modelSprite });
  });
}
