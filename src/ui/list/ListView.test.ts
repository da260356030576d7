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
import { buildNode } from '../kit/layout.ts';
import { SimpleAdapter } from './AbsAdapter.ts';
import { ListView } from './ListView.ts';
import { LoadingState } from './LoadingState.ts';

let time: VirtualClock;
let made: number;

beforeEach(() => {
  time = setClock(new VirtualClock());
  made = 0;
  hub.AudioHelper = { Self: null } as never;
  const stop = app.run();
  return () => {
    stop();
    touches.cancel(1);
    app.scene.canvas.removeChildren();
    vi.restoreAllMocks();
  };
});

const rows = (count: number, word = 'row') => Array.from({ length: count }, (_, i) => `${word} ${i}`);
const write = (node: Node, _index: number, item: string) => {
  node.name = item;
};
const frames = (count = 1) => time.advance((count * 1000) / 60 + 0.1);

/** Creates a list with cells of 100 by 100 and a gap of 10, in a view of 500 by 500. */
function view(options: Partial<Parameters<typeof list>[0]> = {}): ListView {
  const cell = group({ size: [100, 100] }, {});
  const build = (node: Node) => {
    made++;
    cell.build(node);
  };
  return buildNode(
    list({ size: [500, 500], item: { ...cell, build }, ...options }),
    'list',
    app.scene.canvas,
  ).component(ListView)!;
}

/** The names of the cells, ordered by the data that they show. */
const shown = (one: ListView) =>
  one.scrollView!.content!.children.map((cell) => cell.name).sort((a, b) => numberIn(a) - numberIn(b));
const numberIn = (name: string) => Number(name.split(' ')[1]);
const ends = (one: ListView) => {
  const names = shown(one);
  return [names[0], names.at(-1), names.length];
};

test.each<[string, object, number, number, number[], [number, number]]>([
  ['places the cells at the top of a list', {}, 100, 0, [10_990, 0, 7], [0, -50]],
  ['places the cells after scrolling by two rows', {}, 100, 220, [10_990, 1, 8], [0, -160]],
  ['places the cells at the end of a list', {}, 100, 99_999, [10_990, 94, 99], [0, -10_390]],
  ['places three cells in a row', { column: 3 }, 100, 0, [3730, 0, 21], [-200, -50]],
  ['lying', { horizontal: true }, 100, 220, [10_990, 1, 8], [160, 0]],
  [
    'places the cells of a horizontal list with two in a column',
    { horizontal: true, column: 2 },
    9,
    0,
    [540, 0, 8],
    [50, 200],
  ],
  ['places the cells within margins', { margin: [5, 20, 5, 30] }, 3, 0, [370, 0, 2], [0, -70]],
])('%s', (_, options, count, offset, [length, first, last], [x, y]) => {
  const one = view(options);
  one.setAdapterV2(rows(count), write);
  one.scrollView!.scrollTo({ x: offset, y: offset });
  frames();
  expect([one.contentLength, ...one.visibleRange]).toEqual([length, first, last]);
  expect(ends(one)).toEqual([`row ${first}`, `row ${last}`, last! - first! + 1]);
  expect(one.scrollView!.content!.children.find((cell) => cell.name === `row ${first}`)!.position).toMatchObject({
    x,
    y,
  });
});

test('ten thousand rows need no more cells than a hundred, however the list is scrolled', () => {
  const needed = [100, 10_000].map((count) => {
    made = 0;
    const one = view();
    one.setAdapterV2(rows(count), write);
    for (const part of [0, 0.5, 1, 0.2, 0.21, 0]) {
      one.scrollView!.scrollTo({ x: 0, y: part * one.scrollView!.maxOffset.y });
      frames();
    }
    one.scrollView!.scrollToBottom(1);
    frames(70);
    expect(ends(one)[1]).toBe(`row ${count - 1}`);
    return made;
  });
  expect(needed).toEqual([8, 8]);
});

test.each<[string, (one: ListView, data: SimpleAdapter<string>) => void, unknown[]]>([
  ['fewer rows', (_, data) => data.setDataSet(rows(3, 'new')), ['new 0', 'new 2', 3]],
  ['no rows at all', (_, data) => data.setDataSet(null), [undefined, undefined, 0]],
  ['more rows', (_, data) => data.appendData(rows(102).slice(100)), ['row 94', 'row 101', 8]],
  [
    'another adapter, which starts at the top',
    (one) => one.setAdapterV2(rows(50, 'other'), write),
    ['other 0', 'other 7', 8],
  ],
])('after scrolling to the end, no old cell remains with %s', (_, change, expected) => {
  const one = view({ empty: '暂无记录' });
  const data = new SimpleAdapter<string>(write);
  data.dataSet = rows(100);
  one.setAdapter(data);
  one.scrollView!.scrollToBottom();
  frames();
  change(one, data);
  frames(2);
  expect(ends(one)).toEqual(expected);
  expect(one.emptyView!.active).toBe(!expected[2]);
});

