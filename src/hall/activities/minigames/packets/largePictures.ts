import { registerPictures } from '../../../../engine/assets/pictures.ts';

/**
 * Large pictures of the red envelope and the lucky bags, painted at about the size at which their windows show them.
 */
registerPictures({
  'hall_packets://*': (name) => ({ width: 220, height: 220, source: `/art/${name}.svg` }),
});
