import { group, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { check } from '../../ui/kit/elements/inputs.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';

type Point = readonly [x: number, y: number];

/**
 * Positions of the buttons that start a hand. They are fixed, so that a button that costs cards or money never appears
 * where the plain start was.
 */
interface ButtonPositions {
  size: Point;
  /** Position of the button that starts a hand without doubling it. */
  plainStart: Point;
  /** Position of the buttons that start a doubled hand, and of the offers that allow the player to stay in the room. */
  extra: Point;
  /** Position of the checkbox for doubling the hand, with its text. */
  choice: Point;
  /** Width of the text next to the checkbox for doubling the hand. */
  noteWidth: number;
  /** Position of the buttons that lead to other rooms. */
  roomChange: Point;
}

function startButtons({ size, plainStart, extra, choice, noteWidth, roomChange }: ButtonPositions) {
  const doubled = { at: extra, size, icon: 'art://item-double', sub: ' ', hidden: true } as const;
  const roomButton = { at: roomChange, size: [150, size[1]], color: 'jade', fontSize: 28, hidden: true } as const;
  const [choiceX, choiceY] = choice;
  return group(
    {},
    {
      'btn_upRoom@': btn('房间升级', roomButton),
      'btn_downRoom@': btn('房间降级', roomButton),
      'btn_buy@': btn('东山再起', { at: extra, size, sub: ' ', hidden: true }),
      'btn_buy_lim@': btn('领取补给', { at: extra, size, hidden: true }),
      'checkNote@': darkPanel(
        { at: [choiceX + 20, choiceY], size: [noteWidth, 36], radius: 14, hidden: true },
        { 'checkTxt@Label': text('', { size: [noteWidth - 16, 30], fontSize: 20, color: INK.cream, fit: 'shrink' }) },
      ),
      'checkBtn@Toggle': check({ at: [choiceX - noteWidth / 2, choiceY], hidden: true }),
      'btn_start@': btn('开始', { at: plainStart, size, hidden: true }),
      'btn_doublestart@': btn('加倍开始', doubled),
      'btn_doubleWeeklyCard@': btn('加倍开始', doubled),
      'btn_newPlayerDouble@': btn('免费加倍', doubled),
    },
  );
}

/** Layout for the buttons when they are shown alone at the table, one below the other. */
export const startLayout = startButtons({
  size: [250, 76],
  plainStart: [0, 0],
  extra: [0, 128],
  choice: [0, 64],
  noteWidth: 210,
  roomChange: [-230, 0],
});

/** Layout for the buttons in a settlement, to the right of its other buttons. */
export const nextHandLayout = startButtons({
  size: [210, 66],
  plainStart: [336, 0],
  extra: [114, 0],
  choice: [114, 58],
  noteWidth: 130,
  roomChange: [-78, 0],
});
