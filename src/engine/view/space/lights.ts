import { CanvasTexture, SRGBColorSpace } from 'three';
import type { Light } from '../../space/Material.ts';

type Triple = readonly [number, number, number];

/**
 * A soft rectangular highlight on a painted `Ball`. `x` and `y` are its center, from -1 at the left and bottom edges of
 * the ball to 1 at the right and top edges.
 */
type Spot = readonly [x: number, y: number, width: number, height: number, strength: number, color: string];

/**
 * The lighting of a material, painted as a picture of a lit ball (a matcap). Each surface gets the color that the ball
 * has where it faces the same way.
 */
interface Ball {
  /**
   * Colors from the side facing away from the light to the side facing it. The middle one is at `split`, from 0 to 1.
   */
  colors: readonly [dark: string, middle: string, light: string];
  split: number;
  from: Triple;
  spots: readonly Spot[];
  rim?: readonly [strength: number, color: string];
}

/**
 * Level surfaces on a table get their color from a point of the ball that is 0.69 of its radius above the middle. The
 * player's own upright tiles get theirs from half a radius below the middle. A highlight at one of these two points
 * would brighten the whole surface, so there are none.
 */
const BALLS: Record<Light, Ball> = {
  ivory: {
    colors: ['#BE9C72', '#F6E9CF', '#FFFBF0'],
    split: 0.6,
    from: [-0.12, 0.72, 0.68],
    spots: [[-0.15, 0.3, 0.7, 0.07, 0.5, '#FFFFFF']],
    rim: [0.05, '#FFC890'],
  },
  hand: {
    colors: ['#CBA878', '#F6E8CC', '#FFFDF5'],
    split: 0.62,
    from: [-0.1, -0.25, 0.96],
    spots: [[0, 0.12, 0.9, 0.1, 0.75, '#FFFFFF']],
  },
  jade: {
    colors: ['#064236', '#17946C', '#3CCB96'],
    split: 0.66,
    from: [-0.2, 0.6, 0.75],
    spots: [
      [-0.1, 0.36, 0.8, 0.06, 0.6, '#D8FFEA'],
      [-0.62, 0.3, 0.06, 0.5, 0.35, '#B8FFE0'],
    ],
    rim: [0.12, '#7CE8C0'],
  },
  porcelain: {
    colors: ['#0A2450', '#2A64B8', '#6FB0F0'],
    split: 0.66,
    from: [-0.2, 0.6, 0.75],
    spots: [[-0.1, 0.36, 0.8, 0.06, 0.6, '#E4F2FF']],
    rim: [0.12, '#9CCBFF'],
  },
  cinnabar: {
    colors: ['#4A0A10', '#B8322C', '#EE6A54'],
    split: 0.66,
    from: [-0.2, 0.6, 0.75],
    spots: [[-0.1, 0.36, 0.8, 0.06, 0.6, '#FFE2D4']],
    rim: [0.12, '#FFA890'],
  },
  lacquer: {
    colors: ['#2A0510', '#8A1820', '#B3262A'],
    split: 0.72,
    from: [-0.25, 0.7, 0.66],
    spots: [
      [-0.1, 0.38, 0.9, 0.05, 0.6, '#FFB088'],
      [0.5, 0.42, 0.06, 0.4, 0.3, '#FF9A70'],
    ],
    rim: [0.12, '#FF8A5C'],
  },
  gold: {
    colors: ['#5E2606', '#EFA02A', '#FFDF7A'],
    split: 0.72,
    from: [-0.25, 0.7, 0.66],
    spots: [
      [-0.1, 0.4, 0.9, 0.07, 0.9, '#FFFBE0'],
      [0.5, 0.42, 0.08, 0.4, 0.5, '#FFF0B0'],
      [-0.55, 0.42, 0.08, 0.4, 0.6, '#FFF8D0'],
    ],
    rim: [0.2, '#FFD98A'],
  },
  night: {
    colors: ['#080618', '#232150', '#34326E'],
    split: 0.66,
    from: [-0.3, 0.7, 0.65],
    spots: [[-0.1, 0.4, 0.9, 0.06, 0.35, '#B8B8F0']],
    rim: [0.1, '#8A90E0'],
  },
};

/** Index of the color in a `Spot`. */
const SPOT_COLOR = 5;
const NO_RIM = [0, '#000000'] as const;
/** How much of a pixel's own color a highlight, or the light at the rim, covers at full strength, from 0 to 1. */
const SPOT_COVERAGE = 0.6;
const RIM_COVERAGE = 0.5;
const BALL_SIZE = 256;
const ballTextures = new Map<Light, CanvasTexture>();

