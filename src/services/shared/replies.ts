import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { hub } from '../../hub.ts';

interface Reply {
  ret: number;
  err_id?: number;
}

/** Returns the reply if the server did what was requested, otherwise null. */
export function successOrNull<R extends Reply>(reply: R | null): R | null {
  return reply?.ret === 1 ? reply : null;
}

/** Like `successOrNull`, for replies that may contain an error even though `ret` is 1. */
export function errorFreeOrNull<R extends Reply>(reply: R | null): R | null {
  return reply?.err_id ? null : successOrNull(reply);
}

/** Like `successOrNull`, and shows the player why the server refused. Without a reply, it shows nothing. */
export function successOrShowError<R extends Reply>(reply: R | null): R | null {
  if (reply && reply.ret !== 1) showErrorCode(reply.err_id);
  return successOrNull(reply);
}

/** Like `successOrShowError`, for replies that may leave out `ret` on success. */
export function errorFreeOrShowError<R extends Partial<Reply>>(reply: R | null): R | null {
  if (reply && !reply.err_id && reply.ret !== 0) return reply;
  if (reply) showErrorCode(reply.err_id);
  return null;
}

/**
 * Like `successOrShowError`, but also shows an error if there is no reply. Requests that spend something already do
 * that themselves.
 */
export function successOrAlwaysShowError<R extends Reply>(reply: R | null): R | null {
  if (reply?.ret !== 1) showErrorCode(reply?.err_id);
  return successOrNull(reply);
}

/** Returns the reply as received, and shows the player an error if there is none. */
export async function replyOrToast<R>(request: Promise<R | null>): Promise<R | null> {
  const reply = await request;
  if (!reply) hub.UiToast.showToast('网络异常，请稍后再试');
  return reply;
}
