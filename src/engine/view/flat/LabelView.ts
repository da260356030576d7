import { ImageSource, Sprite as Quad, Texture } from 'pixi.js';
import { preloadRequested } from '../../assets/preloading.ts';
import { Change, changes } from '../../changes.ts';
import { followLateFonts, hasFont, loadFont } from '../../text/fonts.ts';
import type { Run } from '../../text/layout.ts';
import { paintText, textMargin } from '../../text/paintText.ts';
import { Label } from '../../widgets/Label.ts';
import type { UITransform } from '../../widgets/UITransform.ts';
import { paintCanvas } from '../canvas.ts';
import { textures } from './textures.ts';
import { registerView, type View } from './views.ts';

/** Draws a label. Each label has its own texture, which is painted again when the label changes. */
class LabelView implements View {
  readonly picture = new Quad(Texture.EMPTY);

  constructor(private readonly label: Label) {}

  /** Paints the text again, on a new texture of the size that it needs. */
  update(size: UITransform): void {
    this.clear();

    const { look, lines } = this.label;
    if (!lines.width) return;

    this.requestFonts();

    // The texture is larger than the label's box: it has a margin for the outline and the shadow, and a text that is too
    // wide extends beyond the box on both sides.
    const { x, y, width, height } = size.box;
    const margin = textMargin(look);
    const overhang = Math.max(0, (lines.width - width) / 2);
    const fullWidth = width + 2 * (margin + overhang);
    const fullHeight = height + 2 * margin;

    const density = textures.densityFor(fullWidth, fullHeight);
    // Rounds up to whole pixels, so that a letter has the same width in every text.
    const toWholePixels = (length: number) => Math.ceil(length * density) / density;
    const canvas = paintCanvas(toWholePixels(fullWidth), toWholePixels(fullHeight), density, (canvas) => {
      canvas.translate(margin + overhang, margin);
      paintText(canvas, look, lines, width, height);
    });

    const source = new ImageSource({
      resource: canvas,
      resolution: density,
      alphaMode: 'premultiply-alpha-on-upload',
    });
    this.picture.texture = new Texture({ source });

    // The renderer's y axis points down.
    const snapToPixel = (place: number) => Math.round(place * density) / density;
    this.picture.position.set(snapToPixel(x - margin - overhang), snapToPixel(-y - height - margin));
  }

  destroy(): void {
    this.clear();
    this.picture.destroy();
  }

  /** Loads missing fonts for the characters of the text, then has it painted again. */
  private requestFonts(): void {
    const { label } = this;
    const repaint = () => {
      if (label.isValid) changes.mark(label.node, Change.Look);
    };
    followLateFonts(repaint);

    const missingParts = partsWithoutFont(label);
    if (!missingParts.length) return;

    void Promise.allSettled(missingParts.map(loadFont)).then(() => {
      const hasNewFont = missingParts.some(hasFont);
      if (hasNewFont) repaint();
    });
  }

  /** Releases the texture. */
  private clear(): void {
    const { texture } = this.picture;
    if (texture === Texture.EMPTY) return;

    this.picture.texture = Texture.EMPTY;
    // The renderer may reuse its last draw commands, which still refer to the texture's source. So the source is only
    // unloaded, not destroyed.
    texture.source.unload();
    texture.destroy();
  }
}

/** Returns the parts of a label's text that contain characters whose fonts haven't loaded yet. */
function partsWithoutFont(label: Label): Run[] {
  const parts = label.lines.lines.flatMap((line) => line.parts);
  return parts.filter((part) => !hasFont(part));
}

registerView(Label, (label) => new LabelView(label));
preloadRequested.on((asset, loads) => {
  if (asset instanceof Label) loads.push(...partsWithoutFont(asset).map(loadFont));
});
