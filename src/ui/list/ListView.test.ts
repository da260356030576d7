/*
 * Checks which cells a list shows, and which nodes it reuses for them, by running it on a virtual
 * clock. A test builds a list on the app's canvas, gives it data, scrolls or touches it, lets
 * frames pass and reads the result. Filling a cell writes its item into the node's name, so the
 * names tell what is on screen. New data reach the cells only in a following frame, so frames have
 * to run before the names are read. With the default sizes, rows start 110 apart, and n rows are n
 * × 110 − 10 long.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { touches } from '../../engine/touch/touches.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { group } from '../kit/elements/basic.ts';
import { list } from '../kit/elements/lists.ts';
import { autoLayout } from '../kit/elements/rows.ts';
import { buildNode } from '../kit/layout.ts';
import { SimpleAdapter } from './AbsAdapter.ts';
import { ListView } from './ListView.ts';
import { LoadingState } from './LoadingState.ts';

let time: VirtualClock;
/**
 * Counts calls of the cell template, not cells in view, so a reused cell doesn't raise it.
 */
let createdCells: number;

beforeEach(() => {
  time = setClock(new VirtualClock());
  createdCells = 0;
  hub.AudioHelper = { Self: null } as never;
  const stop = app.run();

  // Vitest runs the returned function after each test. The canvas and the touches are shared, so a
  // list or a touch with id 1 that stayed behind would affect the next test.
  return () => {
    stop();
    touches.cancel(1);
    app.scene.canvas.removeChildren();
    vi.restoreAllMocks();
  };
});

/**
 * The word must not contain a space, because `numberIn` reads the number from the second part of
 * the name.
 */
const rows = (count: number, word = 'row') => Array.from({ length: count }, (_, i) => `${word} ${i}`);
const fillCell = (node: Node, _index: number, item: string) => {
  node.name = item;
};
/**
 * Counts in frames of 1/60 second, whatever the clock's frame rate is. The extra 0.1 ms keeps
 * rounding from leaving the last frame just out of reach.
 */
const runFrames = (count = 1) => time.advance((count * 1000) / 60 + 0.1);

/** Creates a list with cells of 100 by 100 and a gap of 10, in a view of 500 by 500. */
function createList(options: Partial<Parameters<typeof list>[0]> = {}): ListView {
  const cell = group({ size: [100, 100] }, {});
  // Wraps the cell's own build function, so that each cell that the list creates is counted. The
  // cell that the list creates to measure its size counts too, but it is then used for a row.
  const build = (node: Node) => {
    createdCells++;
    cell.build(node);
  };

  return buildNode(
    list({ size: [500, 500], item: { ...cell, build }, ...options }),
    'list',
    app.scene.canvas,
  ).component(ListView)!;
}

/** The names of the cells, ordered by the data that they show. */
const cellNames = (listView: ListView) =>
  listView.scrollView!.content!.children.map((cell) => cell.name).sort((a, b) => numberIn(a) - numberIn(b));
/**
 * Cells are compared by number, because as text "row 10" would come before "row 2".
 */
const numberIn = (name: string) => Number(name.split(' ')[1]);
/**
 * Without cells, this gives `[undefined, undefined, 0]`.
 */
const firstAndLast = (listView: ListView) => {
  const names = cellNames(listView);
  return [names[0], names.at(-1), names.length];
};

// The numbers are the content's length, the first and last index with a cell, and the position of
// the first cell's centre. For 100 rows the length is 100 × 110 − 10 = 10,990. An offset of 220
// hides rows 0 and 1, but row 1 keeps a cell as a spare; its centre is at −(110 + 50) = −160.
// Three columns need 34 lines, so 34 × 110 − 10 = 3730. With margins, 3 rows take 320 + 20 + 30 =
// 370, and the first centre moves down to −70.
test.each<[string, object, number, number, number[], [number, number]]>([
  ['a list that wasn’t scrolled shows its first cells', {}, 100, 0, [10_990, 0, 7], [0, -50]],
  ['a list that was scrolled by two rows shows the cells at that position', {}, 100, 220, [10_990, 1, 8], [0, -160]],
  ['a list that was scrolled to its end shows its last cells', {}, 100, 99_999, [10_990, 94, 99], [0, -10_390]],
  ['a list with three columns places three cells in each row', { column: 3 }, 100, 0, [3730, 0, 21], [-200, -50]],
  [
    'a horizontal list that was scrolled by two columns shows the cells at that position',
    { horizontal: true },
    100,
    220,
    [10_990, 1, 8],
    [160, 0],
  ],
  [
    'a horizontal list can place two cells in each column',
    { horizontal: true, column: 2 },
    9,
    0,
    [540, 0, 8],
    [50, 200],
  ],
  ['a list keeps its cells inside its margins', { margin: [5, 20, 5, 30] }, 3, 0, [370, 0, 2], [0, -70]],
])('%s', (_, options, count, offset, [length, first, last], [x, y]) => {
  const listView = createList(options);
  listView.setAdapterV2(rows(count), fillCell);
  // The same offset is given for both axes, so that one table serves vertical and horizontal
  // lists. The list reads only the axis along which it scrolls.
  listView.scrollView!.scrollTo({ x: offset, y: offset });
  runFrames();
  expect([listView.contentLength, ...listView.visibleRange]).toEqual([length, first, last]);
  expect(firstAndLast(listView)).toEqual([`row ${first}`, `row ${last}`, last! - first! + 1]);
  expect(listView.scrollView!.content!.children.find((cell) => cell.name === `row ${first}`)!.position).toMatchObject({
    x,
    y,
  });
});

