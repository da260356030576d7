import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { TownCard } from '../../../core/wire/hall/town.ts';
import { enterTown } from '../../../demo/enterTown.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { townService } from '../service/townService.ts';

/** How many different cards of each medal the player owns. The index is the medal's ID minus 1. */
const OWNED_CARDS = [3, 2, 3, 3, 1, 0];
/** How many copies the player owns of each of the first three cards. */
const COPIES = [1, 3, 1];

/** The reward of the first medal (set of cards) is claimed, and the fourth medal is new. */
const MEDALS = OWNED_CARDS.map((card_num, index) => ({
  medal_id: index + 1,
  card_num,
  new_medal: Number(index === 3),
  receive: Number(index === 0),
}));

/** The cards of a medal. The first one is new, and wild cards can replace the missing ones. */
function cardsOf(medal_id: number): TownCard[] {
  return D.medal[medal_id]!.cards.map((card_id, index) => {
    const isOwned = index < OWNED_CARDS[medal_id - 1]!;
    return {
      card_id,
      num: isOwned ? COPIES[index % COPIES.length]! : 0,
      new_card: Number(index === 0),
      state: Number(!isOwned),
      user_prop_id: card_id,
    };
  });
}

/** Enters a town in its fourth street, with some of the cards collected. */
async function enterWithCards(): Promise<void> {
  await enterTown();
  hub.townBaseManager.getLocalTownData(globalData.myUid).city_grade = 4;
  townService.getTownMedalList = async () => ({ ret: 1, err_id: 0, medal: MEDALS });
  townService.getTownCardList = async (medal_id) => ({ ret: 1, err_id: 0, card: cardsOf(medal_id) });
}

const openCards = (medalid: number, card_num: number) => async () => {
  await enterWithCards();
  await openForm('UiCard', { medalid, card_num, receive: 0 });
};

const openWonCards = (ids: readonly number[]) => async () => {
  await enterTown();
  await openForm('UiGetCard', { items: ids.map((prop_id) => ({ prop_id, prop_num: 1 })) });
};

const openShop = (page: number) => async () => {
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
  UiCard: openCards(4, 3),
  townCardsAll: openCards(3, 3),
  townCardsMany: openCards(5, 1),
  townCardsLocked: openCards(6, 0),
  UiGetCard: openWonCards([70002, 70008, 70012, 70013, 70018]),
  townCardsTen: openWonCards([70001, 70004, 70007, 70010, 70011, 70013, 70014, 70016, 70019, 70023]),
  UiTownShop: openShop(0),
  townStarBoxes: openShop(1),
};
