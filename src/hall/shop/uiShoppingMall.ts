/*
 * Sells goods on pages that are chosen by tabs. Choosing a tab leads to `openPage`, which empties
 * the list and starts `loadPage`, whose reply fills the cells. `page` and `loadedAt` connect these
 * steps: together they decide whether the goods in the list can be kept or must be loaded again.
 * Purchases, changes of the account and changes to what may be paid for arrive as events, which
 * reset these fields, rebuild the tabs or load the page again. The contents of a pack also travel
 * as an event, from the tapped picture to the bubble.
 */
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { OnOffType } from '../../core/config/OnOffType.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { ShopType } from '../../core/constants/shopGoods.ts';
import { VipPower } from '../../core/constants/VipPower.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { isToday } from '../../core/tools/today.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { env } from '../../engine/env.ts';
import type { Vec3 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import { allowPay } from '../../services/pay/allowPay.ts';
import { rewardOf } from '../../services/player/items.ts';
import { me } from '../../services/player/me.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { NO_SOUND, UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../ui/kit/elements/answerNote.ts';
import { group } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../ui/kit/elements/dialog.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { bubble } from '../../ui/kit/elements/surfaces.ts';
import { type Tab, tabList } from '../../ui/kit/elements/tabList.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { showRewards } from '../widgets/rewardCells.ts';
import { buyEntry } from './buyEntry.ts';
import { packCell, showPack } from './packCell.ts';
import { loadGoods, SHOP_PAGES, type ShopPage } from './pages.ts';
import { limitLine, limitParts } from './rechargeLimit.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiShoppingMall: uiShoppingMall;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    /**
     * `position` is in world coordinates, and `showDes` converts it.
     */
    on_vipshop_des: [rewards: Prop[], position: Vec3];
    shop_item_buy_success: [page: number];
  }
}

/**
 * Page ids, which serve as keys of `MENU_PAGES` and as tab ids. Pages 4 and 5 need no special
 * treatment and so have no constant.
 */
const [SPECIAL, GOLD, DIAMOND, VIP, CRYSTAL] = [1, 2, 3, 6, 7];
type OldPage = Pick<ShopPage, 'name' | 'icon' | 'shop' | 'gifts'>;

/**
 * `Object.entries` returns integer keys in ascending order, so the tabs are sorted by id, however
 * the entries are arranged here. The pages taken from `SHOP_PAGES` must exist there, or `showTabs`
 * fails when it reads their names.
 */
const MENU_PAGES: Record<number, OldPage> = {
  [SPECIAL]: { name: '特惠', icon: 'art://menu-gift', shop: ShopType.HotSell },
  [GOLD]: SHOP_PAGES.get(kShopMenu.COIN)!,
  [DIAMOND]: SHOP_PAGES.get(kShopMenu.DIAMOND)!,
  4: { name: '装扮', icon: 'art://menu-wardrobe', shop: ShopType.Makeup },
  5: { name: '助力', icon: 'art://item-card-double', shop: ShopType.Zhuli },
  [VIP]: { name: '贵族', icon: 'art://menu-vip', shop: ShopType.Guizu },
  [CRYSTAL]: SHOP_PAGES.get(kShopMenu.SUIBEI)!,
};

const HEIGHT = 640;

const layout = dialog(
  { size: [1160, HEIGHT], title: '' },
  {
    'title@Label': changingTitle(HEIGHT),
    ...limitParts,
    'tabMenu@TabList': tabList({ at: [-464, -31], size: [184, 520], tab: [176, 64], gap: 9 }),
    'ItemScroll@ListView': list({ at: [86, -31], size: [892, 516], item: packCell, column: 4, gap: 12 }),
    'note@AnswerNote': answerNote('这里暂时没有商品', { at: [86, -31] }),
    'btn_back@': closeBtn(),
    'desNode@': group(
      { size: [6000, 4000], hidden: true },
      { 'info@': bubble('', { size: [300, 120] }), 'rewards@': autoLayout({ layout: { spacingX: 12 } }, {}) },
    ),
  },
);

