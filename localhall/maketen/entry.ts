import { STAMINA } from '../../src/puzzles/shared/propIds.ts';
import type { HallServer } from '../HallServer.ts';
import { countOf, hasFreeStamina, takeItems } from '../handlers/bagItems.ts';
import type { Player } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { PROP_ITEMS } from '../tables/itemList.maketenProps.ts';
import { levelConfig } from '../tables/levelConfig.ts';

export const levelRowOf = (mode: number) => levelConfig.rows.find(({ levelId }) => levelId === mode);

const stamina = (prop_num: number) => [{ prop_id: STAMINA, prop_num }];

/** Stamina grows over time, so it is updated first. */
export function canPayStamina(hall: HallServer, player: Player, cost: number): boolean {
  hall.emitPlayerEvent('using', player, stamina(cost));
  return hasFreeStamina(player) || countOf(player, STAMINA) >= cost;
}

export function payGame(hall: HallServer, player: Player, cost: number): void {
  if (canPayStamina(hall, player, cost) && !hasFreeStamina(player)) takeItems(hall, player, stamina(cost));
  hall.emitPlayerEvent('used', player, stamina(cost));
}

// ---- items that players bring into the endless game

const chosenOf = perHall(() => new Map<number, readonly number[]>());

export function chooseItems(hall: HallServer, { user_id }: Player, items: readonly number[] = []): void {
  chosenOf(hall).set(
    user_id,
    [...new Set(items)].filter((item) => PROP_ITEMS[item]),
  );
}

/** Uses up the chosen items, and returns the prop tiles that they add. */
export function takeChosenItems(hall: HallServer, player: Player): number[] {
  const items = chosenOf(hall).get(player.user_id) ?? [];
  chosenOf(hall).delete(player.user_id);
  return items
    .filter((prop_id) => takeItems(hall, player, [{ prop_id, prop_num: 1 }]))
    .map((prop_id) => PROP_ITEMS[prop_id]!);
}
