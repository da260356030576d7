import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { OnOffType } from '../../core/config/OnOffType.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { ActiveSubType } from '../../core/constants/activityKinds.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { userHelper } from '../../core/records/UserHelper.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import type { FormOf } from '../../ui/forms/Forms.ts';
import { JADE } from '../../ui/kit/palette.ts';
import type { ActivityData } from '../activity/activityTypes.ts';
import { me } from '../player/me.ts';
import { deskService } from './deskService.ts';
import { currentRoom, hasSeveralHands, type RuleRow, roomRow, ruleRow } from './roomRows.ts';

declare module '../../core/state/tableRecords.ts' {
  interface TableData {
    /** Whether the player has lost their last coins and is out of the current hand. */
    is_GoldFly?: boolean;
  }
}

/** The values of `mode`: the player has enough coins for the current rule set, or too few. */
export const [RICH, POOR] = [1, 2] as const;

/**
 * Offers another rule set to a player after a hand or when they leave the table, once a day for each `mode`.
 * `onNoOffer` runs if there is nothing to offer.
 */
export async function checkGoldLeave(onNoOffer: (() => void) | null | undefined, mode: number): Promise<void> {
  const wasHandOver = isHandOver();
  const rule = isOfferDue(mode) ? await loadOffer(mode) : null;
  const tip = rule && (await hub.uiManager.getUiFrmPromise('uiSecondCoinTips'));

  // While the offer was loading, the player may have started another hand or returned to the hall. Then don't show the
  // offer for players with too few coins, because it opens automatically.
  const hasMovedOn = wasHandOver && !isHandOver();
  const isTooLate = mode === POOR && hasMovedOn;
  if (tip && !isTooLate) showOffer(tip, rule, mode);
  else onNoOffer?.();
}

/**
 * Looks for a rule set to offer. Players with enough coins (`RICH`) get this offer when they leave the table, so the
 * screen is covered until then to keep them from starting anything else. For other players the offer opens
 * automatically, without covering the screen.
 */
function loadOffer(mode: number): Promise<RuleRow | null> {
  const pendingOffer = findOffer(mode);
  return mode === RICH ? withWaitingOverlay(pendingOffer) : pendingOffer;
}

const isHandOver = () => globalData.deskStateType >= DeskState.over;

/** Whether another rule set may be offered now: only in coin rooms, and not if it was already offered today. */
function isOfferDue(mode: number): boolean {
  if (!onOffManager.getOnff(OnOffType.secondcoin_tips)) return false;

  const isWatching = globalData.entergame?.play_type === PlayType.WATCHING;
  if (!globalData.isForCoins() || isWatching) return false;

  return mode === RICH ? userHelper.checkCanShowSecondCoinTips() : userHelper.checkCanShowSecondCoinTips_1();
}

const ruleOf = (room: number): RuleRow | undefined => ruleRow(roomRow(room)?.playId ?? 0);

/** Fetches the server's recommendations. Returns the rule set to offer, or null if there is none. */
async function findOffer(mode: number): Promise<RuleRow | null> {
  const detail = await hub.activityManager.getActivityDetailInfo(
    SCENE_TYPE.LEAVING_COIN_ROOM,
    ActiveType.ActTypeSecondCoin,
    ActiveSubType.None,
  );
  // The story's room belongs to no rule set, and the player may have left the table while the recommendations were
  // loading.
  const currentRule = ruleOf(currentRoom());
  if (!detail || !currentRule) return null;

  try {
    const data: ActivityData[typeof ActiveType.ActTypeSecondCoin] = parseRemoteJson(detail.act_data);
    return findRecommended(data.trigger_room_list ?? [], currentRule, mode);
  } catch (error) {
    log.error('活动配置有问题,执行默认处理', error);
    return null;
  }
}

/**
 * Returns the rule set that the server recommends instead of the current one, or null if there is none. Throws if the
 * configuration lacks one of the rooms.
 */
function findRecommended(
  recommendations: { room_id: number; recommend_room_id: number }[],
  currentRule: RuleRow,
  mode: number,
): RuleRow | null {
  // Only coins count here, whatever currency the room is played for.
  const lowestRoom = roomRow(currentRule.roomid[0]!)!;
  const playerMode = me().gold_bean >= lowestRoom.mincoins ? RICH : POOR;
  if (mode !== playerMode) return null;

  const recommendation = recommendations.find(({ room_id }) => roomRow(room_id)?.playId === currentRule.ruleid);
  if (!recommendation) return null;

  // Without `goto`, the lobby of the rule set can't be opened.
  const suggestedRule = ruleOf(recommendation.recommend_room_id)!;
  return suggestedRule.goto ? suggestedRule : null;
}

/** Offers the rule set to the player, who then leaves the table in any case. */
function showOffer(tip: FormOf<'uiSecondCoinTips'>, { rulename, goto }: RuleRow, mode: number): void {
  // Each `mode` has its own limit of one offer a day.
  const now = globalData.getServerTime();
  if (mode === RICH) userHelper.lasttime_secondcoin_tips = now;
  else userHelper.lasttime_secondcoin_tips_1 = now;

  const name = `<color=${JADE[2]}>【${rulename}】</c>`;
  const messageForRich = `玩累了？要不来试试${name}\n会有全新体验哦`;
  const messageForPoor = `运气不好？换个玩法转转运吧\n来${name}试试`;
  tip.show();
  tip.setTitle('温馨提示');
  tip.setMessage(mode === RICH ? messageForRich : messageForPoor);
  tip.setBtnText('立即前往', '确认退出');
  tip.setCoinVisible(false);

  const leave = () => {
    tip.hide();
    leaveTable();
  };
  const goToSuggestedRule = () => {
    // The hall opens this lobby when the player arrives there.
    globalData.returnToLobby(D.systemUI[goto!]?.args?.[0] ?? null);
    leave();
  };
  tip.setOkClickListener(goToSuggestedRule);
  tip.setCancelClickListener(leave);
}

/**
 * Leaves the desk in rooms where one hand follows another, and in rooms that are open only at certain hours. Otherwise,
 * the player would keep the seat and be brought back for the next hand.
 */
export function leaveDeskIfNeeded(): void {
  const row = roomRow(globalData.goldSiteID);
  if (hasSeveralHands(row) || globalData.isTimeLlimitRoom(row?.Showduration)) void deskService.leaveDesk();
}

/**
 * Leaves the table. A player who is out of the current hand has to notify the server, too, or they would keep the seat.
 */
function leaveTable(): void {
  leaveDeskIfNeeded();
  if (globalData.gameData?.is_GoldFly) void request(Hall.leaveDeskDuringHand, {}, { key: globalData.deskID });
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
}
