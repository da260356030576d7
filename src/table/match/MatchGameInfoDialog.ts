import { D, rowsOf } from '../../core/config/D.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RunningMatch } from '../../core/wire/matchTypes.ts';
import type { Stop } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import type { RankNotice } from '../../services/match/flow.ts';
import { getMyUserInfo, isDJTurnType } from '../../services/match/instance.ts';
import { watchMatch } from '../../services/match/watchMatch.ts';
import type { RoomRow } from '../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, rich, screen, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    MatchGameInfoDialog: MatchGameInfoDialog;
  }
}

/**
 * Values of `gameType` in `roomRule` for chess and for card games. Rooms with an unknown value are treated like card
 * games.
 */
const CHESS_TYPE = 4;
const CARDS_TYPE = 0;
/** Text colors for the player's rank and for the number of players in a tournament, by `gameType`. */
const RANK_COLORS: Record<number, { rank: string; playerCount: string } | undefined> = {
  [CARDS_TYPE]: { rank: '#FF9A6A', playerCount: '#FF9A6A' },
  2: { rank: '#ffffff', playerCount: '#ffffff' },
  3: { rank: '#ffea75', playerCount: INK.cream },
  [CHESS_TYPE]: { rank: '#a4e4f7', playerCount: '#a4e4f7' },
};
/** How often the tournament's ranking is loaded again, in seconds. */
const REFRESH_INTERVAL = 5;
/** Highest and lowest position of the arrow that moves when the player's rank changes. */
const [TOP_Y, BOTTOM_Y] = [16, -16];

const layout = screen({
  'btn_rank@': darkPanel(
    { size: [190, 58], edge: { left: 24, top: 20 }, radius: 16 },
    {
      'danger@': image(solidColor('#E0352A', 0.5), { size: [176, 44], hidden: true }),
      trophy: image('art://game-trophy', { at: [-64, 0], size: [46, 39] }),
      'txtRank@RichText': rich('', { at: [16, 12], fontSize: 24, weight: 900 }),
      'imgRank@Sprite': image('art://glyph-arrow-up', { at: [76, 0], size: [24, 24], hidden: true }),
      'txtMJuShu@Label': text('', {
        at: [16, -14],
        size: [100, 26],
        fit: 'shrink',
        fontSize: 20,
        weight: 700,
        color: INK.cream,
      }),
    },
  ),
});

function gameTypeOf(room: RoomRow): number {
  const gameType = room.gameType ?? CARDS_TYPE;
  const isKnown = !!RANK_COLORS[gameType];
  return isKnown ? gameType : CARDS_TYPE;
}

/** Returns the rules of the round that is being played. */
const currentRound = ({ TurnConf: rounds, cur_turn: roundNumber }: RunningMatch) => rounds[roundNumber - 1];

function isDecidedByPoints(match: RunningMatch): boolean {
  const round = currentRound(match);
  return !!round && isDJTurnType(round.type);
}

