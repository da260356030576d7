import { BATTLE_CURRENCY, CURRENCIES, type Currency, SECOND_CURRENCY } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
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
import { setNumber, showPlus } from '../../ui/kit/elements/rewards.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    UserBeanComp: UserBeanComp;
  }
}

export const HAMMER_ITEM = 7;
/** Room index that stands for no particular room in the lobby of the battle rooms. */
const NO_ROOM = 4;

type Counter = Pick<Currency, 'item' | 'shopPage'>;

/** The counters of the currency bar, by the names of their nodes. */
const COUNTERS: Record<string, Counter | undefined> = {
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

/** The currency bar. Its children are made with `balancePill` and named after their counters. */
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
    const secondCounter = this.counterOf(SECOND_CURRENCY.item);
    if (secondCounter) secondCounter.active = onOffManager.getOnff('shop_suibei');
    this.updateDiamondPlus();

    if (!this.canClick) return;
    for (const counter of this.node.children) {
      UIEventListener.Get(counter).Click(() => void this.offerMore(COUNTERS[counter.name]!));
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
    const diamonds = this.counterOf(DIAMONDS);
    if (diamonds) showPlus(diamonds, allowPay());
  }

  @listen_method([EventName.on_bag_itemChange, EventName.on_change_songjing])
  setAll(): void {
    if (this.isHeld) return;
    for (const counter of this.node.children) {
      const { item } = COUNTERS[counter.name]!;
      setNumber(
        counter,
        itemCountText(item, (prop_num) => amountOf({ prop_id: item, prop_num })),
      );
    }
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

  /** Returns the counter for an item, if the bar has one. */
  counterOf(item: number): Node | undefined {
    return this.node.children.find(({ name }) => COUNTERS[name]!.item === item);
  }

  /** Offers more of a currency: in a window of its own, in a popup, or in the shop. */
  private async offerMore(counter: Counter): Promise<void> {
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
