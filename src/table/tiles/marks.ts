import { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { registerMaterial } from '../../engine/space/Material.ts';
import { MeshRenderer } from '../../engine/space/MeshRenderer.ts';
import { MARKS, type MarkName } from './looks.ts';

const CELL = 96;
const NAMES = Object.keys(MARKS) as MarkName[];

const sheet: Picture = {
  address: 'tile marks',
  width: CELL * NAMES.length,
  height: CELL,
  source: {
    files: NAMES.map((name) => `/art/tiles/mark-${MARKS[name].file ?? 'lai'}.svg`),
    paint: (canvas, images) => {
      NAMES.forEach((name, at) => {
        const mark = MARKS[name];
        canvas.save();
        canvas.translate(at * CELL, 0);
        const image = images[at];
        if (mark.letter) paintSeal(canvas, mark);
        else if (image) canvas.drawImage(image, 2, 2, CELL - 4, CELL - 4);
        canvas.restore();
      });
    },
  },
};

function paintSeal(
  canvas: CanvasRenderingContext2D,
  { letter = '', color = '' }: { letter?: string; color?: string },
): void {
  canvas.beginPath();
  canvas.arc(CELL / 2, CELL / 2, CELL / 2 - 6, 0, 2 * Math.PI);
  canvas.fillStyle = color;
  canvas.fill();
  canvas.lineWidth = 5;
  canvas.strokeStyle = '#FFE9A0';
  canvas.stroke();
  canvas.font = `900 ${CELL * 0.56}px 'Noto Sans SC'`;
  canvas.textAlign = 'center';
  canvas.textBaseline = 'middle';
  canvas.fillStyle = '#ffffff';
  canvas.fillText(letter, CELL / 2, CELL * 0.53);
}

const face = registerMaterial('tile marks', { picture: sheet, cells: [NAMES.length, 1], flat: true, order: 3 });

/** Puts a mark on the face of a tile, or takes it off. Its node is made when the first one is needed. */
export function showMark(tile: Node, mark: MarkName | null): void {
  let node = tile.child('mark');
  if (!mark) {
    if (node) node.active = false;
    return;
  }
  if (!node) {
    node = tile.add(new Node('mark'));
    node.addComponent(MeshRenderer, { mesh: 'tile-mark', face });
    node.setScale(0.17);
  }
  node.active = true;
  node.layer = tile.layer;
  node.setPosition(0.112, MARKS[mark].y, 0.122);
  node.component(MeshRenderer)!.cell = NAMES.indexOf(mark);
}
