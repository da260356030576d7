import { Hall } from '../../src/core/wire/hallMessages.ts';
import { ChangeReason } from '../changeReasons.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { propsOf } from '../rewards.ts';
import { accountLevel } from '../tables/accountLevel.ts';
import { PlayerError } from '../tables/playerErrors.ts';
import { addItems, type Prop } from './bagItems.ts';

/** The experience that players get for each hand, whether they win or lose. */
const HAND_EXPERIENCE = 20;

const claimedLevels = (player: Player) => playerData<number[]>(player, 'levelRewards', () => []);

/** Adds experience and updates the player's level, without notifying them. */
function raiseExperience({ user }: Player, gained: number): void {
  const exp = (user.account_exp ?? 0) + gained;
  user.account_exp = exp;
  user.account_level = accountLevel.rows.findLast((row) => Number(row.exp) <= exp)!.level;
}

function sendLevel(hall: HallServer, { user_id, user }: Player): void {
  hall.push(user_id, Hall.accountLevelChanged, {
    new_level: user.account_level ?? 1,
    account_exp: user.account_exp ?? 0,
  });
}

export function addExperience(hall: HallServer, player: Player, exp: number): void {
  raiseExperience(player, exp);
  sendLevel(hall, player);
}

export const events: PlayerEvents = {
  played: (hall, player, { room, plan }) => {
    // Coin and friend rooms add the experience themselves, because it is part of their results.
    const isPartOfResult = !!room || !!plan.areFriends;
    if (!isPartOfResult) raiseExperience(player, HAND_EXPERIENCE);
    // The level is also sent after these hands, because clients don't store the one in the result.
    sendLevel(hall, player);
  },
};

/** Adds the experience for playing hands and returns it in the format of the hands' results. Bots get none. */
export function addHandExperience(hall: HallServer, uid: number, hands = 1) {
  const player = hall.players.find(uid);
  const account_exp = player ? HAND_EXPERIENCE * hands : 0;
  if (player) raiseExperience(player, account_exp);
  const { account_exp: final_account_exp = 0, account_level: final_account_level = 1 } = player?.user ?? {};
  return { account_exp, final_account_exp, final_account_level };
}

/** Levels that the player has reached and whose reward isn't claimed yet. */
function claimableLevels(player: Player): number[] {
  const level = player.user.account_level ?? 1;
  const reached = accountLevel.rows.filter((row) => row.level <= level && rewardOf(row.level).length > 0);
  return reached.map((row) => row.level).filter((level) => !claimedLevels(player).includes(level));
}

function rewardOf(level: number): Prop[] {
  const row = accountLevel.rows.find((row) => row.level === level);
  return propsOf(row?.items, row?.num);
}

export const handlers: Handlers = {
  getClaimableLevels: ({ player }) => ({ can_recv_lv: claimableLevels(player) }),

  claimLevelRewards: ({ hall, player, fields }) => {
    const levels: number[] = [...new Set(fields.levels)];
    if (!levels.length || levels.some((level) => !claimableLevels(player).includes(level))) {
      return refuse(PlayerError.NO_LEVEL_REWARD);
    }

    claimedLevels(player).push(...levels);
    const reward = addItems(hall, player, levels.flatMap(rewardOf));
    hall.emitPlayerEvent('received', player, ChangeReason.LEVEL, reward);

    return { reward };
  },
};
