import type { Building, TaskStamps, TownPushes, Vault } from '../../src/core/wire/hall/town.ts';
import type { HallContent } from '../../src/core/wire/hallMessages.ts';
import { BuildingState } from '../../src/hall/town/rules/kinds.ts';
import { buildingsIn, MaxGrade, skillOf } from '../../src/hall/town/rules/tables.ts';
import { vipNumber } from '../../src/services/player/vipNumber.ts';
import { today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { isComputer } from '../handlers/coinDesks.ts';
import { computer } from '../handlers/userOthers.ts';
import { own, type Player, seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { accountLevel } from '../tables/accountLevel.ts';
import { buildList } from '../tables/buildList.ts';
import { cityList } from '../tables/cityList.ts';
import { petList } from '../tables/petList.ts';

/** What a player has done in the town of another. */
export interface Foe {
  attacks: number;
  /** Buildings that went down. */
  demolished: number;
  raids: number;
  hammers: number;
}

/** The town of a player, or of a computer player. Plain data: a player's lies in a file. */
export interface Town {
  /** One beyond the last street once all is built. */
  street: number;
  buildings: Building[];
  /** Of all streets. */
  stars: number;
  vault: { coins: number; at: number };
  /** What raiders can still win here. */
  hammers: number;
  /** All below, down to `visited`, begins anew on another day. */
  day: number;
  defence: number;
  visits: number;
  /** Whose vaults he has taken from. */
  visited: number[];
  /** Newest first. */
  notices: TownPushes[34703][];
  foes: Record<number, Foe>;
  /** The raid and the attack that he has announced last: in whose town, and by box or building what came of it. */
  raid: { target: number; found: Record<number, HallContent<134006>> } | null;
  attack: { target: number; hit: Record<number, HallContent<134005>> } | null;
  /** By id less one; `until` is the second in which the power ends. */
  pets: { grade: number; experience: number; until: number }[];
  /** When there is free power again. */
  freePower: number;
  medals: { seen: number[]; claimed: number[] };
  cardStars: number;
  /** By id, when a star box can be opened again. */
  starBoxes: Record<number, number>;
  /** By id, the cards left in a key box; filled again in another week. */
  keyBoxes: { week: number; left: Record<number, number> };
  tasks: TaskStamps;
  /** When the reward of the daily tasks was claimed. */
  tasksPaid: number;
}

const VISITS = 5;
/** The town opens at this account level, and VIPs earn more from this one on. */
const FIRST_LEVEL = 3;
const VIP_GAIN = 3;
const WINNERS = 8;

const computerTowns = perHall(() => new Map<number, Town>());

/** Everybody's, made at first use. Only of ids that `hasTown`. */
export function townOf(hall: HallServer, uid: number): Town {
  const player = hall.players.find(uid);
  const towns = computerTowns(hall);
  if (!player && !towns.has(uid)) towns.set(uid, builtBy(uid));
  const town = player ? own(player, 'town', newTown) : towns.get(uid)!;
  if (town.day === today()) return town;
  // By the morning computer players have built everything up again.
  if (!player) town.buildings = builtBy(uid).buildings;
  beginDay(town);
  return town;
}

export const hasTown = (hall: HallServer, uid: number): boolean => !!hall.players.find(uid) || isComputer(uid);

function beginDay(town: Town): void {
  const { defLmt } = streetOf(town);
  Object.assign(town, { day: today(), defence: defLmt, visits: VISITS, visited: [], hammers: 40 + 10 * town.street });
  // Nothing is left to build, and the other tasks of the day are still worth their reward.
  if (town.street > MaxGrade) town.tasks.t1 = seconds();
}

export const emptyStreet = (street: number): Building[] =>
  buildingsIn(cityList.rows.find(({ Id }) => Id === street)).map((building_id) => ({
    building_id,
    building_grade: 0,
    building_state: BuildingState.EMPTY,
  }));

/** What a computer player has come to, the same every time. */
function builtBy(uid: number): Town {
  const street = 1 + (uid % MaxGrade);
  const buildings = emptyStreet(street).map((building, at) => {
    const { buildLmt } = buildingRow(building.building_id)!;
    // Some stand, some are damaged, and some plots are free.
    const building_grade = (Math.floor(uid / 7) + 2 * at) % (buildLmt + 1);
    const isDamaged = building_grade > 0 && (uid + at) % 6 === 0;
    const whole = building_grade ? BuildingState.STANDING : BuildingState.EMPTY;
    return { ...building, building_grade, building_state: isDamaged ? BuildingState.DAMAGED : whole };
  });
  const before = cityList.rows.filter(({ Id }) => Id < street).reduce((sum, { Id }) => sum + starsNeeded(Id), 0);
  return { ...newTown(), street, buildings, stars: before + starsIn(buildings) };
}

const newTown = (): Town => ({
  street: 1,
  buildings: emptyStreet(1),
  stars: 0,
  // Full by now: the first visit begins with a gift.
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

// ---- what follows from it

export const buildingRow = (id: number) => buildList.rows.find((row) => row.Id === id);

/** Beyond the last street that one goes on. */
export const streetOf = ({ street }: Pick<Town, 'street'>) => cityList.rows[Math.min(street, MaxGrade) - 1]!;

export const starsIn = (buildings: readonly Building[]): number =>
  buildings.reduce((sum, { building_grade }) => sum + building_grade, 0);

/** Stars that complete a street. */
export const starsNeeded = (street: number): number =>
  emptyStreet(street).reduce((sum, { building_id }) => sum + buildingRow(building_id)!.buildLmt, 0);

/** What a pet adds for its owner, in percent; nothing without power. */
export function petSkill({ pets }: Town, pet: number): number {
  const { grade, until } = pets[pet - 1]!;
  return until > seconds() ? skillOf(petList.rows[grade - 1]!, pet) : 0;
}

/** Whether a player's account level opens a part of the town, which is a `FunctionType`. */
export const hasOpen = ({ user }: Player, part: number): boolean =>
  !!accountLevel.rows.find(({ level }) => level === (user.account_level ?? 1))?.funcUnlock?.includes(part);

interface Person {
  name: string;
  head: string;
  head_frame: number;
  vip_level: number;
  account_level: number;
}

/** Who lives there. */
export function personOf(hall: HallServer, uid: number): Person {
  const made = { ...computer(uid), head_frame: 0, vip_level: uid % 6, account_level: FIRST_LEVEL + (uid % 12) };
  const user = hall.players.find(uid)?.user ?? made;
  const { name, head = '', head_frame = 0, vip_level, account_level = 1 } = user;
  return { name, head, head_frame, vip_level: Number(vip_level ?? 0), account_level };
}

/** Computer players that he has met at the tables, always the same. */
export const winnersOver = (uid: number): number[] =>
  Array.from({ length: WINNERS }, (_, at) => 100_000 + ((97 * uid + 1009 * at) % 399_000));

/** What his VIP level adds to what the vault earns, in percent. */
export const vipGain = (hall: HallServer, uid: number): number =>
  10 * Math.max(0, vipNumber(personOf(hall, uid).vip_level) - VIP_GAIN + 1);

/** The vault fills by the minute. */
export function vaultOf(hall: HallServer, uid: number): Vault {
  const town = townOf(hall, uid);
  const { vaultLmt: capacity, vaultProfit } = streetOf(town);
  const minutes = (seconds() - town.vault.at) / 60;
  const earned = minutes * vaultProfit * (1 + vipGain(hall, uid) / 100);
  return { capacity, gold_coins_num: Math.min(capacity, Math.floor(town.vault.coins + earned)) };
}

/** Whether a player can take coins in a town: 0 while its vault isn't full, -1 when he has done so today. */
export function canFish(hall: HallServer, uid: number, target: number): number {
  if (townOf(hall, uid).visited.includes(target)) return -1;
  const { capacity, gold_coins_num } = vaultOf(hall, target);
  return Number(gold_coins_num === capacity);
}
