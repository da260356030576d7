// Without this, the drawing library needs `eval`, which a strict content security policy and mini-games forbid.
import 'pixi.js/unsafe-eval';
import { Container, WebGLRenderer } from 'pixi.js';
import { app, type Screenshot } from '../app.ts';
import { preloadRequested } from '../assets/preloading.ts';
import { changes } from '../changes.ts';
import { clock } from '../clock.ts';
import { followInput, followPageSize, type PageSize } from '../dom/page.ts';
import { log } from '../log.ts';
import { onlineOrTimeout, RETRY_DELAY } from '../onlineOrTimeout.ts';
import type { Picture } from '../Picture.ts';
import { shownCameras } from '../space/Camera.ts';
import { Material } from '../space/Material.ts';
import { topOccluder } from '../widgets/Occluder.ts';
import { paintNow, paintOf } from './canvas.ts';
import { FlatPainter, KEEP_DURATION } from './flat/FlatPainter.ts';
import './flat/batches.ts';
import './flat/LabelView.ts';
import './flat/MaskView.ts';
import './flat/SpriteView.ts';
import { textures } from './flat/textures.ts';
import { runWaitingSteps } from './steps.ts';

/**
 * Draws 3D scenes into the same WebGL context as the interface: below it, or into pictures that it shows. Its code
 * loads only when it is needed.
 */
export interface SpacePainter {
  draw(width: number, height: number): void;
  /** Whether an object with this material can be drawn without delay. */
  isReady(material: Material): boolean;
  /** Paints the pictures of a material and compiles its shader, in several steps, before an object with it is drawn. */
  prepare(material: Material): Promise<void>;
  /** Called while no camera is shown. Releases what the last 3D scenes needed. */
  rest(): void;
}

/** Highest density of painted pictures, in pixels per design unit. More is hardly visible and takes a lot of memory. */
const MAX_DENSITY = 2;

/**
 * After IDLE_AFTER milliseconds without input, the interface is drawn only about 30 times per second, unless a 3D scene
 * is shown. IDLE_FRAME_INTERVAL is the minimum time between two such frames, in milliseconds.
 */
const IDLE_AFTER = 5000;
const IDLE_FRAME_INTERVAL = 25;

/** Maximum device pixel ratio at which the canvas is drawn, even if the screen has a higher one. */
const MAX_PIXEL_RATIO = 3;

/** The page's canvas. It follows the size of the page and is drawn again whenever something has changed. */
export class Screen {
  readonly renderer = new WebGLRenderer();
  readonly flat = new FlatPainter();
  private space: SpacePainter | null = null;
  private spaceLoad: Promise<void> | null = null;
  private readonly root = new Container();
  private drawnVersion = -1;
  private drawnAt = 0;
  private lastInputAt = 0;

  constructor(readonly canvas: HTMLCanvasElement) {
    this.root.addChild(this.flat.stage);
  }

  /** Starts to draw on the canvas. Rejects if the browser doesn't support WebGL 2. */
  async open(): Promise<void> {
    const context = this.canvas.getContext('webgl2', { alpha: false, antialias: true, depth: true, stencil: true });
    if (!context) throw new Error('no WebGL 2');

    await this.renderer.init({
      canvas: this.canvas,
      context,
      // With another size, the canvas would lose the picture that it may already show.
      width: this.canvas.width,
      height: this.canvas.height,
      antialias: true,
      clearBeforeRender: false,
      backgroundColor: '#12071f',
      skipExtensionImports: true,
    });

    textures.maxTextureSize = this.context.getParameter(this.context.MAX_TEXTURE_SIZE);

    this.showScene();
    followPageSize(this.canvas, (size) => this.fitToPage(size));
    app.sceneChanged.on(() => this.showScene());
    preloadRequested.on((asset, loads) => {
      if (asset instanceof Material && !this.isReady(asset)) loads.push(this.prepare(asset));
    });
    app.frameEnd.on(() => {
      if (!this.canSkipFrame()) this.draw();
    });

    // Fewer frames are drawn while the player does nothing.
    followInput(() => {
      this.lastInputAt = performance.now();
    });

    clock.every(10_000, () => this.tidy(clock.now()));
    this.canvas.addEventListener('webglcontextrestored', () => this.resetContext());
  }

