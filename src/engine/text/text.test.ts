/*
 * Checks the path of a text from its tags to the painted pieces: parsing into runs, measuring,
 * breaking, cutting, shrinking and painting. The first tests call these functions directly, the
 * later ones go through the labels of nodes, where a new text or width must show at once.
 */
import { expect, test } from 'vitest';
import { Node } from '../Node.ts';
import { Label } from '../widgets/Label.ts';
import { RichText } from '../widgets/RichText.ts';
import { transformOf } from '../widgets/UITransform.ts';
import { cutText, layoutText, type TextBlock } from './layout.ts';
import { type Face, textWidth } from './measure.ts';
import { paintText } from './paintText.ts';
import { escapeRich, parseRich } from './richText.ts';

/**
 * Chinese characters are 20 wide at this size, so a width of 60 holds three.
 */
const face: Face = { font: 'text', weight: 500, size: 20, spacing: 0 };
const textOf = (block: TextBlock) => block.lines.map((line) => line.parts.map((part) => part.text).join(''));

test.each([
  ['金币', 40],
  ['12', 22.8],
  ['金币12', 62.8],
  ['', 0],
  ['❤️👨‍👩‍👧', 40],
  ['Иван', 48],
])('"%s" is %d wide, whatever fonts have loaded', (text, width) => {
  // Each Cyrillic letter has the average width of 600 thousandths, so four take 4 × 0.6 × 20 = 48.
  // Joined emoji count as one character of 20.
  expect(textWidth(text, face)).toBeCloseTo(width);
});

test.each([
  ['一二三四五', 60, ['一二三', '四五']],
  ['一二三，四五', 60, ['一二', '三，四', '五']],
  ['一二<color=#f00>三</c>，四五', 60, ['一二', '三，四', '五']],
  ['一二（三四）', 60, ['一二', '（三', '四）']],
  ['VIP 6 级玩家', 60, ['VIP 6', '级玩家']],
  ['一二 <b>VI</b>P6', 80, ['一二', 'VIP6']],
  ['一\n\n二\r\n三', 60, ['一', '', '二', '三']],
  ['abcdefghijkl', 60, ['abcde', 'fghijkl']],
  ['一二\n三', 10, ['一', '二', '三']],
])('"%s" in a width of %d breaks into %j', (text, width, lines) => {
  // In a width of 60, '三，' is one word of 40, because a comma can't start a line. After '一二' it
  // would reach 80, so it moves down, and '四' fills that line to 60.
  expect(textOf(layoutText(parseRich(text, face), width))).toEqual(lines);
});

test.each([
  ['清风明月', 80, ['清风明月']],
  ['清风明月夜', 80, ['清风明…']],
  ['清风明月夜\n清风', 80, ['清风明…', '清风']],
  ['清风明<color=#f00>月夜</c>', 60, ['清风…']],
  ['abc', 10, ['…']],
])('"%s" cut to a width of %d becomes %j', (text, width, cut) => {
  // A character is kept only if the ellipsis still fits after it: '清风明…' is 80 wide, but with '月'
  // it would be 100. If not even the first character fits, the ellipsis stands alone.
  expect(textOf(cutText(parseRich(text, face), width))).toEqual(cut);
});

test.each([
  [
    '赢得<color=#FFD964>88</c>金币',
    [
      ['赢得', null],
      ['88', '#FFD964'],
      ['金币', null],
    ],
  ],
  [
    '<color=#f00>红<color=#0f0>绿</color>红</color>',
    [
      ['红', '#f00'],
      ['绿', '#0f0'],
      ['红', '#f00'],
    ],
  ],
  ['<color=#f00>没关', [['没关', '#f00']]],
  [
    '多关</c>了',
    [
      ['多关', null],
      ['了', null],
    ],
  ],
  [
    '<color=javascript>x</c><color=#12345>y</c> <img> 1<2',
    [
      ['x', null],
      ['y', null],
      [' <img> 1<2', null],
    ],
  ],
  [escapeRich('<color=#f00>假名</c>'), [['<color=#f00>假名</c>', null]]],
])('parses the rich text %j', (text, runs) => {
  expect(parseRich(text, face).map((run) => [run.text, run.color])).toEqual(runs);
});

test('a node takes the size of its text at once, and keeps its width if the text wraps', () => {
  const label = new Node().addComponent(Label, { text: '一二', fontSize: 20 });
  expect(transformOf(label.node).width).toBe(40);
  label.text = '一二三';
  expect(transformOf(label.node).width).toBe(60);

  const node = new Node();
  transformOf(node).setSize(60, 10);

  const wrapped = node.addComponent(Label, { text: '一二三四五六七', fontSize: 20, fit: 'wrap', lineHeight: 1.5 });
  // Three characters fit in 60, so seven need three lines of 20 × 1.5 = 30. In 100 five fit, which
  // leaves two lines.
  expect([transformOf(node).width, transformOf(node).height]).toEqual([60, 90]);
  transformOf(node).width = 100;
  expect(transformOf(node).height).toBe(60);

  const copy = node.copy();
  expect([transformOf(copy).width, copy.component(Label)!.text]).toEqual([100, wrapped.text]);
});

test('a text set to shrink fits the width of its node', () => {
  const node = new Node();
  transformOf(node).setSize(50, 100);
  const label = node.addComponent(Label, { text: '一二三四五', fontSize: 20, fit: 'shrink' });
  expect(label.lines.width).toBeCloseTo(50);
  label.text = '一';
  // Scaling starts from the full font size, not from the halved one of the longer text.
  expect(label.lines.width).toBe(20);
});

test('rich text tags take up no space', () => {
  const rich = new Node().addComponent(RichText, { text: '<size=40>大</size><color=#ff0000>小</c>', fontSize: 20 });
  expect(transformOf(rich.node).width).toBe(60);
  expect(rich.lines.height).toBe(40 * 1.4);
});

test.each([
  ['阿福VIP6', ['阿', '福', 'V', 'I', 'P', '6']],
  ['阿福——', ['阿', '福', '——']],
  // The browser connects these letters and writes them from right to left.
  ['阿福 مرحبا بك', ['阿', '福', ' ', 'مرحبا بك']],
])('"%s" is painted in the pieces %j', (text, pieces) => {
  const painted: string[] = [];
  // Without outline, shadow or gradient, `fillText` is the only canvas method that `paintText`
  // calls.
  const canvas = { fillText: (piece: string) => painted.push(piece) } as unknown as CanvasRenderingContext2D;
  const label = new Node().addComponent(Label, { text });
  paintText(canvas, label, label.lines, 200, 30);
  expect(painted).toEqual(pieces);
});
