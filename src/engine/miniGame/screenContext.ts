/** What WebGL 2 requires of every graphics card. */
const HIGH_PRECISION: WebGLShaderPrecisionFormat = { rangeMin: 127, rangeMax: 127, precision: 23 };

/** Lets a context answer two questions of the drawing libraries for which some phones return null. */
export function completeScreenContext(
  context: WebGL2RenderingContext,
  requested: WebGLContextAttributes,
): WebGL2RenderingContext {
  const attributes = context.getContextAttributes() ?? requested;
  const getPrecision = context.getShaderPrecisionFormat.bind(context);
  context.getContextAttributes = () => attributes;
  context.getShaderPrecisionFormat = (shader, precision) => getPrecision(shader, precision) ?? HIGH_PRECISION;
  return context;
}

/**
 * Returns the context of a hidden canvas, on which phones may not offer WebGL. The drawing library only uses it to find
 * out what the graphics card can do, and then ends it with an extension. So this is the screen's context without
 * extensions.
 */
export const hiddenContext = (screen: WebGL2RenderingContext): WebGL2RenderingContext =>
  new Proxy(screen, {
    get(_screen, name: keyof WebGL2RenderingContext) {
      if (name === 'getExtension') return () => null;
      const member = screen[name];
      return typeof member === 'function' ? member.bind(screen) : member;
    },
  });
