import { ClaimState } from '../../../core/wire/ClaimState.ts';
import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { Signal } from '../../../engine/Signal.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { ProgressBar } from '../../../engine/widgets/ProgressBar.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../click/UIEventListener.ts';
import { buildNode, type Element, fieldsOf, type NodeProps } from '../layout.ts';
import { INK } from '../palette.ts';
import { rewardSquare } from '../skins/parts.ts';
import { element, group, image, text } from './basic.ts';
import { progress } from './inputs.ts';
import { dot } from './marks.ts';
import { repeat } from './repeat.ts';
import { rewardCell } from './rewards.ts';

declare module '../layout.ts' {
  interface Kinds {
    Milestones: Milestones;
  }
}

export interface Milestone {
  /** Position of the step on the progress bar, from 0 to 1. */
  at: number;
  title: string;
  /** Shown below the title, in the space that the neighboring steps leave. */
  words?: string;
  icon?: string;
  count: string;
  state: ClaimState;
}

const CELL_SIZE = 66;
const MAX_TEXT_WIDTH = 200;

const cell = group(
  { size: [CELL_SIZE, CELL_SIZE + 30] },
  {
    'cell@Sprite': rewardCell({ at: [0, 15], side: CELL_SIZE }),
    'title@Label': text('', { at: [0, -CELL_SIZE / 2 - 6], fontSize: 19, weight: 700, color: INK.second }),
    'words@Label': text('', {
      at: [0, -CELL_SIZE / 2 - 30],
      fit: 'shrink',
      fontSize: 19,
      weight: 700,
      color: INK.second,
    }),
    'tick@': image('art://glyph-check', { at: [0, 17], size: [40, 40], color: '#128562', hidden: true }),
    'point@': dot({ at: [CELL_SIZE / 2 - 4, CELL_SIZE / 2 + 11], hidden: true }),
  },
);

/** A progress bar with a reward at each of its steps. */
@registerClass('Milestones')
export class Milestones extends Component {
  readonly tapped = new Signal<[index: number]>();

  /** `progress` is how far the bar is filled, from 0 to 1. */
  show(steps: readonly Milestone[], progress: number): void {
    repeat(this.node.child('steps')!, cell, steps, (node, step, index) => {
      UIEventListener.Get(node).Click(() => this.tapped.emit(index));
      this.fill(node, step, steps.length);

      const { words } = fieldsOf(node, cell);
      const neighbours = [steps[index - 1], steps[index + 1]];
      const textWidth = this.freeTextWidth(step, neighbours);
      transformOf(words.node).setSize(textWidth, 26);
      words.text = step.words ?? '';
    });

    const bar = this.node.child('bar')!.component(ProgressBar)!;
    bar.progress = Math.min(1, progress);
  }

  /** The node of a step, for example to show a tip next to it. */
  nodeOf(index: number): Node {
    return this.node.child('steps')!.children[index]!;
  }

  /** Returns the width that the neighboring steps leave for a step's text. */
  private freeTextWidth(step: Milestone, neighbours: readonly (Milestone | undefined)[]): number {
    const barWidth = transformOf(this.node).width;
    let width = MAX_TEXT_WIDTH;
    for (const neighbour of neighbours) {
      if (neighbour) width = Math.min(width, Math.abs(neighbour.at - step.at) * barWidth);
    }

    const gap = 8;
    return width - gap;
  }

  /** Places a step on the bar, and shows its reward and whether the player can claim it. */
  private fill(node: Node, { at, title, icon, count, state }: Milestone, stepCount: number): void {
    // `at` goes from 0 to 1 along the bar, whose middle is at the position 0.
    const { width: barWidth } = transformOf(this.node);
    node.setPosition((at - 0.5) * barWidth, 0);

    // If there are many steps, their cells become smaller.
    const availableWidth = barWidth / stepCount;
    node.setScale(Math.min(1, availableWidth / (CELL_SIZE + 6)));

    const isClaimable = state === ClaimState.CLAIMABLE;
    const isClaimed = state === ClaimState.CLAIMED;
    const fields = fieldsOf(node, cell);
    fields.title.text = title;
    fields.tick.active = isClaimed;
    fields.point.active = isClaimable;
    fields.cell.picture = rewardSquare(isClaimable ? 'heirloom' : 'plain', CELL_SIZE);

    const rewardNode = fields.cell.node;
    rewardNode.opacity = isClaimed ? 130 : 255;
    rewardNode.child('num')!.component(Label)!.assign({ text: count, fontSize: 18 });
    const picture = rewardNode.child('icon')!.component(Sprite);
    if (icon && picture) void hub.util_ui.setStatic(picture, { url: icon });
  }
}

/** A progress bar with rewards at some of its positions. Set them with `show` of its component `Milestones`. */
export function milestones(
  place: NodeProps & { size: readonly [number, number] },
): Element<'Milestones' | 'UITransform'> {
  const [width] = place.size;
  return element<'Milestones'>(place, (node) => {
    buildNode(progress({ at: [0, -18], size: [width, 18], light: true }), 'bar', node);
    buildNode(group({ at: [0, 0] }, {}), 'steps', node);
    node.addComponent(Milestones);
  });
}
