import type { Place } from '../layout.ts';
import { skeleton } from './figures.ts';

/** The head for which they are drawn. */
const HEAD = 78;

/** What a player wears around his head, which stands and is as large as told. */
export const headFrame = ({ at, size: [width] }: { at: Place['at']; size: readonly [number, number] }) =>
  skeleton('ui_hall://static/headframe/headframe_default', { at, scale: width / HEAD, loop: 'animation' });
