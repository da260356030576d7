/*
 * Describes the window of a single fan club: the streamer and the club's card on the left, the
 * shared hands on the right, and a small menu that starts hidden. A key with "@" becomes a field
 * of the window's class, so "state@Label" is reached as `state`, while keys without it, such as
 * `fansCard`, only group elements. Most texts start empty and are filled in when the window is
 * shown.
 */
import { BlockInput } from '../../../../engine/widgets/BlockInput.ts';
import { element, image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../../../ui/kit/elements/emptyNote.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { scroll } from '../../../../ui/kit/elements/scroll.ts';
import { card, darkPanel, tray } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { trendRow } from './trendRow.ts';

const SIZE = [1120, 650] as const;
/**
 * Shared by both columns, which are also centered at the same height, so their edges line up.
 * Horizontally, the card ends at -376 + 154 = -222 and the list begins at 162 - 360 = -198, which
 * leaves a gap of 24.
 */
const CONTENT_HEIGHT = 516;
/**
 * With this anchor, `at` is the left end of a line and not its center.
 */
const lineStyle = { anchor: [0, 0.5], size: [180, 34], fit: 'cut', align: 'left' } as const;

/** The streamer who leads the club, and the club's card. */
const streamer = card(
  { at: [-376, -31], size: [308, CONTENT_HEIGHT] },
  {
    'head@Sprite': image('art://face-01', { at: [-92, 194], size: [92, 92] }),
    'authentication@Label': text('', { ...lineStyle, at: [-34, 212], fit: 'shrink', fontSize: 26, weight: 700 }),
    'anchorPeople@Label': text('', { ...lineStyle, at: [-34, 176], fontSize: 22, color: INK.second }),
    'about@ScrollView': scroll(
      { at: [0, 86], size: [288, 108], flow: 0 },
      { 'anchorInfo@RichText': rich('', { size: [268, 30], fit: 'wrap', align: 'left', fontSize: 20 }) },
    ),
    fansCard: tray(
      { at: [0, -60], size: [276, 176] },
      {
        'cardIcon@Sprite': image(null, { at: [0, 18], size: [220, 110] }),
        'state@Label': text('', { at: [0, -62], fontSize: 22, weight: 700 }),
      },
    ),
    'btn_card@': btn('灯牌', { at: [-71, -202], size: [134, 60], color: 'jade' }),
    'btn_buy@': btn('加入', { at: [71, -202], size: [134, 60] }),
  },
);

/** Covers the window below the menu, and receives the tap that closes the menu. */
const menuBackdrop = element({ size: [2600, 1500], hidden: true }, (node) => void node.addComponent(BlockInput));

/**
 * The order of the entries matters: `menu_mask` follows the content that it covers, and `menu`
 * follows the mask, so that its button can still be tapped.
 */
export const clubLayout = dialog(
  { size: SIZE, title: '' },
  {
    'title@Label': changingTitle(SIZE[1]),
    streamer,
    'view@ListView': list({ at: [162, -31], size: [720, CONTENT_HEIGHT], item: trendRow }),
    'nothing@': emptyNote('主播还没有分享大牌', { at: [162, -31] }),
    'btn_menu@': roundBtn('art://glyph-more', { edge: { right: 61, top: 13 }, size: [50, 50] }),
    'menu_mask@': menuBackdrop,
    'menu@': darkPanel(
      { at: [420, 206], size: [230, 84], hidden: true },
      { 'btn_leave@': btn('退出粉丝团', { size: [198, 54], color: 'red', fontSize: 24 }) },
    ),
    'btnClose@': closeBtn(),
  },
);
