import { wordFilter } from '../../../core/text/WordFilter.ts';
import { checkInputName } from '../../../core/tools/texts.ts';

export const NAME_LENGTH = 12;

type Rule = readonly [isBroken: (name: string) => boolean, words: string];

const isEmpty = (name: string) => !name.trim();
const isBanned = (name: string) => wordFilter.checkString(name);

/** Each window has its own error messages. The first broken rule determines which one is shown. */
export const INLINE_RULES: readonly Rule[] = [
  [isEmpty, '昵称不能为空，请重新输入'],
  [isBanned, '输入昵称包含敏感词，请重新输入'],
  [(name) => !checkInputName(name), '输入昵称包含特殊字符，请重新输入'],
];
export const DIALOG_RULES: readonly Rule[] = [
  [(name) => /[\r\n]/.test(name), '昵称不能换行'],
  [isEmpty, '昵称不能为空'],
  [isBanned, '输入中包含敏感词汇,请重新输入'],
];

/** Returns the error message for a name; empty if the name is valid. */
export const nameError = (name: string, rules: readonly Rule[]): string =>
  rules.find(([isBroken]) => isBroken(name))?.[1] ?? '';
