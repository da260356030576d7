import type { EnrolList, MatchInstance, MatchRecord } from '../../core/wire/matchTypes.ts';

/** What the tournament windows read and write. */
export const matchState = {
  /** The tag whose tournaments the main window lists; 0 while it lists the tags. */
  CurTagId: 0,
  CurTagName: '',
  /** Null until it is known. */
  enrollMatchlist: null as EnrolList | null,
};

/** The tournament that the player is in. */
export const played = {
  record: null as MatchRecord | null,
  instance: null as MatchInstance | null,
  /** The tournament that the instance tells of. */
  instanceId: 0,
};

/** Templates that the server let the player into. */
export const invitations = {
  /** They wait for the hall. */
  queue: [] as number[],
  /** The one that the player is looking at; 0 for none. */
  open: 0,
};

/** The next account has tournaments of its own. */
export function forgetMatches(): void {
  Object.assign(matchState, { CurTagId: 0, CurTagName: '', enrollMatchlist: null });
  Object.assign(played, { record: null, instance: null, instanceId: 0 });
  Object.assign(invitations, { queue: [], open: 0 });
}
