import { ImageSource, Sprite as Quad, Texture } from 'pixi.js';
import { expected } from '../../assets/expected.ts';
import { Change, changes } from '../../changes.ts';
import type { Run } from '../../text/layout.ts';
import { cssFont, paintText, textMargin } from '../../text/paintText.ts';
import { Label } from '../../widgets/Label.ts';
import type { UITransform } from '../../widgets/UITransform.ts';
import { paintCanvas } from '../canvas.ts';
import { textures } from './textures.ts';
import { drawWith, type View } from './views.ts';

/** Each text has a texture of its own, painted anew when it changes. */
class LabelView implements View {
  readonly picture = new Quad(Texture.EMPTY);

  constructor(private readonly label: Label) {}

  update(size: UITransform): void {
    this.clear();
    const { look, lines } = this.label;
    if (!lines.width) return;
    this.askForFonts();
    const { x, y, width, height } = size.box;
    const margin = textMargin(look);
    // A text wider than its box is shown whole.
    const over = Math.max(0, (lines.width - width) / 2);
    const [wide, high] = [width + 2 * (margin + over), height + 2 * margin];
    const density = textures.densityFor(wide, high);
    // Whole pixels, so that letters keep their width whatever stands beside them.
    const whole = (length: number) => Math.ceil(length * density) / density;
    const canvas = paintCanvas(whole(wide), whole(high), density, (canvas) => {
      canvas.translate(margin + over, margin);
      paintText(canvas, look, lines, width, height);
    });
    const source = new ImageSource({
      resource: canvas,
      resolution: density,
      alphaMode: 'premultiply-alpha-on-upload',
    });
    this.picture.texture = new Texture({ source });
    const sharp = (place: number) => Math.round(place * density) / density;
    this.picture.position.set(sharp(x - margin - over), sharp(-y - height - margin));
  }

  destroy(): void {
    this.clear();
    this.picture.destroy();
  }

  /** Characters that no font in memory has come from the server; then the text is painted once more. */
  private askForFonts(): void {
    const { label } = this;
    const missing = partsWithoutFont(label);
    if (!missing.length) return;
    void Promise.allSettled(missing.map(loadFont)).then(() => {
      if (missing.some(hasFont) && label.isValid) changes.mark(label.node, Change.Look);
    });
  }

  private clear(): void {
    const { texture } = this.picture;
    if (texture === Texture.EMPTY) return;
    this.picture.texture = Texture.EMPTY;
    // A batch that is drawn again as it is may still name the source, which must stay whole until then.
    texture.source.unload();
    texture.destroy();
  }
}

const hasFont = ({ face, text }: Run) => document.fonts.check(cssFont(face), text);
const loadFont = ({ face, text }: Run) => document.fonts.load(cssFont(face), text);

function partsWithoutFont(label: Label): Run[] {
  return label.lines.lines.flatMap((line) => line.parts).filter((part) => !hasFont(part));
}

drawWith(Label, (label) => new LabelView(label));
expected.on((what, loads) => {
  if (what instanceof Label) loads.push(...partsWithoutFont(what).map(loadFont));
});
