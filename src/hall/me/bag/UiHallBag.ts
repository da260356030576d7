import { D } from '../../../core/config/D.ts';
import { ItemType } from '../../../core/constants/items.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { BagItem, DressItem } from '../../../core/wire/hall/bag.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { type ItemRow, sourceOf } from '../../../services/player/items.ts';
import { me } from '../../../services/player/me.ts';
import { showHead } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { heading, image, setText, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { priceBtn, showPrice } from '../../widgets/priceBtn.ts';
import { showReward } from '../../widgets/rewardCells.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { startQuickGame } from '../../widgets/startQuickGame.ts';
import { equipItem, hallBagPages, isEquipped, ownedItem, validityText } from './hallBag.ts';
import { thingCell } from './thingCell.ts';
import { ItemEffect, useItem } from './useItem.ts';

const buttonStyle = { at: [0, -164], size: [210, 62] } as const;
/** Maximum size of the selected item's picture. */
const PICTURE_SIZE = [132, 120] as const;

const layout = dialog(
  { size: [1094, 604], title: '我的物品' },
  {
    'kinds@ToggleContainer': tabs(['桌布', '牌背', '头像框', '道具'], { at: [-164, 190], tab: [166, 48] }),
    'scrollView@ListView': list({ at: [-164, -64], size: [704, 430], item: thingCell, column: 5, gap: 6 }),
    'none@': emptyNote('这里还没有东西', { at: [-164, -40] }),
    'detail@': card(
      { at: [364, 8], size: [300, 406] },
      {
        'thingName@Label': heading('', { at: [0, 172], align: 'center' }),
        'headicon@Sprite': image('art://face-01', { at: [0, 84], size: [76, 76] }),
        'picture@Sprite': image(null, { at: [0, 84] }),
        'des@Label': text('', { at: [0, -24], size: [270, 60], fit: 'wrap', fontSize: 22, color: INK.second }),
        'lefttime@Label': text('', { at: [0, -94], size: [276, 60], fit: 'shrink', fontSize: 20, color: INK.faded }),
        'btn_use@': btn('使用', buttonStyle),
        'btn_buy@': priceBtn(buttonStyle),
        'btn_get@': btn('', { ...buttonStyle, fontSize: 24, color: 'paper' }),
      },
    ),
    'btn_fast@': btn('快速开始', { at: [364, -242], size: [240, 66], color: 'jade' }),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallBag: UiHallBag;
  }
}

/** Page of the older shop that an item in this bag can open. */
const OLD_SHOP_PAGE = 5;
/** Effects of using an item that differ between this window and the backpack. */
const OWN_EFFECTS = {
  [ItemEffect.OPEN_SHOP]: () => showForm('uiShoppingMall', OLD_SHOP_PAGE),
  [ItemEffect.ASK_ADDRESS_18]: undefined,
};
/** Skins have no quantity and count as one. */
const quantityOf = (owned: BagItem | DressItem) => ('num' in owned ? owned.num : 1);

/** Shows all desk cloths, tile backs and head frames, owned or not, and the player's other items. */
@window('hall_bag://UiHallBag', layout)
export class UiHallBag extends formOf(layout) {
  private pages: number[][] = [];

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.kinds.chosen.on((_, page) => {
      this.showPage(page);
    });

    UIEventListener.Get(this.btn_use).Click(() => void this.useSelected());
    UIEventListener.Get(this.btn_buy).Click(() => void hub.shopManager.buy(this.row?.goodsId ?? 0));
    UIEventListener.Get(this.btn_get).Click(() => {
      const source = sourceOf(this.row?.itemId ?? 0);
      if (source) hub.UiToast.showToast(source);
    });

    UIEventListener.Get(this.btn_fast).Click(() => {
      startQuickGame();
      this.hide();
    });
  }

  override reload(): void {
    this.refresh();
    void this.renew();
  }

  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    if (this.node.active) this.refresh();
  }

  @listen_method(EventName.on_bought)
  on_bought(): void {
    if (this.node.active) void this.renew();
  }

  override async renew(): Promise<void> {
    const isCurrent = this.trackOpening();
    await Promise.all([hub.userBagManager.getUserDressUpMap(), hub.userBagManager.getUserBag(0)]);
    if (isCurrent()) this.refresh();
  }

  private refresh(): void {
    this.pages = hallBagPages();
    this.showPage(this.kinds.current);
  }

  private get row(): ItemRow | undefined {
    return D.itemList[hub.userBagManager.currentItemId];
  }

  private showPage(page: number): void {
    const ids = this.pages[page] ?? [];
    const hasItems = ids.length > 0;
    this.none.active = !hasItems;
    this.detail.active = hasItems;

    // Keep the selected item if it is on this page. Otherwise, select the first one.
    const { userBagManager } = hub;
    const isSelectedHere = ids.includes(userBagManager.currentItemId);
    if (!isSelectedHere) userBagManager.currentItemId = ids[0] ?? 0;

    this.scrollView.show(page, ids, (node, id) => this.showItem(node, D.itemList[id]!));
    this.showDetail();
  }

  private showItem(node: Node, row: ItemRow): void {
    const parts = fieldsOf(node, thingCell);
    const owned = ownedItem(row);

    // Items that the player doesn't own are faded and have no number.
    showReward(parts.goods, { prop_id: row.itemId, prop_num: owned ? quantityOf(owned) : '' });
    parts.goods.opacity = owned ? 255 : 140;

    const isInUse = !!owned && isEquipped(row);
    parts.goodsLabel.text = isInUse ? '使用中' : row.itemName;
    parts.redPoint.active = owned?.new_flag === 1;

    parts.selectFrame.active = row.itemId === hub.userBagManager.currentItemId;
    UIEventListener.Get(node).Click(() => {
      hub.userBagManager.currentItemId = row.itemId;
      this.showDetail();
    });
  }

  /** Shows the selected item next to the list, and redraws the list, which marks it. */
  private showDetail(): void {
    const { row } = this;
    this.scrollView.notifyUpdate();
    if (!row) return;

    // Looking at a new item or skin removes its red dot.
    const owned = ownedItem(row);
    if (owned?.new_flag === 1) {
      if ('item_id' in owned) void hub.userBagManager.lookAtItem(owned);
      else void hub.userBagManager.lookAtDress(owned.dress_id);
    }

    this.thingName.text = row.itemName;
    this.des.text = row.itemDes ?? '';
    // A frame is shown around the player's own head.
    this.headicon.node.active = row.itemType === ItemType.HEAD_FRAME;
    void showHead(this.headicon, me().head);
    void showFittedPicture(this.picture, row.itemIcon, PICTURE_SIZE);
    this.lefttime.text = owned ? validityText(row, owned) : '';
    this.showButtons(row, !!owned);
  }

  /** Shows the button to use, buy or get an item, whichever is possible. */
  private showButtons(row: ItemRow, isOwned: boolean): void {
    // `isEquipped` returns null for items that can't be equipped.
    const isUnequippedSkin = isEquipped(row) === false;
    const canBeUsed = row.itemType === ItemType.USABLE || isUnequippedSkin;
    this.btn_use.active = isOwned && canBeUsed;

    const goods = D.shopGoods[row.goodsId ?? 0];
    this.btn_buy.active = !isOwned && !!goods;
    if (goods) showPrice(this.btn_buy, goods);

    // The text on this button says how else the player can get the item.
    const { buttonDes = '' } = row;
    this.btn_get.active = !isOwned && !goods && !!buttonDes;
    setText(this.btn_get, buttonDes);
  }

  private async useSelected(): Promise<void> {
    const { row } = this;
    const owned = row && ownedItem(row);
    if (!row || !owned) return;

    // `isEquipped` returns null for items that are used in another way.
    const isEquippable = isEquipped(row) !== null;
    if (isEquippable) {
      const isAccepted = await equipItem(row);
      if (isAccepted) this.showDetail();
      return;
    }

    await useItem(owned as BagItem, row, OWN_EFFECTS);
    if (row.effectType === ItemEffect.OPEN_WINDOW) this.hide();
  }
}
