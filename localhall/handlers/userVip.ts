import { VipPower } from '../../src/core/constants/VipPower.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { ChangeReason } from '../changeReasons.ts';
import { dailyPlayerData } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { recordChanges, withItemRecords } from '../itemRecords.ts';
import { COINS, CRYSTALS } from '../items.ts';
import type { Player } from '../Players.ts';
import { sendDots } from '../redDots.ts';
import { rewardOf } from '../rewards.ts';
import { PlayerError } from '../tables/playerErrors.ts';
import { VIP_MODULE } from '../tables/redPoint.ts';
import { vipGrow } from '../tables/vipGrow.ts';
import { addAndShowItems, addItems, countOf } from './bagItems.ts';

/** How many advertisements a player can skip each day. */
const DAILY_SKIPS = 3;
/** The balances that are topped up daily, and the VIP benefit that holds the minimum for each. */
const TOPPED_UP = [
  { currency: COINS, minimum: VipPower.DAILY_COINS },
  { currency: CRYSTALS, minimum: VipPower.DAILY_CRYSTALS },
];
/** The `window_type` of the popup that names the amounts to which balances were topped up. */
const TOP_UP_WINDOW = 78;

interface Privileges {
  /** How many advertisements the player can still skip today. */
  skips: number;
  /** Whether today's gift can still be claimed. */
  gift: boolean;
  /** Whether the balances were topped up today. */
  isFilledUp: boolean;
  /** VIP levels whose reward was claimed. */
  claimed: number[];
}

export const vipLevelOf = (player: Player) => Number(player.user.vip_level ?? 0);
/** The value of a VIP benefit (`VipPower`) at the player's level. */
export const vipPowerOf = (player: Player, power: number): number =>
  vipGrow.rows[vipLevelOf(player)]?.vipPower?.[power] ?? 0;

const privilegesOf = (player: Player): Privileges =>
  dailyPlayerData(player, 'vip', () => ({ skips: DAILY_SKIPS, gift: true, isFilledUp: false }), { claimed: [] });

/** Adds a payment, in hundredths of a yuan, to the player's VIP experience, and updates their level. */
export function addPayment(hall: HallServer, player: Player, amount: number): void {
  const { user } = player;
  const vip_exp = Number(user.vip_exp ?? 0) + amount;
  const vip_level = vipGrow.rows.findLast((row) => row.vipValue <= vip_exp)!.vipLevel;
  Object.assign(user, { vip_exp, vip_level });
  hall.push(player.user_id, Hall.vipLevelChanged, { vip_level, vip_exp });
  sendVipDot(hall, player);
}

/** Tops up balances below the minimum of the player's VIP level, at most once a day and only outside tables. */
export function topUpBalances(hall: HallServer, player: Player): void {
  const state = privilegesOf(player);
  if (state.isFilledUp || player.place.desk_id) return;

  const missing = TOPPED_UP.map(({ currency, minimum }) => ({
    prop_id: currency,
    prop_num: vipPowerOf(player, minimum) - countOf(player, currency),
  }));
  const topUps = missing.filter(({ prop_num }) => prop_num > 0);

  state.isFilledUp = topUps.length > 0;
  recordChanges(hall, player, ChangeReason.VIP, () => addAndShowItems(hall, player, topUps, TOP_UP_WINDOW));
}

function claimableLevels(player: Player): number[] {
  const { claimed } = privilegesOf(player);
  return vipGrow.rows
    .filter(({ vipLevel, levelReward }) => levelReward && vipLevel <= vipLevelOf(player) && !claimed.includes(vipLevel))
    .map((row) => row.vipLevel);
}

/** Updates the red dot at the player's VIP level, which counts the VIP levels whose reward can be claimed. */
export function sendVipDot(hall: HallServer, player: Player): void {
  sendDots(hall, player, VIP_MODULE, { vip_level: claimableLevels(player).length });
}

export const handlers = withItemRecords(ChangeReason.VIP, {
  getVipPrivileges: ({ player }) => {
    const { skips, gift } = privilegesOf(player);
    return {
      free_adv_left_times: skips,
      day_free_reward: gift ? 1 : 0,
      can_recv_vip_lv_reward: claimableLevels(player),
    };
  },

  useVipPrivilege: ({ hall, player, fields }) => {
    const {
      recv_lv_reward: requestedLevels,
      use_day_free_reward: claimsDailyGift,
      use_free_adv: skipsAdvert,
      pushreward,
    } = fields;

    const state = privilegesOf(player);
    const levels = [...new Set(requestedLevels)];
    if (levels.some((level) => !claimableLevels(player).includes(level))) return refuse(PlayerError.NO_LEVEL_REWARD);
    if (claimsDailyGift && !state.gift) return refuse(PlayerError.NO_GIFT_TODAY);
    if (skipsAdvert && !state.skips) return refuse(PlayerError.NO_SKIPS_TODAY);

    state.claimed.push(...levels);
    sendVipDot(hall, player);
    if (skipsAdvert) state.skips--;

    const props = levels.flatMap((level) => rewardOf(vipGrow.rows[level]!.levelReward));
    if (claimsDailyGift) {
      state.gift = false;
      props.push(...rewardOf(vipGrow.rows[vipLevelOf(player)]!.freeReward));
    }

    const isShownByServer = pushreward === 1;
    if (isShownByServer) {
      addAndShowItems(hall, player, props);
      return {};
    }

    return { reward: addItems(hall, player, props) };
  },

  // If `to_do` is 0, the player has to watch advertisements. Above 0, they can skip them.
  canSkipAdverts: () => ({ to_do: 0 }),
});
