import { image } from '../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import type { NodeProps } from '../../ui/kit/layout.ts';

const EMOTE_COUNT = 16;

export const emoteName = (index: number) => `emote-${String(index + 1).padStart(2, '0')}`;

const EMOTE_NAMES = Array.from({ length: EMOTE_COUNT }, (_, index) => emoteName(index));

export const isEmote = (name: string): boolean => EMOTE_NAMES.includes(name);

interface EmoteGrid {
  columns: number;
  rows: number;
  columnWidth: number;
  rowHeight: number;
  emoteSize: number;
}

/** Creates a grid that shows as many emotes as it has cells. `place` positions the center of the grid. */
export function emoteGrid({ columns, rows, columnWidth, rowHeight, emoteSize }: EmoteGrid, place: NodeProps) {
  const createEmote = (index: number) => {
    // Columns are counted from the left, and rows from the top.
    const column = index % columns;
    const row = Math.floor(index / columns);
    const x = (column - (columns - 1) / 2) * columnWidth;
    const y = ((rows - 1) / 2 - row) * rowHeight;
    return image(`art://${emoteName(index)}`, { at: [x, y], size: [emoteSize, emoteSize] });
  };

  return numberedKids(columns * rows, createEmote, place);
}
