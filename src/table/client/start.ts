import { PlayType } from '../../core/constants/PlayType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { inTime } from '../../engine/inTime.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { playerKind } from '../../services/rooms/matching.ts';
import { done } from '../../services/shared/replies.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { clearTable } from './clearTable.ts';
import { loadWins } from './loadAhead.ts';
import type { mjClientBase } from './mjClientBase.ts';
import { learnRevivals, showSeatStates, tellOfStreamers } from './seatStates.ts';
import { shareDesk } from './sharedDesk.ts';

type Message<Id> = MessageOf<typeof common, Id>;

/** Milliseconds for the names and heads of the others; the hand must not wait for a slow one. */
const PATIENCE = 3000;

/** 101: a hand begins. */
export async function startHand(client: mjClientBase, { currJu, maxJu }: Message<101>): Promise<void> {
  const { data } = client;
  globalData.deskStateType = DeskState.playing;
  globalData.bfStatus = 2;
  // What the last hand has brought was for its settlement.
  Object.assign(data, { currJu, maxJu, currSuanfen13009: null, currSuanfen302: null });
  clearTable(client);
  // Who came back after the last hand may still see that the table played for him.
  hub.uiManager.get_loaded_ui('UiGameMain')?.set_tuoguanPanel(false);
  showBeside();
  // Something may be asked before the deal.
  for (const name of ['UiGameMatching', 'uigameHitFly']) hub.uiManager.HideFrm(name);
  hub.userBagManager.get_BagBallCount();
  void globalData.get_shenshou_active();
  const main = hub.uiManager.get_loaded_ui('UiGameMain');
  void main?.ball.refresh();
  // At the first hand it has just been asked.
  if (currJu > 1) main?.showActivities();
  hub.uiManager.getUiFrm('UiGameUser', (form) => form.show());
  uncoverHand();
  if (globalData.isAmongFriends()) hub.uiManager.getUiFrm('UiGameMain', (form) => form.setBfju(currJu, maxJu));
  if (!globalData.isForCoins() || globalData.entergame?.play_type === PlayType.DIVINE_BEASTS) {
    return client.acknowledge(101);
  }
  const reply = await request(113008, {}, { key: globalData.deskID });
  learnRevivals(client, reply);
  if (showSeatStates(reply, true)) await sleep(1200);
  // Whatever the answer: the server deals when everybody has said so.
  client.acknowledge(101);
  tellOfStreamers(reply);
  const uids = globalData.deskPlayers.map(({ uid }) => uid);
  hub.uiManager.getUiFrm('uigameStartAction', (form) => form.show(uids));
  client.gameDesk.scheduleOnce(() => hub.uiManager.get_loaded_ui('UiGameUser')?.showFansCard(), 1);
}

/** Nothing that came up after the hand before may cover the new one. */
export function uncoverHand(): void {
  hub.activityManager.hideAllActUi();
  eventMananger.sendEvent(EventName.on_game_desk_init);
}

/** The windows that a game has beside its table. */
export function showBeside(): void {
  for (const name of globalData.getMjconfig()?.table?.beside ?? []) hub.uiManager.getUiFrm(name, (form) => form.show());
}

export function hideBeside(): void {
  for (const name of globalData.getMjconfig()?.table?.beside ?? []) hub.uiManager.HideFrm(name);
}

/** 104: who sits where. */
export async function seatPlayers(client: mjClientBase, { deskId, playerArr }: Message<104>): Promise<void> {
  // Only friends may look on. Other desks without the player are not his.
  const isHere = playerArr.some(({ uid }) => uid === globalData.myUid);
  if (!isHere && !globalData.isAmongFriends()) return client.askAnew();
  client.offer.close();
  if (!(await takeSeats(deskId, playerArr))) return;
  await client.gameDesk.setCameraSite(globalData.ownerSite);
  shareDesk(client);
  loadWins();
  void globalData.setAIInfo();
}

/** Who sits at whatever table, seen as soon as all are known. False when others sit there by then. */
export async function takeSeats(deskID: number, playerArr: { uid: number; site: number }[]): Promise<boolean> {
  const deskPlayers = seated(playerArr);
  const mySite = playerArr.find(({ uid }) => uid === globalData.myUid)?.site ?? -1;
  Object.assign(globalData, { deskStateType: DeskState.playing, deskID, deskPlayers, mySite });
  await inTime(Promise.all(deskPlayers.map(learnOf)), PATIENCE).catch(() => {});
  if (globalData.deskPlayers !== deskPlayers) return false;
  hub.uiManager.getUiFrm('UiGameUser', (form) => form.show());
  return true;
}

/** The players by seat; who was here before keeps his score. */
export function seated(players: { uid: number }[]): typeof globalData.deskPlayers {
  const before = globalData.deskPlayers;
  return players.map(({ uid }, site) => ({ uid, site, score: before.find((one) => one.uid === uid)?.score ?? 0 }));
}

export async function learnOf(player: (typeof globalData.deskPlayers)[number]): Promise<void> {
  // Of himself he knows all, except what the hand has brought so far to which he comes back.
  const isKnown = player.uid === globalData.myUid && !!globalData.entergame?.isNormal;
  const question = { target_user_id: player.uid, target_type: playerKind(), index: player.site };
  const record = await hub.userManager.getUserBaseInfo(question, isKnown ? -1 : 0);
  const { head, name: nick, gold_bean } = record;
  Object.assign(player, { head, nick });
  if (!globalData.isForCoins()) return;
  if (!globalData.isSuibeiRule()) player.score = gold_bean;
  else
    player.score = done(await hub.deskService.getGoldDeskFC(globalData.goldSiteID, player.uid))?.number ?? player.score;
}

/** 100: somebody is asked whether he is ready for the next hand, or says so. */
export function hearReady(
  { data }: { data: { gold_can_ready: boolean } },
  { pSite, ready }: Pick<Message<100>, 'pSite' | 'ready'>,
): void {
  if (globalData.goldSiteID <= 0) return;
  if (ready === 10) {
    data.gold_can_ready = true;
    eventMananger.sendEvent(EventName.on_golg_ready);
  }
  if (ready === 20) hub.uiManager.getUiFrm('uiGameGoldReady', (form) => form.show(pSite));
}

/** 110: the tiles are dealt. */
export async function deal(client: mjClientBase, message: Message<110>): Promise<void> {
  const { data } = client;
  data.currTouzi = message.touzArr;
  data.currZhuangSite = message.zhuangSite;
  hub.uiManager.get_loaded_ui('UiGameUser')?.show_zhuang();
  data.fapai_ing = true;
  // Who hasn't chosen by now is no longer asked.
  for (const name of ['UiGameLazhuang', 'uigamezhuangselect']) hub.uiManager.HideFrm(name);
  await client.gameDesk.play_FapaiAni(message.paiArr).finally(() => {
    data.fapai_ing = false;
  });
}