/** The previous version of the shop, with a page for VIP goods. The older bag still opens it. */
@window('hall_shop://uiShoppingMall', layout)
export class uiShoppingMall extends formOf(layout) {
  /**
   * Id of the page in the list. -1 matches no tab, so the next choice loads its goods in any case.
   */
  private page = -1;
  /**
   * When the page's goods were loaded, in server milliseconds. They are loaded again on the next day, when daily
   * purchase limits are reset.
   */
  private loadedAt = 0;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.tabMenu.chosen.on(({ id }) => this.openPage(id));
    this.note.retried.on(() => void this.loadPage());
    // The node measures 6000 × 4000, far more than the dialog, so a tap beside the bubble closes
    // it too.
    UIEventListener.forQuickTaps(this.desNode).Click(() => {
      this.desNode.active = false;
    }, NO_SOUND);
  }

  override reload(page = GOLD): void {
    this.desNode.active = false;
    // On iOS the text is empty, which also hides the plate behind it in the next line.
    this.limit.text = env.os === 'ios' ? '' : limitLine();
    this.limitPlate.active = !!this.limit.text;
    this.showTabs(page);
  }

  /**
   * Also runs while the shop is open, because the title and the diamond tab depend on `allowPay`.
   * Given the current page, it keeps the goods if they were loaded today.
   */
  private showTabs(page: number): void {
    this.title.text = allowPay() ? '商城' : '兑换';

    const tabs: Tab[] = [];
    for (const [key, { name, icon }] of Object.entries(MENU_PAGES)) {
      const id = Number(key);
      if (!isPageOpen(id)) continue;
      const isNew = id === SPECIAL && hub.shopManager.show_shop_redpoint;
      tabs.push({ id, name, icon, isNew });
    }

    this.tabMenu.show(tabs);
    this.tabMenu.choose(page);
  }

  private openPage(page: number): void {
    // Goods loaded at 23:50 are kept when their tab is chosen at 23:55, but loaded again at 00:05.
    const isUpToDate = page === this.page && isToday(this.loadedAt);
    if (isUpToDate) return;

    this.page = page;
    // Stays 0 until the reply arrives. Otherwise the list, emptied in the next line, could pass
    // for up to date.
    this.loadedAt = 0;
    this.showEntries([]);
    this.note.showState('loading', 0);
    void this.loadPage();
  }

  override renew(): void {
    void this.loadPage();
  }

  private async loadPage(): Promise<void> {
    // The reply is also stored if the shop has been closed meanwhile. Reopened, it would otherwise show old limits.
    const isCurrent = trackLatest(this, 'goods');
    // The page is read when the call starts. If the player changes to another page before the
    // reply, that page starts its own call and the older reply is dropped below.
    const loading = loadGoods(MENU_PAGES[this.page] as ShopPage);
    // Don't show a waiting screen over the goods that the player has just received.
    const isShopVisible = () => this.node.active && !hub.userManager.funcList.length;
    const entries = await withWaitingOverlay(loading, undefined, isShopVisible);
    if (!isCurrent()) return;

    // Only a missing result is a failure, while an empty array means that the page has no goods.
    // After a failure the old entries stay in the list, and their number is passed to the note.
    // With `loadedAt` at 0, choosing the tab again makes a new attempt.
    if (!entries) {
      this.loadedAt = 0;
      this.note.showState('failed', this.ItemScroll.count);
      return;
    }

    this.loadedAt = serverTime.now();
    this.showEntries(entries);
    this.note.showState('loaded', this.ItemScroll.count);
  }

  private showEntries(entries: ShopEntry[]): void {
    this.ItemScroll.show(this.page, entries, (cell, entry) => this.showGoods(cell, entry));
  }

  private showGoods(cell: Node, entry: ShopEntry): void {
    // The lock applies to the VIP page only, so goods with the same condition on another page
    // aren't locked here.
    const isLocked = this.page === VIP && needsHigherVip(entry);
    showPack(cell, entry, { extra: this.vipBonusText(), isLocked, isClosed: true, buy: () => this.buy(entry) });

    const { goodsIcon: picture } = fieldsOf(cell, packCell);
    UIEventListener.Get(picture.node).Click(() => showContents(cell, entry));
  }

  /** Describes the VIP bonus on coins. Returns undefined if the cell shows the bonus for a first purchase instead. */
  private vipBonusText(): string | undefined {
    const { vip_level } = me();
    const hasVipBonus = this.page === GOLD && vip_level > 0;
    if (!hasVipBonus) return undefined;

    const percent = D.vipGrow[vip_level]?.vipPower?.[VipPower.COIN_PACKS];
    // A level without a bonus gives an empty text and not undefined, which would bring up the
    // bonus for a first purchase. A value of 20 gives 额外加20%.
    return percent ? `额外加${percent}%` : '';
  }

  /**
   * Checks the level at the time of the tap, as it may have changed since the cell was filled.
   */
  private buy(entry: ShopEntry): void {
    if (this.page === VIP && needsHigherVip(entry)) hub.UiToast.showToast('贵族等级不足，请先提升贵族等级！', 1.5);
    else buyEntry(entry);
  }

  // ---- events

  @listen_method(EventName.on_bought)
  on_bought(): void {
    if (!this.node.active) {
      // The goods are loaded again when the shop opens.
      this.loadedAt = 0;
      return;
    }

    if (this.page === SPECIAL) {
      // Removes the red dot of this page.
      hub.shopManager.show_shop_redpoint = false;
      eventMananger.sendEvent('shop_item_buy_success', SPECIAL);
      // Must follow the reset of the flag, which `showTabs` reads to decide on the red dot.
      this.showTabs(SPECIAL);
    }

    // Needed even after `showTabs`, which leaves a page alone if its goods were loaded today. The
    // limits in the cells would still be those from before the purchase.
    void this.loadPage();
  }

  /** Shows the contents of a pack in a bubble at this position. */
  @listen_method(EventName.on_vipshop_des)
  showDes(rewards: Parameters<typeof showRewards>[1], position: Vec3): void {
    if (!this.node.active) return;
    this.desNode.active = true;
    showRewards(this.rewards, rewards, 84);

    const { x, y } = this.desNode.toLocal(position);
    // Keeps the bubble of the upper cells from rising too far: a y of 310 becomes 270, while 100
    // stays as it is.
    const visibleY = Math.min(y, 270);
    this.info.setPosition(x, visibleY);
    this.rewards.setPosition(x, visibleY);
  }

  @listen_method(EventName.on_get_can_charge_done)
  on_get_can_charge_done(): void {
    if (this.node.active) this.showTabs(this.page);
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: UserChange): void {
    // Changes of other players or of other properties have no effect on the goods.
    if (uid === globalData.myUid && prop === 'holy_bean' && this.node.active) this.on_pay_activity_refresh();
  }

  @listen_method(EventName.on_pay_activity_refresh)
  on_pay_activity_refresh(): void {
    // Also loads while the shop is hidden, in which case `loadPage` shows no waiting screen.
    if (this.page === DIAMOND) void this.loadPage();
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    // Makes the next `openPage` load the goods for the new account, even if the same tab is chosen
    // on the same day.
    this.page = -1;
  }
}

