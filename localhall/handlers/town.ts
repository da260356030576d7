/*
 * Answers requests about a player's own town and the towns of others, and reacts to finished
 * games. Building costs hammers, the vault turns into coins, and a visit to another town combines
 * its state with the visitor's own record of attacks and raids there. Nearly everything is read
 * from and written to the object that `townOf` returns, so a change made by one handler shows in
 * the next answer.
 */
import { FunctionType } from '../../src/core/config/FunctionType.ts';
import type { TargetTown } from '../../src/core/wire/hall/town.ts';
import { costOf, Work, workAt } from '../../src/hall/town/rules/costs.ts';
import { TownItemID } from '../../src/hall/town/rules/kinds.ts';
import { ChangeReason } from '../changeReasons.ts';
import { NO_SUCH_PLAYER } from '../errorIds.ts';
import { refuse } from '../handler.ts';
import { withItemRecords } from '../itemRecords.ts';
import { COINS } from '../items.ts';
import { seconds } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { TownError } from '../tables/townErrors.ts';
import { addFirstVisits } from '../town/firstGuests.ts';
import { buildingRow, starsIn, starsNeeded, streetOf, type Town } from '../town/Town.ts';
import { workAtBuilding } from '../town/townChanges.ts';
import { attractRaider } from '../town/townRaiders.ts';
import { giveTownReward } from '../town/townReward.ts';
import {
  addWinners,
  fishingStatus,
  hasTown,
  hasUnlocked,
  roomOfDefeat,
  townOf,
  townOwnerOf,
  vaultContent,
  vipBonus,
} from '../town/towns.ts';
import { addItems, takeItems } from './bagItems.ts';

export const events: PlayerEvents = {
  played: (hall, player, desk, score) => {
    // The town reward depends only on the town being unlocked, not on the result, so losers get it
    // as well.
    if (hasUnlocked(player, FunctionType.town)) giveTownReward(hall, player, desk.id);
    // Only a negative score counts as a defeat; a score of 0 records no winners. This doesn't
    // depend on the town being unlocked.
    if (score < 0) addWinners(hall, player, desk);
  },
};

/** The boxes that the player has opened in this town in a raid that isn't finished; undefined if there are none. */
function openedBoxes({ raid }: Town, target: number): TargetTown['tuxi_found'] {
  // The player's town holds a single raid. If it was aimed at another town, its boxes mustn't show
  // up here.
  if (raid?.target !== target) return undefined;

  const openedEntries = Object.entries(raid.found);
  // One full box is enough to end the raid.
  const isFinished = openedEntries.some(([, { full }]) => full);
  if (!openedEntries.length || isFinished) return undefined;

  // The boxes are keyed by index, which `Object.entries` gives as a string. A box found at 2 with
  // 5 hammers becomes `{ index: 2, hammer_num: 5 }`.
  return openedEntries.map(([index, { hammer_num }]) => ({ index: Number(index), hammer_num }));
}

/**
 * The wrapper gets the town as the reason for the item changes of these handlers.
 */
export const handlers = withItemRecords(ChangeReason.TOWN, {
  getOwnTown: ({ hall, player: { user_id } }) => {
    const town = townOf(hall, user_id);
    return {
      city_grade: town.street,
      city_state: 0,
      user_grade: starsIn(town.buildings),
      total_grade: starsNeeded(streetOf(town).Id),
      user_star: town.stars,
      defense_card: town.defence,
      building_info: town.buildings,
      gold_coins_store: vaultContent(hall, user_id),
      vip_gold_add: vipBonus(hall, user_id),
      rest_fish_times: town.visits,
    };
  },

  buildOrRepair: ({ hall, player, fields: { building_id, operate_type } }) => {
    const town = townOf(hall, player.user_id);
    const building = town.buildings.find((building) => building.building_id === building_id);
    if (!building) return refuse(TownError.NO_SUCH_BUILDING);

    const row = buildingRow(building_id)!;
    const work = workAt(building, row);
    // The client says which work it expects. If the building needs another kind by now, for
    // example a repair instead of the next stage, the request is refused before any hammers are
    // taken.
    if (work === Work.NONE || work !== operate_type) return refuse(TownError.NOTHING_TO_DO);

    // The price has to be worked out before `workAtBuilding` is called with the building, because
    // it depends on the building's present state.
    const hammers = { prop_id: TownItemID.TownItem_Chuizi, prop_num: costOf(building, row) };
    if (!takeItems(hall, player, [hammers])) return refuse(TownError.NO_HAMMERS);

    workAtBuilding(hall, player.user_id, building);
    // Stamps the building task with the current time. `getTownTasks` compares the day of this
    // stamp with today.
    town.tasks.t1 = seconds();

    return {};
  },

  getVault: ({ hall, player: { user_id } }) => {
    // Must happen before the first raid, because a town that has been raided gets no first visits any more.
    addFirstVisits(townOf(hall, user_id));
    // Comes before the reply is put together, so the vault and visits below are read after
    // anything that the raider changes.
    attractRaider(hall, user_id);
    return {
      ...vaultContent(hall, user_id),
      rest_fish_times: townOf(hall, user_id).visits,
      vip_gold_add: vipBonus(hall, user_id),
    };
  },

  emptyVault: ({ hall, player }) => {
    // Read before the vault is reset below, because the same amount is paid out and reported. An
    // empty vault is refused and keeps its old time stamp.
    const { gold_coins_num: total_gold } = vaultContent(hall, player.user_id);
    if (!total_gold) return refuse(TownError.EMPTY_VAULT);
    townOf(hall, player.user_id).vault = { coins: 0, at: seconds() };
    addItems(hall, player, [{ prop_id: COINS, prop_num: total_gold }]);
    return { total_gold };
  },

  getOtherTown: ({ hall, player, fields: { t_uid } }) => {
    // Comes before the other lookups, so an unknown id never reaches `townOf` here.
    if (!hasTown(hall, t_uid)) return refuse(NO_SUCH_PLAYER);

    const town = townOf(hall, t_uid);
    const owner = townOwnerOf(hall, t_uid);
    // The record is kept in the visitor's town, by the id of the other town. It is absent if there
    // is none yet, so the counts below fall back to 0.
    const foe = townOf(hall, player.user_id).foes[t_uid];

    return {
      target_name: owner.name,
      t_user_head: owner.head,
      t_head_frame: owner.head_frame,
      t_account_lv: owner.account_level,
      t_vip_level: owner.vip_level,
      city_grade: streetOf(town).Id,
      building_info: town.buildings,
      hammer_num: town.hammers,
      can_fish: fishingStatus(hall, player.user_id, t_uid),
      roomid: roomOfDefeat(hall, player.user_id, t_uid),
      att_count_all: foe?.attacks ?? 0,
      att_count_suss: foe?.demolished ?? 0,
      tuxi_count: foe?.raids ?? 0,
      tuxi_hammer: foe?.hammers ?? 0,
      tuxi_found: openedBoxes(townOf(hall, player.user_id), t_uid),
    };
  },
});
