/*
 * Shows a dialog with two tabs for the running tournament: the ranking of its players and its
 * rules. Opening it selects the ranking, and `showPage` then fills whichever page is visible. The
 * ranking is fetched in two stages, first the tournament's state and then the players' names and
 * portraits, and after each wait the code checks that the same opening of the window is still
 * current. Rows in the list and the player's own row below it share one layout, so `fillRow`
 * serves both. The hand number comes from outside, through `updateJuShu`.
 */
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { Competitor, RunningMatch } from '../../core/wire/matchTypes.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { showRankPlace } from '../../hall/widgets/placeMark.ts';
import { showRewards } from '../../hall/widgets/rewardCells.ts';
import { hub } from '../../hub.ts';
import { getExampleMathcInfo } from '../../services/match/instance.ts';
import { prizesOf } from '../../services/match/prizes.ts';
import { getDes, getRewardIdByRank } from '../../services/match/records.ts';
import { showHead } from '../../services/player/showPlayer.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { tabs } from '../../ui/kit/elements/inputs.ts';
import { list } from '../../ui/kit/elements/lists.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { scroll } from '../../ui/kit/elements/scroll.ts';
import { rowCard } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';

/**
 * Ties the form's name to its class, so that callers who open or look up 'MatchInfoDialog' by name
 * get its own methods, such as `updateJuShu`, with type checking.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    MatchInfoDialog: MatchInfoDialog;
  }
}

/**
 * Shared by the rows, the list and the rules page, so that they stay aligned when it changes.
 */
const WIDTH = 900;
/** Size of a prize's icon in the tournament's ranking. */
const PRIZE_SIZE = 62;
/** Index of the tab with the tournament's ranking. The other tab contains the rules. */
const RANK_PAGE = 0;

/**
 * Both variants must keep the same part names, because `fillRow` looks up the parts of either one
 * through `item`.
 */
