/*
 * Builds the node tree that both result windows share, with the picture, heading, rank, time and
 * win count left empty for the window to fill. `isPodium` decides which buttons start hidden and
 * how rewards are placed: the podium gets a plain group, whose children need their own positions,
 * while the other window spaces them in a row. Without a podium and outside a mini game, for
 * example, only `btn_back`, `btn_bb` and `btn_continue` are visible.
 */
import { env } from '../../engine/env.ts';
import { turningRays } from '../../hall/popups/rewards/rewardBackdrop.ts';
import { dim, group, image, screen, text, title } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';

/**
 * Shared by all buttons except `btn_continue`, which is larger. `as const` keeps the literal type
 * 'jade' and a fixed pair of numbers when this is spread into a button's options.
 */
const smallButton = { size: [170, 62], color: 'jade' } as const;

/** Layout of both windows that show a tournament's result; `isPodium` is the one for the first three players. */
export const resultLayout = (isPodium: boolean) =>
  screen({
    ground: dim(0.82),
    rays: turningRays(720, { at: [0, 110], opacity: 130 }),
    'figure@Sprite': image(null, { at: [0, 165] }),
    'heading@Label': title('', { at: [0, -6], fontSize: 64, spacing: 6 }),
    'rank@Label': text('', { at: [0, -62], fontSize: 30, weight: 700, color: INK.sum }),
    'root_reward@': darkPanel(
      { at: [0, -156], size: [820, 136], radius: 20 },
      { 'lay_reward@': isPodium ? group({ at: [0, 16] }, {}) : autoLayout({ layout: { spacingX: 18 } }, {}) },
    ),
    'time@Label': text('', { at: [0, -244], fontSize: 20, color: '#C9BBD8' }),
    'win_root@': group(
      { at: [430, 250] },
      {
        words: text('累计夺冠', { at: [0, 22], fontSize: 24, color: INK.cream }),
        'win_num@Label': text('', { at: [0, -14], fontSize: 36, weight: 900, color: INK.sum }),
      },
    ),
    'btns@': autoLayout(
      { at: [0, -304], layout: { spacingX: 26 } },
      {
        'btn_back@': closeOnTap(btn('返回', smallButton)),
        'btn_bb@': btn('背包', { ...smallButton, hidden: isPodium }),
        'btn_capture@': btn('分享', { ...smallButton, hidden: isPodium || !env.miniGame }),
        'btn_capture1@': btn('分享好友', { ...smallButton, hidden: !isPodium }),
        'btn_capture2@': btn('炫耀一下', { ...smallButton, hidden: !isPodium }),
        'btn_continue@': btn('报名下一场', { size: [240, 72] }),
      },
    ),
  });
