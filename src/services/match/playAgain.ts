/*
 * Leads a player from a finished record to enrolment in the template's current tournament. The
 * enrolments are refreshed before the tournament's window opens, and the window then does the
 * enrolling.
 */
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { MatchRecord } from '../../core/wire/matchTypes.ts';
import { hub } from '../../hub.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { updateEnrollMatchList } from './enrolment.ts';
import { fetchTournamentOf } from './matchService.ts';
import { getMatchTempID } from './records.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    MATCH_REFRESH_MATCHMAIN: [];
  }
}

/** Enrols the player in the next tournament of the same kind. */
export async function playAgain(record: MatchRecord): Promise<void> {
  // The default age of 3 seconds could return an earlier response for this template, so 0 asks for
  // the current one.
  const templateinfo = await fetchTournamentOf(getMatchTempID(record), 0);
  if (!templateinfo) {
    hub.UiToast.showToast('没有可进入的比赛！');
    eventMananger.sendEvent(EventName.MATCH_REFRESH_MATCHMAIN);
    return;
  }

  await updateEnrollMatchList();
  showAndSetUp('MatchRewardAndDetailWindow', (form) => form.enroll_Match(), { templateinfo });
}
