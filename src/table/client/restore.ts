import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState, deskStateOf } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../../net/hall/hallBase.ts';
import type { Board } from '../board/Board.ts';
import { boardFromSnapshot, type FullTable } from '../board/snapshot.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { clearTable } from './clearTable.ts';
import { isWatching, type mjClientBase } from './mjClientBase.ts';
import { restoreRaises } from './raises.ts';
import { showSideWindows } from './sideWindows.ts';
import { closeOldWindows, storeBalls } from './start.ts';
import { highlightTiles } from './turns.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    ON_GAME_RECONNECT: [];
  }
}

/** Some tables don't send `thinkTime`. */
type RestoredTable = FullTable & Partial<Pick<MessageOf<typeof common.OPT_RECONECT>, 'thinkTime'>>;

/** Moves of a player that aren't followed by a draw, although the player then has a surplus tile. */
const MOVES_WITHOUT_DRAW: readonly number[] = [
  Opt_Enum_MJ.OPT_CHI,
  Opt_Enum_MJ.OPT_PENG,
  Opt_Enum_MJ.FENGTOU_GANG_ZFB,
  Opt_Enum_MJ.OPT_HU,
];

/** Handles `OPT_RECONECT`: the current state of the table, for a player who reconnects. */
export function restoreTable(client: mjClientBase, message: RestoredTable): void {
  const { data, gameDesk } = client;
  const { chupaiSite: activeSite, zhuangSite: banker, touzArr: dice } = message;
  const state = deskStateOf(message.deskState);

  restoreOwnSeat(message);

  // The hand is decided, though the player may not have seen its end.
  if (data.isOver) globalData.endHand();

  clearTable(client, message.playerNum);
  data.board = { ...boardFromSnapshot(message), wild: data.board.wild };
  data.currThinkTime = remainingSeconds(message, data.thinkTime);
  data.currZhuangSite = banker;
  data.isOver = state === DeskState.over;
  data.currTouzi = dice;

  const isDealt = data.board.seats.some(({ hand }) => hand.length > 0);
  // The number of tiles left isn't shown before the deal.
  if (!isDealt) data.board.wall = -1;
  const isPlaying = isDealt && state === DeskState.playing;
  // -1 if it is nobody's turn, which is the case before the deal and after the hand.
  const siteToHighlight = isPlaying ? activeSite : -1;
  restoreRoom(client, message, siteToHighlight);
  showSideWindows();
  if (isPlaying) gameDesk.deskLeftNum.startTimer(globalData.trusteeshipTime());

  if (hasDrawnTile(message, data.board)) highlightTiles(data, message.playerData[activeSite]?.lpaiVal);
}

/** Whether it is the player's turn and they have drawn. Tiles that equal the drawn one are highlighted then. */
function hasDrawnTile({ chupaiSite, operCode, pSite }: FullTable, { seats }: Board): boolean {
  const { mySite } = globalData;
  // After a claim, one of the tiles in the hand counts as drawn, because the player has to discard.
  const hasMovedWithoutDraw = pSite === mySite && MOVES_WITHOUT_DRAW.includes(operCode);
  return chupaiSite === mySite && !!seats[mySite]?.drawn.length && !hasMovedWithoutDraw;
}

/**
 * Stores the player's seat. After a reload, it is unknown if the server hasn't sent `OPT_REFLASH_SITE` before the state
 * of the table.
 */
export function restoreOwnSeat({ mySite }: Pick<FullTable, 'mySite'>): void {
  const { deskPlayers, myUid } = globalData;
  // A friend who watches without a seat.
  const isOnlooker = deskPlayers.length > 0 && !globalData.getPlayerByUID(myUid);
  const isSeatUnknown = globalData.mySite < 0 && !isOnlooker && !isWatching();
  if (isSeatUnknown) globalData.takeSeat(mySite);
}

/** Restores what mahjong and chess have in common: how far the game is, and whose turn it is. */
export function restoreRoom(
  client: mjClientBase,
  { currJu, maxJu, deskState }: Pick<FullTable, 'currJu' | 'maxJu' | 'deskState'>,
  activeSite: Seat,
): void {
  const { data, gameDesk } = client;
  Object.assign(data, { currJu, maxJu });
  void gameDesk.setCameraSite(globalData.ownerSite);
  gameDesk.deskLight_show(activeSite);

  storeBalls();
  hub.uiManager.getUiFrm('UiGameMain', (form) => form.setBfju(data.currJu, data.maxJu));

  restoreSeats(client, deskStateOf(deskState));
  hub.uiManager.getUiFrm('UiGameUser', (form) => form.show_zhuang());
}

/**
 * For a player who reconnects to any table: closes the search for players, and requests the current state of all seats
 * from the hall.
 */
export function restoreSeats(client: Pick<mjClientBase, 'align'>, state: DeskState): void {
  const previousState = globalData.deskStateType;
  globalData.storeDeskState(state);

  hub.uiManager.HideFrm('UiGameMatching');
  hub.uiManager.getUiFrm('UiGameUser', (form) => {
    form.reflash();
    client.align();
  });

  // If the next hand began while the connection was down, the windows about the last one are still open.
  const wasBetweenHands = previousState === DeskState.waiting || previousState === DeskState.over;
  const hasNewHandBegun = wasBetweenHands && state === DeskState.playing;
  if (hasNewHandBegun) closeOldWindows();

  eventMananger.sendEvent(EventName.ON_GAME_RECONNECT);
  // Sent without a callback, so that the response is queued like all other messages of the table.
  if (!isWatching()) hub.msgHelper.sendMsg(globalData.deskID, 0, createRequest(Hall.getDeskState, {}));
}

/**
 * Returns how many seconds the player whose turn it is has left. `thinkTime` contains when each player's time began, in
 * seconds. Some tables don't send it; everybody then has the full time.
 */
function remainingSeconds({ thinkTime, chupaiSite }: RestoredTable, fullTime: number): number {
  if (!thinkTime?.length) return fullTime;
  const startSeconds = thinkTime[chupaiSite] ?? 0;
  const elapsedSeconds = Math.floor(globalData.getServerTime() / 1000) - startSeconds;
  return Math.max(1, globalData.trusteeshipTime() - elapsedSeconds);
}

/** Shows the wild tiles in their corner, without the animation that turns them up. */
export const showWildTiles = ({ board }: mjClientBase): void =>
  hub.uiManager.getUiFrm('UiGameMain', (form) => form.recshow_laizi(board.wild));

/** Handles `Reconect_SELF`: the wild tiles and raises of a restored table. */
export function restoreWild(client: mjClientBase, { la_jiArr }: MessageOf<typeof common.Reconect_SELF>): void {
  restoreRaises(client, la_jiArr);
  showWildTiles(client);
}
