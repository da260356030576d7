/*
 * Opens the summon windows in prepared states for demo shots. Where an entry prepares data itself,
 * it enters the hall first, then changes the bag or the summon, and opens the window last. Helpers
 * cover the shared case of a player with fragments, and previews of particular prizes either
 * choose an item in the open window or pass in a changed summon row.
 */
import { D } from '../../../core/config/D.ts';
import { dressSummon_IsOpen } from '../../../core/state/dress.ts';
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { awardsOf } from '../exchange/awards.ts';

const FRAGMENTS = 10042;
/**
 * Key of `D.shopGoods`, so this is the ID of goods, whereas `FRAGMENTS` is an item ID.
 */
const TOKENS = 14101;

/** Opens a window for a player who already has fragments (items to exchange) from earlier prize draws. */
async function withFragments(open: () => Promise<unknown>): Promise<void> {
  await enterHall();
  const item = { item_id: FRAGMENTS, num: 186, expire_time: 0 };
  // Must precede `open`, so that the window starts with 186 fragments in the bag.
  hub.userBagManager.userBagMap.set(FRAGMENTS, item);
  await open();
}

const exchange = (name: 'uisummonexchange' | 'uipanicexchange') => () =>
  withFragments(async () => {
    // Looked up inside the callback, which `withFragments` runs after entering the hall, and not
    // when `shots` is built.
    const summon = dressSummon_IsOpen()!;
    await openForm(name, awardsOf(summon.page_id), summon);
  });

export const shots = {
  /** Shows the window after the free draw has been used and the best prize has been drawn. */
  drawnToday: async () => {
    await enterHall();
    const state = (await hub.userBagManager.getUserSummon(dressSummon_IsOpen()!.Callid))!;
    Object.assign(state, { free_call_num: 1, left_time: 5025, all_num: 63, add_call_time: 50, add_call: 1, first: 1 });
    // Returns the object changed above, so a later request by the window gets these values too
    // instead of a fresh state.
    hub.userBagManager.getUserSummon = async () => state;
    await openForm('uidresssummon');
  },
  sceneSeen: async () => {
    const form = (await overHall('uipanicpreview')())!;
    form.content.choose(800001);
  },
  backSeen: async () => {
    const form = (await overHall('uipanicpreview')())!;
    form.content.choose(7000004);
  },
  effectSeen: async () => {
    await enterHall();
    // The spread makes a new row with other prizes to preview and leaves the shared summon row as
    // it was.
    await openForm('uipanicpreview', { ...dressSummon_IsOpen()!, preview_reward: [8000004, 6000101] });
  },
  uisummonexchange: exchange('uisummonexchange'),
  uipanicexchange: exchange('uipanicexchange'),
  uiPanicExchangeConfirm: () => withFragments(() => openForm('uiPanicExchangeConfirm', D.awardList[10107]!)),
  frameSeen: async () => {
    await enterHall();
    await openForm('uisummonpreview', { ...dressSummon_IsOpen()!, preview_reward: [2000004, 700101] });
  },
  uisummonpreview: async () => {
    await enterHall();
    await openForm('uisummonpreview', dressSummon_IsOpen()!);
  },
  uibuysummon: async () => {
    await enterHall();
    // The 9 arrives as `count` in the window's `reload`, so the stepper starts at nine tokens.
    await openForm('uibuysummon', D.shopGoods[TOKENS]!, 9);
  },
  uipanicbuy: async () => {
    await enterHall();
    await openForm('uipanicbuy', D.shopGoods[TOKENS]!, 10);
  },
  uisummonbigreward: overHall('uisummonbigreward', { prop_id: 20911, prop_num: 1 }),
  uiPanicBigReward: overHall('uiPanicBigReward', { prop_id: 20911, prop_num: 1 }),
};
