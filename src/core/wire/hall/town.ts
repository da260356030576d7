import type { DefaultsOf } from '../defaultFields.ts';
import { defineMessages, push, request } from '../defineMessages.ts';
import type { Prop } from '../Prop.ts';

const BUILDING: DefaultsOf<Building> = { building_grade: 0, building_state: 0 };
const PLAYER: DefaultsOf<TownRanked> = { head: '', head_frame: 0, vip_level: 0, user_star: 0, score: 0 };

export const townMessages = defineMessages({
  /**
   * Fetches the player's own town. `rest_fish_times` and `vip_gold_add` have no defaults here, because a default of 0
   * could overwrite the values that `getVault` has returned.
   */
  getOwnTown: request(134001).returns<TownInfo>({
    user_grade: 0,
    total_grade: 0,
    user_star: 0,
    defense_card: 0,
    building_info: [BUILDING],
    gold_coins_store: { capacity: 0, gold_coins_num: 0 },
  }),
  /**
   * Changes a building of the player's town: `operate_type` 1 builds or upgrades it, 2 repairs it. The changes arrive
   * as `buildingsChanged`.
   */
  buildOrRepair: request(134002, { operate_type: 'int(2)', building_id: 'int' }),
  /**
   * Fetches how full the vault in the player's town is, the VIP bonus on its coins, and how many more times the player
   * can take coins from other towns today.
   */
  getVault: request(134003).returns<Vault & Pick<TownInfo, 'rest_fish_times' | 'vip_gold_add'>>({
    capacity: 0,
    gold_coins_num: 0,
    rest_fish_times: 0,
    vip_gold_add: 0,
  }),
  /** Takes the coins out of the town's vault. */
  emptyVault: request(134004).returns<{ total_gold: number }>({ total_gold: 0 }),
  /**
   * Attacks a building in another player's town. `result` is 2 if the attack was blocked, and 3 if a pet has blocked
   * it. The rewards are hammers, which pay for buildings.
   */
  attackBuilding: request(134005, { target_uid: 'int', building_id: 'int' }).returns<
    Omit<Building, 'building_id'> & { result: number; reward: number; pet_reward: number }
  >({ ...BUILDING, result: 0, reward: 0, pet_reward: 0 }),
  /**
   * Throws a bomb during a raid on another player's town. The reply says how many hammers (the currency for buildings)
   * the bomb and the player's pet have won. `full` is 1 for the last bomb of the raid.
   */
  throwRaidBomb: request(134006, { target_uid: 'int', index: 'int(4)' }).returns<{
    hammer_num: number;
    full: number;
    pet_reward: number;
  }>({ hammer_num: 0, full: 0, pet_reward: 0 }),
  getTownEnemies: request(134007).returns<{ list: TownFriend[] }>(),
  getOtherTown: request(134008, { t_uid: 'int' }).returns<TargetTown>({
    t_user_head: '',
    t_head_frame: 0,
    t_vip_level: 0,
    building_info: [BUILDING],
    hammer_num: 0,
    can_fish: 0,
    roomid: 0,
    att_count_all: 0,
    att_count_suss: 0,
    tuxi_count: 0,
    tuxi_hammer: 0,
  }),
  getTownNotices: request(134009, { off_line: 'int(1)' }).returns<{ list: Notice[] }>({
    list: [{ op_head: '', op_head_frame: 0, op_vip_level: 0, p_int1: 0, p_int2: 0 }],
  }),
  /**
   * Fetches the pets in the player's town. `free_power` is the time in seconds until the player can activate a pet for
   * free again.
   */
  getPets: request(134010).returns<{ pet_info: Pet[]; free_power: number }>({
    pet_info: [{ lock_state: 0, grade: 0, experience: 0, power_time: 0 }],
    free_power: 0,
  }),
  /** Activates a pet in the town for some time, for free. Only an active pet helps the player. */
  usePetFreePower: request(134011, { pet_id: 'int(3)' }).returns<{
    pet_id: number;
    power_time: number;
    free_power: number;
  }>({ power_time: 0, free_power: 0 }),
  /**
   * Uses items from the bag to keep a pet in the town active for longer. The next request uses items to give the pet
   * experience.
   */
  givePetPower: request(134012, { pet_id: 'int(3)', prop_id: 'int', prop_num: 'int(1000)' }).returns<{
    pet_id: number;
    power_time: number;
  }>({ power_time: 0 }),
  givePetExperience: request(134013, { pet_id: 'int(3)', prop_id: 'int', prop_num: 'int(1000)' }).returns<{
    pet_id: number;
    grade: number;
    experience: number;
  }>({ grade: 0, experience: 0 }),
  getMedals: request(134014).returns<{ medal: Medal[] }>({ medal: [{ card_num: 0, new_medal: 0, receive: 0 }] }),
  getTownCards: request(134015, { medal_id: 'int' }).returns<{ card: TownCard[] }>({
    card: [{ num: 0, new_card: 0, state: 0, user_prop_id: 0 }],
  }),
  /** Claims the reward for collecting all town cards of a medal. */
  claimMedal: request(134016, { medal_id: 'int' }),
  /** Uses a wild card in place of a missing town card. */
  replaceMissingTownCard: request(134017, { card_id: 'int' }),
  /** Converts spare town cards to card stars. */
  exchangeSpareTownCards: request(134020).returns<{ star: number }>({ star: 0 }),
  /** Opens a box that costs card stars (0), or ends its waiting time with hammers (1). */
  openStarBox: request(134021, { box_id: 'int', reset_cd: 'int(1)' }).returns<{ star: number; reward: Prop[] }>({
    star: 0,
    reward: [],
  }),
  /** Fetches how many card stars the spare town cards would give. */
  countSpareTownCards: request(134028).returns<{ card_num: number; star_num: number }>({ card_num: 0, star_num: 0 }),
  /** Takes coins from the full vault in another player's town. */
  takeFromOtherVault: request(134029, { target_uid: 'int' }).returns<{ coin_num: number }>({ coin_num: 0 }),
  /** Announces a raid on another player's town (1) or an attack on it (2). */
  announceTownAttack: request(134031, { ctype: 'int(2)', target_uid: 'int' }),
  /** Fetches the ranking of towns by stars (0), score (1) or gold (2). */
  getTownRanking: request(134032, { rtype: 'int(2)' }).returns<{ list: TownRanked[] }>({ list: [PLAYER] }),
  /**
   * Fetches players who have won against the player at the tables (1), attacked the player's town (2) or raided it (3).
   */
  getTownOpponents: request(134033, { ftype: 'int(3)' }).returns<{ list: TownFriend[] }>({ list: [PLAYER] }),
  /**
   * Fetches the boxes in the player's town. `paibox_retime` is the time at which the key boxes are refilled, in
   * seconds.
   */
  getTownBoxes: request(134034).returns<{ star: number; starbox: StarBox[]; paibox: KeyBox[]; paibox_retime: number }>({
    star: 0,
    starbox: [{ state: 0, remain_time: 0 }],
    paibox: [{ leftcard: 0 }],
    paibox_retime: 0,
  }),
  openKeyBox: request(134035, { paibox_id: 'int' }).returns<{ leftcard: number; reward: Prop[] }>({
    leftcard: 0,
    reward: [],
  }),
  /** Fetches the daily tasks of the town, or claims their reward if `get_reward` is 1. */
  getTownTasks: request(134036, { get_reward: 'int(1)' }).returns<{ task_info?: TaskStamps; recive_tm: number }>({
    task_info: { t1: 0, t2: 0, t3: 0, t4: 0, t5: 0 },
    recive_tm: 0,
  }),

  /** Buildings in the player's town have changed. If `change_type` is 1, the street is complete. */
  buildingsChanged: push<{
    change_type: number;
    new_user_grade: number;
    building_change: BuildingChange[];
    new_city_grade?: number;
    new_total_grade?: number;
    up_reward?: Prop[];
  }>(34701, {
    change_type: 0,
    new_user_grade: 0,
    building_change: [{ old_building_grade: 0, new_building_grade: 0, old_building_state: 0, new_building_state: 0 }],
  }),
  /** The player has won something for the town at a table: 0 hammers, 1 raid bombs, 2 attack missiles, 3 keys. */
  townItemWon: push<{ desk_id: number; type: number; num: number }>(34702, { type: 0, num: 0 }),
  /** Another player has visited, raided or attacked the player's town. */
  townNoticeAdded: push<Pick<Notice, 'op_uid' | 'op_type' | 'op_time' | 'p_int1' | 'p_int2'>>(34703, {
    p_int1: 0,
    p_int2: 0,
  }),
  /** The number of cards that defend the player's town has changed. */
  defenceCardsChanged: push<{ num: number }>(34704, { num: 0 }),
  townStarsChanged: push<{ new_user_star: number }>(34705, { new_user_star: 0 }),
});