  get context(): WebGL2RenderingContext {
    return this.renderer.gl as WebGL2RenderingContext;
  }

  /**
   * Draws everything again, and sets the whole state of the context before that. Called after the browser has restored a
   * lost context, which is empty, and after the 3D library has changed the state.
   */
  private resetContext(): void {
    this.renderer.resetState();
    changes.version++;
  }

  private showScene(): void {
    this.flat.setRoots([app.scene.canvas, app.persistent]);
  }

  /** Adjusts everything to the size of the page and to the pixels of the device. */
  private fitToPage({ width, height, pixelRatio, notch, corner }: PageSize): void {
    app.resize(width || app.design.width, height || app.design.height, notch, corner);

    // Device pixels per screen pixel.
    const ratio = Math.min(pixelRatio || 1, MAX_PIXEL_RATIO);
    const { width: oldWidth, height: oldHeight } = this.canvas;
    this.renderer.resize(app.screen.width * ratio, app.screen.height * ratio);

    const oldDensity = textures.density;
    textures.setDensity(Math.min(app.scale * ratio, MAX_DENSITY));
    const hasNewDensity = textures.density !== oldDensity;
    if (hasNewDensity) {
      for (const root of [app.scene.canvas, app.persistent]) this.flat.refresh(root);
    }

    // The origin of the interface is in the middle of the screen.
    this.root.position.set((app.screen.width * ratio) / 2, (app.screen.height * ratio) / 2);
    this.root.scale.set(app.scale * ratio);
    changes.version++;

    // A canvas loses its picture with its old size. The next frame may be skipped, and the screen would turn black.
    const isEmpty = this.canvas.width !== oldWidth || this.canvas.height !== oldHeight;
    if (isEmpty) this.draw();
  }

  /** Releases the memory of views and textures that haven't been shown for a while. */
  tidy(now: number): void {
    this.flat.tidy(now);
    textures.tidy(now, KEEP_DURATION);
  }

  /**
   * Whether this frame can be skipped. While the player does nothing and no 3D scene is shown, half the frame rate is
   * enough.
   */
  private canSkipFrame(): boolean {
    const now = performance.now();
    const isIdle = !shownCameras.size && now - this.lastInputAt > IDLE_AFTER;
    return isIdle && now - this.drawnAt < IDLE_FRAME_INTERVAL;
  }

  /** Draws a new frame if anything has changed. */
  draw(): void {
    this.prepareNext();
    if (shownCameras.size) void this.loadSpace();
    if (changes.version === this.drawnVersion) return;

    this.flat.sync();
    this.drawnVersion = changes.version;
    this.drawnAt = performance.now();

    const { children } = app.scene.canvas;
    // The index of the node that covers everything before it, or -1.
    const firstVisible = topOccluder(children);
    this.flat.skipCovered(children, firstVisible);

    const hasDrawnSpace = this.drawSpace(firstVisible >= 0);
    // The interface is drawn over the 3D scene, which must not be cleared.
    this.renderer.render({ container: this.root, clear: !hasDrawnSpace });
  }

  /** Prepares some of what will be drawn in later frames. */
  private prepareNext(): void {
    // A lost context is restored later, and the graphics card takes nothing until then.
    if (this.context.isContextLost()) return;

    // Usually it is the loading screen that covers a table.
    const isTableCovered = shownCameras.size > 0 && topOccluder(app.scene.canvas.children) >= 0;
    const hasRunSteps = runWaitingSteps(isTableCovered);
    // The steps may have used the 3D library, which changes the state of the shared context.
    if (hasRunSteps) this.renderer.resetState();
  }

