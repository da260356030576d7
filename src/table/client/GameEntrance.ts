import { GameScence } from '../../core/constants/GameScence.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { named } from '../../engine/registry.ts';
import { hub } from '../../hub.ts';
import { ask } from '../../net/ask.ts';
import { prepareTable } from '../../services/rooms/entry.ts';
import { UI_CONFIG } from '../../ui/forms/UI_CONFIG.ts';
import { mjTools } from '../mjTools.ts';
import { mjReplay } from '../replay/mjReplay.ts';
import { coverUntilDrawn, coverUntilLaid } from './cover.ts';
import { expectDesk } from './expectDesk.ts';
import { forgetTable } from './forgetTable.ts';
import { followFriends, openFriendsTable, playFriendsAgain, takeRoomDetails } from './friends.ts';
import { isWatching } from './mjClientBase.ts';
import { restoreMatch } from './tournament.ts';

declare module '../../core/state/tableRecords.ts' {
  interface TableClient {
    /** Forgets the messages that have not been shown yet. */
    clearCacheoper(): void;
    /** Tells the server that a seat is ready. */
    cmd_100(site: number, ready: number): void;
    /** Asks for the whole table. */
    askAnew(): void;
    /** What was told before is missing here: moves count again once the whole table has come. */
    isBehind?: boolean;
    /** A fresh entry to a coin room. */
    enterGoldGame(): void;
    /** A touch on a player's panel; true where the game shows something itself. */
    showPlayer?(view: number): boolean;
    /** The player wants to go; only tables say so that ask their own server. */
    leave?(): void;
    /** The hand has begun, but there is nothing to play for anybody yet. */
    isBidding?: boolean;
  }
}

const READY = 20;

/** Opens the table when its scene stands, by the way on which the player came, and clears it away with the scene. */
@named('GameEntrance')
export class GameEntrance extends Component {
  private stop: Stop = () => {};
  /** The player comes back to a running hand, and has not seen it yet. */
  private isComingBack = false;

  /** At once: not one picture is drawn before. */
  override onLoad(): void {
    void coverUntilDrawn(this.node);
  }

  override start(): void {
    hub.miniGame.hideBanner();
    const room = globalData.entergame ?? {};
    if (!globalData.gameID && !globalData.isguide) prepareTable(room);
    const game = room.play_type === PlayType.DIVINE_BEASTS ? room.game_id : globalData.gameID;
    const config = globalData.getMjconfig(game);
    if (!config?.table) {
      log.error('no table for game', game);
      const back = () => leaveTable();
      ask({ message: `请配置mjConfig_${game},否则无法进入游戏`, ok: '确定', cancel: '取消' }, back, back);
      return;
    }
    config.Overload();
    const { table } = config;
    const client = table.makeClient();
    Object.assign(globalData, {
      gameClient: client,
      gameData: table.makeData(),
      gameCurrMsg: table.messages,
      gameSound: table.makeVoice(),
    });
    hub.msgHelper.setGameDecoder(table.messages);
    client.load_game();
    this.stop = stopAll(
      () => config.Reload(),
      followFriends(),
      eventMananger.AddListener(EventName.GOLD_MATE_SUSS, () => this.goldMateSuss()),
      eventMananger.AddListener(EventName.on_game_re_coonected, () => this.on_game_re_coonected()),
      eventMananger.AddListener(EventName.ON_GAME_RECONNECT, () => this.showRestored()),
      eventMananger.AddListener(EventName.on_gold_game_start, () => sayReady()),
      eventMananger.AddListener(EventName.on_match_game_start, startMatch),
      eventMananger.AddListener(EventName.on_gamebf_againgame, playFriendsAgain),
      eventMananger.AddListener(EventName.on_gamebf__closeroom, leaveTable),
    );
    this.open(room);
  }

  private open(room: RoomToEnter): void {
    if (room.replayInfo) {
      void this.node.addComponent(mjReplay).Replay(room.replayInfo);
      return;
    }
    if (room.isNormal) {
      if (!globalData.isAmongFriends()) startMatch();
    } else {
      this.isComingBack = true;
      if ((room.matchID ?? 0) > 0) void restoreMatch(room);
      else askForTable();
      const hasDesk = !room.bfID && !room.matchID && !isWatching() && !hub.scenceManager.isInOfflineGame();
      if (hasDesk) expectDesk(this);
    }
    this.on_bfgameStart();
  }

