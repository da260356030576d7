import { COINS } from '../battleroom/role.ts';
import { dailyPlayerData } from '../days.ts';
import { type Handlers, refuse } from '../handler.ts';
import type { Player } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { battleRelief } from '../tables/Client_Config.activities.ts';
import { addAndShowItems } from './bagItems.ts';
import { sendBattleCoins } from './battleRooms.ts';

const CLAIMS = 3;
const WATCHED = 1;

const takenOf = (player: Player) => dailyPlayerData(player, 'battleRelief', () => ({ count: 0 }));

export const handlers: Handlers = {
  claimBattleRelief: ({ hall, player, fields: { watch_adv } }) => {
    const taken = takenOf(player);
    if (taken.count >= CLAIMS) return refuse(ActivityError.NOTHING_TO_CLAIM);
    taken.count++;
    const [amount, times] = battleRelief;
    addAndShowItems(hall, player, [{ prop_id: COINS, prop_num: amount * (watch_adv === WATCHED ? times : 1) }]);
    sendBattleCoins(hall, player);
    return {};
  },

  getBattleReliefCount: ({ player }) => ({ take_subsidies_num: takenOf(player).count, total_subsidies_num: CLAIMS }),
};
