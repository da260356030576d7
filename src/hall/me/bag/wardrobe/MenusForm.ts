/*
 * Base for windows that show a list of menus beside one of two pages: one for items, one for skins
 * and voices. `init` has to run first, because it creates both pages and connects the list to
 * `openMenu`. That method records the menu in `curMenu`, from which the `page` getter derives the
 * page to show. Events about skins, items and the account are passed on to the pages.
 */
import { kBackpackMenu } from '../../../../core/constants/menus.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import type { Node } from '../../../../engine/Node.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../../ui/forms/Forms.ts';
import { openForm } from '../../../../ui/forms/showForm.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { image } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { tabList } from '../../../../ui/kit/elements/tabList.ts';
import { playerItems } from '../props.ts';
import { roleItems } from '../roleBag.ts';
import type { BagSource } from '../Thing.ts';
import { ThingsPage, thingsPage } from '../ThingsPage.ts';
import { DressPage, dressPage } from './DressPage.ts';
import type { MenuPage } from './MenuPage.ts';
import { MENUS } from './menus.ts';

export const menusLayout = (title: string) =>
  dialog(
    { size: [1160, 640], title },
    {
      'btntoMall@': roundBtn('art://menu-shop', { edge: { right: 83, top: 9 }, size: [54, 54], iconSize: 40 }),
      'menus@TabList': tabList({ at: [-464, -31], size: [184, 520], tab: [176, 62], gap: 9 }),
      'cat@': image('art://cat-pointing', { at: [-464, -190], size: [176, 176] }),
      'dressPage@': dressPage,
      'propPage@': thingsPage,
      'btnBack@': closeBtn(),
    },
  );

/** Providers of the items for menus that show items instead of skins. */
const ITEM_SOURCES: Record<number, BagSource> = {
  [kBackpackMenu.PROP]: playerItems,
  [kBackpackMenu.ZV_PROP]: roleItems,
};

/** With fewer menus than this, there is room for the picture of a cat. */
const FULL_MENU_COUNT = 4;

/** Window with menus for items, skins and voices. */
export abstract class MenusForm extends formOf(menusLayout('')) {
  protected abstract readonly windowName: WindowName;
  /**
   * Stays `NONE` until the first menu is opened, and until then `refreshBackPack` does nothing.
   */
  curMenu: number = kBackpackMenu.NONE;
  private skinsPage!: DressPage;
  private itemsPage!: ThingsPage;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.skinsPage = new DressPage(this.dressPage);
    this.itemsPage = new ThingsPage(this.propPage, ITEM_SOURCES);
    this.menus.chosen.on(({ id }) => this.openMenu(id));
    UIEventListener.Get(this.btntoMall).Click(() => void this.goToShop(), AudioName.btnclose);
  }

  /** Shows only the given menus, and opens `menu`. */
  protected showMenus(ids: readonly number[], menu: number): void {
    // Each id needs an entry in `MENUS`. Spreading a missing one would leave a menu with nothing
    // but its id.
    this.menus.show(ids.map((id) => ({ id, ...MENUS[id]! })));
    this.cat.active = ids.length < FULL_MENU_COUNT;
    // A menu outside the list has no entry to choose there, so it is opened directly.
    if (ids.includes(menu)) this.menus.choose(menu);
    else this.openMenu(menu);
  }

  private openMenu(menu: number): void {
    // Opening the current menu again changes nothing, so the page keeps its selection.
    if (menu === this.curMenu) return;
    // Must be set before `page` is read below, or the page of the previous menu would be shown and
    // opened.
    this.curMenu = menu;
    // The button is hidden if the menu's `shop` is 0 or the menu has no entry in `MENUS`.
    this.btntoMall.active = !!MENUS[menu]?.shop;
    for (const page of [this.skinsPage, this.itemsPage]) page.node.active = page === this.page;
    this.page.open(menu);
  }

  private get page(): MenuPage {
    // Menus without an item source, including `NONE`, fall to the page for skins.
    return ITEM_SOURCES[this.curMenu] ? this.itemsPage : this.skinsPage;
  }

  private async goToShop(): Promise<void> {
    const shop = await openForm('uiShoppingMallEx', MENUS[this.curMenu]!.shop);
    // If the shop didn't open, this window stays, so that the player isn't left without either.
    if (!shop) return;
    // Closing the shop reopens this window.
    shop.setFrom(this.windowName);
    this.hide();
  }

  /** Updates the page after a skin was equipped or received. */
  @listen_method([EventName.on_user_dress_changed, EventName.on_bag_dress_refresh])
  refreshBackPack(): void {
    if (this.node.active && this.curMenu !== kBackpackMenu.NONE) void this.page.refresh();
  }

  override renew(): void {
    this.refreshBackPack();
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    // Unlike the other handlers, this one also runs while the window is inactive, because the page
    // keeps its remembered tabs during that time.
    this.skinsPage.forget();
  }

  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    if (this.node.active && this.page === this.itemsPage) this.itemsPage.draw();
  }
}
