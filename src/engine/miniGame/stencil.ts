import 'pixi.js/filters';
import { AlphaMask, Container, type WebGLRenderer } from 'pixi.js';

/** The platform doesn't promise a stencil buffer. Without one, masks are drawn into textures, which takes longer. */
export function replaceMissingStencil({ gl, renderTarget }: WebGLRenderer): void {
  const hasStencil = gl.getParameter(gl.STENCIL_BITS) > 0;
  if (hasStencil) return;

  AlphaMask.test = (mask) => mask instanceof Container;

  // After the drawing library has drawn a mask, it continues on the screen. But inside another mask, it has to continue
  // on the texture of that one.
  const push = renderTarget.push.bind(renderTarget);
  const pop = renderTarget.pop.bind(renderTarget);
  let outerTarget: ReturnType<typeof renderTarget.getBindState>;

  renderTarget.push = (options: any) => {
    if (renderTarget.renderTarget) outerTarget = renderTarget.getBindState();
    return push(options);
  };
  renderTarget.pop = () => {
    pop();
    return renderTarget.bind(outerTarget);
  };
}