  /** Draws what the cameras of 3D scenes see. Returns false if nothing had to be drawn. */
  private drawSpace(isCovered: boolean): boolean {
    const { space } = this;
    if (!space) return false;

    if (!shownCameras.size) {
      space.rest();
      return false;
    }

    // Under an interface that covers the screen, only cameras that draw into a picture are needed, because the interface
    // may show that picture.
    const isNeeded = !isCovered || [...shownCameras].some(({ look }) => look.target);
    if (!isNeeded) return false;

    space.draw(this.canvas.width, this.canvas.height);
    this.renderer.resetState();
    return true;
  }

  /**
   * Loads the code that draws 3D scenes. It is large, so it loads only when a scene has a camera or is about to get
   * one.
   */
  private loadSpace(): Promise<void> {
    this.spaceLoad ??= importSpacePainter().then(async ({ SpacePainter }) => {
      // Phones may take the context away while the game is in the background. The 3D library can't start without it.
      if (this.context.isContextLost()) await this.contextRestored();
      this.space = new SpacePainter(this.canvas, this.context, (picture) => this.textureOf(picture));

      // The 3D library changes the state of the shared context, now and whenever a lost context is restored. The state
      // has to be reset here, because the next frame may contain only the interface.
      this.resetContext();
      this.canvas.addEventListener('webglcontextrestored', () => this.resetContext());
    });

    return this.spaceLoad;
  }

  /** Resolves when the browser has restored the lost context. */
  private contextRestored(): Promise<unknown> {
    return new Promise((done) => {
      this.canvas.addEventListener('webglcontextrestored', done, { once: true });
    });
  }

  /** Whether an object with this material can be drawn without delay. */
  private isReady(material: Material): boolean {
    const { picture } = material.look;
    const hasLoaded = !picture || !!paintNow(picture);
    return hasLoaded && !!this.space?.isReady(material);
  }

  /**
   * Loads and prepares what an object with this material needs. Without this, the first frame with the object would take
   * long.
   */
  private async prepare(material: Material): Promise<void> {
    const { picture } = material.look;
    try {
      await Promise.all([this.loadSpace(), picture && paintOf(picture)]);
      await this.space!.prepare(material);
    } catch (error) {
      log.error('material', material.name, 'could not be prepared', error);
    }
  }

  /** Returns the texture of a picture in the interface, for a camera that draws into it, or an object that shows it. */
  private textureOf(picture: Picture): { texture: WebGLTexture; width: number; height: number } {
    const shown = textures.get(picture);
    const { texture } = this.renderer.texture.getGlSource(shown.source);
    return { texture, width: shown.source.pixelWidth, height: shown.source.pixelHeight };
  }

  /** Takes a screenshot. */
  read(): Screenshot {
    // Browsers discard what a canvas contains once they have shown it, so it has to be drawn again.
    this.drawnVersion = -1;
    this.draw();

    const { width, height } = this.canvas;
    const pixels = new Uint8Array(4 * width * height);
    this.context.readPixels(0, 0, width, height, this.context.RGBA, this.context.UNSIGNED_BYTE, pixels);
    return { width, height, pixels };
  }

  /** Draws only this container, to measure how long that takes. */
  drawOnly(container: Container): void {
    container.position.copyFrom(this.root.position);
    container.scale.copyFrom(this.root.scale);
    this.renderer.render({ container, clear: true });
    this.drawnVersion = -1;
  }

  /** Waits until the graphics card has finished, so that a frame can be timed. */
  finish(): void {
    this.context.readPixels(0, 0, 1, 1, this.context.RGBA, this.context.UNSIGNED_BYTE, new Uint8Array(4));
  }
}

/**
 * Loads the code that draws 3D scenes and retries until it succeeds. Otherwise, a short loss of connection would leave
 * all 3D tables empty until the page is reloaded.
 */
async function importSpacePainter(retryDelay = RETRY_DELAY): Promise<typeof import('./space/SpacePainter.ts')> {
  try {
    return await import('./space/SpacePainter.ts');
  } catch (error) {
    log.warn('3D code could not be loaded', error);
    await onlineOrTimeout(retryDelay);
    return importSpacePainter(2 * retryDelay);
  }
}
