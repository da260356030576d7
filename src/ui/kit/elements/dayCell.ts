import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { fieldsOf } from '../layout.ts';
import { INK } from '../palette.ts';
import { type DayTone, dayPlate, STAMP_COLORS, type StampInk, stampPlate } from '../skins/days.ts';
import { group, image, leftAligned, text } from './basic.ts';
import { dot } from './marks.ts';
import { repeat } from './repeat.ts';
import { autoLayout } from './rows.ts';

/** What the calendar of a sign-in shows for one day. */
export interface DayView {
  title: string;
  /** Address of the reward's picture. */
  icon?: string;
  /** What a reward of several items consists of. Shown instead of the picture. */
  items?: readonly DayItem[];
  /** The reward, or its amount. */
  words: string;
  tone?: DayTone;
  stamp?: Stamp;
  /** The state of the day. Only high cells have room for it. */
  note?: string;
  /** Whether something can be claimed here. */
  isOpen?: boolean;
}
interface DayItem {
  /** Address of the item's picture. */
  icon?: string;
  amount: string;
}
interface Stamp {
  words: string;
  ink: StampInk;
}

export const SIGNED: Stamp = { words: '已签到', ink: 'jade' };
export const MAKE_UP: Stamp = { words: '补签', ink: 'gold' };
export const MISSED: Stamp = { words: '漏签', ink: 'grey' };

type Size = readonly [width: number, height: number];

/** Text color of the state of a day whose reward can be claimed. */
const CLAIMABLE_COLOR = '#128562';
/** Minimum height of a day's cell whose title is above the picture. Lower cells are arranged differently. */
const MIN_HIGH_CELL = 130;
/** Minimum height of a day's cell that has room for a second line of text. */
const MIN_CELL_WITH_TWO_LINES = 200;

const itemRow = group(
  { size: [92, 30] },
  {
    'icon@Sprite': image(null, { at: [-30, 0], size: [30, 30] }),
    'amount@Label': text('', { ...leftAligned(62, 26), at: [-12, 0], fontSize: 18, weight: 700 }),
  },
);

/**
 * The card of a day in the calendar of a sign-in. High cards have the title above the picture, low ones in the corner.
 */
export function dayCell(size: Size) {
  const [, height] = size;
  const isLow = height < MIN_HIGH_CELL;
  const { title, icon, stamp, textY } = isLow ? lowCellPlaces(size) : highCellPlaces(size);
  return group(
    { size },
    {
      'plate@Sprite': image(dayPlate('plain'), { size }),
      'title@Label': text('', { font: 'title', color: INK.second, ...title }),
      'icon@Sprite': image(null, icon),
      'items@': autoLayout({ at: icon.at, layout: { kind: 'column', spacingY: 3 } }, {}),
      'words@Label': text('', { ...rewardTextPlace(size, textY), weight: 700 }),
      'note@Label': text('', { at: [0, 21 - height / 2], fontSize: 18, color: INK.faded, hidden: isLow }),
      'stamp@Sprite': image(null, { ...stamp, size: [90, 36], angle: 12, hidden: true, kind: 'nine' }),
      'stampWords@Label': text('', { ...stamp, font: 'title', fontSize: 21, angle: 12 }),
      'point@': dot({ hidden: true, edge: { right: 0, top: 0 } }),
    },
  );
}

/** Returns the places of a cell's parts. The title is in the upper left corner. */
function lowCellPlaces([width, height]: Size) {
  const iconSize = height * 0.56;
  return {
    title: { at: [12 - width / 2, height / 2 - 16], anchor: [0, 0.5], fontSize: 20 },
    icon: { at: [8, 6], size: [iconSize, iconSize] },
    stamp: { at: [8, 4], scale: 0.88 },
    textY: 15 - height / 2,
  } as const;
}

/** Returns the places of a cell's parts. The title is above the picture. */
function highCellPlaces([width, height]: Size) {
  const iconSize = Math.min(width * 0.72, height * 0.44);
  return {
    title: { at: [0, height / 2 - 22], fontSize: 24 },
    icon: { at: [0, 12], size: [iconSize, iconSize] },
    stamp: { at: [0, 6] },
    textY: 48 - height / 2,
  } as const;
}

/** Returns the place of the text about the reward. A long text shrinks, or is wrapped if the cell is high enough. */
function rewardTextPlace([width, height]: Size, y: number) {
  const hasTwoLines = height >= MIN_CELL_WITH_TWO_LINES;
  if (hasTwoLines) return { at: [0, y + 4], size: [width - 6, 26], fit: 'wrap', fontSize: 17 } as const;
  return { at: [0, y], size: [width - 12, 26], fit: 'shrink', fontSize: 19 } as const;
}

const cellTemplate = dayCell([0, 0]);

/** Shows a day on a card that `dayCell` has created. */
export function showDay(cell: Node, view: DayView) {
  const { title, icon, items = [], words, tone = 'plain', stamp, note = '', isOpen = false } = view;
  const fields = fieldsOf(cell, cellTemplate);
  fields.plate.picture = dayPlate(tone);
  fields.title.text = title;
  fields.words.text = words;
  fields.note.assign({ text: note, color: isOpen ? CLAIMABLE_COLOR : INK.faded, weight: isOpen ? 700 : 500 });
  fields.point.active = isOpen;

  // Behind a stamp, the picture of the reward is paler.
  fields.icon.node.opacity = fields.items.opacity = stamp ? 130 : 255;
  fields.stamp.node.active = !!stamp;
  fields.stampWords.text = stamp?.words ?? '';
  if (stamp) {
    fields.stamp.picture = stampPlate(stamp.ink);
    fields.stampWords.color = STAMP_COLORS[stamp.ink];
  }

  const isSingleItem = items.length === 0;
  fields.icon.node.active = isSingleItem;
  if (icon && isSingleItem) void hub.util_ui.setStatic(fields.icon, { url: icon }, null);
  repeat(fields.items, itemRow, items, showItem);
}

function showItem(node: Node, { icon, amount }: DayItem): void {
  const fields = fieldsOf(node, itemRow);
  fields.amount.text = amount;
  void hub.util_ui.setStatic(fields.icon, { url: icon }, null);
}
