import { Container, WebGLRenderer } from 'pixi.js';
import { app, type Ends } from '../app.ts';
import { expected } from '../assets/expected.ts';
import { changes } from '../changes.ts';
import { clock } from '../clock.ts';
import { followNotch } from '../dom/notch.ts';
import type { Picture } from '../Picture.ts';
import { shownCameras } from '../space/Camera.ts';
import { Material } from '../space/Material.ts';
import { curtainAmong } from '../widgets/Curtain.ts';
import { paintNow, paintOf } from './canvas.ts';
import { FlatPainter, KEPT } from './flat/FlatPainter.ts';
import './flat/LabelView.ts';
import './flat/MaskView.ts';
import './flat/SpriteView.ts';
import { textures } from './flat/textures.ts';

/** Draws what lies in space, below the interface and into the same context. Comes only with the first table. */
export interface SpacePainter {
  draw(width: number, height: number): void;
  /** There is nothing to draw: gives back what the last pictures needed. */
  rest(): void;
}

/** Of pictures, in pixels to a design unit: more can hardly be seen and takes much memory. */
const DENSEST = 2;

/** Milliseconds without a touch after which the interface is drawn at half the rate, and between two such pictures. */
const CALM = 5000;
const HALF_RATE = 25;

/** The canvas of the page: sizes, and a new picture whenever something has changed. */
export class Screen {
  readonly flat = new FlatPainter();
  private space: SpacePainter | null = null;
  private spaceLoad: Promise<void> | null = null;
  private readonly root = new Container();
  private readonly renderer = new WebGLRenderer();
  private drawn = -1;
  private drawnAt = 0;
  private touched = 0;
  private notch: Ends = { left: 0, right: 0 };

  constructor(readonly canvas: HTMLCanvasElement) {
    this.root.addChild(this.flat.stage);
  }

  async open(): Promise<void> {
    const context = this.canvas.getContext('webgl2', { alpha: false, antialias: true, depth: true, stencil: true });
    if (!context) throw new Error('no WebGL 2');
    await this.renderer.init({
      canvas: this.canvas,
      context,
      antialias: true,
      clearBeforeRender: false,
      backgroundColor: '#12071f',
      skipExtensionImports: true,
    });
    textures.longest = this.context.getParameter(this.context.MAX_TEXTURE_SIZE);
    this.showScene();
    this.fit();
    app.sceneChanged.on(() => this.showScene());
    expected.on((what, loads) => {
      if (what instanceof Material) loads.push(...this.missingFor(what));
    });
    app.frameEnd.on(() => this.canWait() || this.draw());
    const touch = () => {
      this.touched = performance.now();
    };
    for (const kind of ['pointerdown', 'pointermove', 'wheel', 'keydown'])
      window.addEventListener(kind, touch, { passive: true });
    window.addEventListener('resize', () => this.fit());
    followNotch((notch) => {
      this.notch = notch;
      this.fit();
    });
    clock.every(10_000, () => this.tidy(clock.now()));
    // What was drawn is gone with the context, even if nothing has changed since.
    this.canvas.addEventListener('webglcontextrestored', () => void changes.version++);
  }

  get context(): WebGL2RenderingContext {
    return this.renderer.gl as WebGL2RenderingContext;
  }

  private showScene(): void {
    this.flat.setRoots([app.scene.canvas, app.persistent]);
  }

  private fit(): void {
    const { clientWidth, clientHeight } = this.canvas;
    app.resize(clientWidth || app.design.width, clientHeight || app.design.height, this.notch);
    const ratio = Math.min(window.devicePixelRatio || 1, 3);
    this.renderer.resize(app.screen.width * ratio, app.screen.height * ratio);
    const { density } = textures;
    textures.setDensity(Math.min(app.scale * ratio, DENSEST));
    if (textures.density !== density) for (const root of [app.scene.canvas, app.persistent]) this.flat.refresh(root);
    this.root.position.set((app.screen.width * ratio) / 2, (app.screen.height * ratio) / 2);
    this.root.scale.set(app.scale * ratio);
    changes.version++;
  }

  /** Gives back the memory of what hasn't been seen for a while. */
  tidy(now: number): void {
    this.flat.tidy(now);
    textures.tidy(now, KEPT);
  }

  /** While nobody plays, what breathes and sways on its own needs every other picture only. */
  private canWait(): boolean {
    const now = performance.now();
    return !shownCameras.size && now - this.touched > CALM && now - this.drawnAt < HALF_RATE;
  }

  /** A new picture, if there is anything new to show. */
  draw(): void {
    textures.paintWaiting();
    if (shownCameras.size) void this.loadSpace();
    if (changes.version === this.drawn) return;
    this.flat.sync();
    this.drawn = changes.version;
    this.drawnAt = performance.now();
    const { children } = app.scene.canvas;
    const curtain = curtainAmong(children);
    this.flat.leaveOut(children, curtain);
    const deep = this.space && [...shownCameras].some(({ look }) => curtain < 0 || look.target);
    if (this.space && deep) {
      this.space.draw(this.canvas.width, this.canvas.height);
      this.renderer.resetState();
    }
    if (!shownCameras.size) this.space?.rest();
    this.renderer.render({ container: this.root, clear: !deep });
  }

  /** The painter of tables is large and comes only when a scene has a camera, or is about to. */
  private loadSpace(): Promise<void> {
    this.spaceLoad ??= import('./space/SpacePainter.ts').then(({ SpacePainter }) => {
      this.space = new SpacePainter(this.canvas, this.context, (picture) => this.textureOf(picture));
      // It sets up the context for itself, now and whenever that was lost, and the next picture may be of the interface alone.
      const takeBack = () => {
        this.renderer.resetState();
        changes.version++;
      };
      takeBack();
      this.canvas.addEventListener('webglcontextrestored', takeBack);
    });
    return this.spaceLoad;
  }

  /** What keeps something in space from being drawn. */
  private missingFor({ look: { picture } }: Material): Promise<unknown>[] {
    const painter = this.space ? [] : [this.loadSpace()];
    const files = picture && !paintNow(picture) ? [Promise.resolve(paintOf(picture))] : [];
    return [...painter, ...files];
  }

  private textureOf(picture: Picture): { texture: WebGLTexture; width: number; height: number } {
    const shown = textures.get(picture);
    const { texture } = this.renderer.texture.getGlSource(shown.source);
    return { texture, width: shown.source.pixelWidth, height: shown.source.pixelHeight };
  }

  /** Just that, for measuring. */
  drawOnly(container: Container): void {
    container.position.copyFrom(this.root.position);
    container.scale.copyFrom(this.root.scale);
    this.renderer.render({ container, clear: true });
    this.drawn = -1;
  }

  /** Waits until the graphics card is done, so that a frame can be timed. */
  finish(): void {
    this.context.readPixels(0, 0, 1, 1, this.context.RGBA, this.context.UNSIGNED_BYTE, new Uint8Array(4));
  }
}
