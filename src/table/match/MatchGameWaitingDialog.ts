import { RoleData } from '../../core/constants/RoleData.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { numToStr } from '../../core/tools/numbers.ts';
import type { RunningMatch } from '../../core/wire/matchTypes.ts';
import type { Stop } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { RankNotice } from '../../services/match/flow.ts';
import { getMyMatchName, getMyUserInfo } from '../../services/match/instance.ts';
import { watchMatch } from '../../services/match/watchMatch.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { dim, group, image, rich, screen, text, title } from '../../ui/kit/elements/basic.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { litPanel } from '../../ui/kit/skins/litPanel.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    MatchGameWaitingDialog: MatchGameWaitingDialog;
  }
}

interface DialogOptions {
  matchInfo: RunningMatch;
  /** `RECONNECTED` if the player has reconnected and waits for a round to begin or for the end of the tournament. */
  action_type?: number;
}

const RECONNECTED = 4;
/** How often the state of the tournament is loaded again, in seconds. */
const REFRESH_INTERVAL = 2;
/** Maximum number of the tournament's rounds that are listed at once. */
const VISIBLE_ROUNDS = 3;
/** Maximum time that the window stays open after the next round of the tournament has begun, in seconds. */
const CLOSE_DELAY = 4;
/** Time between two dots behind the waiting text, in seconds. */
const DOT_INTERVAL = 0.5;
const CELL_SIZE = [240, 130] as const;

const turnCell = darkPanel(
  { size: CELL_SIZE, radius: 18 },
  {
    'current@': image(litPanel(), { size: CELL_SIZE }),
    'turn@Label': text('', { at: [0, 24], font: 'title', fontSize: 34, color: INK.cream }),
    'left@Label': text('', { at: [0, -24], fontSize: 24, weight: 700, color: INK.sum }),
  },
);

const layout = screen({
  ground: dim(0.78),
  'matchname@Label': title('', { at: [140, 280], fontSize: 46 }),
  'rolespine@Skeleton': skeleton(RoleData[2].spine, { at: [-440, -40], scale: 0.85, loop: RoleData[2].aniname.daiji }),
  'img_wait@': autoLayout(
    { at: [140, 190], layout: { spacingX: 2 } },
    {
      'txt_wait@Label': text('', { font: 'title', fontSize: 38, color: INK.cream }),
      'txt_dian@Label': text('', {
        font: 'title',
        fontSize: 38,
        color: INK.cream,
        size: [44, 40],
        align: 'left',
        fit: 'cut',
      }),
    },
  ),
  'roundParent@': autoLayout({ at: [140, 60], layout: { spacingX: 24 } }, {}),
  'facts@': group(
    { at: [140, -90] },
    {
      'txtInfo@RichText': rich('', { at: [0, 30], fontSize: 30, weight: 700 }),
      'myinfo@RichText': rich('', { at: [0, -20], fontSize: 28, weight: 700 }),
      'desknum@RichText': rich('', { at: [0, -80], fontSize: 26, weight: 700 }),
    },
  ),
  'img_win@': group(
    { at: [140, 20], hidden: true },
    {
      rays: image('art://light-rays', { size: [620, 620], opacity: 170 }),
      trophy: image('art://game-trophy', { at: [0, 50], size: [270, 230] }),
      words: title('晋级成功', { at: [0, -120], fontSize: 76, spacing: 8 }),
    },
  ),
});

/**
 * Window for a tournament player whose table has finished while other tables are still playing. Lists the rounds and
 * shows the player's rank. If the player advances to the next round, the window then announces it.
 */
@window('table_match://MatchGameWaitingDialog', layout)
export class MatchGameWaitingDialog extends formOf(layout) {
  /** Number of the round for whose end the player is waiting. */
  private cur_lunci = 0;
  private dots = 0;
  private stopWatching: Stop = () => {};

  /** Lists the tournament's rounds, and starts to load the player's rank regularly. */
  override reload({ matchInfo, action_type }: DialogOptions): void {
    // Ends what may still be running from the last time that the window was open.
    this.unscheduleAll();
    this.stopWatching();
    stopTweens(this.img_win);

    this.cur_lunci = matchInfo.cur_turn;
    this.img_win.active = false;
    this.setWaitingPartsActive(true);
    this.txt_wait.text = action_type === RECONNECTED ? '待定中' : '等待排名';
    repeat(this.roundParent, turnCell, visibleTurns(matchInfo), (node, turn) => showTurn(node, turn, matchInfo));
    this.showMatch(matchInfo);

    this.schedule(() => this.addDot(), DOT_INTERVAL);
    this.stopWatching = watchMatch(this, REFRESH_INTERVAL, (match) => this.showMatch(match));
  }

