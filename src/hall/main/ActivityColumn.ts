import { sum } from '../../core/tools/sum.ts';
import type { Node } from '../../engine/Node.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { NO_SOUND, UIEventListener } from '../../ui/click/UIEventListener.ts';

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

/**
 * The hall's activity buttons, in a column below the feature buttons. If they don't all fit, an arrow opens a panel
 * with all of them.
 */
export class ActivityColumn {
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
    const { buttons } = this;
    this.parts.arrow.active = this.fittingButtons(buttons).length < buttons.length;
    this.onClick_ShowMore(this.isbig && this.parts.arrow.active);
  }

  /** Opens or closes the panel with all activity buttons. */
  onClick_ShowMore(big = !this.isbig): void {
    const staysOpen = this.isbig && big;
    this.isbig = big;
    this.placeParts(this.arrangeButtons());

    const { beside, back, arrow } = this.parts;
    back.active = big;
    beside.active = big;
    arrow.child('icon')!.angle = big ? 180 : 0;
    this.scroll.enabled = big;
    if (!staysOpen) this.scroll.scrollToTop();
  }

  /**
   * Arranges the activity buttons in one column or, if the panel is open, in several. Returns the size of the visible
   * part.
   */
  private arrangeButtons(): { width: number; height: number } {
    const { buttons } = this;
    if (!this.isbig) {
      this.arrangeInWidth(COLUMN.width);
      // Cut off the buttons that don't fit.
      return { width: COLUMN.width, height: columnHeight(this.fittingButtons(buttons)) };
    }

    const columnCount = Math.min(Math.ceil(buttons.length / ROWS_PER_COLUMN), MAX_COLUMNS);
    const width = columnCount * COLUMN.width;
    const height = this.arrangeInWidth(width);
    const hasToScroll = height > HEIGHT - 2 * PADDING;
    return { width, height: hasToScroll ? SCROLLING_HEIGHT : height };
  }

  /** Arranges all activity buttons in as many columns as fit into this width. Returns the height of the columns. */
  private arrangeInWidth(width: number): number {
    const { strip } = this.parts;
    transformOf(strip).width = width;
    strip.ensureComponent(Layout).arrange();
    return transformOf(strip).height;
  }

  /**
   * Places the visible activity buttons below the feature buttons, and the panel's background and arrow around them.
   */
  private placeParts({ width, height }: { width: number; height: number }): void {
    const { features, back, view, arrow } = this.parts;

    // How far the activity buttons begin below the upper end of the column. A panel that is too high moves up, in front
    // of the feature buttons.
    const spaceBelow = this.isbig ? PADDING : 0;
    const lowestTop = HEIGHT - spaceBelow - height;
    const top = Math.min(this.featuresHeight, lowestTop);

    // If the panel covers all feature buttons, hide them, as they would shine through.
    const coversFeatures = this.isbig && top < FEATURE_HEIGHT;
    features.active = !coversFeatures;

    // Positions count upwards from the upper end of the column, so everything below it is negative.
    view.y = -top;
    transformOf(view).setSize(width, height);

    back.y = -top + PADDING;
    transformOf(back).setSize(width + 2 * PADDING, height + 2 * PADDING);

    const middle = -top - height / 2;
    arrow.setPosition(width + ARROW_DISTANCE, middle);
  }

  /** Activity buttons that are hidden because the panel is closed. */
  get hidden(): Node[] {
    const { buttons } = this;
    return this.isbig ? [] : buttons.slice(this.fittingButtons(buttons).length);
  }

  private get buttons(): Node[] {
    return this.parts.strip.children.filter(({ active }) => active);
  }

  /** Returns the activity buttons that fit into the closed column. */
  private fittingButtons(buttons: Node[]): Node[] {
    const freeHeight = HEIGHT - this.featuresHeight;
    const firstHidden = buttons.findIndex((_, index) => columnHeight(buttons.slice(0, index + 1)) > freeHeight);
    return firstHidden === -1 ? buttons : buttons.slice(0, firstHidden);
  }
}

/** Returns the height of all buttons below each other, including the gaps between them. */
function columnHeight(buttons: readonly Node[]): number {
  const heights = buttons.map((button) => transformOf(button).height);
  return sum(heights) + (buttons.length - 1) * COLUMN.gap;
}
