/*
 * Shows one of three town rankings in a dialog, depending on the chosen tab. Opening, changing the
 * tab, retrying and renewing all lead to `toggle_changed`, which requests the ranking and hands
 * the rows to the list. Each request is tied to a check that tells whether its answer is still
 * wanted, so a late answer can't replace a newer choice. The number of the tab serves as the
 * ranking kind in the request, as the key of the list's content and in the memory of rankings
 * already animated.
 */
import { FunctionType } from '../../../core/config/FunctionType.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import type { TownRanked } from '../../../core/wire/hall/town.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { checkAccountLevel } from '../../main/checkAccountLevel.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import { RankBy, TownAction } from '../rules/kinds.ts';
import { townService } from '../service/townService.ts';
import { rankRow, showRankedTown } from './rankRow.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiRank: UiRank;
  }
}

const HELP_ID = 6001;
/** Number of rows that appear one by one when a ranking is shown for the first time. */
const ANIMATED_ROWS = 5;

const layout = dialog(
  { size: [980, 636], title: '小镇排行' },
  {
    'btn_help@': roundBtn('art://glyph-help', { size: [48, 48], at: [-442, 280] }),
    'pages@ToggleContainer': tabs(['星星榜', '积分榜', '金币榜'], { at: [0, 196], tab: [190, 50] }),
    'ranked@ListView': list({ at: [-6, -64], size: [900, 436], item: rankRow, gap: 8 }),
    'note@AnswerNote': answerNote('还没有人上榜', { at: [0, -50] }),
    'closeBtn@': closeBtn(),
  },
);

/** Ranks players' towns by stars, points or coins, with a button to visit each. */
@window('ui_town_lists://UiRank', layout)
export class UiRank extends formOf(layout) {
  /** Rankings that were already shown, whose rows therefore no longer appear one by one. */
  private readonly shownRankings = new Set<number>();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_help).Click(() => showHelp(HELP_ID), AudioName.btnclose);
    this.note.retried.on(() => this.renew());
    this.pages.chosen.on((_toggle, page) => {
      void this.toggle_changed(page);
    });
  }

  override reload(): void {
    // The ranking is requested by the explicit call below, so selecting the tab here needn't
    // announce the choice.
    this.pages.chooseSilently(RankBy.STARS);
    void this.toggle_changed(RankBy.STARS);
  }

  override renew(): void {
    void this.toggle_changed(this.pages.current);
  }

  private async toggle_changed(rankBy: number): Promise<void> {
    // The key given here is the one that `showRows` uses later. Loading the same ranking again
    // keeps the scroll position, while another key starts at the top.
    this.ranked.expectContent(rankBy);
    this.note.showState('loading', this.ranked.count);

    // Must be taken before the request. If the player picks tab 1 and then tab 2, the check for
    // tab 1 turns false, and its answer is dropped even if it arrives last.
    const isCurrent = this.trackOpening('ranking');
    const response = successOrShowRefusal(await townService.getTownRankListData(rankBy));
    if (!isCurrent()) return;

    if (!response) {
      // The note gets the number of rows the list still holds, since a failed request doesn't
      // clear them.
      this.note.showState('failed', this.ranked.count);
      return;
    }

    const { list: towns } = response;
    this.note.showState('loaded', towns.length);

    // An empty ranking isn't remembered as shown, so its rows still appear one by one once there
    // are some.
    const isFirstTime = towns.length > 0 && !this.shownRankings.has(rankBy);
    if (isFirstTime) {
      this.shownRankings.add(rankBy);
      await this.showRowsOneByOne(towns.slice(0, ANIMATED_ROWS), rankBy, isCurrent);
      // Several frames have passed since the last check, and another tab may have been chosen in
      // the meantime.
      if (!isCurrent()) return;
    }

    this.showRows(towns, rankBy);
  }

  /** Adds a row in each frame, as long as `isCurrent` returns true. */
  private async showRowsOneByOne(towns: TownRanked[], rankBy: number, isCurrent: () => boolean): Promise<void> {
    // With eight ranked towns, `towns` holds the first five here. The frames show 1, 2, 3, 4 and 5
    // rows, and the caller then shows all eight.
    for (let rowCount = 1; rowCount <= towns.length && isCurrent(); rowCount++) {
      this.showRows(towns.slice(0, rowCount), rankBy);
      await this.wait(0);
    }
  }

  private showRows(towns: TownRanked[], rankBy: number): void {
    // The index starts at 0, so the row gets `index + 1` as its place.
    this.ranked.show(rankBy, towns, (node, town, index) => {
      const onVisit = () => checkAccountLevel(FunctionType.town, () => this.visitTown(town.uid));
      showRankedTown(node, town, index + 1, rankBy, onVisit);
    });
  }

  private visitTown(uid: number): void {
    this.hide();
    const { townBaseManager } = hub;
    // The player's own town is in the ranking too and has its own way in.
    if (uid === globalData.myUid) void townBaseManager.enterSelfTown();
    else void townBaseManager.enterOtherTown(TownAction.LOOK, uid);
  }
}