test('ten thousand rows need no more cells than a hundred, however the list is scrolled', () => {
  const needed = [100, 10_000].map((count) => {
    // Starts again at 0 for each size, so the second result doesn't include the first list's
    // cells.
    createdCells = 0;

    const listView = createList();
    listView.setAdapterV2(rows(count), fillCell);

    // Mixes long jumps, which replace all the cells, with a small step: for 100 rows, 0.2 to 0.21
    // of 10,490 is about 105, so seven of the eight cells stay. A jump needs no extra cells,
    // because the list frees those out of sight before it takes any.
    for (const part of [0, 0.5, 1, 0.2, 0.21, 0]) {
      listView.scrollView!.scrollTo({ x: 0, y: part * listView.scrollView!.maxOffset.y });
      runFrames();
    }

    listView.scrollView!.scrollToBottom(1);
    // 70 frames are about 1.17 seconds, enough for the scrolling that takes 1 second.
    runFrames(70);
    expect(firstAndLast(listView)[1]).toBe(`row ${count - 1}`);

    return createdCells;
  });
  // Eight is the size of the largest range, such as rows 0 to 7.
  expect(needed).toEqual([8, 8]);
});

test.each<[string, (listView: ListView, data: SimpleAdapter<string>) => void, unknown[]]>([
  [
    'no old cell remains when a list that was scrolled to its end gets fewer rows',
    (_, data) => data.setDataSet(rows(3, 'new')),
    ['new 0', 'new 2', 3],
  ],
  [
    'no old cell remains when a list that was scrolled to its end gets no rows at all',
    (_, data) => data.setDataSet(null),
    [undefined, undefined, 0],
  ],
  [
    'no old cell remains when a list that was scrolled to its end gets more rows',
    (_, data) => data.appendData(rows(102).slice(100)),
    ['row 94', 'row 101', 8],
  ],
  [
    'no old cell remains when a list that was scrolled to its end gets another adapter, which starts at the top',
    (listView) => listView.setAdapterV2(rows(50, 'other'), fillCell),
    ['other 0', 'other 7', 8],
  ],
])('%s', (_, change, expected) => {
  const listView = createList({ empty: '暂无记录' });
  const data = new SimpleAdapter<string>(fillCell);

  data.dataSet = rows(100);
  listView.setAdapter(data);
  listView.scrollView!.scrollToBottom();
  runFrames();
  change(listView, data);
  runFrames(2);
  // After two rows were appended, the offset is still 10,490, so the range still starts at row 94
  // and now has room for its full eight cells, up to row 101.
  expect(firstAndLast(listView)).toEqual(expected);
  // The note must be visible exactly when the expected number of cells is 0.
  expect(listView.emptyView!.active).toBe(!expected[2]);
});

test('new data for a list that keeps its position are shown in the same cells', () => {
  const listView = createList();
  const fill = (cell: Node, item: string) => fillCell(cell, 0, item);
  listView.show('rows', rows(100), fill);
  // Scrolls before the first frame, so the cells are created in the order of rows 1 to 8. The
  // comparison below relies on that order.
  listView.scrollView!.scrollTo({ x: 0, y: 220 });
  runFrames();

  // Copies the array to hold on to the nodes themselves. If the list moved items to other nodes,
  // the names would come out in another order.
  const cells = [...listView.scrollView!.content!.children];
  listView.show('rows', rows(100, 'new'), fill);
  runFrames();
  expect(cells.map(({ name }) => name)).toEqual(rows(9, 'new').slice(1));
});

