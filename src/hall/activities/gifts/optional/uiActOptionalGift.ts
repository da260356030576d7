import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import { successOrShowRefusal } from '../../../../core/tools/replies.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { request } from '../../../../net/request.ts';
import { PendingTopUp } from '../../../../services/pay/PendingTopUp.ts';
import { payDiamonds } from '../../../../services/shop/payDiamonds.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, text } from '../../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { rewardCell } from '../../../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { card, darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { tabList } from '../../../../ui/kit/elements/tabList.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import { showReward } from '../../../widgets/rewardCells.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { isAvailable, limitText, type OptionalData, type OptionalPack, packToShow } from './choices.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActOptionalGift: uiActOptionalGift;
  }
}

const slot = group(
  { size: [104, 104] },
  {
    'empty@': rewardCell({ side: 104, num: '' }),
    plus: text('+', { fontSize: 54, weight: 700, color: '#C9A87A' }),
    'bg_1@': rewardCell({ side: 104 }),
  },
);

const choice = group(
  { size: [100, 124] },
  {
    'cell@': rewardCell({ at: [0, 14], side: 94 }),
    'lb_name@Label': text('', { at: [0, -48], size: [100, 26], fit: 'shrink', fontSize: 20, weight: 700 }),
  },
);

/** The width available for a row of items to choose from, and how many of them fit into a single row. */
const ROW_WIDTH = 710;
const SINGLE_ROW_COUNT = 6;
const ROW_PITCH = 104;
/**
 * The distance between two items at which they are shown at full size. If they are closer together, they are scaled
 * down.
 */
const FULL_SIZE_PITCH = 108;

/** Arranges the items that the player can choose in one or two rows. */
function arrangeChoices(nodes: readonly Node[]): void {
  const hasTwoRows = nodes.length > SINGLE_ROW_COUNT;
  const rows = hasTwoRows ? 2 : 1;
  const columns = Math.ceil(nodes.length / rows);

  // In two rows, the items are smaller and closer together.
  const columnPitch = Math.min(hasTwoRows ? 110 : 140, ROW_WIDTH / columns);
  const scale = Math.min(hasTwoRows ? 0.8 : 1.2, columnPitch / FULL_SIZE_PITCH);

  const middleColumn = (columns - 1) / 2;
  const middleRow = (rows - 1) / 2;
  for (const [index, node] of nodes.entries()) {
    const column = index % columns;
    const row = Math.floor(index / columns);
    node.setPosition((column - middleColumn) * columnPitch, (middleRow - row) * ROW_PITCH);
    node.setScale(scale);
  }
}

const page = giftPage(
  { size: [1040, 590], color: 'amber', motif: 'lattice', light: [-385, -120] },
  {
    figure: pulsingPicture('cat-thinking', { at: [-385, -130], size: [280, 296] }),
    'tabs@TabList': tabList({ at: [-385, 128], size: [210, 224], tab: [200, 62] }),
    title: offerTitle('自选礼包', 'amber', { at: [120, 240], fontSize: 52 }),
    bag: darkPanel(
      { at: [120, 128], size: [740, 132], radius: 22 },
      { 'buy_gift_root@': autoLayout({ layout: { spacingX: 14, room: 694 } }, {}) },
    ),
    goods: card(
      { at: [120, -72], size: [740, 244] },
      {
        'choose_gift_root@': group({ at: [0, -14] }, {}),
        hint: text('点击下方道具放入礼包', { at: [0, 102], fontSize: 20, color: INK.second }),
      },
    ),
    'lb_leftcount@Label': text('', { at: [-110, -240], fontSize: 24, weight: 700, color: INK.cream }),
    'btn_buy@': priceBtn({ at: [120, -240], size: [280, 76] }),
  },
);

