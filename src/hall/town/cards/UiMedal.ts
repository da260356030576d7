/*
 * Shows all medals from the config table, combined with the player's progress from the server.
 * `load` stores the response in `hub.townBaseManager.medalLst` and then has `setMedalList` draw
 * it; an event can trigger the same drawing without a request. Taps on a cell lead to the medal's
 * cards or its reward panel, and they read the shared list again instead of keeping their own
 * copy.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import type { Node } from '../../../engine/Node.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { NO_SOUND, UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { group, image } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { bubble, darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { showRewards } from '../../widgets/rewardCells.ts';
import { showHelp } from '../../widgets/showHelp.ts';
import { GuideStep } from '../guide/TownGuideConfig.ts';
import { EVENT_TOWN } from '../rules/kinds.ts';
import type { MedalRow } from '../rules/tables.ts';
import { RedPointIndex } from '../service/TownCache.ts';
import { townService } from '../service/townService.ts';
import { lockedText, medalItem, showMedal } from './medalItem.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiMedal: UiMedal;
  }
}

const HELP_ID = 8002;
/**
 * Panel with the reward for completing a medal (a set of cards). `maxX` keeps its center far enough from the window's
 * edge.
 */
const REWARD_PANEL = { distanceBelowButton: 84, maxX: 400, padding: 30, iconSize: 80, iconStep: 90 };

const layout = dialog(
  { size: [1152, 640], at: [0, -8], title: '小镇勋章' },
  {
    'medalList@ListView': list({ at: [8, 14], size: [1090, 436], item: medalItem, column: 3, gap: 12 }),
    'note@AnswerNote': answerNote('', { at: [8, 14] }),
    cat: image('art://cat-head', { at: [-486, -250], size: [104, 96] }),
    says: bubble('集齐一套卡牌，就能领取勋章奖励！', { at: [-216, -252], size: [420, 56] }),
    'helpBtn@': roundBtn('art://glyph-help', { at: [-530, 282], size: [52, 52] }),
    'btnExchange@': btn(
      '卡牌商店',
      { at: [428, -256], size: [260, 90], icon: 'art://item-key' },
      { 'red@': dot({ at: [118, 36], hidden: true }) },
    ),
    'closebtn@': closeBtn(),
    'desNode@': group(
      { size: [2600, 1500], hidden: true },
      {
        'info@': darkPanel(
          { size: [300, 104], radius: 20 },
          { 'rewards@': autoLayout({ layout: { spacingX: 10 } }, {}) },
        ),
      },
    ),
  },
);

