import { onOffManager } from '../../core/config/OnOffManager.ts';
import { OnOffType } from '../../core/config/OnOffType.ts';
import { MAKE_TEN } from '../../core/constants/GameScence.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { isToday } from '../../core/tools/today.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import { allowPay } from '../../services/pay/allowPay.ts';
import { COINS } from '../../services/player/items.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { openForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { answerNote, type RequestState } from '../../ui/kit/elements/answerNote.ts';
import { closeBtn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../ui/kit/elements/dialog.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { tabList } from '../../ui/kit/elements/tabList.ts';
import { purse } from '../widgets/purse.ts';
import { OfferPage, offerPage } from './OfferPage.ts';
import { packCell, showPack } from './packCell.ts';
import { loadGoods, SHOP_PAGES, type ShopPage, typesOf } from './pages.ts';
import { limitLine, limitParts } from './rechargeLimit.ts';
import { SpecialPage, specialPage } from './SpecialPage.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiShoppingMallEx: uiShoppingMallEx;
  }
}

const HEIGHT = 640;

const layout = dialog(
  { size: [1160, HEIGHT], title: '' },
  {
    'labelTitle@Label': changingTitle(HEIGHT),
    ...limitParts,
    'btnBag@': roundBtn('art://menu-backpack', { edge: { right: 149, top: 9 }, size: [54, 54], iconSize: 40 }),
    'btnDressup@': roundBtn('art://menu-wardrobe', { edge: { right: 83, top: 9 }, size: [54, 54], iconSize: 40 }),
    'menus@TabList': tabList({ at: [-464, -31], size: [184, 520], tab: [176, 62], gap: 9 }),
    'purse@UserBeanComp': purse([532, 208]),
    'packs@ListView': list({ at: [86, -57], size: [892, 470], item: packCell, column: 4, gap: 12 }),
    'special@ScrollView': specialPage,
    'choice@': offerPage,
    'note@AnswerNote': answerNote('这里暂时没有商品', { at: [86, -57] }),
    'btnBack@': closeBtn(),
  },
);

/** The hall's shop. Each menu entry is a list of goods from the server, fetched whenever the player switches to it. */
@window('hall_shop://uiShoppingMallEx', layout)
export class uiShoppingMallEx extends formOf(layout) {
  private curMenu: number = kShopMenu.NONE;
  /** The latest goods of each menu entry. */
  private readonly goods = new Map<number, ShopEntry[]>();
  /**
   * When goods were last fetched, in server milliseconds. Reset to 0 if goods are bought or won while the shop is
   * closed.
   */
  private loadedAt = 0;
  /**
   * True if the shop was opened for rooms that use the second currency instead of coins. It then hides the page for
   * coins and offers other diamond packs.
   */
  private isSecondary = false;
  private specialPart!: SpecialPage;
  private choicePart!: OfferPage;

  override init(node: Node): void {
    super.init(node);
    this.specialPart = new SpecialPage(this.special.node, () => this.hide());
    this.choicePart = new OfferPage(this.choice, (hasOffers) => {
      // Until the goods have loaded, the note says so for all types.
      if (this.goods.has(this.curMenu)) this.note.showState('loaded', hasOffers);
    });

    this.menus.chosen.on(({ id }) => this.openPage(id));
    this.note.retried.on(() => void this.loadPage(this.curMenu));
    UIEventListener.Get(this.btnBag).Click(() => void this.leaveFor('uiBackpack'), AudioName.btnclose);
    UIEventListener.Get(this.btnDressup).Click(() => void this.leaveFor('uiBackpack_new'), AudioName.btnclose);
  }

  /** If the ID of an `item` is given, that item is selected when its page opens. */
  override reload(menu: number = kShopMenu.PRIVILEGE, item = 0): void {
    this.choicePart.open(item);
    // The other pages are lists, which return to their top by themselves.
    this.special.scrollToTop();
    this.isSecondary = false;
    this.limit.text = limitLine();
    this.limitPlate.active = !!this.limit.text;
    this.btnDressup.active = hub.scenceManager.getCurScence() !== MAKE_TEN;
    this.showMenus(menu);
  }

  override renew(): void {
    void this.loadPage(this.curMenu);
  }

  /**
   * Shows the menu for rooms that use the second currency instead of coins. Must be called after `show`, which switches
   * back to the normal menu.
   */
  showSecondaryCurrencyMenus(): void {
    this.isSecondary = true;
    this.showMenus(this.curMenu);
  }

  // ---- selecting a page

  private showMenus(menu: number): void {
    this.labelTitle.text = allowPay() ? '商城' : '兑换';
    this.purse.counterOf(COINS)!.active = !this.isSecondary;

    const visibleMenus = [...SHOP_PAGES].filter(([id, page]) => this.hasMenu(id, page));
    this.menus.show(visibleMenus.map(([id, { name, icon }]) => ({ id, name, icon })));
    const isVisible = visibleMenus.some(([id]) => id === menu);
    this.menus.choose(isVisible ? menu : kShopMenu.COIN);
  }

