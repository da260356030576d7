import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import type { MatchRecord } from '../../core/wire/matchTypes.ts';
import { agrees } from '../../net/ask.ts';
import { signInAgain } from '../../net/login/signInAgain.ts';
import { updateEnrollMatchList } from './enrolment.ts';
import { matchService } from './matchService.ts';
import { getEntryID, getMatchTempID } from './records.ts';

/** Another tournament of the player's begins soon. */
const OTHER_IS_NEAR = 1048003;
/** The server has lost the player. */
const LOST = [1013015, 1048011];
/** Seconds after which the first of such questions is confirmed by itself. */
const PATIENCE = 5;

/** Signs in again where that helps. */
export function tellRefusal(errorId?: number): void {
  showErrorCode(errorId);
  if (LOST.includes(errorId ?? 0)) signInAgain();
}

/**
 * Enrols the player in the tournament, or by a streamer's code in his. The entry's id when it worked, 0 once the player
 * was told why not; null when he thinks better of it, and when nobody knows: the enrolment list then tells.
 */
export async function enrol(record: MatchRecord | null, code = 0, seconds = PATIENCE): Promise<number | null> {
  const entry = record ? getEntryID(record) : 0;
  const reply = code
    ? await matchService.enrollMatchByMatchID(0, code)
    : await matchService.enrollMatchByMatchID(entry);
  if (!reply) return null;
  if (reply.ret === 1) return reply.entry_id ?? entry;
  if (reply.err_id !== OTHER_IS_NEAR || !entry) {
    tellRefusal(reply.err_id);
    return 0;
  }
  const message = D.errorCode[OTHER_IS_NEAR]?.errorInfo ?? '';
  // Only once by itself: it may be asked for ever.
  return (await agrees({ message, ok: '确定', cancel: '取消', seconds })) ? enrol(record, 0, 0) : null;
}

/** The list, and who shows it, learn that the player is enrolled, or no longer is. */
export async function noteEnrolled(record: MatchRecord, isIn: boolean): Promise<void> {
  await updateEnrollMatchList();
  eventMananger.sendEvent(EventName.MATCH_ENROLL_TYPE, isIn, getMatchTempID(record));
}
