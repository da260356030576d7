import { Node } from '../../engine/Node.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { materialOf, registerMaterial } from '../../engine/space/Material.ts';
import { registerSolid } from '../../engine/space/solids.ts';
import { addWinCamera } from '../shows/winCamera.ts';
import { LAYER } from '../tiles/TilePictures.ts';
import { Compass } from './Compass.ts';
import { addSolid } from './deskModels.ts';
import { GameDesk } from './GameDesk.ts';
import { COMPASS_HALF_WIDTH } from './measures.ts';
import { roundSquare } from './outlines.ts';
import { pond } from './pond.ts';
import { ScreenFit } from './ScreenFit.ts';

registerMaterial('plain night', { light: 'night' });
registerMaterial('desk pond', { picture: pond });
registerSolid('compass edge', { outline: roundSquare(COMPASS_HALF_WIDTH - 0.02, 0.1), height: 0.03, bevel: 0.02 });
registerSolid('compass body', { outline: roundSquare(COMPASS_HALF_WIDTH - 0.033, 0.09), height: 0.045, bevel: 0.012 });

/** Half of the desk camera's vertical field of view on a 16:9 screen, in degrees. */
const HALF_VIEW_ANGLE = 10;
/** The pond, which is the background behind the table, was drawn for screens of this height, in pixels. */
const DESIGN_HEIGHT = 720;

/** Builds the scene of a mahjong table: cameras, pond, compass, and the component that shows the desk and the tiles. */
export function buildDeskScene(root: Node): void {
  const desk = root.add(new Node('GameDesk'));
  const cameras = addCameras(desk);
  desk.addComponent(GameDesk, { ...cameras, deskLeftNum: addCompass(desk) });
  addWinCamera(root);
}

export function addCompass(desk: Node): Compass {
  addSolid(desk, 'compass edge', materialOf('plain gold'));
  addSolid(desk, 'compass body', materialOf('plain night'), 0.01);
  return desk.add(new Node('leftNum')).addComponent(Compass);
}

/**
 * Adds the camera for the table, and the one for the player's own hand, whose picture is drawn over it. Cameras with a
 * higher `order` are drawn later.
 */
export function addCameras(desk: Node, order = 0) {
  const deskCameraNode = desk.add(new Node('Desk Camera').setPosition(0, 5.75, -5.95).setRotation(-46.18, 180, 0));
  const deskCamera = deskCameraNode.addComponent(Camera, { mask: LAYER.desk, near: 1, far: 40, order });
  addPond(deskCameraNode);

  const handCameraNode = desk.add(new Node('Hand Camera').setPosition(0, 0.815, -1.9).setRotation(-30, 180, 0));
  const handCamera = handCameraNode.addComponent(Camera, {
    kind: 'orthographic',
    orthoHeight: 0.57,
    below: 0.57,
    mask: LAYER.hand,
    near: 0,
    far: 7,
    order: order + 1,
    clear: 'depth',
  });

  const cameras = { deskCamera, handCamera };
  desk.addComponent(ScreenFit, cameras);
  return cameras;
}

/** Adds the pond, which is the background behind the table and moves with the camera. */
function addPond(deskCamera: Node): void {
  // The height that the camera shows at this distance, on a 16:9 screen.
  const distance = 30;
  const visibleHeight = 2 * distance * Math.tan((HALF_VIEW_ANGLE * Math.PI) / 180);

  // The picture is higher than such a screen, so that it also fills others.
  const height = visibleHeight * (pond.height / DESIGN_HEIGHT);
  const width = (height * pond.width) / pond.height;
  addSolid(deskCamera, 'ground', materialOf('desk pond'))
    .setPosition(0, 0, -distance)
    .setRotation(90, 0, 0)
    .setScale(width, 1, height);
}
