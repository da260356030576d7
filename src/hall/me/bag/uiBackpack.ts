import { kBackpackMenu } from '../../../core/constants/menus.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { MenusForm, menusLayout } from './wardrobe/MenusForm.ts';
import { DRESS_MENUS } from './wardrobe/menus.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiBackpack: uiBackpack;
  }
}

/** The backpack, which shows the player's items, skins and voices. */
@window('hall_bag://uiBackpack', menusLayout('背包'))
export class uiBackpack extends MenusForm {
  protected override readonly windowName = 'uiBackpack';

  override reload(menu: number = kBackpackMenu.PROP): void {
    this.curMenu = kBackpackMenu.NONE;
    this.showMenus([kBackpackMenu.PROP, ...DRESS_MENUS], menu);
  }

  /** Shows only the given menus of the backpack. Call it after `show`, because each `show` lists all menus again. */
  showAndHideByMenu(menus: readonly number[]): void {
    this.showMenus(menus, this.curMenu);
  }
}
