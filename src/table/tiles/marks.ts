import { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { registerMaterial } from '../../engine/space/Material.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { cssFont } from '../../engine/text/cssFont.ts';
import { type Look, MARKS, type MarkName } from './looks.ts';

const CELL_SIZE = 96;
const MARK_NAMES = Object.keys(MARKS) as MarkName[];

const marksPicture: Picture = {
  address: 'tile marks',
  width: CELL_SIZE * MARK_NAMES.length,
  height: CELL_SIZE,
  source: {
    files: MARK_NAMES.map((name) => `/art/tiles/mark-${MARKS[name].file ?? 'lai'}.svg`),
    paint: (canvas, images) => {
      for (const [index, name] of MARK_NAMES.entries()) {
        const { letter, color = '' } = MARKS[name];
        const image = images[index];
        canvas.save();
        canvas.translate(index * CELL_SIZE, 0);
        if (letter) paintSeal(canvas, letter, color);
        else if (image) canvas.drawImage(image, 2, 2, CELL_SIZE - 4, CELL_SIZE - 4);
        canvas.restore();
      }
    },
  },
};

/** Font size for one, two or three letters, relative to the size of the mark. */
const FONT_SIZES = [0.56, 0.4, 0.33];

/** Paints a colored disc with one to three letters. */
function paintSeal(canvas: CanvasRenderingContext2D, letters: string, color: string): void {
  canvas.beginPath();
  canvas.arc(CELL_SIZE / 2, CELL_SIZE / 2, CELL_SIZE / 2 - 6, 0, 2 * Math.PI);
  canvas.fillStyle = color;
  canvas.fill();
  canvas.lineWidth = 5;
  canvas.strokeStyle = '#FFE9A0';
  canvas.stroke();

  canvas.font = cssFont({ font: 'text', weight: 900, size: CELL_SIZE * FONT_SIZES[letters.length - 1]! });
  canvas.textAlign = 'center';
  canvas.textBaseline = 'middle';
  canvas.fillStyle = '#ffffff';
  canvas.fillText(letters, CELL_SIZE / 2, CELL_SIZE * 0.53);
}

const marksMaterial = registerMaterial('tile marks', {
  picture: marksPicture,
  cells: [MARK_NAMES.length, 1],
  flat: true,
  order: 3,
});

/** Position of a tile's face, position of the first mark on it, and size of a mark, in the tile's own coordinates. */
const [FACE_X, FIRST_MARK_Z, MARK_SIZE] = [0.112, 0.122, 0.17];

/** Shows a tile's marks, and hides those that it doesn't have any more. */
export function showMarks(tile: Node, { mark, secondMark = null, worthMark = null }: Look): void {
  showMark(tile, 'mark', mark, FIRST_MARK_Z);
  showMark(tile, 'more', secondMark, FIRST_MARK_Z - MARK_SIZE);

  // If both belong on the same side, what the tile is worth is shown below the first mark.
  const isSideTaken = !!mark && !!worthMark && MARKS[mark].y === MARKS[worthMark].y;
  showMark(tile, 'worth', worthMark, isSideTaken ? FIRST_MARK_Z - MARK_SIZE : FIRST_MARK_Z);
}

/** Shows a mark in the child node with this name, which is created when it is first needed. */
function showMark(tile: Node, nodeName: 'mark' | 'more' | 'worth', mark: MarkName | null, z: number): void {
  const existingNode = tile.child(nodeName);
  if (!mark) {
    if (existingNode) existingNode.active = false;
    return;
  }

  const markNode = existingNode ?? addMarkNode(tile, nodeName);
  markNode.active = true;
  markNode.layer = tile.layer;
  markNode.setPosition(FACE_X, MARKS[mark].y, z);
  markNode.component(MeshRenderer)!.cell = MARK_NAMES.indexOf(mark);
}

function addMarkNode(tile: Node, name: string): Node {
  const markNode = tile.add(new Node(name));
  markNode.addComponent(MeshRenderer, { mesh: 'tile-mark', face: marksMaterial });
  return markNode.setScale(MARK_SIZE);
}
