import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { mayDiscard } from '../board/Board.ts';
import { emptyHandState, NO_TILE } from '../board/HandState.ts';
import { mjTools } from '../mjTools.ts';
import { showTip } from '../overlays/showTip.ts';
import { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { MjSoundBase } from './MjSoundBase.ts';
import { isWatching, type mjClientBase } from './mjClientBase.ts';
import type { mjDataBase, ReadyOption } from './mjDataBase.ts';
import type { Offer } from './offer.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_played_for: [];
    on_update_desk_rank: [];
  }
}

/** The `tingflag` of a hand that is ready or can be made ready with a discard. */
const READY_HAND = 1;

/** Shows whose turn it is, and starts the countdown, which is `reduction` seconds shorter than usual. */
function showTurn(client: mjClientBase, site: Seat, reduction = 0): void {
  client.gameDesk.deskLight_show(site);
  client.data.currThinkTime = client.data.thinkTime;
  if (!globalData.IsReplaying) client.gameDesk.deskLeftNum.startTimer(globalData.trusteeshipTime() - reduction);
}

/** Handles `OPT_ZHUANGCHU_PAI`: the banker begins. */
export function beginTurns(client: mjClientBase, { pSite }: MessageOf<typeof common.OPT_ZHUANGCHU_PAI>): void {
  showTurn(client, pSite);
  highlightDrawnTile(client.data, pSite);
  client.align();
  eventMananger.sendEvent(EventName.on_update_desk_rank);
}

/** Like `beginTurns`, but also asks the player to discard if they are the banker. */
export function beginTurnsWithNotice(client: mjClientBase, message: MessageOf<typeof common.OPT_ZHUANGCHU_PAI>): void {
  beginTurns(client, message);

  const isBanker = message.pSite === globalData.mySite;
  const isOnAutoPlay = client.data.trusteeshipState;
  if (isBanker && !isOnAutoPlay && !isWatching()) showTip('您是庄家，请出牌!');
}

/**
 * Highlights tiles like the one that the player touches. If they touch none, highlights tiles like the drawn one, unless
 * `highlightsDraws` is false.
 */
export function highlightTiles({ hand, highlightsDraws }: mjDataBase, drawnValue = 0): void {
  const valueWithoutTouch = highlightsDraws ? drawnValue : 0;
  hand.highlightedValue = hand.raised?.value ?? valueWithoutTouch;
}

/** Highlights tiles on the table that equal the drawn one if the player has drawn it themselves. */
function highlightDrawnTile(data: mjDataBase, site: Seat): void {
  const drawnTile = site === globalData.mySite ? data.board.seats[site]!.drawn.at(-1) : undefined;
  highlightTiles(data, drawnTile?.value);
}

/** Handles `OPT_MO_PAI`: a player draws a tile. */
export function handleDraw(client: mjClientBase, message: MessageOf<typeof common.OPT_MO_PAI>): Promise<void> {
  beginTurnWithDraw(client, message.pSite);
  return client.gameDesk.on_oper_qipai(message);
}

/** Handles a message that lists several tiles which a player draws, for example to replace flowers. */
export function handleSeveralDraws(client: mjClientBase, message: MessageOf<typeof common.OPT_MO_PAI>): Promise<void> {
  beginTurnWithDraw(client, message.pSite);
  return client.gameDesk.drawOneByOne(message.pSite);
}

/** Shows whose turn it is, before the drawn tile appears. */
function beginTurnWithDraw(client: mjClientBase, site: Seat): void {
  // A player who could still claim the last discard has missed the chance. Auto-play must not start because of that.
  client.offer.close();
  showTurn(client, site);

  highlightDrawnTile(client.data, site);
}

/**
 * Called after a discard, a claim or a kong, and when a player lays tiles aside. The list of awaited tiles may be
 * outdated then.
 */
function finishMove(client: mjClientBase, site: Seat): void {
  // The player may still have an open offer to claim a tile, which is no longer possible.
  client.offer.close();

  const { data } = client;
  showTurn(client, site, data.lessAfterMove);
  highlightTiles(data);
  refreshWaits(client);
}

/**
 * If the player has a ready hand, requests a new list of the tiles that would complete it. Fewer of them may be left
 * after a move, or they may have changed, and with them what a win is worth.
 */
export function refreshWaits(client: mjClientBase): void {
  const { data } = client;
  const mustRefresh = data.isTing && isWaitingForTile(data);
  if (mustRefresh) client.acknowledge(common.OPT_TINGDATA);
}