  /** Whether the menu contains a page. Pages for skins are left out if the shop sells none of their types. */
  private hasMenu(id: number, page: ShopPage): boolean {
    if (page.types) return typesOf(page).length > 0;

    // Rooms that use the second currency instead of coins have their own page for diamonds.
    if (id === kShopMenu.SECONDARY_DIAMOND) return this.isSecondary;
    if (id === kShopMenu.COIN) return !this.isSecondary;
    if (id === kShopMenu.DIAMOND) return !this.isSecondary && allowPay();
    // The server can switch off these pages.
    if (id === kShopMenu.SUIBEI) return onOffManager.getOnff(OnOffType.shop_suibei);
    if (id === kShopMenu.PRIVILEGE) return onOffManager.getOnff(OnOffType.hall_specialshop);

    return true;
  }

  private openPage(menu: number): void {
    // The current page is fetched again only if its goods are missing, if something was bought or won while the shop
    // was closed, or on a new day, when the purchase limits are reset.
    const isUpToDate = menu === this.curMenu && this.goods.has(menu) && isToday(this.loadedAt);
    this.curMenu = menu;
    this.showPage('loading');
    if (!isUpToDate) void this.loadPage(menu);
  }

  /** Opens another window and hides the shop, which is shown again when the other window closes. */
  private async leaveFor(name: WindowName): Promise<void> {
    const isCurrent = this.trackOpening();
    // The shop stays open until the other window has loaded, because that may take a while or fail.
    const form = await openForm(name);
    if (!form || !isCurrent()) return;
    form.setFrom('uiShoppingMallEx');
    this.hide();
  }

  // ---- loading and showing the goods of a page

  private async loadPage(menu: number): Promise<void> {
    const page = SHOP_PAGES.get(menu);
    if (!page) return;
    const isCurrent = trackLatest(this, `page ${menu}`);

    // The page with special offers also has pictures. Wait a moment for them, too: if they appeared later, they would
    // push the goods from under the player's finger.
    const loadingPictures = page.kind === 'specials' ? this.specialPart.loadPictures() : null;
    const loading = Promise.all([loadGoods(page), loadingPictures]);
    // Don't show a waiting screen while the shop is hidden, or over the goods that the player has just received.
    const isShopVisible = () => this.node.active && !hub.userManager.funcList.length;
    const [entries] = await withWaitingOverlay(loading, undefined, isShopVisible);
    if (!isCurrent()) return;

    // Store the goods even if the shop has been closed meanwhile. Reopened, it would otherwise show old limits.
    if (entries) this.goods.set(menu, entries);
    else this.goods.delete(menu);
    this.loadedAt = serverTime.now();
    if (menu === this.curMenu) this.showPage(entries ? 'loaded' : 'failed');
  }

  /** Shows the current page with the goods fetched last. It stays empty until they have loaded. */
  private showPage(requestState: RequestState): void {
    const page = SHOP_PAGES.get(this.curMenu)!;
    const loadedGoods = this.goods.get(this.curMenu);
    const hasContent = this.showGoods(page, loadedGoods ?? []);
    this.note.showState(loadedGoods ? 'loaded' : requestState, hasContent);
  }

  /** Shows the goods on the page for their kind. Returns whether there is anything to see. */
  private showGoods(page: ShopPage, entries: readonly ShopEntry[]): boolean {
    this.choice.active = page.kind === 'offers';
    this.special.node.active = page.kind === 'specials';
    this.packs.node.active = page.kind === 'packs';

    // This page may be empty although there are goods, because it only lists one type of skins at a time.
    if (page.kind === 'offers') return this.choicePart.show(page, entries);

    if (page.kind === 'specials') this.specialPart.show(entries);
    else this.packs.show(this.curMenu, entries, (node, entry) => showPack(node, entry, page));
    return entries.length > 0;
  }

  // ---- events that change the goods

  /** Goods bought or won elsewhere change the list, too. If the shop is closed, the next visit fetches it again. */
  @listen_method([EventName.on_bought, EventName.on_bag_dress_refresh])
  on_bought(): void {
    if (this.node.active) void this.loadPage(this.curMenu);
    else this.loadedAt = 0;
  }

  @listen_method(EventName.on_get_can_charge_done)
  on_get_can_charge_done(): void {
    if (this.node.active) this.showMenus(this.curMenu);
  }

  /** Players with a higher VIP level get larger coin packs, so the goods are fetched again. */
  @listen_method(EventName.on_vip_levelup)
  on_vip_levelup(): void {
    if (this.curMenu === kShopMenu.COIN) void this.loadPage(kShopMenu.COIN);
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: UserChange): void {
    const isOwnBalance = uid === globalData.myUid && prop === 'holy_bean';
    if (!isOwnBalance || !this.node.active) return;

    // Packs include the bonus for the VIP level that the player reaches by buying the missing diamonds.
    if (this.goods.has(this.curMenu)) this.showPage('loaded');
    this.on_pay_activity_refresh();
  }

  /** Bonuses for a first purchase are available only once, so the goods are fetched again. */
  @listen_method(EventName.on_pay_activity_refresh)
  on_pay_activity_refresh(): void {
    if (this.curMenu === kShopMenu.DIAMOND) void this.loadPage(kShopMenu.DIAMOND);
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.goods.clear();
    this.curMenu = kShopMenu.NONE;
  }
}
