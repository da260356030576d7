import type { Building, BuildingChange } from '../../src/core/wire/hall/town.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { BuildingState, Hit, NoticeKind, Pet, TownChangeType } from '../../src/hall/town/rules/kinds.ts';
import type { HallServer } from '../HallServer.ts';
import { addItems, type Prop } from '../handlers/bagItems.ts';
import { seconds } from '../Players.ts';
import { randomBelow } from '../random.ts';
import { MaxGrade } from '../tables/cityList.ts';
import { drawTownCards } from './drawTownCards.ts';
import { buildingRow, emptyStreet, type Foe, petBonus, starsIn, starsNeeded, type Town } from './Town.ts';
import { townOf, vaultContent } from './towns.ts';

/** Number of cards that the player gets for a completed street, and the minimum number of stars on the last one. */
const STREET_CARDS = { count: 3, minStars: 2 };
const MAX_NOTICES = 10;
/** The share of a vault's coins that a visitor takes. */
const TAKEN_SHARE = 0.2;
/** Points that a player gets for each building destroyed in another town, and for each raid. */
const [DEMOLITION_POINTS, RAID_POINTS] = [3, 1];

/** Changes a building's grade and state, and returns the change. */
function changeBuilding(town: Town, id: number, building_grade: number, building_state: number): BuildingChange {
  const building = town.buildings.find(({ building_id }) => building_id === id)!;
  const change = {
    building_id: id,
    old_building_grade: building.building_grade,
    new_building_grade: building_grade,
    old_building_state: building.building_state,
    new_building_state: building_state,
  };

  Object.assign(building, { building_grade, building_state });
  return change;
}

const isFinished = ({ building_id, building_grade, building_state }: Building): boolean =>
  building_state === BuildingState.STANDING && building_grade === buildingRow(building_id)!.buildLmt;

/**
 * Builds, enlarges or repairs a building. If this completes the street, the next street opens, and the player gets
 * cards.
 */
export function workAtBuilding(
  hall: HallServer,
  uid: number,
  { building_id, building_grade, building_state }: Building,
): void {
  const town = townOf(hall, uid);
  const isRepair = building_state === BuildingState.DAMAGED;
  const newGrade = isRepair ? building_grade : building_grade + 1;
  const building_change = [changeBuilding(town, building_id, newGrade, BuildingState.STANDING)];

  if (!isRepair) {
    town.stars++;
    hall.push(uid, Hall.townStarsChanged, { new_user_star: town.stars });
  }

  const changes = { new_user_grade: starsIn(town.buildings), building_change };
  const isStreetComplete = town.buildings.every(isFinished);
  if (!isStreetComplete) {
    hall.push(uid, Hall.buildingsChanged, { change_type: TownChangeType.BUILDINGS, ...changes });
    return;
  }

  const cards = openNextStreet(hall, uid);
  hall.push(uid, Hall.buildingsChanged, {
    change_type: TownChangeType.STREET_COMPLETED,
    ...changes,
    new_city_grade: town.street,
    new_total_grade: starsNeeded(town.street),
    up_reward: cards,
  });
}

/**
 * Opens the player's next street and returns the cards won for the completed one. If that was the last street, its
 * buildings stay.
 */
function openNextStreet(hall: HallServer, uid: number): Prop[] {
  const town = townOf(hall, uid);
  town.street++;

  const reward = drawTownCards(town.street, STREET_CARDS.count, STREET_CARDS.minStars);
  const player = hall.players.find(uid);
  if (player) addItems(hall, player, reward);

  const nextBuildings = emptyStreet(town.street);
  if (nextBuildings.length) town.buildings = nextBuildings;

  return reward;
}

