import { showErrorCode } from '../../../core/tools/errorMessages.ts';
import { done } from '../../../services/shared/replies.ts';

/** The reply when the server did what was asked. Otherwise the player hears why, also when no answer came at all. */
export function told<R extends { ret: number; err_id?: number }>(reply: R | null): R | null {
  if (reply?.ret !== 1) showErrorCode(reply?.err_id);
  return done(reply);
}
