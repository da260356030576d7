import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { fieldsOf } from '../layout.ts';
import { INK } from '../palette.ts';
import { type DayTone, dayPlate, STAMP_COLORS, type StampInk, stampPlate } from '../skins/days.ts';
import { group, image, text } from './basic.ts';
import { dot } from './rewards.ts';

/** What is shown for one day of a sign-in. */
export interface DayView {
  title: string;
  /** Address of the reward's picture. */
  icon?: string;
  /** The reward, or its amount. */
  words: string;
  tone?: DayTone;
  stamp?: Stamp;
  /** The state of the day. Only high cells have room for it. */
  note?: string;
  /** Whether something can be claimed here. */
  isOpen?: boolean;
}
type Stamp = readonly [words: string, ink: StampInk];

export const SIGNED: Stamp = ['已签到', 'jade'];
export const MAKE_UP: Stamp = ['补签', 'gold'];
export const MISSED: Stamp = ['漏签', 'grey'];

/** The card of a day. High cards have the title above the picture, low ones in the corner. */
export function dayCell(size: readonly [width: number, height: number]) {
  const [width, height] = size;
  const isLow = height < 130;
  // Between the title and the text of the cell.
  const stamp = isLow ? ({ at: [8, 4], scale: 0.88 } as const) : ({ at: [0, 6] } as const);
  const iconSize = isLow ? height * 0.56 : Math.min(width * 0.72, height * 0.44);
  const title = isLow
    ? ({ at: [12 - width / 2, height / 2 - 16], anchor: [0, 0.5], fontSize: 20 } as const)
    : ({ at: [0, height / 2 - 22], fontSize: 24 } as const);
  const textY = (isLow ? 15 : 48) - height / 2;
  // The highest cells have room for a second line.
  const words =
    height < 200
      ? ({ at: [0, textY], size: [width - 12, 26], fit: 'shrink', fontSize: 19 } as const)
      : ({ at: [0, textY + 4], size: [width - 6, 26], fit: 'wrap', fontSize: 17 } as const);
  return group(
    { size },
    {
      'plate@Sprite': image(dayPlate('plain'), { size }),
      'title@Label': text('', { font: 'title', color: INK.second, ...title }),
      'icon@Sprite': image(null, { at: [isLow ? 8 : 0, isLow ? 6 : 12], size: [iconSize, iconSize] }),
      'words@Label': text('', { ...words, weight: 700 }),
      'note@Label': text('', { at: [0, 21 - height / 2], fontSize: 18, color: INK.faded, hidden: isLow }),
      'stamp@Sprite': image(null, { ...stamp, size: [90, 36], angle: 12, hidden: true, kind: 'nine' }),
      'stampWords@Label': text('', { ...stamp, font: 'title', fontSize: 21, angle: 12 }),
      'point@': dot({ hidden: true, edge: { right: 0, top: 0 } }),
    },
  );
}
const cellTemplate = dayCell([0, 0]);

export function showDay(cell: Node, { title, icon, words, tone = 'plain', stamp, note = '', isOpen = false }: DayView) {
  const fields = fieldsOf(cell, cellTemplate);
  fields.plate.picture = dayPlate(tone);
  fields.title.text = title;
  fields.words.text = words;
  fields.note.text = note;
  fields.point.active = isOpen;
  fields.icon.node.opacity = stamp ? 130 : 255;
  fields.stamp.node.active = !!stamp;
  fields.stampWords.text = stamp?.[0] ?? '';
  if (stamp) {
    fields.stamp.picture = stampPlate(stamp[1]);
    fields.stampWords.color = STAMP_COLORS[stamp[1]];
  }
  if (icon) void hub.util_ui.setStatic(fields.icon, { url: icon });
}
