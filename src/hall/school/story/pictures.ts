import { registerPictures } from '../../../engine/assets/pictures.ts';
import type { Picture } from '../../../engine/Picture.ts';
import {
  begonia,
  type Canvas,
  drawBox,
  drawDisc,
  drawShape,
  notchedRect,
  type Paint,
  radialGradient,
  verticalGradient,
  withAlpha,
} from '../../../ui/kit/brush.ts';
import { GOLD, JADE, LACQUER, LINE, NIGHT, PAPER } from '../../../ui/kit/palette.ts';
import { skin } from '../../../ui/kit/skin.ts';

const MARGIN = 20;

/** Frame around the scenes of the new players' story, like the page of a picture book. Its middle is transparent. */
export function pageFrame(): Picture {
  return skin('story/page', () => ({
    width: 200,
    height: 200,
    border: 70,
    paint: (canvas, w, h) => {
      const innerEdge = notchedRect(MARGIN, MARGIN, w - 2 * MARGIN, h - 2 * MARGIN, 26);
      const outerEdge = `M0 0H${w}V${h}H0Z`;

      // Paint the paper between the two edges only.
      canvas.save();
      canvas.clip(new Path2D(outerEdge + innerEdge), 'evenodd');
      drawBox(canvas, 0, 0, w, h, 0, PAPER[1]);
      canvas.restore();

      drawShape(canvas, innerEdge, [0, 0, w, h], GOLD[4], { line: 5 });
      drawShape(canvas, innerEdge, [0, 0, w, h], GOLD[1], { line: 2.5 });
    },
  }));
}

/** Plate at the lower edge of a scene, for the text. */
export function captionPlate(): Picture {
  return skin('story/caption', () => ({
    width: 200,
    height: 150,
    shadow: [0, 14, 0],
    border: [60, 40, 60, 40],
    paint: (canvas, w, h) => {
      drawBox(canvas, 0, -8, w, 30, 0, verticalGradient(withAlpha(NIGHT, 0), withAlpha(NIGHT, 0.5)));
      drawBox(canvas, 0, 0, w, h, 0, verticalGradient(PAPER[0], PAPER[1]));
      drawBox(canvas, 0, 0, w, 5, 0, LACQUER[2]);
      drawBox(canvas, 0, 5, w, 2.5, 0, GOLD[1]);
      drawShape(canvas, notchedRect(MARGIN, MARGIN, w - 2 * MARGIN, h - 2 * MARGIN, 12), [0, 0, w, h], LINE, {
        line: 2,
      });
    },
  }));
}

/** The tiles that are face up on the table of the story, from left to right. */
const DISCARDS = ['4', '36', '12', '12', '12', '29', '1', '25'].map((value) => `/art/tiles/tile-${value}.svg`);

/** Paints the round table with its tiles. */
function paintTable(canvas: Canvas, tiles: readonly CanvasImageSource[]): void {
  const [w, h, top] = [1280, 330, 100];
  const middle = w / 2;

  // The cloth in front, with a row of flowers
  drawBox(canvas, 70, top + 60, w - 140, h, 0, verticalGradient(LACQUER[2], LACQUER[3]));
  for (let x = 110; x < w - 80; x += 62) {
    drawShape(canvas, begonia(x, 240, 20), [0, 0, w, h], withAlpha(GOLD[1], 0.35), { line: 3 });
  }

  // The round top, from the lower edge to the green field in the middle
  const field = radialGradient([0.5, 0.5, 0.5], JADE[1], JADE[2], '#0B5A43');
  drawDisc(canvas, middle, top + 22, w / 2 - 4, LACQUER[3], { ry: 92 });
  drawDisc(canvas, middle, top + 12, w / 2 - 4, verticalGradient(LACQUER[1], LACQUER[2]), { ry: 92 });
  drawDisc(canvas, middle, top, w / 2 - 4, verticalGradient(GOLD[1], GOLD[3]), { ry: 90 });
  drawDisc(canvas, middle, top, w / 2 - 10, LACQUER[1], { ry: 85 });
  drawDisc(canvas, middle, top - 2, w / 2 - 42, field, { ry: 70 });

  // The wall, and the discards in front of it
  for (let index = -9; index < 9; index++) paintBack(canvas, middle + index * 31, 32);
  for (const [index, tile] of tiles.entries()) {
    const x = middle + (index - tiles.length / 2) * 54;
    const y = 80 + (index % 3) * 4;
    paintDiscard(canvas, tile, x, y);
  }
}

