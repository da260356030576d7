/*
 * Touches a tile in the player's hand before and after a discard and checks whether the list of
 * winning tiles appears. The touches are sent through the engine's own emitter at the tile's
 * projected position, so they take the path of a real finger. The two touches before the discard
 * show that the list does appear for this tile, which gives the last check its meaning.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../testing/wholeClient.ts';
import { settingHelper } from '../core/records/SettingHelper.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient, tableData } from '../core/state/openTable.ts';
import type { TouchEvent } from '../engine/touch/listenTouch.ts';
import { Touch } from '../engine/touch/Touch.ts';
import { touches } from '../engine/touch/touches.ts';
import { hub } from '../hub.ts';
import { mjDataBase } from '../table/client/mjDataBase.ts';
import { Opt_Enum_MJ } from '../table/protocol/codes.ts';
import { BattleClient } from './table/BattleClient.ts';

const client = new WholeClient();

beforeAll(() => client.start());
afterAll(() => client.stop());

test('touching a tile just after discarding doesn’t show the list of tiles that would complete the hand', async () => {
  hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[0]!);
  await client.seen('uiActHZStart');
  tableClient(BattleClient).battleFlow.start(false);

  const data = () => tableData(mjDataBase);
  const own = () => data().board.seats[globalData.mySite]!;
  await client.until('a discard that leaves the hand ready', () => data().tingArr.size, 90);

  // The test discards the drawn tile, so it touches one that stays in the hand.
  const tile = own().hand[0]!;
  // Borrows the entry of another discard, so that the touched tile has a list to show even if
  // discarding it wouldn't leave the hand ready.
  data().tingArr.set(tile.value, [...data().tingArr.values()][0]!);

  const { tiles, handCamera } = globalData.gameClient!.gameDesk as any;
  // The result depends on `end`: after 'end' it tells whether the tile is raised, otherwise
  // whether the list was visible while the finger was down.
  const touchSpare = (end: TouchEvent = 'end') => {
    const touch = new Touch(1, handCamera.toInterface(tiles.poseOf(tile)));
    touches.free.emit('start', touch);
    const wasListVisible = isListVisible();
    touches.free.emit(end, touch);
    return end === 'end' ? data().hand.raised === tile : wasListVisible;
  };
  const isListVisible = () => hub.uiManager.get_loaded_ui('uiGameting')!.tingroot.active;

  // If a single touch discards, players see the list of winning tiles only while their finger is on the tile.
  settingHelper.chupai_click = false;
  // The array is evaluated from left to right, so the second value is read after the touch is
  // over.
  expect([touchSpare('cancel'), isListVisible()]).toEqual([true, false]);
  settingHelper.chupai_click = true;
  expect([touchSpare(), isListVisible()]).toEqual([true, true]);
  tableClient(BattleClient).sendAnswer(Opt_Enum_MJ.OPT_CHU_PAI, { paiArr: [own().drawn[0]!.value] });
  await client.until('the discard', () => own().discards.length);
  // The tile must still be raised, which proves that the touch arrived and only the list stayed
  // away.
  expect([touchSpare(), isListVisible()]).toEqual([true, false]);
});
