import { INK } from '../palette.ts';
import { image, text } from './basic.ts';
import { card } from './surfaces.ts';

/** Card with a single gift: name, picture and amount. */
export const giftCard = card(
  { size: [156, 178] },
  {
    'name@Label': text('', { at: [0, 66], size: [140, 30], fit: 'cut', fontSize: 20, color: INK.second }),
    light: image('art://light-glow', { at: [0, 6], size: [150, 120], color: '#FFE9A8', opacity: 190 }),
    'icon@Sprite': image(null, { at: [0, 6], size: [84, 84] }),
    'count@Label': text('', { at: [0, -64], size: [142, 32], fit: 'shrink', fontSize: 22, weight: 700 }),
  },
);
