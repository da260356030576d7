import { showErrorCode } from '../../../core/tools/errorMessages.ts';
import { hub } from '../../../hub.ts';

interface Reply {
  /** Some replies leave it out when all went well. */
  ret?: number;
  err_id?: number;
}

/**
 * The reply when the server did what was asked, else null; the player has then heard why. Without any reply there is
 * nothing to tell: `told` does that, and what spends by itself.
 */
export function fine<R extends Reply>(reply: R | null): R | null {
  if (!reply) return null;
  if (!reply.err_id && reply.ret !== 0) return reply;
  showErrorCode(reply.err_id);
  return null;
}

/** The player hears of a reply that doesn't come. What spends tells him by itself. */
export async function told<R>(asked: Promise<R | null>): Promise<R | null> {
  const reply = await asked;
  if (!reply) hub.UiToast.showToast('网络异常，请稍后再试');
  return reply;
}
