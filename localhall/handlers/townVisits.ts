import type { HallContent } from '../../src/core/wire/hallMessages.ts';
import { Hit, NoticeKind, Pet, TownAction, TownItemID, VaultAccess } from '../../src/hall/town/rules/kinds.ts';
import { canBeAttacked } from '../../src/hall/town/rules/streets.ts';
import { ChangeReason } from '../changeReasons.ts';
import { NO_SUCH_PLAYER } from '../errorIds.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { withItemRecords } from '../itemRecords.ts';
import { COINS } from '../items.ts';
import { type Player, seconds } from '../Players.ts';
import { randomBelow } from '../random.ts';
import { TownError } from '../tables/townErrors.ts';
import { addFirstVisits } from '../town/firstGuests.ts';
import { petBonus, streetOf, type Town } from '../town/Town.ts';
import { addTownNotice, attackBuilding, recordDeed, takeFromVault } from '../town/townChanges.ts';
import { fishingStatus, hasTown, townOf, townOwnerOf, winnersOver } from '../town/towns.ts';
import { addItems, countOf, storeItems, takeItems } from './bagItems.ts';

const BOMBS_PER_RAID = 3;
/** On average, one in this many boxes is empty. */
const BOXES_PER_EMPTY = 5;

/** The item that a player needs to raid another player's town, or to attack it, and the error if they have none. */
const REQUIRED_ITEMS: Record<number, readonly [item: number, error: number] | undefined> = {
  [TownAction.RAID]: [TownItemID.TownItem_TuxiCard, TownError.NO_BOMB],
  [TownAction.ATTACK]: [TownItemID.TownItem_AttCard, TownError.NO_MISSILE],
};

/**
 * Gives the player hammers that the reply reports. Unlike `addItems`, this doesn't report them again at the next login
 * if the reply got lost, because the client then repeats the request.
 */
function giveHammers(hall: HallServer, player: Player, prop_num: number): void {
  if (prop_num) storeItems(hall, player, [{ prop_id: TownItemID.TownItem_Chuizi, prop_num }]);
}

/** How many hammers are in a box that the player opens in a raid. Some boxes are empty. */
function hammersInBox({ street, hammers }: Town): number {
  const isEmpty = randomBelow(BOXES_PER_EMPTY) === 0;
  if (isEmpty) return 0;
  return Math.min(hammers, 3 + randomBelow(6 + 2 * streetOf({ street }).Id));
}

/** How many hammers an attack on a building brings. There are fewer if a card or a pet has blocked it. */
const hammersForAttack = (result: number): number =>
  result === Hit.THROUGH ? 10 + randomBelow(11) : 2 + randomBelow(4);

/** How many hammers the pet adds to those that were won. */
const petReward = (town: Town, pet: number, hammers: number): number =>
  Math.ceil((hammers * petBonus(town, pet)) / 100);

/** User ids of the players who have attacked (or raided) this player's town, the most frequent first. */
function foesOf(hall: HallServer, uid: number, action: 'attacks' | 'raids'): number[] {
  const town = townOf(hall, uid);
  addFirstVisits(town);
  return Object.entries(town.foes)
    .filter(([, deeds]) => deeds[action] > 0)
    .sort(([, a], [, b]) => b[action] - a[action])
    .map(([foeId]) => Number(foeId));
}

/** By the `ftype` of `getTownOpponents`: players who have won against the player, attacked their town, or raided it. */
const OPPONENT_LISTS: Record<number, ((hall: HallServer, uid: number) => number[]) | undefined> = {
  1: winnersOver,
  2: (hall, uid) => foesOf(hall, uid, 'attacks'),
  3: (hall, uid) => foesOf(hall, uid, 'raids'),
};

