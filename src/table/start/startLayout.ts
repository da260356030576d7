import { text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { check } from '../../ui/kit/elements/inputs.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';

const MAIN = [250, 76] as const;
const SIDE = [190, 66] as const;
const doubled = { size: MAIN, icon: 'art://item-double' };

/** The buttons that lead to the next hand, side by side; only those that apply are shown. */
export const startLayout = live(
  { layout: { spacingX: 18 } },
  {
    'btn_upRoom@': btn('房间升级', { size: SIDE, color: 'jade', hidden: true }),
    'btn_downRoom@': btn('房间降级', { size: SIDE, color: 'jade', hidden: true }),
    'btn_buy@': btn('东山再起', { size: [300, 76], sub: ' ', hidden: true }),
    'btn_buy_lim@': btn('领取补给', { size: MAIN, hidden: true }),
    'checkBtn@Toggle': check({ hidden: true }),
    'checkNote@': night(
      { size: [210, 46], radius: 14, hidden: true },
      { 'checkTxt@Label': text('', { size: [196, 30], fontSize: 20, color: INK.cream, fit: 'shrink' }) },
    ),
    'btn_start@': btn('开始', { size: MAIN, hidden: true }),
    'btn_doublestart@': btn('加倍开始', { ...doubled, sub: ' ', hidden: true }),
    'btn_doubleWeeklyCard@': btn('加倍开始', { ...doubled, sub: ' ', hidden: true }),
    'btn_newPlayerDouble@': btn('免费加倍', { ...doubled, sub: ' ', hidden: true }),
  },
);
