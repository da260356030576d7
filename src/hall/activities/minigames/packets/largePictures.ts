import { registerPictures } from '../../../../engine/assets/pictures.ts';

/** Items that fill a window: painted in the size in which they are shown there. */
registerPictures({
  'hall_packets://*': (name) => ({ width: 220, height: 220, source: `/art/${name}.svg` }),
});
