import { Hall } from '../../src/core/wire/hallMessages.ts';
import { pushReports } from '../assistants/dispatchNews.ts';
import type { HallServer } from '../HallServer.ts';
import type { Handlers } from '../handler.ts';
import { remindOfStart } from '../match/enrolment.ts';
import { sendMissedPushes } from '../missedPushes.ts';
import type { Player } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { weeklyResults } from '../puzzleRankings.ts';
import { pushDots, resendWaitingDots, resetDots, sendWaitingDots } from '../redDots.ts';
import { HALL_MODULE } from '../tables/redPoint.ts';
import { sendTaskDots } from '../taskDots.ts';
import { waitingAchievements } from './achievements.ts';
import { waitingFor } from './activities.ts';
import { beginSeason } from './danTiers.ts';
import { eliminationRankings } from './elimination.ts';
import { announceLetters, waitingMails } from './mails.ts';
import { makeTenRankings } from './makeTen.ts';
import { sendBountyDots } from './passesBounty.ts';
import { sendSummonDot } from './summon.ts';
import { addTaskCounts } from './tasks.ts';
import { sendVipDot, topUpBalances } from './userVip.ts';

/** The `module_id` in messages about red dots of the achievements and of the season pass. */
const [ACHIEVEMENTS, SEASON_PASS] = [703, 925];
/** The activity id of the season pass, under which its red dots are counted. */
const SEASON = 1098;
/** Announces a row of the configuration table `marquee` whose text is shown unchanged. */
const NEWS_EVENT = { id: 2, mtype: 5, attr: [] };

/**
 * Sends an empty red-dot entry for the season pass. The client counts its rewards itself, but only once it has that
 * entry.
 */
const sendSeasonDot = (hall: HallServer, { user_id }: Player) =>
  pushDots(hall, user_id, SEASON_PASS, { act_list: [SEASON], red_num: [0] });

/** Mails the player's rewards from the rankings of the puzzle games if a week has ended. */
function settlePuzzleRankings(hall: HallServer, player: Player): void {
  for (const game of [makeTenRankings, eliminationRankings]) weeklyResults(hall, player, game);
}

export const events: PlayerEvents = {
  newDay: (hall, player) => {
    // Before anything else sends a letter, which would also deliver these, but count only itself.
    announceLetters(hall, player);
    // Before the red dots are counted, because some activities begin again with the new day.
    addTaskCounts(hall, player, {});
    resendWaitingDots(hall, player, waitingFor(player));
    sendSeasonDot(hall, player);
    sendSummonDot(hall, player);
    settlePuzzleRankings(hall, player);
  },
};

export const handlers: Handlers = {
  // Requested after every login. The red-dot counts are sent as push messages, together with the news.
  requestRedDots: ({ hall, player }) => {
    const pushCount = (module: number, data: object) => pushDots(hall, player.user_id, module, data);
    pushCount(HALL_MODULE, { mail: waitingMails(player) });
    resetDots(hall, player);
    sendTaskDots(hall, player);
    pushCount(ACHIEVEMENTS, waitingAchievements(player));
    sendWaitingDots(hall, player, waitingFor(player));
    sendSeasonDot(hall, player);
    sendBountyDots(hall, player);
    sendVipDot(hall, player);
    sendSummonDot(hall, player);
    pushReports(hall, player);
    hall.push(player.user_id, Hall.announcementReceived, NEWS_EVENT);
    sendMissedPushes(hall, player);
    topUpBalances(hall, player);
    beginSeason(hall, player);
    remindOfStart(hall, player);
    settlePuzzleRankings(hall, player);

    return {};
  },
};