export interface Building {
  building_id: number;
  building_grade: number;
  /** Whether the building is intact, as a value of `BuildingState`. */
  building_state: number;
}

export interface BuildingChange {
  building_id: number;
  old_building_grade: number;
  new_building_grade: number;
  old_building_state: number;
  new_building_state: number;
}

export interface Vault {
  capacity: number;
  gold_coins_num: number;
}

/** A player's own town. */
export interface TownInfo {
  /** Number of the street that is being built; one beyond the last when everything is built. */
  city_grade: number;
  city_state: number;
  /** Stars earned in the current street, and the number that completes it. */
  user_grade: number;
  total_grade: number;
  /** Stars of all streets of the town, for the ranking. */
  user_star: number;
  defense_card: number;
  building_info: Building[];
  gold_coins_store: Vault;
  /** Bonus on the coins in the vault for the player's VIP level, in percent. */
  vip_gold_add: number;
  /** How many more times the player can take coins from other players' vaults today. */
  rest_fish_times: number;
}

/** Another player's town. */
export interface TargetTown {
  target_name: string;
  t_user_head: string;
  t_head_frame: number;
  t_account_lv: number;
  t_vip_level: number;
  city_grade: number;
  building_info: Building[];
  /** Number of hammers that can be won in this town. */
  hammer_num: number;
  /**
   * Whether the player can take coins from the vault of this town: 0 if the vault isn't full yet, -1 if the player has
   * already taken coins from it too many times today.
   */
  can_fish: number;
  /**
   * The coin room in which the player lost their last coins to the owner of this town. 0 if the owner has won against
   * the player, but didn't take their last coins; -1 if the owner hasn't won against them.
   */
  roomid: number;
  /**
   * How many times the owner of this town has attacked the player's town, and how many buildings they have destroyed
   * there.
   */
  att_count_all: number;
  att_count_suss: number;
  /**
   * How many times the owner of this town has raided the player's town, and how many hammers (the currency for
   * buildings) they took.
   */
  tuxi_count: number;
  tuxi_hammer: number;
  /**
   * The boxes that the player has already opened in this town during an unfinished raid, and the hammers found in each.
   */
  tuxi_found?: { index: number; hammer_num: number }[];
}

