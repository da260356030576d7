import { wordFilter } from '../../../core/text/WordFilter.ts';
import { checkInputName } from '../../../core/tools/texts.ts';

export const NAME_LENGTH = 12;

interface NameRule {
  isBroken(name: string): boolean;
  message: string;
}

const isEmpty = (name: string) => !name.trim();
const hasLineBreak = (name: string) => /[\r\n]/.test(name);
const hasBannedWord = (name: string) => wordFilter.checkString(name);
const hasSpecialCharacter = (name: string) => !checkInputName(name);

/** Rules for the name input in the profile. */
export const INLINE_RULES: readonly NameRule[] = [
  { isBroken: isEmpty, message: '昵称不能为空，请重新输入' },
  { isBroken: hasBannedWord, message: '输入昵称包含敏感词，请重新输入' },
  { isBroken: hasSpecialCharacter, message: '输入昵称包含特殊字符，请重新输入' },
];
/** Rules for the window where players also choose a portrait. */
export const DIALOG_RULES: readonly NameRule[] = [
  { isBroken: hasLineBreak, message: '昵称不能换行' },
  { isBroken: isEmpty, message: '昵称不能为空' },
  { isBroken: hasBannedWord, message: '输入中包含敏感词汇,请重新输入' },
];

/** Returns the message of the first rule that the name breaks; empty if the name is valid. */
export const nameError = (name: string, rules: readonly NameRule[]): string =>
  rules.find(({ isBroken }) => isBroken(name))?.message ?? '';