/** Returns the picture of a lit ball that a material with this lighting needs. Each picture is painted only once. */
export function ballOf(light: Light): CanvasTexture {
  let ball = ballTextures.get(light);
  if (!ball) {
    ball = new CanvasTexture(paintBall(BALLS[light]));
    ball.colorSpace = SRGBColorSpace;
    ballTextures.set(light, ball);
  }

  return ball;
}

/** Paints the picture of a lit ball, which fills a square canvas. */
function paintBall(ball: Ball): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = BALL_SIZE;
  canvas.height = BALL_SIZE;

  const context = canvas.getContext('2d')!;
  const image = context.createImageData(BALL_SIZE, BALL_SIZE);
  const shade = createShader(ball);
  for (let row = 0; row < BALL_SIZE; row++) {
    for (let column = 0; column < BALL_SIZE; column++) {
      // The middle of the pixel, from -1 to 1, with y pointing up.
      const x = ((column + 0.5) / BALL_SIZE) * 2 - 1;
      const y = 1 - ((row + 0.5) / BALL_SIZE) * 2;

      // Pixels outside the ball get the color of its nearest edge.
      const scale = Math.min(1, 0.999 / Math.hypot(x, y));

      // Each pixel has four values: red, green, blue and opacity.
      const offset = 4 * (row * BALL_SIZE + column);
      shade(x * scale, y * scale, image.data, offset);
    }
  }

  context.putImageData(image, 0, 0);

  return canvas;
}

/**
 * Returns a function that writes the color of one point of the ball into the image data. Everything that is the same
 * for the whole ball is computed beforehand.
 */
function createShader({ colors, split, from, spots, rim }: Ball) {
  const [dark, middle, light] = colors.map(rgb) as [Triple, Triple, Triple];
  const length = Math.hypot(...from);
  const highlights = spots.map((spot) => ({ spot, color: rgb(spot[SPOT_COLOR]) }));
  const [rimStrength, rimColor] = rim ?? NO_RIM;
  const rimLight = rgb(rimColor);

  return (x: number, y: number, data: Uint8ClampedArray, offset: number): void => {
    // How far the point is in front of the ball's middle: 1 in the middle of the picture, 0 at the edge of the ball.
    const z = Math.sqrt(1 - x * x - y * y);

    // From 0, where the ball faces away from the light, to 1, where it faces the light.
    const lightAmount = (x * from[0] + y * from[1] + z * from[2]) / length / 2 + 0.5;

    if (lightAmount < split) mixColors(data, offset, dark, middle, lightAmount / split);
    else mixColors(data, offset, middle, light, (lightAmount - split) / (1 - split));

    for (const { spot, color } of highlights) addLight(data, offset, color, strengthAt(spot, x, y), SPOT_COVERAGE);

    // The rim is lit more strongly towards the edge of the ball.
    addLight(data, offset, rimLight, (1 - z) ** 3 * rimStrength, RIM_COVERAGE);

    // The fourth value is the opacity.
    data[offset + 3] = 255;
  };
}

/** Sets a pixel to a color between two others. With a `progress` of 0 it is the first one, with 1 the second one. */
function mixColors(data: Uint8ClampedArray, offset: number, start: Triple, end: Triple, progress: number): void {
  for (let i = 0; i < 3; i++) data[offset + i] = start[i]! + (end[i]! - start[i]!) * progress;
}

/** Returns how strong a highlight is at a point of the ball. Highlights fade smoothly at their edges. */
function strengthAt([spotX, spotY, width, height, strength]: Spot, x: number, y: number): number {
  // 1 at the edge of the rectangle.
  const distance = Math.max(Math.abs(x - spotX) / width, Math.abs(y - spotY) / height);
  // 1 in the inner half, 0 from slightly outside the edge.
  const closeness = Math.min(Math.max((1.15 - distance) / 0.65, 0), 1);
  // A curve that starts and ends gently.
  const smoothCloseness = closeness * closeness * (3 - 2 * closeness);
  return smoothCloseness * strength;
}

/** Adds light to a pixel. The light partly covers the pixel's own color. */
function addLight(data: Uint8ClampedArray, offset: number, color: Triple, strength: number, coverage: number): void {
  if (!strength) return;

  for (let i = 0; i < 3; i++) {
    const ownColor = data[offset + i]!;
    data[offset + i] = ownColor + (color[i]! - ownColor * coverage) * strength;
  }
}

/** Converts a color like "#rrggbb" to its red, green and blue, from 0 to 255. */
function rgb(hex: string): Triple {
  const channelAt = (offset: number) => Number.parseInt(hex.slice(offset, offset + 2), 16);
  return [channelAt(1), channelAt(3), channelAt(5)];
}
