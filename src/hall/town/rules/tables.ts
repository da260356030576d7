import { D } from '../../../core/config/D.ts';

interface StreetRow {
  /** Number of the street, from 1. The town's `city_grade` is the number of its current street. */
  Id: number;
  /** IDs of the street's buildings; 0 means none. */
  buildId_1: number;
  buildId_2: number;
  buildId_3: number;
  buildId_4: number;
  buildId_5: number;
  /** Name of the scene for this street. Not used by this client, which draws each street from its buildings. */
  cityPre: string;
  /** How many defense cards the player can hold. */
  defLmt: number;
  /** Capacity of the vault, and the coins added per minute. */
  vaultLmt: number;
  vaultProfit: number;
}

export interface BuildingRow {
  Id: number;
  tmname: string;
  /** Name of the building's picture. The address is "townbuild://", this name, "_" and the grade. */
  buildTM: string;
  /** Highest grade to which the building can be upgraded. */
  buildLmt: number;
  /** Hammers needed for the next grade. The index is the current grade. */
  buildCost: number[];
  /** Hammers needed for a repair. The index is the grade minus 1. */
  buildRepair: number[];
  /** The building's cell on the map. */
  tmset_i: number;
  tmset_j: number;
  /** Height of the house's stars above the ground. The index is the grade minus 1. */
  buildUI: number[];
  /** The building's position, scale and layer when a street is shown on its own instead of on the map. */
  offset_x: number;
  offset_y: number;
  scale: number;
  zorder: number;
}

/** A level that each pet can reach. */
interface PetRow {
  Id: number;
  /** Experience that a pet needs to complete the level; 0 for the highest one. */
  exp: number;
  /** The bonus that each pet gives at this level, in percent. */
  pet_skill1: number;
  pet_skill2: number;
  pet_skill3: number;
  /** Number shown with a star next to the level's bonus; hidden if 0. */
  star: number;
}

/** A medal, which is a set of cards to collect. */
export interface MedalRow {
  Id: number;
  name: string;
  cards: number[];
  /** The medal is available from this street on. */
  condition: number;
  /** Address of the medal's picture. */
  res: string;
  /** Row of `rewardConfig` with the reward for completing the medal. */
  reward: number;
}

/** A box that is opened with keys. */
export interface KeyBoxRow {
  Id: number;
  box_name: string;
  box_text1: string;
  box_text2: string;
  /** Price of the box in keys. */
  exchange: number;
}

/** A box that the player opens with card stars (a currency for spare cards). */
export interface StarBoxRow {
  Id: number;
  condition: number;
  /** Hammers needed to end the box's waiting time. */
  refresh: number;
  /** Price of the box in card stars. */
  exchange: number;
  /** How long the box can't be opened again after it was opened, in seconds. */
  cd: number;
}

declare module '../../../core/config/D.ts' {
  interface Tables {
    cityList: StreetRow;
    buildList: BuildingRow;
    petList: PetRow;
    medal: MedalRow;
    KeyBox: KeyBoxRow;
    BrocadeBox: StarBoxRow;
  }
}

declare module '../../../services/player/rewards/rewards.ts' {
  interface CardRow {
    /** ID of the card, which is also the ID of its item in the bag. */
    Id: number;
    /** The card is available from this street on. */
    condition: number;
  }
}

const BUILDING_COLUMNS = ['buildId_1', 'buildId_2', 'buildId_3', 'buildId_4', 'buildId_5'] as const;

/** Index of the house in the middle of each street. */
export const MIDDLE_HOUSE = 2;

/** IDs of the buildings in a street. */
export const buildingsIn = (street: StreetRow | undefined): number[] =>
  street ? BUILDING_COLUMNS.map((column) => Number(street[column])).filter((id) => id > 0) : [];

/** A pet's bonus at the given level, in percent. */
export const skillOf = ({ pet_skill1, pet_skill2, pet_skill3 }: PetRow, pet: number): number =>
  [pet_skill1, pet_skill2, pet_skill3][pet - 1] ?? 0;

export const topGradeOf = (building: number): number => D.buildList[building]?.buildLmt ?? 0;
