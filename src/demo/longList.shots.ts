/*
 * Shows a ranking in a list, with ten thousand rows or none, and measures how the number of rows
 * affects scrolling. The scenes and the benchmark both go through `open`, which builds the window
 * and hands the list its rows together with `fill`, the function that writes one row into a cell.
 */
import { app } from '../engine/app.ts';
import type { Node } from '../engine/Node.ts';
import type { Screen } from '../engine/view/Screen.ts';
import { dim, image, screen, text } from '../ui/kit/elements/basic.ts';
import { closeBtn } from '../ui/kit/elements/buttons.ts';
import { list } from '../ui/kit/elements/lists.ts';
import { panel, rowCard } from '../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../ui/kit/layout.ts';
import { INK } from '../ui/kit/palette.ts';
import type { ListView } from '../ui/list/ListView.ts';
import { type Cost, costRatio, measureFrame } from './timed.ts';

const COUNT = 10_000;

const cell = rowCard(
  { size: [860, 70] },
  {
    'face@Sprite': image('art://face-01', { at: [-314, 0], size: [54, 54] }),
    'place@Label': text('', { at: [-386, 0], weight: 700 }),
    'name@Label': text('', { at: [-128, 0], size: [280, 34], align: 'left', fit: 'cut', weight: 700 }),
    'coins@Label': text('', { at: [320, 0], size: [180, 34], align: 'right', fit: 'cut', color: INK.second }),
  },
);

const layout = screen({
  background: dim(),
  root: panel(
    { size: [960, 620], title: '排行榜' },
    {
      'all@ListView': list({ at: [0, -31], size: [860, 490], item: cell, gap: 8, empty: '暂无记录' }),
      close: closeBtn(),
    },
  ),
});

interface Row {
  place: number;
  name: string;
  coins: number;
}

/**
 * The coins fall from the first place to the last, which gets 1280. The first of every seven names
 * is too long for its label, to show how it is cut.
 */
const rows = (count: number): Row[] =>
  Array.from({ length: count }, (_, i) => ({
    place: i + 1,
    name: i % 7 ? `牌友${i + 1}` : `一个名字特别特别长的牌友，长到一行放不下${i + 1}`,
    coins: (count - i) * 1280,
  }));

function fill(node: Node, row: Row, index: number): void {
  const { face, place, name, coins } = fieldsOf(node, cell);
  // There are 20 portraits, from "face-01" to "face-20".
  const faceNumber = (index % 20) + 1;
  // Index 0 gives "face-01", 19 gives "face-20", and 20 starts again with "face-01".
  face.showFrame(`face-${String(faceNumber).padStart(2, '0')}`);
  place.text = `${row.place}`;
  name.text = row.name;
  coins.text = row.coins.toLocaleString();
}

function open(count: number): { window: Node; all: ListView } {
  const window = buildNode(layout, 'long list', app.scene.canvas);
  const { all } = fieldsOf(window, layout);
  all.show('players', rows(count), fill);
  return { window, all };
}

export const shots = {
  longList: () => {
    const { all } = open(COUNT);
    // A row takes 78 units, 70 for the cell and 8 for the gap, so this skips 6005 rows.
    all.scrollView!.scrollTo({ x: 0, y: 6005 * 78 });
  },
  emptyList: () => void open(0),
};

/** Compares the cost of a frame while scrolling ten thousand rows with that of a hundred rows. */
export function listBench(view: Screen): Record<string, number> {
  const few = measureScrolling(view, 100);
  const many = measureScrolling(view, COUNT);
  return costRatio('scrolling 10000 rows to 100 rows', many, few);
}

function measureScrolling(view: Screen, count: number): Cost {
  const { window, all } = open(count);
  // The last of the 50 turns scrolls to 49 * 40 = 1960, far from the end of even the short list,
  // whose 100 rows are 7792 units high. Both lists thus scroll the same way.
  const cost = measureFrame(view, (turn) => {
    all.scrollView!.scrollTo({ x: 0, y: turn * 40 });
    app.frame(1 / 60);
  });

  // Otherwise this list would still be in the scene while the next one is measured.
  window.destroy();
  return cost;
}
