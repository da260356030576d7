import type { AssistantData } from '../../../../core/wire/hall/assistants.ts';

export const isOwned = ({ is_lock }: Pick<AssistantData, 'is_lock'>): boolean => is_lock === 1;

/** Whether the assistant follows the player, which only one of them does. */
export const isFollower = ({ assistant_status2 }: Pick<AssistantData, 'assistant_status2'>): boolean =>
  assistant_status2 === 1;
