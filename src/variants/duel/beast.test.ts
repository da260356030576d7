/*
 * Plays divine-beast rooms from end to end by driving a whole client against a test hall, pressing
 * its buttons and checking both what the windows show and what the hall has booked. The tests
 * share one client, one hall and one player, so they run in order and each has to leave the client
 * where the next can open the room list. Most waiting is done by polling a condition, because
 * forms load and messages arrive at times the test doesn't control. Several tests edit the run
 * stored under the player in the hall before sitting down, which brings them to a late stage
 * without playing the hands. The shared list of problems has to be empty at the end of a test,
 * except where a test clears it itself.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { openBeastRoom } from '../../../localhall/handlers/beastRooms.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableDataOrNull } from '../../core/state/openTable.ts';
import { Hall, withDefaults } from '../../core/wire/hallMessages.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { common } from '../../table/protocol/common.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

const client = new WholeClient();
const { hall, line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

/** Opens the list of divine-beast rooms in the hall and enters the open one. */
async function sitDown(): Promise<void> {
  hub.uiManager.getUiFrm('uiShenshouRoom', (form) => form.show());
  // Looked up again on each call, because the form loads asynchronously and has no cards at first.
  const card = () => hub.uiManager.get_loaded_ui('uiShenshouRoom')?.rooms.children[0];
  await client.until('the open room', () => card()?.child('lit@')?.activeInTree);
  // Calls the listener directly instead of simulating a touch, so the event it gets is null.
  UIEventListener.Get(card()!).onClick!(null!);
}

async function confirmDialog(): Promise<void> {
  await client.seen('UiHallTip');
  UIEventListener.Get(hub.uiManager.get_loaded_ui('UiHallTip')!.btnok).onClick!(null!);
}

test.each([false, true])(
  'a player plays all three hands of a divine-beast run and claims double the treasure (connection drops: %s)',
  async (dropsConnection) => {
    const player = hall.players.find(globalData.myUid)!;
    openBeastRoom(player, 2001);

    // Read before the player enters, so that the 5 or 15 diamonds checked at the end cover
    // everything spent during the run.
    const { holy_bean: diamonds } = player.user;
    await sitDown();

    const data = () => tableDataOrNull(mjDataBase);
    const treasure = () => hub.uiManager.get_loaded_ui('uiGameshennbzdiss');
    const press = (name: 'btnAgain' | 'btnMore' | 'btnLeave') => UIEventListener.Get(treasure()![name]).onClick!(null!);
    for (const hand of [1, 2, 3]) {
      // Besides testing the condition, this closes the rules on each poll. The treasure window
      // must be gone as well, since the window of the previous hand would otherwise let the wait
      // end too early. Missing data counts as an empty wall.
      const hasStarted = () => {
        // Closes the rules, which are shown before a player's first hand.
        if (hub.uiManager.getUIVisible('uigamepopui')) hub.uiManager.HideFrm('uigamepopui');
        return client.desk && !treasure()?.node.active && (data()?.board.wall ?? 0) > 0;
      };
      await client.until(`hand ${hand}`, hasStarted, 90);
      const stakeText = () => hub.uiManager.get_loaded_ui('UiGameMain')?.lb_stake.text;
      await client.until('the number of the hand', () => stakeText()?.endsWith(`第${hand}/3局`), 10);
      if (dropsConnection) {
        line.cut();
        // Gives the client time to reconnect before it sends its next command.
        await client.time.pass(6000);
      }
      // Turns on automatic play, so the hand ends without further input from the test.
      tableClient(mjClientBase).cmd_506(1);
      await client.until('the treasure', () => treasure()?.node.active, 400);
      // The number stands inside colour markup: after hand 1 the text contains ">1</color>/3局",
      // and after hand 3 it says "最后一局" (last hand) instead.
      expect(treasure()!.hands.text).toContain(hand < 3 ? `>${hand}</color>/3局` : '最后一局');
      // These hands bring no red envelope, so no button advertises one.
      expect(hub.uiManager.get_loaded_ui('UiGameMain')!.activeBtnArr.content.children).toHaveLength(0);
      if (hand === 1) {
        // The player returns to the hall, enters the room again and continues with the second hand.
        press('btnLeave');
        await client.until('the hall', () => hub.scenceManager.isInHall());
        await sitDown();
        // Entering again brings back the treasure window of the unfinished run, and its button
        // leads to the second hand.
        await client.until('the way on', () => treasure()?.btnAgain.active);
      }
      if (hand < 3) press('btnAgain');
      // The last hand costs diamonds, which the player has to confirm.
      if (hand === 2) await confirmDialog();
    }

    // Read after the last hand but before the claim, so the difference below is the claim alone.
    const { gold_bean: coins } = player.user;
    // The player may still have runs from earlier rounds; the current one is last.
    const [{ score }] = (player.more.beastRooms as { score: number }[]).slice(-1) as [{ score: number }];

    // The outcome of the hands isn't fixed, so both ways out are covered. With a treasure of
    // 30000, the double claim pays 60000 coins and brings the diamonds spent to 15; with none, the
    // player just leaves, gains 0 coins and has spent 5.
    press(score ? 'btnMore' : 'btnLeave');
    if (score) await confirmDialog();
    await client.until('the hall', () => hub.scenceManager.isInHall());
    expect(player.user.gold_bean - coins).toBe(2 * score);
    expect(diamonds - player.user.holy_bean).toBe(score ? 15 : 5);
    expect(problems).toEqual([]);
  },
);