/** Shows the sets of cards that the player collects. A set is called a medal. */
@window('ui_town_cards://UiMedal', layout)
export class UiMedal extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.note.retried.on(() => void this.load());
    UIEventListener.Get(this.helpBtn).Click(() => showHelp(HELP_ID));
    UIEventListener.Get(this.btnExchange).Click(() => this.openShop());
    // `desNode` measures 2600 by 1500, far more than the dialog, so a tap well away from the
    // reward panel also closes it.
    UIEventListener.Get(this.desNode).Click(() => {
      this.desNode.active = false;
    }, NO_SOUND);
  }

  override reload(): void {
    const manager = hub.townBaseManager;
    this.desNode.active = false;
    // The dot needs both conditions: the first login of the day, and a shop that hasn't been
    // opened from here yet. `openShop` sets the record to 1, which keeps the dot hidden when the
    // window is opened again.
    this.red.active = globalData.isFirstLogin_day && !manager.redPointRecord[RedPointIndex.SHOP];
    // `paiheGuide` stays set here. `openShop` is what clears it.
    if (manager.paiheGuide) this.scheduleOnce(() => showForm('UiTownGuide', GuideStep.SHOP), 0.15);
    void this.load();
  }

  /**
   * Unlike `reload`, this leaves the red dot, the guide and an open reward panel as they are.
   */
  override renew(): void {
    void this.load();
  }

  /** Loads the medals. Until then, and if that fails, the medals that are already shown stay. */
  private async load(): Promise<void> {
    // Must be taken before the request, so that the check after it can tell whether the window is
    // still in the same opening.
    const isCurrent = this.trackOpening();
    const shownCount = this.medalList.count;
    this.note.showState('loading', shownCount);

    const response = successOrShowRefusal(await townService.getTownMedalList());
    // Comes before both outcomes, so a late response neither changes the shared list nor the note
    // of a later opening.
    if (!isCurrent()) return;

    if (!response) {
      this.note.showState('failed', shownCount);
      return;
    }

    // Has to be stored before drawing, because `medalOf` looks medals up in this list.
    hub.townBaseManager.medalLst = response.medal;
    this.setMedalList();
  }

  /**
   * Runs after a successful `load` and also on the event, where it draws whatever `medalLst` holds
   * at that moment.
   */
  @listen_method(EventName.on_town_madal_change)
  setMedalList(): void {
    this.note.showState('loaded', true);

    const { city_grade: street } = hub.townBaseManager.getLocalTownData(globalData.myUid);
    // The rows come from the config table, not from the response, so a medal without a server
    // record still gets a cell; `medalOf` then returns undefined. `street` is read once per call
    // and shared by all cells.
    this.medalList.show('medals', rowsOf(D.medal), (cell, row) => {
      showMedal(cell, row, medalOf(row), street);

      const rewardButton = fieldsOf(cell, medalItem).btn_reward;
      UIEventListener.Get(cell).Click(() => this.openMedal(row));
      UIEventListener.Get(rewardButton).Click(() => this.showDes(row, rewardButton));
    });
  }

  /** Opens the cards of a medal. If the town hasn't reached the medal's street, only shows a message. */
  private openMedal(row: MedalRow): void {
    // Read afresh at the tap, because the town may have grown since the list was drawn.
    const { city_grade: street } = hub.townBaseManager.getLocalTownData(globalData.myUid);
    // `condition` is the first street that opens the medal: with a condition of 3, street 2 is
    // locked and street 3 is not.
    const isLocked = street < row.condition;
    if (isLocked) {
      hub.UiToast.showToast(lockedText(row));
      return;
    }

    // The player has seen the medal now, so remove its mark for new medals.
    const medal = medalOf(row);
    // Changes the object inside `medalLst` itself, so the redraw below finds the mark removed.
    if (medal) medal.new_medal = 0;
    this.medalList.notifyUpdate();

    // Without a server record, the card window opens with 0 cards and an unclaimed reward.
    const { receive = 0, card_num = 0 } = medal ?? {};
    showForm('UiCard', { medalid: row.Id, receive, card_num });
  }

  /** Shows the medal's reward below its button. */
  private showDes({ reward }: MedalRow, button: Node): void {
    // A medal without rewards returns early, so no empty panel appears.
    const props = rewardOf(reward);
    if (!props.length) return;

    // The button lies in a list cell, but the panel is positioned inside `desNode`, so the
    // position is converted through world coordinates.
    const { x, y } = this.desNode.toLocal(button.worldPosition);
    // Only the right side is limited: a button at x 450, y 100 puts the panel at x 400, y 16,
    // while one at x -300 keeps its x.
    this.info.setPosition(Math.min(x, REWARD_PANEL.maxX), y - REWARD_PANEL.distanceBelowButton);

    showRewards(this.rewards, props, REWARD_PANEL.iconSize);
    // A step of 90 is an 80 wide icon plus the row's spacing of 10. Two rewards give 30 + 90 * 2 =
    // 210; the icons and the gap take up 170 of that, which leaves 20 on each side.
    transformOf(this.info).width = REWARD_PANEL.padding + REWARD_PANEL.iconStep * props.length;

    this.desNode.active = true;
  }

  /** Opens the card shop. The player no longer needs the red dot and the guide that led there. */
  private openShop(): void {
    const manager = hub.townBaseManager;
    showForm('UiTownShop');

    this.red.active = false;
    manager.redPointRecord[RedPointIndex.SHOP] = 1;

    // Cleared before the event is sent, so a listener that checks the flag already finds the guide
    // finished.
    manager.paiheGuide = false;
    eventMananger.sendEvent(EventName.on_town_event, EVENT_TOWN.TOWN_CLOSE_GUIDE);
  }
}

/**
 * Searches the manager's current list on every call, because `load` replaces the whole array and a
 * kept result could be outdated.
 */
const medalOf = ({ Id }: MedalRow) => hub.townBaseManager.medalLst.find(({ medal_id }) => medal_id === Id);
