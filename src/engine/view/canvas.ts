import { files } from '../assets/files.ts';
import { publishedUrl } from '../assets/publishedUrl.ts';
import { log } from '../log.ts';
import { onlineOrTimeout, RETRY_DELAY } from '../onlineOrTimeout.ts';
import type { Paint, Picture } from '../Picture.ts';
import { groupOf } from './groupOf.ts';

/** Allows for rounding errors in products that should be whole numbers. */
const ROUNDING = 1e-6;
/**
 * How long a file may take to load, as a multiple of the pause before the next attempt. On a dead connection a browser
 * would wait for minutes and delay other requests.
 */
const TIMEOUT_FACTOR = 10;

/**
 * Creates a canvas and calls `draw` to paint on it. `width` and `height` are in design units, with `density` pixels per
 * unit. The canvas is rounded up to whole pixels, and the painting is stretched to fill it.
 */
export function paintCanvas(width: number, height: number, density: number, draw: Paint): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.ceil(width * density - ROUNDING));
  canvas.height = Math.max(1, Math.ceil(height * density - ROUNDING));

  const context = canvas.getContext('2d')!;
  context.scale(canvas.width / width, canvas.height / height);
  draw(context, width, height);

  return canvas;
}

/** Returns the function that paints a picture, or null if any of its files hasn't loaded yet. */
export function paintNow({ source }: Picture): Paint | null {
  if (typeof source === 'function') return source;

  const files = filesOf(source);
  const images = files.map((file) => loadedImages.get(file)).filter((image) => !!image);
  const haveAllLoaded = images.length === files.length;
  return haveAllLoaded ? paintWith(source, images) : null;
}

/** Returns the function that paints a picture, or a promise of it while files are loading. */
export function paintOf(picture: Picture): Paint | Promise<Paint> {
  const loadedPaint = paintNow(picture);
  if (loadedPaint) return loadedPaint;

  // Code that paints a picture is always ready, so this one needs files.
  const source = picture.source as FileSource;
  return Promise.all(filesOf(source).map(loadImage)).then((images) => paintWith(source, images));
}

type FileSource = Exclude<Picture['source'], Paint>;

const filesOf = (source: FileSource): readonly string[] => (typeof source === 'string' ? [source] : source.files);

/** Returns the function that paints a picture with the images from its files. */
function paintWith(source: FileSource, images: HTMLImageElement[]): Paint {
  if (typeof source === 'string') return (canvas, width, height) => canvas.drawImage(images[0]!, 0, 0, width, height);
  return (canvas) => source.paint(canvas, images);
}

const loadedImages = new Map<string, HTMLImageElement>();
const images = new Map<string, Promise<HTMLImageElement>>();

/** Removes all images from memory. Those that are needed again are loaded again. */
export function releaseImages(): void {
  for (const url of loadedImages.keys()) images.delete(url);
  loadedImages.clear();
}

/** Loads an image file. Later calls return the same image. */
function loadImage(url: string): Promise<HTMLImageElement> {
  const load = images.get(url) ?? loadWithRetries(url);
  images.set(url, load);
  return load;
}

/** Loads an image and retries until it succeeds, so that no images are missing after a short loss of connection. */
async function loadWithRetries(url: string, retryDelay = RETRY_DELAY): Promise<HTMLImageElement> {
  try {
    // The part after "#" names a group in the drawing.
    const source = url.includes('#') ? await groupOf(url) : publishedUrl(url);
    const image = await files.image(source, TIMEOUT_FACTOR * retryDelay);
    loadedImages.set(url, image);
    return image;
  } catch {
    log.warn('picture', url, 'could not be loaded');
    await onlineOrTimeout(retryDelay);
    return loadWithRetries(url, 2 * retryDelay);
  }
}