export interface Notice {
  op_uid: number;
  op_name: string;
  op_head: string;
  op_head_frame: number;
  op_city_grade: number;
  op_account_level: number;
  op_vip_level: number;
  /** What another player has done in the town, as a value of `NoticeKind`. */
  op_type: number;
  /** When the other player visited the town, in seconds. */
  op_time: number;
  p_int1: number;
  p_int2: number;
}

export interface TownFriend {
  uid: number;
  name: string;
  head: string;
  head_frame: number;
  city_grade: number;
  user_star: number;
}

export interface TownRanked extends TownFriend {
  vip_level: number;
  account_level: number;
  score: number;
}

export interface Pet {
  pet_id: number;
  /** 0 if the pet is locked. */
  lock_state: number;
  grade: number;
  experience: number;
  /** How much longer the pet stays active, in seconds. */
  power_time: number;
}

export interface Medal {
  medal_id: number;
  /** How many of the medal's town cards the player has. */
  card_num: number;
  new_medal: number;
  /** 1 once the player has claimed the medal's reward. */
  receive: number;
}

export interface TownCard {
  card_id: number;
  /** How many of this town card the player has. */
  num: number;
  new_card: number;
  /** 1 if a wild card can be used in place of this town card. */
  state: number;
  user_prop_id: number;
}

/** A box in the town that is opened with card stars. */
export interface StarBox {
  starbox_id: number;
  /** State of the box: 0 locked, 1 cooling down, 2 ready. */
  state: number;
  /** Remaining time until the box can be opened, in seconds. */
  remain_time: number;
}

/** A box in the town that is opened with keys. */
export interface KeyBox {
  paibox_id: number;
  leftcard: number;
}

/** When the player last completed each of the town's five daily tasks, in seconds. */
export type TaskStamps = Record<'t1' | 't2' | 't3' | 't4' | 't5', number>;
