import { Color, Matrix4, Scene, Camera as ThreeCamera, WebGLRenderer } from 'three';
import type { Picture } from '../../Picture.ts';
import { type Camera, shownCameras } from '../../space/Camera.ts';
import { type MeshRenderer, shownMeshes } from '../../space/MeshRenderer.ts';
import type { SpacePainter as Painter } from '../Screen.ts';
import { Batch, WHITE } from './Batch.ts';
import { PictureTarget } from './PictureTarget.ts';

/** The interface's own texture of a picture, in its pixels. */
export type PictureTextures = (picture: Picture) => { texture: WebGLTexture; width: number; height: number };

interface View {
  scene: Scene;
  eye: ThreeCamera;
  batches: Map<string, Batch>;
}

/** Draws what the cameras see, each in its turn, below the interface and into the same context. */
export class SpacePainter implements Painter {
  private readonly renderer: WebGLRenderer;
  private readonly views = new WeakMap<Camera, View>();
  private readonly targets = new WeakMap<Camera, PictureTarget>();
  private readonly ids = new WeakMap<object, number>();
  private lastId = 0;

  constructor(
    canvas: HTMLCanvasElement,
    private readonly context: WebGL2RenderingContext,
    private readonly pictures: PictureTextures,
  ) {
    this.renderer = new WebGLRenderer({ canvas, context, antialias: true });
    this.renderer.autoClear = false;
  }

  draw(width: number, height: number): void {
    const cameras = [...shownCameras].sort((a, b) => a.look.order - b.look.order);
    const targets = new Map(cameras.map((camera) => [camera, this.targetOf(camera)]));
    this.renderer.resetState();
    for (const [camera, target] of targets) target?.draw(() => this.drawCamera(camera));
    this.renderer.setViewport(0, 0, width, height);
    for (const [camera, target] of targets) if (!target) this.drawCamera(camera);
    this.renderer.resetState();
  }

  private targetOf(camera: Camera): PictureTarget | null {
    const { target: picture } = camera.look;
    if (!picture) return null;
    const { texture, width, height } = this.pictures(picture);
    const known = this.targets.get(camera);
    if (known?.texture === texture) return known;
    known?.dispose();
    const target = new PictureTarget(this.renderer, this.context, texture, width, height);
    this.targets.set(camera, target);
    return target;
  }

  private drawCamera(camera: Camera): void {
    const view = this.viewOf(camera);
    this.gather(camera, view);
    const { eye } = view;
    eye.matrixWorld.fromArray(camera.node.worldMatrix);
    eye.matrixWorldInverse.copy(eye.matrixWorld).invert();
    eye.projectionMatrix.fromArray(camera.projection);
    eye.projectionMatrixInverse.copy(new Matrix4().copy(eye.projectionMatrix).invert());
    const wipe = camera.look.clear === 'color';
    // A picture shows what lies behind it where nothing was drawn.
    if (wipe) this.renderer.setClearColor(new Color(camera.look.color), camera.look.target ? 0 : 1);
    this.renderer.clear(wipe, true, true);
    this.renderer.render(view.scene, eye);
  }

  /** Sorts the solids it sees into batches. */
  private gather(camera: Camera, { batches, scene }: View): void {
    for (const batch of batches.values()) batch.begin();
    for (const solid of shownMeshes) {
      if (!camera.sees(solid.node)) continue;
      const key = this.keyOf(solid);
      let batch = batches.get(key);
      if (!batch) {
        batch = new Batch(solid.look.mesh, solid.look.face ?? WHITE, solid.look.back ?? solid.look.face ?? WHITE);
        batches.set(key, batch);
        scene.add(batch.group);
      }
      batch.add(solid);
    }
    for (const batch of batches.values()) batch.end();
  }

  private keyOf({ look }: MeshRenderer): string {
    return `${look.mesh} ${this.idOf(look.face ?? WHITE)} ${this.idOf(look.back ?? WHITE)}`;
  }

  private idOf(material: object): number {
    const id = this.ids.get(material) ?? ++this.lastId;
    this.ids.set(material, id);
    return id;
  }

  private viewOf(camera: Camera): View {
    let view = this.views.get(camera);
    if (!view) {
      const eye = new ThreeCamera();
      eye.matrixAutoUpdate = eye.matrixWorldAutoUpdate = false;
      view = { scene: new Scene(), eye, batches: new Map() };
      this.views.set(camera, view);
    }
    return view;
  }
}
