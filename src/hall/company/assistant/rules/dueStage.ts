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
  const owned = assistant_arr.filter(isOwned);
  const hasUnclaimedReward = guidance === 0;
  const conditions = {
    [GuideStage.WELCOME]: true,
    [GuideStage.CHOICE]: owned.some(({ assistant_id }) => assistant_id !== FIRST_KIND),
    [GuideStage.DISPATCH]: hasUnclaimedReward,
    [GuideStage.ENERGY]: owned.some(({ hp }) => hp < LOW_ENERGY),
  };
  const stages = Object.values(GuideStage);

  return stages.find((stage) => conditions[stage] && progress[stage] !== SEEN) ?? NONE;
}