test('if the connection drops at the end of a hand, its number stays the same, and the treasure window opens only once', async () => {
  const player = hall.players.find(globalData.myUid)!;
  openBeastRoom(player, 2001);
  await sitDown();
  await client.until('the hand', () => client.desk, 90);

  const desk = client.desk!;
  // Bound to the desk, because it is called below as a plain function.
  const end = desk.endHand.bind(desk);

  // Cuts the line first, so the client can't get the result over the old connection and has to
  // learn it after reconnecting.
  desk.endHand = (scores) => {
    line.cut();
    end(scores);
  };
  tableClient(mjClientBase).cmd_506(1);

  const chest = () => hub.uiManager.get_loaded_ui('uiGameshennbzdiss');
  await client.until('the chest', () => chest()?.node.active, 400);
  expect(hub.uiManager.get_loaded_ui('UiGameMain')!.lb_stake.text).toMatch(/第1\/3局$/);
  expect(chest()!.gain.text).toMatch(/^本局/);
  UIEventListener.Get(chest()!.btnLeave).onClick!(null!);
  await client.until('the hall', () => hub.scenceManager.isInHall());
  // A second reconnect, now from the hall, must neither bring the player back to the table nor
  // leave them with a desk.
  line.cut();
  await client.time.pass(10_000);
  expect([hub.scenceManager.isInHall(), player.place.desk_id, problems]).toEqual([true, 0, []]);
});

test('the number of a hand stays the same if the reply about the run only arrives after the hand', async () => {
  const player = hall.players.find(globalData.myUid)!;
  // Removes the runs of earlier tests, so the number starts at 1 again.
  player.more.beastRooms = [];
  openBeastRoom(player, 2001);
  await sitDown();
  const stakeText = () => hub.uiManager.get_loaded_ui('UiGameMain')?.lb_stake.text;
  await client.until('the number of the hand', () => client.desk && stakeText()?.endsWith('第1/3局'), 90);

  const chest = () => hub.uiManager.get_loaded_ui('uiGameshennbzdiss');
  const { shenshouService } = hub;
  // Taken before the spy replaces the method; calling it through the service later would only
  // reach the mock again.
  const { getShenshouRoomList } = shenshouService;
  let sendReply!: () => void;
  const handIsOver = new Promise<void>((resolve) => {
    sendReply = resolve;
  });
  // Asks the hall only after the hand is over, so the reply already describes the later state of
  // the run, while the table still shows hand 1.
  vi.spyOn(shenshouService, 'getShenshouRoomList').mockImplementation(async () => {
    await handIsOver;
    return getShenshouRoomList();
  });
  eventMananger.sendEvent(EventName.ON_GAME_RECONNECT);
  tableClient(mjClientBase).cmd_506(1);
  await client.until('the chest', () => chest()?.node.active, 400);

  sendReply();
  await client.time.pass(1000);
  // Later tests need the real service again.
  vi.restoreAllMocks();
  expect(stakeText()).toMatch(/第1\/3局$/);
  UIEventListener.Get(chest()!.btnLeave).onClick!(null!);
  await client.until('the hall', () => hub.scenceManager.isInHall());
  expect(problems).toEqual([]);
});

