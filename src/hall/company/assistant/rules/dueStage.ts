import type { AssistantData } from '../../../../core/wire/hall/assistants.ts';

/** The tutorials: the main window, having a second assistant, sending one out, and her energy. */
export const GuideStage = { WELCOME: 0, CHOICE: 1, DISPATCH: 2, ENERGY: 3 } as const;

const FIRST_KIND = 1;
const LOW_ENERGY = 50;

/** The tutorials that the player has seen, by stage; 1 for seen. */
export type GuideProgress = Record<string, number | undefined>;

/** Returns the tutorial that is due, or -1 for none. */
export function dueStage(
  { assistant_arr, guidance }: { assistant_arr: AssistantData[]; guidance: number },
  progress: GuideProgress,
): number {
  const owned = assistant_arr.filter(({ is_lock }) => is_lock === 1);
  const due = {
    [GuideStage.WELCOME]: true,
    [GuideStage.CHOICE]: owned.some(({ assistant_id }) => assistant_id !== FIRST_KIND),
    [GuideStage.DISPATCH]: guidance === 0,
    [GuideStage.ENERGY]: owned.some(({ hp }) => hp < LOW_ENERGY),
  };
  const stage = Object.entries(due).find(([stage, isDue]) => isDue && progress[stage] !== 1);
  return stage ? Number(stage[0]) : -1;
}
