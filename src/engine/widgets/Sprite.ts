import type { Picture } from '../Picture.ts';
import { named } from '../registry.ts';
import { sizeOf } from './UITransform.ts';
import { visual } from './visual.ts';

export interface SpriteLook {
  /** Null shows nothing. */
  picture: Picture | null;
  /** `simple` and `nine` fill the node's size, `nine` without stretching the borders; `bar` and `round` show a part. */
  kind: 'simple' | 'nine' | 'bar' | 'round';
  /** The part shown of a `bar` or `round`, 0 to 1. */
  fill: number;
  /** Where a `bar` begins, or a `round` (at the top, clockwise unless `fillBack`). */
  fillFrom: 'left' | 'right' | 'top' | 'bottom';
  fillBack: boolean;
  /** Multiplied with the picture: "#rrggbb". */
  color: string;
  /** Painted without colour, as closed or finished things are. */
  grey: boolean;
  /** Added to what lies below, for light. */
  glow: boolean;
}

/** Shows a picture in the node's size. */
@named('Sprite')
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
  /** Shows a picture in its own size. */
  showFull(picture: Picture | null): void {
    this.picture = picture;
    if (picture) sizeOf(this.node).setSize(picture.width, picture.height);
  }

  /** Shows another frame of the picture's own family; one that is missing hides the picture. */
  showFrame(name: string): void {
    this.picture = this.picture?.atlas?.frame(name) ?? null;
  }
}
