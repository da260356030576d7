/*
 * Lays out and runs a shop in which goods are paid for with a token item. Opening it fetches the
 * goods list and the player's bag together, then fills the panel cell by cell; a successful
 * purchase opens it again to bring counts and balance up to date. Opening and closing both
 * register with `trackLatest` on the panel's node, so the newest call wins and late replies to
 * older ones are dropped. The reply supplies purchase counts, while names and prices come from
 * `D.shopGoods`, which must contain every listed goods ID.
 */
import { D } from '../../../core/config/D.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { ShopEntry } from '../../../core/wire/hall/shop.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { itemCountText } from '../../../services/player/me.ts';
import { ANY_AGE } from '../../../services/player/UserManager.ts';
import { isBundle } from '../../../services/shop/contentOf.ts';
import { limitWords, refusalReason } from '../../../services/shop/goodsTexts.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { heading, image, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, plateTextStyle } from '../../../ui/kit/elements/buttons.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { balancePill, setNumber } from '../../../ui/kit/elements/rewards.ts';
import { stamp } from '../../../ui/kit/elements/stamp.ts';
import { card, panel } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { PLATES } from '../../../ui/kit/palette.ts';
import { buttonPlate } from '../../../ui/kit/skins/buttons.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { showTip } from '../../widgets/itemTip.ts';
import { amountText } from '../base/propTexts.ts';

/**
 * Shared by the layout and `showPrice`, which makes a new plate of the same height when the color
 * changes.
 */
const BUTTON_SIZE = [150, 46] as const;

const goodsCell = card(
  { size: [190, 246] },
  {
    'lb_name@Label': heading('', { at: [0, 98], align: 'center', fontSize: 24, size: [176, 30], fit: 'shrink' }),
    'sp_icon@Sprite': image(null, { at: [0, 38], size: [84, 84] }),
    'sold@': stamp('已售罄', { at: [0, 38], side: 88 }),
    'lb_count@Label': text('', { at: [0, -18], fontSize: 20, weight: 700 }),
    'limit@RichText': rich('', { at: [0, -46], fontSize: 18 }),
    'buy@': btn(
      '',
      { at: [0, -90], size: BUTTON_SIZE },
      {
        'token@Sprite': image(null, { at: [-34, 3], size: [30, 30] }),
        'price@Label': text('', { ...plateTextStyle('gold', 24), font: 'text', weight: 900, at: [16, 3] }),
      },
    ),
  },
);

/** The shop where players spend the tokens that they get from an activity. */
export const tokenShop = (title: string, token: string) =>
  panel(
    { size: PAGE_SIZE, title, hidden: true },
    {
      'lb_havemjb@': balancePill(token, { at: [-300, 212], plus: false }),
      'shop_content@ListView': list({ at: [-6, -31], size: [796, 390], item: goodsCell, column: 4, gap: 12 }),
      'note@AnswerNote': answerNote('这里暂时没有商品', { at: [-6, -31] }),
      'shop_hide@': closeBtn(),
    },
  );

/** Shows the name, the picture and the amount of the goods. */
function showContent(cell: Node, goodsId: number): void {
  const { lb_name, lb_count, sp_icon } = fieldsOf(cell, goodsCell);
  const { title, desc, url, count } = contentView(goodsId);
  lb_name.text = title;
  lb_count.text = count;
  if (url) void hub.util_ui.setStatic(sp_icon, { url }, null);
  UIEventListener.Get(sp_icon.node).Click(() => showTip({ title, desc, url }, sp_icon.node));
}

/**
 * Goods that consist of one known item take their texts and picture from the item table, and three
 * of an item give a count such as x3. Bundles, and items missing from that table, fall back to the
 * texts of the goods themselves, with an empty count.
 */
function contentView(goodsId: number) {
  const goods = D.shopGoods[goodsId]!;
  const { goods_reward: prop_id, goods_nums: prop_num } = goods;
  const item = isBundle(goodsId) ? undefined : D.itemList[prop_id];
  if (item) {
    const count = `x${amountText({ prop_id, prop_num })}`;
    return { title: item.itemName, desc: item.itemDes, url: item.itemIcon, count };
  }

  // A pack of several items has its own name and picture.
  return { title: goods.goods_name ?? '', desc: goods.goods_info ?? '', url: goods.goods_icon, count: '' };
}

/**
 * A limit of 0 means unlimited. With a limit of 3, the goods are still on sale after two purchases
 * and sold out after the third.
 */
const isLimitReached = ({ total_buy_count: limit, current_buy_count: bought }: ShopEntry): boolean =>
  limit !== 0 && bought >= limit;

/** Returns how many times the goods can still be bought; empty if there is no limit. */
function remainingPurchasesText(entry: ShopEntry): string {
  const { total_buy_count: limit, current_buy_count: bought } = entry;
  if (!limit) return '';
  const period = `<color=#93470e>${limitWords(entry)}</color>`;
  // Stays at 0 even if more was bought than the limit allows. With a limit of 5 and 2 bought, the
  // text ends in 3/5次.
  const remaining = `<color=#ca3b19>${Math.max(0, limit - bought)}</color>`;
  return `${period}${remaining}<color=#93470e>/${limit}次</color>`;
}

