import { D } from '../../core/config/D.ts';
import { formatItemNum } from '../../core/tools/numbers.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { contentOf, isBundle } from '../../services/shop/contentOf.ts';
import { isWithinLimit, limitText, soldOutText } from '../../services/shop/goodsTexts.ts';
import { isOwned, itemOf } from '../../services/shop/offers.ts';
import { type VipPromise, vipPromise } from '../../services/shop/vipPromise.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, image, setText, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { stamp } from '../../ui/kit/elements/stamp.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { badgePlate } from '../../ui/kit/skins/parts.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import { discountFlag } from '../widgets/discountFlag.ts';
import { backgroundColorOf, goodsBackground } from '../widgets/goodsBackground.ts';
import { showItemTip } from '../widgets/itemTip.ts';
import { priceBtn, showPrice } from '../widgets/priceBtn.ts';
import { showRewards } from '../widgets/rewardCells.ts';
import { showFittedPicture } from '../widgets/showFittedPicture.ts';
import { buyEntry } from './buyEntry.ts';

const BACKGROUND_SIZE = [198, 100] as const;
const ICON_SIZE = [170, 88] as const;

/** Cell with the details of goods and a button to buy them. */
export const packCell = card(
  { size: [214, 229] },
  {
    'goodsName@Label': text('', { at: [0, 94], size: [196, 30], fit: 'shrink', fontSize: 22, weight: 700 }),
    'ground@Sprite': image(null, { at: [0, 26], size: BACKGROUND_SIZE }),
    'goodsIcon@Sprite': image(null, { at: [0, 30], size: [88, 88] }),
    'content@': autoLayout({ at: [0, 28], layout: { spacingX: 6, room: 190 } }, {}),
    'plaque@Sprite': image(null, { at: [64, 62], size: [61, 26] }),
    'vip_add@Label': text('', {
      at: [64, 38],
      fontSize: 20,
      weight: 900,
      color: INK.warning,
      outline: '#FFFDF4',
      outlineWidth: 4,
    }),
    'rise@': group(
      { at: [0, -12] },
      {
        plate: image(badgePlate('gold', 26, true), { size: [190, 26] }),
        'giveDesc@Label': text('', { fontSize: 20, weight: 700, color: '#5E2A06', size: [178, 26], fit: 'shrink' }),
      },
    ),
    'note@Label': text('', { at: [0, -40], size: [198, 28], fit: 'shrink', fontSize: 20, color: INK.second }),
    'stamp@': stamp('', { at: [0, 28], side: 88 }),
    'lock@': image('art://game-lock', { at: [80, 54], size: [44, 44] }),
    'discountNode@DiscountComp': discountFlag({ at: [-112, 62], scale: 0.72 }),
    'btnBuy@': priceBtn({ at: [0, -82], size: [196, 52] }),
  },
);

interface PackOptions {
  /** The `VipPower` whose bonus applies to packs of this page. If absent, VIP levels aren't mentioned. */
  power?: number;
  /** Text below the picture. By default it describes the bonus for a first purchase. */
  extra?: string;
  /** Shows only the pack's picture, because its contents are described elsewhere. */
  isClosed?: boolean;
  /** True if the player can't buy the pack yet. */
  isLocked?: boolean;
  /** `amount` is what the pack contains with the VIP bonus. If there is none, it is undefined. */
  buy?: (entry: ShopEntry, amount?: string) => void;
}

