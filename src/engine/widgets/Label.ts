import { registerClass } from '../registry.ts';
import { cutText, LINE_HEIGHT, layoutText, type Run, shrinkText, type TextBlock } from '../text/layout.ts';
import type { Face, Font, Weight } from '../text/measure.ts';
import { transformOf } from './UITransform.ts';
import { visual } from './visual.ts';

export interface LabelLook {
  text: string;
  font: Font;
  weight: Weight;
  fontSize: number;
  color: string;
  /** Gradient from top to bottom, used instead of `color`. */
  colors: readonly string[] | null;
  outline: string | null;
  /** Width of the whole stroke; only its outer half is visible. */
  outlineWidth: number;
  /** Color of a hard shadow: a copy of the text and its outline, slightly lower. */
  shadow: string | null;
  spacing: number;
  align: 'left' | 'center' | 'right';
  upright: 'top' | 'middle' | 'bottom';
  /**
   * How the text and the node fit together. `free`: the node gets the size of the text. `wrap`: the text wraps at the
   * width of the node, which gets the height of the text. `shrink`: a text that is too large gets smaller. `cut`: lines
   * that are too long end with an ellipsis.
   */
  fit: 'free' | 'wrap' | 'shrink' | 'cut';
  /** Maximum width of a `free` text. A longer one ends with an ellipsis. */
  widest: number;
  /** Height of a line as a multiple of the font size. */
  lineHeight: number;
}

const LAYOUT_FIELDS = new Set<keyof LabelLook>([
  'text',
  'font',
  'weight',
  'fontSize',
  'spacing',
  'fit',
  'widest',
  'lineHeight',
]);

/** Shows a text. If `fit` is `free` or `wrap`, the node has its new size immediately after every change. */
@registerClass('Label')
export class Label extends visual<LabelLook>({
  text: '',
  font: 'text',
  weight: 500,
  fontSize: 24,
  color: '#ffffff',
  colors: null,
  outline: null,
  outlineWidth: 0,
  shadow: null,
  spacing: 0,
  align: 'center',
  upright: 'middle',
  fit: 'free',
  widest: Number.POSITIVE_INFINITY,
  lineHeight: LINE_HEIGHT,
}) {
  private block: TextBlock | null = null;
  /** The width of the node when the text was last laid out. */
  private laidOutWidth = 0;

  /** The laid-out text, already scaled down if `fit` is `shrink`. */
  get lines(): TextBlock {
    this.block ??= this.layoutLines();
    return this.block;
  }

  /** Lays out the text again if that depends on the size of the node. */
  override onResize(): void {
    const { fit } = this.look;
    if (fit === 'free') return;

    // A wrapped text sets the height of the node itself, so only a new width requires a new layout.
    const isUnchanged = fit === 'wrap' && transformOf(this.node).width === this.laidOutWidth;
    if (!isUnchanged) this.block = null;
    this.fitNode();
  }

  protected override onLookChange(field: keyof LabelLook | null): void {
    if (!field || LAYOUT_FIELDS.has(field)) {
      this.block = null;
      this.fitNode();
    }
    super.onLookChange(field);
  }

  protected runs(face: Face): Run[] {
    return [{ text: `${this.look.text ?? ''}`, face, color: null }];
  }

  private get face(): Face {
    const { font, weight, fontSize, spacing } = this.look;
    return { font, weight, size: fontSize, spacing };
  }

  /** Gives the node the size of the text, as far as `fit` says so. */
  private fitNode(): void {
    const { fit } = this.look;
    if (fit === 'free') transformOf(this.node).setSize(this.lines.width, this.lines.height);
    else if (fit === 'wrap') transformOf(this.node).height = this.lines.height;
  }

  /** Breaks, cuts or shrinks the text as `fit` says. */
  private layoutLines(): TextBlock {
    const { fit, widest, lineHeight } = this.look;
    const runs = this.runs(this.face);
    if (fit === 'free') return cutText(runs, widest, lineHeight);

    const { width, height } = transformOf(this.node);
    this.laidOutWidth = width;
    if (fit === 'wrap') return layoutText(runs, width, lineHeight);
    if (fit === 'cut') return cutText(runs, width, lineHeight);
    return shrinkText(runs, width, height, lineHeight);
  }
}
