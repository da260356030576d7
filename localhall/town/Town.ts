import type { Building, TaskStamps } from '../../src/core/wire/hall/town.ts';
import type { HallContent } from '../../src/core/wire/hallMessages.ts';
import { BuildingState } from '../../src/hall/town/rules/kinds.ts';
import { buildingsIn, skillOf } from '../../src/hall/town/rules/tables.ts';
import { seconds } from '../Players.ts';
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

export const newTown = (): Town => ({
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

// ---- streets and their buildings

export const emptyStreet = (street: number): Building[] =>
  buildingsIn(cityList.rows.find(({ Id }) => Id === street)).map((building_id) => ({
    building_id,
    building_grade: 0,
    building_state: BuildingState.EMPTY,
  }));

export const buildingRow = (id: number) => buildList.rows.find((row) => row.Id === id);

/** The configuration of the town's current street. Once everything is built, that is the last street. */
export const streetOf = ({ street }: Pick<Town, 'street'>) => cityList.rows[Math.min(street, MaxGrade) - 1]!;

export const starsIn = (buildings: readonly Building[]): number =>
  buildings.reduce((sum, { building_grade }) => sum + building_grade, 0);

/** The number of stars that complete a street. */
export const starsNeeded = (street: number): number =>
  emptyStreet(street).reduce((sum, { building_id }) => sum + buildingRow(building_id)!.buildLmt, 0);

// ---- pets

/** The bonus that a pet gives its owner, in percent; 0 if it has no power. */
export function petBonus({ pets }: Town, pet: number): number {
  const { grade, until } = pets[pet - 1]!;
  return until > seconds() ? skillOf(petList.rows[grade - 1]!, pet) : 0;
}
