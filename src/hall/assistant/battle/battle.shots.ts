/*
 * Prepares shots of the assistant window with the stake panel open or with an assistant who is
 * away. Each shot goes through `openMain`, changes the form directly and then waits for a second
 * on the engine's clock.
 */
import { userHelper } from '../../../core/records/UserHelper.ts';
import { type AssistantData, AssistantState } from '../../../core/wire/hall/assistants.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { clock } from '../../../engine/clock.ts';
import type { UiAssistantMain } from '../main/UiAssistantMain.ts';

/**
 * Waits on the engine's clock, so the pause keeps step with what that clock drives.
 */
export const pass = (ms: number) => new Promise<void>((done) => clock.after(ms, done));

export async function openMain(): Promise<UiAssistantMain> {
  // The lessons would cover everything.
  userHelper.assistant_guide_new = '{"0":1,"1":1,"2":1,"3":1}';
  await enterHall();
  const form = (await openForm('UiAssistantMain')) as UiAssistantMain;
  await pass(3000);
  return form;
}

/**
 * `expire_time` is in seconds while the clock counts milliseconds. It lies 204 seconds before the
 * moment this module was loaded, not before the shot. The cast allows the remaining fields to be
 * left out.
 */
const away = {
  assistant_id: 1,
  assistant_status1: AssistantState.PLAYING,
  room_id: 1011,
  gold_num_1: 20_000,
  gold_num_2: 26_400,
  bag_golds: 1500,
  expire_time: clock.now() / 1000 - 204,
} as AssistantData;

/**
 * Fields in `more` replace those of `away`: the matching shot changes only the status and keeps
 * the room and the coins.
 */
async function follow(more: Partial<AssistantData> = {}): Promise<void> {
  const form = await openMain();
  // The data goes straight to the panel here, so the button has to be hidden by hand as well.
  form.btn_gobattle.active = false;
  form.panel_battle.setData({ ...away, ...more });
  form.panel_battle.setVisible(true);
  await pass(1000);
}

export const shots = {
  assistantStake: async () => {
    (await openMain()).setOut(true);
    await pass(1000);
  },
  assistantAway: () => follow(),
  assistantMatching: () => follow({ assistant_status1: AssistantState.MATCHING }),
};
