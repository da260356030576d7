/*
 * Plays a room to its settlement, notes the multipliers and anger shown at the table, then replays
 * the recorded hand and expects the same values. Both readings go through the same functions,
 * which look at whichever table is open.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClientOrNull, tableData } from '../../core/state/openTable.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { toGlodGameReplay } from '../../services/rooms/coinReplay.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { zodiacData } from './zodiacData.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

test.each([
  ['treasures', 1051],
  ['treasures and stars', 1071],
])('the replay shows by how much %s multiply the wins of each player, and their anger', async (_, room_id) => {
  void hub.deskManager.checkAndEnterGameByRoomId(room_id);
  // Each poll also moves the game on: it hides the guide, which may appear at any time, and hands
  // an open offer to auto-play.
  const isOver = () => {
    hub.uiManager.HideFrm('uigameguidepop');
    tableClientOrNull(mjClientBase)?.offer?.startAutoPlay();
    return hub.uiManager.getUIVisible('uiGamediss');
  };
  await client.until('the settlement', isOver, 1500);

  const multipliers = () => {
    const { board, treasures, starWorth } = tableData(zodiacData);
    // A seat without a value, or with 0, counts as 1, so both readings express "no multiplier"
    // alike.
    return board.seats.map((_seat, site) => [treasures[site] || 1, starWorth[site] || 1]);
  };
  const anger = () => tableData(zodiacData).anger;
  // Read before leaving, because the replay opens a table of its own.
  const [expected, expectedAnger, desk_id] = [multipliers(), anger(), globalData.deskID];
  // Without a multiplier above 1, the comparison could succeed even if the replay restored
  // nothing.
  expect(expected.flat().some((multiplier) => multiplier > 1)).toBe(true);

  await client.leaveTable();
  // `end_time` is in whole seconds, while the clock counts milliseconds.
  toGlodGameReplay({ room_id, desk_id, end_time: Math.floor(clock.now() / 1000) });
  await client.until('the end of the replay', () => hub.uiManager.get_loaded_ui('uibfPause')?.btn_restart.active, 1500);
  expect([multipliers(), anger()]).toEqual([expected, expectedAnger]);
  expect(client.problems).toEqual([]);
  await client.leaveTable();
});