test('a list starts at the top when it shows something else', () => {
  const listView = createList({ empty: '暂无记录' });
  const show = (content: string, items: string[]) =>
    listView.show(content, items, (cell, item) => fillCell(cell, 0, item));
  show('first tab', rows(100));
  listView.scrollView!.scrollToBottom();
  runFrames();

  // Clears the list at once and scrolls it to the top. The later `show` with the same name finds
  // the content already expected, so it doesn't clear again.
  listView.expectContent('second tab');
  runFrames();
  // The note that there are no rows would be wrong while the new rows are loading.
  expect([listView.count, cellNames(listView), listView.emptyView!.active]).toEqual([0, [], false]);

  show('second tab', rows(50));
  runFrames();
  expect(listView.scrollView!.offset).toEqual({ x: 0, y: 0 });
  show('second tab', []);
  // No frame has to run before this, because the note is switched as soon as the data are set.
  expect(listView.emptyView!.active).toBe(true);
});

test('new data for a list that starts from the top again are shown in the same cells', () => {
  const listView = createList();
  listView.setAdapterV2(rows(3), fillCell);
  runFrames();

  // On a restart the list frees cells 2, 1 and 0 in that order and takes the last freed one first,
  // so row 0 gets its old cell back, then row 1, then row 2.
  const cells = [...listView.scrollView!.content!.children];
  listView.setAdapterV2(rows(3, 'new'), fillCell);
  runFrames();
  expect(cells.map(({ name }) => name)).toEqual(rows(3, 'new'));
});

test('if a list’s data change while it fills a cell, it shows the new data in the next frame', () => {
  const listView = createList();
  const data = new SimpleAdapter<string>((node, index, item) => {
    node.name = item;
    // The check for a count of 3 lets this happen only once. In the second frame the count is 4,
    // so filling row 2 again appends nothing.
    if (index === 2 && data.getCount() === 3) data.appendData(['row 3']);
  });

  data.dataSet = rows(3);
  listView.setAdapter(data);
  runFrames(2);
  expect(firstAndLast(listView)).toEqual(['row 0', 'row 3', 4]);
});

test('if a cell of a list throws an error while it is filled, the other cells are still shown', () => {
  // Keeps the expected error out of the output and counts it. The clean-up after the test restores
  // the real function.
  const errors = vi.spyOn(log, 'write').mockImplementation(() => {});
  const listView = createList();

  listView.setAdapterV2(rows(4), (node, index, item) => {
    node.name = item;
    if (index === 1) throw new Error('no such item');
  });

  runFrames(3);
  // Row 1 was named before the error, so it is among the four. Only one error is logged in three
  // frames, because the list marks the data as handled before it fills the cells and doesn't try
  // the failed one again.
  expect([firstAndLast(listView), errors.mock.calls.length]).toEqual([['row 0', 'row 3', 4], 1]);
});

test('a tap on a cell of a list reports its row and fills the cells again', () => {
  const listView = createList();
  let chosen = -1;
  const data = new SimpleAdapter<string>((node, index) => {
    node.name = index === chosen ? `chosen ${index}` : `row ${index}`;
  });

  data.dataSet = rows(30);
  data.setOnItemClickListener((_, { index }) => {
    chosen = index;
  });

  listView.setAdapter(data);
  // Hides ten rows. Row 12 covers 1320 to 1420 of the content, which is 220 to 320 below the top
  // of the view and so includes its middle at 250.
  listView.scrollView!.scrollTo({ x: 0, y: 1100 });
  runFrames(2);
  touches.start(1, 640, 360);
  touches.end(1, 640, 360);
  runFrames();
  // The listener only stores the index. The new name can appear only if the list fills its cells
  // again after the tap.
  expect(cellNames(listView).filter((name) => name.startsWith('chosen'))).toEqual(['chosen 12']);
});

