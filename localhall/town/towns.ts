import type { Building, TaskStamps, Vault } from '../../src/core/wire/hall/town.ts';
import type { HallContent } from '../../src/core/wire/hallMessages.ts';
import { BuildingState, VaultAccess } from '../../src/hall/town/rules/kinds.ts';
import { buildingsIn, skillOf } from '../../src/hall/town/rules/tables.ts';
import { vipNumber } from '../../src/services/player/vipNumber.ts';
import type { Desk } from '../Desk.ts';
import { today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { balanceIn, isBot } from '../handlers/coinDesks.ts';
import { botProfileOf } from '../handlers/userOthers.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { accountLevel } from '../tables/accountLevel.ts';
import { buildList } from '../tables/buildList.ts';
import { cityList, MaxGrade } from '../tables/cityList.ts';
import { petList } from '../tables/petList.ts';

/** Counts what another player has done to the town. */
export interface Foe {
  attacks: number;
  /** The number of buildings that were destroyed. */
  demolished: number;
  raids: number;
  hammers: number;
}

/** The town of a player or a bot. It only contains plain data, because players' towns are saved in a file. */
export interface Town {
  /** The street that is being built, from 1; one more than the last street when everything is built. */
  street: number;
  buildings: Building[];
  /** The total number of stars in all streets. */
  stars: number;
  /** `coins` is what the vault contained at the time `at`, which is in seconds. It has earned more since then. */
  vault: { coins: number; at: number };
  /** How many hammers raiders can still win here today. */
  hammers: number;
  /** The day on which `hammers`, `defence`, `visits` and `visited` were last reset. */
  day: number;
  defence: number;
  visits: number;
  /** User ids of players whose vaults the player has taken coins from today. */
  visited: number[];
  /** Notices about visits, raids and attacks by other players, the newest first. */
  notices: HallContent<'townNoticeAdded'>[];
  foes: Record<number, Foe>;
  /** Points for raids and attacks in other towns. Missing in towns that were saved by older versions. */
  attackPoints?: number;
  /**
   * User ids of the last players and bots who have won against the player at the tables, the latest first. Missing in
   * towns that were saved by older versions.
   */
  winners?: number[];
  /** The last coin room in which the player has lost all coins, and who won them. */
  bankruptcy?: { room: number; winners: number[] };
  /** The player's latest raid and latest attack: whose town it was, and the results by box or building. */
  raid: { target: number; found: Record<number, HallContent<'throwRaidBomb'>> } | null;
  attack: { target: number; hit: Record<number, HallContent<'attackBuilding'>> } | null;
  /** The player's pets. The index is the pet's ID minus 1, and `until` is when the pet's power ends, in seconds. */
  pets: { grade: number; experience: number; until: number }[];
  /** When the player can give a pet free power again, in seconds. */
  freePower: number;
  medals: { seen: number[]; claimed: number[] };
  cardStars: number;
  /** When each star box can be opened again, by the box's ID. */
  starBoxes: Record<number, number>;
  /** How many cards are left in each key box, by id. They are refilled every week. */
  keyBoxes: { week: number; left: Record<number, number> };
  tasks: TaskStamps;
  /** When the reward of the daily tasks was claimed. */
  tasksPaid: number;
}

const DAILY_VISITS = 5;
/** Vaults earn more from this VIP level on, counted from 1 as players see it. */
const FIRST_BONUS_VIP = 3;
const WINNER_COUNT = 8;
/** The user IDs from which the bots that fill up the list of winners are chosen. */
const BOT_IDS = { first: 100_000, count: 399_000 };
/**
 * One in this many bots has defense cards. If all had some, no player's missile would get through, because players
 * rarely have a second one for the same town.
 */
const BOTS_PER_DEFENDED_TOWN = 7;

const botTowns = perHall(() => new Map<number, Town>());

/** The town of a player or a bot, created when first needed. Only call this for ids that pass `hasTown`. */
export function townOf(hall: HallServer, uid: number): Town {
  const player = hall.players.find(uid);
  const town = player ? playerData(player, 'town', newTown) : botTownOf(hall, uid);
  if (town.day === today()) return town;

  beginDay(town);
  if (!player) resetBotTown(town, uid);

  return town;
}

function botTownOf(hall: HallServer, uid: number): Town {
  const towns = botTowns(hall);
  const existing = towns.get(uid);
  if (existing) return existing;
  const town = createBotTown(uid);
  towns.set(uid, town);
  return town;
}

export const hasTown = (hall: HallServer, uid: number): boolean => !!hall.players.find(uid) || isBot(uid);

function beginDay(town: Town): void {
  const { defLmt } = streetOf(town);
  Object.assign(town, {
    day: today(),
    defence: defLmt,
    visits: DAILY_VISITS,
    visited: [],
    hammers: 40 + 10 * town.street,
  });
  // With nothing left to build, the building task counts as done, so that the daily reward can still be claimed.
  if (town.street > MaxGrade) town.tasks.t1 = seconds();
}

export const emptyStreet = (street: number): Building[] =>
  buildingsIn(cityList.rows.find(({ Id }) => Id === street)).map((building_id) => ({
    building_id,
    building_grade: 0,
    building_state: BuildingState.EMPTY,
  }));

/** Every day, a bot's buildings return to their initial state, and only some bots get new defense cards. */
function resetBotTown(town: Town, uid: number): void {
  town.buildings = createBotTown(uid).buildings;
  const hasCards = uid % BOTS_PER_DEFENDED_TOWN === 0;
  if (!hasCards) town.defence = 0;
}

/** Computes a bot's town from its user ID, so that it is the same every time. */
function createBotTown(uid: number): Town {
  const street = 1 + (uid % MaxGrade);
  const buildings = emptyStreet(street).map((plot, index) => botBuilding(uid, plot, index));
  let stars = starsIn(buildings);
  for (let earlierStreet = 1; earlierStreet < street; earlierStreet++) stars += starsNeeded(earlierStreet);

  // The pets always have power, so that players sometimes see one that guards a building.
  const petLevel = 1 + (uid % petList.rows.length);
  const pets = newTown().pets.map((pet) => ({ ...pet, grade: petLevel, until: Number.POSITIVE_INFINITY }));

  return { ...newTown(), street, buildings, stars, pets };
}

/** Computes a bot's building from its user ID: some buildings stand, some are damaged, and some plots are empty. */
function botBuilding(uid: number, { building_id }: Building, index: number): Building {
  const { buildLmt: topGrade } = buildingRow(building_id)!;
  const variation = Math.floor(uid / 7) + 2 * index;
  const building_grade = variation % (topGrade + 1);
  if (!building_grade) return { building_id, building_grade, building_state: BuildingState.EMPTY };
  const isDamaged = (uid + index) % 6 === 0;
  return { building_id, building_grade, building_state: isDamaged ? BuildingState.DAMAGED : BuildingState.STANDING };
}

const newTown = (): Town => ({
  street: 1,
  buildings: emptyStreet(1),
  stars: 0,
  // Because of this timestamp, the vault is full from the start: a gift for the player's first visit.
  vault: { coins: 0, at: 0 },
  hammers: 0,
  day: 0,
  defence: 0,
  visits: 0,
  visited: [],
  notices: [],
  foes: {},
  raid: null,
  attack: null,
  pets: [1, 2, 3].map(() => ({ grade: 1, experience: 0, until: 0 })),
  freePower: 0,
  medals: { seen: [], claimed: [] },
  cardStars: 0,
  starBoxes: {},
  keyBoxes: { week: 0, left: {} },
  tasks: { t1: 0, t2: 0, t3: 0, t4: 0, t5: 0 },
  tasksPaid: 0,
});

// ---- values computed from a town

export const buildingRow = (id: number) => buildList.rows.find((row) => row.Id === id);

/** The configuration of the town's current street. Once everything is built, that is the last street. */
export const streetOf = ({ street }: Pick<Town, 'street'>) => cityList.rows[Math.min(street, MaxGrade) - 1]!;

export const starsIn = (buildings: readonly Building[]): number =>
  buildings.reduce((sum, { building_grade }) => sum + building_grade, 0);

/** The number of stars that complete a street. */
export const starsNeeded = (street: number): number =>
  emptyStreet(street).reduce((sum, { building_id }) => sum + buildingRow(building_id)!.buildLmt, 0);

/** The bonus that a pet gives its owner, in percent; 0 if it has no power. */
export function petBonus({ pets }: Town, pet: number): number {
  const { grade, until } = pets[pet - 1]!;
  return until > seconds() ? skillOf(petList.rows[grade - 1]!, pet) : 0;
}

/** Whether the player's account level unlocks a part of the town (a `FunctionType`). */
export const hasUnlocked = ({ user }: Player, part: number): boolean =>
  !!accountLevel.rows.find(({ level }) => level === (user.account_level ?? 1))?.funcUnlock?.includes(part);

interface OwnerProfile {
  name: string;
  head: string;
  head_frame: number;
  vip_level: number;
  account_level: number;
}

/** The profile of a town's owner. */
export function townOwnerOf(hall: HallServer, uid: number): OwnerProfile {
  const user: Pick<OwnerProfile, 'name'> & Partial<OwnerProfile> = hall.players.find(uid)?.user ?? botProfileOf(uid);
  const { name, head = '', head_frame = 0, vip_level = 0, account_level = 1 } = user;
  return { name, head, head_frame, vip_level, account_level };
}

/**
 * Remembers who has won the last hand at this desk, in which the player has lost. Also remembers the room if the player
 * has no coins left.
 */
export function addWinners(hall: HallServer, player: Player, { players, scores, room }: Desk): void {
  const town = townOf(hall, player.user_id);
  const latest = players.filter((_, seat) => scores.at(-1)![seat]! > 0);
  town.winners = [...new Set([...latest, ...(town.winners ?? [])])].slice(0, WINNER_COUNT);

  const isBankrupt = room > 0 && !balanceIn(player, room);
  if (isBankrupt) town.bankruptcy = { room, winners: latest };
}

/**
 * User ids of those who have won against the player, the latest first. If there are only a few, bots that are always the
 * same fill up the list.
 */
export function winnersOver(hall: HallServer, uid: number): number[] {
  const bots = Array.from({ length: WINNER_COUNT }, (_, index) => {
    const scatteredNumber = 97 * uid + 1009 * index;
    return BOT_IDS.first + (scatteredNumber % BOT_IDS.count);
  });
  return [...(townOf(hall, uid).winners ?? []), ...bots].slice(0, WINNER_COUNT);
}

/**
 * The room in which the player has lost all coins to the owner of another town. 0 if the owner has only won against the
 * player, -1 if they haven't.
 */
export function roomOfDefeat(hall: HallServer, uid: number, ownerId: number): number {
  if (!winnersOver(hall, uid).includes(ownerId)) return -1;
  const { bankruptcy } = townOf(hall, uid);
  return bankruptcy?.winners.includes(ownerId) ? bankruptcy.room : 0;
}

/** By how many percent the owner's VIP level increases what the vault earns. */
export function vipBonus(hall: HallServer, uid: number): number {
  const vipLevel = vipNumber(townOwnerOf(hall, uid).vip_level);
  const levelsWithBonus = Math.max(0, vipLevel - FIRST_BONUS_VIP + 1);
  return 10 * levelsWithBonus;
}

/** The current content of a vault, which fills over time. */
export function vaultContent(hall: HallServer, uid: number): Vault {
  const town = townOf(hall, uid);
  const { vaultLmt: capacity, vaultProfit } = streetOf(town);
  const minutes = (seconds() - town.vault.at) / 60;
  const earned = minutes * vaultProfit * (1 + vipBonus(hall, uid) / 100);
  return { capacity, gold_coins_num: Math.min(capacity, Math.floor(town.vault.coins + earned)) };
}

/**
 * Returns whether a player can take coins from the vault in another town, as `VaultAccess`. The vault has to be full,
 * and the player can do this once a day in each town.
 */
export function fishingStatus(hall: HallServer, uid: number, target: number): number {
  if (townOf(hall, uid).visited.includes(target)) return VaultAccess.TOO_OFTEN;
  const { capacity, gold_coins_num } = vaultContent(hall, target);
  return gold_coins_num === capacity ? VaultAccess.OPEN : VaultAccess.NOT_FULL;
}
