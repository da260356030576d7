import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { hub } from '../../hub.ts';

interface Reply {
  ret: number;
  err_id?: number;
}

/** The reply when the server did what was asked, else null. */
export function done<R extends Reply>(reply: R | null): R | null {
  return reply?.ret === 1 ? reply : null;
}

/** As `done`, for replies that may name an error all the same. */
export function doneWithoutError<R extends Reply>(reply: R | null): R | null {
  return reply?.err_id ? null : done(reply);
}

/** As `done`, and tells the player why the server refused. Without any reply there is nothing to tell. */
export function doneOrTold<R extends Reply>(reply: R | null): R | null {
  if (reply && reply.ret !== 1) showErrorCode(reply.err_id);
  return done(reply);
}

/** As `doneOrTold`, for replies that may leave `ret` out when all went well. */
export function fineOrTold<R extends Partial<Reply>>(reply: R | null): R | null {
  if (reply && !reply.err_id && reply.ret !== 0) return reply;
  if (reply) showErrorCode(reply.err_id);
  return null;
}

/** As `doneOrTold`, and the player also hears of a reply that didn't come. What spends tells him that by itself. */
export function doneOrAlwaysTold<R extends Reply>(reply: R | null): R | null {
  if (reply?.ret !== 1) showErrorCode(reply?.err_id);
  return done(reply);
}

/** The reply as it comes; the player hears when there is none. */
export async function heard<R>(asked: Promise<R | null>): Promise<R | null> {
  const reply = await asked;
  if (!reply) hub.UiToast.showToast('网络异常，请稍后再试');
  return reply;
}
