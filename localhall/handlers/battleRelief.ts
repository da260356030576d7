import { COINS } from '../battleroom/role.ts';
import { dailyPlayerData } from '../days.ts';
import { type Handlers, refuse } from '../handler.ts';
import type { Player } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { battleRelief } from '../tables/Client_Config.activities.ts';
import { addAndShowItems } from './bagItems.ts';
import { sendBattleCoins } from './battleRooms.ts';

const DAILY_CLAIMS = 3;
/** The value of `watch_adv` for players who have watched an advertisement to get more coins. */
const WATCHED_ADVERT = 1;

/** How many times the player has claimed relief (free coins for the battle rooms) today. */
const takenOf = (player: Player) => dailyPlayerData(player, 'battleRelief', () => ({ count: 0 }));

export const handlers: Handlers = {
  claimBattleRelief: ({ hall, player, fields: { watch_adv } }) => {
    const taken = takenOf(player);
    if (taken.count >= DAILY_CLAIMS) return refuse(ActivityError.NOTHING_TO_CLAIM);

    taken.count++;
    const [amount, advertFactor] = battleRelief;
    const coins = watch_adv === WATCHED_ADVERT ? amount * advertFactor : amount;

    addAndShowItems(hall, player, [{ prop_id: COINS, prop_num: coins }]);
    sendBattleCoins(hall, player);

    return {};
  },

  getBattleReliefCount: ({ player }) => ({
    take_subsidies_num: takenOf(player).count,
    total_subsidies_num: DAILY_CLAIMS,
  }),
};
