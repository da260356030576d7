/** Which figure of the assistant an event is for: the one in the hall, or the one in the assistant's own window. */
export const AssistantUIType = { Hall: 1, Assistent: 2 } as const;
export type AssistantUIType = (typeof AssistantUIType)[keyof typeof AssistantUIType];
