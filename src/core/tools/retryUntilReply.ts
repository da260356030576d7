/**
 * Time limit of each attempt, in seconds, for requests that can be given one. It grows, because on a slow connection
 * the response would never arrive within a short limit.
 */
const TIMEOUT_SECONDS = [5, 10, 20];

/** Maximum time for which the screen is covered while a player waits for a repeated request, in seconds. */
export const MAX_COVER_SECONDS = 15;

/**
 * Sends a request up to three times, because its response may have got lost. Meant for requests whose failure would
 * cost players their seat, keep them from starting, or leave a part of the screen empty until they open it again.
 */
export async function retryUntilReply<R>(sendRequest: (seconds: number) => Promise<R | null>): Promise<R | null> {
  let reply: R | null = null;
  for (const seconds of TIMEOUT_SECONDS) {
    reply = await sendRequest(seconds);
    if (reply) break;
  }
  return reply;
}
