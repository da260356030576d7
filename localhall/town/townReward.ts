import { Hall, type HallContent } from '../../src/core/wire/hallMessages.ts';
import { TownItemID } from '../../src/hall/town/rules/kinds.ts';
import { ChangeReason } from '../changeReasons.ts';
import type { HallServer } from '../HallServer.ts';
import { addItems } from '../handlers/bagItems.ts';
import { recordChanges } from '../itemRecords.ts';
import type { Player } from '../Players.ts';
import { randomBelow, randomItem } from '../random.ts';

const { TownItem_Chuizi, TownItem_TuxiCard, TownItem_AttCard, TownItem_Key } = TownItemID;
/** Items for the town that a player can win after a hand at a table. The index is the `type` in the push message. */
const PRIZES = [
  { item: TownItem_Chuizi, maxCount: 8, weight: 6 },
  { item: TownItem_TuxiCard, maxCount: 1, weight: 1 },
  { item: TownItem_AttCard, maxCount: 1, weight: 1 },
  { item: TownItem_Key, maxCount: 3, weight: 2 },
];
const WEIGHTED_TYPES = PRIZES.flatMap(({ weight }, type) => Array<number>(weight).fill(type));

/** Gives the player an item for the town after a hand at a table. */
export function giveTownReward(hall: HallServer, player: Player, desk_id: number): void {
  const type = randomItem(WEIGHTED_TYPES);
  const { item, maxCount } = PRIZES[type]!;
  const minCount = Math.ceil(maxCount / 2);
  const num = minCount + randomBelow(maxCount - minCount + 1);
  recordChanges(hall, player, ChangeReason.TOWN, () => addItems(hall, player, [{ prop_id: item, prop_num: num }]));

  const push: HallContent<'townItemWon'> = { desk_id, type, num };
  hall.push(player.user_id, Hall.townItemWon, push);
}
