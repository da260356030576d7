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

/** A choice for the rule at that place in words; none where it needs none. */
export function choiceTxt(gameId: number, at: number, choice: number): string | undefined {
  const row = D.gameRoomRule[`${gameId}${String(at).padStart(2, '0')}`];
  return row?.txts[row.gameRule.indexOf(choice)];
}

/** What was chosen for a room, in words. */
export function getRuleTxt(rule: number[] | null | undefined, gameId: number): string[] {
  if (!rule) return [''];
  return rule.flatMap((choice, at) => choiceTxt(gameId, at, choice) ?? []);
}

/** The same as tables and results show it. */
export function ruleLines(rule: number[] | null | undefined, gameId: number, between = ''): string {
  const shown = getRuleTxt(rule, gameId).filter(Boolean);
  return (shown.length ? shown : ['无玩法']).map((words) => `[${words}]`).join(between);
}
