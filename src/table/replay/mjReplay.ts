import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { formatDate } from '../../core/tools/times.ts';
import { files } from '../../engine/assets/files.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { registerClass } from '../../engine/registry.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import type { ReplayInfo } from '../../services/rooms/sessions.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { handOf, type SeatTiles } from '../board/Board.ts';
import { clearTable } from '../client/clearTable.ts';
import { announceDraw, showScores } from '../client/end.ts';
import { mjClientBase } from '../client/mjClientBase.ts';
import { closeOldWindows, loadPlayerInfo } from '../client/start.ts';
import { loadAssistantInfo } from '../client/watchSteps.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import type { UiGameMain } from '../screens/UiGameMain.ts';
import { type ReplayData, readReplay } from './replayFile.ts';
import { countFlippedTiles, countTiles, lastScores, raisesIn, replayMessages } from './replayMessages.ts';

const { OPT_PLAYERACTION } = Opt_Enum_MJ;
const DOWNLOAD_TIMEOUT = 10_000;
/** Pause between two steps, in seconds. */
const STEP_PAUSE = 0.4;
const NO_WINNER = 2;
/** How long the scores of a single move are shown, in seconds. */
const SCORES_TIME = 5;

/** Friend rooms are played for points, which are stored in hundredths. */
const displayedAmount = (score = 0) => score / (globalData.isAmongFriends() ? 100 : 1);

/** Shows what a single move has scored, such as a kong. */
function addScores(scores: readonly number[]): void {
  for (const player of globalData.deskPlayers) player.score += displayedAmount(scores[player.site]);
  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
  const changes = scores.map((score, pSite) => ({ pSite, change: displayedAmount(score), txt: '' }));
  hub.uiManager.getUiFrm('uigamescore', (form) => form.setpiaofen(changes, SCORES_TIME));
}

/** Shows the rules that a friend room was created with. Some moves depend on them, too. */
function showRoom(main: UiGameMain, bf_pwd: number, data: ReplayData): void {
  const { ruleArr: rule, playtype: play_type, curJu: curr_ju, maxJu: ju_shu } = data;
  main.setBfRuleinfo({ bf_pwd, play_type, curr_ju, ju_shu });
  Object.assign(globalData.gameData!, { bfdata: { rule } });
  hub.uiManager.getUiFrm('uibfRoomInfo', (bar) => {
    bar.show();
    bar.removeHandParts();
    bar.setBfRuleinfo({ rule, game_id: globalData.gameID });
  });
}

function turnFaceUp(seat: SeatTiles): void {
  for (const tile of handOf(seat)) tile.facing = 'up';
}

/** Replays a recorded hand at its own table, with all tiles visible. */
@registerClass('mjReplay')
export class mjReplay extends Component {
  private data: ReplayData | null = null;
  private stop: Stop = () => {};

  private get client(): mjClientBase {
    return tableClient(mjClientBase);
  }

  override onLoad(): void {
    this.stop = eventMananger.AddListener(GmeventName.g_replayOnRestart, () => void this.begin());
  }

  override onDestroy(): void {
    trackLatest(this);
    this.stop();
  }

