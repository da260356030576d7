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

/** What was chosen for a room, in words. */
export function getRuleTxt(rule: number[] | null | undefined, gameId: number): string[] {
  if (!rule) return [''];
  return rule.flatMap((choice, at) => {
    const row = D.gameRoomRule[`${gameId}${String(at).padStart(2, '0')}`];
    return row?.txts.filter((_, index) => row.gameRule[index] === choice) ?? [];
  });
}
