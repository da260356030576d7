import { clock } from '../../src/engine/clock.ts';
import { NoticeKind } from '../../src/hall/town/rules/kinds.ts';
import { canBeAttacked } from '../../src/hall/town/rules/streets.ts';
import type { HallServer } from '../HallServer.ts';
import { botIds } from '../handlers/coinDesks.ts';
import { perHall } from '../perHall.ts';
import { randomBelow, randomItem } from '../random.ts';
import { addTownNotice, attackBuilding, takeFromVault } from './townChanges.ts';
import { townOf, vaultContent } from './towns.ts';

export const raidDelays = {
  /** How long after a player opens their town a bot raids it, in milliseconds. */
  pace: 90_000,
  /** How long a town isn't raided again after a raid, in milliseconds. */
  rest: 1_800_000,
};

/** User ids of players whose town a raider is about to visit, or has just visited. */
const recentlyRaided = perHall(() => new Set<number>());

/** After a while, a bot raids the player's town, if the player is still online to see it. */
export function attractRaider(hall: HallServer, uid: number): void {
  const recentUids = recentlyRaided(hall);
  if (recentUids.has(uid)) return;

  recentUids.add(uid);
  clock.after(raidDelays.pace, () => {
    if (hall.isOnline(uid)) raidTown(hall, uid, botIds(1)[0]!);
  });
  // The client requests the vault every minute while the town is open. Without this pause, each request would bring
  // another raider, and the player couldn't keep up with repairs.
  clock.after(raidDelays.pace + raidDelays.rest, () => recentUids.delete(uid));
}

/** Lets a bot take coins, attack a building or take hammers, whichever is possible and chosen by chance. */
function raidTown(hall: HallServer, uid: number, raider: number): void {
  const { capacity, gold_coins_num } = vaultContent(hall, uid);
  const isVaultFull = gold_coins_num === capacity;
  const wantsCoins = isVaultFull && randomBelow(2) > 0;
  if (wantsCoins) {
    takeFromVault(hall, uid, raider);
    return;
  }

  const targets = townOf(hall, uid).buildings.filter(canBeAttacked);
  const wantsToAttack = targets.length > 0 && randomBelow(3) > 0;
  if (wantsToAttack) {
    attackBuilding(hall, uid, randomItem(targets), raider);
    return;
  }

  const hammers = 3 + randomBelow(8);
  addTownNotice(hall, uid, raider, NoticeKind.RAIDED, { raids: 1, hammers });
}
