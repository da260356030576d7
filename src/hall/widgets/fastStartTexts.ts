import { text } from '../../ui/kit/elements/basic.ts';
import { plateTextStyle } from '../../ui/kit/elements/buttons.ts';

/** Caption of the large button that takes the player to a suitable room. */
export const fastStartCaption = text('快速开始', { ...plateTextStyle('gold', 44), at: [0, 16] });
/** Name of that room, below the caption. */
export const fastStartRoom = text('', { at: [0, -20], fontSize: 22, weight: 900, color: '#5A1E02' });
