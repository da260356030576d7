import { showErrorCode } from '../../../core/tools/errorMessages.ts';

interface Reply {
  /** Some replies leave it out when all went well. */
  ret?: number;
  err_id?: number;
}

/**
 * The reply when the server did what was asked, else null; the player has then heard why. Without any reply there is
 * nothing to tell: who spends has been told already.
 */
export function fine<R extends Reply>(reply: R | null): R | null {
  if (!reply) return null;
  if (!reply.err_id && reply.ret !== 0) return reply;
  showErrorCode(reply.err_id);
  return null;
}
