import { showErrorCode, showNoReply } from './errorMessages.ts';

interface Reply {
  ret?: number;
  err_id?: number;
}

/**
 * Returns the reply if the server did what was requested, otherwise null. Shows no error, so it suits requests that the
 * client makes on its own, and windows that show a failure themselves.
 */
export function successOrNull<R extends Reply>(reply: R | null): R | null {
  const hasSucceeded = reply?.ret === 1 && !reply.err_id;
  return hasSucceeded ? reply : null;
}

/**
 * Like `successOrNull`, but shows the player why the server has refused. Shows nothing if there is no reply. Meant for
 * requests whose missing reply is reported elsewhere, such as those with `spends`.
 */
export function successOrShowRefusal<R extends Reply>(reply: R | null): R | null {
  const success = successOrNull(reply);
  if (reply && !success) showErrorCode(reply.err_id);
  return success;
}

/**
 * Like `successOrNull`, but shows the player an error if the server has refused or hasn't replied. Meant for requests
 * that the player has caused by a tap.
 */
export function successOrShowFailure<R extends Reply>(reply: R | null): R | null {
  if (!reply) showNoReply();
  return successOrShowRefusal(reply);
}
