/**
 * Time limit for each attempt, in seconds, for callers that wait longer each time. With a short limit, the response
 * would never arrive in time on a slow connection.
 */
const PATIENCE = [5, 10, 20];

/** Maximum time for which the screen is covered while a player waits for a repeated request, in seconds. */
export const INSISTING = 15;

/**
 * Sends a request up to three times, because its response may have got lost. For requests whose missing response would
 * cost players their place, keep them from starting, or leave out a part of the screen until they open it again.
 */
export async function retryUntilReply<R>(ask: (seconds: number) => Promise<R | null>): Promise<R | null> {
  let reply: R | null = null;
  for (const seconds of PATIENCE) {
    reply = await ask(seconds);
    if (reply) break;
  }
  return reply;
}
