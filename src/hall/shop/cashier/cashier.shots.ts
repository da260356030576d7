import { enterHall } from '../../../demo/enterHall.ts';
import { hub } from '../../../hub.ts';

/** What the player sees when he buys something. */
const buying = (goodsId: number) => async () => {
  await enterHall();
  void hub.shopManager.buy(goodsId);
};

export const shots = { testCashier: buying(103), topUpOffer: buying(203) };
