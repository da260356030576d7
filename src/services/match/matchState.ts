import type { EnrolList, MatchInstance, MatchRecord } from '../../core/wire/matchTypes.ts';

/** State shared by the tournament windows. */
export const matchState = {
  /** The tag whose tournaments the main tournament window lists. 0 means that the window lists the tags themselves. */
  CurTagId: 0,
  CurTagName: '',
  /** The tournaments in which the player is enrolled; null until they have been fetched. */
  enrollMatchlist: null as EnrolList | null,
};

/** The tournament that the player is in, or was in last. */
export const currentMatch = {
  id: 0,
  record: null as MatchRecord | null,
  instance: null as MatchInstance | null,
  /** The ID of the tournament that `instance` belongs to. */
  instanceId: 0,
};

/** Tournaments that the server has invited the player to enter, as template IDs. */
export const invitations = {
  /** Template IDs of invitations that wait until the player is in the hall. */
  queue: [] as number[],
  /** Template ID of the last invitation that was shown to the player; 0 if there is none or it has been used. */
  open: 0,
};

/** Clears the data above. Called when another account signs in. */
export function forgetMatches(): void {
  Object.assign(matchState, { CurTagId: 0, CurTagName: '', enrollMatchlist: null });
  Object.assign(currentMatch, { id: 0, record: null, instance: null, instanceId: 0 });
  Object.assign(invitations, { queue: [], open: 0 });
}
