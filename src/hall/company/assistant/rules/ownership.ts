import type { AssistantData } from '../../../../core/wire/hall/assistants.ts';

export const isOwned = ({ is_lock }: Pick<AssistantData, 'is_lock'>): boolean => is_lock === 1;

/**
 * Whether the assistant follows the player: she appears in the hall, and plays for the player during auto-play. Only
 * one assistant does so at a time.
 */
export const isFollower = ({ assistant_status2 }: Pick<AssistantData, 'assistant_status2'>): boolean =>
  assistant_status2 === 1;
