import { type Drawing, registerPictures } from '../../../engine/assets/pictures.ts';
import {
  begonia,
  type Canvas,
  drawBox,
  drawDisc,
  drawShape,
  radialGradient,
  verticalGradient,
  withAlpha,
} from '../../../ui/kit/brush.ts';
import type { CardColors } from '../../main/cardSkin.ts';
import { CARD_COLORS } from '../../rooms/coin/roomCard.ts';
import { LIVE_SIZE } from './lives.ts';
import { COVER_SIZE } from './videos.ts';

const [JADE, BLUE, VIOLET, RED, GOLD] = CARD_COLORS as [CardColors, CardColors, CardColors, CardColors, CardColors];

/** Covers of videos that show tiles in a slight arc. */
const TILE_COVERS: Record<string, readonly [CardColors, ...tiles: number[]]> = {
  tiles: [RED, 10, 21, 32, 5],
  sorting: [JADE, 22, 23, 24, 36, 37],
  claims: [BLUE, 6, 6, 6],
  waiting: [GOLD, 33, 34, 35, 36],
  danger: [VIOLET, 7, 25, 1],
  flush: [JADE, 11, 12, 13, 14, 15, 16],
};
/** Covers of live streams that show the figure of a streamer. */
const FIGURE_COVERS: Record<string, readonly [CardColors, figure: string]> = {
  panda: [JADE, 'panda-greeting'],
  fox: [VIOLET, 'fox-happy'],
  cat: [RED, 'cat-greeting'],
};

/** The flowers on a cover: the center of each as a fraction of the width and height, and its radius. */
const PETALS = [
  [0.08, 0.2, 22],
  [0.94, 0.24, 30],
  [0.16, 0.86, 28],
  [0.86, 0.9, 18],
] as const;

function paintBackground(
  canvas: Canvas,
  [width, height]: readonly [number, number],
  [top, middle, bottom]: CardColors,
): void {
  canvas.beginPath();
  canvas.roundRect(0, 0, width, height, 12);
  canvas.clip();
  drawBox(canvas, 0, 0, width, height, 0, verticalGradient(top, middle, bottom));

  for (const [x, y, size] of PETALS) {
    drawShape(canvas, begonia(width * x, height * y, size), [0, 0, width, height], '#ffffff', { line: 3, alpha: 0.2 });
  }

  const light = radialGradient([0.5, 0.5, 0.5], [0, withAlpha('#FFF6D0', 0.8)], [1, withAlpha('#FFF0B8', 0)]);
  drawDisc(canvas, width / 2, height / 2, Math.min(width, height) * 0.7, light);
}

/** Returns the cover of a video, with some tiles that are arranged like a fan. */
function tileCover(name: string): Drawing | null {
  const [colors, ...tiles] = TILE_COVERS[name] ?? [];
  if (!colors) return null;

  const [width, height] = COVER_SIZE;
  const tileWidth = Math.min(60, (width - 24) / tiles.length);
  const middleIndex = (tiles.length - 1) / 2;

  // The first file is a blank tile, on which each of the other files is painted.
  const files = ['body', ...tiles].map((tile) => `/art/tiles/tile-${tile}.svg`);
  const paint = (canvas: Canvas, [blankTile, ...faces]: readonly CanvasImageSource[]) => {
    paintBackground(canvas, COVER_SIZE, colors);
    for (const [index, face] of faces.entries()) {
      paintTileInArc(canvas, [blankTile!, face], { tileWidth, stepsFromMiddle: index - middleIndex });
    }
  };

  return { width, height, source: { files, paint } };
}

/**
 * Paints one of the tiles on a cover, which are arranged like a fan. The further a tile is from the middle, the more it
 * is tilted.
 */
function paintTileInArc(
  canvas: Canvas,
  layers: readonly CanvasImageSource[],
  { tileWidth, stepsFromMiddle }: { tileWidth: number; stepsFromMiddle: number },
): void {
  const [width, height] = COVER_SIZE;
  const x = width / 2 + stepsFromMiddle * tileWidth;
  const drop = 3 * stepsFromMiddle ** 2;
  const y = height / 2 + drop;

  // Turn the tile around its middle, which is at (0, 0) after `translate`.
  canvas.save();
  canvas.translate(x, y);
  canvas.rotate(stepsFromMiddle * 0.06);

  const left = -tileWidth / 2;
  const top = tileWidth * -0.68;
  const tileHeight = tileWidth * 1.37;
  for (const layer of layers) canvas.drawImage(layer, left, top, tileWidth, tileHeight);
  canvas.restore();
}

/** Returns the cover of a live stream, with the figure of the streamer. */
function figureCover(name: string): Drawing | null {
  const [colors, figure] = FIGURE_COVERS[name] ?? [];
  if (!colors) return null;

  const [width, height] = LIVE_SIZE;
  const paint = (canvas: Canvas, [image]: readonly CanvasImageSource[]) => {
    paintBackground(canvas, LIVE_SIZE, colors);

    // The figure is in the middle. Its lowest part is below the edge of the cover.
    const [figureWidth, figureHeight, visibleHeight] = [300, 317, 310];
    const x = (width - figureWidth) / 2;
    const y = height - visibleHeight;
    canvas.drawImage(image!, x, y, figureWidth, figureHeight);
  };

  return { width, height, source: { files: [`/art/${figure}.svg`], paint } };
}

/** Pictures of videos and streams that the config tables of the teaching hall refer to. */
registerPictures({ 'school://*': (name) => tileCover(name) ?? figureCover(name) });
