import type { Vault } from '../../src/core/wire/hall/town.ts';
import { VaultAccess } from '../../src/hall/town/rules/kinds.ts';
import { vipNumber } from '../../src/services/player/vipNumber.ts';
import type { Desk } from '../Desk.ts';
import { today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { balanceIn, isBot } from '../handlers/coinDesks.ts';
import { botProfileOf } from '../handlers/userOthers.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { accountLevel } from '../tables/accountLevel.ts';
import { MaxGrade } from '../tables/cityList.ts';
import { createBotTown, resetBotTown } from './botTowns.ts';
import { newTown, streetOf, type Town } from './Town.ts';

const DAILY_VISITS = 5;

const botTowns = perHall(() => new Map<number, Town>());

export const hasTown = (hall: HallServer, uid: number): boolean => !!hall.players.find(uid) || isBot(uid);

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

// ---- owners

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

// ---- vaults

/** Vaults earn more from this VIP level on, counted from 1 as players see it. */
const FIRST_BONUS_VIP = 3;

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

// ---- players and bots who have won against the owner

const WINNER_COUNT = 8;

/** The user IDs from which the bots that fill up the list of winners are chosen. */
const BOT_IDS = { first: 100_000, count: 399_000 };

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
