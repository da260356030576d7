/*
 * Prepares the main assistant window in various states for shots. Entries of shots are functions,
 * so nothing opens until one is called; each first goes through openMain, then changes the form or
 * starts a battle.
 */
import { AssistantUIType } from '../../../../core/constants/AssistantUIType.ts';
import { userHelper } from '../../../../core/records/UserHelper.ts';
import { sleep } from '../../../../core/timers/sleep.ts';
import { enterHall } from '../../../../demo/enterHall.ts';
import { openForm } from '../../../../demo/shots.ts';
import { watchAssistant } from '../battle/watchAssistant.ts';
import { assistantService } from '../service/assistantService.ts';
import { playOnce } from './parts.ts';
import type { UiAssistantMain } from './UiAssistantMain.ts';

export async function openMain(): Promise<UiAssistantMain> {
  // The tutorials would cover everything, so mark them as seen.
  userHelper.assistant_guide_new = '{"0":1,"1":1,"2":1,"3":1}';
  await enterHall();
  const form = (await openForm('UiAssistantMain'))!;
  // Gives the window time to fill before a caller changes it.
  await sleep(3000);
  return form;
}

const withMain = (change: (form: UiAssistantMain) => unknown) => async () => {
  // The change is not awaited, so a shot such as newStar finishes while its animation is still
  // running.
  change(await openMain());
};
const showAssistant = (kind: number) => withMain((form) => form.choose(kind));

/** Shows the table where an assistant is playing. */
async function showWatchedTable(): Promise<void> {
  await openMain();
  await assistantService.setBattleStart({ assistant_id: 1, score: 5000, room_ids: [1011] });
  await sleep(9000);
  // Fetches the record again after the wait, so that it reflects the battle started above.
  await watchAssistant((await assistantService.getAssistantInfo({ a_type: 0, assistant_id: 1 }))!.assistant_arr[0]!);
  await sleep(25_000);
}

export const shots = {
  UiAssistantMain: openMain,
  assistantPanda: showAssistant(2),
  assistantFox: showAssistant(3),
  assistantRabbit: showAssistant(4),
  assistantStory: withMain((form) => form.toggleContainer.toggles[1]!.assign({ isChecked: true })),
  assistantWatched: showWatchedTable,
  newStar: withMain((form) => playOnce(form.upstar)),
  assistantThanks: withMain((form) => form.assistantComp.reactToGift(AssistantUIType.Assistent)),
};
