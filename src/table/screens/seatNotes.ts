import { text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { atSeats, freePosition } from './SeatPlace.ts';

const NOTE_WIDTH = 150;

/** A short note at each player's panel, hidden until it is needed. `spot` returns its position. */
export const seatNotes = (style: { fontSize: number; weight?: 900 }, positionOf = freePosition) =>
  atSeats((view) => ({
    note: darkPanel(
      { at: positionOf(view, NOTE_WIDTH), size: [NOTE_WIDTH, 44], radius: 14, hidden: true },
      { words: text('', { ...style, color: INK.sum }) },
    ),
  }));
