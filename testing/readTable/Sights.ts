import { app } from '../../src/engine/app.ts';
import { clock } from '../../src/engine/clock.ts';
import type { Node } from '../../src/engine/Node.ts';
import { Label } from '../../src/engine/widgets/Label.ts';
import { Sprite } from '../../src/engine/widgets/Sprite.ts';
import { canvas } from './looks.ts';

/** A text or a picture that has appeared on the screen. */
export interface Sight {
  /** The text, or the address of the picture. */
  look: string;
  isText: boolean;
  /** Names of the window and of the nodes in it, such as `UiGameMain/effroot@/2/sign`. */
  path: string;
  /** Position on the screen of the player at whose place it has appeared, or `MIDDLE`. */
  position: number;
  /** When it has appeared, in milliseconds. */
  at: number;
}

/** Stands for the middle of the table, for what belongs to no player. */
export const MIDDLE = -1;

type Point = readonly [x: number, y: number];
/**
 * For each position, the places on the screen that belong to this player: where their moves are announced, their panel,
 * their melds, and the tiles that they have laid aside.
 */
const PLACES: Readonly<Record<number, readonly Point[]>> = {
  [MIDDLE]: [[0, 20]],
  0: [
    [0, -130],
    [-498, -127],
    [-240, -115],
    [-120, -110],
    [200, -40],
  ],
  1: [
    [330, 60],
    [554, 93],
    [380, -50],
    [185, 200],
  ],
  2: [
    [0, 190],
    [-310, 317],
    [190, 310],
    [-144, 213],
  ],
  3: [
    [-330, 60],
    [-554, 93],
    [-328, 255],
    [-210, -70],
  ],
};

/** How often the screen is read, in seconds. Everything that players can notice is visible for longer. */
const INTERVAL = 0.1;

/** Records everything that newly appears on the screen, until `stop` is called. */
export class Sights {
  readonly all: Sight[] = [];
  /** What is visible at the moment, by the node that shows it. */
  private visible = new Map<Node, string>();
  private secondsUntilReading = 0;
  readonly stop = app.frameEnd.on((seconds) => this.watch(seconds));

  private watch(seconds: number): void {
    this.secondsUntilReading -= seconds;
    if (this.secondsUntilReading > 0) return;
    this.secondsUntilReading = INTERVAL;

    const before = this.visible;
    this.visible = new Map();
    for (const window of canvas().children) this.read(window, window.name, before);
  }

  private read(node: Node, path: string, before: ReadonlyMap<Node, string>): void {
    if (!node.active || node.opacity === 0) return;

    const text = node.component(Label)?.text;
    const look = text || node.component(Sprite)?.picture?.address;
    if (look) {
      this.visible.set(node, look);
      const isNew = before.get(node) !== look;
      if (isNew) this.all.push({ look, isText: !!text, path, position: positionOf(node), at: clock.now() });
    }

    for (const child of node.children) this.read(child, `${path}/${child.name}`, before);
  }
}

/** Returns the position of the player whose place is nearest. */
function positionOf(node: Node): number {
  const { x, y } = node.worldPosition;
  const distanceTo = (places: readonly Point[]) =>
    Math.min(...places.map(([placeX, placeY]) => Math.hypot(placeX - x, placeY - y)));
  const distances = Object.entries(PLACES).map(([position, places]) => [distanceTo(places), Number(position)] as const);
  return distances.sort(([a], [b]) => a - b)[0]![1];
}
