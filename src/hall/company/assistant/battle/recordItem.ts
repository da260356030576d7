/*
 * Builds the row for one played hand and fills it from the hall's record. The names in the layout
 * are what `fieldsOf` hands back as typed fields, so renaming one there means renaming it in the
 * function that fills the row too.
 */
import { formatDate } from '../../../../core/tools/times.ts';
import type { AssistantGameRecord } from '../../../../core/wire/hall/assistants.ts';
import type { Node } from '../../../../engine/Node.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { outcomeOf, outcomeText } from '../reports/games.ts';
import { showTrend, trendArrow } from './trend.ts';

/**
 * Half of this is 226. The time starts at -210 and the 24 wide arrow ends at 198 + 12 = 210, so
 * both sides keep a margin of 16.
 */
const WIDTH = 452;

/** Row for a hand that an assistant has played since the player sent her out. */
export const recordItem = rowCard(
  { size: [WIDTH, 48] },
  {
    'time@Label': text('', { at: [-210, 0], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
    'desc@Label': text('', { at: [-106, 0], anchor: [0, 0.5], fontSize: 22, weight: 700 }),
    'get@Label': text('', { at: [176, 0], anchor: [1, 0.5], fontSize: 22, weight: 700 }),
    'mark@Sprite': trendArrow([198, 0]),
  },
);

export function showGame(node: Node, game: AssistantGameRecord): void {
  const { time, desc, get, mark } = fieldsOf(node, recordItem);
  const { amount, color, trend } = outcomeOf(game);

  // The record holds seconds, but the formatter takes milliseconds.
  time.text = formatDate('hh:mm:ss', game.end_time * 1000);
  desc.text = outcomeText(game);
  get.text = amount;
  desc.color = get.color = color;
  showTrend(mark, trend);
}
