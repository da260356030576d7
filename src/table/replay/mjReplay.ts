import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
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
import type { ReplayInfo } from '../../services/rooms/coinReplay.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import { type Board, COVERED_FLAG, handOf, type SeatTiles, type Tile } from '../board/Board.ts';
import { clearTable } from '../client/clearTable.ts';
import { announceDraw, POINT_SCALE, showPoints, showScores } from '../client/end.ts';
import { mjClientBase } from '../client/mjClientBase.ts';
import { loadPlayerInfo } from '../client/seating.ts';
import { closeOldWindows } from '../client/start.ts';
import { loadAssistantInfo } from '../client/watchSteps.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import { parseResultWords } from '../protocol/resultWords.ts';
import { showSign } from '../screens/callSigns.ts';
import type { UiGameMain } from '../screens/UiGameMain.ts';
import { CHECK_NAMES, isCheckPayment, nameToAnnounce, winSignPicture } from '../screens/winSigns.ts';
import type { ReplayedMessage } from './moveReaders.ts';
import { type ReplayData, readReplay } from './replayFile.ts';
import { countFlippedTiles, lastScores, raisesIn, replayMessages, tilesInPlay } from './replayMessages.ts';

const { OPT_PLAYERACTION } = Opt_Enum_MJ;
const DOWNLOAD_TIMEOUT_MS = 10_000;
/** Pause between two moves of a replay, in seconds. */
const STEP_PAUSE = 0.4;
/** Value of `overType` for hands that nobody has won. */
const NO_WINNER = 2;
/** How long the points for a single move, such as a kong, are shown, in seconds. */
const SCORES_TIME = 5;
/** How long the name of a penalty is shown next to the players who pay it, in seconds. */
const PENALTY_TIME = 1.2;
/** Keeps the window with the points open. */
const STAYS_OPEN = -1;

/** Converts an amount from a recording. Points in friend rooms are stored in hundredths, coins as they are. */
const displayedAmount = (score = 0) => score / (globalData.isAmongFriends() ? POINT_SCALE : 1);

/** Shows what a single move, such as a kong, has scored. */
function addScores(scores: readonly number[]): void {
  for (const player of globalData.deskPlayers) player.score += displayedAmount(scores[player.site]);
  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();

  const changes = scores.map((score, pSite) => ({ pSite, change: displayedAmount(score), txt: '' }));
  const isAmidHand = true;
  hub.uiManager.getUiFrm('uigamescore', (form) => form.setpiaofen(changes, SCORES_TIME, isAmidHand));
}

/** Shows the rules that a friend room was created with, and stores them, because some moves depend on them. */
function showRoom(main: UiGameMain, roomNumber: number, data: ReplayData): void {
  const { ruleArr: rule, playtype: play_type, curJu: handNumber, maxJu: handCount } = data;
  main.setBfRuleinfo({ bf_pwd: roomNumber, play_type, curr_ju: handNumber, ju_shu: handCount });
  globalData.chooseRoom({ ...globalData.entergame, rule });

  showAndSetUp('uibfRoomInfo', (bar) => {
    bar.removeHandParts();
    bar.setBfRuleinfo({ rule, game_id: globalData.gameID });
  });
}

function turnFaceUp(seat: SeatTiles): void {
  for (const tile of handOf(seat)) tile.facing = 'up';
}

/** Turns the fourth tile of each concealed kong face up, as at the end of a played hand. */
function revealConcealedKongs({ seats }: Board): void {
  for (const { tiles } of seats.flatMap((seat) => seat.melds)) {
    const fourthTile = tiles[3];
    if (fourthTile?.flag === COVERED_FLAG && fourthTile.value > 0) fourthTile.flag = 0;
  }
}

/** Returns each player's id, seat and score at the beginning of the recorded hand. */
const playersIn = ({ users, beginjifen }: ReplayData) =>
  users.map(({ uid }, site) => ({ uid, site, score: displayedAmount(beginjifen[site]) }));

/** Counts the tiles left in the wall during a replay, because recordings don't contain their number. */
class WallCount {
  tilesLeft: number;
  private tilesInPlay: readonly Tile[] = [];

  constructor() {
    const { tiles = 0 } = globalData.getMjconfig()?.table ?? {};
    this.tilesLeft = typeof tiles === 'function' ? tiles() : tiles;
  }

  /** Subtracts the tiles that were drawn since the last call from those left in the wall. */
  update(board: Board): void {
    const { latest } = board;
    const earlierTiles = this.tilesInPlay;
    this.tilesInPlay = tilesInPlay(board);

    // While a discard can still be claimed, nobody draws a tile. An additional tile is then another winner's copy of the
    // discard, unless the tiles to claim were turned up from the wall, for example after a kong in 长沙麻将.
    const areTurnedUp = latest?.tiles.some((tile) => !earlierTiles.includes(tile));
    if (latest && !areTurnedUp) return;

    this.tilesLeft -= Math.max(0, this.tilesInPlay.length - earlierTiles.length);
  }
}

/** Replays a recorded hand at its own table, with all players' hands visible. */
@registerClass('mjReplay')
export class mjReplay extends Component {
  private data: ReplayData | null = null;
  private stopListening: Stop = () => {};

