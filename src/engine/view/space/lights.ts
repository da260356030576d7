import { CanvasTexture, SRGBColorSpace } from 'three';

type Rgb = readonly [number, number, number];

/** A soft window of light on the ball, at a place of the surface's normal. */
interface Spot {
  x: number;
  y: number;
  width: number;
  height: number;
  strength: number;
  color: string;
}

/** How a material looks from every side, lit from one direction. There are no lights in space, only these balls. */
interface Light {
  light: string;
  middle: string;
  dark: string;
  /** Below this part the colour goes from dark to middle, above it to light. */
  split: number;
  from: Rgb;
  spots: Spot[];
  rim?: readonly [strength: number, color: string];
}

const spot = (x: number, y: number, width: number, height: number, strength: number, color: string): Spot => ({
  x,
  y,
  width,
  height,
  strength,
  color,
});

const LIGHTS: Record<string, Light> = {
  ivory: {
    light: '#FFFBF0',
    middle: '#F6E9CF',
    dark: '#BE9C72',
    split: 0.6,
    from: [-0.12, 0.72, 0.68],
    spots: [spot(-0.15, 0.3, 0.7, 0.07, 0.5, '#FFFFFF')],
    rim: [0.05, '#FFC890'],
  },
  hand: {
    light: '#FFFDF5',
    middle: '#F6E8CC',
    dark: '#CBA878',
    split: 0.62,
    from: [-0.1, -0.25, 0.96],
    spots: [spot(0, 0.12, 0.9, 0.1, 0.75, '#FFFFFF')],
  },
  jade: {
    light: '#3CCB96',
    middle: '#17946C',
    dark: '#064236',
    split: 0.66,
    from: [-0.2, 0.6, 0.75],
    spots: [spot(-0.1, 0.36, 0.8, 0.06, 0.6, '#D8FFEA')],
    rim: [0.12, '#7CE8C0'],
  },
  lacquer: {
    light: '#B3262A',
    middle: '#8A1820',
    dark: '#2A0510',
    split: 0.72,
    from: [-0.25, 0.7, 0.66],
    spots: [spot(-0.1, 0.38, 0.9, 0.05, 0.6, '#FFB088')],
    rim: [0.12, '#FF8A5C'],
  },
  gold: {
    light: '#FFDF7A',
    middle: '#EFA02A',
    dark: '#5E2606',
    split: 0.72,
    from: [-0.25, 0.7, 0.66],
    spots: [spot(-0.1, 0.4, 0.9, 0.07, 0.9, '#FFFBE0')],
    rim: [0.2, '#FFD98A'],
  },
  night: {
    light: '#34326E',
    middle: '#232150',
    dark: '#080618',
    split: 0.66,
    from: [-0.3, 0.7, 0.65],
    spots: [spot(-0.1, 0.4, 0.9, 0.06, 0.35, '#B8B8F0')],
    rim: [0.1, '#8A90E0'],
  },
};

const SIZE = 256;
const balls = new Map<string, CanvasTexture>();

/** The ball picture of a light, painted once. */
export function ballOf(name: string): CanvasTexture {
  let ball = balls.get(name);
  if (!ball) {
    ball = new CanvasTexture(paintBall(LIGHTS[name] ?? LIGHTS.ivory!));
    ball.colorSpace = SRGBColorSpace;
    balls.set(name, ball);
  }
  return ball;
}

function paintBall(light: Light): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = SIZE;
  const context = canvas.getContext('2d')!;
  const image = context.createImageData(SIZE, SIZE);
  for (let row = 0; row < SIZE; row++) {
    for (let column = 0; column < SIZE; column++) {
      const normal = normalAt(((column + 0.5) / SIZE) * 2 - 1, 1 - ((row + 0.5) / SIZE) * 2);
      image.data.set([...shade(light, normal), 255], (row * SIZE + column) * 4);
    }
  }
  context.putImageData(image, 0, 0);
  return canvas;
}

function normalAt(x: number, y: number): Rgb {
  const reach = Math.min(1, 0.999 / Math.hypot(x, y));
  const [nx, ny] = [x * reach, y * reach];
  return [nx, ny, Math.sqrt(1 - nx * nx - ny * ny)];
}

function shade(light: Light, [x, y, z]: Rgb): Rgb {
  const length = Math.hypot(...light.from);
  const towards = ((x * light.from[0] + y * light.from[1] + z * light.from[2]) / length) * 0.5 + 0.5;
  const { split } = light;
  let color =
    towards < split
      ? mix(rgb(light.dark), rgb(light.middle), towards / split)
      : mix(rgb(light.middle), rgb(light.light), (towards - split) / (1 - split));
  for (const each of light.spots) {
    const away = Math.max(Math.abs(x - each.x) / each.width, Math.abs(y - each.y) / each.height);
    const near = Math.min(Math.max((1.15 - away) / 0.65, 0), 1);
    color = glow(color, each.color, near * near * (3 - 2 * near) * each.strength, 0.6);
  }
  if (light.rim) color = glow(color, light.rim[1], (1 - z) ** 3 * light.rim[0], 0.5);
  return color;
}

const rgb = (hex: string): Rgb => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)) as unknown as Rgb;
const mix = (a: Rgb, b: Rgb, part: number): Rgb =>
  a.map((value, i) => value + (b[i]! - value) * part) as unknown as Rgb;
const glow = (color: Rgb, hex: string, strength: number, cover: number): Rgb =>
  rgb(hex).map((value, i) => Math.min(255, color[i]! + (value - color[i]! * cover) * strength)) as unknown as Rgb;
