import type { Node } from '../../engine/Node.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { NO_SOUND, UIEventListener } from '../../ui/click/UIEventListener.ts';

/** Name of the line between an entry of the hall's menu and the next one. */
export const DIVIDER = 'line_dt_jg';
/** Size of an entry, and the gap between two entries. */
export const ENTRY = { width: 112, height: 100, gap: 6 };
/** Padding around the menu entries in the panel. */
const PADDING = 12;
const ENTRY_STEP = ENTRY.width + ENTRY.gap;
const MAX_COLUMNS = 4;

interface Parts {
  bar: Node;
  /** The menu's last entry, which opens the panel. */
  moreButton: Node;
  /** Area that covers the screen while the panel is open; a tap on it closes the panel. */
  panel: Node;
  /** Contains the menu entries that are shown in the panel. */
  overflow: Node;
}

/** The hall's menu. Entries that don't fit on the screen are moved to a panel that the last entry opens. */
export class MenuBar {
  private readonly entries: readonly Node[];

  constructor(private readonly parts: Parts) {
    const { bar, moreButton, panel, overflow } = parts;
    this.entries = bar.children.filter((entry) => entry !== moreButton);
    const padding = [PADDING, PADDING, PADDING, PADDING] as const;
    overflow.addComponent(Layout, { kind: 'grid', spacingX: ENTRY.gap, spacingY: ENTRY.gap, padding, fit: false });
    UIEventListener.Get(moreButton).Click(() => this.setOpen(!panel.active));
    UIEventListener.Get(panel).Click(() => this.setOpen(false), NO_SOUND);
  }

  setOpen(isOpen: boolean): void {
    this.parts.panel.active = isOpen;
  }

  /** Called when menu entries appear or disappear, and when the available width has changed. */
  arrange(availableWidth: number): void {
    const { bar, moreButton, overflow } = this.parts;
    const visibleEntries = this.entries.filter(({ active }) => active);
    const capacity = Math.floor((availableWidth + ENTRY.gap) / ENTRY_STEP);
    const needsPanel = visibleEntries.length > capacity;

    // If there are too many entries, move the last ones to the panel. One place is needed for the entry that opens it.
    const movedEntries = needsPanel ? visibleEntries.slice(capacity - 1) : [];
    const remainingEntries = this.entries.filter((entry) => !movedEntries.includes(entry));
    setOrder(overflow, movedEntries);
    setOrder(bar, [...remainingEntries, moreButton]);
    moreButton.active = needsPanel;
    if (!needsPanel) this.setOpen(false);

    // In the bar, a thin line divides each entry from the next one.
    const lastInBar = needsPanel ? moreButton : visibleEntries.at(-1);
    for (const entry of [...visibleEntries, moreButton]) {
      const isInBar = !movedEntries.includes(entry);
      entry.child(DIVIDER)!.active = isInBar && entry !== lastInBar;
    }

    // The panel's right edge is above the end of the bar.
    this.resizePanel(movedEntries.length);
    overflow.x = bar.x + capacity * ENTRY_STEP;
  }

  private resizePanel(entryCount: number): void {
    const columnCount = Math.min(MAX_COLUMNS, entryCount);
    const rowCount = Math.ceil(entryCount / MAX_COLUMNS);
    const width = panelLength(columnCount, ENTRY.width);
    const height = panelLength(rowCount, ENTRY.height);
    transformOf(this.parts.overflow).setSize(width, height);
  }
}

/** Returns the width of this number of columns, or the height of rows, with their gaps and the panel's padding. */
function panelLength(count: number, entryLength: number): number {
  return count * (entryLength + ENTRY.gap) - ENTRY.gap + 2 * PADDING;
}

/** Puts the nodes into this order. Nodes already in place aren't touched, because the player may be pressing one. */
function setOrder(parent: Node, nodes: readonly Node[]): void {
  for (const [index, node] of nodes.entries()) if (parent.children[index] !== node) parent.add(node, index);
}
