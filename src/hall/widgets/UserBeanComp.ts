import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { OnOffType } from '../../core/config/OnOffType.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { Component } from '../../engine/Component.ts';
import { registerClass } from '../../engine/registry.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { waitForOffer } from '../../services/activity/waitForOffer.ts';
import { allowPay } from '../../services/pay/allowPay.ts';
import { COINS, DIAMONDS } from '../../services/player/items.ts';
import { itemCountText } from '../../services/player/me.ts';
import type { UserChange } from '../../services/player/UserData.ts';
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

/** A counter of the currency bar. */
interface Counter {
  item?: number;
  value(): string;
  /** Called when the counter is tapped. If missing, a tap offers more of the currency. */
  onTap?(): void;
  /** The page of the shop that a tap opens, and the type of popups that may be shown instead. */
  menu?: kShopMenu;
  scene?: SCENE_TYPE;
}

const COUNTERS: Record<string, Counter> = {
  gold: {
    item: COINS,
    value: () => itemCountText(COINS, dovTools.format),
    menu: kShopMenu.COIN,
    scene: SCENE_TYPE.MISSING_COINS,
  },
  diamond: {
    item: DIAMONDS,
    value: () => itemCountText(DIAMONDS, dovTools.format),
    menu: kShopMenu.DIAMOND,
    scene: SCENE_TYPE.MISSING_DIAMONDS,
  },
  hammer: {
    item: HAMMER_ITEM,
    value: () => itemCountText(HAMMER_ITEM),
    menu: kShopMenu.PROP,
    scene: SCENE_TYPE.MISSING_HAMMERS,
  },
  suibei: {
    get item() {
      return globalData.secondGoldID;
    },
    value: () => itemCountText(globalData.secondGoldID),
    menu: kShopMenu.SUIBEI,
  },
  bgbjg: {
    value: () => hub.BattleUtils.numToTxtForM(hub.userBagManager.getMySongJingCount()),
    onTap: () => {
      const lobby = hub.uiManager.get_loaded_ui('UiGoldMain_other');
      // The offer opened with the plus button isn't for a certain room, and doesn't include a subsidy.
      lobby?.setRoomIndex(NO_ROOM);
      lobby?.setIsShowSubsidy(false);
      void hub.GameModel.battleData.openOffer('recommended_recharge');
    },
  },
};

/** True if the selected game has a window of its own for exchanging its second currency. */
const hasExchange = () => onOffManager.getOnff(OnOffType.exchange_suibei) && !!D.suibeishop[globalData.selectedGameID];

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
    if (prop === 'gold_bean') this.updateCounter('gold');
    if (prop === 'holy_bean') this.updateCounter('diamond');
  }

  private updateCounter(name: string): void {
    if (this.isHeld) return;
    const label = this.node.child(name)?.child('num')?.component(Label);
    if (label) label.text = COUNTERS[name]!.value();
  }

  private setVisible(path: string, isVisible: boolean): void {
    const node = this.node.find(path);
    if (node) node.active = isVisible;
  }

  /** Offers more of a currency: in a window of its own, in a popup, or in the shop. */
  private async offerMore(name: string): Promise<void> {
    const { item, onTap, menu, scene } = COUNTERS[name]!;
    if (onTap) {
      onTap();
      return;
    }

    // Diamonds are sold for money, which isn't allowed on every platform.
    if (name === 'diamond' && !allowPay()) return;

    // For some games, a separate window sells more of the second currency.
    if (name === 'suibei' && hasExchange()) {
      void showForm('uiSecondary_new', globalData.selectedLevel);
      return;
    }

    const isPopupShown = !!scene && (await waitForOffer(hub.activityManager.checkActiveShow(scene, {})));
    // The player may have left this screen in the meantime.
    if (isPopupShown || !this.node.activeInTree) return;

    explainToNewcomer(item ?? 0);
    void showForm('uiShoppingMallEx', menu);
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
