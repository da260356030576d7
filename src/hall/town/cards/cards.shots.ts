import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { enterTown } from '../../../demo/enterTown.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { townService } from '../service/townService.ts';

/** Enters a town in its fourth street, with some of the cards collected. */
async function enterWithCards(): Promise<void> {
  await enterTown();
  hub.townBaseManager.getLocalTownData(globalData.myUid).city_grade = 4;
  const owned = [3, 2, 3, 3, 1, 0];
  townService.getTownMedalList = async () => ({
    ret: 1,
    err_id: 0,
    medal: owned.map((card_num, at) => ({
      medal_id: at + 1,
      card_num,
      new_medal: Number(at === 3),
      receive: Number(!at),
    })),
  });
  townService.getTownCardList = async (medal_id) => {
    const ids = D.medal[medal_id]!.cards;
    const num = (at: number) => (at < owned[medal_id - 1]! ? [1, 3, 1][at % 3]! : 0);
    const card = ids.map((card_id, at) => ({
      card_id,
      num: num(at),
      new_card: Number(at === 0),
      state: Number(!num(at)),
      user_prop_id: card_id,
    }));
    return { ret: 1, err_id: 0, card };
  };
}

const cards = (medalid: number, card_num: number) => async () => {
  await enterWithCards();
  await openForm('UiCard', { medalid, card_num, receive: 0 });
};

const openWonCards = (ids: readonly number[]) => async () => {
  await enterTown();
  await openForm('UiGetCard', { items: ids.map((prop_id) => ({ prop_id, prop_num: 1 })) });
};

const shop = (page: number) => async () => {
  await enterTown();
  hub.townBaseManager.getLocalTownData(globalData.myUid).city_grade = 2;
  const form = (await openForm('UiTownShop'))!;
  form.pages.toggles[page]!.isChecked = true;
};

export const shots = {
  UiMedal: async () => {
    await enterWithCards();
    await openForm('UiMedal');
  },
  UiCard: cards(4, 3),
  townCardsAll: cards(3, 3),
  townCardsMany: cards(5, 1),
  townCardsLocked: cards(6, 0),
  UiGetCard: openWonCards([70002, 70008, 70012, 70013, 70018]),
  townCardsTen: openWonCards([70001, 70004, 70007, 70010, 70011, 70013, 70014, 70016, 70019, 70023]),
  UiTownShop: shop(0),
  townStarBoxes: shop(1),
};
