/*
 * Describes the screen of the market as one tree of named nodes: the shop, the boxes and the hand
 * with their panels, prices, buttons and overlays. Outlines, prices, flames and locks take their
 * places from spotPosition, which also decides what tile a touch hits, so pictures and touches
 * stay aligned. The panels behind them have fixed coordinates and must be moved by hand if a row
 * moves. Parts that depend on the state of the game start hidden or with empty texts.
 */
import { pondWithoutTable } from '../../table/desk/pond.ts';
import { group, image, leftAligned, screen, text, title } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { numberedKids } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { type NodeProps, withOwnFields } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { litPanel } from '../../ui/kit/skins/litPanel.ts';
import { type Spot, spotPosition } from './gestures.ts';
import { MAX_BOXES } from './Market.ts';
import { TILE_WIDTH } from './MarketTiles.ts';

/**
 * Outlines, prices and locks are all made from this count, so the same index means the same offer
 * in each of them. The places run from x = -252 to -252 + 5 * 105 = 273.
 */
const SHOP_PLACES = 6;
/**
 * The last place is at x = -438 + 13 * 77 = 563. The first kong, at x = 486, is centered on place
 * 12 and so covers places 11 to 13.
 */
const HAND_PLACES = 14;

/** Shows an amount of crystals: a price or a gain. */
export const crystalAmount = withOwnFields((place: NodeProps, fontSize = 22) =>
  group(place, {
    icon: image('art://item-crystal', { at: [-16, 0], size: [fontSize + 4, fontSize + 4] }),
    'num@Label': text('', { at: [2, 0], anchor: [0, 0.5], fontSize, weight: 900, color: GOLD[1] }),
  }),
);

/** Faint outlines of the places in a row. */
const slots = (row: Spot['row'], count: number) =>
  numberedKids(count, (at) => flatTile(TILE_WIDTH, { at: spotPosition({ row, at }), opacity: 36 }));

/**
 * A hidden flame at the edge of the hand's panel, one for each place. The panel reaches to y =
 * -250 + 63 = -187, and the flame is anchored at -250 + 66 = -184, just past it.
 */
const flame = (at: number) => {
  const [x, y] = spotPosition({ row: 'hand', at });
  return image('art://flame-small', { at: [x, y + 66], anchor: [0.5, 0], size: [34, 42], hidden: true });
};

/**
 * `place` is spread last, so a size or color in it would replace the one given here.
 */
const actionButton = (words: string, color: 'gold' | 'jade' | 'paper', place: NodeProps) =>
  btn(words, { size: [116, 58], color, ...place });

/**
 * Some nodes share a position and must not be visible together: the lock and unlock buttons, the
 * ready button and the waiting text, and the two buttons in `optLayer@`. The shop's panel has its
 * center at x = 10, like the area in isOverShop where tiles are sold. That area is larger, from x
 * = -410 to 430, and doesn't follow the panel if it is moved.
 */