/** Whether the player has no surplus tile, so that they can't discard now. */
function isWaitingForTile({ board }: mjDataBase): boolean {
  const ownSeat = board.seats[globalData.mySite];
  return !!ownSeat && !mayDiscard(ownSeat);
}

/** Handles `OPT_CHU_PAI`: a player discards a tile. */
export function handleDiscard(client: mjClientBase, message: MessageOf<typeof common.OPT_CHU_PAI>): Promise<void> {
  finishMove(client, message.pSite);
  return client.gameDesk.ask_oper_chupai(message);
}

/** Shows a discard with which the player declares something. */
export const showDeclaringDiscard =
  (code: number) => (client: mjClientBase, message: MessageOf<typeof common.OPT_CHU_PAI>) => {
    void hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(mjTools.site_2_index(message.pSite), code);
    void (globalData.gameSound as MjSoundBase | undefined)?.playOper(message.pSite, code);
    return handleDiscard(client, message);
  };

export const showMeld = (code: number) => (client: mjClientBase, message: MessageOf<typeof common.OPT_CHI>) => {
  finishMove(client, message.pSite);
  return client.gameDesk.play_CpgAni(message.pSite, code, message.paiArr);
};

/** Handles `OPT_HU`: a player wins. The device vibrates if this is switched on in the settings. */
export function handleWin(
  client: mjClientBase,
  message: MessageOf<typeof common.OPT_HU>,
  sign?: string,
  coverHand?: () => void,
): Promise<void> {
  if (settingHelper.hupai_zhendong) hub.GSdkHelper.openVibration();
  return showWin(client, message, sign, coverHand);
}

/** Like `handleWin`, but with a special announcement if the winner has drawn the tile themselves. */
export function winAloud(client: mjClientBase, message: MessageOf<typeof common.OPT_HU>): Promise<void> {
  return handleWin(client, message, selfDrawnSign(message));
}

/** The announcement of a win with a tile that the winner has drawn themselves; undefined for other wins. */
export const selfDrawnSign = ({ pSite: winner, paiArr }: MessageOf<typeof common.OPT_HU>): string | undefined =>
  paiArr[0]?.paiOwner === winner ? 'zimo' : undefined;

/**
 * Shows a win. `sign` is announced instead of the usual word. If the winner plays on, `coverHand` turns their hand face
 * down on the board.
 */
export function showWin(
  client: mjClientBase,
  message: MessageOf<typeof common.OPT_HU>,
  sign?: string,
  coverHand?: () => void,
): Promise<void> {
  const { pSite: winner } = message;
  const { data } = client;
  data.huSites.push(winner);

  // The player no longer chooses tiles, so remove the hints from their hand.
  if (winner === globalData.mySite) Object.assign(data.hand, emptyHandState());

  // If the others play on, they do so once the win has been paid. The next draw starts the countdown again.
  client.gameDesk.deskLeftNum.stopTimer();
  if (data.playsOn) client.offer.close();
  else endTurns(client);

  return client.gameDesk.play_HuAni(message, sign, coverHand);
}

/**
 * Called when the hand is decided: closes the player's open offer, stops the countdown, and hides the tiles that the
 * player's hand was waiting for.
 */
export function endTurns(client: mjClientBase): void {
  client.offer.close();
  client.gameDesk.deskLeftNum.stopTimer();
  client.data.isOver = true;
  hideWaits(client);
}

export function hideWaits({ data }: mjClientBase): void {
  data.isTing = false;
  eventMananger.sendEvent(GmeventName.g_uigamemain_ting, NO_TILE);
  hub.uiManager.HideFrm('uiGameting');
}

/** Handles `OPT_OPERLIST`, which lists the moves that the player can choose from. */
export function handleOffer(client: mjClientBase, message: Offer): void {
  client.offer.ask(message);
}

/**
 * Like `handleOffer`, for tables where the light shows who the table waits for, even if that player may only claim a
 * discard.
 */
export function handleOfferWithLight(client: mjClientBase, message: Offer): void {
  client.gameDesk.deskLight_show(message.pSite);
  handleOffer(client, message);
}

/** Handles `OPT_TUOGUAN`: which players have auto-play on. */
export function updateAutoPlay(client: mjClientBase, { playerArr }: MessageOf<typeof common.OPT_TUOGUAN>): void {
  const isOwnOn = !!playerArr[globalData.mySite]?.status;
  client.data.trusteeshipArr = playerArr;
  client.data.trusteeshipState = isOwnOn;
  if (isOwnOn) eventMananger.sendEvent(EventName.on_played_for);

  hub.uiManager.get_loaded_ui('UiGameMain')?.set_showtuoguan(playerArr);

  // Mark all players who have auto-play on.
  hub.uiManager.getUiFrm('UiGameUser', (seats) => {
    for (const [site, { status }] of playerArr.entries()) {
      seats.set_userdelegate(mjTools.site_2_index(site), status !== 0);
    }
  });
}

