/*
 * Brings the assistant's tutorial to chosen steps: each exported entry is an async function that
 * opens the main window, starts a lesson over it and taps forward.
 */
import { sleep } from '../../../../core/timers/sleep.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { openMain } from '../main/main.shots.ts';
import { GuideStage } from '../rules/dueStage.ts';
import { startLesson } from './startLesson.ts';

/** Opens a tutorial and taps this many times, so that a later step of it is shown. */
const lesson = (stage: number, taps: number) => async () => {
  await openMain();
  startLesson(stage);
  // `startLesson` returns nothing to await, so a fixed wait lets the guide load before the loop
  // reads it with `!`.
  await sleep(1500);

  for (let i = 0; i < taps; i++) {
    UIEventListener.forQuickTaps(hub.uiManager.get_loaded_ui('UiAssistantGuide')!.click).click();
    await sleep(1200);
  }
};

/**
 * The second number is the index of the step in `LESSONS`: three taps in WELCOME lead from step 0
 * to step 3, the one about stars.
 */
export const shots = {
  assistantWelcome: lesson(GuideStage.WELCOME, 0),
  assistantSkill: lesson(GuideStage.WELCOME, 1),
  assistantStars: lesson(GuideStage.WELCOME, 3),
  assistantChoice: lesson(GuideStage.CHOICE, 0),
  assistantFollowing: lesson(GuideStage.CHOICE, 1),
  assistantStart: lesson(GuideStage.DISPATCH, 0),
  assistantWatch: lesson(GuideStage.DISPATCH, 2),
  assistantReport: lesson(GuideStage.DISPATCH, 4),
};
