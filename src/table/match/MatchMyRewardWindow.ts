import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { MAX_COVER_SECONDS } from '../../core/tools/retryUntilReply.ts';
import { formatDateNew } from '../../core/tools/times.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { Competitor } from '../../core/wire/matchTypes.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { arrangeInRows, showCells } from '../../hall/popups/rewards/RewardItem.ts';
import { showRewards } from '../../hall/widgets/rewardCells.ts';
import { hub } from '../../hub.ts';
import { SharePointType, share_result, share_type } from '../../net/share/SharePointType.ts';
import { getMyUserInfo } from '../../services/match/instance.ts';
import { returnToHall } from '../../services/match/leaving.ts';
import { playAgain } from '../../services/match/playAgain.ts';
import { isMatchAnchor, isMatchRegularTime } from '../../services/match/records.ts';
import { propsOf } from '../../services/player/items.ts';
import { countOf } from '../../services/player/me.ts';
import { amountOf, cellOf } from '../../services/player/rewards/rewards.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { setText } from '../../ui/kit/elements/basic.ts';
import { fitPicture } from '../../ui/util/fitPicture.ts';
import { resultLayout } from './resultLayout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    MatchMyRewardWindow: MatchMyRewardWindow;
    MatchMyRewardWindow_new: MatchMyRewardWindow_new;
  }
}

/** The result of a tournament. */
interface Result {
  match_id: number;
  /** Id of the reward for the player's rank; 0 if they have won nothing. */
  reward_id: number;
  app_user_list?: Competitor[];
}

/** Item that admits its owner to a televised final. */
const FINAL_TICKET = 7005;
const CHESS_GAME_ID = 4003;
/** Maximum size of the picture above the result: a trophy or a cat. */
const FIGURE_SIZE = [300, 280] as const;

/** Trophy and title for the first three players of a tournament. */
const PODIUM_PLACES = [
  { trophy: 'art://game-trophy', title: '冠军' },
  { trophy: 'art://trophy-silver', title: '亚军' },
  { trophy: 'art://trophy-bronze', title: '季军' },
] as const;
/** Maximum distance between two prizes, and the width available for all of them. */
const [MAX_PRIZE_DISTANCE, ROW_WIDTH] = [130, 800];
/** Reported as the origin when one of the first three players shares their result, starting with the winner. */
const SHARE_POINTS = [SharePointType.type_24, SharePointType.type_25, SharePointType.type_26];

/** Shares the tournament's result through the native app, and shows an error if that fails. */
function shareInApp(type: number): void {
  void hub.shareHelper.tryShare(type, (result) => {
    if (result !== share_result.success) hub.UiToast.showToast('分享失败');
  });
}

const layout = resultLayout(false);
const podiumLayout = resultLayout(true);

abstract class ResultWindow extends formOf(layout) {
  protected ownRank = 0;

  override init(node: Node): void {
    super.init(node);

    UIEventListener.Get(this.btn_continue).Click(() => this.enterNext());
    UIEventListener.Get(this.btn_back).Click(() => this.leave());
    UIEventListener.Get(this.btn_bb).Click(() => showForm('uiBackpack'));

    // The window for the first three players has two buttons for sharing. The other window has one.
    UIEventListener.Get(this.btn_capture).Click(() => {
      hub.shareHelper.doShare(SHARE_POINTS[this.ownRank - 1] ?? SharePointType.type_7);
    });
    UIEventListener.Get(this.btn_capture1).Click(() => shareInApp(share_type.type_19));
    UIEventListener.Get(this.btn_capture2).Click(() => shareInApp(share_type.type_18));
  }

  override reload({ match_id: tournamentId, reward_id: rewardId, app_user_list: users }: Result): void {
    this.ownRank = getMyUserInfo(users)?.rank ?? 0;

    const reward = D.rewardConfig[rewardId];
    this.showPlace(!!reward);
    this.startAnimation();
    this.root_reward.active = !!reward;
    if (reward) this.showPrizes(propsOf(reward));

    const time = formatDateNew('YYYY年MM月DD日 HH:mm:ss', globalData.getServerTime());
    this.time.text = reward ? `${time} 奖励已通过邮件发放` : time;

    setText(this.btn_continue, nextButtonText());
    void this.showWins(tournamentId);

    const hasFinalTicket = countOf(FINAL_TICKET) > 0;
    if (hasFinalTicket) showForm('uimatchtelinfo', FINAL_TICKET);
  }

  protected abstract showPlace(hasReward: boolean): void;

  protected showPrizes(prizes: Prop[]): void {
    showRewards(this.lay_reward, prizes, 96);
    popIn(this.lay_reward, 0.4);
  }

