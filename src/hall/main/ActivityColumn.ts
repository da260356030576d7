import type { Node } from '../../engine/Node.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

/** Width of the buttons at the left edge, and the gap between them. */
export const COLUMN = { width: 96, gap: 6 };
/** Height from the first feature button to the bar at the bottom. */
const HEIGHT = 476;
const FEATURE = 84 + COLUMN.gap;
/** Number of buttons per column before the opened panel gets wider, and its maximum number of columns. */
const FEW = 3;
const ACROSS = 4;
const EDGE = 10;
/** Height of an opened panel with more rows than fit. It cuts the last row off, so that players see that it scrolls. */
const CUT = 410;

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
  private above = 0;
  private readonly scroll: ScrollView;

  constructor(private readonly parts: Parts) {
    const { beside, view, strip, arrow } = parts;
    this.scroll = view.addComponent(ScrollView, { content: strip });
    UIEventListener.Get(arrow).Click(() => this.onClick_ShowMore());
    UIEventListener.Get(beside).Click(() => this.onClick_ShowMore(false), null);
  }

  standBelow(features: number): void {
    this.above = features * FEATURE;
    this.refresh();
  }

  /** Called whenever the buttons have changed. */
  refresh(): void {
    const { buttons } = this;
    this.parts.arrow.active = this.seen(buttons).length < buttons.length;
    this.onClick_ShowMore(this.isbig && this.parts.arrow.active);
  }

  onClick_ShowMore(big = !this.isbig): void {
    const { features, beside, back, view, strip, arrow } = this.parts;
    const isOpening = big && !this.isbig;
    this.isbig = big;
    const { buttons } = this;
    const width = COLUMN.width * (big ? Math.min(Math.ceil(buttons.length / FEW), ACROSS) : 1);
    transformOf(strip).width = width;
    strip.ensureComponent(Layout).arrange();
    const whole = transformOf(strip).height;
    const height = big ? (whole > HEIGHT - 2 * EDGE ? CUT : whole) : lengthOf(this.seen(buttons));
    // The opened panel may cover the feature buttons above. If it covers all of them, hide them, as they would shine
    // through.
    const top = Math.min(this.above, HEIGHT - height - (big ? EDGE : 0));
    features.active = !big || top >= FEATURE;
    transformOf(view).setSize(width, height);
    view.y = -top;
    this.scroll.enabled = big;
    if (isOpening || !big) this.scroll.scrollToTop();
    transformOf(back).setSize(width + 2 * EDGE, height + 2 * EDGE);
    back.y = EDGE - top;
    back.active = beside.active = big;
    arrow.setPosition(width + 20, -top - height / 2);
    arrow.child('icon')!.angle = big ? 180 : 0;
  }

  /** Buttons that are only visible in the opened panel. */
  get hidden(): Node[] {
    const { buttons } = this;
    return this.isbig ? [] : buttons.slice(this.seen(buttons).length);
  }

  private get buttons(): Node[] {
    return this.parts.strip.children.filter(({ active }) => active);
  }

  /** Buttons that fit into the column. */
  private seen(buttons: Node[]): Node[] {
    return buttons.filter((_, at) => lengthOf(buttons.slice(0, at + 1)) <= HEIGHT - this.above);
  }
}

const lengthOf = (buttons: readonly Node[]) =>
  buttons.reduce((sum, button) => sum + transformOf(button).height + COLUMN.gap, -COLUMN.gap);
