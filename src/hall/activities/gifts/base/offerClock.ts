import { text } from '../../../../ui/kit/elements/basic.ts';
import { night } from '../../../../ui/kit/elements/surfaces.ts';
import type { Place } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';

/** Shows how long an offer is still available. Its window updates the countdown. */
export const offerClock = (place: Place) =>
  night(place, { 'left@Label': text('', { fontSize: 22, weight: 700, color: INK.cream }) });
