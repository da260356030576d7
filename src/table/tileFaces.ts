import type { Picture } from '../engine/Picture.ts';
import { registerMaterial } from '../engine/space/Material.ts';
import type { BackName } from '../ui/kit/styles.ts';
import { tileBack } from './tileBack.ts';

const run = (from: number, length: number): number[] => Array.from({ length }, (_, i) => from + i);

/** Every tile value that has a face of its own, in the order of the sheet; the cell behind them is blank. */
export const FACE_VALUES: readonly number[] = [
  ...run(1, 7),
  ...run(10, 9),
  ...run(21, 9),
  ...run(32, 9),
  ...run(46, 10),
];

const COLUMNS = 8;
const ROWS = Math.ceil((FACE_VALUES.length + 1) / COLUMNS);
const [WIDTH, HEIGHT] = [192, 262];

/** The sheet's cell of a tile value; unknown ones are blank. */
export function faceCell(value: number): number {
  const cell = FACE_VALUES.indexOf(value);
  return cell < 0 ? FACE_VALUES.length : cell;
}

/** All faces on their ivory ground, in one picture; smaller ones leave a margin. */
const sheet = (address: string, part: number): Picture => ({
  address,
  width: COLUMNS * WIDTH,
  height: ROWS * HEIGHT,
  source: {
    files: FACE_VALUES.map((value) => `/art/tiles/tile-${value}.svg`),
    paint: (canvas, images) => {
      for (let cell = 0; cell < COLUMNS * ROWS; cell++) {
        canvas.save();
        canvas.translate((cell % COLUMNS) * WIDTH, Math.floor(cell / COLUMNS) * HEIGHT);
        paintGround(canvas);
        const image = images[cell];
        const [width, height] = [WIDTH * part, HEIGHT * part];
        if (image) canvas.drawImage(image, (WIDTH - width) / 2, (HEIGHT - height) / 2, width, height);
        canvas.restore();
      }
    },
  },
});
const [large, small] = [sheet('tile faces', 1), sheet('small tile faces', 0.82)];

function paintGround(canvas: CanvasRenderingContext2D): void {
  const ivory = canvas.createLinearGradient(0, 0, 0, HEIGHT);
  ivory.addColorStop(0, '#FFFFFF');
  ivory.addColorStop(0.6, '#FFFDF8');
  ivory.addColorStop(1, '#F6EBD6');
  canvas.fillStyle = ivory;
  canvas.fillRect(0, 0, WIDTH, HEIGHT);
  canvas.strokeStyle = 'rgba(150, 75, 50, 0.05)';
  for (const width of [22, 17, 12]) {
    canvas.lineWidth = width;
    canvas.strokeRect(0, 0, WIDTH, HEIGHT);
  }
  // The tile's sides take this point.
  canvas.fillStyle = '#FFFFFF';
  canvas.fillRect(0, 0, 7, 7);
}

/** Faces as they look on the table, and in the own hand, which stands upright in another light. */
export const tableFace = registerMaterial('tile face', { light: 'ivory', picture: large, cells: [COLUMNS, ROWS] });
export const handFace = registerMaterial('tile face in hand', {
  light: 'hand',
  picture: large,
  cells: [COLUMNS, ROWS],
});
export const backMaterial = registerMaterial('tile back', { light: 'jade', picture: tileBack });

/** Of tiles that one can see through. */
export const clearFace = registerMaterial('clear tile face', { ...tableFace.look, alpha: 0.55 });
export const clearBack = registerMaterial('clear tile back', { ...backMaterial.look, alpha: 0.55 });

export function setTileFaces(isLarge: boolean): void {
  for (const face of [tableFace, handFace, clearFace]) face.set({ picture: isLarge ? large : small });
}

export function setTileBack(light: BackName): void {
  for (const back of [backMaterial, clearBack]) back.set({ light });
}
