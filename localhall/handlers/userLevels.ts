import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { own, type Player } from '../Players.ts';
import { accountLevel } from '../tables/accountLevel.ts';
import { PlayerError } from '../tables/playerErrors.ts';
import { give, type Prop } from './bagItems.ts';

const claimed = (player: Player) => own<number[]>(player, 'levelRewards', () => []);

/** Experience from playing. */
export function addExperience(hall: HallServer, player: Player, exp: number): void {
  const { user } = player;
  user.account_exp = Number(user.account_exp ?? 0) + exp;
  user.account_level = accountLevel.rows.findLast((row) => Number(row.exp) <= Number(user.account_exp))!.level;
  hall.push(player.user_id, 17094, { new_level: user.account_level, account_exp: user.account_exp });
}

/** Levels reached whose free reward is still there. */
function claimable(player: Player): number[] {
  const level = Number(player.user.account_level ?? 1);
  const reached = accountLevel.rows.filter((row) => row.level <= level && rewardOf(row.level).length > 0);
  return reached.map((row) => row.level).filter((level) => !claimed(player).includes(level));
}

function rewardOf(level: number): Prop[] {
  const row = accountLevel.rows.find((row) => row.level === level);
  return row?.items?.map((prop_id, at) => ({ prop_id, prop_num: row.num?.[at] ?? 0 })) ?? [];
}

export const handlers: Handlers = {
  117054: ({ player }) => ({ can_recv_lv: claimable(player) }),

  117055: ({ hall, player, fields }) => {
    const levels: number[] = [...new Set<number>(fields.levels)];
    if (!levels.length || levels.some((level) => !claimable(player).includes(level))) {
      return refuse(PlayerError.NO_LEVEL_REWARD);
    }
    const reward = levels.flatMap(rewardOf);
    claimed(player).push(...levels);
    give(hall, player, reward);
    return { reward };
  },
};
