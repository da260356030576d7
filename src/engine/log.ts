type Level = 'debug' | 'info' | 'warn' | 'error';

/** Names of fields whose values are hidden in the log. */
const SECRET_NAMES = [
  // Credentials and one-time codes.
  '\\w*token|\\w*passw(?:or)?d|\\w*pwd|\\w*secret|sign|\\w*(?:ver|verify|sms|auth|login|tel)_?code',
  // Data that identifies people, or says how to reach or pay them.
  'id_?(?:card|number|num|no)(?:_?no)?|card_?(?:id|no|name)|(?:real|true|id)_?name|tel(?:ephone)?|phone\\w*|mobile|(?:register|zfb)_\\w+',
].join('|');
const SECRET_NAME = new RegExp(`^(?:${SECRET_NAMES})$`, 'i');
/** Matches `"token":"abc"` in JSON text, even if that is nested in another text, and `token=abc` in URLs. */
const SECRET_IN_JSON = new RegExp(
  `(\\\\*")(${SECRET_NAMES})(\\\\*"\\s*:\\s*)(?:\\\\*"[^"\\\\]*\\\\*"|-?[\\d.]+)`,
  'gi',
);
const SECRET_IN_QUERY = new RegExp(`(^|[?&\\s])(${SECRET_NAMES})=[^&\\s#"]+`, 'gi');
const MASK_TEXT = '***';
/** How deep objects and lists may be nested in each other. Only the size of deeper lists is logged. */
const MAX_DEPTH = 4;

/** The only logger. `level` hides less important lines; warnings and errors are always shown. */
export const log = {
  level: 'warn' as 'debug' | 'info' | 'warn',
  /** Writes the lines. Tests replace this function. */
  write: (level: Level, parts: unknown[]): void => console[level](...parts),
  debug: (...parts: unknown[]) => writeLine('debug', parts),
  info: (...parts: unknown[]) => writeLine('info', parts),
  warn: (...parts: unknown[]) => writeLine('warn', parts),
  error: (...parts: unknown[]) => writeLine('error', parts),
};

const LEVEL_RANKS: Record<Level, number> = { debug: 0, info: 1, warn: 2, error: 3 };

/** Writes a line without its secrets, unless the current level hides it. */
function writeLine(level: Level, parts: unknown[]): void {
  const isShown = LEVEL_RANKS[level] >= LEVEL_RANKS[log.level];
  if (!isShown) return;

  const safeParts = parts.map((part) => withoutSecrets(part));
  log.write(level, safeParts);
}

/**
 * Returns a copy of a logged value in which secrets are hidden. `depth` is how deep the value is nested; what is nested
 * too deep is shortened.
 */
export function withoutSecrets(value: unknown, depth = 0): unknown {
  if (typeof value === 'string') return maskText(value);
  if (typeof value !== 'object' || value === null || value instanceof Error) return value;

  const isTooDeep = depth > MAX_DEPTH;
  if (Array.isArray(value)) return isTooDeep ? value.length : value.map((item) => withoutSecrets(item, depth + 1));

  // Nodes, sockets and other instances of classes are logged as they are.
  const type = Object.getPrototypeOf(value);
  const isPlainObject = type === null || Object.getPrototypeOf(type) === null;
  if (!isPlainObject) return value;
  if (isTooDeep) return '{...}';

  const entries = Object.entries(value).map(([key, item]) => {
    const isSecret = SECRET_NAME.test(key);
    return [key, isSecret ? MASK_TEXT : withoutSecrets(item, depth + 1)];
  });
  return Object.fromEntries(entries);
}

/** Hides secrets in a text that contains JSON or a URL. */
function maskText(text: string): string {
  // `$1` is the quotation mark with any backslashes before it, `$2` the name, and `$3` everything up to the value.
  const withoutSecretFields = text.replace(SECRET_IN_JSON, `$1$2$3$1${MASK_TEXT}$1`);
  // Here, `$1` is the character before the name.
  return withoutSecretFields.replace(SECRET_IN_QUERY, `$1$2=${MASK_TEXT}`);
}