test('new data for a list that keeps its position are shown in the same cells', () => {
  const one = view();
  one.setAdapterV2(rows(100), write);
  one.scrollView!.scrollTo({ x: 0, y: 220 });
  frames();
  const cells = [...one.scrollView!.content!.children];
  one.setAdapterV2(rows(100, 'new'), write, false);
  frames();
  expect(cells.map(({ name }) => name)).toEqual(rows(9, 'new').slice(1));
});

test('data that change while a cell is filled are shown in the next frame', () => {
  const one = view();
  const data = new SimpleAdapter<string>((node, index, item) => {
    node.name = item;
    if (index === 2 && data.getCount() === 3) data.appendData(['row 3']);
  });
  data.dataSet = rows(3);
  one.setAdapter(data);
  frames(2);
  expect(ends(one)).toEqual(['row 0', 'row 3', 4]);
});

test('a row that can’t be filled doesn’t affect the others', () => {
  const errors = vi.spyOn(log, 'write').mockImplementation(() => {});
  const one = view();
  one.setAdapterV2(rows(4), (node, index, item) => {
    node.name = item;
    if (index === 1) throw new Error('no such item');
  });
  frames(3);
  expect([ends(one), errors.mock.calls.length]).toEqual([['row 0', 'row 3', 4], 1]);
});

test('a tap on a cell reports its row and fills the cells again', () => {
  const one = view();
  let chosen = -1;
  const data = new SimpleAdapter<string>((node, index) => {
    node.name = index === chosen ? `chosen ${index}` : `row ${index}`;
  });
  data.dataSet = rows(30);
  data.setOnItemClickListener((_, { index }) => {
    chosen = index;
  });
  one.setAdapter(data);
  one.scrollView!.scrollTo({ x: 0, y: 1100 });
  frames(2);
  touches.start(1, 640, 360);
  touches.end(1, 640, 360);
  frames();
  expect(shown(one).filter((name) => name.startsWith('chosen'))).toEqual(['chosen 12']);
});

test('a list scrolls by pages of whole rows', () => {
  const one = view();
  one.setAdapterV2(rows(10), write);
  frames();
  const pages: number[] = [];
  const pager = one.pager!;
  pager.setOnPageChangeListener((_, page) => pages.push(page));
  expect([pager.getPageCount(), pager.canPrePage(), pager.canNextPage()]).toEqual([3, false, true]);
  pager.nextPage();
  frames(15);
  expect(one.scrollView!.offset.y).toBeCloseTo(436, 0);
  pager.nextPage();
  pager.nextPage();
  expect([pages, pager.canNextPage(), one.scrollToPage(2), one.scrollToPage(0)]).toEqual([
    [1, 2, 2],
    false,
    true,
    false,
  ]);
});

test('more data are loaded once when a list is dragged near its end, and again only when that has finished', () => {
  const one = view();
  const state = new LoadingState();
  let loads = 0;
  one.loadingView = app.scene.canvas.add(new Node('more'));
  one.setLoadingState(state);
  state.setLoadingMore(() => loads++);
  one.setAdapterV2(rows(20), write);
  const pull = () => {
    one.scrollView!.scrollTo({ x: 0, y: one.scrollView!.maxOffset.y - 90 });
    frames();
    touches.start(1, 640, 500);
    for (let y = 480; y > 400; y -= 10) {
      touches.move(1, 640, y);
      frames();
    }
    touches.end(1, 640, 400);
    frames(60);
    return loads;
  };
  expect([pull(), one.loadingView.active, pull()]).toEqual([1, true, 1]);
  state.finish();
  expect([one.loadingView.active, pull()]).toEqual([false, 2]);
  time.advance(5000);
  expect([one.loadingView.active, pull()]).toEqual([false, 3]);
});

test('a list that grows with the screen fills the new space', () => {
  const one = view();
  one.setAdapterV2(rows(100), write);
  frames();
  transformOf(one.scrollView!.content!.parent!).height = 1000;
  scheduler.frame(0);
  expect(one.visibleRange).toEqual([0, 12]);
});
