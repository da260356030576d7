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

const ATTEMPTS = 3;

/** For questions without whose answer the player would lose his place: it may have got lost, so they are asked again. */
export async function insist<R>(ask: () => Promise<R | null>): Promise<R | null> {
  for (let attempt = 1; attempt < ATTEMPTS; attempt++) {
    const reply = await ask();
    if (reply) return reply;
  }
  return ask();
}
