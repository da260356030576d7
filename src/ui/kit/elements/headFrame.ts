import type { NodeProps } from '../layout.ts';
import { skeleton } from './figures.ts';

/** Size of the portrait for which the frames are drawn. */
const PORTRAIT_SIZE = 78;

/** The frame that a player has equipped, placed around the portrait with this position and size. */
export const headFrame = ({ at, size: [width] }: { at: NodeProps['at']; size: readonly [number, number] }) =>
  skeleton('ui_hall://static/headframe/headframe_default', { at, scale: width / PORTRAIT_SIZE, loop: 'animation' });
