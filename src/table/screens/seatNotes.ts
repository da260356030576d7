import { text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { atSeats, positionInFreeArea } from './SeatPlace.ts';

const NOTE_WIDTH = 150;

/**
 * A short note at each player's panel, hidden until it is needed. `positionOf` returns its center for a given width.
 */
export const seatNotes = (style: { fontSize: number; weight?: 900 }, positionOf = positionInFreeArea) =>
  atSeats((view) => ({
    note: darkPanel(
      { at: positionOf(view, NOTE_WIDTH), size: [NOTE_WIDTH, 44], radius: 14, hidden: true },
      { words: text('', { ...style, color: INK.sum }) },
    ),
  }));
