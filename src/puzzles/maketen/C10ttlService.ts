import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { Hall, type HallReply } from '../../core/wire/hallMessages.ts';
import { isPush } from '../../core/wire/pushes.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { requestUntilAnswered } from '../../net/requestUntilAnswered.ts';
import { C10TTL_MODE, C10TTL_NETWORK } from '../../services/rooms/c10ttl.ts';
import { payEntry } from '../shared/payEntry.ts';
import { STAMINA } from '../shared/propIds.ts';
import { stamina } from '../shared/stamina.ts';
import { type PropCost, useUp } from '../shared/useUp.ts';
import { forgetLevel } from './board/savedLevel.ts';
import { type LevelRow, levelOf, MAKE_TEN_GAME } from './levels.ts';
import { handleChallengePush } from './versus/revenge.ts';

declare module '../../hub.ts' {
  interface Hub {
    GC10ttlService: C10ttlService;
  }
}

const UNLIMITED_USES = 999;
const STAMINA_WINDOWS = ['c10ttlStart', 'c10ttlBuyStrength', 'c10ttlEndlessMatching', 'c10ttlBfReadyView'] as const;
/** What the server expects as `schema_type` when a prop (a helping item) is used in a ranked game, by mode. */
const RANKED_TYPES: Record<number, number | undefined> = { [C10TTL_MODE.RANK_SCORE]: 1, [C10TTL_MODE.RANK_TIME]: 2 };
const NETWORK_TYPE = 3;

/** Whether the connection to the server is open, and is neither being replaced nor closed. */
function isConnected(): boolean {
  const { WsState, wantTo } = hub.netHelper;
  const isOpen = WsState === 1;
  const isChanging = wantTo !== 0;
  return isOpen && !isChanging;
}

/** Sends the make-ten game's requests to the hall, such as payments and results. */
export class C10ttlService {
  wake(): Stop {
    return combineStops(
      eventMananger.AddListener(EventName.on_deal_hallmsg, (id, message) => this.on_deal_hallmsg(id, message)),
      eventMananger.AddListener(EventName.on_get_infinite_strength, () => this.refreshStrength()),
      eventMananger.AddListener(EventName.on_account_change, () => stamina.forget()),
      eventMananger.AddListener(EventName.on_tcp_login_success, () => {
        if (this.checkStrengthUIVisable()) this.refreshStrength();
      }),
      app.shown.on(() => {
        if (isConnected()) this.refreshStrength();
      }),
    );
  }

  // ---- stamina

  get strength(): number {
    return stamina.amount;
  }

  /** When the next stamina point is due. Unused so far; for windows with a countdown of their own. */
  get timestamp(): number {
    return stamina.nextPoint;
  }

  refreshStrength(): void {
    stamina.refresh();
  }

  checkStrengthUIVisable(): boolean {
    return (
      hub.scenceManager.getCurScence() !== 'gamemain_c10ttl' ||
      STAMINA_WINDOWS.some((name) => hub.uiManager.getUIVisible(name))
    );
  }

  private on_deal_hallmsg(id: number, message: unknown): void {
    if (isPush(Hall.revengeChanged, id, message)) handleChallengePush(message);

    if (isPush(Hall.bagChanged, id, message) && this.checkStrengthUIVisable()) {
      const hasStaminaChanged = message.data?.some(({ item_id }) => item_id === STAMINA);
      if (hasStaminaChanged) this.refreshStrength();
    }
  }

  // ---- levels

  getLevelConfig(_gameId: number, levelId: number): LevelRow | null {
    return levelOf(levelId);
  }

  /** Charges the price of the level, then starts it. */
  checkEnter(levelId: number, start: () => void): Promise<void> {
    return payEntry({
      level: levelOf(levelId),
      propUse: (use) => this.propUse(use),
      offerMore: () => void hub.activityManager.checkC10EnterActList(true),
      start,
    });
  }

  // ---- props

  /** Returns the ID of the room of a network game, or of the level if the player plays alone. */
  getCurRoomid(): number {
    const { net_mode, game_mode } = globalData.c10_GameDesk.game_Data;
    return net_mode === C10TTL_NETWORK.SINGLE ? game_mode : (globalData.entergame?.room_id ?? 0);
  }

