import { Container, Graphics, NineSliceSprite, Sprite as Quad, type Texture } from 'pixi.js';
import { clamp } from '../../math.ts';
import type { Picture } from '../../Picture.ts';
import { Sprite, type SpriteLook } from '../../widgets/Sprite.ts';
import type { UITransform } from '../../widgets/UITransform.ts';
import { textures } from './textures.ts';
import { drawWith, type View } from './views.ts';

const FLUSH = [0, 0, 0, 0] as const;

class SpriteView implements View {
  readonly picture = new Container();
  private shape: Quad | NineSliceSprite | null = null;
  /** Cuts the picture down to the filled part. */
  private part: Graphics | null = null;

  constructor(private readonly sprite: Sprite) {}

  update(size: UITransform): void {
    const look = this.sprite.look;
    if (!look.picture) {
      if (this.shape) this.shape.visible = false;
      return;
    }
    const texture = textures.get(look.picture, look.grey ? 'grey' : 'full');
    const shape = this.shapeFor(look.kind === 'nine' ? look.picture.border : undefined, texture);
    const { x, y, width, height } = size.box;
    const [left, top, right, bottom] = look.picture.outset ?? FLUSH;
    this.picture.position.set(x, -y - height);
    shape.position.set(-left, -top);
    shape.setSize(width + left + right, height + top + bottom);
    shape.visible = true;
    shape.tint = look.color;
    shape.blendMode = look.glow ? 'add' : 'normal';
    this.showPart(look, width, height);
  }

  destroy(): void {
    this.picture.destroy({ children: true });
  }

  private shapeFor(border: Picture['border'], texture: Texture): Quad | NineSliceSprite {
    if (!this.shape || this.shape instanceof NineSliceSprite !== !!border) {
      this.shape?.destroy();
      this.shape = border ? new NineSliceSprite({ texture }) : new Quad(texture);
      this.picture.addChildAt(this.shape, 0);
    }
    this.shape.texture = texture;
    if (border && this.shape instanceof NineSliceSprite) {
      [this.shape.leftWidth, this.shape.topHeight, this.shape.rightWidth, this.shape.bottomHeight] = border;
    }
    return this.shape;
  }

  private showPart(look: SpriteLook, width: number, height: number): void {
    const whole = look.kind === 'simple' || look.kind === 'nine';
    if (whole && !this.part) return;
    this.part ??= this.picture.addChild(new Graphics());
    this.picture.mask = whole ? null : this.part;
    this.part.visible = !whole;
    this.part.clear();
    if (look.kind === 'bar') drawBar(this.part, look, width, height);
    if (look.kind === 'round') drawPie(this.part, look, width, height);
  }
}

function drawBar(part: Graphics, { fill, fillFrom }: SpriteLook, width: number, height: number): void {
  const lying = fillFrom === 'left' || fillFrom === 'right';
  const w = lying ? width * clamp(fill, 0, 1) : width;
  const h = lying ? height : height * clamp(fill, 0, 1);
  part.rect(fillFrom === 'right' ? width - w : 0, fillFrom === 'bottom' ? height - h : 0, w, h).fill('#fff');
}

function drawPie(part: Graphics, { fill, fillBack }: SpriteLook, width: number, height: number): void {
  const turn = Math.PI * 2 * clamp(fill, 0, 1) * (fillBack ? -1 : 1);
  const [x, y, top] = [width / 2, height / 2, -Math.PI / 2];
  if (turn)
    part
      .moveTo(x, y)
      .arc(x, y, Math.hypot(x, y), top, top + turn, fillBack)
      .closePath()
      .fill('#fff');
}

drawWith(Sprite, (sprite) => new SpriteView(sprite));
