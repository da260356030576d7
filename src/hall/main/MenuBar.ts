import type { Node } from '../../engine/Node.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

/** Size of a menu entry, and the gap between two entries. */
export const ENTRY = { width: 112, height: 100, gap: 6 };
/** Padding around the panel's entries. */
const PADDING = 12;
const STEP = ENTRY.width + ENTRY.gap;
const ACROSS = 4;

/** The menu at the bottom. Entries that don't fit on the screen are moved to a panel that the last entry opens. */
export class MenuBar {
  private readonly entries: readonly Node[];

  constructor(
    private readonly bar: Node,
    private readonly more: Node,
    private readonly panel: Node,
    private readonly rest: Node,
  ) {
    this.entries = bar.children.filter((entry) => entry !== more);
    const padding = [PADDING, PADDING, PADDING, PADDING] as const;
    rest.addComponent(Layout, { kind: 'grid', spacingX: ENTRY.gap, spacingY: ENTRY.gap, padding, fit: false });
    UIEventListener.Get(more).Click(() => this.open(!panel.active));
    UIEventListener.Get(panel).Click(() => this.open(false), null);
  }

  open(on: boolean): void {
    this.panel.active = on;
  }

  /** Called when entries appear or disappear, and when the available width has changed. */
  arrange(room: number): void {
    const shown = this.entries.filter(({ active }) => active);
    const places = Math.floor((room + ENTRY.gap) / STEP);
    const isFull = shown.length > places;
    const others = isFull ? shown.slice(places - 1) : [];
    put(this.rest, others);
    put(this.bar, [...this.entries.filter((entry) => !others.includes(entry)), this.more]);
    this.more.active = isFull;
    if (!isFull) this.open(false);
    const last = isFull ? this.more : shown.at(-1);
    for (const entry of shown) entry.child('line_dt_jg')!.active = entry !== last && !others.includes(entry);
    const length = (count: number, size: number) => count * (size + ENTRY.gap) - ENTRY.gap + 2 * PADDING;
    const [across, rows] = [Math.min(ACROSS, others.length), Math.ceil(others.length / ACROSS)];
    transformOf(this.rest).setSize(length(across, ENTRY.width), length(rows, ENTRY.height));
    this.rest.x = this.bar.x + places * STEP;
  }
}

/** Puts the nodes into this order. Nodes already in place aren't touched, because the player may be pressing one. */
function put(parent: Node, nodes: readonly Node[]): void {
  for (const [at, node] of nodes.entries()) if (parent.children[at] !== node) parent.add(node, at);
}
