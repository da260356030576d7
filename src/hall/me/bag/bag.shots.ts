/*
 * Prepares two views of the bag for the demo: the backpack with a single menu, and the hall's bag
 * with one desk cloth owned and another not.
 */
import { D } from '../../../core/config/D.ts';
import { kBackpackMenu } from '../../../core/constants/menus.ts';
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';

export const shots = {
  /** The backpack as the hall opens it, with only the menu for items. */
  bagOfThings: async () => {
    await overHall('uiBackpack')();
    hub.uiManager.get_loaded_ui('uiBackpack')!.showAndHideByMenu([kBackpackMenu.PROP]);
  },
  UiHallBag: async () => {
    await enterHall();

    const desk = (itemId: number, itemName: string, name: string, goodsId = 0) =>
      ({
        itemId,
        itemName,
        itemType: 19,
        itemIcon: `style://desk-${name}`,
        itemDes: '换一种心情打牌',
        goodsId,
      }) as never;

    D.itemList[4101] = desk(4101, '碧湖桌布', 'lake');
    D.itemList[4103] = desk(4103, '胭脂桌布', 'rouge', 312);
    await hub.userBagManager.getUserBag(0);
    // The first fetch has to come before this. From here on, `renew` of the window gets null and
    // can't replace the entry set below.
    hub.userBagManager.getUserBag = async () => null;
    hub.userBagManager.userBagMap.set(4101, { item_id: 4101, num: 1, expire_time: 0 });
    // This cloth isn't owned but has a `goodsId`, unlike 4101.
    hub.userBagManager.currentItemId = 4103;
    await openForm('UiHallBag');
  },
};
