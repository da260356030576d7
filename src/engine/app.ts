import { clock, type Stop } from './clock.ts';
import { log } from './log.ts';
import { Node } from './Node.ts';
import { Signal } from './Signal.ts';
import { scheduler } from './scheduler.ts';
import { transformOf } from './widgets/UITransform.ts';

export interface Size {
  width: number;
  height: number;
}

export interface SideInsets {
  left: number;
  right: number;
}

/** Fills a new scene: `root` is its top node, `canvas` the flat part in design units, with the origin in the middle. */
interface SceneMaker {
  /** Loads what the scene needs. */
  prepare?(): Promise<void>;
  fill(root: Node, canvas: Node): void;
}

/** What the player sees: four bytes per pixel, starting with the bottom row. */
export interface Screenshot {
  width: number;
  height: number;
  pixels: Uint8Array;
}

interface Scene {
  readonly name: string;
  readonly root: Node;
  readonly canvas: Node;
}

/** The size that the interface is designed for. Both sides always fit the screen. */
const DESIGN = { width: 1280, height: 720 };

const NO_CORNER: Readonly<Size> = { width: 0, height: 0 };

/** The running client: its scenes, its frames, and the events of the platform. */
class Application {
  /** Node for everything that stays when the scene changes. Its children are drawn above those of the scene. */
  readonly persistent = new Node('persistent', { root: true });
  /** Size of the interface in design units: at least the design size, more where the screen is wider or higher. */
  size: Size = { ...DESIGN };
  readonly design: Readonly<Size> = DESIGN;
  /** Size of the window or screen, in its own pixels. */
  screen: Size = { ...DESIGN };
  /** Space that the device's notch and rounded corners take at either end, in design units. */
  notch: SideInsets = { left: 0, right: 0 };
  /** Size of the upper right corner that the platform covers with a button of its own, in design units. */
  corner: Readonly<Size> = NO_CORNER;
  scene: Scene = this.makeScene('');

  readonly shown = new Signal();
  readonly hidden = new Signal();
  /** Sent when the device is connected to a network again. */
  readonly online = new Signal();
  /** Sent whenever the client has connected to the server. */
  readonly connected = new Signal();
  readonly resized = new Signal();
  readonly sceneChanged = new Signal<[name: string]>();
  /** Sent when the tree is up to date for this frame, so that painters can draw. */
  readonly frameEnd = new Signal<[seconds: number]>();

  /** Restart and end the client. The page replaces both functions with what its platform supports. */
  restart: () => void = () => log.warn('this platform can not restart');
  end: () => void = () => log.warn('this platform can not end');
  /** Takes a screenshot. The page replaces this function, because nothing is drawn without it. */
  readScreen: () => Screenshot | null = () => null;

  private readonly sceneMakers = new Map<string, SceneMaker>();
  private readonly prepared = new Map<string, Promise<boolean>>();
  private stopFrames: Stop = () => {};
  /** The scene that was requested last. It may not be shown yet. */
  requestedScene = '';

  /** Starts running frames on the current clock. */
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
    this.sceneMakers.set(name, maker);
  }

  hasScene(name: string): boolean {
    return this.sceneMakers.has(name);
  }

  /**
   * Loads what a scene needs without showing it. Returns false if there is no scene of that name, or if it can't be
   * loaded.
   */
  preloadScene(name: string): Promise<boolean> {
    const maker = this.sceneMakers.get(name);
    if (!maker) {
      log.error('there is no scene', name);
      return Promise.resolve(false);
    }

    const currentLoad = this.prepared.get(name);
    if (currentLoad) return currentLoad;

    const onFailure = (error: unknown) => {
      log.error('scene', name, error);
      // The next call tries again.
      this.prepared.delete(name);
      return false;
    };
    const load = Promise.resolve(maker.prepare?.()).then(() => true, onFailure);
    this.prepared.set(name, load);

    return load;
  }

  /**
   * Replaces the scene. Returns true once the new one is shown, and false if it has failed or another one was requested
   * meanwhile.
   */
  async showScene(name: string): Promise<boolean> {
    this.requestedScene = name;
    const isLoaded = await this.preloadScene(name);
    const isStillRequested = this.requestedScene === name;
    if (!isLoaded || !isStillRequested) return false;

    this.scene.root.destroy();
    this.scene = this.makeScene(name);
    this.sceneMakers.get(name)!.fill(this.scene.root, this.scene.canvas);
    this.sceneChanged.emit(name);

    return true;
  }

  /**
   * Called by the platform when the size of the window or screen changes, or when the device is turned. All values are
   * in screen pixels.
   */
  resize(width: number, height: number, notch: SideInsets = { left: 0, right: 0 }, corner = NO_CORNER): void {
    this.screen = { width, height };

    // Read after `screen` is set, because the scale depends on it.
    const { scale } = this;
    this.notch = { left: notch.left / scale, right: notch.right / scale };
    this.corner = { width: corner.width / scale, height: corner.height / scale };
    this.size = { width: width / scale, height: height / scale };

    transformOf(this.scene.canvas).setSize(this.size.width, this.size.height);
    this.resized.emit();
  }

  /** Number of screen pixels in a design unit. */
  get scale(): number {
    return Math.min(this.screen.width / this.design.width, this.screen.height / this.design.height);
  }

  /** Creates an empty scene. Its canvas has the size of the interface. */
  private makeScene(name: string): Scene {
    const root = new Node(name, { root: true });
    const canvas = root.add(new Node('Canvas'));
    transformOf(canvas).setSize(this.size.width, this.size.height);
    return { name, root, canvas };
  }
}

export const app = new Application();
