/** Describes a player's hand at its end. */
export interface ResultWords {
  /** The patterns with which the player has won. Some tables add the player's payments. */
  patterns: string[];
  /** What follows, such as the value of the patterns. For the player who discarded the winning tile, 点炮. */
  details: string[];
}

/** Reads the server's text, such as "清一色 自摸:8倍". Only winners have patterns, which come before the colon. */
export function parseResultWords(text = ''): ResultWords {
  const [patterns = '', ...details] = text.split(':');
  return { patterns: patterns.split(' ').filter(Boolean), details };
}

/** Returns all words in the order in which the settlement shows them. */
export const allWords = (words?: ResultWords): string[] =>
  words ? [...words.patterns, ...words.details].filter(Boolean) : [];
