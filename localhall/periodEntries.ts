import type { HallServer } from './HallServer.ts';

/**
 * Returns what each player has stored for a feature in one of its periods, such as a week or a season. Players who have
 * already begun the next period have it in `previous`. Those who have never used the feature are left out.
 */
export function entriesOfPeriod<Entry>(hall: HallServer, feature: string, isInPeriod: (entry: Entry) => boolean) {
  return hall.players.ids.flatMap((uid) => {
    // Read directly, because `playerData` would create an entry for everybody.
    const current = hall.players.find(uid)!.more[feature] as (Entry & { previous?: Entry }) | undefined;
    const entry = [current, current?.previous].find((other) => other && isInPeriod(other));
    return entry ? [{ uid, entry }] : [];
  });
}
