/*
 * Clips a node's container to a stencil that follows the node's box, and lifts the clipping while
 * the mask is disabled.
 */
import type { Container } from 'pixi.js';
import { Mask } from '../../widgets/Mask.ts';
import type { UITransform } from '../../widgets/UITransform.ts';
import { Stencil } from './Stencil.ts';
import { registerView, type View } from './views.ts';

class MaskView implements View {
  readonly picture = new Stencil();

  constructor(
    private readonly mask: Mask,
    private readonly container: Container,
  ) {}

  /** Makes the mask match the shape and size of the node. */
  update(size: UITransform): void {
    const { shape, inverted } = this.mask.look;
    const { x, y, width, height } = size.box;
    // `shape` is the name of the Stencil method to call. With y = 10 and height = 30, the top edge
    // is at -40.
    this.picture[shape](x, -y - height, width, height);
    if (this.mask.enabled) this.container.setMask({ mask: this.picture, inverse: inverted });
    else this.container.mask = null;
  }

  destroy(): void {
    // Detached first, so that the container doesn't refer to a destroyed stencil.
    this.container.mask = null;
    this.picture.destroy();
  }
}

registerView(Mask, (mask, container) => new MaskView(mask, container));
