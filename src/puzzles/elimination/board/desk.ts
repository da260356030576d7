import { image, screen } from '../../../ui/kit/elements/basic.ts';
import { clothPicture } from '../../shared/pictures.ts';

export { gameDesk_mjxxl } from './gameDesk_mjxxl.ts';
export { offerSavedGame } from './savedGame.ts';

/** Background of the tile-matching game, shown behind its windows. */
export const deskLayout = screen({ cloth: image(clothPicture('sea'), { size: [2800, 1600] }) });
