import { kBackpackMenu } from '../../../../core/constants/menus.ts';
import { ShopType } from '../../../../core/constants/shopGoods.ts';
import { hub } from '../../../../hub.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { MenusForm, menusLayout } from './MenusForm.ts';
import { DRESS_MENUS, menuAtPosition } from './menus.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiBackpack_new: uiBackpack_new;
  }
}

/** The wardrobe, where the player can view, equip and buy skins. */
@window('hall_wardrobe://uiBackpack_new', menusLayout('装扮'))
export class uiBackpack_new extends MenusForm {
  protected override readonly windowName = 'uiBackpack_new';

  /** `position` is the position of the menu to open, starting at 1. */
  override reload(position = 1): void {
    // Fetches the bonuses for purchases, and how many of the goods are left.
    void hub.shopManager.getShopList(ShopType.Makeup);
    this.curMenu = kBackpackMenu.NONE;
    this.showMenus(DRESS_MENUS, menuAtPosition(position));
  }
}
