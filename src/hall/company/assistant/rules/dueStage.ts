import type { AssistantData } from '../../../../core/wire/hall/assistants.ts';
import { isOwned } from './ownership.ts';

/** The tutorials: the main window, having a second assistant, sending one out, and her energy. */
export const GuideStage = { WELCOME: 0, CHOICE: 1, DISPATCH: 2, ENERGY: 3 } as const;

const FIRST_KIND = 1;
const LOW_ENERGY = 50;
const SEEN = 1;
const NONE = -1;

/** The tutorials that the player has seen, by stage: `SEEN`, or nothing. */
export type GuideProgress = Record<string, number | undefined>;

/** Returns the tutorial about assistants that should start now, or -1 for none. */
export function dueStage(
  { assistant_arr, guidance }: { assistant_arr: AssistantData[]; guidance: number },
  progress: GuideProgress,
): number {
  const isNew = (stage: number) => progress[stage] !== SEEN;
  const owned = assistant_arr.filter(isOwned);

  if (isNew(GuideStage.WELCOME)) return GuideStage.WELCOME;

  const hasSecondAssistant = owned.some(({ assistant_id }) => assistant_id !== FIRST_KIND);
  if (isNew(GuideStage.CHOICE) && hasSecondAssistant) return GuideStage.CHOICE;

  // The player gets coins for this tutorial, but only once, even if they use another device.
  const hasUnclaimedReward = guidance === 0;
  if (isNew(GuideStage.DISPATCH) && hasUnclaimedReward) return GuideStage.DISPATCH;

  const isEnergyLow = owned.some(({ hp: energy }) => energy < LOW_ENERGY);
  if (isNew(GuideStage.ENERGY) && isEnergyLow) return GuideStage.ENERGY;

  return NONE;
}