  /** Whether props (helping items such as a hint) may be used in this game. */
  getPropOnOff(): boolean {
    const level = levelOf(this.getCurRoomid());
    return !level || level.Whethertouse === 1;
  }

  /** Returns how many times a prop may be used in the current game. */
  getPropMaxUseCount(propId: number): number {
    return levelOf(this.getCurRoomid())?.upperlimit?.[propId] ?? UNLIMITED_USES;
  }

  /** Returns whether a prop may be used once more in the current game. The server counts the uses. */
  async get_usepRropLeaveCount(propId: number): Promise<boolean> {
    if (this.getPropMaxUseCount(propId) === UNLIMITED_USES) return true;
    // Without a reply, the caller tells the player that the prop can't be used.
    const reply = successOrShowRefusal(
      await request(Hall.canUsePuzzleProp, { prop_id: propId, room_id: this.getCurRoomid() }),
    );
    return reply?.flag === 1;
  }

  propUse(use: PropCost): Promise<boolean> {
    const { net_mode, game_mode } = globalData.c10_GameDesk.game_Data;
    const isAgainstOthers = net_mode === C10TTL_NETWORK.NETWORK;
    const gameType = isAgainstOthers ? NETWORK_TYPE : (RANKED_TYPES[game_mode] ?? 0);

    // Stamina isn't a prop: it pays for a whole game.
    const schema_type = use.prop_id === STAMINA ? 0 : gameType;
    return useUp(use, schema_type, this.getCurRoomid());
  }

  /** Reports that the player has earned one use of a prop by watching an advertisement. */
  async req_tellServerPlayAd(prop_id: number): Promise<void> {
    successOrShowRefusal(await request(Hall.reportPuzzlePropAdvert, { prop_id }));
  }

  // ---- results

  /**
   * Submits a result: points for ranking type 1, seconds for type 2. Only the best one counts, so the request can
   * safely be repeated until it is answered.
   */
  async sendGameEndData(rank_type: 1 | 2, play_time = 0, max_score = 0, max_hit = 0) {
    const result = { game_id: MAKE_TEN_GAME, rank_type, play_time, max_score, max_hit, settle_type: 1 };
    const response = await requestUntilAnswered(Hall.submitMakeTenResult, result);
    if (response) forgetLevel();
    return successOrNull(response);
  }

  async req_rankData(rank_type: number, rank_max = 10): Promise<HallReply<'getMakeTenRanking'> | null> {
    return successOrNull(await request(Hall.getMakeTenRanking, { game_id: MAKE_TEN_GAME, rank_type, rank_max }));
  }

  async req_dan_season_info(): Promise<HallReply<'getMakeTenSeason'> | null> {
    return successOrShowRefusal(await request(Hall.getMakeTenSeason));
  }

  // ---- rematches against the winner

  async req_revenge(target_user_id: number, room_id: number): Promise<object | null> {
    return successOrShowFailure(await request(Hall.requestRevenge, { target_user_id, room_id }));
  }

  /**
   * Accepts, refuses or withdraws a challenge to a rematch. The player isn't told about a missing reply, because
   * challenges are refused automatically while they play at another table.
   */
  async req_replyRevenge(source_user_id: number, target_user_id: number, room_id: number, opt: number) {
    return successOrShowRefusal(await request(Hall.answerRevenge, { source_user_id, target_user_id, room_id, opt }));
  }

  // ---- sharing and the tower

  req_share_result(share_type: number): void {
    void request(Hall.reportShare, { share_type, task_type: 1 });
  }

  async req_climbingTower_info(): Promise<HallReply<'getTowerFloor'> | null> {
    return successOrShowRefusal(await retryUntilReply(() => request(Hall.getTowerFloor, { game_id: MAKE_TEN_GAME })));
  }

  /**
   * Reports a passed floor of the tower. The request contains the floor's number, so it can safely be repeated until it
   * is answered.
   */
  async req_climbingTower_appear(layer: number): Promise<HallReply<'passTowerFloor'> | null> {
    const response = await requestUntilAnswered(Hall.passTowerFloor, { game_id: MAKE_TEN_GAME, layer });
    if (response) forgetLevel();
    return successOrShowRefusal(response);
  }
}
