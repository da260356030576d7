import { Matrix4, Mesh, Scene, Camera as ThreeCamera, WebGLRenderer } from 'three';
import { sleep } from '../core/timers/sleep.ts';
import { app } from '../engine/app.ts';
import { type Camera, shownCameras } from '../engine/space/Camera.ts';
import { white } from '../engine/space/Material.ts';
import { shownMeshes } from '../engine/space/MeshRenderer.ts';
import type { Screen } from '../engine/view/Screen.ts';
import { meshOf } from '../engine/view/space/meshes.ts';
import { placeEye } from '../engine/view/space/SpacePainter.ts';
import { Surfaces } from '../engine/view/space/surfaces.ts';
import { GameDesk } from '../table/desk/GameDesk.ts';
import { createExampleBoard, showBoard } from '../table/exampleTable.ts';
import { type Cost, costRatio, measureFrame } from './timed.ts';

/**
 * The 3D painter is only loaded when the first camera appears, and draws its textures after that. This waits for both.
 */
const waitForPainter = () => sleep(1500);
/** The number of tiles that move at the same time while the tiles are dealt. */
const MOVING = 16;

/**
 * Compares the time for a frame that shows a full mahjong table with the time for drawing the same 3D objects one by
 * one.
 */
export async function spaceBench(view: Screen): Promise<Record<string, number>> {
  const board = createExampleBoard();
  await showBoard(board);
  view.draw();
  await waitForPainter();

  const desk = app.scene.root.componentBelow(GameDesk)!;
  const hands = board.seats.flatMap(({ hand }) => hand);
  const tiles = hands.slice(0, MOVING).map((tile) => desk.tiles.nodeOf(tile)!);
  const atRest = measureFrame(view, () => view.draw());
  const moving = measureFrame(view, (turn) => {
    // Move the tiles back and forth.
    const step = turn % 2 ? 0.01 : -0.01;
    for (const tile of tiles) tile.x += step;
    view.draw();
  });
  const plain = await measurePlain(view);

  desk.node.destroy();
  view.draw();

  return {
    ...costRatio('table at rest to plain drawing', atRest, plain),
    ...costRatio('table with moving tiles to plain drawing', moving, plain),
  };
}

/**
 * Measures the time for drawing the 3D objects of the mahjong table one by one, with the same materials and cameras as
 * the game.
 */
async function measurePlain(view: Screen): Promise<Cost> {
  const { width, height } = view.canvas;
  const renderer = new WebGLRenderer({ canvas: view.canvas, context: view.context, antialias: true });

  renderer.setViewport(0, 0, width, height);
  renderer.autoClear = false;

  const surfaces = new Surfaces(() => {
    throw new Error('no camera draws into these');
  });

  const cameras = [...shownCameras].sort((a, b) => a.look.order - b.look.order);
  const views = cameras.map((camera) => ({ eye: threeCameraOf(camera), scene: sceneOf(camera, surfaces) }));
  await waitForPainter();

  return measureFrame(view, () => {
    renderer.clear();
    for (const { eye, scene } of views) {
      renderer.clearDepth();
      renderer.render(scene, eye);
    }
  });
}

function threeCameraOf(camera: Camera): ThreeCamera {
  const eye = new ThreeCamera();
  // `placeEye` sets the matrices itself.
  eye.matrixAutoUpdate = false;
  eye.matrixWorldAutoUpdate = false;
  placeEye(eye, camera);
  return eye;
}

/** Creates a scene with a separate object for everything that the camera sees. */
function sceneOf(camera: Camera, surfaces: Surfaces): Scene {
  const scene = new Scene();
  for (const { node, look } of shownMeshes) {
    if (!camera.sees(node)) continue;

    const face = look.face ?? white;
    const back = look.back ?? face;
    const solid = new Mesh(meshOf(look.mesh), [surfaces.get(face), surfaces.get(back)]);
    solid.applyMatrix4(new Matrix4().fromArray(node.worldMatrix));
    solid.renderOrder = face.look.order;
    scene.add(solid);
  }

  return scene;
}
