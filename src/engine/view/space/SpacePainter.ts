import { Color, Matrix4, Scene, Camera as ThreeCamera, type WebGLProgram, WebGLRenderer } from 'three';
import { type Camera, shownCameras } from '../../space/Camera.ts';
import type { Material } from '../../space/Material.ts';
import { type MeshRenderer, shownMeshes } from '../../space/MeshRenderer.ts';
import type { SpacePainter as Painter } from '../Screen.ts';
import { runSoon } from '../steps.ts';
import { Batch, createInstances } from './Batch.ts';
import { ballOf } from './lights.ts';
import { meshOf } from './meshes.ts';
import { PictureTarget } from './PictureTarget.ts';
import { type PictureTextures, type Surface, Surfaces, texturesOf } from './surfaces.ts';

interface View {
  scene: Scene;
  eye: ThreeCamera;
  batches: Batch[];
  target: PictureTarget | null;
}

/**
 * How far an orthographic camera is moved back, in world units. The library lights each point by its direction to the
 * camera. From far away this direction is nearly the same everywhere, so the light is even.
 */
const STEP_BACK = 20;

/** Draws what the cameras see, one after another, below the interface and into the same WebGL context. */
export class SpacePainter implements Painter {
  private readonly renderer: WebGLRenderer;
  private readonly surfaces: Surfaces;
  private readonly views = new Map<Camera, View>();
  /** An object for which shaders are compiled. They depend on its attributes, which all objects have. */
  private readonly sample = createInstances('ground', 1);

