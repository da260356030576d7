import type { Drawing } from './pictures.ts';

/** Sizes of the files in art/ by how their names begin; the longest beginning that fits holds. */
const SIZES: Record<string, readonly [width: number, height: number]> = {
  'card-': [108, 128],
  'card-back': [140, 196],
  'card-club': [96, 96],
  'card-diamond': [96, 96],
  'card-front': [140, 196],
  'card-heart': [96, 96],
  'card-spade': [96, 96],
  'cat-': [460, 486],
  'cat-head': [352, 324],
  'cat-peek': [440, 290],
  'element-': [77, 106],
  'face-': [128, 128],
  'frame-': [200, 200],
  'game-': [200, 170],
  'glyph-': [48, 48],
  'hall-': [1600, 960],
  'item-': [128, 128],
  'light-glow': [256, 256],
  'light-rays': [1000, 1000],
  'light-spark': [64, 64],
  'login-': [1600, 960],
  'mark-emblem': [173, 179],
  'menu-': [128, 128],
  'rank-': [160, 144],
  'ribbon-': [772, 93],
  'scene-branch': [330, 180],
  'scene-bush': [124, 52],
  'scene-cloud': [284, 72],
  'scene-cloud-band': [760, 96],
  'scene-hills': [1600, 230],
  'scene-house-large': [210, 301],
  'scene-house-medium': [243, 252],
  'scene-house-small': [280, 173],
  'scene-lantern-long': [119, 196],
  'scene-lantern-round': [119, 185],
  'scene-lantern-string': [860, 236],
  'scene-lotus': [92, 52],
  'scene-moon': [400, 400],
  'scene-petal': [28, 28],
  'scene-sky': [1600, 960],
  'scene-sun': [400, 400],
  'scene-tree': [168, 136],
  'scene-water': [1600, 320],
  'stage-': [380, 112],
  'tiles/call-': [420, 200],
  'tiles/mark-': [64, 64],
  'tiles/op-': [160, 160],
  'tiles/tile-': [300, 410],
  'vip-': [152, 65],
  'word-draw': [383, 211],
  'word-lose': [379, 217],
  'word-reward': [478, 135],
  'word-title': [510, 158],
  'word-win': [383, 220],
};
const WEBP = /^(?:hall|login)-/;

/** The drawing in art/ of that name, as "item-coin" or "tiles/op-hu". */
export function artFile(name: string): Drawing | null {
  for (let end = name.length; end > 0; end--) {
    const size = SIZES[name.slice(0, end)];
    if (size) return { width: size[0], height: size[1], source: `/art/${name}.${WEBP.test(name) ? 'webp' : 'svg'}` };
  }
  return null;
}
