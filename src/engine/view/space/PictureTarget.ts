import { SRGBColorSpace, type WebGLRenderer, WebGLRenderTarget } from 'three';

/** Lets a camera draw into a texture that belongs to the interface. */
export class PictureTarget {
  private readonly target: WebGLRenderTarget;
  private readonly frame: WebGLFramebuffer;
  private readonly depth: WebGLRenderbuffer;

  constructor(
    private readonly renderer: WebGLRenderer,
    private readonly context: WebGL2RenderingContext,
    readonly texture: WebGLTexture,
    width: number,
    height: number,
  ) {
    this.target = new WebGLRenderTarget(width, height);
    this.frame = context.createFramebuffer();
    this.depth = context.createRenderbuffer();
    context.bindFramebuffer(context.FRAMEBUFFER, this.frame);
    context.framebufferTexture2D(context.FRAMEBUFFER, context.COLOR_ATTACHMENT0, context.TEXTURE_2D, texture, 0);
    context.bindRenderbuffer(context.RENDERBUFFER, this.depth);
    context.renderbufferStorage(context.RENDERBUFFER, context.DEPTH_COMPONENT24, width, height);
    context.framebufferRenderbuffer(context.FRAMEBUFFER, context.DEPTH_ATTACHMENT, context.RENDERBUFFER, this.depth);
    // Colours as on the screen; the library does that only for this kind of target, and types neither.
    this.target.texture.colorSpace = SRGBColorSpace;
    Object.assign(this.target, { isXRRenderTarget: true });
    (renderer as any).setRenderTargetFramebuffer(this.target, this.frame);
  }

  draw(scene: () => void): void {
    this.renderer.setRenderTarget(this.target);
    scene();
    this.renderer.setRenderTarget(null);
  }

  dispose(): void {
    this.context.deleteFramebuffer(this.frame);
    this.context.deleteRenderbuffer(this.depth);
  }
}
