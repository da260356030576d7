/** How long a canvas is kept after it was copied to a texture, in milliseconds, because phones may copy it later. */
const COPY_DURATION = 1000;

/**
 * Changes the two functions that copy canvases to textures, so that they also free the pixels of the canvas afterwards.
 * Otherwise, the canvases would take as much memory as all textures.
 */
export function freeCopiedCanvases(context: WebGL2RenderingContext): void {
  for (const name of ['texImage2D', 'texSubImage2D'] as const) {
    const copyToTexture = context[name].bind(context) as (...args: any[]) => void;

    context[name] = (...args: any[]) => {
      copyToTexture(...args);

      const source = args.at(-1);
      if (isCanvas(source)) setTimeout(() => freePixels(source), COPY_DURATION);
    };
  }
}

function freePixels(canvas: HTMLCanvasElement): void {
  canvas.width = 1;
  canvas.height = 1;
}

/** Whether a value is a canvas that can be freed. Textures without a picture share a canvas of one pixel. */
function isCanvas(value: unknown): value is HTMLCanvasElement {
  return typeof value === 'object' && value !== null && 'getContext' in value && (value as HTMLCanvasElement).width > 1;
}