/**
 * Controls one panel, which must have been built with `tokenShop`, because the parts are looked up
 * by the names in that layout. `node.active` doubles as the record of whether the shop is open.
 */
export class TokenShop {
  private readonly parts;

  /** `token` is the item that players pay with in this shop. */
  constructor(
    private readonly node: Node,
    private readonly shop_id: number,
    private readonly token: number,
  ) {
    this.parts = fieldsOf(node, tokenShop);
    UIEventListener.Get(this.parts.shop_hide).Click(() => this.close());
    this.parts.note.retried.on(() => void this.open());
  }

  /** Opens the shop, or updates it if it is already open. */
  async open(): Promise<void> {
    // Marks this call as the newest one for the node. `isCurrent` turns false as soon as `open` or
    // `close` is called again.
    const isCurrent = trackLatest(this.node);
    // The waiting message doesn't appear if the player has left the page in the meantime.
    const needsOverlay = () => isCurrent() && !!this.node.parent?.activeInTree;
    // Both requests run at the same time. The bag's reply isn't used directly, but it has to be
    // awaited, because the balance and the gray buttons below read the token count from the bag
    // manager.
    const loading = Promise.all([
      hub.shopService.getShopList({ shop_id: this.shop_id }),
      hub.userBagManager.getUserBag(ANY_AGE),
    ]);
    const [reply] = await withWaitingOverlay(loading, undefined, needsOverlay);
    // A newer `open` draws the shop itself, and after `close` it has to stay hidden.
    if (!isCurrent()) return;

    // The panel appears even if the list couldn't be fetched, so that the note can offer a retry.
    // In that case the list isn't touched, and goods from an earlier opening stay in it.
    this.node.active = true;
    const { lb_havemjb, shop_content: goods, note } = this.parts;
    setNumber(lb_havemjb, itemCountText(this.token, String));
    if (reply) goods.show('goods', reply.goods_list, (cell, entry) => this.showGoods(cell, entry));
    // The number of goods goes along because a list can load successfully and still be empty.
    note.showState(reply ? 'loaded' : 'failed', goods.count);
  }

  close(): void {
    // Ignores a list that is still being fetched, so that it doesn't reopen the shop.
    trackLatest(this.node);
    this.node.active = false;
  }

  /**
   * Read from the bag at each use instead of being stored, so a check made on a tap sees the
   * current number.
   */
  private get tokenCount(): number {
    return hub.userBagManager.getValidItemCountById(this.token);
  }

  /**
   * Fills one cell. Whether the goods are sold out is fixed until the list is drawn again, while
   * the price is compared with the tokens both now and on a tap. With a price of 10, 9 tokens are
   * too few and 10 are enough.
   */
  private showGoods(cell: Node, entry: ShopEntry): void {
    const { goods_id } = entry;
    const { goods_price: price } = D.shopGoods[goods_id]!;
    const isSoldOut = isLimitReached(entry);
    // Checked again when the player taps, because the number of tokens may have changed.
    const isTooExpensive = () => this.tokenCount < price;

    const parts = fieldsOf(cell, goodsCell);
    showContent(cell, goods_id);
    parts.limit.text = remainingPurchasesText(entry);
    parts.sold.active = isSoldOut;
    this.showPrice(parts, price, isSoldOut || isTooExpensive());

    // A gray button still reacts, so that the player learns the reason. Sold out is checked first:
    // a player who also lacks tokens isn't told to get more of them for goods that can't be bought
    // anyway.
    UIEventListener.Get(parts.buy).Click(() => {
      if (isSoldOut) hub.UiToast.showToast(refusalReason(entry) ?? '');
      else if (isTooExpensive()) hub.UiToast.showToast('货币不足');
      else void this.buy(goods_id);
    });
  }

  /** Shows the price on the button. The button is gray if the player can't buy the goods. */
  private showPrice({ buy, price: label, token }: FieldsOf<typeof goodsCell>, price: number, isGray: boolean): void {
    const plate = isGray ? 'off' : 'gold';
    // The label's colors belong to the plate, so both change together. They are set on every call,
    // which lets a gray button turn gold again once the player has enough tokens.
    const { text: color, outline } = PLATES[plate];
    buy.component(Sprite)!.picture = buttonPlate(plate, BUTTON_SIZE[1]);
    label.assign({ text: String(price), color, outline: outline ?? undefined });

    const tokenIcon = D.itemList[this.token]?.itemIcon;
    if (tokenIcon) void hub.util_ui.setStatic(token, { url: tokenIcon });
  }

  private async buy(goods_id: number): Promise<void> {
    const { is } = await hub.shopManager.buy(goods_id);
    // The player may have closed the shop during the purchase, and `open` would bring it back. Any
    // result other than `bought` leaves the shop as it is.
    if (is === 'bought' && this.node.active) await this.open();
  }
}
