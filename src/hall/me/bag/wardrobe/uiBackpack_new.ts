import { kBackpackMenu } from '../../../../core/constants/menus.ts';
import { ShopType } from '../../../../core/constants/shopGoods.ts';
import { hub } from '../../../../hub.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { MenusForm, menusLayout } from './MenusForm.ts';
import { DRESS_MENUS } from './menus.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiBackpack_new: uiBackpack_new;
  }
}

/** The wardrobe: every dress there is, to be seen, worn or bought. */
@window('hall_wardrobe://uiBackpack_new', menusLayout('装扮'))
export class uiBackpack_new extends MenusForm {
  /** The place of a menu among them, from 1. */
  override reload(position = 1): void {
    // With what comes on top of a purchase, and what is left of it.
    void hub.shopManager.getShopList(ShopType.Makeup);
    this.curMenu = kBackpackMenu.NONE;
    this.showMenus(DRESS_MENUS, position + 1);
  }
}
