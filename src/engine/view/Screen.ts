import { Container, WebGLRenderer } from 'pixi.js';
import { app } from '../app.ts';
import { changes } from '../changes.ts';
import type { Picture } from '../Picture.ts';
import { shownCameras } from '../space/Camera.ts';
import { FlatPainter } from './flat/FlatPainter.ts';
import './flat/LabelView.ts';
import './flat/MaskView.ts';
import './flat/SpriteView.ts';
import { textures } from './flat/textures.ts';

/** Draws what lies in space, below the interface and into the same context. Comes only with the first table. */
export interface SpacePainter {
  draw(width: number, height: number): void;
}

/** The canvas of the page: sizes, and a new picture whenever something has changed. */
export class Screen {
  readonly flat = new FlatPainter();
  private space: SpacePainter | null = null;
  private spaceAsked = false;
  private readonly root = new Container();
  private readonly renderer = new WebGLRenderer();
  private drawn = -1;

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
    this.showScene();
    this.fit();
    app.sceneChanged.on(() => this.showScene());
    app.frameEnd.on(() => this.draw());
    window.addEventListener('resize', () => this.fit());
  }

  get context(): WebGL2RenderingContext {
    return this.renderer.gl as WebGL2RenderingContext;
  }

  private showScene(): void {
    this.flat.setRoots([app.scene.canvas, app.persistent]);
  }

  private fit(): void {
    const { clientWidth, clientHeight } = this.canvas;
    app.resize(clientWidth || app.design.width, clientHeight || app.design.height);
    const ratio = Math.min(window.devicePixelRatio || 1, 3);
    this.renderer.resize(app.screen.width * ratio, app.screen.height * ratio);
    const { density } = textures;
    textures.setDensity(app.scale * ratio);
    if (textures.density !== density) for (const root of [app.scene.canvas, app.persistent]) this.flat.refresh(root);
    this.root.position.set((app.screen.width * ratio) / 2, (app.screen.height * ratio) / 2);
    this.root.scale.set(app.scale * ratio);
    changes.version++;
  }

  /** A new picture, if there is anything new to show. */
  draw(): void {
    if (shownCameras.size) this.askForSpace();
    if (changes.version === this.drawn) return;
    this.flat.sync();
    this.drawn = changes.version;
    const deep = this.space && shownCameras.size > 0;
    if (this.space && deep) {
      this.space.draw(this.canvas.width, this.canvas.height);
      this.renderer.resetState();
    }
    this.renderer.render({ container: this.root, clear: !deep });
  }

  /** The painter of tables is large and comes only when a scene has a camera. */
  private askForSpace(): void {
    if (this.spaceAsked) return;
    this.spaceAsked = true;
    void import('./space/SpacePainter.ts').then(({ SpacePainter }) => {
      this.space = new SpacePainter(this.canvas, this.context, (picture) => this.textureOf(picture));
      changes.version++;
    });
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
