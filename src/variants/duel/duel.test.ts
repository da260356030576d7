/*
 * Plays the two-player table with a whole client: a complete coin hand with its replay, the width
 * of the badges, and a friend room with reduced tiles. The tests share the client and build on
 * each other: the second borrows the player form that the first has left loaded, and the third
 * begins by closing the room that is still open. Replays are compared with what the live hand
 * showed, so the values to compare are checked or stored before the replay takes over the global
 * game data.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { advanceUntilDone, endRoom } from '../../../testing/friendsRoom.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableClientOrNull } from '../../core/state/openTable.ts';
import { sum } from '../../core/tools/sum.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { ruleWith } from '../../services/rooms/roomOptions.ts';
import { tileValues } from '../../table/board/notation.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { SeatPanel } from '../../table/screens/SeatPanel.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { duelData } from './duelData.ts';

const client = new WholeClient();
const { problems, line } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

/**
 * The restart button appears only when a replay has run to its end, so it serves as the signal.
 */
const replayEnd = () =>
  client.until('the end of the replay', () => hub.uiManager.get_loaded_ui('uibfPause')?.btn_restart.active, 600);

test('a player declares a ready hand, sees the opponent’s tiles, doubles twice and wins', async () => {
  // Not awaited, because the waits below follow the progress on screen.
  void hub.deskManager.checkAndEnterGameByRoomId(2301);

  const table = () => tableClientOrNull(mjClientBase);
  // These helpers read the current state on each call, since entering, reconnecting or replaying
  // can replace the objects behind them.
  const data = () => globalData.gameData as duelData;
  const panel = () => hub.uiManager.get_loaded_ui('UiGameOper');
  // A hidden panel keeps its old buttons, so it has to count as having none.
  const buttons = () => (panel()?.node.active ? panel()!.root.children.map(({ name }) => name) : []);
  const press = (name: string) => UIEventListener.Get(panel()!.root.child(name)!).onClick!(null!);
  const badges = () =>
    data()
      .seatMarks(globalData.mySite)
      .badges?.map(({ words }) => words);

  await client.seen('uigameguidepop');
  hub.uiManager.HideFrm('uigameguidepop');
  await client.until('the declaration', () => buttons().includes('bao'), 120);

  const own = () => data().board.seats[globalData.mySite]!;
  // The test relies on a known deal: three flowers, 中 as the treasure tile, and a 发 to discard
  // when declaring.
  expect(own().rows.flowers).toHaveLength(3);
  expect(data().currBaopaiArr).toEqual(tileValues('中'));
  press('bao');

  const [dragon] = tileValues('发');
  // The tile may be in the hand or be the one just drawn, so both are searched.
  const tile = [...own().hand, ...own().drawn].find(({ value }) => value === dragon)!;

  await (table()!.gameDesk as any).input.playTile(tile);
  expect(badges()).toEqual(['×1', '报听']);

  const other = () => data().board.seats[1 - globalData.mySite]!;
  // Each round passes up a win in exchange for a doubling: the multiplier goes from 1 to 2 and
  // then to 4.
  for (const times of [2, 4]) {
    await client.until('a win', () => buttons().includes('jiabei'), 60);
    // Drops the connection once, to check that the opponent's tiles stay visible after the reconnect.
    if (times === 2) {
      line.cut();
      // First waits for the buttons to disappear. Without this, the next wait would be satisfied
      // by the question from before the cut.
      await client.until('the question again', () => !buttons().length, 60);
      await client.until('the question again', () => buttons().includes('jiabei'), 60);
    }
    // Both parts matter: the client has to know the tile's value again and also show its face.
    expect(other().hand.every(({ value, facing }) => value > 0 && facing === 'up')).toBe(true);
    press('jiabei');
    await client.until('the double', () => badges()?.[0] === `×${times}`, 10);
  }

  // After two doublings the win may be offered or settled without a question, so the button is
  // pressed only if it is there.
  await client.until('the last win', () => buttons().includes('hu') || data().record, 60);
  if (buttons().includes('hu')) press('hu');
  await client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 60);
  expect(data().record).toMatchObject({ husite: globalData.mySite });
  // The settlement lists its numbers in a fixed order, so the end of the list can be checked
  // against the rest.
  const fans = data().record!.hunameArr.map(({ fan }) => fan);
  // The last three are the player's doublings, the opponent's, and the sum of all patterns.
  expect(fans.slice(-3)).toEqual([4, 1, sum(fans.slice(0, -3))]);

  // Searching for a new opponent closes the window with the details of the last hand.
  eventMananger.sendEvent(GmeventName.g_uigameresultshow);
  await client.seen('UiGameErrenmjResult');
  eventMananger.sendEvent(EventName.gold_re_start_match);
  expect(hub.uiManager.getUIVisible('UiGameErrenmjResult')).toBe(false);

  // The replay also shows the treasure tile and how often the player has doubled. Without these, viewers couldn't see
  // why the player passed up two wins and what the last one was worth.
  const records = hub.goldRecordService.getFightHistory({ target_user_id: globalData.myUid });
  // The request for the records is already under way; its result is awaited once the hall is open,
  // and the first record is the one to replay.
  hub.uiManager.get_loaded_ui('uiGamediss')!.back_hall();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  hub.deskManager.toGlodGameReplay((await records)!.game_record_list[0]!);
  await replayEnd();
  expect(badges()).toEqual(['×4', '报听']);
  expect(data().currBaopaiArr).toEqual(tileValues('中'));
  expect(problems).toEqual([]);
});

