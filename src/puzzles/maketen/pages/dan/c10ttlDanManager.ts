import { ManagerHelper } from '../../../../core/cache/ManagerHelper.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { successOrNull, successOrShowRefusal } from '../../../../core/tools/replies.ts';
import type { MakeTenDanChange } from '../../../../core/wire/hall/makeTenPages.ts';
import { Hall, type HallReply } from '../../../../core/wire/hallMessages.ts';
import { isPush } from '../../../../core/wire/pushes.ts';
import { request } from '../../../../net/request.ts';
import { openForm } from '../../../../ui/forms/showForm.ts';
import { MAKE_TEN_GAME } from '../../levels.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    c10ttlDanManager: c10ttlDanManager;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_c10_dan_change: [uid: number, danId: number, score: number];
  }
}

/** Value of `status` in the reply to `getMakeTenSeasonResult` if a season has ended since the player's last visit. */
const HAS_SETTLEMENT = 1;

/**
 * Manages the dans (skill ranks) of the make-ten game: each player's dan, the ranking, and what the last game has
 * changed.
 */
export class c10ttlDanManager extends ManagerHelper {
  /** The change of dan (skill rank) that the player hasn't seen yet. */
  danChangeDataS2C: MakeTenDanChange | null = null;
  newSeason: HallReply<'getMakeTenSeasonResult'> | null = null;

  override on_account_change(): void {
    super.on_account_change();
    this.danChangeDataS2C = this.newSeason = null;
  }

  /** Returns a player's dan (skill rank). A response that is up to `maxAge` seconds old is used again. */
  getUserDanDetail(uid = 0, maxAge = 30): Promise<HallReply<'getMakeTenDan'> | null> {
    const other_uid = uid || globalData.myUid;
    const fetchDetail = async () =>
      successOrShowRefusal(await request(Hall.getMakeTenDan, { game_id: MAKE_TEN_GAME, other_uid }));
    return this.fetchCached('[module:c10_dan]', `getUserDanDetail:${other_uid}`, fetchDetail, maxAge);
  }

  async req_danRankData(rank_max = 10): Promise<HallReply<'getMakeTenDanRanking'> | null> {
    return successOrNull(await request(Hall.getMakeTenDanRanking, { game_id: MAKE_TEN_GAME, rank_max }));
  }

  /**
   * Fetches how the last season ended for the player. The server sends it only once, so it is kept until the player has
   * seen it.
   */
  async pullNewSeason(): Promise<HallReply<'getMakeTenSeasonResult'> | null> {
    const season = successOrNull(await request(Hall.getMakeTenSeasonResult, { game_id: MAKE_TEN_GAME }));
    if (season?.status === HAS_SETTLEMENT) this.newSeason = season;
    return this.newSeason;
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, push: unknown): void {
    if (isPush(Hall.makeTenDanChanged, id, push)) this.danChangeDataS2C = push;
  }

  /**
   * Shows how the last game changed the player's dan. Resolves when the player has seen it, or at once if nothing has
   * changed.
   */
  async showDanChange(): Promise<void> {
    const change = this.danChangeDataS2C;
    if (!change) return;

    this.danChangeDataS2C = null;
    const form = await openForm('c10ttlDanChange', change);
    eventMananger.sendEvent(EventName.on_c10_dan_change, globalData.myUid, change.cur_dan_id, change.cur_score);
    await form?.closed();
  }
}
