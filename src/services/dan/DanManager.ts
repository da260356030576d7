import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { Standing } from '../../core/wire/hall/danTiers.ts';
import type { NewSeason } from '../../core/wire/hall/makeTenPages.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { handlePush, type PushHandlers } from '../../core/wire/pushes.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { DanRow } from './danView.ts';

declare module '../../hub.ts' {
  interface Hub {
    danManager: DanManager;
  }
}
declare module '../../core/config/D.ts' {
  interface Tables {
    VQrankConfig: DanRow;
    /** The games with dan tiers. */
    VQrankgame: { gameid?: number };
  }
}

/** A player's dan tier in one game: in the current season, and the best ever. */
export interface Grade {
  game_id: number;
  cur_season: Standing;
  history_season: Standing;
}

const TOP_LEVEL = 8;
const STARS_PER_LEVEL = 5;
const MAX_STARS = 999;
const FIRST_PAGE = 0;

/**
 * The players' dan tiers, which are their ranks in each ranked game. They change from season to season. Methods that
 * fetch data return null if the request failed.
 */
export class DanManager extends ManagerHelper {
  /** The number of points for one star on the top level of the dan tiers. */
  readonly maxNeedScore = 13500;

  /** Whether dan tiers are switched on. If not, nothing about them is shown. */
  get danOnOff(): boolean {
    return onOffManager.getOnff('hall_rank');
  }

  /**
   * Returns the dan tiers of a player in all ranked games; `uid` 0 is the player themselves. The list is cached, so
   * copy it before sorting.
   */
  getMyDanDetail(maxAge = 30, uid = 0): Promise<Grade[] | null> {
    const load = async () => {
      const response = successOrShowRefusal(await retryUntilReply(() => request(Hall.getDanStandings, { uid })));
      if (!response) return null;

      globalData.store({ curSeason: response.cur_season });
      return gradesOf(response);
    };

    return this.fetchCached('[module:dan]', `getMyDanDetail:${uid || globalData.myUid}`, load, maxAge);
  }

  /** Returns the players with the highest dan tiers in the game. */
  getDanRankByGameId(game_id: number, maxAge = 60) {
    const load = async () => {
      const response = await retryUntilReply(() => request(Hall.getDanRanking, { game_id }));
      return successOrShowRefusal(response)?.rank_list;
    };
    return this.fetchCached(`[module:dan:${game_id}]`, `getDanRankByGameId(${game_id})`, load, maxAge);
  }

  /** Returns the player's results in the seasons that have ended. */
  getMySeasonDetail(maxAge = 30) {
    const load = async () => {
      const response = successOrShowRefusal(await retryUntilReply(() => request(Hall.getPastDanSeasons)));
      return response && (response.season_list ?? []);
    };
    return this.fetchCached('[module:dan]', 'getMySeasonDetail', load, maxAge);
  }

  /** Returns the dan tiers of the players at a desk, by user ID. */
  getDeskPlayerDanInfo(
    game_id: number,
    deskId: number,
    uids: number[],
    maxAge = 60,
  ): Promise<Record<number, Standing> | null> {
    const load = async () => successOrNull(await request(Hall.getDeskDans, { game_id, uids }))?.grade_list;
    return this.fetchCached('[module:dan]', `getDeskPlayerDanInfo:${deskId}`, load, maxAge);
  }

  /** Returns the highest dan tier whose reward the player has received. */
  async getMyMaxDanRewardId(game_id: number) {
    return successOrShowFailure(await request(Hall.getHighestDanReward, { game_id }));
  }

  /** Returns the number of stars for a dan tier. On the top level, it depends on the points. */
  danIdToStarNum(danId: number, score: number): number {
    if (this.isMaxDan(danId)) return Math.min(Math.floor(score / this.maxNeedScore) + 1, MAX_STARS);
    return (danId || 1) % STARS_PER_LEVEL || STARS_PER_LEVEL;
  }

  isMaxDan(danId: number): boolean {
    return D.VQrankConfig[danId || 1]?.danLV === TOP_LEVEL;
  }

  /**
   * The latest push message about a new season of the dan tiers. If it arrives at a table or while one is loading, it is
   * shown after the return to the hall.
   */
  private newSeason: NewSeason | null = null;

  private readonly pushes: PushHandlers = {
    danRaised: (push) => {
      this.forgetStandings();
      if (hub.scenceManager.isInHall()) showForm('uiNewDan', push);
      else log.debug('收到升段通知 游戏场景不弹出');
    },
    danSeasonEnded: (push) => {
      this.forgetStandings();
      this.newSeason = push;
      // A table that is loading would replace the hall and close the message before the player can read it.
      if (hub.scenceManager.isInHall() && !globalData.isLoadGameScence) this.showNewSeason();
    },
  };

  override on_account_change(): void {
    super.on_account_change();
    this.newSeason = null;
  }

  /** Shows the message about a new season of the dan tiers, if there is one that the player hasn't seen yet. */
  @listen_method([EventName.on_reJoin_hall, EventName.on_gold_to_hall])
  showNewSeason(): void {
    const { newSeason } = this;
    this.newSeason = null;
    if (newSeason) showForm('uiNewSeason', FIRST_PAGE, newSeason);
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, push: unknown): void {
    if (this.danOnOff) handlePush(this.pushes, id, push);
  }

  /** Marks the cached responses as outdated, because they still contain the previous dan tiers. */
  private forgetStandings(): void {
    this.timeMap.clear();
    // The hall shows the player's highest dan tier next to their name.
    if (hub.scenceManager.isInHall()) hub.uiManager.get_loaded_ui('UiHallMain')?.refresh('player');
  }
}

/** Returns the player's dan tier in every ranked game. In a game that they haven't played yet, it is the first one. */
function gradesOf({ cur_season, grade_list = [] }: { cur_season: number; grade_list?: Partial<Grade>[] }): Grade[] {
  const firstStanding = () => ({ season_id: cur_season, dan_id: 1, sort: 0, score: 0 });
  const rankedGames = Object.keys(D.VQrankgame).map(Number);

  return rankedGames.map((game_id) => {
    const playedGrade = grade_list.find((grade) => grade.game_id === game_id);
    return { game_id, cur_season: firstStanding(), history_season: firstStanding(), ...playedGrade };
  });
}