export const marketLayout = screen({
  pond: image(pondWithoutTable),
  keeper: image('art://cat-treasurer', { at: [-408, 96], size: [190, 201] }),
  topLayer: darkPanel(
    { at: [10, 318], size: [300, 52] },
    {
      'label_level@Label': text('', { at: [-30, 0], fontSize: 26, weight: 700, color: INK.cream }),
      'timeNode@': group({ at: [104, 0] }, {}),
    },
  ),
  'shopLayer@': darkPanel({ at: [10, 174], size: [680, 166] }, { name: badge('商店', 'gold', { at: [-296, 83] }) }),
  bagLayer: darkPanel({ at: [10, 8], size: [680, 126] }, { name: badge('背包', 'jade', { at: [-296, 63] }) }),
  handLayer: darkPanel({ at: [64, -250], size: [1094, 126] }, {}),
  slots: group(
    {},
    {
      'offers@': slots('shop', SHOP_PLACES),
      'boxes@': slots('box', MAX_BOXES),
      'places@': slots('hand', HAND_PLACES),
    },
  ),
  'prices@': numberedKids(SHOP_PLACES, (at) => {
    // Only x comes from the tile, so that each price is centered under its offer. The fixed y =
    // 108 is 72 away from the tiles at 180 and still inside the panel, which ends at 91.
    const [x] = spotPosition({ row: 'shop', at });
    return crystalAmount({ at: [x, 108] });
  }),
  'light@': image(litPanel(), { at: [10, 174], size: [680, 166], hidden: true }),
  'buyLayer@': group(
    { size: [TILE_WIDTH, 101], hidden: true },
    {
      plus: image('art://glyph-plus', { at: [0, 16], size: [36, 36], color: INK.cream }),
      'boxPrice@': crystalAmount({ at: [0, -26] }),
    },
  ),
  diamond: darkPanel(
    // Placed next to the activities in the corner.
    { at: [440, 244], size: [146, 50] },
    {
      icon: image('art://item-crystal', { at: [-44, 0], size: [38, 38] }),
      'label_diamond@Label': text('', { at: [18, 0], fontSize: 30, weight: 900, color: GOLD[1] }),
    },
  ),
  'btn_lock@': actionButton('锁定', 'paper', { at: [425, 154] }),
  'btn_unlock@': actionButton('解锁', 'gold', { at: [425, 154], hidden: true }),
  'btn_refresh@': actionButton('刷新', 'jade', { at: [545, 154] }),
  'refreshCost@': crystalAmount({ at: [545, 106] }),
  'btn_ready@': btn('准备', { at: [485, 20], size: [220, 84], hidden: true }),
  'waiting@Label': text('', { at: [485, 20], fontSize: 26, color: INK.cream, hidden: true }),
  cardtypeLayer: darkPanel(
    { at: [-214, -112], size: [540, 64] },
    {
      'label_type@Label': text('', {
        at: [-252, 0],
        ...leftAligned(160, 40),
        fontSize: 28,
        weight: 700,
        color: INK.cream,
      }),
      'label_score@Label': text('', {
        at: [-20, 0],
        size: [124, 44],
        fontSize: 34,
        weight: 900,
        color: GOLD[1],
        fit: 'shrink',
      }),
      'spr_beiBox@': badge('', 'red', { at: [70, 0], size: [56, 32] }),
      'btn_tuijian@': btn('推荐', { at: [196, 0], size: [116, 50], color: 'jade' }),
    },
  ),
  'optLayer@': group(
    { at: [330, -112], hidden: true },
    {
      'bgLayer@': darkPanel({ at: [-48, 0], size: [360, 84], hidden: true }, {}),
      'btn_gang@': btn('合成', { at: [210, 0], size: [130, 62] }),
      'btn_guo@': btn('收起', { at: [210, 0], size: [130, 62], color: 'paper', hidden: true }),
    },
  ),
  'huoLayer@': numberedKids(HAND_PLACES, flame),
  'cards@': group({}, {}),
  'locks@': numberedKids(SHOP_PLACES, (at) => {
    // The lock sits off the center of its tile, so the first one is at [-228, 144]. The radius is
    // half the size, which makes the panel a circle.
    const [x, y] = spotPosition({ row: 'shop', at });
    const lock = image('art://glyph-lock', { size: [22, 22], color: INK.cream });
    return darkPanel({ at: [x + 24, y - 36], size: [34, 34], radius: 17, hidden: true }, { lock });
  }),
  'changeLayer@': image(litPanel(), { size: [TILE_WIDTH + 14, 116], hidden: true }),
  'gain@': crystalAmount({ hidden: true }, 32),
  'sendCardLayer@': darkPanel(
    { at: [10, 100], size: [1000, 210], hidden: true },
    { 'label_title@Label': title('', { at: [0, 70], fontSize: 34 }) },
  ),
  'cardLayer@': darkPanel({ size: [10, 92], anchor: [0, 0.5], hidden: true }, {}),
});
