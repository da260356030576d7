import { combineStops } from '../../../core/events/combineStops.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { BfStatus } from '../../../core/state/BfStatus.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { RoomToEnter } from '../../../core/state/tableRecords.ts';
import type { MakeTenPlayer } from '../../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import type { MessageC2S } from '../../../core/wire/messages.ts';
import { handlePush, type PushHandlers } from '../../../core/wire/pushes.ts';
import { clock, type Stop } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { request } from '../../../net/request.ts';
import { C10TTL_EVENT, C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import type { Draft } from '../../../table/protocol/layouts.ts';
import { emptyRequest, gameRequest } from '../../../table/protocol/requests.ts';
import type { MessageId } from '../../../table/protocol/TableMessages.ts';
import { showJackpot } from '../../../table/shows/jackpot/showJackpot.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { MAKE_TEN_GAME } from '../levels.ts';
import type { MatchPlayer } from './MatchPlayer.ts';
import { messages, READY, requests } from './messages.ts';
import { switchToMatch } from './modes.ts';
import { Reporter } from './Reporter.ts';
import { enterRoom, leaveRoom } from './rooms.ts';
import { searchOpponent } from './search.ts';
import { messageHandlers, showResult } from './steps.ts';
import type { WatchedBoard } from './WatchedBoard.ts';

declare module '../../../core/state/tableRecords.ts' {
  interface TableClient {
    /** Concedes the running game. */
    giveUp?(): void;
    /** Returns from another player's board to the player's own. Returns false if none was shown. */
    stopWatching?(): boolean;
  }
}

const DISMISSED_STATE = 2;

/**
 * Plays the make-ten game against others: handles the server's messages, and reports what happens on the player's own
 * board.
 */
export class c10ttlClient {
  /** The players at the table, including the one who plays on this device. */
  players: MatchPlayer[] = [];
  watched: WatchedBoard | null = null;
  /** False once the result has been shown. It may arrive in two messages, but must only be shown once. */
  isResultPending = true;
  readonly messages = messages;
  readonly reporter = new Reporter((id, request) => this.reportMove(id, request));
  private readonly pushHandlers: PushHandlers = {
    coinHandSettled: ({ players }) => {
      globalData.leaveFriendRoom();
      showResult(this, players as MakeTenPlayer[]);
    },
    closingVoteChanged: (vote) => hub.uiManager.getUiFrm('uiBfdismiss', (form) => form.reflushUI(vote)),
    closingVoteEnded: ({ state }) => {
      if (state === DISMISSED_STATE) this.endRoom();
    },
    jackpotWon: (jackpot) => showJackpot((form) => form.setData(jackpot)),
  };
  private stopListening: Stop = () => {};
  private isOpen = true;

  constructor(readonly desk: c10ttlGameDesk) {}

  /** Lets the hall detect that a table is open. */
  get gameDesk(): c10ttlGameDesk {
    return this.desk;
  }

  get ownPlayer(): MatchPlayer | undefined {
    return this.players.find(({ isOwn }) => isOwn);
  }

  get opponent(): MatchPlayer | undefined {
    return this.players.find(({ isOwn }) => !isOwn);
  }

  // ---- opening and closing the table

  load_game(): void {
    hub.msgHelper.setGameDecoder(messages);
    this.stopListening = combineStops(
      eventMananger.AddListener(EventName.GOLD_MATE_SUSS, () => this.sendReady()),
      eventMananger.AddListener(EventName.on_game_re_coonected, () => {
        if (globalData.entergame?.game_id === MAKE_TEN_GAME) this.returnToTable();
      }),
      eventMananger.AddListener(EventName.on_deal_gamemsg, (id, message) => this.handleMessage(id, message)),
      eventMananger.AddListener(EventName.on_deal_hallmsg, (id, message) => handlePush(this.pushHandlers, id, message)),
      eventMananger.AddListener(EventName.on_gamebf__closeroom, (onClosed) => {
        leaveRoom();
        onClosed?.();
      }),
      eventMananger.AddListener(C10TTL_EVENT.game_start, (room) => this.startGame(room)),
    );
  }

  unload_game(): void {
    this.isOpen = false;
    this.stopListening();
    globalData.storeSeats([]);
  }

  /** Returns to a room that is still waiting, or to a game that has gone on meanwhile. */
  returnToTable(): void {
    const { bfID, bfStatus, entergame, mySite } = globalData;
    const isInFriendRoom = bfID > 0;
    if (isInFriendRoom) {
      // Check whether the other players want to close the room.
      void request(Hall.requestClosingVote);

      const isStillWaiting = bfStatus < BfStatus.playing;
      if (isStillWaiting) {
        void enterRoom(bfID);
        return;
      }
    }

    const room = isInFriendRoom ? C10TTL_MODE.ENDLESS : (entergame?.room_id ?? 0);
    switchToMatch(room);
    hub.uiManager.HideFrm('c10ttlStart');
    globalData.takeSeat(Math.max(0, mySite));
    this.requestFullTable();
  }

  /** Reports that the player is ready for a new game, whose opponent has been found. */
  sendReady(): void {
    hub.GC10ttlService.refreshStrength();
    if (globalData.bfID <= 0) this.cmd_100(globalData.mySite);
  }

  /** Runs a function after a delay, unless the scene has been left by then. */
  afterDelay(ms: number, action: () => void): void {
    clock.after(ms, () => this.isOpen && action());
  }

  /**
   * Opens a game against others: searches for an opponent at once, or first shows the start page of the endless game.
   */
  startGame({ room_id }: RoomToEnter = {}): void {
    hub.uiManager.HideFrm('c10ttlStart');
    hub.uiManager.HideFrm('c10ttlGoldDiss');
    this.desk.init();

    if (room_id === C10TTL_MODE.ENDLESS) {
      showForm('c10ttlEndlessMatching');
      return;
    }

    showForm('c10ttlMatching', { uids: [globalData.myUid] });
    void searchOpponent();
  }

  // ---- messages

  private handleMessage(id: number, message: any): void {
    if (message && !message.__retErr) messageHandlers[id]?.(this, message);
  }

  private endRoom(): void {
    if (!globalData.bfID) return;

    const isOwner = hub.stateRoomManger.returnBFdata()?.owner_id === globalData.myUid;
    if (!isOwner) hub.UiToast.showToast('该好友房已被解散');
    leaveRoom();
  }

  /** Updates the player's own score, unless the board already shows a higher one. */
  setOwnScore(score: number): void {
    const { ownPlayer, desk } = this;
    const newScore = Math.max(desk.topLayer.all_Score, score);
    desk.topLayer.all_Score = newScore;
    if (ownPlayer) ownPlayer.score = newScore;
  }

  readonly requestBoard = (seat: number): void => {
    this.sendRequest(requests.WATCHED_BOARD, { pSite: globalData.mySite, rSite: seat });
  };

  stopWatching(): boolean {
    if (this.watched) this.requestBoard(globalData.mySite);
    return !!this.watched;
  }

  endWatching(): void {
    if (this.watched) hub.uiManager.HideFrm('c10ttlTips', false);
    this.watched = null;
  }

  // ---- sending to the server

  /** Reports a move on the player's own board to the server, unless the game has ended. */
  private reportMove<L>(id: MessageId<L>, request: Draft<NoInfer<L>>): void {
    if (id === requests.SCORE) this.showGain(request);
    if (globalData.deskStateType === DeskState.playing) this.sendRequest(id, { pSite: globalData.mySite, ...request });
  }

  private showGain({ score = 0, dan_score = 0 }: Draft<typeof requests.layouts.SCORE>): void {
    const { ownPlayer } = this;
    if (ownPlayer) Object.assign(ownPlayer, { score, gain: dan_score });
  }

  /** Sends a message from the player; nothing if they have no seat. */
  sendRequest<L>(id: MessageId<L>, request: Draft<NoInfer<L>>): void {
    if (globalData.mySite >= 0) this.send(gameRequest(requests, id, request));
  }

  /** Confirms that a message has been shown. */
  acknowledge(id: number): void {
    if (globalData.mySite >= 0) this.send(emptyRequest(id));
  }

  /**
   * Messages that are lost with the connection needn't be repeated, because the whole board is fetched after a
   * reconnect.
   */
  private send(message: MessageC2S): void {
    if (!globalData.netState || !globalData.loginState) return;
    hub.msgHelper.sendMsg(globalData.deskID, globalData.gameID, message);
  }

  cmd_100(pSite: number, ready: number = READY): void {
    this.sendRequest(requests.OPT_READY, { pSite, ready });
  }

  giveUp(): void {
    this.sendRequest(requests.GIVING_UP, { pSite: globalData.mySite });
  }

  requestFullTable(): void {
    this.send(gameRequest(requests, requests.OPT_RECONECT, { uid: globalData.myUid }));
  }

  // ---- methods that shared code calls on every table, and that this game doesn't need

  clearCacheoper(): void {}
  enterGoldGame(): void {}
  cmd_506(): void {}
  desk_destroy(): void {}
}
