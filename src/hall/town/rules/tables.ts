import { D } from '../../../core/config/D.ts';

/** A street of the town. */
export interface StreetRow {
  /** The `city_grade`. */
  Id: number;
  /** Its buildings, 0 for none. */
  buildId_1: number;
  buildId_2: number;
  buildId_3: number;
  buildId_4: number;
  buildId_5: number;
  /** Which scene shows it where there is no map. */
  cityPre: string;
  /** Defence cards that can be held. */
  defLmt: number;
  /** What the vault holds, and the coins that come in a minute. */
  vaultLmt: number;
  vaultProfit: number;
}

export interface BuildingRow {
  Id: number;
  tmname: string;
  /** Its picture: "townbuild://", this, "_" and the grade. */
  buildTM: string;
  /** The highest grade. */
  buildLmt: number;
  /** Hammers for the next grade, by the one it has. */
  buildCost: number[];
  /** Hammers for a repair, by the grade less one. */
  buildRepair: number[];
  /** Its cell on the map. */
  tmset_i: number;
  tmset_j: number;
  /** How far above the house its stars stand, by the grade less one. */
  buildUI: number[];
  /** Where it stands in the street's scene, how large, and in which of its layers. */
  offset_x: number;
  offset_y: number;
  scale: number;
  zorder: number;
}

/** A level of the pets. */
export interface PetRow {
  Id: number;
  /** What fills the level; 0 for the highest. */
  exp: number;
  /** What each pet adds, in percent. */
  pet_skill1: number;
  pet_skill2: number;
  pet_skill3: number;
  /** Shown beside what the level adds, unless 0. */
  star: number;
}

/** A set of cards. */
export interface MedalRow {
  Id: number;
  name: string;
  cards: number[];
  /** The street in which it opens. */
  condition: number;
  /** Address of its picture. */
  res: string;
  /** Of `rewardConfig`. */
  reward: number;
}

/** Opened with keys. */
export interface KeyBoxRow {
  Id: number;
  box_name: string;
  box_text1: string;
  box_text2: string;
  /** Keys. */
  exchange: number;
}

/** Opened with card stars. */
export interface StarBoxRow {
  Id: number;
  condition: number;
  /** Hammers that end its wait. */
  refresh: number;
  /** Stars. */
  exchange: number;
  /** Seconds before it can be opened again. */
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
    /** Also the id of its item. */
    Id: number;
    /** The street in which it opens. */
    condition: number;
  }
}

/** The last street. */
export const MaxGrade = 6;

const COLUMNS = ['buildId_1', 'buildId_2', 'buildId_3', 'buildId_4', 'buildId_5'] as const;

/** Ids of the buildings in a street. */
export const buildingsIn = (street: StreetRow | undefined): number[] =>
  street ? COLUMNS.map((column) => Number(street[column])).filter((id) => id > 0) : [];

/** What a pet adds at that level, in percent. */
export const skillOf = ({ pet_skill1, pet_skill2, pet_skill3 }: PetRow, pet: number): number =>
  [pet_skill1, pet_skill2, pet_skill3][pet - 1] ?? 0;

export const topGradeOf = (building: number): number => D.buildList[building]?.buildLmt ?? 0;