  private get client(): mjClientBase {
    return tableClient(mjClientBase);
  }

  override onLoad(): void {
    this.stopListening = eventMananger.AddListener(GmeventName.g_replayOnRestart, () => void this.begin());
  }

  override onDestroy(): void {
    // Ends the running replay.
    trackLatest(this);
    this.stopListening();
  }

  /** Downloads a recorded hand and replays it. If that fails, returns to where the player came from. */
  async Replay({ deskID, juidx: handIndex, endTime }: ReplayInfo): Promise<void> {
    const day = formatDate('yyyyMMdd', endTime);
    const url = `${hub.stateRoomManger.getReplayBaseUrl()}${day}/replay_data_${deskID}_${handIndex}.dat`;
    showForm('UiMask');

    try {
      const replayKind = globalData.getMjconfig()?.table?.replay;
      const bytes = await files.bytes(url, DOWNLOAD_TIMEOUT_MS);
      this.data = readReplay(new Uint8Array(bytes), replayKind);
    } catch (error) {
      log.warn('no replay', error);
      // A player who has left meanwhile may already sit at another table, which this would close.
      if (!this.isValid) return;
      eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => hub.UiToast.showToast('暂无战绩详情'));
      return;
    } finally {
      hub.uiManager.HideFrm('UiMask');
    }

