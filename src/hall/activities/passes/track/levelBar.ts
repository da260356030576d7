import { group, image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { progress } from '../../../../ui/kit/elements/inputs.ts';
import type { FieldsOf, NodeProps } from '../../../../ui/kit/layout.ts';
import { NIGHT } from '../../../../ui/kit/palette.ts';

/** The player's level as a number on a star, and a bar with the progress to the next level. */
export const levelBar = (place: NodeProps) =>
  group(place, {
    'progressbar@ProgressBar': progress({ size: [280, 30] }),
    'progressbarV@RichText': rich('', {
      at: [10, 0],
      fontSize: 22,
      weight: 700,
      color: '#ffffff',
      outline: NIGHT,
      outlineWidth: 5,
    }),
    star: image('art://item-exp-star', { at: [-144, 2], size: [76, 76] }),
    'lb_currLv@Label': text('', {
      at: [-144, -2],
      fontSize: 28,
      weight: 900,
      color: '#ffffff',
      outline: '#16508F',
      outlineWidth: 7,
    }),
  });

/**
 * Shows the player's level and experience. `need` is the experience required to get from this level to the next one; it
 * is ignored at the top level.
 */
export function showLevel(
  { lb_currLv, progressbar, progressbarV }: FieldsOf<typeof levelBar>,
  { level, exp, need, isTop }: { level: number; exp: number; need: number; isTop: boolean },
): void {
  lb_currLv.text = `${level}`;
  progressbar.progress = isTop || !need ? 1 : Math.min(1, exp / need);
  progressbarV.text = isTop ? '满级' : `<color=#fff8a6>${exp}</c><color=#ffffff>/${need}</c>`;
}
