import { group, image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { progress } from '../../../../ui/kit/elements/inputs.ts';
import type { Place } from '../../../../ui/kit/layout.ts';
import { NIGHT } from '../../../../ui/kit/palette.ts';

/** The level in a star, and how far it is to the next one. */
export const levelBar = (place: Place) =>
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
