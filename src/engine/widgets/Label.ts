import { named } from '../registry.ts';
import { LINE_HEIGHT, layoutText, type Run, type TextBlock } from '../text/layout.ts';
import { cutText, type Face, type Font, textWidth, type Weight } from '../text/measure.ts';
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
  /** Height of a line as a part of the size. */
  lineHeight: number;
}

const LAYOUT_FIELDS = new Set<keyof LabelLook>(['text', 'font', 'weight', 'fontSize', 'spacing', 'fit', 'lineHeight']);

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
  lineHeight: LINE_HEIGHT,
}) {
  private block: TextBlock | null = null;

  /** The laid-out text; with `shrink` already scaled. */
  get lines(): TextBlock {
    this.block ??= this.arrange();
    return this.block;
  }

  /** Called by the node's size. */
  override onResize(): void {
    if (this.look.fit === 'free') return;
    this.block = null;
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
    const { fit, lineHeight } = this.look;
    const face = this.face;
    const runs = this.runs(face);
    if (fit === 'free') return layoutText(runs, undefined, lineHeight);
    const { width, height } = sizeOf(this.node);
    if (fit === 'wrap') return layoutText(runs, width, lineHeight);
    if (fit === 'cut') return layoutText(cutRuns(runs, width), undefined, lineHeight);
    const full = layoutText(runs, undefined, lineHeight);
    const scale = Math.min(1, width / (full.width || 1), height / (full.height / lineHeight || 1));
    if (scale === 1) return full;
    const smaller = runs.map((run) => ({
      ...run,
      face: { ...run.face, size: run.face.size * scale, spacing: run.face.spacing * scale },
    }));
    return layoutText(smaller, undefined, lineHeight);
  }
}

function cutRuns(runs: Run[], width: number): Run[] {
  const kept: Run[] = [];
  let left = width;
  for (const run of runs) {
    const text = cutText(run.text, left, run.face);
    kept.push({ ...run, text });
    if (text !== run.text) break;
    left -= textWidth(text, run.face);
  }
  return kept;
}
