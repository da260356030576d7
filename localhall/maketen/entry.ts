import { STAMINA } from '../../src/puzzles/shared/propIds.ts';
import type { HallServer } from '../HallServer.ts';
import { countOf, hasFreeStamina, takeItems } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { PROP_ITEMS } from '../tables/itemList.maketenProps.ts';
import { levelConfig } from '../tables/levelConfig.ts';

export const levelRowOf = (mode: number) => levelConfig.rows.find(({ levelId }) => levelId === mode);

const stamina = (prop_num: number) => [{ prop_id: STAMINA, prop_num }];

/**
 * Whether a player has enough stamina, or needs none. First adds the stamina that has grown since it was last counted.
 */
export function canPayStamina(hall: HallServer, player: Player, cost: number): boolean {
  hall.emitPlayerEvent('using', player, stamina(cost));
  return hasFreeStamina(player) || countOf(player, STAMINA) >= cost;
}

/** Takes the stamina for a game from a player, unless it is free for them or they have too little. */
export function payGame(hall: HallServer, player: Player, cost: number): void {
  if (canPayStamina(hall, player, cost) && !hasFreeStamina(player)) takeItems(hall, player, stamina(cost));
  hall.emitPlayerEvent('used', player, stamina(cost));
}

// ---- items that players bring into the endless game

/** The items that players have chosen for their next endless game, by user ID. */
const chosenItemsIn = perHall(() => new Map<number, readonly number[]>());

export function chooseItems(hall: HallServer, { user_id }: Player, items: readonly number[] = []): void {
  const propItems = [...new Set(items)].filter((item) => PROP_ITEMS[item]);
  chosenItemsIn(hall).set(user_id, propItems);
}

/** Uses up the chosen items, and returns the prop tiles that they add. */
export function takeChosenItems(hall: HallServer, player: Player): number[] {
  const chosenItems = chosenItemsIn(hall).get(player.user_id) ?? [];
  chosenItemsIn(hall).delete(player.user_id);
  const takenItems = chosenItems.filter((prop_id) => takeItems(hall, player, [{ prop_id, prop_num: 1 }]));
  return takenItems.map((prop_id) => PROP_ITEMS[prop_id]!);
}
