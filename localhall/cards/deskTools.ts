import { deskOf } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { addItems, countOf } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { RoomError } from '../tables/roomErrors.ts';

/** Items that help during a hand, by item type, the best first. Those with `lasts` aren't used up. */
export const TOOLS: Record<number, readonly { item: number; lasts?: boolean }[] | undefined> = {
  1: [{ item: 103 }],
  2: [{ item: 105, lasts: true }, { item: 104 }],
};

/**
 * Uses the player's best item of this type. It isn't used up if it has no effect, for example because such an item is
 * already in use.
 */
export function useTool(hall: HallServer, player: Player, type: number): object {
  const tool = TOOLS[type]!.find(({ item }) => countOf(player, item) > 0);
  if (!tool) return refuse(RoomError.NO_CARDS);
  const isUsed = deskOf(hall, player)?.useItem(player, type);
  if (isUsed && !tool.lasts) addItems(hall, player, [{ prop_id: tool.item, prop_num: -1 }]);
  return {};
}
