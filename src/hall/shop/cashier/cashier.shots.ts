import { enterHall } from '../../../demo/enterHall.ts';
import { hub } from '../../../hub.ts';

/** Enters the hall and starts a purchase. */
const buying = (goodsId: number) => async () => {
  await enterHall();
  void hub.shopManager.buy(goodsId);
};

export const shots = { testCashier: buying(103), topUpOffer: buying(203) };