  constructor(
    canvas: HTMLCanvasElement,
    private readonly context: WebGL2RenderingContext,
    private readonly pictures: PictureTextures,
  ) {
    // The interface may have left this setting on, but the 3D library creates textures that don't allow it.
    context.pixelStorei(context.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
    this.renderer = new WebGLRenderer({ canvas, context, antialias: true });
    this.renderer.autoClear = false;
    this.surfaces = new Surfaces(pictures);
  }

  /** Draws what all cameras see. `width` and `height` are the size of the canvas in pixels. */
  draw(width: number, height: number): void {
    for (const [camera, view] of this.views) {
      if (!shownCameras.has(camera)) this.release(camera, view);
    }

    const camerasInOrder = [...shownCameras].sort((a, b) => a.look.order - b.look.order);
    const cameraViews = camerasInOrder.map((camera) => ({ camera, view: this.viewOf(camera) }));

    this.renderer.resetState();
    // Cameras that draw into pictures come first, because the scenes on the screen may show these pictures.
    for (const { camera, view } of cameraViews) view.target?.draw(() => this.drawView(camera, view));

    this.renderer.setViewport(0, 0, width, height);
    this.renderer.setClearColor(0, 1);
    this.renderer.clear();
    for (const { camera, view } of cameraViews) {
      if (!view.target) this.drawView(camera, view);
    }

    this.renderer.resetState();
  }

  isReady(material: Material): boolean {
    return this.surfaces.has(material);
  }

  async prepare(material: Material): Promise<void> {
    const { light } = material.look;
    if (light) void runSoon(() => ballOf(light));
    for (const { look } of shownMeshes) {
      if (look.face === material) void runSoon(() => meshOf(look.mesh));
    }

    const surface = await runSoon(() => this.surfaces.get(material));
    // The graphics card compiles the shader while the pictures are copied.
    await Promise.all([runSoon(() => this.compileShader(surface)), runSoon(() => this.upload(surface))]);
    await runSoon(() => this.finishShader(surface));
  }

  /** Copies the pictures of a surface to the graphics card. */
  private upload(surface: Surface): void {
    this.renderer.resetState();
    for (const texture of texturesOf(surface)) this.renderer.initTexture(texture);
    this.renderer.resetState();
  }

  /** Compiles the shader of a surface. Only waits for the graphics card if the browser reports when it has finished. */
  private async compileShader(surface: Surface): Promise<void> {
    const { renderer, sample } = this;
    const [scene, eye] = [new Scene(), new ThreeCamera()];
    sample.material = [surface];

    const isEndReported = renderer.extensions.has('KHR_parallel_shader_compile');
    if (isEndReported) await renderer.compileAsync(sample, eye, scene);
    else renderer.compile(sample, eye, scene);
  }

  /** Reads the properties of the compiled shader. The browser stops until it is ready. */
  private finishShader(surface: Surface): void {
    const { currentProgram } = this.renderer.properties.get(surface) as { currentProgram?: WebGLProgram };
    currentProgram?.getUniforms();
  }

  /** Called while no camera is shown. Releases what the last scenes needed. */
  rest(): void {
    // The player may have left before anything was drawn with the prepared materials.
    if (!this.views.size && this.surfaces.isEmpty) return;
    for (const [camera, view] of this.views) this.release(camera, view);
    this.surfaces.clear();
  }

  /**
   * Returns the view of a camera, and creates it if there is none. If the camera now draws into another picture than
   * before, so does the view.
   */
  private viewOf(camera: Camera): View {
    const view = this.views.get(camera) ?? createView();
    this.views.set(camera, view);

    const { target: picture } = camera.look;
    const targetTexture = picture ? this.pictures(picture) : null;
    const isUnchanged = view.target?.texture === targetTexture?.texture;
    if (isUnchanged) return view;

    view.target?.dispose();
    view.target = null;
    if (targetTexture) {
      const { texture, width, height } = targetTexture;
      view.target = new PictureTarget(this.renderer, this.context, texture, width, height);
    }

    return view;
  }

  /** Releases what was needed to draw for a camera. */
  private release(camera: Camera, { batches, target }: View): void {
    for (const batch of batches) batch.dispose();
    target?.dispose();
    this.views.delete(camera);
  }

  /** Draws what a camera sees, on the screen or into the current target. */
  private drawView(camera: Camera, view: View): void {
    this.updateBatches(camera, view);
    placeEye(view.eye, camera);

    const { clear, color, target } = camera.look;
    const clearsColor = clear === 'color';

    // The background of a camera's picture is transparent, but on the screen it is opaque.
    if (clearsColor) this.renderer.setClearColor(new Color(color), target ? 0 : 1);
    this.renderer.clear(clearsColor, true, true);
    this.renderer.render(view.scene, view.eye);
  }

  /** Sorts the objects that the camera sees into batches, and removes batches that have become empty. */
  private updateBatches(camera: Camera, view: View): void {
    for (const batch of view.batches) batch.solids.length = 0;
    for (const solid of shownMeshes) {
      if (camera.sees(solid.node)) batchOf(solid, view).solids.push(solid);
    }

    for (const batch of view.batches) {
      if (batch.solids.length) batch.update(this.surfaces);
      else batch.dispose();
    }

    view.batches = view.batches.filter((batch) => batch.solids.length > 0);
  }
}

function createView(): View {
  const eye = new ThreeCamera();
  // `placeEye` sets the matrices.
  eye.matrixAutoUpdate = false;
  eye.matrixWorldAutoUpdate = false;
  return { scene: new Scene(), eye, batches: [], target: null };
}

/** Returns the batch that an object belongs to, and creates it if there is none. */
function batchOf({ look }: MeshRenderer, { scene, batches }: View): Batch {
  const matchingBatch = batches.find((batch) => batch.canTake(look));
  if (matchingBatch) return matchingBatch;
  const batch = new Batch(scene, { ...look });
  batches.push(batch);
  return batch;
}

/** Copies the position and the projection of our camera to the 3D library's camera. */
export function placeEye(eye: ThreeCamera, camera: Camera): void {
  eye.matrixWorld.fromArray(camera.node.worldMatrix);
  eye.projectionMatrix.fromArray(camera.projection);

  // Moves the camera back for an even light. The projection is moved by the same distance, so the picture stays the same.
  if (camera.look.kind === 'orthographic') {
    const stepBack = new Matrix4().makeTranslation(0, 0, STEP_BACK);
    eye.matrixWorld.multiply(stepBack);
    eye.projectionMatrix.multiply(stepBack);
  }

  eye.matrixWorldInverse.copy(eye.matrixWorld).invert();
  eye.projectionMatrixInverse.copy(eye.projectionMatrix).invert();
}