export const handlers = withItemRecords(ChangeReason.TOWN, {
  announceTownAttack: ({ hall, player, fields: { ctype: action, target_uid } }) => {
    if (!hasTown(hall, target_uid)) return refuse(NO_SUCH_PLAYER);
    if (target_uid === player.user_id) return refuse(TownError.OWN_TOWN);

    const [item, error] = REQUIRED_ITEMS[action] ?? [0, TownError.NOT_ANNOUNCED];
    if (!countOf(player, item)) return refuse(error);

    const town = townOf(hall, player.user_id);
    // Any new action ends the last raid, and its remaining bombs are lost.
    town.raid = action === TownAction.RAID ? { target: target_uid, found: {} } : null;
    if (action === TownAction.ATTACK) town.attack = { target: target_uid, hit: {} };

    return {};
  },

  throwRaidBomb: ({ hall, player, fields: { target_uid, index } }) => {
    const ownTown = townOf(hall, player.user_id);
    if (ownTown.raid?.target !== target_uid) return refuse(TownError.NOT_ANNOUNCED);

    const { found } = ownTown.raid;
    // Returns the same result again if the client repeats the request because the reply got lost.
    if (found[index]) return found[index];

    const openedBoxes = Object.values(found);
    const isOver = openedBoxes.some(({ full }) => full);
    if (isOver) return refuse(TownError.NOT_ANNOUNCED);

    // The player pays for the whole raid with its first bomb.
    const isFirstBomb = !openedBoxes.length;
    const price = { prop_id: TownItemID.TownItem_TuxiCard, prop_num: 1 };
    if (isFirstBomb && !takeItems(hall, player, [price])) return refuse(TownError.NO_BOMB);

    const targetTown = townOf(hall, target_uid);
    const hammer_num = hammersInBox(targetTown);
    targetTown.hammers -= hammer_num;

    // With the last bomb, the player's pet brings more hammers, depending on how many the whole raid has brought.
    const isLastBomb = openedBoxes.length + 1 === BOMBS_PER_RAID || !targetTown.hammers;
    const hammersOfRaid = openedBoxes.reduce((sum, box) => sum + box.hammer_num, hammer_num);
    const pet_reward = isLastBomb ? petReward(ownTown, Pet.RAID, hammersOfRaid) : 0;
    targetTown.hammers = Math.max(0, targetTown.hammers - pet_reward);

    const hammersWon = hammer_num + pet_reward;
    giveHammers(hall, player, hammersWon);
    ownTown.tasks.t3 = seconds();

    // The owner is notified at the first bomb, because the player may leave before the last one.
    if (isFirstBomb)
      addTownNotice(hall, target_uid, player.user_id, NoticeKind.RAIDED, { raids: 1, hammers: hammersWon });
    else recordDeed(targetTown, player.user_id, { hammers: hammersWon });

    found[index] = { hammer_num, full: Number(isLastBomb), pet_reward };
    return found[index];
  },

  attackBuilding: ({ hall, player, fields: { target_uid, building_id } }) => {
    const ownTown = townOf(hall, player.user_id);
    if (ownTown.attack?.target !== target_uid) return refuse(TownError.NOT_ANNOUNCED);

    const { hit } = ownTown.attack;
    if (hit[building_id]) return hit[building_id];
    if (Object.keys(hit).length) return refuse(TownError.NOT_ANNOUNCED);

    const building = townOf(hall, target_uid).buildings.find((building) => building.building_id === building_id);
    if (!building || !canBeAttacked(building)) return refuse(TownError.CAN_NOT_BE_ATTACKED);

    const missile = { prop_id: TownItemID.TownItem_AttCard, prop_num: 1 };
    if (!takeItems(hall, player, [missile])) return refuse(TownError.NO_MISSILE);

    const result = attackBuilding(hall, target_uid, building, player.user_id);
    const reward = hammersForAttack(result);
    const pet_reward = petReward(ownTown, Pet.ATTACK, reward);

    giveHammers(hall, player, reward + pet_reward);
    ownTown.tasks.t2 = seconds();

    const { building_grade, building_state } = building;
    const response: HallContent<'attackBuilding'> = { building_grade, building_state, result, reward, pet_reward };
    hit[building_id] = response;

    return response;
  },

  takeFromOtherVault: ({ hall, player, fields: { target_uid } }) => {
    if (!hasTown(hall, target_uid)) return refuse(NO_SUCH_PLAYER);
    if (target_uid === player.user_id) return refuse(TownError.OWN_TOWN);

    const ownTown = townOf(hall, player.user_id);
    if (!ownTown.visits) return refuse(TownError.NO_VISITS);

    const status = fishingStatus(hall, player.user_id, target_uid);
    if (status === VaultAccess.NOT_FULL) return refuse(TownError.VAULT_NOT_FULL);
    if (status !== VaultAccess.OPEN) return refuse(TownError.TOO_OFTEN);

    ownTown.raid = null;
    ownTown.visits--;
    ownTown.visited.push(target_uid);
    ownTown.tasks.t4 = seconds();

    const coin_num = takeFromVault(hall, target_uid, player.user_id);
    addItems(hall, player, [{ prop_id: COINS, prop_num: coin_num }]);

    return { coin_num };
  },

  getTownOpponents: ({ hall, player, fields: { ftype: listType } }) => {
    const uids = OPPONENT_LISTS[listType]?.(hall, player.user_id) ?? [];
    const list = uids.map((uid) => {
      const town = townOf(hall, uid);
      const { name, head, head_frame } = townOwnerOf(hall, uid);
      return { uid, name, head, head_frame, city_grade: streetOf(town).Id, user_star: town.stars };
    });

    return { list };
  },
});