/** Handles `OPT_TINGDATA`: the tiles that the hand waits for, now and after each discard. */
export function updateReadyHand(client: mjClientBase, message: MessageOf<typeof common.OPT_TINGDATA>): void {
  const { data } = client;
  // This message was requested after a discard, and a player has since won on that discard.
  if (data.isOver) return;

  data.isTing = message.tingflag === READY_HAND;
  storeWaits(data, message);

  // The option for the discard 0 lists the tiles that would complete the hand without another discard.
  const ownWaits = data.tingArr.get(0) ?? null;
  // Winners who play on don't change their hand, so it keeps waiting for the same tiles while they hold a drawn one.
  const hasFinalHand = data.huSites.includes(globalData.mySite) && !!ownWaits;
  const isWaiting = isWaitingForTile(data) || hasFinalHand;
  data.canHuArr = isWaiting ? ownWaits : null;
  announceChangedWaits(data);

  // Hide the list of tiles, or show the button that opens it.
  if (!data.isTing) eventMananger.sendEvent(GmeventName.g_uigamemain_ting, NO_TILE);
  showAndSetUp('uiGameting', (form) => form.setbtn_ting(data.isTing && isWaiting));
}

/** Passes a light over the hand if it now waits for other tiles than the player was last told. */
function announceChangedWaits(data: mjDataBase): void {
  if (!data.isTing) {
    data.cantingData = '';
    return;
  }

  const waits = listWaits(data.canHuArr);
  // After a draw, the hand has one tile too many and so waits for none. Keep the old list, because it is still right if
  // the player discards the drawn tile.
  if (!waits) return;

  const haveChanged = waits !== data.cantingData;
  if (haveChanged) hub.uiManager.getUiFrm('UiGameWipes', (form) => form.show_wipes());
  data.cantingData = waits;
}

/** Returns the values of the tiles that a hand waits for as a text, which is the same for the same tiles. */
function listWaits(option: ReadyOption | null): string {
  const values = option?.paiArr.map(({ paiVal }) => paiVal) ?? [];
  return values.sort().join();
}

/** Stores the tiles that the hand would wait for after each possible discard, and marks the best discards. */
export function storeWaits(data: mjDataBase, { tingflag, tingArr }: MessageOf<typeof common.OPT_TINGDATA>): void {
  const allOptions = tingflag === READY_HAND ? tingArr : [];
  data.tingArr = new Map(allOptions.map((option) => [option.chuPai, option]));

  // Each option lists the tiles that the hand would wait for after one discard. The option for the discard 0 describes
  // the hand as it is.
  const discardOptions = [...data.tingArr.values()].filter(({ chuPai: discard }) => discard > 0);
  data.hand.ready = discardOptions.map(({ chuPai: discard }) => discard);

  markBestDiscards(data, discardOptions);
}

/**
 * Stores which of these discards leave the most winning tiles and which allow the highest win, unless all are equally
 * good. In friend rooms, none are marked.
 */
export function markBestDiscards({ hand }: mjDataBase, options: ReadyOption[]): void {
  const showsBest = options.length > 1 && !globalData.isAmongFriends();
  hand.most = showsBest ? bestDiscards(options, countWinningTiles) : [];
  hand.biggest = showsBest ? bestDiscards(options, highestMultiple) : [];
}

const countWinningTiles = ({ paiArr }: ReadyOption): number =>
  paiArr.reduce((total, { leavenum }) => total + leavenum, 0);

/** The highest possible win. Winning tiles of which none is left don't count. */
const highestMultiple = ({ paiArr }: ReadyOption): number =>
  Math.max(0, ...paiArr.map(({ leavenum, paiBeiShu: multiple }) => (leavenum > 0 ? multiple : 0)));

/** Returns the values of the best discards, or an empty list if all are equal. */
export function bestDiscards(options: ReadyOption[], scoreOf: (option: ReadyOption) => number): number[] {
  const highestScore = Math.max(...options.map(scoreOf));
  const bestOptions = options.filter((option) => scoreOf(option) === highestScore);
  const areAllEqual = bestOptions.length === options.length;
  return areAllEqual ? [] : bestOptions.map(({ chuPai }) => chuPai);
}