/** Shows what is in a pack, if that is known, in a bubble above its cell. */
function showContents(cell: Node, { reward_id }: ShopEntry): void {
  const rewards = rewardOf(reward_id);
  if (!rewards.length) return;

  const { x, y, z } = cell.worldPosition;
  // `showDes` receives this and ignores it if the shop has been closed.
  eventMananger.sendEvent(EventName.on_vipshop_des, rewards, { x, y: y + 120, z });
}

/**
 * Pages without a condition of their own, such as 4, get true from the last line before any switch
 * is read.
 */
function isPageOpen(page: number): boolean {
  if (page === DIAMOND) return allowPay();
  if (page === CRYSTAL) return onOffManager.getOnff(OnOffType.shop_suibei);
  return page !== SPECIAL || onOffManager.getOnff(OnOffType.hall_specialshop);
}

/** Value of `cond_type` if `cond_value` is the VIP level that the goods require. */
const REQUIRES_VIP_LEVEL = 2;

/**
 * Goods that require level 3 are locked at level 2 and available at level 3. A missing
 * `cond_value` counts as 0, which locks nobody out.
 */
const needsHigherVip = ({ cond_type, cond_value = 0 }: ShopEntry) =>
  cond_type === REQUIRES_VIP_LEVEL && cond_value > me().vip_level;
