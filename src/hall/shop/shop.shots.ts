/*
 * Defines the screenshots of the shop windows as functions that set up their state first and then
 * open the window over the hall.
 */
import { kShopMenu } from '../../core/constants/menus.ts';
import { overHall } from '../../demo/enterHall.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';

/** One screenshot per page of the shop. */
const pages = Object.entries(kShopMenu).map(([name, menu]) => [`shop_${name}`, overHall('uiShoppingMallEx', menu)]);

export const shots = {
  ...Object.fromEntries(pages),
  shop_backs: async () => {
    await overHall('uiShoppingMallEx', kShopMenu.ORNAMENT)();
    hub.uiManager.get_loaded_ui('uiShoppingMallEx')!.types.toggles[1]!.isChecked = true;
  },
  uiShoppingMall: overHall('uiShoppingMall', 6),
  uiSecondary_new: openForGame('uiSecondary_new'),
  uiSecondary: openForGame('uiSecondary'),
  PayCashDialog: async () => {
    // Replaces the payment list before the dialog opens, because the dialog asks for it to choose
    // its buttons.
    Object.assign(hub.GSdkHelper, { getPaymentList: async () => ({ code: '0', payList: ['2', '3'] }) });
    await overHall('PayCashDialog', () => {}, 103, 9800)();
  },
};

function openForGame(name: WindowName) {
  return () => {
    // Runs with the shot and not while `shots` is built, so the shots don't overwrite each other's
    // game early.
    setSession({ selectedGameID: 4041 });
    return overHall(name)();
  };
}
