type TextChange = (text: string) => string;

/**
 * Encodes a text with an old percent encoding, which has one escape sequence for each 16-bit unit. The servers' JSON
 * uses it for player names and chat texts.
 */
export function escapeText(text: string): string {
  return text.replace(/[^A-Za-z0-9@*_+\-./]/g, (unit) => {
    const code = unit.charCodeAt(0);
    const digits = code.toString(16).toUpperCase();
    return code < 256 ? `%${digits.padStart(2, '0')}` : `%u${digits.padStart(4, '0')}`;
  });
}

/** Decodes a text from `escapeText`: "%u" is followed by four hexadecimal digits, and "%" alone by two. */
export function unescapeText(text: string): string {
  const decodeUnit = (_sequence: string, fourDigits?: string, twoDigits?: string) =>
    String.fromCharCode(Number.parseInt(fourDigits ?? twoDigits!, 16));
  return text.replace(/%u([\da-fA-F]{4})|%([\da-fA-F]{2})/g, decodeUnit);
}

/** The percent-encoded texts in each message to the client. "[]" stands for every element of a list. */
export const PERCENT_TEXTS: Record<number, string[]> = {
  12101: ['nick', 'content'],
  12201: ['attr.[]'],
  27040: ['nick_name1', 'nick_name2'],
  48222: ['list.[].user_infos.[].userName'],
  104001: ['friend_list.[].name'],
  104004: ['apply_list.[].name'],
  104005: ['apply_list.[].name'],
  104015: ['user_list.[].name'],
  104016: ['user_list.[].name'],
  104019: ['list.[].name'],
  117001: ['name'],
  117003: ['name'],
  117018: ['name'],
  117036: ['user_list.[].name'],
  117075: ['rank_list.[].nickname'],
  117099: ['name'],
  117112: ['simple_info.[].name'],
  134007: ['list.[].name'],
  134008: ['target_name'],
  134009: ['list.[].op_name'],
  134022: ['target_name'],
  134031: ['target_name'],
  134032: ['list.[].name'],
  134033: ['list.[].name'],
  148129: ['list.[].user_infos.[].userName'],
  148136: ['list.[].user_name'],
  148137: ['update_info.userName'],
  148138: ['list.[].userName'],
  148142: ['list.user_infos.[].userName'],
  148144: ['list.[].userName'],
  151001: ['name'],
  151033: ['rank_list.[].nick', 'user_self_data.nick'],
  155001: ['name'],
  155011: ['rank_list.[].user_name'],
  155019: ['rank_list.[].user_name', 'user_rank.user_name'],
};

/**
 * Applies `change` to the texts at `paths` in the record. A text or list that is missing is skipped. If a record that
 * should contain one of them is missing, the message is invalid, and an error is thrown.
 */
export function changeTexts<T extends object>(record: T, paths: string[] | undefined, change: TextChange): T {
  for (const path of paths ?? []) changeAt(record, path.split('.'), change);
  return record;
}

/**
 * Changes the texts at a path below `value`. Each step of the path is the name of a field, or "[]" for every element of
 * a list. Without steps, `value` is the text itself. Records are changed in place; for a text or a list, the caller has
 * to store the new one that is returned.
 */
function changeAt(value: any, [step, ...nextSteps]: string[], change: TextChange): any {
  if (step === undefined) return typeof value === 'string' ? change(value) : value;
  if (step === '[]') return value.map((element: any) => changeAt(element, nextSteps, change));

  const isMissing = value[step] == null;
  if (isMissing && mayBeMissing(nextSteps)) return value;

  // If a record is missing, this call throws an error.
  value[step] = changeAt(value[step], nextSteps, change);
  return value;
}

/** Whether a field may be missing, given the steps that follow it in the path. Texts and lists may, but not records. */
function mayBeMissing(nextSteps: string[]): boolean {
  const isText = nextSteps.length === 0;
  const isList = nextSteps[0] === '[]';
  return isText || isList;
}
