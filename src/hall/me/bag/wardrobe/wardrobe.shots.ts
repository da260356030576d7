/*
 * Defines the demo scenes of the wardrobe: one for each menu that shows skins, named after its key
 * in `kBackpackMenu`, and one with the offers window on top.
 */
import { kBackpackMenu } from '../../../../core/constants/menus.ts';
import { overHall } from '../../../../demo/enterHall.ts';
import { openForm } from '../../../../demo/shots.ts';
import { offersOf } from './dressOffers.ts';
import { DRESS_MENUS, wardrobePosition } from './menus.ts';

const openMenu = (menu: number) => overHall('uiBackpack_new', wardrobePosition(menu));
const wardrobeMenus = Object.entries(kBackpackMenu).filter(([, menu]) =>
  DRESS_MENUS.some((dressMenu) => dressMenu === menu),
);

export const shots = {
  ...Object.fromEntries(wardrobeMenus.map(([name, menu]) => [`wardrobe_${name}`, openMenu(menu)])),
  dressOffers: async () => {
    // `openMenu` returns a function, hence the second call.
    await openMenu(kBackpackMenu.SPECIAL_EFFECTS)();
    await openForm('uiBackpackBuyTips', 8000004, offersOf(8000004));
  },
};
