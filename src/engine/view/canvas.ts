import type { Paint, Picture } from '../Picture.ts';

/** A canvas of that many design units at a density, painted in design units. */
export function paintCanvas(width: number, height: number, density: number, draw: Paint): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.ceil(width * density));
  canvas.height = Math.max(1, Math.ceil(height * density));
  const context = canvas.getContext('2d')!;
  context.scale(density, density);
  draw(context, width, height);
  return canvas;
}

/** How a picture is painted; a promise while its files are on their way. */
export function paintOf({ source }: Picture): Paint | Promise<Paint> {
  if (typeof source === 'function') return source;
  if (typeof source === 'string') {
    return loadImage(source).then((image) => (canvas, width, height) => {
      canvas.drawImage(image, 0, 0, width, height);
    });
  }
  return Promise.all(source.files.map(loadImage)).then((images) => (canvas) => source.paint(canvas, images));
}

const images = new Map<string, Promise<HTMLImageElement>>();

function loadImage(url: string): Promise<HTMLImageElement> {
  let load = images.get(url);
  if (!load) {
    load = new Promise((done, fail) => {
      const image = new Image();
      image.crossOrigin = 'anonymous';
      image.onload = () => done(image);
      image.onerror = () => {
        images.delete(url);
        fail(new Error(url));
      };
      image.src = url;
    });
    images.set(url, load);
  }
  return load;
}
