import type { Node } from '../../engine/Node.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

/** Width of the buttons at the left edge, and the gap between them. */
export const COLUMN = { width: 96, gap: 6 };
/** Height from the first feature button to the bar at the bottom. */
const HEIGHT = 476;
const FEATURE_HEIGHT = 84 + COLUMN.gap;
/** Number of buttons per column before the opened panel gets wider, and its maximum number of columns. */
const ROWS_PER_COLUMN = 3;
const MAX_COLUMNS = 4;
const PADDING = 10;
/** Height of an opened panel with more rows than fit. It cuts the last row off, so that players see that it scrolls. */
const CUT_HEIGHT = 410;

interface Parts {
  features: Node;
  /** Area around the opened panel; a tap on it closes the panel. */
  beside: Node;
  back: Node;
  view: Node;
  strip: Node;
  arrow: Node;
}

/** The hall's activity buttons, in a column below the feature buttons. An arrow opens a panel with all of them. */
export class ActivityColumn {
  isbig = false;
  /** Height taken up by the feature buttons. */
  private featuresHeight = 0;
  private readonly scroll: ScrollView;

  constructor(private readonly parts: Parts) {
    const { beside, view, strip, arrow } = parts;
    this.scroll = view.addComponent(ScrollView, { content: strip });
    UIEventListener.Get(arrow).Click(() => this.onClick_ShowMore());
    UIEventListener.Get(beside).Click(() => this.onClick_ShowMore(false), null);
  }

  setFeatureCount(features: number): void {
    this.featuresHeight = features * FEATURE_HEIGHT;
    this.refresh();
  }

  /** Called whenever the buttons have changed. */
  refresh(): void {
    const { buttons } = this;
    this.parts.arrow.active = this.fittingButtons(buttons).length < buttons.length;
    this.onClick_ShowMore(this.isbig && this.parts.arrow.active);
  }

  onClick_ShowMore(big = !this.isbig): void {
    const { features, beside, back, view, strip, arrow } = this.parts;
    const isOpening = big && !this.isbig;
    this.isbig = big;
    const { buttons } = this;
    const width = COLUMN.width * (big ? Math.min(Math.ceil(buttons.length / ROWS_PER_COLUMN), MAX_COLUMNS) : 1);
    transformOf(strip).width = width;
    strip.ensureComponent(Layout).arrange();
    const fullHeight = transformOf(strip).height;
    const height = big
      ? fullHeight > HEIGHT - 2 * PADDING
        ? CUT_HEIGHT
        : fullHeight
      : columnHeight(this.fittingButtons(buttons));
    // The opened panel may cover the feature buttons above. If it covers all of them, hide them, as they would shine
    // through.
    const top = Math.min(this.featuresHeight, HEIGHT - height - (big ? PADDING : 0));
    features.active = !big || top >= FEATURE_HEIGHT;
    transformOf(view).setSize(width, height);
    view.y = -top;
    this.scroll.enabled = big;
    if (isOpening || !big) this.scroll.scrollToTop();
    transformOf(back).setSize(width + 2 * PADDING, height + 2 * PADDING);
    back.y = PADDING - top;
    back.active = beside.active = big;
    arrow.setPosition(width + 20, -top - height / 2);
    arrow.child('icon')!.angle = big ? 180 : 0;
  }

  /** Buttons that are only visible in the opened panel. */
  get hidden(): Node[] {
    const { buttons } = this;
    return this.isbig ? [] : buttons.slice(this.fittingButtons(buttons).length);
  }

  private get buttons(): Node[] {
    return this.parts.strip.children.filter(({ active }) => active);
  }

  /** Buttons that fit into the column. */
  private fittingButtons(buttons: Node[]): Node[] {
    return buttons.filter((_, index) => columnHeight(buttons.slice(0, index + 1)) <= HEIGHT - this.featuresHeight);
  }
}

const columnHeight = (buttons: readonly Node[]) =>
  buttons.reduce((sum, button) => sum + transformOf(button).height + COLUMN.gap, -COLUMN.gap);
