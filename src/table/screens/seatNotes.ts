import { text } from '../../ui/kit/elements/basic.ts';
import { numbered } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';

/** Beside the panels, by place at the table. */
const PLACES = [
  { at: [-330, -127] },
  { at: [408, 93], edge: { right: 157 } },
  { at: [-110, 317] },
  { at: [-408, 93], edge: { left: 157 } },
] as const;

/** A few words for each player, hidden until they are needed. */
export const seatNotes = (style: { fontSize: number; weight?: 900 }) =>
  numbered(PLACES.length, (view) =>
    night(
      { ...PLACES[view], size: [150, 44], radius: 14, hidden: true },
      { words: text('', { ...style, color: INK.sum }) },
    ),
  );