  async Replay({ deskID, juidx, endTime }: ReplayInfo): Promise<void> {
    const day = formatDate('yyyyMMdd', endTime);
    const url = `${hub.stateRoomManger.getReplayBaseUrl()}${day}/replay_data_${deskID}_${juidx}.dat`;
    hub.uiManager.getUiFrm('UiMask', (mask) => mask.show());
    try {
      const replayKind = globalData.getMjconfig()?.table?.replay;
      this.data = readReplay(new Uint8Array(await files.bytes(url, DOWNLOAD_TIMEOUT)), replayKind);
    } catch (error) {
      log.warn('no replay', error);
      eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => hub.UiToast.showToast('暂无战绩详情'));
      return;
    } finally {
      hub.uiManager.HideFrm('UiMask');
    }
    if (this.isValid) await this.begin();
  }

  private async begin(): Promise<void> {
    const { data, client } = this;
    if (!data) return;
    // If the replay is restarted, the previous run stops.
    const isCurrent = trackLatest(this);
    await this.seatPlayers(data);
    const panel = hub.uiManager.get_loaded_ui('uibfPause');
    const { tiles = 0 } = globalData.getMjconfig()?.table ?? {};
    let tilesLeft = typeof tiles === 'function' ? tiles() : tiles;
    let lastCount = 0;
    // Updates the wall, counting only tiles drawn from it. After a draw, no discard can be claimed any more, so
    // `latest` isn't set. A second winner's copy of the winning tile doesn't come from the wall.
    const updateWall = () => {
      const { board } = client;
      const tileCount = countTiles(board);
      if (!board.latest) tilesLeft -= Math.max(0, tileCount - lastCount);
      lastCount = tileCount;
      this.openHands(tilesLeft);
    };
    for (const replayed of replayMessages(data, client.steps)) {
      while (globalData.isReplayPause && isCurrent()) await this.wait(0.1);
      if (!isCurrent()) return;
      const { id, message } = replayed;
      tilesLeft -= countFlippedTiles(replayed, data);
      if (id === common.OPT_OPERLIST) panel?.DoRefreshPanel(message.pSite, message.operlist);
      else if (id === OPT_PLAYERACTION) await panel?.ShowHandPos(message.operlist);
      else if (id === common.OPT_RESULT) addScores(message.scores);
      else await client.replay(id, message, updateWall);
      await this.wait(STEP_PAUSE);
    }
    if (!isCurrent()) return;
    this.layDownOwnHand();
    await this.showResult(data);
    hub.uiManager.getUiFrm('uibfPause', (panel) => panel.SetState(true, true));
  }

  private async seatPlayers(data: ReplayData): Promise<void> {
    const { users, beginjifen, playerNum } = data;
    const { client } = this;
    const players = users.map(({ uid }, site) => ({ uid, site, score: displayedAmount(beginjifen[site]) }));
    const { a_id: assistant, replayInfo } = globalData.entergame ?? {};
    const viewerUid = assistant || globalData.myUid;
    const mySite = Math.max(
      0,
      users.findIndex(({ uid }) => uid === viewerUid),
    );
    Object.assign(globalData, { deskPlayers: players, mySite, pNumMax: playerNum, deskStateType: DeskState.none });
    clearTable(client, playerNum);
    closeOldWindows();
    client.data.raises = raisesIn(data);
    hub.uiManager.HideFrm('uigamegoldscore');
    hub.uiManager.getUiFrm('UiGameMain', (form) => {
      form.show();
      form.showAsReplay();
      if (replayInfo?.bf_pwd) showRoom(form, replayInfo.bf_pwd, data);
    });
    hub.uiManager.getUiFrm('uibfPause', (panel) => panel.show());
    hub.AudioHelper.Self?.playBGM('back');
    await Promise.allSettled(players.map((player) => (assistant ? loadAssistantInfo(player) : loadPlayerInfo(player))));
    for (const player of players) player.score = displayedAmount(beginjifen[player.site]);
    hub.uiManager.getUiFrm('UiGameUser', (form) => form.show());
    await client.gameDesk.setCameraSite(mySite);
  }

  /** Lays the other players' tiles open and updates the number of tiles left. */
  private openHands(tilesLeft: number): void {
    const { board } = this.client;
    board.wall = Math.max(-1, tilesLeft);
    for (const [site, seat] of board.seats.entries()) if (site !== globalData.mySite) turnFaceUp(seat);
  }

  /** At the end, the viewer's own hand is laid open as well. */
  private layDownOwnHand(): void {
    const { board, gameDesk } = this.client;
    turnFaceUp(board.seats[globalData.mySite]!);
    gameDesk.deskLight_show(-1);
    hub.AudioHelper.Self?.playClip(AudioName.desk_daopai);
    gameDesk.layDown(globalData.mySite);
  }

  private async showResult(data: ReplayData): Promise<void> {
    const { users, overType, huTexts } = data;
    const { scores = [] } = lastScores(data) ?? {};
    if (overType === NO_WINNER) await announceDraw();
    // Payments are possible even if nobody has won.
    if (overType === NO_WINNER && !scores.some(Boolean)) return;
    const players = users.map(({ uid: user_id }, site) => ({
      user_id,
      cur_score: globalData.deskPlayers[site]?.score ?? 0,
      real_score: displayedAmount(scores[site]),
      is_double: 0,
      is_kick: 0,
    }));
    const names = users.map((_, index) => huTexts.find(({ site }) => site === index)?.text.split(/[ :]/)[0] ?? '');
    await showScores(this.client, { desk_id: globalData.deskID, is_over: 1, extradata: names.join(), players });
  }
}
