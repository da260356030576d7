const ATTEMPTS = 3;

/**
 * For questions without whose answer the player would lose his place, couldn't begin, or would miss a part of his screen
 * until he opens it anew: it may have got lost, so they are asked again.
 */
export async function insist<R>(ask: () => Promise<R | null>): Promise<R | null> {
  for (let attempt = 1; attempt < ATTEMPTS; attempt++) {
    const reply = await ask();
    if (reply) return reply;
  }
  return ask();
}
