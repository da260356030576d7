import { groupD8, ImageSource, Texture } from 'pixi.js';
import { preloadRequested } from '../../assets/preloading.ts';
import { changes } from '../../changes.ts';
import { clock } from '../../clock.ts';
import { log } from '../../log.ts';
import type { Paint, Picture } from '../../Picture.ts';
import { Material } from '../../space/Material.ts';
import { Label } from '../../widgets/Label.ts';
import { paintCanvas, paintOf } from '../canvas.ts';
import { runSoon } from '../steps.ts';

type Tone = 'full' | 'grey';

/**
 * Placeholder for every picture whose file is still loading, because browsers warn when a texture without any data is
 * drawn.
 */
const clearPixel = Object.assign(document.createElement('canvas'), { width: 1, height: 1 });

interface Entry {
  texture: Texture;
  picture: Picture;
  tone: Tone;
  /** How many sprites show the picture, and when it was last requested. */
  users: number;
  requestedAt: number;
}

/**
 * Holds the textures of the pictures in the interface. Each is painted when it is first requested, at the pixel density
 * of the screen. A picture from a file is empty until the file has loaded.
 */
class Textures {
  /** Painted pixels per design unit. */
  density = 1;
  /** Side length of the largest texture that the device supports, in pixels. */
  maxTextureSize = 4096;
  private readonly entries = new Map<string, Entry>();
  private readonly entriesByTexture = new WeakMap<Texture, Entry>();

  /** Returns the texture of a picture. Starts painting it if it is new or if a `live` picture has changed. */
  get(picture: Picture, tone: Tone = 'full'): Texture {
    const key = `${tone} ${picture.address}`;
    const existing = this.entries.get(key);
    if (existing) {
      existing.requestedAt = clock.now();

      const hasChanged = picture.live && picture !== existing.picture;
      if (hasChanged) {
        existing.picture = picture;
        this.paint(existing);
      }

      return existing.texture;
    }

    const entry: Entry = { texture: emptyTexture(picture), picture, tone, users: 0, requestedAt: clock.now() };
    this.entries.set(key, entry);
    this.entriesByTexture.set(entry.texture, entry);
    this.paint(entry);

    return entry.texture;
  }

  /** Counts the sprites that show a texture: one more or one less. */
  count(texture: Texture, change: 1 | -1): void {
    const entry = this.entriesByTexture.get(texture);
    if (entry) entry.users += change;
  }

  /** Releases textures that no sprite shows and that haven't been requested for a while. */
  tidy(now: number, keepDuration: number): void {
    for (const [key, { texture, users, requestedAt }] of this.entries) {
      const isNeeded = users > 0 || now - requestedAt < keepDuration;
      if (isNeeded) continue;

      this.entries.delete(key);
      texture.source.unload();
      texture.destroy();
    }
  }

  /** Changes the pixel density and paints all pictures again. Ignores changes of less than 10 %. */
  setDensity(density: number): void {
    if (Math.abs(density / this.density - 1) < 0.1) return;
    this.density = density;
    for (const entry of this.entries.values()) this.paint(entry);
  }

  /**
   * Returns the density for something of this size in design units, limited by the largest texture that the device
   * supports.
   */
  densityFor(width: number, height: number): number {
    return Math.min(this.density, this.maxTextureSize / Math.max(width, height));
  }

  /** Paints a picture now, or after its files have loaded. */
  private paint(entry: Entry): void {
    this.tryPaint(entry, () => {
      const paint = paintOf(entry.picture);
      const hasLoaded = typeof paint === 'function';
      if (hasLoaded) this.fill(entry, paint);
      else void paint.then((loadedPaint) => runSoon(() => this.tryPaint(entry, () => this.fill(entry, loadedPaint))));
    });
  }

  /**
   * Runs `paintAction` and logs its errors. A picture that can't be painted stays empty, and all others are still
   * painted.
   */
  private tryPaint({ picture }: Entry, paintAction: () => void): void {
    try {
      paintAction();
    } catch (error) {
      log.error('picture', picture.address, 'could not be painted', error);
    }
  }

  /** Paints the picture on a canvas, and shows this in the texture. */
  private fill({ texture, picture, tone }: Entry, draw: Paint): void {
    // The texture was released before its files had loaded.
    if (texture.destroyed) return;

    const { width, height, source } = picture;
    // WebP files have one pixel per unit. With a higher density, they would only take more memory.
    const isWebp = typeof source === 'string' && source.endsWith('.webp');
    const density = Math.min(this.densityFor(width, height), isWebp ? 1 : Number.POSITIVE_INFINITY);
    const painted = paintCanvas(width, height, density, draw);
    const canvas = tone === 'grey' ? removeColour(painted) : painted;

    const oldSource = texture.source;
    texture.source = new ImageSource({
      resource: canvas,
      resolution: density,
      alphaMode: 'premultiply-alpha-on-upload',
    });

    texture.update();
    oldSource.unload();
    changes.version++;
  }
}

/** Creates a transparent texture of the picture's size. */
function emptyTexture({ width, height, fromBelow }: Picture): Texture {
  const source = Object.assign(new ImageSource({ resource: clearPixel }), { width, height });
  const rotate = fromBelow ? groupD8.MIRROR_VERTICAL : groupD8.E;
  return new Texture({ source, dynamic: true, rotate });
}

export const textures = new Textures();
preloadRequested.on((asset, loads) => {
  if (asset instanceof Label || asset instanceof Material) return;

  const texture = textures.get(asset);
  const isEmpty = texture.source.resource === clearPixel;
  if (isEmpty) loads.push(new Promise((done) => texture.once('update', done)));
});

/** Makes a picture nearly colorless and a little darker, for things that are locked or unavailable. */
function removeColour(canvas: HTMLCanvasElement): HTMLCanvasElement {
  const context = canvas.getContext('2d')!;
  // Pixels are only read where there are no filters: browsers that prevent tracking return stripes instead.
  if (context.filter) return paintCanvas(canvas.width, canvas.height, 1, (copy) => paintGrey(copy, canvas));

  const image = context.getImageData(0, 0, canvas.width, canvas.height);
  const data = image.data;
  // Each pixel has four values: red, green, blue and opacity.
  for (let i = 0; i < data.length; i += 4) {
    const [red, green, blue] = [data[i]!, data[i + 1]!, data[i + 2]!];
    // How bright the color appears. Each channel keeps only 6 % of its difference from that. Then the color gets darker
    // and slightly blue, except that black becomes a dark grey.
    const light = 0.2 * red + 0.72 * green + 0.07 * blue;
    data[i] = 0.62 * (light + 0.06 * (red - light)) + 18;
    data[i + 1] = 0.61 * (light + 0.06 * (green - light)) + 18;
    data[i + 2] = 0.66 * (light + 0.06 * (blue - light)) + 25;
  }

  context.putImageData(image, 0, 0);
  return canvas;
}

/** Paints a picture with a filter so that it looks as described above. */
function paintGrey(context: CanvasRenderingContext2D, picture: HTMLCanvasElement): void {
  context.filter = 'saturate(6%)';
  context.drawImage(picture, 0, 0);

  context.filter = 'none';
  context.globalCompositeOperation = 'source-atop';
  context.fillStyle = 'rgba(47, 44, 76, 0.38)';
  context.fillRect(0, 0, picture.width, picture.height);
}
