import { Container, NineSliceSprite, Sprite as Quad, Texture } from 'pixi.js';
import { clamp } from '../../math.ts';
import { Sprite, type SpriteLook } from '../../widgets/Sprite.ts';
import type { Rect, UITransform } from '../../widgets/UITransform.ts';
import { Stencil } from './Stencil.ts';
import { textures } from './textures.ts';
import { registerView, type View } from './views.ts';

const NO_OUTSET = [0, 0, 0, 0] as const;

class SpriteView implements View {
  private shape: Quad | NineSliceSprite = new Quad(Texture.EMPTY);
  /**
   * Cuts out the visible part of the picture. Only needed for sprites that show just a part of it, such as progress
   * bars.
   */
  private frame: { holder: Container; part: Stencil } | null = null;

  constructor(private readonly sprite: Sprite) {}

  get picture(): Container {
    return this.frame?.holder ?? this.shape;
  }

  /** Makes the display objects match the sprite's look and size. */
  update(size: UITransform): void {
    const { look } = this.sprite;
    this.setShape(look);

    // The renderer's y axis points down.
    const { x, y, width, height } = size.box;
    const [left, top, right, bottom] = look.picture?.outset ?? NO_OUTSET;
    this.shape.position.set(x - left, -y - height - top);
    this.shape.setSize(width + left + right, height + top + bottom);
    this.shape.tint = look.color;
    this.shape.blendMode = look.glow ? 'add' : 'normal';
    this.cut(look, size);
  }

  destroy(): void {
    this.detachTexture();
    this.picture.destroy({ children: true });
  }

  /**
   * Detaches the texture from the shape. Otherwise a texture that outlives the shape would keep notifying it of
   * changes.
   */
  private detachTexture(): void {
    this.show(Texture.EMPTY);
  }

  /** Shows a texture, and counts this sprite among its users. */
  private show(texture: Texture): void {
    textures.count(this.shape.texture, -1);
    textures.count(texture, 1);
    this.shape.texture = texture;
  }

  /** Shows the picture, with a display object that suits how it is stretched. */
  private setShape({ picture, kind, grey }: SpriteLook): void {
    const texture = picture ? textures.get(picture, grey ? 'grey' : 'full') : Texture.EMPTY;

    // Only a picture that keeps the size of its borders needs to be drawn in nine parts.
    const border = kind === 'nine' ? picture?.border : undefined;
    const needsNineSlices = !!border;
    const hasNineSlices = this.shape instanceof NineSliceSprite;
    if (needsNineSlices !== hasNineSlices) {
      const emptyShape = needsNineSlices ? new NineSliceSprite({ texture: Texture.EMPTY }) : new Quad(Texture.EMPTY);
      this.replaceShape(emptyShape);
    }

    this.show(texture);

    if (border && this.shape instanceof NineSliceSprite) {
      [this.shape.leftWidth, this.shape.topHeight, this.shape.rightWidth, this.shape.bottomHeight] = border;
    }
  }

  private replaceShape(shape: Quad | NineSliceSprite): void {
    const { parent } = this.shape;
    this.detachTexture();
    this.shape.destroy();
    this.shape = shape;

    // Without a holder, the painter adds the new shape, because `picture` has changed.
    if (parent === this.frame?.holder) this.frame?.holder.addChildAt(shape, 0);
  }

  /** Shows only the filled part of a progress bar or pie. All other sprites are shown as a whole. */
  private cut(look: SpriteLook, size: UITransform): void {
    const isWhole = look.kind === 'simple' || look.kind === 'nine';
    if (isWhole) {
      this.showWhole();
      return;
    }

    if (!this.frame) {
      const holder = new Container();
      const part = new Stencil();
      holder.addChild(this.shape, part);
      this.frame = { holder, part };
    }

    const { holder, part } = this.frame;
    holder.mask = part;
    part.visible = true;
    if (look.kind === 'bar') showBar(part, look, size.box);
    else showPie(part, look, size.box);
  }

  /** Removes the mask of a sprite that used to show only a part of its picture. */
  private showWhole(): void {
    if (!this.frame) return;
    this.frame.holder.mask = null;
    this.frame.part.visible = false;
  }
}

/** Sets the mask to the filled part of a progress bar. */
function showBar(part: Stencil, { fill, fillFrom }: SpriteLook, { x, y, width, height }: Rect): void {
  const isHorizontal = fillFrom === 'left' || fillFrom === 'right';
  const fraction = clamp(fill, 0, 1);
  const filledWidth = isHorizontal ? width * fraction : width;
  const filledHeight = isHorizontal ? height : height * fraction;
  const left = fillFrom === 'right' ? width - filledWidth : 0;
  const top = fillFrom === 'bottom' ? height - filledHeight : 0;
  part.box(x + left, top - y - height, filledWidth, filledHeight);
}

/** Sets the mask to the filled part of a pie. */
function showPie(part: Stencil, { fill, fillBack }: SpriteLook, { x, y, width, height }: Rect): void {
  const turn = Math.PI * 2 * clamp(fill, 0, 1) * (fillBack ? -1 : 1);
  // The circle reaches the corners of the picture.
  const radius = Math.hypot(width, height) / 2;
  part.pie(x + width / 2, -y - height / 2, radius, turn);
}

registerView(Sprite, (sprite) => new SpriteView(sprite));
