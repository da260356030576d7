import { PlayType } from '../../core/constants/PlayType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Component } from '../../engine/Component.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { showHuntNotice } from '../coins/huntNotice.ts';
import { ReadyState } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { clearTable } from './clearTable.ts';
import { preloadWinEffects } from './loadAhead.ts';
import type { mjClientBase } from './mjClientBase.ts';
import type { mjDataBase } from './mjDataBase.ts';
import { seatAndLoadPlayers } from './seating.ts';
import { showSeatStates, storeRevivals } from './seatStates.ts';
import { shareDesk } from './sharedDesk.ts';
import { showSideWindows } from './sideWindows.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    [EventName.on_game_desk_init]: [];
    on_golg_ready: [];
  }
}

// ---- before the hand

/** Handles `OPT_REFLASH_SITE`, which reports the seats of the players. */
export async function seatPlayers(
  client: mjClientBase,
  { deskId, playerArr }: MessageOf<typeof common.OPT_REFLASH_SITE>,
): Promise<void> {
  // In friend rooms, people may watch without a seat. Elsewhere, a message that doesn't list the player is about
  // another desk, so request the state of the player's own desk.
  const isHere = playerArr.some(({ uid }) => uid === globalData.myUid);
  if (!isHere && !globalData.isAmongFriends()) return client.requestFullTable();

  client.offer.close();
  const areStillHere = await seatAndLoadPlayers(deskId, playerArr);
  if (!areStillHere) return;

  await client.gameDesk.setCameraSite(globalData.ownerSite);
  shareDesk(client);
  preloadWinEffects();
}

/** Handles `OPT_READY`: asks whether the player is ready for the next hand, or reports that a player is ready. */
export function handleReady(
  { data }: { data: { gold_can_ready: boolean } },
  { pSite, ready }: Pick<MessageOf<typeof common.OPT_READY>, 'pSite' | 'ready'>,
): void {
  // Friend rooms and tournaments start the next hand in their own way.
  if (globalData.goldSiteID <= 0) return;

  if (ready === ReadyState.asked) {
    data.gold_can_ready = true;
    eventMananger.sendEvent(EventName.on_golg_ready);
  }

  if (ready === ReadyState.ready) showForm('uiGameGoldReady', pSite);
}

// ---- the hand begins

/** Handles `OPT_INIT`: a hand begins. */
export async function startHand(
  client: mjClientBase,
  { currJu, maxJu }: MessageOf<typeof common.OPT_INIT>,
): Promise<void> {
  globalData.beginHand();
  // The results of the last hand were only kept for its settlement.
  Object.assign(client.data, { currJu, maxJu, currSuanfen13009: null, currSuanfen302: null });

  clearTable(client);
  prepareScreen(currJu, maxJu);

  // Only coin rooms have players who double the hand or hunt streamers. The divine beast rooms don't.
  const isBeastRoom = globalData.entergame?.play_type === PlayType.DIVINE_BEASTS;
  if (globalData.isForCoins() && !isBeastRoom) await introducePlayers(client);
  else client.acknowledge(common.OPT_INIT);
}

/** Closes what belongs to the last hand, and shows what belongs to the new one. `hand` is the number of the new hand. */
function prepareScreen(hand: number, handCount: number): void {
  const main = hub.uiManager.get_loaded_ui('UiGameMain');
  // After a reconnect at the end of the last hand, the auto-play panel may still be open.
  main?.set_tuoguanPanel(false);
  showSideWindows();
  // Closed now, because players may be asked something before the deal.
  hideWindows('UiGameMatching', 'uigameHitFly');

  storeBalls();
  void main?.ball.refresh();

  // Before the first hand, the activities were already requested when the table opened.
  const isLaterHand = hand > 1;
  if (isLaterHand) main?.showActivities();

  showForm('UiGameUser');
  closeOldWindows();
  if (globalData.isAmongFriends()) hub.uiManager.getUiFrm('UiGameMain', (form) => form.setBfju(hand, handCount));
}

/**
 * Stores the player's balls, and whether the divine beast room that they open is open, so that the settlement can show
 * changes.
 */
export function storeBalls(): void {
  hub.userBagManager.get_BagBallCount();
  void globalData.get_shenshou_active();
}

/** Closes everything that opened after the last hand, so that nothing covers the new one. */
export function closeOldWindows(): void {
  hub.activityManager.hideAllActUi();
  eventMananger.sendEvent(EventName.on_game_desk_init);
}

// ---- the players are introduced

/** Duration of the animation for players who have doubled, in milliseconds. */
const DOUBLING_DURATION = 1200;

/**
 * Shows which players have doubled the hand, who hunts a streamer and what the players have equipped. Also acknowledges
 * the start of the hand, which the server waits for before it deals.
 */
async function introducePlayers(client: mjClientBase): Promise<void> {
  const reply = await request(Hall.getDeskState, {}, { key: globalData.deskID });
  storeRevivals(client, reply);

  const hasAnyoneDoubled = showSeatStates(reply, true);
  if (hasAnyoneDoubled) await sleep(DOUBLING_DURATION);

  // Sent whatever the response was, because the server deals only when all players have acknowledged.
  client.acknowledge(common.OPT_INIT);

  showHuntNotice(reply?.players ?? []);
  announceHand(client);
}

/** Announces the start of a hand in a coin room, and then shows the fan club cards that players have equipped. */
export function announceHand({ gameDesk }: { gameDesk: Component }): void {
  const uids = globalData.deskPlayers.map(({ uid }) => uid);
  showForm('uigameStartAction', uids);
  gameDesk.scheduleOnce(() => hub.uiManager.get_loaded_ui('UiGameUser')?.showFansCard(), 1);
}

// ---- the deal

/** Handles `OPT_FA_PAI`: deals the tiles. */
export async function dealTiles(client: mjClientBase, message: MessageOf<typeof common.OPT_FA_PAI>): Promise<void> {
  const { data } = client;
  data.currTouzi = message.touzArr;
  data.currZhuangSite = message.zhuangSite;
  hub.uiManager.get_loaded_ui('UiGameUser')?.show_zhuang();

  // Players who haven't chosen by now whether to raise the stake are no longer asked.
  hideWindows('UiGameLazhuang', 'uigamezhuangselect');
  await ignoreTouchesDuring(data, client.gameDesk.play_FapaiAni(message.paiArr));
}

/**
 * Ignores touches on the player's tiles until an animation has ended. A touch would show at once where all tiles go and
 * which of them are wild.
 */
export async function ignoreTouchesDuring(data: mjDataBase, animation: Promise<void>): Promise<void> {
  data.fapai_ing = true;
  await animation.finally(() => {
    data.fapai_ing = false;
  });
}
