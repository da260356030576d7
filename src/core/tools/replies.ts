import { showErrorCode, showNoReply } from './errorMessages.ts';

interface Reply {
  ret?: number;
  err_id?: number;
}

/**
 * Returns the reply if the server did what was requested, otherwise null. Shows the player nothing: for what the client
 * loads on its own, and for windows that show a failure in their own way.
 */
export function successOrNull<R extends Reply>(reply: R | null): R | null {
  // `ret` is 0 in a refusal. Some requests have several codes for success, and some refusals only contain an error ID.
  return reply && !reply.err_id && reply.ret !== 0 ? reply : null;
}

/**
 * Like `successOrNull`, and shows the player why the server has refused. Shows nothing if there is no reply: for
 * requests with `spends`, which report that themselves, and for lists with an `answerNote`.
 */
export function successOrShowRefusal<R extends Reply>(reply: R | null): R | null {
  const success = successOrNull(reply);
  if (reply && !success) showErrorCode(reply.err_id);
  return success;
}

/**
 * Like `successOrNull`, and shows the player an error if the server has refused or there is no reply: for everything
 * else that the player has asked for.
 */
export function successOrShowFailure<R extends Reply>(reply: R | null): R | null {
  if (!reply) showNoReply();
  return successOrShowRefusal(reply);
}