test('if the connection drops while the treasure is claimed, the player ends up in the room list', async () => {
  const player = hall.players.find(globalData.myUid)!;
  openBeastRoom(player, 2001);

  const run = (player.more.beastRooms as { ju: number; score: number; recv: number }[]).at(-1)!;
  // Makes the run look finished, with a treasure to claim, so the treasure window opens on
  // entering.
  Object.assign(run, { ju: 3, score: 5000 });
  await sitDown();
  await client.seen('uiGameshennbzdiss');
  UIEventListener.Get(hub.uiManager.get_loaded_ui('uiGameshennbzdiss')!.btnTake).onClick!(null!);
  // Cuts the line once the hall has booked the claim, whether or not the client knows about it
  // yet.
  await client.until('the reward', () => run.recv);
  line.cut();
  await client.until('the rooms', () => hub.scenceManager.isInHall() && hub.uiManager.getUIVisible('uiShenshouRoom'));
  // Drops what the cut may have left behind. Emptying the array in place matters, because the
  // client keeps writing to the same one.
  problems.length = 0;
});

test('if the room closes while the treasure window is open, the player is asked before they leave the treasure behind', async () => {
  const player = hall.players.find(globalData.myUid)!;
  player.more.beastRooms = [];
  openBeastRoom(player, 2001);

  const [run] = player.more.beastRooms as [{ ju: number; score: number; end: number }];
  // With two hands still to play, only the closing of the room can end this run.
  Object.assign(run, { ju: 1, score: 5000 });
  await sitDown();
  await client.seen('uiGameshennbzdiss');
  // The end is in seconds and the clock in milliseconds: at 50000 ms this gives 49, one second
  // ago.
  run.end = clock.now() / 1000 - 1;

  const { btnLeave, btnTake } = hub.uiManager.get_loaded_ui('uiGameshennbzdiss')!;
  UIEventListener.Get(btnLeave).onClick!(null!);
  await client.seen('UiHallTip');
  // Declining keeps the player at the table, so the treasure can still be taken.
  UIEventListener.Get(hub.uiManager.get_loaded_ui('UiHallTip')!.btnno).onClick!(null!);

  const { gold_bean: coins } = player.user;
  await client.time.pass(1000);
  UIEventListener.Get(btnTake).onClick!(null!);
  // The plain claim pays the treasure once, unlike the double claim.
  await client.until('the reward', () => player.user.gold_bean === coins + 5000);
  await client.until('the rooms', () => hub.scenceManager.isInHall() && hub.uiManager.getUIVisible('uiShenshouRoom'));
  expect(problems).toEqual([]);
});

test('leaving after the last hand closes the room on the server even if no hand has brought winnings', async () => {
  const player = hall.players.find(globalData.myUid)!;
  openBeastRoom(player, 2001);

  const run = (player.more.beastRooms as { ju: number; recv: number; end: number }[]).at(-1)!;
  run.ju = 3;
  await sitDown();
  await client.seen('uiGameshennbzdiss');
  UIEventListener.Get(hub.uiManager.get_loaded_ui('uiGameshennbzdiss')!.btnLeave).onClick!(null!);
  await client.until('the hall', () => hub.scenceManager.isInHall());
  const isOver = run.end * 1000 <= clock.now();
  // The run counts as received although there was nothing to receive.
  expect([run.recv, isOver, problems]).toEqual([1, true, []]);
});

test('a hand that ends in a draw is announced before the treasure window covers the table', async () => {
  const player = hall.players.find(globalData.myUid)!;
  openBeastRoom(player, 2001);
  await sitDown();
  const isDealt = () => tableDataOrNull(mjDataBase)?.board?.seats.some((seat) => seat.hand.length);
  await client.until('the hand', () => client.desk && isDealt(), 90);

  // The messages below end the hand only for the client, so it must not go on in the hall.
  client.desk!.stop();

  const table = tableClient(mjClientBase);
  // Plays the steps directly, in the order in which a hand ends: first the end itself, then the
  // settlement of the run.
  table.steps[common.Opt_END]!.play!(table, { overtype: 1 });

  // The amounts are left out, and the defaults filled in below make the window report 0 and
  // "本局没有收获" (no winnings this hand).
  const message: object = { room_id: 2001, ju: 1, ju_limit: 3 };
  table.steps[Hall.beastHandSettled.id]!.play!(table, withDefaults(Hall.beastHandSettled.id, message));

  const chest = () => hub.uiManager.get_loaded_ui('uiGameshennbzdiss');
  await client.time.pass(2000);
  // The settlement has been handled by now, but its step holds the window back until the end of
  // the hand has been shown.
  expect(!!chest()?.node.active).toBe(false);
  await client.until('the chest', () => chest()?.node.active, 5);
  expect([chest()!.sum.text, chest()!.gain.text]).toEqual(['0', '本局没有收获']);
});