test('all badges of the other player fit on the narrowest screen', async () => {
  const seat = new SeatPanel(hub.uiManager.get_loaded_ui('UiGameUser')!.node, 2);
  seat.node.active = true;
  // Shows four badges at once, the longest row this test allows for.
  seat.showMarks({ badges: ['×4', '报听', '第12名', '主场'].map((words) => ({ words })) }, 1 - globalData.mySite);
  // The positions are only meaningful once the layout has run.
  await client.time.pass(500);

  // The right edge is the centre plus half the width: a badge 60 wide at x = 600 ends at 630,
  // within the limit of 640.
  const rightEdges = seat.node
    .child('badges@')!
    .children.map((badge) => badge.worldPosition.x + transformOf(badge).width / 2);

  // Removed before the checks, so that a failure doesn't leave the extra panel on screen for the
  // next test.
  seat.node.destroy();
  expect(rightEdges).toHaveLength(4);
  expect(Math.max(...rightEdges)).toBeLessThan(1280 / 2);
});

test('two friends can play without flowers or treasure tiles', async () => {
  // Leaves the table that is still open from the replay.
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await client.until('the hall', () => hub.scenceManager.isInHall());
  await client.time.pass(3000);
  hub.uiManager.getUiFrm('UiBfCreate', (form) => form.show());
  await client.seen('UiBfCreate');

  const form = hub.uiManager.get_loaded_ui('UiBfCreate') as any;
  form.showGameContent(4040);
  // Puts both options straight into the data of the form, and the call below then makes the form
  // take them over.
  Object.assign(form.lastRuleChosee.createData, { rule: ruleWith(4040, { noFlowers: 1, noTreasure: 1 }) });
  form.lastRuleChosee.initDefultShow();
  void form.onBtnCreateRoom();
  // A seat number below 0 means that the player hasn't sat down yet.
  await client.until('a seat', () => hub.uiManager.getUIVisible('uiGameIndesk') && globalData.mySite >= 0);

  const room = { bf_id: globalData.bfID };
  void request(Hall.reportFriendRoomShared, room);
  await client.time.pass(1000);
  void hub.stateRoomService.operateReadyState({ ...room, opt: 1 });

  const data = () => globalData.gameData as duelData;
  // Waits until dealing is over, because the wall still shrinks during it and the count below
  // would be too high.
  await client.until('the first turn', () => data()?.board.wall > 0 && !data().fapai_ing, 60);
  // Of 64 tiles 27 are dealt: 13 to each player and one more to the banker.
  expect(data().board.wall).toBe(64 - 27);
  await client.until(
    'the end',
    () => {
      // Checked on each poll, so automatic play is switched on again if it has ended in the
      // meantime.
      if (!data().trusteeshipState) tableClient(mjClientBase).cmd_506(1);
      return globalData.deskStateType === DeskState.over;
    },
    900,
  );

  // Both options must hold for the whole hand: no treasure tile was named, and neither player set
  // aside a flower.
  expect(data().currBaopaiArr).toEqual([]);
  expect(data().board.seats.map(({ rows }) => rows.flowers ?? [])).toEqual([[], []]);

  // The replay shows the same number of tiles left in the wall.
  const tilesLeft = data().board.wall;
  // If nobody has won, the hall only records the hand once the players have seen that.
  await client.time.pass(5000);
  await endRoom(client, room);
  // The reply needs the test's time to move on, so a plain await isn't enough here.
  const { room_record_list: rooms } = (await advanceUntilDone(client, hub.fightInfoService.getStateRoomFightInfo()))!;
  const { end_time, desk_id, game_id, bf_pwd } = rooms[0]!;
  hub.stateRoomManger.enter_replay_by_bfInfo({ end_time, desk_id, game_id, bf_pwd, index: 1, playerNum: 2 });
  await replayEnd();
  // By now the data belongs to the replay, which is why the live number was stored earlier.
  expect(data().board.wall).toBe(tilesLeft);
  expect(problems).toEqual([]);
});