  private showRestored(): void {
    const desk = globalData.gameClient?.gameDesk as Component | undefined;
    if (this.isComingBack && desk) void coverUntilLaid(desk.node);
    this.isComingBack = false;
    // Who has no settlement before him isn't asked, and the others wait.
    const isAsked = hub.uiManager.getUIVisible('uiGamediss');
    if (globalData.deskStateType === DeskState.waiting && !isAsked) sayReady();
  }

  /** Shows what belongs to the kind of room; a running coin table comes back by the server's answer alone. */
  on_bfgameStart(): void {
    const room = globalData.entergame ?? {};
    if ((room.bfID ?? 0) > 0) void openFriendsTable();
    else if (globalData.matchID > 0) hub.uiManager.getUiFrm('UiGameMain', (form) => form.on_init());
    else if (room.isNormal) {
      globalData.goldSiteID = room.room_id ?? 0;
      globalData.gameClient?.enterGoldGame();
    }
  }

  /** The line was lost and is back, while the table still stands. */
  private on_game_re_coonected(): void {
    const { entergame, gameClient, matchID } = globalData;
    if (hub.scenceManager.getCurScence() !== GameScence[entergame?.game_id ?? 0]) return;
    // A tournament's first hand began here, though he came as somebody who comes back.
    if (globalData.deskStateType === DeskState.playing) this.isComingBack = false;
    if (matchID > 0) {
      gameClient?.clearCacheoper();
      return void restoreMatch(entergame!);
    }
    askForTable();
    if (!globalData.isAmongFriends()) return;
    takeRoomDetails();
    this.on_bfgameStart();
  }

  /** The players of a coin room have been found: they sit down one by one, then the hand may start. */
  private goldMateSuss(): void {
    // A quick server has begun the hand by now.
    if (globalData.deskStateType !== DeskState.playing) globalData.deskStateType = DeskState.waiting;
    const others = globalData.deskPlayers.filter(({ uid }) => uid !== globalData.myUid);
    for (const player of others) {
      this.scheduleOnce(
        () => {
          hub.uiManager.get_loaded_ui('UiGameUser')?.updatePlayerInfo(mjTools.site_2_index(player.site));
          if (player === others.at(-1)) eventMananger.sendEvent(EventName.on_gold_game_start);
        },
        Math.floor(Math.random() * 5) / 10,
      );
    }
    if (globalData.entergame?.play_type === PlayType.DIVINE_BEASTS) return;
    void hub.activityManager.checkStaticActive(SCENE_TYPE.TYPE_7, { room_id: String(globalData.goldSiteID) });
  }

  override onDestroy(): void {
    this.stop();
    globalData.gameClient?.clearCacheoper();
    globalData.unload_game();
    // The next table may be another game's, and be heard before its scene stands.
    hub.msgHelper.setGameDecoder(null);
    forgetTable();
    if (globalData.entergame?.play_type === PlayType.DIVINE_BEASTS) hub.AudioHelper.Self?.playBGM('back');
  }
}

/** The window that leads to such tables; none for coin rooms. */
function cameFrom(): string | null {
  if (globalData.isAmongFriends()) return 'UiBfMain';
  if (globalData.matchID > 0) return 'MatchMainWindow';
  return isWatching() ? 'UiAssistantMain' : null;
}

/** Back to where the player came from; `done` runs when that stands. */
function leaveTable(done?: () => void, toHall = true): void {
  const windowBehind = cameFrom();
  if (!windowBehind && !toHall) {
    done?.();
    return;
  }
  if (isWatching()) void hub.assistantManager.liveWatchAssistant(globalData.goldSiteID);
  const arrive = () => {
    if (windowBehind && UI_CONFIG[windowBehind]) hub.uiManager.getUiFrm(windowBehind, (form) => form.show());
    done?.();
  };
  void hub.scenceManager.enter_hall(arrive, !windowBehind);
}

/** A friends room that has not started has no table yet. */
function askForTable(): void {
  globalData.gameClient?.clearCacheoper();
  if (globalData.bfStatus >= BfStatus.playing || !globalData.isAmongFriends()) globalData.gameClient?.askAnew();
}

function startMatch(): void {
  if (globalData.isAmongFriends()) return;
  globalData.mySite = 0;
  if ((globalData.entergame?.matchID ?? 0) > 0) sayReady();
}

function sayReady(): void {
  if (!globalData.isAmongFriends()) globalData.gameClient?.cmd_100(globalData.mySite, READY);
}
