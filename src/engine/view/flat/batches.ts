import { BatchTextureArray } from 'pixi.js';

// The renderer draws in batches, and each batch lists its textures by id. It never removes an id from that list, and
// every changed text gets a new texture with a new id, so the lists would grow for as long as the game is open.
const { clear } = BatchTextureArray.prototype;
BatchTextureArray.prototype.clear = function (): void {
  clear.call(this);
  this.ids = {};
};
