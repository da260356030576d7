/*
 * Lays out the season's shop and runs it. `refresh` writes the coin balance, fetches the goods and
 * has `showGoods` fill a cell for each of them. There the player's level, coins and limits decide
 * how a cell looks and what its button does. These conditions are captured when the cell is drawn,
 * so the list is refreshed after a purchase, and the main window refreshes it when the bag or the
 * level changes.
 */
import { D } from '../../../../core/config/D.ts';
import { ShopType } from '../../../../core/constants/shopGoods.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { commonPropToast } from '../../../../core/tools/bubbles.ts';
import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { trackLatest } from '../../../../engine/trackLatest.ts';
import { hub } from '../../../../hub.ts';
import { SEASON_PASS } from '../../../../services/activity/passNames.ts';
import { itemCountText } from '../../../../services/player/me.ts';
import { isWithinLimit, refusalReason } from '../../../../services/shop/goodsTexts.ts';
import { isOwned } from '../../../../services/shop/offers.ts';
import { GoodsType } from '../../../../services/shop/shopTypes.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { heading } from '../../../../ui/kit/elements/basic.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { balancePill, setNumber } from '../../../../ui/kit/elements/rewards.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../../../ui/kit/layout.ts';
import { packCell, showPack } from '../../../shop/packCell.ts';
import { showPrice } from '../../../widgets/priceBtn.ts';

export const shopPage = card(
  { size: [1010, 560] },
  {
    caption: heading('等级越高，可兑换的商品越多', { at: [-446, 236], anchor: [0, 0.5], fontSize: 26 }),
    'coins@': balancePill('art://item-pass-coin', { at: [368, 236], size: [180, 46], plus: false }),
    'goods@ListView': list({
      at: [8, -36],
      size: [908, 480],
      item: packCell,
      column: 4,
      gap: 16,
      empty: '暂时没有商品',
    }),
  },
);

/** The shop where players spend the coins of the season pass. */
export class ShopPage {
  constructor(private readonly form: FieldsOf<typeof shopPage>) {}

  async refresh(): Promise<void> {
    const { coins, goods } = this.form;
    // The balance is known locally, so it is updated before the request and stays right even if
    // that fails.
    setNumber(coins, itemCountText(globalData.QSLItemID, String));
    // Refreshes can overlap, as a purchase and a change in the bag each start one. Only the latest
    // may fill the list, or an older reply could overwrite a newer one.
    const isCurrent = trackLatest(goods);
    const reply = await hub.shopService.getShopList({ shop_id: ShopType.QSLItem });
    if (!reply || !isCurrent()) return;
    goods.show('goods', reply.goods_list, (cell, entry) => this.showGoods(cell, entry));
  }

  /**
   * The number used for comparisons, read anew for each cell; `form.coins` is the element that
   * displays it.
   */
  private get coins(): number {
    return hub.userBagManager.getValidItemCountById(globalData.QSLItemID);
  }

  private showGoods(cell: Node, entry: ShopEntry): void {
    // Goods without `cond_value` need level 0 and so are never locked. With a value of 15, a
    // player at level 12 finds them locked and one at level 15 doesn't.
    const { cond_value = 0, goods_id } = entry;
    // Every listed id must have a row in the goods table, since its price is read without a check.
    const goodsRow = D.shopGoods[goods_id]!;
    const isLocked = hub.qslManager.user.user_lv < cond_value;
    const lacksCoins = this.coins < goodsRow.goods_price;
    const isSoldOut = !isWithinLimit(entry);
    // A skin that the player's level doesn't unlock yet isn't marked as owned.
    const isAlreadyOwned = !isLocked && isOwned(entry);

    // The first obstacle in this order is the one explained: goods that are sold out and also
    // locked report being sold out, and missing coins are mentioned only if nothing else stands in
    // the way.
    const buyOrExplain = () => {
      if (isSoldOut) hub.UiToast.showToast(refusalReason(entry) ?? '');
      else if (isLocked) hub.UiToast.showToast(`${SEASON_PASS}等级不足，请升级`);
      else if (lacksCoins) hub.UiToast.showToast('货币不足');
      else void this.buy(goods_id);
    };

    // `showPack` marks goods as unavailable if `can_buy` is 0.
    const shownEntry = { ...entry, can_buy: isAlreadyOwned ? 0 : 1 };
    showPack(cell, shownEntry, { isLocked, extra: isLocked ? `${cond_value}级解锁` : '', buy: buyOrExplain });

    // Here the buy button is also gray if the player's level is too low or they have too few coins.
    const { btnBuy, goodsIcon } = fieldsOf(cell, packCell);
    const canBuy = !isLocked && !lacksCoins && !isSoldOut && !isAlreadyOwned;
    // Has to follow `showPack`, which is given the same cell, so that this gray state is the one
    // that remains.
    showPrice(btnBuy, goodsRow, { isGreyedOut: !canBuy });
    UIEventListener.Get(goodsIcon.node).Click(() => showGoodsTip(goods_id, goodsIcon.node));
  }

  private async buy(goodsId: number): Promise<void> {
    const { is } = await hub.shopManager.buy(goodsId);
    // Any other outcome leaves the list as it was. After a purchase, both the balance and the
    // remaining limits may have changed.
    if (is === 'bought') await this.refresh();
  }
}

/** Shows a tip with the text of the item or, for a pack, with the text of the goods. */
function showGoodsTip(goodsId: number, at: Node): void {
  const { goods_type, goods_reward, goods_name, goods_info, goods_icon } = D.shopGoods[goodsId]!;
  // A pack isn't looked up as an item. Other goods whose reward has no item row also fall back to
  // the text of the goods.
  const item = goods_type === GoodsType.BUNDLE ? undefined : D.itemList[goods_reward];
  const tip = item
    ? { title: item.itemName, desc: item.itemDes, url: item.itemIcon }
    : { title: goods_name, desc: goods_info, url: goods_icon };
  commonPropToast('ui_common://prefab/uiproptoast_new', 'UiPropToast_New', tip, at, 2);
}
