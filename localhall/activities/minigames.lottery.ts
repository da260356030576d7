import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ClaimType, type LotteryData, Offer, TotalKind } from '../../src/hall/activities/minigames/wheels/lottery.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData, monthlyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addItems, type Prop } from '../handlers/bagItems.ts';
import { vipLevelOf } from '../handlers/userVip.ts';
import type { Player } from '../Players.ts';
import { randomBelow } from '../random.ts';
import { multiplyProps, rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeLottery: act_type } = ActiveType;

const PRIZE_TABLE = 5020;
const CELLS = 8;
/** The extra rewards for spinning the lottery wheel this many times in a month. Each `id` is a row of `rewardConfig`. */
const SPIN_REWARDS = [
  { id: 5031, times: 1 },
  { id: 5032, times: 3 },
  { id: 5033, times: 10 },
];
/**
 * How many times a day players can spin the lottery wheel: for free (VIP players get one more), and for watching
 * advertisements and sharing.
 */
const FREE_SPINS = 1;
const EXTRA_SPINS = [2, 1];
/**
 * How players earn the two numbers of spins in `EXTRA_SPINS`: the first by watching advertisements, the second by
 * sharing.
 */
const EXTRA_SPIN_KINDS = [{ type: 1 }, { type: 2 }];
const PRIZE_MULTIPLE = 3;

interface Spins {
  free: number;
  paid: number[];
  /** The player's last prize, from a spin or as an extra reward. They can multiply it once. */
  last: Prop[];
}

const spinsOf = (player: Player): Spins =>
  dailyPlayerData(player, 'lottery', () => ({ free: 0, paid: [0, 0] }), { last: [] });

/** How many times the player has spun the wheel this month, and for which numbers they have claimed the extra reward. */
const totalsOf = (player: Player) =>
  monthlyPlayerData<{ count: number; steps: number[] }>(player, 'lotteryTotals', () => ({ count: 0, steps: [] }));

const vipSpins = (player: Player) => (vipLevelOf(player) > 0 ? 1 : 0);

/** How many spins the player has left today: free ones, the additional one for VIP players, and extra ones. */
function spinsLeft(player: Player): Required<Pick<LotteryData, 'free_rem_num' | 'vip_add' | 'lottery_rem_num'>> {
  const { free: usedFreeSpins, paid: usedExtraSpins } = spinsOf(player);
  // The additional spin for VIP players counts as a free one, and is the last free one to be used.
  const usedVipSpins = Math.max(0, usedFreeSpins - FREE_SPINS);

  return {
    free_rem_num: Math.max(0, FREE_SPINS - usedFreeSpins),
    vip_add: Math.max(0, vipSpins(player) - usedVipSpins),
    lottery_rem_num: EXTRA_SPINS.map((limit, index) => limit - usedExtraSpins[index]!),
  };
}

/** Uses up one of the player's spins of the lottery wheel, free ones first. Returns false if none is left. */
function useSpin(player: Player): boolean {
  const spins = spinsOf(player);
  const { free_rem_num, vip_add, lottery_rem_num } = spinsLeft(player);
  if (free_rem_num + vip_add > 0) {
    spins.free++;
    return true;
  }

  const extraIndex = lottery_rem_num.findIndex((count) => count > 0);
  if (extraIndex < 0) return false;

  spins.paid[extraIndex]!++;

  return true;
}

const claimableSteps = (player: Player) => {
  const { count, steps } = totalsOf(player);
  return SPIN_REWARDS.filter(({ times }) => times <= count && !steps.includes(times));
};

/** Uses up a spin and returns its prize; an empty list if no spin is left. */
function spinWheel(player: Player): Prop[] {
  if (!useSpin(player)) return [];
  totalsOf(player).count++;
  const prize = rewardOf(PRIZE_TABLE + 1 + randomBelow(CELLS));
  spinsOf(player).last = prize;
  return [...prize];
}

/**
 * Multiplies the player's last prize. Returns only what this adds, because the player already has the prize itself. Each
 * prize can be multiplied only once.
 */
function multiplyLastPrize(player: Player): Prop[] {
  const lastPrize = spinsOf(player).last.splice(0);
  return multiplyProps(lastPrize, PRIZE_MULTIPLE - 1);
}

function claimStep(player: Player, spinCount: number): Prop[] {
  const step = claimableSteps(player).find(({ times }) => times === spinCount);
  if (!step) return [];
  totalsOf(player).steps.push(spinCount);
  const reward = rewardOf(step.id);
  spinsOf(player).last = reward;
  return [...reward];
}

function claim(player: Player, claimType: number, spinCount: number): Prop[] {
  if (claimType === ClaimType.SPIN) return spinWheel(player);
  if (claimType === ClaimType.AGAIN) return multiplyLastPrize(player);
  return claimStep(player, spinCount);
}

export const activities: LocalActivity[] = [{ act_id: 2072, act_type, act_name: '每日转盘', scenes: ['FREE_COINS'] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): LotteryData => ({
      reward: PRIZE_TABLE,
      subs_reward: 5030,
      enable_subs: true,
      ...spinsLeft(player),
      other: EXTRA_SPIN_KINDS,
      times_type: Offer.ADVERT,
      times_num: PRIZE_MULTIPLE,
      total_rewardtype: TotalKind.SPINS,
      total_timestype: Offer.ADVERT,
      total_count: totalsOf(player).count,
      total_reward: SPIN_REWARDS,
      total_receive_step: totalsOf(player).steps,
    }),
    claimable: (player) => spinsLeft(player).free_rem_num + spinsLeft(player).vip_add + claimableSteps(player).length,
    isOver: (player) => !spinsLeft(player).lottery_rem_num.some((count) => count > 0),
    claim: (hall, player, { reward_type = 0, total_receive = 0 }) => {
      const reward_new = claim(player, reward_type, total_receive);
      if (!reward_new.length) return refuse(ActivityError.NOTHING_TO_CLAIM);
      addItems(hall, player, reward_new);
      return { reward_new };
    },
  },
};
