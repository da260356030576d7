import { element, group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { backBtn, btn, lettering, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { scroll } from '../../../ui/kit/elements/lists.ts';
import { capsule } from '../../../ui/kit/elements/rewards.ts';
import { screenName, screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { night } from '../../../ui/kit/elements/surfaces.ts';
import { type Element, make } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { barSkin } from '../../main/cardSkin.ts';
import { dotted, sideEntry } from '../../main/featureButtons.ts';
import { hallBg } from '../../widgets/HallBgComp.ts';
import { UserBeanComp } from '../../widgets/UserBeanComp.ts';
import { CARD } from './roomCard.ts';

/** What the rooms are played for. */
const purse: Element<'UITransform'> = element({ at: [-150, -48], edge: { right: 190 } }, (node) => {
  for (const [name, icon] of [
    ['gold', 'coin'],
    ['suibei', 'crystal'],
  ] as const) {
    make(capsule(`art://item-${icon}`, { size: [190, 46] }), name, node);
  }
  node.addComponent(UserBeanComp);
});

export const ROOMS = { size: [980, 470], columns: 3, step: [322, 220] } as const;

/** The last row stands in the middle; a list of one row lies in the middle of the view. */
export function placeOf(at: number, count: number): [x: number, y: number] {
  const { columns, step, size } = ROOMS;
  const row = Math.floor(at / columns);
  const inRow = Math.min(columns, count - row * columns);
  const top = count <= columns ? size[1] / 2 : CARD[1] / 2 + 14;
  return [((at % columns) - (inRow - 1) / 2) * step[0], -top - row * step[1]];
}

export const lobbyLayout = screen({
  'bg@HallBgComp': hallBg,
  'top@': screenTop({
    'btn_back@': backBtn(),
    'lb_title@Label': screenName(),
    'purse@': purse,
    'btn_img@': btn('鸿福大奖', {
      color: 'red',
      at: [150, -48],
      size: [170, 56],
      edge: { right: 410 },
      hidden: true,
    }),
    'btn_rule@': roundBtn('art://glyph-help', { at: [590, -48], edge: { right: 22 } }),
  }),
  'left@': night(
    { at: [-516, 10], size: [212, 510], edge: { left: 16 }, radius: 18 },
    { 'gameScrollView@ScrollView': scroll({ size: [196, 490], bar: false }, {}) },
  ),
  'roomScrollView@ScrollView': scroll({ at: [110, 10], size: ROOMS.size, bar: false }, {}),
  'empty@Label': text('功能暂未开放,尽请期待!', { at: [110, 10], fontSize: 28, color: INK.cream, hidden: true }),
  down: group(
    { size: [1280, 0], edge: { left: 0, right: 0, bottom: 0 } },
    {
      bar: image(barSkin(), { at: [0, 54], size: [2600, 112], kind: 'simple' }),
      'btn_freecoin@': dotted(
        { ...sideEntry('btn_freecoin'), place: { at: [-560, 56], size: [92, 86], edge: { left: 30 } } },
        'freecoin_redPoint',
        { at: [34, 32] },
      ),
      'btn_shop@': btn('兑换', { color: 'jade', at: [-410, 56], size: [150, 64] }),
      'btnFastEnter@': btn(
        '',
        { at: [444, 74], size: [344, 100], edge: { right: 24 } },
        {
          words: text('快速开始', { ...lettering('gold', 44), at: [0, 20] }),
          'changci@Label': text('', { at: [0, -16], fontSize: 22, weight: 900, color: '#5A1E02' }),
        },
      ),
    },
  ),
});
