import { GameScence } from '../../core/constants/GameScence.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { closeTable, openTable } from '../../core/state/openTable.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { app } from '../../engine/app.ts';
import { openBundle } from '../../engine/assets/bundles.ts';
import { loadBeforeMusic } from '../../engine/assets/importDownloaded.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { registerClass } from '../../engine/registry.ts';
import { hub } from '../../hub.ts';
import { showQuestion } from '../../net/questions.ts';
import { prepareTable } from '../../services/rooms/entry.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { mjTools } from '../mjTools.ts';
import { ReadyState } from '../protocol/codes.ts';
import { mjReplay } from '../replay/mjReplay.ts';
import type { Table } from '../table.ts';
import { coverUntilDrawn, coverUntilHandReady } from './cover.ts';
import { expectDesk } from './expectDesk.ts';
import { forgetResults, listenToFriendRoom, openFriendsTable, playFriendsAgain } from './friends.ts';
import { isWatching } from './mjClientBase.ts';
import { restoreMatch } from './tournament.ts';
import { waitEvenIfHidden } from './waitEvenIfHidden.ts';

declare module '../../core/state/tableRecords.ts' {
  interface TableClient {
    /** Drops the messages that haven't been shown yet. */
    clearCacheoper(): void;
    /** Notifies the server that a seat is ready. */
    cmd_100(site: number, ready: number): void;
    requestFullTable(): void;
    /** True while the table's full state has been requested and hasn't arrived yet. */
    isTableRequested?: boolean;
    /** Whether the table has missed messages. Moves are then skipped until the table's full state has arrived. */
    isBehind?: boolean;
    /** Called when the player newly enters a coin room, but not when they return to a running hand. */
    enterGoldGame(): void;
    /** Called when a player's panel is tapped. Returns true if the game handles the tap itself. */
    showPlayer?(view: number): boolean;
    /** Called when the player wants to leave. Only defined by tables that ask their own server about it. */
    leave?(): void;
    /** Whether the players are still bidding, so that no tiles or cards can be played yet. */
    isBidding?: boolean;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    [EventName.on_gold_game_start]: [];
  }
}

/**
 * Opens the table once its scene has loaded, depending on how the player got there, and cleans up when the scene is
 * removed.
 */
@registerClass('GameEntrance')
export class GameEntrance extends Component {
  private stop: Stop = () => {};
  /** Whether the player is returning to a running hand that hasn't been shown yet. */
  private isReturning = false;

  /** Shows the loading screen already in `onLoad`, so that the player doesn't see an incomplete table. */
  override onLoad(): void {
    // Requested before the table's many pictures, which delay everything after them on a slow connection. If this fails,
    // the windows request the code again.
    const isFriendRoom = (globalData.entergame?.bfID ?? 0) > 0;
    if (isFriendRoom) openBundle('ui_bf_table').catch(() => {});

    // Card tables only get their pictures in the next frame. The music has to wait for these, too.
    loadBeforeMusic(sleep(100));
    void coverUntilDrawn(this.node);
  }

  override start(): void {
    hub.miniGame.hideBanner();

    const room = globalData.entergame ?? {};
    const isPrepared = !!globalData.gameID || globalData.isguide;
    if (!isPrepared) prepareTable(room);

    const gameId = room.play_type === PlayType.DIVINE_BEASTS ? room.game_id : globalData.gameID;
    const config = globalData.getMjconfig(gameId);
    if (!config?.table) {
      reportMissingTable(gameId);
      return;
    }

    // Replaces common windows by the game's own ones. `Reload` undoes this when the table closes.
    config.Overload();
    this.stop = () => config.Reload();
    try {
      createTable(config.table, room);
    } catch (error) {
      // Don't leave the player on an empty screen without any buttons.
      log.error('failed to create the table of game', gameId, error);
      leaveTable();
      return;
    }

    this.stop = combineStops(this.stop, this.listen());
    this.open(room);
  }

  private listen(): Stop {
    return combineStops(
      listenToFriendRoom(),
      eventMananger.AddListener(EventName.GOLD_MATE_SUSS, () => this.goldMateSuss()),
      eventMananger.AddListener(EventName.on_game_re_coonected, () => this.on_game_re_coonected()),
      eventMananger.AddListener(EventName.ON_GAME_RECONNECT, () => this.showRestored()),
      eventMananger.AddListener(EventName.on_gold_game_start, () => reportReady()),
      eventMananger.AddListener(EventName.on_match_game_start, startMatch),
      eventMananger.AddListener(EventName.on_gamebf_againgame, playFriendsAgain),
      eventMananger.AddListener(EventName.on_gamebf__closeroom, leaveTable),
    );
  }

