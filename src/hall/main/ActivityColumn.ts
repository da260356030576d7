import type { Node } from '../../engine/Node.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

/** Buttons at the left edge stand one below the other. */
export const COLUMN = { width: 96, gap: 6 };
/** From the first button of a feature to the bar at the bottom. */
const HEIGHT = 476;
const FEATURE = 84 + COLUMN.gap;
/** Rows up to which the opened panel stays narrow, and its most columns. */
const FEW = 3;
const ACROSS = 4;
const EDGE = 10;
/** Of an opened panel with more in it: the last row is cut, so that one sees that it scrolls. */
const CUT = 410;

interface Parts {
  features: Node;
  /** Around the opened panel; closes it. */
  beside: Node;
  back: Node;
  view: Node;
  strip: Node;
  arrow: Node;
}

/** The hall's activity buttons, below those of the features: a column with an arrow that opens the rest beside it. */
export class ActivityColumn {
  isbig = false;
  /** Taken by the features. */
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
    sizeOf(strip).width = width;
    strip.need(Layout).arrange();
    const whole = sizeOf(strip).height;
    const height = big ? (whole > HEIGHT - 2 * EDGE ? CUT : whole) : lengthOf(this.seen(buttons));
    // Opened it may cover the features above; where it covers them all they would only shine through.
    const top = Math.min(this.above, HEIGHT - height - (big ? EDGE : 0));
    features.active = !big || top >= FEATURE;
    sizeOf(view).setSize(width, height);
    view.y = -top;
    this.scroll.enabled = big;
    if (isOpening || !big) this.scroll.scrollToTop();
    sizeOf(back).setSize(width + 2 * EDGE, height + 2 * EDGE);
    back.y = EDGE - top;
    back.active = beside.active = big;
    arrow.setPosition(width + 20, -top - height / 2);
    arrow.child('icon')!.angle = big ? 180 : 0;
  }

  /** Those that only the opened panel shows. */
  get hidden(): Node[] {
    const { buttons } = this;
    return this.isbig ? [] : buttons.slice(this.seen(buttons).length);
  }

  private get buttons(): Node[] {
    return this.parts.strip.children.filter(({ active }) => active);
  }

  /** Those for which the column has room. */
  private seen(buttons: Node[]): Node[] {
    return buttons.filter((_, at) => lengthOf(buttons.slice(0, at + 1)) <= HEIGHT - this.above);
  }
}

const lengthOf = (buttons: readonly Node[]) =>
  buttons.reduce((sum, button) => sum + sizeOf(button).height + COLUMN.gap, -COLUMN.gap);