/** Bar above a tournament's table with the player's rank and the number of the current hand. */
@window('table_match://MatchGameInfoDialog', layout)
export class MatchGameInfoDialog extends formOf(layout) {
  private gameType = CARDS_TYPE;
  private ranking = 0;
  private currentHand = 0;
  private handCount = 0;
  /** How many games of chess the player has won and lost in the tournament. */
  private chessRecord = '';
  private stopWatching: Stop = () => {};

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_rank).Click(() =>
      showAndSetUp('MatchInfoDialog', (form) => form.updateJuShu(this.currentHand, this.handCount)),
    );
  }

  override reload(gameId = 0): void {
    const room = rowsOf(D.roomRule).find(({ gameid }) => gameid === gameId);
    if (room) this.gameType = gameTypeOf(room);

    this.ranking = 0;
    this.txtRank.text = '';
    this.danger.active = false;
    this.imgRank.node.active = false;
    this.btn_rank.active = true;

    this.stopWatching();
    this.stopWatching = watchMatch(this, REFRESH_INTERVAL, (match) => this.showMatch(match));
  }

  private showMatch(match: RunningMatch): void {
    const { app_user_list: users } = match;
    const ownUser = getMyUserInfo(users);
    this.ranking = ownUser?.rank ?? 0;
    this.showRank(this.ranking, users.length);
    if (!ownUser) return;

    this.chessRecord = `${ownUser.win_count ?? 0}胜${ownUser.lose_count ?? 0}负`;
    this.showHandNumber();
    // Server pushes with the player's rank may get lost if the connection drops.
    if (isDecidedByPoints(match)) this.showDanger(match, ownUser.score);
  }

  /** Marks players whose score is so low that they may be eliminated. */
  private showDanger(match: RunningMatch, score = 0): void {
    const minimumScore = currentRound(match)?.out_line ?? 0;
    this.danger.active = score < minimumScore;
  }

  private showRank(rank: number, playerCount: number): void {
    const colors = RANK_COLORS[this.gameType]!;
    this.txtRank.text = `<color=${colors.rank}>${rank}</color><color=${colors.playerCount}>/${playerCount}</color>`;
  }

  /** Shows the player's new rank when the server reports it, in rounds that are decided by points. */
  @listen_method(EventName.MATCH_SIMPLERANKINFO)
  onRank([{ matchId, myRank, playerNum, match, myscore }]: [RankNotice]): void {
    if (matchId !== globalData.matchID) return;

    const oldRank = this.ranking;
    this.ranking = myRank;

    if (!isDecidedByPoints(match)) return;

    this.showRank(myRank, playerNum);

    // The old rank is 0 if it is unknown. The best rank is 1.
    const hasRankChanged = oldRank > 0 && oldRank !== myRank;
    const hasMovedUp = myRank < oldRank;
    if (hasRankChanged) this.rankAni(hasMovedUp);

    this.showDanger(match, myscore);
  }

  @listen_method([EventName.MATCH_OVER, EventName.MATCH_SHOW_REWARD, EventName.MATCH_LAST_ROUND])
  onEnd(): void {
    this.stopWatching();
    if (this.gameType === CARDS_TYPE) this.btn_rank.active = false;
  }

  /**
   * Shows an arrow next to the player's rank in the tournament, which points up or down depending on how the rank has
   * changed.
   */
  private rankAni(isUp: boolean): void {
    const { node: arrow } = this.imgRank;
    const [startY, endY] = isUp ? [BOTTOM_Y, TOP_Y] : [TOP_Y, BOTTOM_Y];

    stopTweens(arrow);
    arrow.active = true;
    arrow.y = startY;
    arrow.angle = isUp ? 0 : 180;

    tween(arrow)
      .to(1.5, { y: endY })
      .call(() => {
        arrow.active = false;
      })
      .start();
  }

  /** Shows which hand is being played, and how many there are. */
  showJuShu(currentHand: number, handCount = 1): void {
    this.currentHand = currentHand;
    this.handCount = handCount;
    this.showHandNumber();
    // Updates the window with the tournament's ranking only if it is already loaded, so that it isn't loaded just for
    // this.
    hub.uiManager.get_loaded_ui('MatchInfoDialog')?.updateJuShu(currentHand, handCount);
  }

  /** Chess also shows wins and losses. If the number of the hand isn't known yet, it is left out. */
  private showHandNumber(): void {
    const hand = this.currentHand ? `${this.currentHand}/${this.handCount}局` : '';
    const isChess = this.gameType === CHESS_TYPE;
    this.txtMJuShu.text = isChess ? `${hand} ${this.chessRecord}`.trim() : hand && `第${hand}`;
  }

  // These functions do nothing, because this bar doesn't show the time for a move.
  beginThinkTime(): void {}
  setThinkTime(_seconds: number): void {}
  clearThinkData(): void {}
}