export function showPack(cell: Node, entry: ShopEntry, options: PackOptions = {}): void {
  const { power, extra = bonusText(entry), isClosed = false, isLocked = false, buy = buyEntry } = options;
  const goods = D.shopGoods[entry.goods_id];
  cell.active = !!goods;
  if (!goods) return;

  const parts = fieldsOf(cell, packCell);
  const isAlreadyOwned = isOwned(entry);
  const isUnavailable = !isWithinLimit(entry) || entry.can_buy === 0;

  // A bonus for the VIP level changes the name, for example to "到手12万金币".
  const vipExtras = power === undefined ? null : vipPromise(goods, power);
  const shownVipExtras = isUnavailable ? null : vipExtras;
  const amount = vipExtras?.total;
  parts.goodsName.text = amount ? `到手${amount}` : goods.goods_name;
  showVipExtras(parts, shownVipExtras);

  parts.ground.picture = goodsBackground(backgroundColorOf(itemOf(entry)), BACKGROUND_SIZE);
  showPicture(parts, goods, isClosed);
  placeIcon(parts.goodsIcon.node, shownVipExtras);
  for (const node of [parts.ground.node, parts.goodsIcon.node, parts.content]) node.opacity = isUnavailable ? 110 : 255;

  parts.lock.active = isLocked && !isUnavailable;
  parts.stamp.active = isUnavailable;
  setText(parts.stamp, isAlreadyOwned ? '已拥有' : soldOutText(goods));

  parts.note.text = [extra, isAlreadyOwned ? '' : limitText(entry)].filter(Boolean).join(' ');
  parts.discountNode.setData({ discount: entry.discount, desk_type: 1 });
  showPrice(parts.btnBuy, goods, { isGreyedOut: isUnavailable, formerPrice: entry.dash_price });
  UIEventListener.Get(parts.btnBuy).Click(() => {
    if (isAlreadyOwned) hub.UiToast.showToast('您已拥有该道具');
    else buy(entry, amount);
  });
}

/** Shows the items of a bundle, or else the picture of the goods. */
function showPicture(
  { goodsIcon, content }: FieldsOf<typeof packCell>,
  { goods_id, goods_icon }: GoodsRow,
  isClosed: boolean,
): void {
  const showsItems = !isClosed && isBundle(goods_id);
  const items = showsItems ? (contentOf(goods_id) ?? []) : [];
  showContent(content, items);

  const hasItems = items.length > 0;
  goodsIcon.node.active = !hasItems;
  void showFittedPicture(goodsIcon, hasItems ? undefined : goods_icon, ICON_SIZE);
}

/** Moves the picture up and shrinks it if the text about the VIP bonus covers the lower part of the background. */
function placeIcon(icon: Node, vipExtras: VipPromise | null): void {
  const hasText = !!vipExtras?.rise;
  const hasTextAndBonus = hasText && !!vipExtras.bonus;
  icon.setPosition(hasTextAndBonus ? -28 : 0, hasText ? 42 : 30);
  icon.setScale(hasText ? 0.76 : 1);
}

/** Shows the items in a pack, in place of a box picture that says nothing about them. */
function showContent(row: Node, props: readonly Prop[]): void {
  showRewards(row, props, 72);
  for (const [index, { prop_id }] of props.entries()) {
    const cell = row.children[index]!;
    UIEventListener.Get(cell).Click(() => showItemTip(prop_id, cell));
  }
}

/** Shows the VIP level that the purchase leads to, and the bonus that this level adds to the pack. */
function showVipExtras(
  { plaque, vip_add, rise, giveDesc }: FieldsOf<typeof packCell>,
  vipExtras: VipPromise | null,
): void {
  const { level = 0, rise: nextLevelText = '', bonus: percentText = '' } = vipExtras ?? {};
  rise.active = !!nextLevelText;
  giveDesc.text = nextLevelText;

  vip_add.text = percentText;
  const levelIcon = percentText ? D.vipGrow[level]?.smallIcon : undefined;
  plaque.node.active = !!levelIcon;
  if (levelIcon) void hub.util_ui.setStatic(plaque, { url: levelIcon }, null);
}

/** Describes what a first purchase brings in addition; empty if there is no such bonus. */
function bonusText({ give_id = 0, give_num = 0 }: ShopEntry): string {
  const item = D.itemList[give_id];
  if (!item || give_num <= 0) return '';
  return `首充赠${formatItemNum(give_id, give_num, 0)}${item.itemUnit ?? ''}${item.itemName}`;
}
