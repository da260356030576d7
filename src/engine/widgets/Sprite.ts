import type { Picture } from '../Picture.ts';
import { registerClass } from '../registry.ts';
import { transformOf } from './UITransform.ts';
import { visual } from './visual.ts';

export interface SpriteLook {
  /** The picture to show; null shows nothing. */
  picture: Picture | null;
  /**
   * `simple` and `nine` fill the node, `nine` without stretching the borders; `bar` and `round` show only a part of the
   * picture.
   */
  kind: 'simple' | 'nine' | 'bar' | 'round';
  /** How much of a `bar` or `round` is shown, from 0 to 1. */
  fill: number;
  /** Where a `bar` starts. A `round` always starts at the top and runs clockwise, unless `fillBack` is set. */
  fillFrom: 'left' | 'right' | 'top' | 'bottom';
  fillBack: boolean;
  /** Multiplied with the colors of the picture, as "#rrggbb". */
  color: string;
  /** Shows the picture nearly without color, for things that are locked or unavailable. */
  grey: boolean;
  /** Adds the picture's colors to those below it, as light does. */
  glow: boolean;
}

/** Shows a picture, stretched to the size of its node. */
@registerClass('Sprite')
export class Sprite extends visual<SpriteLook>({
  picture: null,
  kind: 'simple',
  fill: 1,
  fillFrom: 'left',
  fillBack: false,
  color: '#ffffff',
  grey: false,
  glow: false,
}) {
  /** Shows a picture in its own size, and gives the node that size. */
  showFull(picture: Picture | null): void {
    this.picture = picture;
    if (picture) transformOf(this.node).setSize(picture.width, picture.height);
  }

  /** Shows another frame of the picture's atlas, or nothing if there is no such frame. */
  showFrame(name: string): void {
    this.picture = this.picture?.atlas?.frame(name) ?? null;
  }
}
