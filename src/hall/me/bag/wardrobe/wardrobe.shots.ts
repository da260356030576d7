import { kBackpackMenu } from '../../../../core/constants/menus.ts';
import { overHall } from '../../../../demo/enterHall.ts';
import { openForm } from '../../../../demo/shots.ts';
import { offersOf } from './dressOffers.ts';
import { DRESS_MENUS } from './menus.ts';

const names = Object.entries(kBackpackMenu).filter(([, menu]) => DRESS_MENUS.some((one) => one === menu));

export const shots = {
  ...Object.fromEntries(names.map(([name, menu]) => [`wardrobe_${name}`, overHall('uiBackpack_new', menu - 1)])),
  dressOffers: async () => {
    await overHall('uiBackpack_new', kBackpackMenu.SPECIAL_EFFECTS - 1)();
    await openForm('uiBackpackBuyTips', 8000004, offersOf(8000004));
  },
};
