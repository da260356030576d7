import { named } from '../registry.ts';
import { cutText, LINE_HEIGHT, layoutText, type Run, shrinkText, type TextBlock } from '../text/layout.ts';
import type { Face, Font, Weight } from '../text/measure.ts';
import { sizeOf } from './UITransform.ts';
import { visual } from './visual.ts';

export interface LabelLook {
  text: string;
  font: Font;
  weight: Weight;
  fontSize: number;
  color: string;
  /** From top to bottom in place of one colour. */
  colors: readonly string[] | null;
  outline: string | null;
  /** Of the stroke, half of which shows. */
  outlineWidth: number;
  /** A hard copy of the outline, a little lower. */
  shadow: string | null;
  spacing: number;
  align: 'left' | 'center' | 'right';
  upright: 'top' | 'middle' | 'bottom';
  /** `free`: the node is as large as the text; `wrap`: as high; `shrink` and `cut` keep the text inside the node. */
  fit: 'free' | 'wrap' | 'shrink' | 'cut';
  /** A `free` text that is wider ends with an ellipsis. */
  widest: number;
  /** Height of a line as a part of the size. */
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

/** A text. Its node has the right size as soon as something was changed. */
@named('Label')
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
  /** The node's width when the text was laid out. */
  private room = 0;

  /** The laid-out text; with `shrink` already scaled. */
  get lines(): TextBlock {
    this.block ??= this.arrange();
    return this.block;
  }

  /** Called by the node's size. */
  override onResize(): void {
    const { fit } = this.look;
    if (fit === 'free') return;
    // A wrapped text sets the height itself.
    if (fit !== 'wrap' || sizeOf(this.node).width !== this.room) this.block = null;
    this.fitNode();
  }

  protected override changed(field: keyof LabelLook | null): void {
    if (!field || LAYOUT_FIELDS.has(field)) {
      this.block = null;
      this.fitNode();
    }
    super.changed(field);
  }

  protected runs(face: Face): Run[] {
    return [{ text: `${this.look.text ?? ''}`, face, color: null }];
  }

  private get face(): Face {
    const { font, weight, fontSize, spacing } = this.look;
    return { font, weight, size: fontSize, spacing };
  }

  private fitNode(): void {
    const { fit } = this.look;
    if (fit === 'free') sizeOf(this.node).setSize(this.lines.width, this.lines.height);
    else if (fit === 'wrap') sizeOf(this.node).height = this.lines.height;
  }

  private arrange(): TextBlock {
    const { fit, widest, lineHeight } = this.look;
    const runs = this.runs(this.face);
    if (fit === 'free') return cutText(runs, widest, lineHeight);
    const { width, height } = sizeOf(this.node);
    this.room = width;
    if (fit === 'wrap') return layoutText(runs, width, lineHeight);
    if (fit === 'cut') return cutText(runs, width, lineHeight);
    return shrinkText(runs, width, height, lineHeight);
  }
}
