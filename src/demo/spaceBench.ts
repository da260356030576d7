import {
  InstancedBufferAttribute,
  InstancedMesh,
  Matrix4,
  PerspectiveCamera,
  Scene,
  Vector3,
  WebGLRenderer,
} from 'three';
import { app } from '../engine/app.ts';
import { Node } from '../engine/Node.ts';
import { Camera } from '../engine/space/Camera.ts';
import { MeshRenderer } from '../engine/space/MeshRenderer.ts';
import type { Screen } from '../engine/view/Screen.ts';
import { meshOf } from '../engine/view/space/meshes.ts';
import { Surfaces } from '../engine/view/space/surfaces.ts';
import { faceCell, jadeBack, tableFace } from '../table/tileFaces.ts';
import { timed } from './flatBench.ts';

const COUNT = 150;
const MOVING = 14;
const SIZE = 0.45;
const FOV = 20;
const EYE = { at: [0, 5.75, -5.95], turn: [-46.18, 180, 0] } as const;

/** Lying tiles in rows; the first of them move to and fro. */
const place = (i: number, turn: number) =>
  [((i % 15) - 7) * 0.14, 0.05, Math.floor(i / 15) * 0.19 - 0.9 + (i < MOVING && turn % 2 ? 0.01 : 0)] as const;
const cell = (i: number) => faceCell(10 + (i % 9));

interface Tiles {
  /** Moves some of them and draws the picture. */
  frame(turn: number): void;
  end(): void;
}

/** Compares a table of tiles in the node tree with the same tiles drawn directly. */
export async function spaceBench(view: Screen): Promise<Record<string, number>> {
  const tree = tilesInTree(view);
  // The painter of space and the faces come with the first camera.
  for (let i = 0; i < 20; i++) {
    tree.frame(i);
    await new Promise((done) => setTimeout(done, 100));
  }
  const ours = timed(view, tree.frame);
  const plain = tilesInThree(view);
  const direct = timed(view, plain.frame);
  plain.end();
  // Once more with a camera, after which the interface knows the state of the context again.
  tree.frame(0);
  tree.end();
  return { '150 tiles to plain drawing': ours / direct };
}

export function tilesInTree(view: Screen): Tiles {
  const space = app.scene.root.add(new Node('tiles'));
  const eye = space.add(new Node('eye').setPosition(...EYE.at).setRotation(...EYE.turn));
  eye.addComponent(Camera, { fov: FOV, near: 1, far: 40 });
  const tiles = Array.from({ length: COUNT }, (_, i) => {
    const node = space.add(new Node().setPosition(...place(i, 0)).setRotation(0, 0, 90));
    node.addComponent(MeshRenderer, { mesh: 'tile-small', face: tableFace, back: jadeBack, cell: cell(i) });
    return node.setScale(SIZE);
  });
  return {
    frame: (turn) => {
      for (let i = 0; i < MOVING; i++) tiles[i]!.setPosition(...place(i, turn));
      view.draw();
    },
    end: () => space.destroy(),
  };
}

/** In the same context, as one would write it for the drawing library alone. */
export function tilesInThree({ canvas, context }: Screen): Tiles {
  const renderer = new WebGLRenderer({ canvas, context, antialias: true });
  renderer.resetState();
  const eye = new PerspectiveCamera(FOV, canvas.width / canvas.height, 1, 40);
  eye.position.set(...EYE.at);
  eye.rotation.set((EYE.turn[0] * Math.PI) / 180, Math.PI, 0, 'YZX');
  const surfaces = new Surfaces(() => {
    throw new Error('no camera draws these');
  });
  const cells = new InstancedBufferAttribute(
    Float32Array.from({ length: COUNT }, (_, i) => cell(i)),
    1,
  );
  const body = meshOf('tile-small').clone().setAttribute('cell', cells);
  const tiles = new InstancedMesh(body, [surfaces.get(tableFace), surfaces.get(jadeBack)], COUNT);
  const lying = new Matrix4().makeRotationZ(Math.PI / 2).scale(new Vector3(SIZE, SIZE, SIZE));
  const put = (i: number, turn: number) => tiles.setMatrixAt(i, lying.setPosition(...place(i, turn)));
  for (let i = 0; i < COUNT; i++) put(i, 0);
  const scene = new Scene().add(tiles);
  return {
    frame: (turn) => {
      for (let i = 0; i < MOVING; i++) put(i, turn);
      tiles.instanceMatrix.needsUpdate = true;
      renderer.render(scene, eye);
    },
    end: () => renderer.resetState(),
  };
}
