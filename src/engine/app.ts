import { clock, type Stop } from './clock.ts';
import { log } from './log.ts';
import { Node } from './Node.ts';
import { Signal } from './Signal.ts';
import { scheduler } from './scheduler.ts';
import { sizeOf } from './widgets/UITransform.ts';

export interface Size {
  width: number;
  height: number;
}

export interface Ends {
  left: number;
  right: number;
}

/** Fills a new scene: `root` is its top, `canvas` the flat part in design units, origin in the middle. */
export interface SceneMaker {
  /** Loads what the scene needs; told how much is done. */
  prepare?(progress: (done: number, total: number) => void): Promise<void>;
  fill(root: Node, canvas: Node): void;
}

export interface Scene {
  readonly name: string;
  readonly root: Node;
  readonly canvas: Node;
}

/** The size the interface is designed for; both sides always fit the screen. */
const DESIGN = { width: 1280, height: 720 };

/** The running client: its scene, its frames, and what the platform tells it. */
class Application {
  /** Survives every change of scene; its children are drawn above the scene's. */
  readonly persistent = new Node('persistent', { root: true });
  /** In design units: at least the design size, more where the screen is wider or higher. */
  size: Size = { ...DESIGN };
  readonly design: Readonly<Size> = DESIGN;
  /** Of the window or screen, in its own pixels. */
  screen: Size = { ...DESIGN };
  /** What the device's notch and round corners take at either end, in design units. */
  notch: Ends = { left: 0, right: 0 };
  scene: Scene = this.makeScene('');

  readonly shown = new Signal();
  readonly hidden = new Signal();
  /** The device has a net again. */
  readonly online = new Signal();
  /** The server can be reached again. */
  readonly connected = new Signal();
  readonly resized = new Signal();
  readonly sceneChanged = new Signal<[name: string]>();
  /** After the tree is up to date for this frame: painters draw here. */
  readonly frameEnd = new Signal<[seconds: number]>();

  /** Starts the client anew; the page replaces these two by what its platform can do. */
  restart: () => void = () => log.warn('this platform can not restart');
  end: () => void = () => log.warn('this platform can not end');

  private readonly makers = new Map<string, SceneMaker>();
  private readonly prepared = new Map<string, Promise<boolean>>();
  private stopFrames: Stop = () => {};
  /** The scene that was asked for last; it need not stand yet. */
  wanted = '';

  /** Begins to run frames on the clock in use. */
  run(): Stop {
    this.stopFrames();
    this.stopFrames = clock.frames((seconds) => this.frame(seconds));
    return this.stopFrames;
  }

  frame(seconds: number): void {
    scheduler.frame(seconds);
    this.frameEnd.emit(seconds);
  }

  registerScene(name: string, maker: SceneMaker): void {
    this.makers.set(name, maker);
  }

  hasScene(name: string): boolean {
    return this.makers.has(name);
  }

  /** Loads what a scene needs without showing it; false when there is none of that name or it can't be had. */
  preloadScene(name: string, progress: (done: number, total: number) => void = () => {}): Promise<boolean> {
    const maker = this.makers.get(name);
    if (!maker) {
      log.error('there is no scene', name);
      return Promise.resolve(false);
    }
    const running = this.prepared.get(name);
    if (running) return running;
    const load = Promise.resolve(maker.prepare?.(progress)).then(
      () => true,
      (error) => {
        log.error('scene', name, error);
        this.prepared.delete(name);
        return false;
      },
    );
    this.prepared.set(name, load);
    return load;
  }

  /** Replaces the scene. True once the new one stands; false when it failed or another was asked for meanwhile. */
  async showScene(name: string): Promise<boolean> {
    this.wanted = name;
    if (!(await this.preloadScene(name)) || this.wanted !== name) return false;
    this.scene.root.destroy();
    this.scene = this.makeScene(name);
    this.makers.get(name)!.fill(this.scene.root, this.scene.canvas);
    this.sceneChanged.emit(name);
    return true;
  }

  /** Told by the platform whenever the picture's size changes, or the device is turned; all in screen pixels. */
  resize(width: number, height: number, notch: Ends = { left: 0, right: 0 }): void {
    this.screen = { width, height };
    const scale = this.scale;
    this.notch = { left: notch.left / scale, right: notch.right / scale };
    this.size = { width: width / scale, height: height / scale };
    sizeOf(this.scene.canvas).setSize(this.size.width, this.size.height);
    this.resized.emit();
  }

  /** Screen pixels to one design unit. */
  get scale(): number {
    return Math.min(this.screen.width / this.design.width, this.screen.height / this.design.height);
  }

  private makeScene(name: string): Scene {
    const root = new Node(name, { root: true });
    const canvas = root.add(new Node('Canvas'));
    sizeOf(canvas).setSize(this.size.width, this.size.height);
    return { name, root, canvas };
  }
}

export const app = new Application();
