import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { bezier, stopTweens, tween } from '../../../engine/tween.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { image } from '../../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { waitAtMost } from '../views/effects.ts';
import type { Boxes } from '../visit/RaidMode.ts';
import { raidBox } from '../visit/raidBox.ts';

type Spots = readonly (readonly [x: number, y: number])[];

const FINAL_SPOTS: Spots = [
  [-150, 150],
  [150, 150],
  [-150, -100],
  [150, -100],
];
/** Positions of the four boxes of a raid in each step of their shuffle. */
const SHUFFLE_STEPS: readonly Spots[] = [
  [
    [100, 0],
    [300, 0],
    [-300, 0],
    [-100, 0],
  ],
  [
    [-300, 0],
    [-100, 0],
    [100, 0],
    [300, 0],
  ],
  FINAL_SPOTS,
];
const STEP_TIME = 0.5;
const ARC_HEIGHT = 200;

/**
 * Four boxes that the player bombs in a raid, in the middle of the screen. They are shuffled when they are first shown.
 * Bombs fly to them in an arc.
 */
export class PanelBoxes implements Boxes {
  private readonly holder: Node;
  /** True once the boxes have been shuffled. */
  private tuxiAct = false;

  constructor(parent: Node, onTap: (box: Node) => void) {
    this.holder = buildNode(
      numberedKids(FINAL_SPOTS.length, () => raidBox, { hidden: true }),
      'boxes',
      parent,
    );
    for (const box of this.nodes) UIEventListener.Get(box).Click(() => onTap(box));
  }

  get nodes(): readonly Node[] {
    return this.holder.children;
  }

  async show(): Promise<void> {
    this.holder.active = true;
    this.placeBoxes();

    const wasShuffled = this.tuxiAct;
    if (wasShuffled) return;

    await Promise.all(this.nodes.map(shuffle));
    this.tuxiAct = true;
    this.placeBoxes();
  }

  /** Puts the boxes in their places, even if they are still moving on a slow device. */
  private placeBoxes(): void {
    for (const [index, box] of this.nodes.entries()) {
      stopTweens(box);
      box.setPosition(...FINAL_SPOTS[index]!);
    }
  }

  hide(): void {
    this.holder.active = false;
  }

  async throwBombAt(box: Node, from: Vec3): Promise<void> {
    const start = this.holder.toLocal(from);
    // Placed next to the boxes, not inside their node, because that is hidden if the player leaves the town in the
    // meantime.
    const layer = this.holder.parent!;
    const bomb = buildNode(image('art://item-bomb', { at: [start.x, start.y], size: [64, 64] }), 'bomb', layer);
    const peak = { x: (start.x + box.x) / 2, y: box.y + ARC_HEIGHT };

    await waitAtMost(
      1,
      tween(bomb)
        .path(STEP_TIME, bezier(start, peak, box.position))
        .ended(),
    );
    bomb.destroy();
  }

  requestIndexOf(box: Node): number {
    return this.nodes.indexOf(box) + 1;
  }
}

/** Moves a box through all steps of the shuffle, with a pause after each step except the last. */
function shuffle(box: Node, boxIndex: number): Promise<void> {
  const animation = tween(box);
  for (const spots of SHUFFLE_STEPS) {
    const [x, y] = spots[boxIndex]!;
    animation.to(STEP_TIME, { x, y }, { ease: 'sineInOut' });

    const isLastStep = spots === FINAL_SPOTS;
    if (!isLastStep) animation.delay(STEP_TIME);
  }

  return waitAtMost(4, animation.ended());
}
