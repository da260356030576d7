/*
 * Adds a small 3D scene with its own camera below the given node and keeps a tile turning in it,
 * one full turn every 8 seconds.
 */
import { Node } from '../engine/Node.ts';
import { Camera } from '../engine/space/Camera.ts';
import { MeshRenderer } from '../engine/space/MeshRenderer.ts';
import { tween } from '../engine/tween.ts';
import { backMaterial, faceCell, tableFace } from '../table/tileFaces.ts';

/** A mahjong tile that turns behind the interface. */
export function turningTile(root: Node, value = 10): void {
  const space = root.add(new Node('space'));
  space.add(new Node('camera').setPosition(0, 0.25, 2).setRotation(-7, 0, 0)).addComponent(Camera, {
    fov: 20,
    color: '#2E2A66',
  });
  // The holder turns instead of the tile, so that the tile keeps its own upright rotation.
  const holder = space.add(new Node('holder').setRotation(0, -60, 0));
  // Upright, with the face to the front.
  const tile = holder.add(new Node('tile').setRotation(-90, 0, 0));
  tile.addComponent(MeshRenderer, { mesh: 'tile', face: tableFace, back: backMaterial, cell: faceCell(value) });
  tween(holder).by(8, { rotationY: 360 }).forever().start();
}
