/*
 * Drives a whole client through a room for three players: it plays two hands with a lost
 * connection in each, reaches the result, goes back to the hall and watches a replay. Each step
 * waits for a visible state of the client before the next one begins, so their order matters. The
 * table at the end of the replay is compared with the one at the result, and no problems may have
 * been collected on the way.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { MahjongDesk } from '../../../localhall/mahjong/MahjongDesk.ts';
import { advanceUntilDone } from '../../../testing/friendsRoom.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../core/state/openTable.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { ruleLines } from '../../services/friends/ruleTexts.ts';
import { ruleWith } from '../../services/rooms/roomOptions.ts';
import { handOf } from '../../table/board/Board.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { kkfData } from './kkfData.ts';

const client = new WholeClient();
const { line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

test('three friends can play in random seats with fewer tiles, reconnect in each hand, and watch a replay', async () => {
  const isVisible = (name: WindowName) => hub.uiManager.getUIVisible(name);
  // A function, so that each use reads the data of the table that is open at that moment.
  const data = () => tableData(kkfData);
  const serverHand = () => (client.desk?.game as MahjongDesk | undefined)?.hand;

  const doublings = { doublesSameWild: 1, doublesMiddle: 1, doublesEqualDice: 1 };
  const options = { ...doublings, paysExtra: 1, lastRound: 1, noWinds: 1, randomSeats: 1 };
  hub.deskManager.lastCreateRule = { game_id: 4118, user_num: 3, ju_shu: 2, rule: ruleWith(4118, options) };
  hub.uiManager.getUiFrm('UiBfCreate', (form) => form.show());
  await client.seen('UiBfCreate');

  const form = hub.uiManager.get_loaded_ui('UiBfCreate')!;
  form.showGameContent(4118);
  await advanceUntilDone(client, form.onBtnCreateRoom());
  await client.until('a seat', () => isVisible('uiGameIndesk') && globalData.mySite >= 0);

  const room = { bf_id: globalData.bfID };
  // The string has two characters, so the report is sent twice.
  for (const _ of '12') await advanceUntilDone(client, request(Hall.reportFriendRoomShared, room));
  await advanceUntilDone(client, hub.stateRoomService.operateReadyState({ ...room, opt: 1 }));

  for (const hand of [1, 2]) {
    await client.until(
      `hand ${hand}`,
      () => data().currJu === hand && data().board.wall > 0 && data().skinMarks.size,
      90,
    );
    line.cut();
    // The skin tiles (bonus tiles) are known again once the table has been restored.
    data().skinMarks.clear();
    // The marks have just been cleared, so a filled map shows that they were set again. The
    // server's hand must also have an open choice before the tiles are checked.
    await client.until('the table again', () => data().skinMarks.size > 0 && serverHand()!.openChoices.size, 60);
    const { board, mySite } = { board: data().board, mySite: globalData.mySite };
    expect(board.seats).toHaveLength(3);
    const ownTiles = handOf(board.seats[mySite]!);
    expect(ownTiles.length).toBeGreaterThan(9);
    // With `noWinds`, no tile may have a value below 5. The red dragon has the value 5 and stays
    // in the game.
    expect(ownTiles.filter(({ value }) => value < 5)).toEqual([]);
    tableClient(mjClientBase).cmd_506(1);
    await client.until('its end', () => globalData.deskStateType === DeskState.over || isVisible('uibfresult'), 900);
  }

  await client.until('the result', () => isVisible('uibfresult'));
  const panel = () => hub.uiManager.get_loaded_ui('uigameLaizi_kkf')!;
  // Reduced to plain values, so that the state can be kept while the windows and data behind it
  // change.
  const tableState = () => [
    data().board.seats.map((_, seat) => data().seatMarks(seat).badges),
    panel().rest.children.map(({ name }) => name),
    data().board.wall,
  ];

  // Both expected values must be taken before the room is closed, because they describe the
  // finished game.
  const expected = tableState();
  const chosenRules = ruleLines(data().bfdata!.rule, globalData.gameID, '\n');
  const [record] = (await advanceUntilDone(client, hub.fightInfoService.getStateRoomFightInfo()))!.room_record_list;

  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await client.until('the hall', () => hub.scenceManager.isInHall());

  const { end_time, desk_id, game_id, bf_pwd } = record!;
  hub.stateRoomManger.enter_replay_by_bfInfo({ end_time, desk_id, game_id, bf_pwd, index: 2, playerNum: 3 });
  await client.until('the end of it', () => hub.uiManager.get_loaded_ui('uibfPause')?.btn_restart.active, 600);
  expect(tableState()).toEqual(expected);

  // `join()` would put commas between several labels, whereas the chosen rules are separated by
  // line breaks.
  const rules = hub.uiManager.get_loaded_ui('uibfRoomInfo')!.rules.children.map((node) => node.component(Label)!.text);
  expect([isVisible('uibfRoomInfo'), rules.join()]).toEqual([true, chosenRules]);
  expect(problems).toEqual([]);
});
