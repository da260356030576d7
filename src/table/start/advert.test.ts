/*
 * Drives one complete client through entering coin rooms, waiting for windows by name and pressing
 * the start buttons. The tests share that client and run in order, so one must leave its table
 * before the next can enter a room. What the second test replaces on `hub` stays replaced for the
 * third.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Interruptions } from '../../../testing/interruptions.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(async () => {
  await client.leaveTable();
  await client.stop();
});

const ROOM = 1302;
/** First argument of `useProp` for doubling a hand by watching an advertisement. */
const BY_ADVERT = 8;

test('a dropped connection changes nothing for a player who can double their next hand for free', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(ROOM);
  await client.seen('uigameDoubleunlockTips');
  await new Interruptions(client, () => '').checkDroppedConnection('before the search for players');
  await client.leaveTable();
});

test('a player without double cards can double a hand of a card game by watching an advertisement', async () => {
  const usedKinds: unknown[] = [];
  Object.assign(hub.doubleCardHelper, {
    canshowDoubleCard: async (callback: (isAllowed: boolean, hands: number) => void) => callback(true, 20),
    // An `ex_tm` above 0 counts as unlocked in `chooseStartOption`, while `tm` 0 leaves no free
    // doubling. Together with the item count of 0 below, this rules out the free ways to double.
    getDoubleUnLockInfo: async () => ({ ex_tm: 1, tm: 0, total_tm: 5 }),
  });
  hub.userBagManager.getValidItemCountById = () => 0;

  const { useProp } = hub.shopService;
  // Records the first argument and still passes the call on, so that the hand really starts.
  // `useProp` was taken off its object, so `call` has to give it back its `this`.
  hub.shopService.useProp = (kind, ...rest) => {
    usedKinds.push(kind);
    return useProp.call(hub.shopService, kind, ...rest);
  };

  me().gold_bean = 100_000;
  client.hall.players.find(me().uid)!.user.gold_bean = 100_000;
  void hub.deskManager.checkAndEnterGameByRoomId(ROOM);
  // The condition also closes the guide, because it can open at any moment during the wait.
  await client.until('the button that doubles the hand', () => {
    if (hub.uiManager.getUIVisible('uigameguidepop')) hub.uiManager.HideFrm('uigameguidepop');
    return hub.uiManager.get_loaded_ui('uigameDoubleStart')?.btn_doublestart.activeInTree;
  });

  hub.uiManager.get_loaded_ui('uigameDoubleStart')!.btn_doublestart.ensureComponent(UIEventListener).click();
  await client.seen('UiGameMatching');
  expect(usedKinds).toEqual([BY_ADVERT]);
});

test('the start button shows how many hands are left until the red envelope, even if the rules are shown first', async () => {
  await client.leaveTable();
  void hub.deskManager.checkAndEnterGameByRoomId(1002);
  await client.seen('uigameguidepop');
  await client.time.pass(1000);
  hub.uiManager.HideFrm('uigameguidepop');

  await client.seen('uigameDoubleStart');
  await client.time.pass(1000);
  const note = hub.uiManager.get_loaded_ui('uigameDoubleStart')!.btn_start.child('hongbaoTag');
  expect(note?.activeInTree).toBe(true);
});