/** Records what another player has done to a town, gives that player their points for it, and notifies the owner. */
export function addTownNotice(
  hall: HallServer,
  uid: number,
  op_uid: number,
  op_type: number,
  deed: Partial<Foe> = {},
): void {
  const town = townOf(hall, uid);
  const notice = { op_uid, op_type, op_time: seconds(), p_int1: deed.hammers ?? 0, p_int2: 0 };
  town.notices = [notice, ...town.notices].slice(0, MAX_NOTICES);
  recordDeed(town, op_uid, deed);
  addAttackPoints(townOf(hall, op_uid), deed);
  hall.push(uid, Hall.townNoticeAdded, notice);
}

function addAttackPoints(town: Town, { demolished = 0, raids = 0 }: Partial<Foe>): void {
  town.attackPoints = (town.attackPoints ?? 0) + DEMOLITION_POINTS * demolished + RAID_POINTS * raids;
}

/** Adds another player's actions to the town's record of that player, without notifying the owner. */
export function recordDeed(town: Town, op_uid: number, deed: Partial<Foe>): void {
  town.foes[op_uid] ??= { attacks: 0, demolished: 0, raids: 0, hammers: 0 };
  const foe = town.foes[op_uid];
  for (const [field, count] of Object.entries(deed) as [keyof Foe, number][]) foe[field] += count;
}

/** Fires a missile at a building, unless something blocks it. Returns one of `Hit`. */
export function attackBuilding(hall: HallServer, uid: number, building: Building, visitorId: number): number {
  const town = townOf(hall, uid);
  // Players who have built everything can't be attacked any more.
  if (town.street > MaxGrade) return Hit.BLOCKED;
  if (town.defence > 0) {
    town.defence--;
    hall.push(uid, Hall.defenceCardsChanged, { num: town.defence });
    addTownNotice(hall, uid, visitorId, NoticeKind.DEFENDED, { attacks: 1 });
    return Hit.BLOCKED;
  }

  const isBlockedByPet = randomBelow(100) < petBonus(town, Pet.DEFENCE);
  if (isBlockedByPet) {
    addTownNotice(hall, uid, visitorId, NoticeKind.DEFENDED, { attacks: 1 });
    return Hit.GUARDED;
  }

  // The first hit damages a building, the next one destroys it.
  const isDestroyed = building.building_state === BuildingState.DAMAGED;
  if (isDestroyed) destroyBuilding(hall, uid, building);
  else damageBuilding(hall, uid, building);
  addTownNotice(hall, uid, visitorId, NoticeKind.ATTACKED, { attacks: 1, demolished: Number(isDestroyed) });

  return Hit.THROUGH;
}

function damageBuilding(hall: HallServer, uid: number, { building_id, building_grade }: Building): void {
  const town = townOf(hall, uid);
  const change = changeBuilding(town, building_id, building_grade, BuildingState.DAMAGED);
  pushDamage(hall, uid, change);
}

/** Removes a building, and its stars from the player's total. */
function destroyBuilding(hall: HallServer, uid: number, { building_id, building_grade }: Building): void {
  const town = townOf(hall, uid);
  const change = changeBuilding(town, building_id, 0, BuildingState.DESTROYED);
  town.stars -= building_grade;
  pushDamage(hall, uid, change);
  if (building_grade) hall.push(uid, Hall.townStarsChanged, { new_user_star: town.stars });
}

function pushDamage(hall: HallServer, uid: number, change: BuildingChange): void {
  const new_user_grade = starsIn(townOf(hall, uid).buildings);
  const building_change = [change];
  hall.push(uid, Hall.buildingsChanged, { change_type: TownChangeType.BUILDINGS, new_user_grade, building_change });
}

/** Lets a visitor take coins from a vault. Returns how many they got. */
export function takeFromVault(hall: HallServer, uid: number, visitorId: number): number {
  const { gold_coins_num } = vaultContent(hall, uid);
  const takenCoins = Math.floor(gold_coins_num * TAKEN_SHARE);
  townOf(hall, uid).vault = { coins: gold_coins_num - takenCoins, at: seconds() };
  addTownNotice(hall, uid, visitorId, NoticeKind.VISITED);
  return takenCoins;
}
