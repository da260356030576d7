import { deskOf } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { countOf, give } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { RoomError } from '../tables/roomErrors.ts';

/** What can be used during a hand, each time or as long as one has it: by item type, the items, the best first. */
export const TOOLS: Record<number, readonly { item: number; lasts?: boolean }[] | undefined> = {
  1: [{ item: 103 }],
  2: [{ item: 105, lasts: true }, { item: 104 }],
};

/** Nothing is taken for what is in use already. */
export function useTool(hall: HallServer, player: Player, type: number): object {
  const tool = TOOLS[type]!.find(({ item }) => countOf(player, item) > 0);
  if (!tool) return refuse(RoomError.NO_CARDS);
  const isTaken = deskOf(hall, player)?.use(player, type);
  if (isTaken && !tool.lasts) give(hall, player, [{ prop_id: tool.item, prop_num: -1 }]);
  return {};
}