    if (this.isValid) await this.begin();
  }

  /** Replays the recorded hand from its beginning. */
  private async begin(): Promise<void> {
    const { data, client } = this;
    if (!data) return;

    // If the replay is restarted, the previous run stops.
    const isCurrent = trackLatest(this);
    await this.seatPlayers(data);

    const wall = new WallCount();
    client.board.wall = wall.tilesLeft;
    client.align();

    const { moveReaders, messages } = globalData.getMjconfig()?.table ?? {};
    for (const replayed of replayMessages(data, client.steps, moveReaders, messages)) {
      await this.waitWhilePaused(isCurrent);
      if (!isCurrent()) return;

      wall.tilesLeft -= countFlippedTiles(replayed, data);
      if (replayed.id === common.OPT_FA_PAI) await this.playDeal(replayed, wall, isCurrent);
      else await this.playMessage(replayed, () => this.completeBoard(client.board, wall));
      await this.wait(STEP_PAUSE);
    }

    await this.waitWhilePaused(isCurrent);
    if (!isCurrent()) return;
    this.layDownOwnHand();
    await this.showResult(data);

    const [isPaused, hasEnded] = [true, true];
    hub.uiManager.getUiFrm('uibfPause', (panel) => panel.SetState(isPaused, hasEnded));
  }

  /** While the player has paused the replay, the next message and the result have to wait. */
  private async waitWhilePaused(isCurrent: () => boolean): Promise<void> {
    while (globalData.isReplayPause && isCurrent()) await this.wait(0.1);
  }

  /** Deals the tiles. The number of tiles left only changes once all players have theirs. */
  private async playDeal(deal: ReplayedMessage, wall: WallCount, isCurrent: () => boolean): Promise<void> {
    const { client } = this;
    await this.playMessage(deal, () => {
      client.board.wall = wall.tilesLeft;
      this.turnUpOtherHands();
    });
    if (!isCurrent()) return;

    this.completeBoard(client.board, wall);
    client.align();
  }

  /**
   * Updates the number of tiles left, which recordings don't contain, and turns the other players' hands and all
   * concealed kongs face up.
   */
  private completeBoard(board: Board, wall: WallCount): void {
    wall.update(board);
    board.wall = Math.max(-1, wall.tilesLeft);
    this.turnUpOtherHands();
    revealConcealedKongs(board);
  }

  /**
   * Shows a message of the recording. Offers, the players' answers and scores are displayed differently in replays; all
   * other messages run the table's usual steps. `completeBoard` runs after a step has changed the board.
   */
  private async playMessage({ id, message }: ReplayedMessage, completeBoard: () => void): Promise<void> {
    const panel = hub.uiManager.get_loaded_ui('uibfPause');
    if (id === common.OPT_OPERLIST) panel?.DoRefreshPanel(message.pSite, message.operlist);
    else if (id === OPT_PLAYERACTION) await panel?.ShowHandPos(message.operlist);
    else if (id === common.OPT_RESULT) addScores(message.scores);
    else await this.client.replay(id, message, completeBoard);
  }

  /** Clears the table and seats the recorded players, whose names and portraits are loaded. */
  private async seatPlayers(data: ReplayData): Promise<void> {
    const { users, playerNum } = data;
    const { client } = this;
    const players = playersIn(data);

    // The replay is seen from the player's own seat, or from that of their assistant. Hands without them are seen from
    // the first seat.
    const assistant = globalData.entergame?.a_id;
    const viewerUid = assistant || globalData.myUid;
    const foundSite = users.findIndex(({ uid }) => uid === viewerUid);
    const viewerSite = Math.max(0, foundSite);

    globalData.storeSeats(players, viewerSite);
    globalData.store({ pNumMax: playerNum });
    globalData.sitOut();
    // The list of an assistant's hands doesn't say in which room each was played, so another room may be set until now.
    if (assistant) globalData.enterCoinRoom(data.gold_SiteId);

    clearTable(client, playerNum);
    closeOldWindows();
    // The banker must be known already, because their raise is named differently.
    Object.assign(client.data, { raises: raisesIn(data), currZhuangSite: data.zhuangSite });
    this.openWindows(data);
    hub.AudioHelper.Self?.playBGM('back');

    const loadInfo = assistant ? loadAssistantInfo : loadPlayerInfo;
    await Promise.allSettled(players.map((player) => loadInfo(player)));
    const hasLeft = !this.isValid;
    if (hasLeft) return;

    // The loaded scores are the current ones, not those at the beginning of the hand.
    for (const { site, score } of playersIn(data)) players[site]!.score = score;

    showForm('UiGameUser');
    await client.gameDesk.setCameraSite(viewerSite);
  }

  private openWindows(data: ReplayData): void {
    const roomNumber = globalData.entergame?.replayInfo?.bf_pwd;
    hub.uiManager.HideFrm('uigamegoldscore');
    hub.uiManager.HideFrm('uigamescore');
    showAndSetUp('UiGameMain', (form) => {
      form.showAsReplay();
      if (roomNumber) showRoom(form, roomNumber, data);
    });
    showForm('uibfPause');
  }

  /** Turns the hands of all players face up, except for the viewer's. */
  private turnUpOtherHands(): void {
    for (const [site, seat] of this.client.board.seats.entries()) {
      if (site !== globalData.mySite) turnFaceUp(seat);
    }
  }

  /** Lays down the viewer's own hand at the end of the replay. The other players' tiles are already visible. */
  private layDownOwnHand(): void {
    const { board, gameDesk } = this.client;
    turnFaceUp(board.seats[globalData.mySite]!);
    gameDesk.deskLight_show(-1);
    hub.AudioHelper.Self?.playClip(AudioName.desk_daopai);
    gameDesk.layDown(globalData.mySite);
    hub.uiManager.get_loaded_ui('UiGameUser')?.showMarks();
  }

  /** Announces a draw, or shows who has won and what the players win or lose. */
  private async showResult(data: ReplayData): Promise<void> {
    const { users, overType, huTexts } = data;
    const { scores = [] } = lastScores(data) ?? {};
    hub.uiManager.HideFrm('uigamescore');

    const isDraw = overType === NO_WINNER;
    if (isDraw) await announceDraw();

    // Payments are possible even if nobody has won.
    const hasPayments = scores.some(Boolean);
    if (isDraw && !hasPayments) return;

    if (isDraw && globalData.isAmongFriends()) {
      this.showDrawnPoints(data, scores);
      return;
    }

    // The last scores of a won hand are its sums. Those of a drawn hand are added to the earlier ones.
    const oldScores = isDraw ? globalData.deskPlayers : playersIn(data);
    const players = users.map(({ uid: user_id }, site) => ({
      user_id,
      cur_score: oldScores[site]?.score ?? 0,
      real_score: displayedAmount(scores[site]),
      is_double: 0,
      is_kick: 0,
    }));

    await this.announcePenalties(data);

    const names = users.map((_, seat) => {
      const text = huTexts.find(({ site }) => site === seat)?.text ?? '';
      return nameToAnnounce(parseResultWords(text).patterns);
    });
    const winNames = names.map((name) => (isCheckPayment(name) ? '' : name));

    await showScores(this.client, { desk_id: globalData.deskID, is_over: 1, extradata: winNames.join(), players });
  }

  /**
   * Shows which players have paid a penalty at the end of the wall, for example because their hand wasn't ready. The
   * amounts that follow are the sums of the whole hand and don't explain this.
   */
  private async announcePenalties({ huTexts }: ReplayData): Promise<void> {
    const main = hub.uiManager.get_loaded_ui('UiGameMain');
    for (const name of CHECK_NAMES) {
      const payers = huTexts.filter(({ text }) => parseResultWords(text).patterns.includes(name));
      if (!main || !payers.length) continue;

      for (const { site } of payers) {
        showSign(main.announcementNodeOf(mjTools.site_2_index(site)), winSignPicture(name)!, PENALTY_TIME);
      }
      await this.wait(PENALTY_TIME);
    }
  }

  /** Shows the last points of a hand among friends that nobody has won, and their parts. They stay visible. */
  private showDrawnPoints({ resultfenArr = [], huTexts }: ReplayData, scores: readonly number[]): void {
    const scoreArr = scores.map((change, pSite) => {
      const oldPoints = Math.round(POINT_SCALE * (globalData.deskPlayers[pSite]?.score ?? 0));
      const txt = huTexts.find(({ site }) => site === pSite)?.text ?? '';
      return { pSite, fen: oldPoints + change, change, txt };
    });
    const fendArr = resultfenArr.map(({ first, second, third }) => ({ fennumber: 3, fendArr: [first, second, third] }));
    showPoints(this.client, { scoreArr, showtime: STAYS_OPEN, fendArr });
  }
}
