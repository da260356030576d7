import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import type { MatchRecord } from '../../core/wire/matchTypes.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';
import { askToConfirm } from '../../net/questions.ts';
import { updateEnrollMatchList } from './enrolment.ts';
import { matchService } from './matchService.ts';
import { getEntryID, getMatchTempID } from './records.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    MATCH_ENROLL_TYPE: [isEnrolled: boolean, templateId: number];
  }
}

/** Error code: another of the player's tournaments starts soon. */
const OTHER_STARTS_SOON = 1048003;
/** Error codes: the server no longer knows the player. */
const UNKNOWN_PLAYER = [1013015, 1048011];
/** How long the question about another tournament stays open before it is accepted automatically, in seconds. */
const CONFIRM_SECONDS = 5;
/** Passed instead of a number of seconds for a question that isn't accepted automatically. */
const NO_AUTO_CONFIRM = 0;

/** Shows the reason for a refused request. If the server no longer knows the player, signs in again. */
export function showRefusal(errorId?: number): void {
  showErrorCode(errorId);
  if (UNKNOWN_PLAYER.includes(errorId ?? 0)) signInAgain();
}

/**
 * Enrols the player in a tournament or, if `code` is set, in the streamer's tournament with this code. Returns the
 * entry's ID, or 0 if the enrolment was refused and the player has been told why. Returns null if the player cancels or
 * there is no response; the enrolment list then shows the outcome.
 */
export async function enrol(record: MatchRecord | null, code = 0, seconds = CONFIRM_SECONDS): Promise<number | null> {
  const entryId = record ? getEntryID(record) : 0;
  const requestedEntry = code ? 0 : entryId;
  const response = await matchService.enrollMatchByMatchID(requestedEntry, code);
  if (!response) return null;
  if (successOrNull(response)) return response.entry_id ?? entryId;

  const canConfirm = response.err_id === OTHER_STARTS_SOON && entryId > 0;
  if (!canConfirm) {
    showRefusal(response.err_id);
    return 0;
  }

  const message = D.errorCode[OTHER_STARTS_SOON]?.errorInfo ?? '';
  const isConfirmed = await askToConfirm({ message, ok: '确定', cancel: '取消', seconds });
  if (!isConfirmed) return null;

  // Accept the question automatically only once, because the server might keep asking for ever.
  return enrol(record, 0, NO_AUTO_CONFIRM);
}

/** Loads the player's enrolments again, and notifies the windows that show them. */
export async function notifyEnrolment(record: MatchRecord, isEnrolled: boolean): Promise<void> {
  await updateEnrollMatchList();
  eventMananger.sendEvent(EventName.MATCH_ENROLL_TYPE, isEnrolled, getMatchTempID(record));
}
