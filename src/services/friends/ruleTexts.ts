import { D } from '../../core/config/D.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    gameRoomRule: RuleChoices;
  }
}

/** The choices for one rule of a game, with their texts. */
export interface RuleChoices {
  gameRule: number[];
  txts: string[];
}

/** Returns the text for the chosen option of the rule at `index`, or undefined if the option needs no text. */
export function choiceTxt(gameId: number, index: number, choice: number): string | undefined {
  // The row's id consists of the game's id and two digits for the rule.
  const row = D.gameRoomRule[`${gameId}${String(index).padStart(2, '0')}`];
  return row?.txts[row.gameRule.indexOf(choice)];
}

/** Describes the options that were chosen for a friend room as text. */
export function getRuleTxt(rule: number[] | null | undefined, gameId: number): string[] {
  if (!rule) return [''];
  return rule.flatMap((choice, index) => choiceTxt(gameId, index, choice) ?? []);
}

/** Returns the texts of `getRuleTxt` in brackets, joined into one string, as tables and results show them. */
export function ruleLines(rule: number[] | null | undefined, gameId: number, separator = ''): string {
  const texts = getRuleTxt(rule, gameId).filter(Boolean);
  return (texts.length ? texts : ['无玩法']).map((text) => `[${text}]`).join(separator);
}