function paintDiscard(canvas: Canvas, tile: CanvasImageSource, x: number, y: number): void {
  drawBox(canvas, x, y + 5, 50, 46, 8, '#0B5A43');
  drawBox(canvas, x, y, 50, 46, 8, '#FFF9EA');
  canvas.drawImage(tile, x, y, 50, 46);
}

function paintBack(canvas: Canvas, x: number, y: number): void {
  drawBox(canvas, x, y, 29, 32, 5, '#BE9C72');
  drawBox(canvas, x, y, 29, 29, 5, '#F7EBD2');
  drawBox(canvas, x, y, 29, 19, 5, verticalGradient(JADE[0], JADE[1]));
}

registerPictures({
  'hall_story://table': { width: 1280, height: 330, source: { files: DISCARDS, paint: paintTable } },
  /** Phone of the story's host (a character at the table), while it is ringing. */
  'hall_story://phone': {
    width: 460,
    height: 486,
    source: { files: ['/art/face-05.svg'], paint: paintPhone },
  },
  /** Portrait of the story's host, a character at the table. */
  'ab_role_head://host': {
    width: 128,
    height: 128,
    source: { files: ['/art/cat-head.svg'], paint: paintHost },
  },
});

function paintHost(canvas: Canvas, [head]: readonly CanvasImageSource[]): void {
  drawDisc(canvas, 64, 64, 62, radialGradient([0.5, 0.4, 0.6], GOLD[0], GOLD[1]));
  canvas.drawImage(head!, 9, 14, 110, 101);
}

/** Paints the phone in the upper part of the picture, because the table of the scene covers the lower part. */
function paintPhone(canvas: Canvas, [caller]: readonly CanvasImageSource[]): void {
  canvas.translate(56, -6);
  canvas.scale(0.76, 0.76);

  paintSoundWaves(canvas, 150, 0.9);
  paintSoundWaves(canvas, 184, 0.6);
  paintSoundWaves(canvas, 218, 0.35);

  // The phone, with the caller's portrait on its screen
  drawBox(canvas, 122, 26, 216, 434, 38, GOLD[4]);
  drawBox(canvas, 126, 30, 208, 426, 34, verticalGradient(GOLD[0], GOLD[2]));
  drawBox(canvas, 131, 35, 198, 416, 29, NIGHT);
  drawBox(canvas, 139, 43, 182, 400, 22, verticalGradient('#2E2A66', '#6F3A72', '#F59A5C'));
  drawDisc(canvas, 230, 172, 74, GOLD[1]);
  canvas.drawImage(caller!, 162, 104, 136, 136);

  // The buttons to decline and to accept the call
  paintCallButton(canvas, 184, verticalGradient('#FF9074', '#CB2429'), 0);
  paintCallButton(canvas, 276, verticalGradient(JADE[0], JADE[2]), -2.3);
}

/** Paints an arc on each side of the phone. */
function paintSoundWaves(canvas: Canvas, radius: number, alpha: number): void {
  for (const direction of [0, Math.PI]) {
    const arc = new Path2D();
    arc.arc(230, 243, radius, direction - 0.45, direction + 0.45);
    drawShape(canvas, arc, [0, 0, 460, 486], GOLD[1], { line: 10, alpha });
  }
}

/** Paints a round button with a receiver, which is rotated by this angle in radians. */
function paintCallButton(canvas: Canvas, x: number, color: Paint, rotation: number): void {
  drawDisc(canvas, x, 368, 32, color);
  canvas.save();
  canvas.translate(x, 368);
  canvas.rotate(rotation);
  drawShape(canvas, 'M-14 7C-12 -6 12 -6 14 7', [-16, -16, 32, 32], '#ffffff', { line: 9 });
  canvas.restore();
}
