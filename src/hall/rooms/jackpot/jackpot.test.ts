/*
 * Tests the three jackpot windows against a replaced server and a virtual clock. Each test opens a
 * form through `hub.uiManager`, lets 200 ms pass so that pending answers arrive, and then compares
 * the visible texts. The replaced services record rooms and addresses in `requested`, and tests
 * can change `winners` to alter the next answer.
 */
import { beforeEach, expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import { setSession } from '../../../demo/setSession.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import type { Winner } from '../../../services/rooms/prizePools.ts';
import type { RoomRow } from '../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../../../ui/common/forms.ts';
import './forms.ts';

let time: VirtualClock;
let requested: string[];
/**
 * Null makes the request for winners answer null, like a failed one.
 */
let winners: Winner[] | null;

beforeEach(() => {
  time = setClock(new VirtualClock());
  Object.assign(hub, createUiServices());
  requested = [];
  winners = [{ time: 1_790_000_000, uid: 7, gold: 50000, reward_type: 3 }];
  setSession({ goldSiteID: 1001 });
  hub.userManager = { getUserBaseInfo: async () => ({ name: '月牙儿', vip_level: 0 }) } as never;
  // The expected texts 甲 and 乙 appear separately, so the separator between them must not be
  // displayed as part of the rules.
  hub.remoteAssetsHelper.load_res = async (address) => {
    requested.push(address);
    return '甲|O_o|乙';
  };

  hub.deskManager = {
    checkBlessingBigRewardRank: async (_: number, room: number) => {
      requested.push(`${room}`);
      return winners && { log_list: winners };
    },
    checkBlessingBigRule: async () => 'ab_text://act_92',
  } as never;
  const stop = app.run();

  // Vitest calls the returned function after each test, so no running app or canvas content leaks
  // into the next one.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

/**
 * Texts of hidden pages and tabs don't count, nor do labels that are still partly transparent.
 */
const visibleTexts = (form: UiFrmBase) =>
  form.node
    .componentsBelow(Label)
    .filter((label) => label.text && label.node.activeInTree && label.node.opacity === 255)
    .map((label) => label.text);

test('shows a room’s jackpots without the smallest prize, and opens the list of winners', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('uijackpot'))!;
  form.show();

  const pool = { room_id: 1002, reward_pool_gold: [1, 20000, 50000, 200000], complete_gold: 0, need_gold: 1 };
  form.setRootInfo(form.node.worldPosition, pool);
  expect([form.jackpot1, form.jackpot2, form.jackpot3].map(({ text }) => text)).toEqual(['20000', '50000', '200000']);
  form.btnNotes.component(UIEventListener)!.click();
  await time.pass(200);
  // The room comes from the pool, 1002, and not from the session, which is in room 1001.
  expect(requested).toEqual(['1002']);
  expect(visibleTexts(hub.uiManager.get_loaded_ui('uijackpotnotes')!)).toEqual(
    expect.arrayContaining(['鸿福大奖', '月牙儿', '50000']),
  );
});

test('a prize is shown in the currency of the winner’s room', async () => {
  D.roomRule = { 1101: { ruletype: 1 } as RoomRow };
  D.Client_Config = { 11: { globalInt32: 3 } } as never;

  const notes = (await hub.uiManager.getUiFrmPromise('uijackpotnotes'))!;
  notes.show();

  // The pattern matches a bare number with an optional 万, so the date, which contains a slash,
  // can't be mistaken for the prize.
  const shownPrize = async (room: number) => {
    notes.updateData(winners!, room);
    await time.pass(200);
    return visibleTexts(notes).find((words) => /^[\d.]+万?$/.test(words));
  };
  // Room 1002 has no entry in `roomRule` and shows the plain 50000. For room 1101, the configured
  // 3 turns it into 150000, written as 15万.
  expect([await shownPrize(1002), await shownPrize(1101)]).toEqual(['50000', '15万']);
});

test('the window about jackpots shows the winners of the current room', async () => {
  const form = (await hub.uiManager.getUiFrmPromise('uijackpotrule'))!;
  const openMenu = async (...args: [boolean?, number?]) => {
    form.show(...args);
    await time.pass(200);
    return visibleTexts(form);
  };

  expect(await openMenu(false, 1)).toEqual(expect.arrayContaining(['甲', '乙']));
  expect(await openMenu(false, 0)).not.toContain('中奖记录');
  await openMenu(true, 1);
  expect(await openMenu(true, 2)).toContain('月牙儿');
  setSession({ goldSiteID: 1003 });
  winners = null;
  // If the request fails, the winners of the previous room must not appear in this one.
  expect(await openMenu(true, 2)).not.toContain('月牙儿');
  // Each opening asks for the winners of the room that the session has at that moment.
  expect(requested.slice(-2)).toEqual(['1001', '1003']);
});
