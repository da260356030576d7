/*
 * Shows the achievement lists and the level card from the data that `hub.achieveMgr` holds; the
 * window keeps just the chosen page and the state of its request. Opening it draws what the
 * manager already has, then fetches and draws again. Claims start in the rows, go through the
 * manager and come back as events, which redraw the window. `draw` also refreshes the red dots,
 * and through `checkRedPoint` the one on the hall's button.
 */
import { D } from '../../../core/config/D.ts';
import { kBackpackMenu } from '../../../core/constants/menus.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import type { UserChange } from '../../../services/player/UserData.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote, type RequestState } from '../../../ui/kit/elements/answerNote.ts';
import { heading, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { progress, tabs } from '../../../ui/kit/elements/inputs.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { rewardCell } from '../../../ui/kit/elements/rewards.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showReward } from '../../widgets/rewardCells.ts';
import { wardrobePosition } from '../bag/wardrobe/menus.ts';
import { currentRanks, rewardsOf } from './achievements.ts';
import { achievementRow, showAchievement } from './rows.ts';

/**
 * The names before `@` are the fields that the class below reads. The order of the tabs has to
 * match the page indexes from `pageOf`: an `achieveType` of 5 gives 5 - 4 = 1, so it is listed
 * under the second tab.
 */
const layout = dialog(
  { size: [1152, 636], title: '成就' },
  {
    level: card(
      { at: [-404, -30], size: [296, 520] },
      {
        light: image('art://light-glow', { at: [0, 160], size: [250, 220], color: '#FFE9A8', opacity: 190 }),
        'lvicon@Sprite': image(null, { at: [0, 160], size: [136, 136] }),
        'achievePoint@Label': text('', { at: [0, 70], fontSize: 34, weight: 900, color: '#D9831A' }),
        'lvnum@Label': text('', { at: [0, 36], fontSize: 20, color: INK.second }),
        'lvdes@Label': heading('', { at: [0, -18], align: 'center' }),
        'itemspk@': image('art://light-rays', { at: [0, -82], size: [150, 150], color: '#FFC766' }),
        'itembg@': rewardCell({ at: [0, -82], side: 92 }),
        'progresslv@ProgressBar': progress({ at: [0, -146], size: [244, 20], light: true }),
        'txt@Label': text('', { at: [0, -172], fontSize: 20, color: INK.second }),
        'awardBtn@': btn('等级奖励', { at: [-68, -220], size: [128, 56], fontSize: 24 }),
        'infoBtn@': btn('我的称号', { at: [68, -220], size: [128, 56], fontSize: 24, color: 'jade' }),
      },
    ),
    'achieveMenu@ToggleContainer': tabs(['牌局', '财富', '成长', '收藏'], { at: [142, 204], tab: [176, 50] }),
    'achieveLst@ListView': list({ at: [134, -64], size: [760, 456], item: achievementRow }),
    'note@AnswerNote': answerNote('暂时没有成就', { at: [134, -64] }),
    'btnBack@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiAchieveMain: UiAchieveMain;
  }
}

/** Lists the player's achievements by kind, next to their achievement level. */
@window('hall_achieve://UiAchieveMain', layout)
export class UiAchieveMain extends formOf(layout) {
  /**
   * Index into `achieve_Curr_All`. It changes when a tab is chosen; `reload` doesn't reset it.
   */
  currPage = 0;
  /**
   * The red dots in the order of the tabs, so that an index here is also a page index and a bit
   * number in the mask of `checkRedPoint`.
   */
  private dots: Node[] = [];
  /**
   * Result of the latest request. A repeated fetch through `renew` doesn't set it back to
   * `loading`, so the previous state stays until the reply.
   */
  private requestState: RequestState = 'loading';

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;

    // Each tab gets a red dot, which `draw` shows if the page has rewards to claim.
    const redDot = dot({ at: [80, 20], hidden: true });
    this.dots = this.achieveMenu.node.children.map((tab, index) => buildNode(redDot, `redp${index}`, tab));
    // The level card and the dots don't depend on the chosen tab, so drawing the page is enough.
    this.achieveMenu.chosen.on((_tab, page) => {
      this.currPage = page;
      this.showPage();
    });
    this.note.retried.on(() => void this.load());

