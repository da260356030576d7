import type { Node } from '../../engine/Node.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';

/** Buttons at the left edge stand one below the other. */
export const COLUMN = { width: 96, gap: 6 };
/** From the first button of a feature to the bar at the bottom. */
const HEIGHT = 476;
const FEATURE = 84 + COLUMN.gap;
/** Rows of the opened panel, and how many columns lie free beside the games; then it grows downwards first. */
const ROWS = { few: 3, most: 5 };
const FREE = 4;
const EDGE = 10;

/** The hall's activity buttons, below those of the features: a column with an arrow that opens the rest beside it. */
export class ActivityColumn {
  isbig = false;
  /** Taken by the features. */
  private above = 0;

  constructor(
    private readonly view: Node,
    private readonly strip: Node,
    private readonly arrow: Node,
    private readonly back: Node,
  ) {}

  standBelow(features: number): void {
    this.above = features * FEATURE;
    this.refresh();
  }

  /** Called whenever the buttons have changed. */
  refresh(): void {
    const { buttons } = this;
    this.arrow.active = this.seen(buttons).length < buttons.length;
    this.onClick_ShowMore(this.isbig && this.arrow.active);
  }

  onClick_ShowMore(big = !this.isbig): void {
    this.isbig = big;
    const { buttons } = this;
    const width = COLUMN.width * (big ? columnsFor(buttons.length) : 1);
    sizeOf(this.strip).width = width;
    this.strip.need(Layout).arrange();
    const height = big ? sizeOf(this.strip).height : lengthOf(this.seen(buttons));
    // Opened it may cover the features above.
    const top = Math.min(this.above, HEIGHT - height - (big ? EDGE : 0));
    sizeOf(this.view).setSize(width, height);
    this.view.y = -top;
    sizeOf(this.back).setSize(width + 2 * EDGE, height + 2 * EDGE);
    this.back.y = EDGE - top;
    this.back.active = big;
    this.arrow.setPosition(width + 20, -top - height / 2);
    this.arrow.child('icon')!.angle = big ? 180 : 0;
  }

  private get buttons(): Node[] {
    return this.strip.children.filter(({ active }) => active);
  }

  /** Those for which the column has room. */
  private seen(buttons: Node[]): Node[] {
    return buttons.filter((_, at) => lengthOf(buttons.slice(0, at + 1)) <= HEIGHT - this.above);
  }
}

const columnsFor = (count: number) =>
  Math.max(Math.min(Math.ceil(count / ROWS.few), FREE), Math.ceil(count / ROWS.most));

const lengthOf = (buttons: readonly Node[]) =>
  buttons.reduce((sum, button) => sum + sizeOf(button).height + COLUMN.gap, -COLUMN.gap);
