import { D } from '../../../core/config/D.ts';
import type { ShopEntry } from '../../../core/wire/hall/shop.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { hub } from '../../../hub.ts';
import { contentOf } from '../../../services/shop/contentOf.ts';
import { boughtText, isWithinLimit } from '../../../services/shop/goodsTexts.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { badge, setBadge } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { ForSale } from '../../../ui/shop/BtnBuyComp.ts';
import { buyBtn } from '../../../ui/shop/buyBtn.ts';
import { showItemTip } from '../../widgets/itemTip.ts';
import { showRewards } from '../../widgets/rewardCells.ts';

/** Card with a gift's contents and a button to claim or buy it, or a note if neither is possible. */
export const giftBlock = card(
  { size: [352, 206] },
  {
    'giftTitle@Label': text('', { at: [-158, 76], anchor: [0, 0.5], fontSize: 22, weight: 900, color: '#7C0F18' }),
    'icon_fanli@': badge('', 'red', { at: [112, 76], size: [100, 30], hidden: true }),
    'gift_layout@': autoLayout({ at: [0, 14], layout: { spacingX: 10, room: 318 } }, {}),
    'btn_get@': btn('领取', { at: [0, -66], size: [180, 54], hidden: true }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [0, -66], size: [180, 54], hidden: true }),
    'btn_geted@Label': text('', { at: [0, -66], fontSize: 24, weight: 700, color: INK.faded }),
  },
);

/** Column for several gift cards. Hidden cards take up no space. */
export const giftColumn = (x: number) =>
  autoLayout(
    { at: [x, 122], anchor: [0.5, 1], size: [352, 0], layout: { kind: 'column', spacingY: 8, align: 'start' } },
    {},
  );

interface Gift {
  title: string;
  props: readonly Prop[];
  rebate?: string;
  /** Text shown in place of a button. */
  note?: string;
  claim?: () => void;
}

/** Shows a gift that the player can claim, or a note about it. For a gift that is for sale, use `showSale`. */
export function showGift(block: Node, { title, props, rebate = '', note, claim }: Gift): void {
  // If the previous gift was for sale, its response may still arrive. It is ignored from now on.
  trackLatest(block);

  // Not every VIP level has a gift.
  block.active = props.length > 0;
  const { giftTitle, icon_fanli, gift_layout } = fieldsOf(block, giftBlock);
  giftTitle.text = title;
  setBadge(icon_fanli, rebate);

  const knownProps = props.filter(({ prop_id }) => D.itemList[prop_id]);
  showRewards(gift_layout, knownProps, 72);
  for (const [index, { prop_id }] of knownProps.entries()) {
    const cell = gift_layout.children[index]!;
    UIEventListener.Get(cell).Click(() => showItemTip(prop_id, cell));
  }

  showOption(block, { note, claim });
}

/**
 * Shows a gift for sale. The buy button appears once the server has confirmed that the gift is available. Returns false
 * if the client has no data for the goods.
 */
export function showSale(block: Node, title: string, goodsId: number, onBought: () => void): boolean {
  const props = contentOf(goodsId);
  showGift(block, { title, props: props ?? [], rebate: D.shopGoods[goodsId]?.goods_info });
  if (!props) return false;

  void offerForSale(block, goodsId, onBought);
  return true;
}

/** Asks the server whether the player can still buy the gift, and shows the buy button or a note. */
async function offerForSale(block: Node, goodsId: number, onBought: () => void): Promise<void> {
  const isCurrent = trackLatest(block);
  const response = await hub.shopService.getShopList_v2([goodsId]);
  const entry = response?.goods_info.find((candidate) => candidate?.goods_id === goodsId);
  if (!entry || !isCurrent()) return;

  if (isAvailable(entry)) {
    const payparam = { fromvipmain: true };
    showOption(block, { purchase: { goodsid: goodsId, payparam, successCallBack: onBought, btnStr: '' } });
  } else {
    showOption(block, { note: boughtText(entry) });
  }
}

function isAvailable({ goods_id, can_buy, current_buy_count, total_buy_count }: ShopEntry): boolean {
  const maxCount = D.shopGoods[goods_id]?.limit_nums || total_buy_count;
  return can_buy !== 0 && isWithinLimit({ total_buy_count: maxCount, current_buy_count });
}

/** What is below the contents of a gift: a button to claim it, a button to buy it, or a note. */
interface Option {
  claim?: () => void;
  purchase?: ForSale;
  note?: string;
}

function showOption(block: Node, { claim: onClaim, purchase, note = '' }: Option): void {
  const { btn_get, btn_buy, btn_geted } = fieldsOf(block, giftBlock);
  btn_geted.text = note;

  btn_get.active = !!onClaim;
  if (onClaim) UIEventListener.Get(btn_get).Click(onClaim);

  btn_buy.node.active = !!purchase;
  if (purchase) {
    btn_buy.setData(purchase);
    // The rebate is already shown at the top of the card.
    btn_buy.setTips('');
  }
}
