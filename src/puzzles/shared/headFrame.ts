import { skeleton } from '../../ui/kit/elements/figures.ts';
import type { Place } from '../../ui/kit/layout.ts';

/** The head for which they are drawn. */
const HEAD = 78;

/** What a player wears around his head. */
export const headFrame = ({ at, size: [width] }: { at: Place['at']; size: readonly [number, number] }) =>
  skeleton('ui_hall://static/headframe/headframe_default', { at, scale: width / HEAD, loop: 'animation' });
