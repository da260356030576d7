import { Change } from './changes.ts';
import { Place } from './Place.ts';

/** How something is seen with all that hangs in it, wherever it is. */
export abstract class Appearance extends Place {
  private alpha = 255;
  private colour = '#ffffff';
  private bits = 1;

  /** 0 to 255, for the whole subtree. A node that can't be seen still gets touches. */
  get opacity(): number {
    return this.alpha;
  }

  set opacity(opacity: number) {
    if (this.alpha === opacity) return;
    this.alpha = opacity;
    this.mark(Change.Shown);
  }

  /** Multiplied with the colours of the whole subtree: "#rrggbb". */
  get tint(): string {
    return this.colour;
  }

  set tint(colour: string) {
    if (this.colour === colour) return;
    this.colour = colour;
    this.mark(Change.Shown);
  }

  /** Cameras draw a node only when all bits of its layer are in their mask. */
  get layer(): number {
    return this.bits;
  }

  set layer(layer: number) {
    if (this.bits === layer) return;
    this.bits = layer;
    this.mark(Change.Shown);
  }
}
