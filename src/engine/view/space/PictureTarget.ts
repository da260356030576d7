import { SRGBColorSpace, type WebGLRenderer, WebGLRenderTarget } from 'three';

/** Lets a camera draw into the texture of a picture, with antialiasing. */
export class PictureTarget {
  private readonly target: WebGLRenderTarget;
  /**
   * The scene is drawn into the first frame buffer, with several samples per pixel. These are then merged into the
   * second one.
   */
  private readonly frames: readonly [drawn: WebGLFramebuffer, shown: WebGLFramebuffer];
  private readonly buffers: readonly [color: WebGLRenderbuffer, depth: WebGLRenderbuffer];

  constructor(
    private readonly renderer: WebGLRenderer,
    private readonly context: WebGL2RenderingContext,
    readonly texture: WebGLTexture,
    private readonly width: number,
    private readonly height: number,
  ) {
    const gl = context;
    this.frames = [gl.createFramebuffer(), gl.createFramebuffer()];

    // The second frame buffer writes into the picture's texture.
    gl.bindFramebuffer(gl.FRAMEBUFFER, this.frames[1]);
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, texture, 0);

    // The first one has buffers of its own, for color and depth.
    gl.bindFramebuffer(gl.FRAMEBUFFER, this.frames[0]);
    this.buffers = [
      this.addBuffer(gl.COLOR_ATTACHMENT0, gl.RGBA8),
      this.addBuffer(gl.DEPTH_ATTACHMENT, gl.DEPTH_COMPONENT24),
    ];

    this.target = new WebGLRenderTarget(width, height);
    // Makes the colors the same as on the screen. The 3D library converts them only for render targets with this flag.
    // Its types contain neither the flag nor the method below.
    this.target.texture.colorSpace = SRGBColorSpace;
    Object.assign(this.target, { isXRRenderTarget: true });
    (renderer as any).setRenderTargetFramebuffer(this.target, this.frames[0]);
  }

  /** Calls `drawScene`, and shows in the picture what it draws. */
  draw(drawScene: () => void): void {
    const { context: gl, width, height } = this;
    this.renderer.setRenderTarget(this.target);
    drawScene();
    this.renderer.setRenderTarget(null);

    // The scene was drawn with several samples per pixel. Copying it to the picture also merges these samples.
    const [drawnFrame, shownFrame] = this.frames;
    gl.bindFramebuffer(gl.READ_FRAMEBUFFER, drawnFrame);
    gl.bindFramebuffer(gl.DRAW_FRAMEBUFFER, shownFrame);
    gl.blitFramebuffer(0, 0, width, height, 0, 0, width, height, gl.COLOR_BUFFER_BIT, gl.NEAREST);
    this.renderer.resetState();
  }

  dispose(): void {
    for (const frame of this.frames) this.context.deleteFramebuffer(frame);
    for (const buffer of this.buffers) this.context.deleteRenderbuffer(buffer);
  }

  /** Adds a buffer with four samples per pixel to the current frame buffer. */
  private addBuffer(attachmentPoint: GLenum, format: GLenum): WebGLRenderbuffer {
    const gl = this.context;
    const buffer = gl.createRenderbuffer();
    gl.bindRenderbuffer(gl.RENDERBUFFER, buffer);
    gl.renderbufferStorageMultisample(gl.RENDERBUFFER, 4, format, this.width, this.height);
    gl.framebufferRenderbuffer(gl.FRAMEBUFFER, attachmentPoint, gl.RENDERBUFFER, buffer);
    return buffer;
  }
}
