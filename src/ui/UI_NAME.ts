import type { WindowName } from './forms/Forms.ts';

/**
 * Maps a window's name to the name of the form that opens for it. Both are the same, unless the open table replaces the
 * form with its own, so read the entry again for every call. Such forms do what the window does, so its type is valid
 * for them, too.
 */
export const UI_NAME = {} as { [Name in WindowName]: Name };
