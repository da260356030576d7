import { registerPictures } from '../../../../engine/assets/pictures.ts';

/** Large pictures of items that fill a window, painted at the size at which they are shown there. */
registerPictures({
  'hall_packets://*': (name) => ({ width: 220, height: 220, source: `/art/${name}.svg` }),
});
