import type { Node } from '../../engine/Node.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';

/** Buttons that stand one below the other, and the room that each takes. */
export const COLUMN = { rows: 3, width: 96, height: 92 };

/** The hall's activity buttons: a column with an arrow that opens the rest beside it. */
export class ActivityColumn {
  isbig = false;

  constructor(
    private readonly view: Node,
    private readonly strip: Node,
    private readonly arrow: Node,
    private readonly back: Node,
  ) {}

  /** Called whenever the buttons have changed. */
  setMore(more: boolean): void {
    this.arrow.active = more;
    this.show(this.isbig && more);
  }

  onClick_ShowMore(forced = !this.isbig): void {
    this.show(forced);
  }

  private show(big: boolean): void {
    this.isbig = big;
    const buttons = this.strip.children.filter(({ active }) => active).length;
    const columns = big ? Math.ceil(buttons / COLUMN.rows) : 1;
    const width = COLUMN.width * columns;
    sizeOf(this.view).width = sizeOf(this.strip).width = width;
    sizeOf(this.back).setSize(width + 16, COLUMN.height * Math.ceil(buttons / columns) + 28);
    this.back.active = big;
    this.arrow.angle = big ? 180 : 0;
    this.arrow.x = width + 16;
  }
}