  protected showFigure(address: string): void {
    this.figure.picture = pictureAt(address);
    fitPicture(this.figure, FIGURE_SIZE);
  }

  /**
   * The trophy or the cat jumps into view and then seems to breathe. The title follows, and then the rank and the
   * buttons.
   */
  private startAnimation(): void {
    const figure = this.figure.node;
    const startBreathing = () => tween(figure).to(0.9, { scale: 1.04 }).to(0.9, { scale: 1 }).forever().start();
    stopTweens(figure);
    figure.setScale(0.2);
    tween(figure).to(0.5, { scale: 1 }, { ease: 'backOut' }).call(startBreathing).start();

    popIn(this.heading.node, 0.3);
    for (const node of [this.rank.node, this.btns]) {
      stopTweens(node);
      node.opacity = 0;
      tween(node).delay(0.4).to(0.3, { opacity: 255 }).start();
    }
  }

  /** Shows after a moment how many tournaments of this kind the player has won so far. */
  private async showWins(matchId: number): Promise<void> {
    const isCurrent = this.trackOpening();
    this.win_root.active = false;
    await this.wait(0.5);
    if (!isCurrent()) return;

    hub.strenghelper.showGameShareDlg_ByRank(this.ownRank);
    const reply = successOrNull(await hub.matchService.getWinNum(matchId));
    if (!reply || !isCurrent()) return;

    this.win_root.active = true;
    this.win_num.text = `${reply.data.num}次`;
  }

  /**
   * Returns to the hall, and enters the next tournament of the same kind. Tournaments that start at fixed times or
   * belong to a streamer aren't entered again.
   */
  private enterNext(): void {
    const tournament = globalData.CurMatchConfig;
    const isRepeated = !!tournament && !isMatchAnchor(tournament) && !isMatchRegularTime(tournament);
    this.hide();
    const enter = () => void withWaitingOverlay(playAgain(tournament!), MAX_COVER_SECONDS);
    returnToHall(isRepeated ? enter : undefined);
  }

  private leave(): void {
    this.hide();

    const tournament = globalData.CurMatchConfig;
    const isStreamerTournament = !!tournament && isMatchAnchor(tournament);
    if (isStreamerTournament) {
      // Keeps the main tournament window from opening in the hall, because players enter the tournaments of streamers
      // elsewhere.
      globalData.leaveEvent();
    }

    returnToHall();
  }
}

/** Lets a node grow to its full size after `delay` seconds. */
function popIn(node: Node, delay: number): void {
  stopTweens(node);
  node.setScale(0);
  tween(node).delay(delay).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
}

function nextButtonText(): string {
  const tournament = globalData.CurMatchConfig;
  if (tournament && isMatchAnchor(tournament)) return '退出';
  return !tournament || isMatchRegularTime(tournament) ? '离开' : '报名下一场';
}

/** Shows the result of a tournament to players who aren't among the first three. */
@window('table_match://MatchMyRewardWindow', layout)
export class MatchMyRewardWindow extends ResultWindow {
  protected override showPlace(hasReward: boolean): void {
    this.showFigure(hasReward ? 'art://cat-cheering' : 'art://cat-sad');
    this.heading.text = hasReward ? '恭喜获奖' : '再接再厉';
    this.rank.text = this.ownRank ? `本场第${this.ownRank}名` : '';
  }
}

/** Shows the result of a tournament to the first three players. */
@window('table_match://MatchMyRewardWindow_new', podiumLayout)
export class MatchMyRewardWindow_new extends ResultWindow {
  protected override showPlace(): void {
    const { trophy, title } = PODIUM_PLACES[this.ownRank - 1] ?? PODIUM_PLACES[0];
    this.showFigure(trophy);
    this.heading.text = title;
    this.rank.text = `本场第${this.ownRank}名`;

    const isOnPhone = ['ios', 'android'].includes(env.os);
    const canShare = isOnPhone && globalData.entergame?.game_id !== CHESS_GAME_ID;
    this.btn_capture1.active = this.btn_capture2.active = canShare;
  }

  /** Shows the prizes that the player has won in the tournament in one row, with their names. */
  protected override showPrizes(prizes: Prop[]): void {
    const cells = prizes.map((prize) => cellOf(prize, amountOf));
    const distance = Math.min(MAX_PRIZE_DISTANCE, ROW_WIDTH / cells.length);
    const [iconSize, nameWidth] = [76, distance - 8];
    showCells(this.lay_reward, arrangeInRows(cells, 1, [distance, 0]), iconSize, nameWidth);
  }
}
