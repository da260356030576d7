/** Seconds for each attempt, for who wants to wait longer each time: on a slow line the answer never comes sooner. */
const PATIENCE = [5, 10, 20];

/** Seconds for which the screen is covered at most while a player waits for what he insists on. */
export const INSISTING = 15;

/**
 * For questions without whose answer the player would lose his place, couldn't begin, or would miss a part of his screen
 * until he opens it anew: it may have got lost, so they are asked again.
 */
export async function insist<R>(ask: (seconds: number) => Promise<R | null>): Promise<R | null> {
  let reply: R | null = null;
  for (const seconds of PATIENCE) {
    reply = await ask(seconds);
    if (reply) break;
  }
  return reply;
}
