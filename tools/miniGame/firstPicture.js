// The first lines of a mini-game. They show a picture, because the client needs a moment to start.

/** The first canvas is the screen. */
const canvas = wx.createCanvas();
GameGlobal.firstCanvas = canvas;
const PICTURE = 'first/art/mark-emblem.png';
/** Height of the picture, as a part of the screen's height. */
const PICTURE_HEIGHT = 0.3;
/** The client gets the same context later, so these are the options that it needs. */
const CONTEXT_OPTIONS = { alpha: false, antialias: true, depth: true, stencil: true };
/** The same as in `src/engine/miniGame/page.ts`, because the canvas would be cleared if the client changed its size. */
const MAX_PIXEL_RATIO = 2;

const VERTEX_SHADER = `#version 300 es
  uniform vec2 size;
  out vec2 place;
  void main() {
    vec2 corner = vec2(gl_VertexID % 2, gl_VertexID / 2);
    place = vec2(corner.x, 1.0 - corner.y);
    gl_Position = vec4((2.0 * corner - 1.0) * size, 0.0, 1.0);
  }`;
const FRAGMENT_SHADER = `#version 300 es
  precision mediump float;
  uniform sampler2D picture;
  uniform vec3 background;
  in vec2 place;
  out vec4 color;
  void main() {
    vec4 point = texture(picture, place);
    color = vec4(mix(background, point.rgb, point.a), 1.0);
  }`;
const BACKGROUND = [0x12 / 255, 0x07 / 255, 0x1f / 255];

/** Resolves once the player sees the picture, or if it can't be shown. */
GameGlobal.firstPicture = new Promise((done) => {
  const image = wx.createImage();
  image.onerror = (error) => {
    console.warn('The first picture could not be loaded.', error);
    done(undefined);
  };
  image.onload = () =>
    requestAnimationFrame(() => {
      // The client's code blocks the screen for a while, so it has to wait until this frame is shown.
      requestAnimationFrame(() => setTimeout(done));
      drawPicture(image);
    });
  image.src = PICTURE;
});

/** Draws the picture in the middle of the screen. Leaves nothing behind that could disturb the client's own drawing. */
function drawPicture(image) {
  const { windowWidth, windowHeight, pixelRatio } = wx.getWindowInfo();
  const ratio = Math.min(pixelRatio, MAX_PIXEL_RATIO);
  // The game is always in landscape format, but at the start some phones still report an upright screen.
  canvas.width = Math.round(Math.max(windowWidth, windowHeight) * ratio);
  canvas.height = Math.round(Math.min(windowWidth, windowHeight) * ratio);
  const gl = canvas.getContext('webgl2', CONTEXT_OPTIONS);
  // The client tells the player about this.
  if (!gl) return;

  const program = gl.createProgram();
  for (const [kind, source] of [
    [gl.VERTEX_SHADER, VERTEX_SHADER],
    [gl.FRAGMENT_SHADER, FRAGMENT_SHADER],
  ]) {
    const shader = gl.createShader(kind);
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
    gl.deleteShader(shader);
  }
  gl.linkProgram(program);
  gl.useProgram(program);

  const texture = gl.createTexture();
  gl.bindTexture(gl.TEXTURE_2D, texture);
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
  gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, image);

  const width = (PICTURE_HEIGHT * (image.width / image.height) * canvas.height) / canvas.width;
  gl.uniform2f(gl.getUniformLocation(program, 'size'), width, PICTURE_HEIGHT);
  gl.uniform3fv(gl.getUniformLocation(program, 'background'), BACKGROUND);
  gl.viewport(0, 0, canvas.width, canvas.height);
  gl.clearColor(...BACKGROUND, 1);
  gl.clear(gl.COLOR_BUFFER_BIT);
  gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4);

  gl.clearColor(0, 0, 0, 0);
  gl.useProgram(null);
  gl.deleteProgram(program);
  gl.deleteTexture(texture);
}
