const PAIRS_SCHEME = 'ccgame://';

/**
 * Returns the names of the commands in a page's message. In a browser, pages post objects with `cmd`. In the native
 * app, they navigate to an address of "key=value" pairs, which may contain several commands.
 */
export function commandsOf(data: unknown): string[] {
  if (typeof data !== 'string') {
    const cmd = (data as { cmd?: unknown } | null)?.cmd;
    return typeof cmd === 'string' ? [cmd] : [];
  }
  if (!data.startsWith(PAIRS_SCHEME)) return [];

  const commands: string[] = [];
  for (const pair of data.slice(PAIRS_SCHEME.length).split('&')) {
    const [key, value] = pair.split('=').map((part) => part.trim());
    if (key === 'cmd' && value) commands.push(value);
  }

  return commands;
}

const GAME_SCHEME = 'uniwebview://';

/** Returns the command in a message from an embedded game, and everything after its "?". */
export function parseGameCommand(data: unknown): { name: string; query: string } | null {
  if (typeof data !== 'string' || !data.startsWith(GAME_SCHEME)) return null;
  const [, name = '', query = ''] = data.slice(GAME_SCHEME.length).match(/^([^?]*)\??(.*)$/s) ?? [];
  return { name, query };
}

/** Returns the address of the payment page from a command's query, which may have other text before it. */
export function paymentUrl(query: string): string {
  return query.slice(Math.max(0, query.indexOf('http')));
}
