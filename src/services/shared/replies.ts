import { showErrorCode } from '../../core/tools/errorMessages.ts';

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