test('a list scrolls by pages of whole rows', () => {
  const listView = createList();
  listView.setAdapterV2(rows(10), fillCell);
  runFrames();

  const pages: number[] = [];
  const pager = listView.pager!;

  pager.setOnPageChangeListener((_, page) => pages.push(page));
  // The average line is 1090 / 10 = 109 long, so floor(500 / 109) = 4 whole rows fit on a page,
  // and ten rows need 3 pages.
  expect([pager.getPageCount(), pager.canPrePage(), pager.canNextPage()]).toEqual([3, false, true]);
  pager.nextPage();
  // Turning a page takes 0.2 seconds, and 15 frames are 0.25 seconds. Page 1 starts at 4 × 109 =
  // 436.
  runFrames(15);
  expect(listView.scrollView!.offset.y).toBeCloseTo(436, 0);
  pager.nextPage();
  pager.nextPage();
  // The third turn stays on page 2 but is still reported. Page 2 would end at 3 × 436 = 1308, past
  // the length of 1090, so `scrollToPage` returns true; page 0 ends at 436, so it returns false.
  expect([pages, pager.canNextPage(), listView.scrollToPage(2), listView.scrollToPage(0)]).toEqual([
    [1, 2, 2],
    false,
    true,
    false,
  ]);
});

test('more data are loaded once when a list is dragged near its end, and again only when that has finished', () => {
  const listView = createList();
  const state = new LoadingState();
  let loads = 0;

  // Has to be set before `setLoadingState`, which hands this node to the loading state.
  listView.loadingView = app.scene.canvas.add(new Node('more'));
  listView.setLoadingState(state);
  state.setLoadingMore(() => loads++);
  listView.setAdapterV2(rows(20), fillCell);

  const pull = () => {
    // 90 before the end is within the default distance of 100. If the list was already at its end,
    // this jump leads backwards, which starts no load; the drag that follows does.
    listView.scrollView!.scrollTo({ x: 0, y: listView.scrollView!.maxOffset.y - 90 });
    runFrames();
    touches.start(1, 640, 500);

    for (let y = 480; y > 400; y -= 10) {
      touches.move(1, 640, y);
      runFrames();
    }

    touches.end(1, 640, 400);
    runFrames(60);

    return loads;
  };

  // The array is evaluated from left to right, so the node is checked between the two pulls. A
  // pull takes little more than a second, so the first load hasn't timed out when the second pull
  // ends.
  expect([pull(), listView.loadingView.active, pull()]).toEqual([1, true, 1]);
  state.finish();
  expect([listView.loadingView.active, pull()]).toEqual([false, 2]);
  // Nobody calls `finish` here. The load ends because more than the default 5000 ms have passed,
  // counting the frames that ran at the end of the last pull.
  time.advance(5000);
  expect([listView.loadingView.active, pull()]).toEqual([false, 3]);
});

test('a mouse wheel that reaches the end of a list loads more rows, even if the page only draws a few frames per second', () => {
  time.frameRate = 20;
  const listView = createList();
  // With a distance of only 5, the load can't start until the list has practically reached its
  // end, at 1090 − 500 = 590.
  const state = new LoadingState(5);
  let loads = 0;

  state.setLoadingMore(() => loads++);
  listView.setLoadingState(state);
  listView.setAdapterV2(rows(10), fillCell);
  runFrames(10);
  expect(loads).toBe(0);

  for (let turn = 0; turn < 7; turn++) {
    listView.scrollView!.scrollByWheel({ x: 0, y: 100 });
    // At 20 frames per second, this third of a second has only six or seven frames. The seven
    // turns together stay below the timeout of 5000 ms, so the first load is still open and no
    // second one can start.
    runFrames(20);
  }
  expect(loads).toBe(1);
});

test('a list that grows with the screen fills the new space', () => {
  const listView = createList();
  listView.setAdapterV2(rows(100), fillCell);
  runFrames();
  transformOf(listView.scrollView!.content!.parent!).height = 1000;
  // Runs a frame directly, without moving the clock. The list measures its view in each frame, so
  // it notices the new height although neither the data nor the offset changed.
  scheduler.frame(0);
  expect(listView.visibleRange).toEqual([0, 12]);
});

test('what is in a new cell is arranged in the frame in which the cell appears', () => {
  const parts = { a: group({ size: [20, 20] }, {}), b: group({ size: [20, 20] }, {}) };
  const item = group({ size: [100, 100] }, { row: autoLayout({ layout: {} }, parts) });
  const listView = buildNode(list({ size: [500, 500], item }), 'list', app.scene.canvas).component(ListView)!;
  listView.setAdapterV2(rows(1), (cell) => {
    transformOf(cell.find('row/a')!).width = 60;
  });

  runFrames();
  const [cell] = listView.scrollView!.content!.children;
  // The widths 60 and 20 make a centred row from −40 to 40, in which b covers 20 to 40 and has its
  // centre at 30. With the old width of 20 for a, it would be at 10.
  expect(cell!.find('row/b')!.x).toBe(30);
});
