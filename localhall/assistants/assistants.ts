import type { AssistantGameRecord } from '../../src/core/wire/hall/assistants.ts';
import { today } from '../days.ts';
import { vipLevelOf } from '../handlers/userVip.ts';
import { FIRST_PLAYER, type Player, playerData } from '../Players.ts';
import { assistant } from '../tables/assistant.ts';
import { EXPUP } from '../tables/EXPUP.ts';
import type { Dispatch, Hand } from './dispatches.ts';

/** An assistant that a player owns: a character that plays hands for them. */
export interface Companion {
  star: number;
  experience: number;
  energy: number;
  closeness: number;
  /** The day for which presents and advertisements are counted. */
  day: number;
  presents: number;
  /** How many advertisements the player has watched today to raise the assistant's closeness, and its energy. */
  adverts: [forCloseness: number, forEnergy: number];
  dispatch?: Dispatch;
}

interface Company {
  /** The player's assistants, by kind. */
  owned: Record<number, Companion>;
  follower: number;
  /** Whether the tutorial on sending an assistant out was seen or skipped. */
  isTaught: boolean;
  dispatches: number;
  hands: AssistantGameRecord[];
}

/** Value of a maximum stake if there is no limit. */
export const NO_LIMIT = -1;

interface Talent {
  skill: number;
  luck: number;
  minStake: number;
  /** The maximum stake with one star. Each further star adds the same amount, unless it is `NO_LIMIT`. */
  maxStake: number;
}

/** How the kinds of assistants differ. */
const TALENTS: Record<number, Talent | undefined> = {
  1: { skill: 40, luck: 40, minStake: 1000, maxStake: 20_000 },
  2: { skill: 55, luck: 45, minStake: 1000, maxStake: 50_000 },
  3: { skill: 60, luck: 55, minStake: 2000, maxStake: 100_000 },
  4: { skill: 70, luck: 70, minStake: 5000, maxStake: NO_LIMIT },
};
/** The experience needed from each star to the next. */
const EXPERIENCE = [100, 200, 400, 800, 1600];
const FIRST_KIND = 1;

export const rowOfKind = (kind: number) => assistant.rows.find(({ assistant_id }) => assistant_id === kind)!;
export const starRow = (star: number) => EXPUP.rows.find(({ id }) => id === star)!;

export const newCompanion = (): Companion => ({
  star: 1,
  experience: 0,
  energy: starRow(1).VITlimit,
  closeness: 0,
  day: today(),
  presents: 0,
  adverts: [0, 0],
});

export const companyOf = (player: Player): Company =>
  playerData(player, 'assistants', () => ({
    owned: { [FIRST_KIND]: newCompanion() },
    follower: FIRST_KIND,
    isTaught: false,
    dispatches: 0,
    hands: [],
  }));

/** The player's assistant of this kind, with the counts of today; undefined if they don't own it. */
export function companionOf(player: Player, kind: number): Companion | undefined {
  const companion = companyOf(player).owned[kind];
  if (companion) resetCountsOnNewDay(companion);
  return companion;
}

function resetCountsOnNewDay(companion: Companion): void {
  if (companion.day === today()) return;
  companion.day = today();
  companion.presents = 0;
  companion.adverts = [0, 0];
}

export function unlockAssistant(player: Player, kind: number): void {
  companyOf(player).owned[kind] ??= newCompanion();
}

// ---- what an assistant can do

export const experienceFor = ({ star }: Companion): number => EXPERIENCE[star - 1]!;

/** How much each star adds to the assistant's maximum stake; 0 if that isn't limited. */
export const stakePerStar = (kind: number): number => Math.max(0, TALENTS[kind]!.maxStake);

/** The stakes with which an assistant can be sent out. The maximum can be `NO_LIMIT`. */
export function stakeLimits(kind: number, { star }: Companion): { minStake: number; maxStake: number } {
  const { minStake, maxStake } = TALENTS[kind]!;
  return { minStake, maxStake: maxStake === NO_LIMIT ? NO_LIMIT : maxStake * star };
}

export function skillsOf(kind: number, { star, closeness }: Companion): { skill: number; luck: number } {
  const { skill, luck } = TALENTS[kind]!;
  return { skill: skill + 8 * (star - 1), luck: luck + Math.floor(closeness / 20) };
}

/** The number of presents per day, including the additional ones for VIP players. */
export const dailyPresentLimit = (player: Player, kind: number): number =>
  rowOfKind(kind).giveCoinsLimit + vipLevelOf(player);

/** Values of `adv_type`: an advertisement raises either the assistant's closeness or its energy. */
export const AdvertType = { closeness: 1, energy: 2 };

/** How many advertisements of each type the player can watch per day for an assistant. */
const MAX_ADVERTS = 2;

/** How many advertisements of this type the player can still watch today for this assistant; 0 for unknown types. */
export const advertsLeft = ({ adverts }: Companion, type: number): number =>
  MAX_ADVERTS - (adverts[type - 1] ?? MAX_ADVERTS);

// ---- ids

/** Assistants sit at tables under ids in the range of bots, but no bot ever gets one of these. */
const FIRST_ID = 300_000;
const IDS_PER_PLAYER = 10;

export const assistantIdOf = (player: Player, kind: number): number =>
  FIRST_ID + IDS_PER_PLAYER * (player.user_id - FIRST_PLAYER) + kind;

/**
 * The id of the desk at which the player watches a hand of their assistant. It is derived from the hand, so that it
 * stays the same after a restart and no other desk ever gets it.
 */
export const deskIdOf = (a_id: number, { start_time }: Hand): number => start_time * 1_000_000 + a_id;

export const kindOf = (a_id: number): number => a_id % IDS_PER_PLAYER;

/** The user id of the player who owns the assistant. Other ids lead to a player who doesn't exist. */
export const ownerIdOf = (a_id: number): number => FIRST_PLAYER + Math.floor((a_id - FIRST_ID) / IDS_PER_PLAYER);