/** Lets the player fill a pack with items of their choice and pay for it with diamonds. */
@giftWindow('hall_gifts_optional://uiActOptionalGift', page)
export class uiActOptionalGift extends giftFormOf(page) {
  declare currDetailData: OptionalData;
  protected override readonly staysOpen = true;
  select_gift_idx = 0;
  /** Ids of the chosen items, by index of the pack. */
  private select_gift_arr: Record<number, number[] | undefined> = {};
  private readonly topUp = new PendingTopUp('optional gift');
  private readonly purchases = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    this.tabs.chosen.on(({ id }) => this.select_gift(id));
    UIEventListener.Get(this.btn_buy).Click(() => void this.onClick_Buy());
  }

  override onPlayHideEnd(): void {
    this.topUp.forget();
    this.select_gift_idx = 0;
    this.select_gift_arr = {};
    super.onPlayHideEnd();
  }

  protected override draw(data: OptionalData): void {
    const index = packToShow(data, this.select_gift_idx);
    if (index < 0) {
      this.closeSoldOut();
      return;
    }

    // There is a tab for each pack that can still be bought. Its id is the index of the pack.
    const tabs = (data.gift ?? []).map(({ name }, packIndex) => ({ id: packIndex, name }));
    this.tabs.show(tabs.filter(({ id }) => isAvailable(data, id)));
    this.tabs.choose(index);
  }

  select_gift(index: number): void {
    this.select_gift_idx = index;

    const { prop = [], num } = this.pack;
    if (num <= 0) hub.UiToast.showToast('可购买礼包数量配置异常！！！');
    if (!prop.length) hub.UiToast.showToast('可选择购买的礼包数量配置异常！！！');

    repeat(this.choose_gift_root, choice, prop, (node, { id, num: prop_num }) => {
      const parts = fieldsOf(node, choice);
      showReward(parts.cell, { prop_id: id, prop_num });
      parts.lb_name.text = D.itemList[id]?.itemName ?? '';
      UIEventListener.Get(node).Click(() => this.show_buy_gift(id));
    });
    arrangeChoices(this.choose_gift_root.children.slice(0, prop.length));

    this.lb_leftcount.text = limitText(this.currDetailData, index);
    this.updateChosenItems();
  }

  /** Puts an item into the first free slot. */
  show_buy_gift(itemId: number): void {
    if (this.chosen.length >= this.pack.num) return;
    this.select_gift_arr[this.select_gift_idx] = [...this.chosen, itemId];
    this.updateChosenItems();
  }

  /** Removes an item from the pack. The items behind it move up. */
  remove_buy_gift(itemIndex: number): void {
    this.select_gift_arr[this.select_gift_idx] = this.chosen.filter((_, index) => index !== itemIndex);
    this.updateChosenItems();
  }

  async onClick_Buy(): Promise<void> {
    const { pack, chosen, select_gift_idx: packIndex } = this;
    if (!this.isComplete) {
      const missingCount = pack.num - chosen.length;
      if (missingCount > 0) hub.UiToast.showToast(`还需放入${missingCount}件道具`);
      return;
    }

    // Ignores further taps until the player has chosen how to pay and the purchase has been sent.
    const payment = await this.purchases.run(() => this.payWithDiamonds(pack, packIndex, chosen));
    const needsTopUp = payment && payment !== 'diamonds';
    if (!needsTopUp || !this.isRunning) return;

    // The player has too few diamonds and buys some first. Then the items that were chosen before are bought, but only
    // if the window is still open.
    const isToppedUp = await this.topUp.order(payment.shopItem, payment.act_data);
    if (isToppedUp && this.isRunning) await this.sendPurchase(packIndex, chosen);
  }

  /** Buys the pack if the player has enough diamonds and agrees. Returns the player's choice like `payDiamonds`. */
  private async payWithDiamonds(
    { price }: OptionalPack,
    packIndex: number,
    itemIds: number[],
  ): ReturnType<typeof payDiamonds> {
    const payment = await payDiamonds({ costNum: price, desc2: '充值完成后，将自动帮你购买商品' });
    if (payment === 'diamonds' && this.isRunning) await this.sendPurchase(packIndex, itemIds);
    return payment;
  }

  private get pack(): OptionalPack {
    return this.currDetailData.gift![this.select_gift_idx]!;
  }

  private get chosen(): number[] {
    return this.select_gift_arr[this.select_gift_idx] ?? [];
  }

  /** Whether the pack can be bought, because every slot has an item. A pack without slots is never complete. */
  private get isComplete(): boolean {
    return this.pack.num > 0 && this.chosen.length === this.pack.num;
  }

  /**
   * Buys the pack with the chosen items. This costs diamonds, so the request isn't sent again if there is no response.
   */
  private async sendPurchase(packIndex: number, itemIds: number[]): Promise<void> {
    const { act_id } = this.parms;
    const reply = await request(
      Hall.claimActivityReward,
      { act_id, gift_pack_inx: packIndex + 1, prop_arr: itemIds },
      { spends: true },
    );
    if (!successOrShowRefusal(reply)) {
      // The pack may have been bought although the response got lost.
      if (this.isRunning) void this.refresh();
      return;
    }

    delete this.select_gift_arr[packIndex];
    this.updateAfterPurchase(act_id);
  }

  /** Shows the chosen items in the slots of the pack. The buy button is gray until every slot has an item. */
  private updateChosenItems(): void {
    const { pack, chosen } = this;
    // One entry for each slot; undefined for those that are still empty.
    const itemsInSlots = Array.from({ length: pack.num }, (_, index) =>
      pack.prop?.find(({ id }) => id === chosen[index]),
    );

    repeat(this.buy_gift_root, slot, itemsInSlots, (node, item, index) => {
      const { bg_1: itemCell } = fieldsOf(node, slot);
      itemCell.active = !!item;
      if (item) showReward(itemCell, { prop_id: item.id, prop_num: item.num });
      UIEventListener.Get(node).Click(() => {
        if (item) this.remove_buy_gift(index);
      });
    });

    const price = { currency: ShopCurrency.diamond, goods_price: pack.price };
    showPrice(this.btn_buy, price, { isGreyedOut: !this.isComplete });
  }
}
