import { Hall, type HallContent } from '../../src/core/wire/hallMessages.ts';
import { TownItemID } from '../../src/hall/town/rules/kinds.ts';
import type { HallServer } from '../HallServer.ts';
import { addItems } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { randomBelow, randomItem } from '../random.ts';

const { TownItem_Chuizi, TownItem_TuxiCard, TownItem_AttCard, TownItem_Key } = TownItemID;
/** By the `type` of the push message: the item, the maximum number, and the weight in the draw. */
const PRIZES = [
  { item: TownItem_Chuizi, most: 8, lots: 6 },
  { item: TownItem_TuxiCard, most: 1, lots: 1 },
  { item: TownItem_AttCard, most: 1, lots: 1 },
  { item: TownItem_Key, most: 3, lots: 2 },
];
const WEIGHTED_TYPES = PRIZES.flatMap(({ lots: weight }, type) => Array<number>(weight).fill(type));

/** Gives the player an item for the town after a hand at a table. */
export function giveTownReward(hall: HallServer, player: Player, desk_id: number): void {
  const type = randomItem(WEIGHTED_TYPES);
  const { item, most: maxCount } = PRIZES[type]!;
  const num = Math.ceil(maxCount / 2) + randomBelow(Math.floor(maxCount / 2) + 1);
  addItems(hall, player, [{ prop_id: item, prop_num: num }]);
  const push: HallContent<'townItemWon'> = { desk_id, type, num };
  hall.push(player.user_id, Hall.townItemWon, push);
}
