import { Mesh, PerspectiveCamera, Scene, WebGLRenderer } from 'three';
import { sleep } from '../core/timers/sleep.ts';
import { app } from '../engine/app.ts';
import { changes } from '../engine/changes.ts';
import { Node } from '../engine/Node.ts';
import { Camera } from '../engine/space/Camera.ts';
import { MeshRenderer } from '../engine/space/MeshRenderer.ts';
import type { Screen } from '../engine/view/Screen.ts';
import { meshOf } from '../engine/view/space/meshes.ts';
import { Surfaces } from '../engine/view/space/surfaces.ts';
import { backMaterial, FACE_VALUES, faceCell, tableFace } from '../table/tileFaces.ts';
import { timed } from './flatBench.ts';

const COUNT = 150;
const MESH = 'tile-small';
const EYE = { fov: 30, distance: 9 };

/** The painter of space comes with its first camera, and paints its pictures then. */
const painted = () => sleep(1500);

const place = (i: number) => [((i % 15) - 7) * 0.4, (Math.floor(i / 15) - 4.5) * 0.45] as const;

/** What a frame with the tiles of a table costs, compared to the same tiles drawn directly. */
export async function spaceBench(view: Screen): Promise<Record<string, number>> {
  const table = app.scene.root.add(new Node('bench'));
  table.add(new Node('eye').setPosition(0, 0, EYE.distance)).addComponent(Camera, { fov: EYE.fov });
  for (let i = 0; i < COUNT; i++) {
    const cell = faceCell(FACE_VALUES[i % FACE_VALUES.length]!);
    table
      .add(new Node().setPosition(...place(i)))
      .addComponent(MeshRenderer, { mesh: MESH, face: tableFace, back: backMaterial, cell });
  }
  view.draw();
  await painted();
  const own = timed(view, () => {
    changes.version++;
    view.draw();
  });
  table.destroy();
  view.draw();
  return { '150 tiles to plain drawing': own / (await plainly(view)) };
}

/** The same bodies in the same materials, one by one. */
async function plainly(view: Screen): Promise<number> {
  const renderer = new WebGLRenderer({ canvas: view.canvas, context: view.context, antialias: true });
  renderer.setViewport(0, 0, view.canvas.width, view.canvas.height);
  const scene = new Scene();
  const camera = new PerspectiveCamera(EYE.fov, view.canvas.width / view.canvas.height);
  camera.position.z = EYE.distance;
  const surfaces = new Surfaces(() => {
    throw new Error('no camera draws into these');
  });
  const materials = [surfaces.get(tableFace), surfaces.get(backMaterial)];
  for (let i = 0; i < COUNT; i++) {
    const tile = new Mesh(meshOf(MESH), materials);
    tile.position.set(...place(i), 0);
    scene.add(tile);
  }
  await painted();
  return timed(view, () => renderer.render(scene, camera));
}
