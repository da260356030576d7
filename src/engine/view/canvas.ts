import type { Paint, Picture } from '../Picture.ts';
import { groupOf } from './groupOf.ts';

/** Products that should be whole aren't quite. */
const ROUNDING = 1e-6;

/** A canvas of that many design units at a density, painted in design units up to its last pixel. */
export function paintCanvas(width: number, height: number, density: number, draw: Paint): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.ceil(width * density - ROUNDING));
  canvas.height = Math.max(1, Math.ceil(height * density - ROUNDING));
  const context = canvas.getContext('2d')!;
  context.scale(canvas.width / width, canvas.height / height);
  draw(context, width, height);
  return canvas;
}

/** How a picture is painted; a promise while its files are on their way. */
export function paintOf({ source }: Picture): Paint | Promise<Paint> {
  if (typeof source === 'function') return source;
  if (typeof source === 'string') {
    const paint =
      (image: HTMLImageElement): Paint =>
      (canvas, width, height) =>
        canvas.drawImage(image, 0, 0, width, height);
    const here = loaded.get(source);
    return here ? paint(here) : loadImage(source).then(paint);
  }
  return Promise.all(source.files.map(loadImage)).then((images) => (canvas) => source.paint(canvas, images));
}

const loaded = new Map<string, HTMLImageElement>();
const images = new Map<string, Promise<HTMLImageElement>>();

function loadImage(url: string): Promise<HTMLImageElement> {
  let load = images.get(url);
  if (!load) {
    load = new Promise((done, fail) => {
      const image = new Image();
      image.crossOrigin = 'anonymous';
      image.onload = () => {
        loaded.set(url, image);
        done(image);
      };
      const failed = () => {
        images.delete(url);
        fail(new Error(url));
      };
      image.onerror = failed;
      const show = (source: string) => {
        image.src = source;
      };
      if (url.includes('#')) groupOf(url).then(show, failed);
      else show(url);
    });
    images.set(url, load);
  }
  return load;
}
