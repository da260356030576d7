/*
 * Puts the assistants' main window into states worth picturing: the stake panel open, or the
 * battle panel showing an assistant who plays or still waits for a table. Each state ends with a
 * second's pause for the window to come to rest.
 */
import { sleep } from '../../../../core/timers/sleep.ts';
import { type AssistantData, AssistantState } from '../../../../core/wire/hall/assistants.ts';
import { clock } from '../../../../engine/clock.ts';
import { openMain } from '../main/main.shots.ts';

/**
 * `expire_time` counts seconds while the clock counts milliseconds, hence the division. It lies
 * 204 seconds back, which is 3 minutes and 24 seconds.
 */
const dispatchedAssistant = {
  assistant_id: 1,
  assistant_status1: AssistantState.PLAYING,
  room_id: 1011,
  gold_num_1: 20_000,
  gold_num_2: 26_400,
  bag_golds: 1500,
  expire_time: clock.now() / 1000 - 204,
} as AssistantData;

async function showDispatch(changes: Partial<AssistantData> = {}): Promise<void> {
  const form = await openMain();
  form.btn_gobattle.active = false;
  form.panel_battle.setData({ ...dispatchedAssistant, ...changes });
  form.panel_battle.setVisible(true);
  await sleep(1000);
}

export const shots = {
  assistantStake: async () => {
    (await openMain()).setStakePanelOpen(true);
    await sleep(1000);
  },
  assistantAway: () => showDispatch(),
  assistantMatching: () => showDispatch({ assistant_status1: AssistantState.MATCHING }),
};
