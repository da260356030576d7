const PAIRS = 'ccgame://';

/**
 * What a page asks for, by name. In a browser it posts records with `cmd`, in the shell it navigates to an address
 * of "key=value" pairs, which may hold several.
 */
export function commandsOf(data: unknown): string[] {
  if (typeof data !== 'string') {
    const cmd = (data as { cmd?: unknown } | null)?.cmd;
    return typeof cmd === 'string' ? [cmd] : [];
  }
  if (!data.startsWith(PAIRS)) return [];
  const pairs = data
    .slice(PAIRS.length)
    .split('&')
    .map((pair) => pair.split('=').map((part) => part.trim()));
  return pairs.flatMap(([key, value]) => (key === 'cmd' && value ? [value] : []));
}

const GAME = 'uniwebview://';

/** A command of a game's page and what follows its "?". */
export function gameCommand(data: unknown): { name: string; query: string } | null {
  if (typeof data !== 'string' || !data.startsWith(GAME)) return null;
  const [, name = '', query = ''] = data.slice(GAME.length).match(/^([^?]*)\??(.*)$/s) ?? [];
  return { name, query };
}

/** The payment page's address may follow other text. */
export function paymentPage(query: string): string {
  return query.slice(Math.max(0, query.indexOf('http')));
}
