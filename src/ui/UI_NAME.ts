import type { WindowName } from './forms/Forms.ts';

/**
 * Maps the name of a window to the name of the form that opens for it. Usually both are the same, but the open table
 * may replace a form with its own, so read the entry again for every call. The replacement can be used like the common
 * form, so it has the same type here.
 */
export const UI_NAME = {} as { [Name in WindowName]: Name };
