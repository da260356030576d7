/*
 * Calls the raise handlers directly on a bare client with a real `mjDataBase`, and checks the
 * windows they hide and the badges that follow from the stored raises. `hub` and the session are
 * shared, so what one test sets stays in place for the next.
 */
import { expect, test, vi } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from './mjClientBase.ts';
import { mjDataBase } from './mjDataBase.ts';
import { askForRaise, handleBankerRaise, restoreRaises, showRaises } from './raises.ts';

test('the window that waits for the banker closes when all players are asked for their raise', () => {
  const hidden: string[] = [];
  const uiManager = { HideFrm: (name: string) => hidden.push(name), getUiFrm: () => {} };

  Object.assign(hub, { AudioHelper: {}, uiManager });
  setSession({ mySite: 2 });

  const data = Object.assign(new mjDataBase(), { currZhuangSite: 2 });
  // Seat 2 is both the player and the banker, so the handler returns before its `await`.
  void askForRaise({ data, sendRequest: () => {} } as unknown as mjClientBase, { la_num: 3, la_ji: [] });
  expect(hidden).toEqual(['uigamezhuangselect']);
});

test('players see how far the banker raises the stake while they choose their own raise; the other raises are revealed together', () => {
  hub.uiManager = { HideFrm: () => {}, get_loaded_ui: () => null } as never;
  setSession({ mySite: 0, pNumMax: 4 });

  const data = Object.assign(new mjDataBase(), { currZhuangSite: 2 });
  const client = { data } as unknown as mjClientBase;
  const marks = () => [0, 1, 2, 3].map((seat) => data.seatMarks(seat).badges?.[0]?.words);

  handleBankerRaise(client, { site: 2, zuozhuangflag: 1 });
  expect(marks()).toEqual([undefined, undefined, '坐庄', undefined]);
  // Needs no `await`, because the raises are stored synchronously. Seats 1 and 2 both have raise
  // 1, but the banker's badge differs.
  void showRaises(client, { playerNum: 4, piaoArr: [0, 1, 1, 2] });
  expect(marks()).toEqual(['不拉', '拉1', '坐庄', '拉2']);
});

test('players who reconnect while they choose their own raise see the banker’s at once, and not only after their choice', () => {
  const showMarks = vi.fn();
  hub.uiManager = { get_loaded_ui: () => ({ showMarks }) } as never;
  // The player's own raise is still -1, so no waiting window opens.
  restoreRaises({ data: new mjDataBase() } as unknown as mjClientBase, [-1, -1, 1, -1]);
  expect(showMarks).toHaveBeenCalled();
});
