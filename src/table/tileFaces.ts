import type { Picture } from '../engine/Picture.ts';
import { registerMaterial } from '../engine/space/Material.ts';
import type { BackName } from '../ui/kit/styles.ts';
import { tileBack } from './tileBack.ts';

const consecutive = (first: number, count: number): number[] =>
  Array.from({ length: count }, (_, index) => first + index);

/** Pictures for a game's own tile faces, by tile value. They replace common faces or are added to them. */
export type OwnFaces = Readonly<Record<number, string>>;

/** Values of all tiles that have a common picture for their face. Games can replace these pictures with their own. */
export const FACE_VALUES: readonly number[] = [
  ...consecutive(1, 7),
  ...consecutive(10, 9),
  ...consecutive(21, 9),
  ...consecutive(32, 9),
  ...consecutive(46, 10),
];

const COLUMNS = 8;
const [FACE_WIDTH, FACE_HEIGHT] = [192, 262];

interface FaceSheet {
  values: readonly number[];
  cells: readonly [columns: number, rows: number];
  large: Picture;
  small: Picture;
}

/** Creates pictures with the faces of all tiles in a grid, in the order of `values`. */
function createSheet(ownFaces: OwnFaces): FaceSheet {
  const ownValues = Object.keys(ownFaces).map(Number);
  const values = [...new Set([...FACE_VALUES, ...ownValues])];
  const files = values.map((value) => `/art/tiles/tile-${ownFaces[value] ?? value}.svg`);

  // Unknown tiles show the cell after the last face, which is blank.
  const cellCount = values.length + 1;
  const rows = Math.ceil(cellCount / COLUMNS);
  const name = Object.values(ownFaces).join();

  return {
    values,
    cells: [COLUMNS, rows],
    large: sheetPicture(`tile faces ${name}`, 1, files, rows),
    small: sheetPicture(`small tile faces ${name}`, 0.82, files, rows),
  };
}

/** Returns a picture with the faces of all tiles. With a `faceScale` below 1, each face leaves a margin around it. */
const sheetPicture = (address: string, faceScale: number, files: string[], rows: number): Picture => ({
  address,
  width: COLUMNS * FACE_WIDTH,
  height: rows * FACE_HEIGHT,
  source: {
    files,
    isSolid: true,
    paint: (canvas, faces) => {
      const [width, height] = [FACE_WIDTH * faceScale, FACE_HEIGHT * faceScale];
      const [marginX, marginY] = [(FACE_WIDTH - width) / 2, (FACE_HEIGHT - height) / 2];

      for (let cell = 0; cell < COLUMNS * rows; cell++) {
        const column = cell % COLUMNS;
        const row = Math.floor(cell / COLUMNS);
        canvas.save();
        canvas.translate(column * FACE_WIDTH, row * FACE_HEIGHT);
        paintBackground(canvas);

        const face = faces[cell];
        if (face) canvas.drawImage(face, marginX, marginY, width, height);
        canvas.restore();
      }
    },
  },
});

const commonSheet = createSheet({});
let currentSheet = commonSheet;

/** Returns the sheet's cell for a tile value, or a blank one if the value is unknown. */
export function faceCell(value: number): number {
  const cell = currentSheet.values.indexOf(value);
  return cell < 0 ? currentSheet.values.length : cell;
}

/** Paints an empty tile. */
function paintBackground(canvas: CanvasRenderingContext2D): void {
  const ivory = canvas.createLinearGradient(0, 0, 0, FACE_HEIGHT);
  ivory.addColorStop(0, '#FFFFFF');
  ivory.addColorStop(0.6, '#FFFDF8');
  ivory.addColorStop(1, '#F6EBD6');
  canvas.fillStyle = ivory;
  canvas.fillRect(0, 0, FACE_WIDTH, FACE_HEIGHT);

  // Three transparent lines on top of each other, which make the edge darker towards the outside.
  canvas.strokeStyle = 'rgba(150, 75, 50, 0.05)';
  for (const width of [22, 17, 12]) {
    canvas.lineWidth = width;
    canvas.strokeRect(0, 0, FACE_WIDTH, FACE_HEIGHT);
  }

  // The sides of the tile take their color from this corner.
  canvas.fillStyle = '#FFFFFF';
  canvas.fillRect(0, 0, 7, 7);
}

/** Faces on the table, and faces in the player's own hand, which stands upright in a different light. */
export const tableFace = registerMaterial('tile face', {
  light: 'ivory',
  picture: commonSheet.large,
  cells: commonSheet.cells,
});
export const handFace = registerMaterial('tile face in hand', {
  light: 'hand',
  picture: commonSheet.large,
  cells: commonSheet.cells,
});
export const backMaterial = registerMaterial('tile back', { light: 'jade', picture: tileBack });

/** Materials for transparent tiles. */
export const clearFace = registerMaterial('clear tile face', { ...tableFace.look, alpha: 0.55 });
export const clearBack = registerMaterial('clear tile back', { ...backMaterial.look, alpha: 0.55 });

/** Sets the size of the faces on all tiles, and the game's own faces, if it has any. */
export function setTileFaces(isLarge: boolean, ownFaces?: OwnFaces): void {
  currentSheet = ownFaces ? createSheet(ownFaces) : commonSheet;
  const { cells, large, small } = currentSheet;
  for (const face of [tableFace, handFace, clearFace]) face.set({ picture: isLarge ? large : small, cells });
}

export function setTileBack(light: BackName): void {
  for (const back of [backMaterial, clearBack]) back.set({ light });
}
