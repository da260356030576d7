import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState, deskStateOf } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { hallMessage } from '../../net/hall/hallBase.ts';
import { fromSnapshot } from '../board/snapshot.ts';
import { mjTools } from '../mjTools.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { clearTable } from './clearTable.ts';
import { isWatching, type mjClientBase } from './mjClientBase.ts';
import { showBeside, uncoverHand } from './start.ts';
import { light } from './turns.ts';

type Whole = MessageOf<typeof common, 503>;

/** 503: the table as it stands, for a player who comes back. */
export function restoreTable(client: mjClientBase, message: Whole): void {
  const { data, gameDesk } = client;
  // Decided, though its end may not have been seen.
  if (data.isOver) globalData.deskStateType = DeskState.over;
  clearTable(client, message.playerNum);
  data.board = { ...fromSnapshot(message), wild: data.board.wild };
  data.currThinkTime = secondsLeft(message, data.thinkTime);
  data.currZhuangSite = message.zhuangSite;
  data.isOver = deskStateOf(message.deskState) === DeskState.over;
  data.currTouzi = message.touzArr;
  // Before the deal and after the hand nobody is in turn.
  const isDealt = data.board.seats.some(({ hand }) => hand.length > 0);
  const isPlaying = isDealt && deskStateOf(message.deskState) === DeskState.playing;
  restoreRoom(client, message, isPlaying ? message.chupaiSite : -1);
  showBeside();
  if (isPlaying) gameDesk.deskLeftNum.startTimer(globalData.trusteeshipTime());
  if (message.chupaiSite === globalData.mySite) light(data, message.playerData[message.chupaiSite]?.lpaiVal);
}

/** What mahjong and chess tell alike: how far the game is, and who is to play. */
export function restoreRoom(
  client: mjClientBase,
  { currJu, maxJu, deskState }: Pick<Whole, 'currJu' | 'maxJu' | 'deskState'>,
  turn: Seat,
): void {
  const { data, gameDesk } = client;
  Object.assign(data, { currJu, maxJu });
  void gameDesk.setCameraSite(globalData.ownerSite);
  gameDesk.deskLight_show(turn);
  hub.userBagManager.get_BagBallCount();
  void globalData.get_shenshou_active();
  hub.uiManager.getUiFrm('UiGameMain', (form) => {
    form.setBfju(data.currJu, data.maxJu);
  });
  sitDownAgain(client, deskStateOf(deskState));
  hub.uiManager.getUiFrm('UiGameUser', (form) => {
    form.show_zhuang();
    // After a reload it was not here yet when the table's own light went on.
    form.showHeadLight(mjTools.site_2_index(turn));
  });
}

/** Who comes back, to whatever table: no players are looked for any more, and the hall tells how they are doing. */
export function sitDownAgain(client: Pick<mjClientBase, 'align'>, state: DeskState): void {
  const wasBetween = [DeskState.waiting, DeskState.over].some((one) => one === globalData.deskStateType);
  globalData.deskStateType = state;
  hub.uiManager.HideFrm('UiGameMatching');
  hub.uiManager.getUiFrm('UiGameUser', (form) => {
    form.reflash();
    client.align();
  });
  // The next hand has begun while the line was lost.
  if (state === DeskState.playing && wasBetween) uncoverHand();
  eventMananger.sendEvent(EventName.ON_GAME_RECONNECT);
  // Without a callback: the answer waits for its turn like all that happens at the table.
  if (!isWatching()) hub.msgHelper.sendMsg(globalData.deskID, 0, hallMessage(113008, {}));
}

/** What the player in turn has not used up yet. Some tables don't tell: then everybody has all of it. */
function secondsLeft({ thinkTime, chupaiSite }: Partial<Whole>, all: number): number {
  if (!thinkTime?.length) return all;
  const used = Math.floor(globalData.getServerTime() / 1000) - (thinkTime[chupaiSite!] ?? 0);
  return Math.max(1, globalData.trusteeshipTime() - used);
}

/** The wild tiles stand in their corner, without being turned up. */
export const showWild = ({ board }: mjClientBase): void =>
  hub.uiManager.getUiFrm('UiGameMain', (form) => form.recshow_laizi(board.wild));

/** 300: the wild tiles and raises of a table that was restored. */
export function restoreWild(client: mjClientBase, { la_jiArr }: MessageOf<typeof common, 300>): void {
  client.data.raises = la_jiArr;
  showWild(client);
}
