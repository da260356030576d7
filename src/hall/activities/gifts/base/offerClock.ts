import { text } from '../../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import type { NodeProps } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';

/** A panel that shows how long an offer is still available. The offer's window updates the countdown. */
export const offerClock = (place: NodeProps) =>
  darkPanel(place, { 'left@Label': text('', { fontSize: 22, weight: 700, color: INK.cream }) });
