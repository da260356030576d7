import type { NodeProps } from '../layout.ts';
import { skeleton } from './figures.ts';

/** Size of the portrait for which the frames are drawn. */
const PORTRAIT_SIZE = 78;

/** The frame around a player's portrait with this position and size. It is the default frame until another is set. */
export const headFrame = ({ at, size: [width] }: { at: NodeProps['at']; size: readonly [number, number] }) =>
  skeleton('ui_hall://static/headframe/headframe_default', { at, scale: width / PORTRAIT_SIZE, loop: 'animation' });