  /** Plays a recorded hand, lets the player sit down at a new table, or takes them back to a running hand. */
  private open(room: RoomToEnter): void {
    if (room.replayInfo) {
      void this.node.addComponent(mjReplay).Replay(room.replayInfo);
      return;
    }

    const isNewTable = room.isNormal;
    if (isNewTable) startMatch();
    else this.returnToHand(room);

    this.on_bfgameStart();
  }

  /** Requests the current state of a hand that is already being played. */
  private returnToHand(room: RoomToEnter): void {
    this.isReturning = true;

    const isTournament = (room.matchID ?? 0) > 0;
    if (isTournament) void restoreMatch(room);
    else requestTable();

    const isInCoinRoom = !room.bfID && !room.matchID && !isWatching() && !hub.scenceManager.isInOfflineGame();
    if (isInCoinRoom) expectDesk(this);
  }

  /** Called when the table's full state has arrived and is shown. */
  private showRestored(): void {
    const desk = globalData.gameClient?.gameDesk as Component | undefined;
    if (this.isReturning && desk) void coverUntilHandReady(desk.node);
    this.isReturning = false;

    // Before the next hand, the settlement asks the player whether to continue. If it isn't open, report the player as
    // ready, because the others are waiting.
    const isNextHandPending = globalData.deskStateType === DeskState.waiting;
    const isPlayerAsked = hub.uiManager.getUIVisible('uiGamediss');
    if (isNextHandPending && !isPlayerAsked) reportReady();
  }

  /**
   * Opens the table as the kind of room requires. Does nothing for a player who returns to a running hand in a coin
   * room, because the server's response to `requestFullTable` restores it.
   */
  on_bfgameStart(): void {
    const room = globalData.entergame ?? {};

    const isFriendRoom = (room.bfID ?? 0) > 0;
    if (isFriendRoom) {
      void openFriendsTable();
      return;
    }

    const isTournament = globalData.matchID > 0;
    if (isTournament) {
      hub.uiManager.getUiFrm('UiGameMain', (form) => form.on_init());
      return;
    }

    if (!room.isNormal) return;
    globalData.enterCoinRoom(room.room_id ?? 0);
    globalData.gameClient?.enterGoldGame();
  }

  /** Called when the connection was lost and restored while the table stayed open. */
  private on_game_re_coonected(): void {
    const { entergame, gameClient, matchID } = globalData;
    const tableScene = GameScence[entergame?.game_id ?? 0];
    if (hub.scenceManager.getCurScence() !== tableScene) return;

    // The player already sees this hand, so they aren't returning to it. `isReturning` may still be true in a
    // tournament, whose tables are always opened as if the player were returning.
    if (globalData.deskStateType === DeskState.playing) this.isReturning = false;

    const isTournament = matchID > 0;
    if (isTournament) {
      gameClient?.clearCacheoper();
      void restoreMatch(entergame!);
      return;
    }

    requestTable();

    // A friend room also has settings and seats that may have changed meanwhile.
    if (!globalData.isAmongFriends()) return;
    forgetResults();
    this.on_bfgameStart();
  }

  /**
   * Called when the players of a coin room have been found. They sit down one by one, and then this player is reported
   * as ready.
   */
  private goldMateSuss(): void {
    // A fast server may already have started the hand.
    if (globalData.deskStateType !== DeskState.playing) globalData.awaitHand();

    const others = globalData.deskPlayers.filter(({ uid }) => uid !== globalData.myUid);
    for (const player of others) {
      const showPlayer = () => {
        hub.uiManager.get_loaded_ui('UiGameUser')?.updatePlayerInfo(mjTools.site_2_index(player.site));

        // This event reports the player on this device as ready.
        const isLast = player === others.at(-1);
        if (isLast) eventMananger.sendEvent(EventName.on_gold_game_start);
      };

      // 0 to 0.4 seconds, so that the players don't all appear at once. Players often look at another app during the
      // search, and the others shouldn't wait until they return.
      const delaySeconds = Math.floor(Math.random() * 5) / 10;
      void waitEvenIfHidden(this, delaySeconds).then(showPlayer);
    }

    const isBeastRoom = globalData.entergame?.play_type === PlayType.DIVINE_BEASTS;
    if (isBeastRoom) return;
    void hub.activityManager.checkStaticActive(SCENE_TYPE.COIN_TABLE, { room_id: String(globalData.goldSiteID) });
  }

