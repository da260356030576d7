import type { AssistantGameRecord } from '../../../../core/wire/hall/assistants.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { GAIN_COLOR, LOSS_COLOR } from '../rules/report.ts';

/**
 * Groups the hands by assistant, with those of `firstAssistant` at the top. Within a group, the newest hand comes
 * first.
 */
export function sortGames(games: readonly AssistantGameRecord[], firstAssistant = 0): AssistantGameRecord[] {
  const groupOrder = ({ assistant_id }: AssistantGameRecord) =>
    assistant_id === firstAssistant ? Number.MAX_VALUE : assistant_id;
  return games.toSorted((a, b) => groupOrder(b) - groupOrder(a) || b.start_time - a.start_time);
}

/** Value of `result` for a hand that the assistant has won. */
const WON = 1;

/** `trend` is 1 for a gain and -1 for a loss. The server may send the coins of a loss without a minus sign. */
export function outcomeOf({ result, gold_num }: Pick<AssistantGameRecord, 'result' | 'gold_num'>) {
  if (!gold_num) return { trend: 0, word: '平', amount: '0', color: INK.second };
  return result === WON && gold_num > 0
    ? { trend: 1, word: '胜', amount: `+${gold_num}`, color: GAIN_COLOR }
    : { trend: -1, word: '败', amount: `-${Math.abs(gold_num)}`, color: LOSS_COLOR };
}

/** Descriptions of wins above these numbers of coins. */
const WIN_TEXTS = [
  [500_000, '您横扫全场'],
  [300_000, '您出奇制胜'],
  [200_000, '您大获全胜'],
] as const;

/** Describes the outcome of a hand to the player. */
export function outcomeText({ result, gold_num }: AssistantGameRecord): string {
  if (!gold_num) return '您打成平手';
  if (result !== WON) return '您失败了';
  return WIN_TEXTS.find(([coins]) => gold_num > coins)?.[1] ?? '您轻松取胜';
}

/** Row in the list of hands: the heading for an assistant, or one of her hands. */
export type Entry = { kind: number } | { game: AssistantGameRecord };

/** Adds a heading above the hands of each assistant. */
export const withHeadings = (games: readonly AssistantGameRecord[]): Entry[] =>
  games.flatMap((game, index) => {
    const isFirst = game.assistant_id !== games[index - 1]?.assistant_id;
    return isFirst ? [{ kind: game.assistant_id }, { game }] : [{ game }];
  });
