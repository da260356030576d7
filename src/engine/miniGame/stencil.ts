import 'pixi.js/filters';
import { AlphaMask, Container } from 'pixi.js';

/** The platform doesn't promise a stencil buffer. Without one, masks are drawn into textures, which takes longer. */
export function replaceMissingStencil(context: WebGL2RenderingContext): void {
  const hasStencil = context.getParameter(context.STENCIL_BITS) > 0;
  if (!hasStencil) AlphaMask.test = (mask) => mask instanceof Container;
}
