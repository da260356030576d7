import type { Picture } from '../../../engine/Picture.ts';
import { drawBox, verticalGradient, withAlpha } from '../brush.ts';
import { skin } from '../skin.ts';

/** Color of the rim, then of the face from top to bottom. */
const TONES = {
  plain: ['#DDBE86', '#FFFDF6', '#FBEED2'],
  weekend: ['#86C9A6', '#F6FFF8', '#D3F0DF'],
  today: ['#C9700F', '#FFF6CE', '#FFD56A'],
} as const;
export type DayTone = keyof typeof TONES;

/** The card of a single day in the calendar of a sign-in. */
export function dayPlate(tone: DayTone): Picture {
  return skin(`day/${tone}`, () => ({
    width: 60,
    height: 60,
    shadow: [2, 0, 4],
    border: 20,
    paint: (canvas, w, h) => {
      const [rim, light, deep] = TONES[tone];
      // The shadow, the rim, and the face.
      drawBox(canvas, 1, 3, w - 2, h - 1, 14, '#8A5A2A', { alpha: 0.35, blur: 1 });
      drawBox(canvas, 0, 0, w, h, 14, rim);
      drawBox(canvas, 2.5, 2.5, w - 5, h - 5, 11.5, verticalGradient(light, deep));
    },
  }));
}

export const STAMP_COLORS = { jade: '#12855A', gold: '#C9640A', grey: '#80756F' } as const;
export type StampInk = keyof typeof STAMP_COLORS;

/** Background of the stamp on a day that was signed, missed or can be made up for. */
export function stampPlate(ink: StampInk): Picture {
  return skin(`stamp/${ink}`, () => ({
    width: 60,
    height: 34,
    border: [14, 0, 14, 0],
    paint: (canvas, w, h) => {
      // A light surface with a colored frame.
      drawBox(canvas, 1, 1, w - 2, h - 2, 9, withAlpha('#FFFDF6', 0.9));
      drawBox(canvas, 2.5, 2.5, w - 5, h - 5, 8, STAMP_COLORS[ink], { line: 2.5 });
    },
  }));
}
