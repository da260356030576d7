/*
 * Prepares shots of the assistant window. Most of them hand `open` a function that changes the
 * form once it has been open for a while. The shot at the table instead sends an assistant out
 * through the service and then watches her.
 */
import { userHelper } from '../../../core/records/UserHelper.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { clock } from '../../../engine/clock.ts';
import { watch } from '../battle/watch.ts';
import { assistantService } from '../service/assistantService.ts';
import { playOnce } from './parts.ts';
import type { UiAssistantMain } from './UiAssistantMain.ts';

/** The lessons would cover everything. */
async function open(then: (form: any) => void = () => {}): Promise<void> {
  // Set before entering the hall, so the lessons already count as done when the window opens.
  userHelper.assistant_guide_new = '{"0":1,"1":1,"2":1,"3":1}';
  await enterHall();
  const form = (await openForm('UiAssistantMain')) as UiAssistantMain;
  // Gives the window 2.5 seconds on the engine's clock before `then` changes it.
  await new Promise<void>((done) => clock.after(2500, done));
  then(form);
}

/**
 * Returns a shot instead of running one, so nothing opens while the table of shots is being built.
 */
const other = (kind: number) => () => open((form) => form.choose(kind));

/** The table at which she plays. */
async function watched(): Promise<void> {
  await open();
  const wish = { a_type: 0, assistant_id: 1 };
  const pass = (seconds: number) => new Promise<void>((done) => clock.after(1000 * seconds, done));
  // Has to come before the request for her data below, so that the record passed to `watch` is one
  // from after the start.
  await assistantService.setBattleStart({ assistant_id: 1, score: 5000, room_ids: [1011] });
  await pass(9);
  // Her data is requested only after the 9 seconds, so `watch` gets her state at that time. A
  // missing reply makes the shot fail here.
  await watch((await assistantService.getAssistantInfo(wish))!.assistant_arr[0]!);
  await pass(25);
}

export const shots = {
  UiAssistantMain: () => open(),
  assistantPanda: other(2),
  assistantFox: other(3),
  assistantRabbit: other(4),
  // The second tab is selected by setting its toggle, without a tap.
  assistantStory: () => open((form) => Object.assign(form.toggleContainer.toggles[1], { isChecked: true })),
  assistantWatched: watched,
  newStar: () => open((form) => playOnce(form.upstar)),
  assistantThanks: () => open((form) => form.assistantComp.thank(2)),
};