  override onDestroy(): void {
    this.stop();
    globalData.gameClient?.clearCacheoper();
    globalData.unload_game();
    closeTable();
    // Reset the decoder, because the next table may belong to another game and receive messages before its scene has
    // loaded.
    hub.msgHelper.setGameDecoder(null);
    this.forgetRoom();
    if (globalData.entergame?.play_type === PlayType.DIVINE_BEASTS) hub.AudioHelper.Self?.playBGM('back');
  }

  /** Clears the data of the room. If the player goes straight to another table, replaces it with that table's data. */
  private forgetRoom(): void {
    const nextRoom = globalData.entergame ?? {};
    const isNextTableOpening = GameScence[nextRoom.game_id ?? 0] === app.requestedScene;
    if (!isNextTableOpening) {
      globalData.leaveRoom();
      return;
    }

    globalData.leaveForRoom(nextRoom);
    prepareTable(nextRoom);
  }
}

/** Creates the objects that play this game, and stores them in `globalData`. */
function createTable(table: Table, tableRoom: RoomToEnter): void {
  const gameClient = table.makeClient();
  openTable({
    tableRoom,
    gameClient,
    gameData: table.makeData(),
    gameCurrMsg: table.messages,
    gameSound: table.makeVoice(),
  });

  hub.msgHelper.setGameDecoder(table.messages);
  gameClient.load_game();
}

function reportMissingTable(gameId: number | undefined): void {
  log.error('no table for game', gameId);
  const goBack = () => leaveTable();
  const message = `请配置mjConfig_${gameId},否则无法进入游戏`;
  showQuestion({ message, ok: '确定', cancel: '取消' }, goBack, goBack);
}

/** Returns the window from which this kind of table is opened, or null for coin rooms. */
function findOriginWindow(): 'UiBfMain' | 'MatchMainWindow' | 'UiAssistantMain' | null {
  if (globalData.isAmongFriends()) return 'UiBfMain';
  if (globalData.matchID > 0) return 'MatchMainWindow';
  // Replays of hands that an assistant has played contain her id.
  const isAssistantsHand = isWatching() || !!globalData.entergame?.a_id;
  return isAssistantsHand ? 'UiAssistantMain' : null;
}

/**
 * Returns to the window from which the table was opened, or else to the hall, and then calls `onLeft`. If `toHall` is
 * false, a player in a coin room stays on this screen and `onLeft` is called at once.
 */
function leaveTable(onLeft?: () => void, toHall = true): void {
  // Coin rooms aren't opened from a window.
  const originWindow = findOriginWindow();
  const isInCoinRoom = !originWindow;
  const staysHere = isInCoinRoom && !toHall;
  if (staysHere) {
    onLeft?.();
    return;
  }

  // Tells the server that the player no longer watches their assistant.
  if (isWatching()) void hub.assistantManager.liveWatchAssistant(globalData.goldSiteID);

  const reopenList = globalData.entergame?.replayInfo?.reopenList;
  const onHallOpen = () => {
    if (originWindow) {
      showAndSetUp(originWindow, () => reopenList?.());
    } else {
      reopenList?.();
    }

    onLeft?.();
  };
  // Without a callback, the hall also checks for the popups that follow a game in a coin room.
  const needsCallback = !!originWindow || !!reopenList || !!onLeft;
  // Popups would cover the list.
  const checksPopups = isInCoinRoom && !reopenList;
  void hub.scenceManager.enter_hall(needsCallback ? onHallOpen : null, checksPopups);
}

/** Requests the whole table, unless it belongs to a friend room that hasn't started and so has no table yet. */
function requestTable(): void {
  globalData.gameClient?.clearCacheoper();
  const hasStarted = !globalData.isAmongFriends() || globalData.bfStatus >= BfStatus.playing;
  if (hasStarted) globalData.gameClient?.requestFullTable();
}

function startMatch(): void {
  if (globalData.isAmongFriends()) return;
  globalData.takeSeat(0);
  const isTournament = (globalData.entergame?.matchID ?? 0) > 0;
  if (isTournament) reportReady();
}

function reportReady(): void {
  if (!globalData.isAmongFriends()) globalData.gameClient?.cmd_100(globalData.mySite, ReadyState.ready);
}
