import { BATTLE_CURRENCY, CURRENCIES, type Currency } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Component } from '../../engine/Component.ts';
import { registerClass } from '../../engine/registry.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { waitForOffer } from '../../services/activity/waitForOffer.ts';
import { allowPay } from '../../services/pay/allowPay.ts';
import { COINS, DIAMONDS } from '../../services/player/items.ts';
import { itemCountText } from '../../services/player/me.ts';
import { amountOf } from '../../services/player/rewards/rewards.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { hasOwnShop } from '../../services/rooms/entry.ts';
import { isNewcomer } from '../../services/rooms/roomChoice.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    UserBeanComp: UserBeanComp;
  }
}

const HAMMER_ITEM = 7;
/** Room index that stands for no particular room in the lobby of the battle rooms. */
const NO_ROOM = 4;

/** A counter of the currency bar, by the name of its node. */
const COUNTERS: Record<string, Pick<Currency, 'item' | 'shopPage'> | undefined> = {
  hammer: { item: HAMMER_ITEM, shopPage: kShopMenu.PROP },
  bgbjg: BATTLE_CURRENCY,
};
for (const currency of CURRENCIES) {
  if (currency.key) COUNTERS[currency.key] = currency;
}

/** The scene whose popups may be shown instead of the shop, by item. */
const SCENES: Record<number, SCENE_TYPE | undefined> = {
  [COINS]: SCENE_TYPE.MISSING_COINS,
  [DIAMONDS]: SCENE_TYPE.MISSING_DIAMONDS,
  [HAMMER_ITEM]: SCENE_TYPE.MISSING_HAMMERS,
};

function offerBattleCurrency(): void {
  const lobby = hub.uiManager.get_loaded_ui('UiGoldMain_other');
  // The offer opened with the plus button isn't for a certain room, and doesn't include a subsidy.
  lobby?.setRoomIndex(NO_ROOM);
  lobby?.setIsShowSubsidy(false);
  void hub.GameModel.battleData.openOffer('recommended_recharge');
}

/** The currency bar. Each counter is a child with a "num" and, if the player can get more, a "plus". */
@registerClass('UserBeanComp')
export class UserBeanComp extends Component {
  canClick = true;
  /**
   * True while the counters aren't updated, because a prize hasn't been shown yet and the player shouldn't see it here
   * first.
   */
  private isHeld = false;

  override onLoad(): void {
    EventHelper.listen(this);
    this.setVisible('suibei', onOffManager.getOnff('shop_suibei'));
    this.updateDiamondPlus();

    for (const name of Object.keys(COUNTERS)) {
      const node = this.node.child(name);
      if (node && this.canClick) UIEventListener.Get(node).Click(() => void this.offerMore(name));
    }
  }

  override onEnable(): void {
    void this.refresh();
  }

  override onDestroy(): void {
    EventHelper.unlisten(this);
  }

  /** Shows the known balances immediately, and the server's balances once they have arrived. */
  @listen_method(EventName.on_sys_login)
  async refresh(): Promise<void> {
    this.isHeld = false;
    this.setAll();
    if (!globalData.loginState) return;

    const isCurrent = trackLatest(this);
    await hub.userManager.getMyHallUserInfo(0);
    if (isCurrent()) this.setAll();
  }

  @listen_method(EventName.on_get_can_charge_done)
  updateDiamondPlus(): void {
    this.setVisible('diamond/plus', allowPay());
  }

  @listen_method([EventName.on_bag_itemChange, EventName.on_change_songjing])
  setAll(): void {
    for (const name of Object.keys(COUNTERS)) this.updateCounter(name);
  }

  @listen_method(EventName.on_lock_coin_refresh)
  on_lock_coin_refresh(isHeld: boolean): void {
    this.isHeld = isHeld;
    this.setAll();
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: UserChange): void {
    if (uid !== globalData.myUid) return;
    if (CURRENCIES.some(({ balanceField }) => balanceField === prop)) this.setAll();
  }

  private updateCounter(name: string): void {
    if (this.isHeld) return;
    const label = this.node.child(name)?.child('num')?.component(Label);
    const { item } = COUNTERS[name]!;
    if (label) label.text = itemCountText(item, (prop_num) => amountOf({ prop_id: item, prop_num }));
  }

  private setVisible(path: string, isVisible: boolean): void {
    const node = this.node.find(path);
    if (node) node.active = isVisible;
  }

  /** Offers more of a currency: in a window of its own, in a popup, or in the shop. */
  private async offerMore(name: string): Promise<void> {
    const counter = COUNTERS[name]!;
    const { item, shopPage } = counter;
    if (counter === BATTLE_CURRENCY) {
      offerBattleCurrency();
      return;
    }

    // Diamonds are sold for money, which isn't allowed on every platform.
    if (item === DIAMONDS && !allowPay()) return;

    if (hasOwnShop(counter)) {
      showForm('uiSecondary_new', globalData.selectedLevel);
      return;
    }

    const scene = SCENES[item];
    const isPopupShown = !!scene && (await waitForOffer(hub.activityManager.checkActiveShow(scene, {})));
    // The player may have left this screen in the meantime.
    if (isPopupShown || !this.node.activeInTree) return;

    explainToNewcomer(item);
    showForm('uiShoppingMallEx', shopPage);
  }
}

/**
 * Explains a currency to new players, who may not know it yet, before the shop offers it. Popups explain themselves and
 * leave no room for this text.
 */
function explainToNewcomer(itemId: number): void {
  const { itemName, itemDes } = D.itemList[itemId] ?? {};
  if (itemDes && isNewcomer()) hub.UiToast.showToast(`${itemName}：${itemDes}`);
}
