import { text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { atSeats, freeSpot } from './SeatPlace.ts';

const WIDTH = 150;

/** A short note at each player's panel, hidden until it is needed. `spot` returns its position. */
export const seatNotes = (style: { fontSize: number; weight?: 900 }, spot = freeSpot) =>
  atSeats((view) => ({
    note: darkPanel(
      { at: spot(view, WIDTH), size: [WIDTH, 44], radius: 14, hidden: true },
      { words: text('', { ...style, color: INK.sum }) },
    ),
  }));
