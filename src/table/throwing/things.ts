/** Pictures of the items that can be thrown, by goods id. Goods with the same picture differ in how many fly. */
export const THROWN_PICTURES: Readonly<Record<number, string | undefined>> = {
  170: 'flower',
  171: 'flower',
  172: 'beer',
  173: 'praise',
  174: 'slipper',
  175: 'slipper',
  177: 'bomb',
  178: 'hammer',
  179: 'hammer',
  180: 'brick',
  181: 'kiss',
  182: 'chicken',
  183: 'egg',
  184: 'egg',
  185: 'water',
  186: 'water',
};

/** Thrown items that don't spin in flight, because it would look wrong. */
export const UPRIGHT_ITEMS = ['praise', 'kiss'];

/** Sounds of thrown items when they hit a player, by the name of the item's picture. */
export const HIT_SOUNDS: Readonly<Record<string, string | undefined>> = {
  flower: 'ui-star',
  praise: 'ui-star',
  kiss: 'ui-star',
  bomb: 'card-bomb',
  hammer: 'mj-kong',
  slipper: 'mj-kong',
};