    const openTitles = () => showForm('uiBackpack_new', wardrobePosition(kBackpackMenu.USER_TITLE));
    const openLevels = () => showForm('uiAchieveLevel');
    UIEventListener.Get(this.infoBtn).Click(openTitles);
    UIEventListener.Get(this.awardBtn).Click(openLevels);
    UIEventListener.Get(this.itembg).Click(openLevels);
  }

  /**
   * Draws before the request is sent, so that achievements from an earlier fetch are visible while
   * the new ones are on their way.
   */
  override reload(): void {
    this.requestState = 'loading';
    this.draw();
    void this.load();
  }

  override renew(): void {
    void this.load();
  }

  /**
   * Fetches the achievements into the manager and draws them. The manager has stored the reply by
   * the time the check below runs, so a reply for an earlier opening still updates the data, but
   * not this window.
   */
  private async load(): Promise<void> {
    // Has to be called before the `await`, because it ties the request to the opening that started
    // it.
    const isCurrent = this.trackOpening();
    const reply = await hub.achieveMgr.reqAchieveData();
    if (!isCurrent()) return;
    // A failed request gives null and leaves the manager's lists as they were, so `draw` still has
    // pages to show.
    this.requestState = reply ? 'loaded' : 'failed';
    this.draw();
  }

  /** `rewards` is null if the achievements were only fetched again and no reward was claimed. */
  @listen_method(EventName.getAchieveAward)
  getAchieveAward(rewards: Prop[] | null): void {
    this.draw();
    if (rewards) hub.UiPropRewards.showProp({ props: rewards });
  }

  /**
   * Only redraws. `uiAchieveLevel` listens to the same event and shows the rewards, so showing
   * them here too would present them twice.
   */
  @listen_method(EventName.getAchieveLevelAward)
  getAchieveLevelAward(): void {
    this.draw();
  }

  /** Updates the number of titles, because a title may arrive after the reward that it belongs to. */
  @listen_method(EventName.on_user_change)
  on_user_change({ prop }: UserChange): void {
    // Other changes of the user don't affect this text, and a new title doesn't need a full
    // `draw`.
    if (prop === 'haveTitles') this.showTitles();
  }

  private showTitles(): void {
    this.lvnum.text = `已获得称号数：${me().haveTitles.length}`;
  }

  private draw(): void {
    this.showPage();
    this.showLevel();

    // Returns 0 until the first successful fetch, so the dots on the tabs stay hidden until then,
    // even if the hall's button already has one.
    const pagesWithRewards = hub.achieveMgr.checkRedPoint();
    for (const [index, redDot] of this.dots.entries()) {
      // With rewards on pages 0 and 2 and one for a level, the mask is 1 + 4 + 16 = 21. The dots
      // of the first and third tabs appear; the 16 belongs to no tab.
      const pageBit = 1 << index;
      redDot.active = (pagesWithRewards & pageBit) > 0;
    }
  }

  private showPage(): void {
    // The manager creates a list for each of the four pages from the start, so a page exists
    // before anything is loaded; it is just empty.
    const page = hub.achieveMgr.achieve_Curr_All[this.currPage]!;
    this.note.showState(this.requestState, page.length);
    this.achieveLst.show(this.currPage, page, showAchievement);
  }

  /** Shows the player's achievement level, points and titles, and how far the next level is away. */
  private showLevel(): void {
    const { achieve_Level, currPoint } = hub.achieveMgr;
    // The manager's order puts claimable levels first and claimed ones last. If levels 1 and 2 are
    // claimed, 3 is claimable and 4 is not reached, the list is 3, 4, 1, 2, which makes 2
    // `reached` and 3 `next`. Without levels both are undefined.
    const { reached, next } = currentRanks(achieve_Level);

    const reachedLevel = reached && D.achieveRank[reached.id];
    void hub.util_ui.setStatic(this.lvicon, { url: reachedLevel?.rankIcon });
    // Before the first reply `currPoint` is 0 because nothing is known yet, so the label stays
    // empty. After a successful fetch, 0 is a real value and is shown.
    const arePointsKnown = currPoint > 0 || this.requestState === 'loaded';
    this.achievePoint.text = arePointsKnown ? `${currPoint}点` : '';
    this.showTitles();

    // If there are no levels, the window that lists them would be blank, so the buttons that open it are hidden.
    const nextLevel = next && D.achieveRank[next.id];
    this.itembg.active = !!nextLevel;
    this.awardBtn.active = !!nextLevel;
    this.itemspk.active = !!nextLevel && currPoint >= nextLevel.rankPoint;
    if (!nextLevel) return;

    const { rankName, rankPoint: neededPoints } = nextLevel;
    this.lvdes.text = rankName;
    this.txt.text = `${currPoint} / ${neededPoints}`;
    // Measured from zero, not from the previous level: 150 of 200 points give 0.75. A level that
    // waits to be claimed can have been exceeded, so 260 of 200 is limited to 1.
    this.progresslv.progress = Math.min(1, currPoint / neededPoints);

    // The card has a single cell, so it shows the first reward. Clicking the cell opens the window
    // that lists the rewards of the levels.
    const [firstReward] = rewardsOf(nextLevel);
    if (firstReward) showReward(this.itembg, firstReward);
  }
}
