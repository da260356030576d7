import { sum } from '../../core/tools/sum.ts';
import type { Node } from '../../engine/Node.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { NO_SOUND, UIEventListener } from '../../ui/click/UIEventListener.ts';
import { iconOf } from '../../ui/kit/elements/basic.ts';

/**
 * Width of a column of activity buttons at the hall's left edge, including the space next to it, and the vertical gap
 * between the buttons.
 */
export const COLUMN = { width: 96, gap: 6 };
/** Height available for the feature and activity buttons at the hall's left edge, above the menu bar. */
const HEIGHT = 476;
const FEATURE_HEIGHT = 84 + COLUMN.gap;
/**
 * Number of activity buttons in each column of the opened panel. If `MAX_COLUMNS` such columns aren't enough for all
 * buttons, each column gets more.
 */
const ROWS_PER_COLUMN = 3;
const MAX_COLUMNS = 4;
const PADDING = 10;
/**
 * Height of the opened activity panel if it has more rows than fit. It cuts the last row off, so that players see that
 * it scrolls.
 */
const SCROLLING_HEIGHT = 410;
/** Distance from the activity buttons to the center of the arrow next to them. */
const ARROW_DISTANCE = 20;

interface Parts {
  features: Node;
  /** Area around the opened activity panel; a tap on it closes the panel. */
  beside: Node;
  back: Node;
  view: Node;
  strip: Node;
  arrow: Node;
}

/** The area that the activity buttons take up. `top` is how far it begins below the top of the feature buttons. */
interface Area {
  top: number;
  width: number;
  height: number;
}

/**
 * The hall's activity buttons, in a column below the feature buttons. If they don't all fit, an arrow opens a panel
 * with all of them.
 */
export class ActivityColumn {
  /** Whether the panel with all activity buttons is open. */
  isbig = false;
  /** Height taken up by the feature buttons above the activity buttons. */
  private featuresHeight = 0;
  private readonly scroll: ScrollView;

  constructor(private readonly parts: Parts) {
    const { beside, view, strip, arrow } = parts;
    this.scroll = view.addComponent(ScrollView, { content: strip });
    UIEventListener.Get(arrow).Click(() => this.onClick_ShowMore());
    UIEventListener.Get(beside).Click(() => this.onClick_ShowMore(false), NO_SOUND);
  }

  setFeatureCount(features: number): void {
    this.featuresHeight = features * FEATURE_HEIGHT;
    this.refresh();
  }

  /** Called whenever activity buttons were added, removed or hidden. */
  refresh(): void {
    const hasMore = this.fittingButtons.length < this.buttons.length;
    this.parts.arrow.active = hasMore;
    this.onClick_ShowMore(this.isbig && hasMore);
  }

  /** Opens or closes the panel with all activity buttons. */
  onClick_ShowMore(big = !this.isbig): void {
    const staysOpen = this.isbig && big;
    this.isbig = big;

    const { features, beside, back, arrow } = this.parts;
    const area = big ? this.arrangePanel() : this.arrangeColumn();
    this.placeParts(area);
    // If the panel covers all feature buttons, hide them, as they would shine through.
    features.active = !big || area.top >= FEATURE_HEIGHT;

    back.active = big;
    beside.active = big;
    iconOf(arrow).node.angle = big ? 180 : 0;
    this.scroll.enabled = big;
    if (!staysOpen) this.scroll.scrollToTop();
  }

  /** Arranges the activity buttons in one column. Those that don't fit are cut off. */
  private arrangeColumn(): Area {
    this.arrangeInWidth(COLUMN.width);
    return { top: this.featuresHeight, width: COLUMN.width, height: columnHeight(this.fittingButtons) };
  }

  /** Arranges the activity buttons in several columns. If these are too high, the panel scrolls. */
  private arrangePanel(): Area {
    const columnCount = Math.min(Math.ceil(this.buttons.length / ROWS_PER_COLUMN), MAX_COLUMNS);
    const width = columnCount * COLUMN.width;
    const fullHeight = this.arrangeInWidth(width);
    const height = fullHeight > HEIGHT - 2 * PADDING ? SCROLLING_HEIGHT : fullHeight;

    // A panel that doesn't fit below the feature buttons moves up, in front of them.
    const lowestTop = HEIGHT - PADDING - height;
    return { top: Math.min(this.featuresHeight, lowestTop), width, height };
  }

  /** Arranges all activity buttons in as many columns as fit into this width. Returns the height of the columns. */
  private arrangeInWidth(width: number): number {
    const { strip } = this.parts;
    transformOf(strip).width = width;
    strip.ensureComponent(Layout).arrange();
    return transformOf(strip).height;
  }

  /** Places the activity buttons in their area, and the panel's background and the arrow around them. */
  private placeParts({ top, width, height }: Area): void {
    const { back, view, arrow } = this.parts;

    // Positions count upwards from the top of the feature buttons, so everything below it is negative.
    view.y = -top;
    transformOf(view).setSize(width, height);

    back.y = -top + PADDING;
    transformOf(back).setSize(width + 2 * PADDING, height + 2 * PADDING);

    const middle = -top - height / 2;
    arrow.setPosition(width + ARROW_DISTANCE, middle);
  }

  /** Activity buttons that are hidden because the panel is closed. */
  get hidden(): Node[] {
    return this.isbig ? [] : this.buttons.slice(this.fittingButtons.length);
  }

  private get buttons(): Node[] {
    return this.parts.strip.children.filter(({ active }) => active);
  }

  /** The activity buttons that fit into the closed column. */
  private get fittingButtons(): Node[] {
    const { buttons } = this;
    const freeHeight = HEIGHT - this.featuresHeight;
    let count = 0;
    while (count < buttons.length && columnHeight(buttons.slice(0, count + 1)) <= freeHeight) count++;
    return buttons.slice(0, count);
  }
}

/** Returns the height of all buttons below each other, including the gaps between them. */
function columnHeight(buttons: readonly Node[]): number {
  const heights = buttons.map((button) => transformOf(button).height);
  return sum(heights) + (buttons.length - 1) * COLUMN.gap;
}
