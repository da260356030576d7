import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { TOPPED_UP } from '../../core/wire/hall/coinRooms.ts';
import { Hall, type HallContent } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../../net/hall/hallBase.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import type { Balance } from '../coins/balances.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { COIN_NOTE } from '../screens/coinNote.ts';
import type { mjClientBase } from './mjClientBase.ts';
import { waitForAnimation } from './waitForAnimation.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    GOLD_FLY: [room: [level: number | undefined, minimumCoins: number | undefined]];
    gold_defeat: [site: Seat];
    /**
     * Sent when coins have changed hands, so that the players' balances on the screen are updated. Without `balances`,
     * the receiver looks them up.
     */
    g_goldPiaofenEnd: [balances?: Balance[]];
  }
}

/** Offers coins to the player. If there is nothing to offer, reports that the player remains without coins. */
export async function offerCoins(): Promise<void> {
  const isOffered = await hub.activityManager.checkGameFlyActList();
  if (!isOffered) reportOutOfCoins();

  const { roomlve, mincoins } = roomRow(globalData.goldSiteID) ?? {};
  eventMananger.sendEvent(EventName.GOLD_FLY, [roomlve, mincoins]);
}

/** Reports that the player has run out of coins and won't buy new ones for this hand. There is no response. */
export function reportOutOfCoins(): void {
  hub.msgHelper.sendMsg(globalData.deskID, 0, createRequest(Hall.admitDefeat));
}

/** Handles `playerOutOfCoins`: a player has run out of coins, hasn't bought new ones, and is out of the hand. */
export function handlePlayerOut({ data }: mjClientBase, { op_user_id: uid }: { op_user_id: number }): void {
  const site = mjTools.getUidToSiteInGame(uid);
  const isOwnSeat = uid === globalData.myUid;

  data.sitesOut.push(site);
  data.is_GoldFlyArr = data.is_GoldFlyArr.filter((other) => other !== uid);
  if (isOwnSeat) data.is_GoldFly = true;

  if (isOwnSeat) showOwnDefeat();
  eventMananger.sendEvent(EventName.gold_defeat, site);
  showForm('uiGamegoldflytip', site, COIN_NOTE.givenUp);
}

/** Closes what the player no longer needs after dropping out of the hand, and offers to leave the table. */
function showOwnDefeat(): void {
  // It is too late to buy coins for this hand.
  hub.activityManager.hideAllActUi();
  hub.uiManager.get_loaded_ui('UiGameMain')?.close_tuoguan();

  const isHandRunning = globalData.deskStateType === DeskState.playing;
  if (isHandRunning) showForm('uigameHitFly');
}

// ---- players who have coins again

/** How long after a top-up the displayed balances are updated, in seconds. */
const BALANCES_DELAY = 0.05;
/** How long after a top-up the popup with the purchased coins opens at the latest, in milliseconds. */
const PURCHASE_POPUP_DELAY = 500;

/** Called when `deskBalancesChanged` arrives: players who had run out of coins may have some again. */
export function handleCoinsRestored(client: mjClientBase, { players }: HallContent<'deskBalancesChanged'>): void {
  const { data } = client;

  for (const { user_id: uid, gold: coins } of players) {
    const hasCoins = coins > 0;
    const wasOutOfCoins = data.is_GoldFlyArr.includes(uid);
    if (!hasCoins || !wasOutOfCoins) continue;

    data.is_GoldFlyArr = data.is_GoldFlyArr.filter((other) => other !== uid);
    void showCoinsRestored(client, uid);
  }
}

/**
 * Shows the new balances after a top-up during a hand. Earlier payments are shown first, because they end with the
 * balances from before the top-up.
 */
export async function showToppedUpBalances(
  { paymentsShown, gameDesk }: mjClientBase,
  { type }: HallContent<'deskBalancesChanged'>,
): Promise<void> {
  if (type !== TOPPED_UP) return;
  await waitForAnimation(paymentsShown);
  if (globalData.deskStateType !== DeskState.playing) return;
  gameDesk.scheduleOnce(() => eventMananger.sendEvent(GmeventName.g_goldPiaofenEnd), BALANCES_DELAY);
}

/** Removes the marks that a player is out of coins. */
async function showCoinsRestored({ paymentsShown, gameDesk }: mjClientBase, uid: number): Promise<void> {
  const site = mjTools.getUidToSiteInGame(uid);
  if (uid !== globalData.myUid) hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.hide_tips(site));

  // If the payment that took the player's last coins is still being shown, they are only marked at its end.
  await waitForAnimation(paymentsShown);
  const hasLeftTable = !gameDesk.isValid;
  if (hasLeftTable) return;

  hub.uiManager.get_loaded_ui('UiGameUser')?.showBroke(site, false);

  const announceReturn = () => {
    if (!gameDesk.isValid) return;
    showAndSetUp('uiGameGoldFlyAni', (form) => form.show_Ani(site, false));
  };
  if (uid !== globalData.myUid) {
    announceReturn();
    return;
  }

  // The popup with the purchased coins opens about now, and would cover the announcement.
  await sleep(PURCHASE_POPUP_DELAY);
  hub.userManager.showNextFun(announceReturn);
}
