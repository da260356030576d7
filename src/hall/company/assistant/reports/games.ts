import type { AssistantGameRecord } from '../../../../core/wire/hall/assistants.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { GAIN, LOSS } from '../rules/report.ts';

/** Groups the hands by assistant, with those of `first` at the top. Within a group, the newest hand comes first. */
export function sortGames(games: readonly AssistantGameRecord[], first = 0): AssistantGameRecord[] {
  const rank = ({ assistant_id }: AssistantGameRecord) => (assistant_id === first ? Number.MAX_VALUE : assistant_id);
  return games.toSorted((a, b) => rank(b) - rank(a) || b.start_time - a.start_time);
}

/** `trend` is 1 for a gain and -1 for a loss. The server may send the coins of a loss without a minus sign. */
export function outcomeOf({ result, gold_num }: Pick<AssistantGameRecord, 'result' | 'gold_num'>) {
  if (!gold_num) return { trend: 0, word: '平', amount: '0', color: INK.second };
  return result === 1 && gold_num > 0
    ? { trend: 1, word: '胜', amount: `+${gold_num}`, color: GAIN }
    : { trend: -1, word: '败', amount: `-${Math.abs(gold_num)}`, color: LOSS };
}

/** Descriptions of wins above these numbers of coins. */
const WIN_TEXTS = [
  [500_000, '您横扫全场'],
  [300_000, '您出奇制胜'],
  [200_000, '您大获全胜'],
] as const;

/** Describes the outcome of a hand to the player. */
export function newsOf({ result, gold_num }: AssistantGameRecord): string {
  if (!gold_num) return '您打成平手';
  if (result !== 1) return '您失败了';
  return WIN_TEXTS.find(([coins]) => gold_num > coins)?.[1] ?? '您轻松取胜';
}

/** Row in the list of hands: the heading for an assistant, or one of her hands. */
export type Entry = { kind: number } | { game: AssistantGameRecord };

/** Adds a heading above the hands of each assistant. */
export const withHeads = (games: readonly AssistantGameRecord[]): Entry[] =>
  games.flatMap((game, at) => {
    const isFirst = game.assistant_id !== games[at - 1]?.assistant_id;
    return isFirst ? [{ kind: game.assistant_id }, { game }] : [{ game }];
  });
