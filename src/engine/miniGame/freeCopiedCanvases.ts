/** How long a canvas is kept after it was copied to a texture, in milliseconds, because phones may copy it later. */
const COPY_DURATION = 1000;

/** Frees the pixels of each canvas after it was copied to a texture. They would take as much memory as all textures. */
export function freeCopiedCanvases(context: WebGL2RenderingContext): void {
  for (const name of ['texImage2D', 'texSubImage2D'] as const) {
    const copy = context[name].bind(context) as (...args: any[]) => void;
    context[name] = (...args: any[]) => {
      copy(...args);
      const source = args.at(-1);
      if (isCanvas(source)) setTimeout(() => Object.assign(source, { width: 1, height: 1 }), COPY_DURATION);
    };
  }
}

/** Whether a value is a canvas that can be freed. Textures without a picture share a canvas of one pixel. */
function isCanvas(value: unknown): value is HTMLCanvasElement {
  return typeof value === 'object' && value !== null && 'getContext' in value && (value as HTMLCanvasElement).width > 1;
}