  /** Shows or hides everything that the player sees while they wait for the end of the round. */
  private setWaitingPartsActive(on: boolean): void {
    for (const part of [this.facts, this.roundParent, this.img_wait]) part.active = on;
  }

  private addDot(): void {
    this.dots = (this.dots + 1) % 4;
    this.txt_dian.text = '.'.repeat(this.dots);
  }

  private showMatch({ cur_turn: currentRound, app_user_list: users, playing_desk_num = 0 }: RunningMatch): void {
    this.matchname.text = getMyMatchName();

    const ownUser = getMyUserInfo(users);
    if (ownUser) {
      this.myinfo.text = recordText(ownUser.win_count ?? 0, ownUser.lose_count ?? 0);
      this.showRank(ownUser.rank);
    }

    // Once the next round has begun, the server sends the number of tables in the new round, which isn't shown here.
    const hasNextRoundBegun = currentRound !== this.cur_lunci;
    if (hasNextRoundBegun) return;

    this.desknum.text = `<color=#FFFFFF>当前剩余</color><color=#fff65e>${playing_desk_num}</color><color=#FFFFFF>桌还在继续...</color>`;
  }

  private showRank(rank: number): void {
    this.txtInfo.text = `<color=#DDD8FF>当前排名: </color><color=#FFDD74>${rank}</color><color=#DDD8FF>名</color>`;
  }

  @listen_method(EventName.MATCH_SIMPLERANKINFO)
  onRank([{ matchId, myRank }]: [RankNotice]): void {
    if (matchId === globalData.matchID) this.showRank(myRank);
  }

  @listen_method(EventName.MATCH_SHOWVICTORY)
  onVictory([hasWon]: [boolean]): void {
    if (!hasWon || !this.node.active) return;

    this.stopWatching();
    this.setWaitingPartsActive(false);

    this.img_win.setScale(0.3);
    this.img_win.active = true;
    tween(this.img_win).to(0.4, { scale: 1 }, { ease: 'backOut' }).start();
  }

  @listen_method([EventName.MATCH_OVER, EventName.on_match_game_start])
  onEnd(): void {
    if (this.node.active) this.hide();
  }

  @listen_method(EventName.MATCH_LUNCI_START)
  onTurn(): void {
    if (this.node.active) this.scheduleOnce(() => this.hide(), CLOSE_DELAY);
  }
}

/** Returns the numbers of the rounds that are listed: the current one and the next two, or the last three. */
export function visibleTurns({ cur_turn: currentRound, TurnConf: rounds }: RunningMatch): number[] {
  const count = Math.min(VISIBLE_ROUNDS, rounds.length);
  // Near the end of the tournament, finished rounds fill up the list.
  const highestFirstRound = rounds.length - VISIBLE_ROUNDS + 1;
  const firstRound = Math.max(1, Math.min(currentRound, highestFirstRound));
  return Array.from({ length: count }, (_, index) => firstRound + index);
}

const recordText = (wins: number, losses: number) =>
  `<color=#DDD8FF>我的战绩: </color><color=#FFDD74>${wins}</color><color=#DDD8FF>胜</color><color=#5ED0FF>${losses}</color><color=#DDD8FF>负</color>`;

/**
 * Shows how many players a round begins with and how many of them advance to the next round. The last round decides who
 * wins the tournament.
 */
function showTurn(cell: Node, round: number, { TurnConf, promotion_arr: playerCounts = [] }: RunningMatch): void {
  const { current, turn, left } = fieldsOf(cell, turnCell);
  current.active = round === globalData.cur_lunci;
  turn.text = `第${numToStr(round) || round}轮`;

  const isFinal = round >= TurnConf.length;
  if (isFinal) {
    left.text = '冠军决胜';
    return;
  }

  // The list contains the number of players at the start of each round. Rounds are counted from 1.
  const playerCount = playerCounts[round - 1] ?? 0;
  const advancingCount = playerCounts[round] ?? 0;
  left.text = `${playerCount}进${advancingCount}`;
}
