import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { live, numbered } from '../../ui/kit/elements/rows.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { startLayout } from '../start/startLayout.ts';

const WIDTH = 1054;

/** One player of the hand: who, his tiles, what they were worth, and what that brought. */
export const resultRow = rowCard(
  { size: [WIDTH, 97] },
  {
    'head@Sprite': image('art://face-01', { at: [-470, 0], size: [64, 64] }),
    'banker@': image('art://tiles/mark-zhuang', { at: [-444, 26], size: [30, 30], hidden: true }),
    'lb_name@Label': text('', {
      at: [-334, 16],
      size: [170, 28],
      fontSize: 22,
      weight: 700,
      fit: 'shrink',
      align: 'left',
    }),
    coin: image('art://item-coin', { at: [-408, -18], size: [24, 24] }),
    'lb_coins@Label': text('', { at: [-388, -18], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    'tiles@': live({ at: [-250, 14], anchor: [0, 0.5], layout: { spacingX: 0 } }, {}),
    'kinds@': live({ at: [-250, -32], anchor: [0, 0.5], layout: { spacingX: 8 } }, {}),
    'lb_score@Label': text('', { at: [500, 0], anchor: [1, 0.5], fontSize: 38, weight: 900 }),
  },
);

export const settlementLayout = dialog(
  { size: [1120, 628], title: '本局结算' },
  {
    'rows@': numbered(4, () => group({}, {}), { at: [0, 170], step: [0, -105] }),
    bar: live(
      { at: [0, -248], layout: { spacingX: 28 } },
      { 'btnHall@': btn('返回大厅', { color: 'paper', size: [200, 72] }), 'next@': startLayout },
    ),
    'btnClose@': closeBtn(),
  },
);
