import { registerPictures } from '../../engine/assets/pictures.ts';

/** The beginning of an item's icon name, and the picture that is used for it. */
const PICTURES: readonly [icon: string, drawing: string][] = [
  ['ico_item_126', 'item-ticket'],
  ['jn_icon_jsbp', 'item-shield'],
  ['jn_icon_jsbj', 'crit-card'],
  ['ico_djsq_bj', 'crit-card'],
  ['ico_djsq_jm', 'item-card-shield'],
  ['ico_djsq_jb', 'stake-card'],
  ['ico_djsq_pf', 'item-card-break'],
];

registerPictures({
  'ui_act_bgbjg://static/icon/*': (name) => {
    const match = PICTURES.find(([icon]) => name.startsWith(icon));
    return match ? `art://${match[1]}` : null;
  },
});
