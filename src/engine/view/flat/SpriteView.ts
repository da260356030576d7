import { Container, Graphics, NineSliceSprite, Sprite as Quad, Texture } from 'pixi.js';
import { clamp } from '../../math.ts';
import { Sprite, type SpriteLook } from '../../widgets/Sprite.ts';
import type { UITransform } from '../../widgets/UITransform.ts';
import { textures } from './textures.ts';
import { drawWith, type View } from './views.ts';

const FLUSH = [0, 0, 0, 0] as const;

class SpriteView implements View {
  private shape: Quad | NineSliceSprite = new Quad(Texture.EMPTY);
  /** Only pictures of which a part shows need a frame that cuts it out. */
  private frame: { holder: Container; part: Graphics } | null = null;

  constructor(private readonly sprite: Sprite) {}

  get picture(): Container {
    return this.frame?.holder ?? this.shape;
  }

  update(size: UITransform): void {
    const { look } = this.sprite;
    this.setShape(look);
    const { x, y, width, height } = size.box;
    const [left, top, right, bottom] = look.picture?.outset ?? FLUSH;
    this.shape.position.set(x - left, -y - height - top);
    this.shape.setSize(width + left + right, height + top + bottom);
    this.shape.tint = look.color;
    this.shape.blendMode = look.glow ? 'add' : 'normal';
    this.cut(look, size);
  }

  destroy(): void {
    this.picture.destroy({ children: true });
  }

  private setShape({ picture, kind, grey }: SpriteLook): void {
    const texture = picture ? textures.get(picture, grey ? 'grey' : 'full') : Texture.EMPTY;
    const border = kind === 'nine' ? picture?.border : undefined;
    if (this.shape instanceof NineSliceSprite !== !!border) {
      const { parent } = this.shape;
      this.shape.destroy();
      this.shape = border ? new NineSliceSprite({ texture }) : new Quad(texture);
      if (parent === this.frame?.holder) this.frame?.holder.addChildAt(this.shape, 0);
    }
    this.shape.texture = texture;
    if (border && this.shape instanceof NineSliceSprite) {
      [this.shape.leftWidth, this.shape.topHeight, this.shape.rightWidth, this.shape.bottomHeight] = border;
    }
  }

  private cut(look: SpriteLook, size: UITransform): void {
    const whole = look.kind === 'simple' || look.kind === 'nine';
    if (whole && !this.frame) return;
    if (!this.frame) {
      const [holder, part] = [new Container(), new Graphics()];
      holder.addChild(this.shape, part);
      this.frame = { holder, part };
    }
    const { holder, part } = this.frame;
    holder.mask = whole ? null : part;
    part.visible = !whole;
    part.clear();
    const { x, y, width, height } = size.box;
    part.position.set(x, -y - height);
    if (look.kind === 'bar') drawBar(part, look, width, height);
    if (look.kind === 'round') drawPie(part, look, width, height);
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
  if (turn) {
    part
      .moveTo(x, y)
      .arc(x, y, Math.hypot(x, y), top, top + turn, fillBack)
      .closePath()
      .fill('#fff');
  }
}

drawWith(Sprite, (sprite) => new SpriteView(sprite));
