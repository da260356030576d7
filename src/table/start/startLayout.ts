import { group, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { check } from '../../ui/kit/elements/inputs.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';

type Point = readonly [x: number, y: number];

/**
 * Fixed position of each button: one that costs cards or money never appears where a free one was, and the plain start
 * stays next to it.
 */
interface ButtonPositions {
  size: Point;
  /** The button for a start without doubling. */
  plain: Point;
  /** Doubled starts, and offers that allow the player to stay in the room. */
  extra: Point;
  tick: Point;
  /** Width of the text next to the checkbox. */
  note: number;
  /** Buttons that lead to other rooms. */
  room: Point;
}

const startButtons = ({ size, plain, extra, tick: [x, y], note, room }: ButtonPositions) => {
  const doubled = { at: extra, size, icon: 'art://item-double', sub: ' ', hidden: true } as const;
  const roomButton = { at: room, size: [150, size[1]], color: 'jade', fontSize: 28, hidden: true } as const;
  return group(
    {},
    {
      'btn_upRoom@': btn('房间升级', roomButton),
      'btn_downRoom@': btn('房间降级', roomButton),
      'btn_buy@': btn('东山再起', { at: extra, size, sub: ' ', hidden: true }),
      'btn_buy_lim@': btn('领取补给', { at: extra, size, hidden: true }),
      'checkNote@': darkPanel(
        { at: [x + 20, y], size: [note, 36], radius: 14, hidden: true },
        { 'checkTxt@Label': text('', { size: [note - 16, 30], fontSize: 20, color: INK.cream, fit: 'shrink' }) },
      ),
      'checkBtn@Toggle': check({ at: [x - note / 2, y], hidden: true }),
      'btn_start@': btn('开始', { at: plain, size, hidden: true }),
      'btn_doublestart@': btn('加倍开始', doubled),
      'btn_doubleWeeklyCard@': btn('加倍开始', doubled),
      'btn_newPlayerDouble@': btn('免费加倍', doubled),
    },
  );
};

/** Layout for the buttons when they are shown alone at the table, one below the other. */
export const startLayout = startButtons({
  size: [250, 76],
  plain: [0, 0],
  extra: [0, 128],
  tick: [0, 64],
  note: 210,
  room: [-230, 0],
});

/** Layout for the buttons in a settlement, to the right of its other buttons. */
export const nextHandLayout = startButtons({
  size: [210, 66],
  plain: [336, 0],
  extra: [114, 0],
  tick: [114, 58],
  note: 130,
  room: [-78, 0],
});