const rankRow = (isOwn: boolean) =>
  rowCard(
    { size: [WIDTH, 80], state: isOwn ? 'chosen' : 'plain' },
    {
      'place@': image(null, { at: [-400, 0], size: [54, 54] }),
      'head@Sprite': image('art://face-01', { at: [-330, 0], size: [56, 56] }),
      'nick@Label': nick(176, { at: [-290, 0], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
      'score@Label': text('', {
        at: [-52, 0],
        size: [116, 36],
        fit: 'shrink',
        fontSize: 26,
        weight: 900,
        color: '#E0701A',
      }),
      'rewards@': autoLayout({ at: [220, 0], size: [420, 66], layout: { spacingX: 8, fit: false, align: 'end' } }, {}),
      'rewardTips@Label': text('暂无奖励', { at: [370, 0], fontSize: 22, color: INK.faded, hidden: true }),
    },
  );
const item = rankRow(false);

const layout = dialog(
  { size: [1000, 636], title: '比赛详情' },
  {
    'togGroup@ToggleContainer': tabs(['排名', '规则'], { at: [-312, 206], tab: [150, 52] }),
    'MatchGameRankPage@': group(
      {},
      {
        'gameInfo@Label': text('', { at: [440, 218], anchor: [1, 0.5], fontSize: 24, weight: 700, color: INK.second }),
        'juShu@Label': text('', { at: [440, 190], anchor: [1, 0.5], fontSize: 22, color: INK.second }),
        'listView_game@ListView': list({ at: [-8, -18], size: [WIDTH, 350], item, gap: 8 }),
        'myRank@': { ...rankRow(true), place: { at: [-8, -250], size: [WIDTH, 80] } },
      },
    ),
    'MatchInfoPage@ScrollView': scroll(
      { at: [-8, -62], size: [WIDTH, 440] },
      {
        'info@Label': text('', { at: [0, -10], anchor: [0.5, 1], size: [WIDTH - 40, 30], fit: 'wrap', align: 'left' }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/** Window with the ranking and the rules of the running tournament. */
@window('table_match://MatchInfoDialog', layout)
export class MatchInfoDialog extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_up;
    this.togGroup.chosen.on((_tab, index) => this.showPage(index));
  }

  /**
   * Leaves the hand number alone, because that is set separately by whoever opens the window. The
   * direct call of `showPage` fills the ranking without relying on the tab to report a change.
   */
  override reload(): void {
    this.togGroup.toggles[RANK_PAGE]!.isChecked = true;
    this.showPage(RANK_PAGE);
  }

  /**
   * Fetches the ranking again only while its tab is visible. Switching back to the tab loads it
   * anyway.
   */
  override renew(): void {
    if (this.MatchGameRankPage.active) void this.showGameRank();
  }

  /**
   * For example, hand 3 of 8 gives "3/8局", while a total of 0 clears the label. Calls are ignored
   * while the window isn't active.
   */
  updateJuShu(hand: number, hands: number): void {
    if (this.node.active) this.juShu.text = hands ? `${hand}/${hands}局` : '';
  }

  private showPage(page: number): void {
    const isRankPage = page === RANK_PAGE;
    this.MatchGameRankPage.active = isRankPage;
    this.MatchInfoPage.node.active = !isRankPage;
    if (isRankPage) void this.showGameRank();
    else this.showRules();
  }

  private showRules(): void {
    const tournament = globalData.CurMatchConfig;
    this.info.text = tournament ? getDes(tournament) : '';
    // The text starts 10 below the top, so an extra height of 20 leaves the same margin at the
    // bottom. The text must be set before its height is read, and the content must have its new
    // height before it is scrolled.
    transformOf(this.MatchInfoPage.content!).height = transformOf(this.info.node).height + 20;
    this.MatchInfoPage.scrollToTop();
  }

  private async showGameRank(): Promise<void> {
    // Taken before the first wait, so that a slow reply can't fill the window after this opening
    // has ended.
    const isCurrent = this.trackOpening();
    // Keep the id: another tournament may have begun by the time the request is retried.
    const { matchID } = globalData;
    const reply = await retryUntilReply(() => getExampleMathcInfo(matchID));
    const match = reply?.match;
    if (!match || !isCurrent()) return;

    this.showTitle(match);

    // The player's own row doesn't wait for the data of all the others. It is hidden if the player
    // isn't in the tournament's list.
    const ownUser = match.app_user_list.find(({ app_user_id }) => app_user_id === globalData.myUid);
    this.myRank.active = !!ownUser;
    if (ownUser) fillRow(this.myRank, ownUser);

    // Load the names and portraits, which the rows read from the cache. In a large tournament, this takes a while.
    const userIds = match.app_user_list.map(({ app_user_id }) => app_user_id);
    await hub.userManager.getUserListInfo(userIds);
    if (!isCurrent()) return;

    // Sorts a copy with rank 1 first, so the order in the reply stays as it was.
    const users = match.app_user_list.toSorted((a, b) => a.rank - b.rank);
    this.listView_game.show('players', users, fillRow);
  }

  /**
   * In the second of three rounds, the text after the game's name is "2/3轮".
   */
  private showTitle({ cur_turn: currentRound, TurnConf: rounds }: RunningMatch): void {
    const game = D.gameInfo[globalData.gameID];
    this.gameInfo.text = game ? `${game.name}  ${currentRound}/${rounds.length}轮` : '';
  }
}

/** Shows a player in a row of the ranking. Sets every part of the row, because rows are reused for other players. */
function fillRow(rowNode: Node, { app_user_id: uid, rank, score = 0 }: Competitor): void {
  const parts = fieldsOf(rowNode, item);
  showRankPlace(parts.place, rank);
  parts.score.text = `${score}`;

  const { name, head } = hub.userManager.getLocalUserData(uid);
  parts.nick.text = name;
  void showHead(parts.head, head);

  const tournament = globalData.CurMatchConfig;
  const rewardId = tournament ? getRewardIdByRank(rank, tournament) : 0;
  const hasReward = !!D.rewardConfig[rewardId];
  // The hint and the prizes depend on the same id. `showRewards` also runs without a reward,
  // because a reused row may still hold another player's prizes.
  parts.rewardTips.node.active = !hasReward;
  showRewards(parts.rewards, prizesOf(rewardId), PRIZE_SIZE);
}
