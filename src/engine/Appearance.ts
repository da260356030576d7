import { Change } from './changes.ts';
import { Place } from './Place.ts';

/** The part of a node that says how it looks, independent of its position: opacity, tint and layer. */
export abstract class Appearance extends Place {
  private opacityValue = 255;
  private colour = '#ffffff';
  private layerBits = 1;

  /** 0 to 255, for the whole subtree. A node with opacity 0 still receives touches. */
  get opacity(): number {
    return this.opacityValue;
  }

  set opacity(opacity: number) {
    if (this.opacityValue === opacity) return;
    this.opacityValue = opacity;
    this.mark(Change.Shown);
  }

  /** A color such as "#rrggbb". The colors of the whole subtree are multiplied by it. */
  get tint(): string {
    return this.colour;
  }

  set tint(colour: string) {
    if (this.colour === colour) return;
    this.colour = colour;
    this.mark(Change.Shown);
  }

  /** A camera only draws the node if all bits of this layer are in the camera's mask. */
  get layer(): number {
    return this.layerBits;
  }

  set layer(layer: number) {
    if (this.layerBits === layer) return;
    this.layerBits = layer;
    this.mark(Change.Shown);
  }
}
