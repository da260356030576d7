/*
 * Combines three pages in one dialog: an introduction, the rules and the winners. `reload` fixes
 * the room for this opening and picks the first page; after that, tabs switch pages through
 * `onMenuClick`. The rules and the winners are requested whenever their page is entered, and both
 * methods drop answers that belong to an earlier opening. The introduction is static.
 */
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { RuleColumn, ruleScroll } from '../../../ui/rules/RuleColumn.ts';
import { PRIZE_COLORS, winnerList, winnerNote, winnerRenderer } from './winnerCell.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uijackpotrule: uijackpotrule;
  }
}

const kMenuType = { INTRO: 0, RULE: 1, NOTE: 2 } as const;

const TAB_SIZE = [190, 54] as const;
const TAB_GAP = 10;
/**
 * All three pages share this area and lie on top of each other, so only one may be active at a
 * time.
 */
const PAGE_AREA = { at: [0, -38], size: [780, 400] } as const;
const STEPS = [
  ['item-coin-some', '每局牌都为奖池添一份金币'],
  ['item-coin-pile', '奖池集满，下一位赢家开奖'],
  ['item-gift', '翻开三张相同的牌，领取奖励'],
] as const;

/**
 * Cards are 256 apart and 240 wide, which leaves gaps of 16. Indexes 0, 1 and 2 give x = -256, 0
 * and 256, so the row is only centered with exactly three steps.
 */
const stepCard = ([icon, words]: (typeof STEPS)[number], index: number) =>
  card(
    { at: [(index - 1) * 256, 56], size: [240, 250] },
    {
      icon: image(`art://${icon}`, { at: [0, 40], size: [130, 130] }),
      words: text(words, { at: [0, -74], size: [200, 70], fit: 'wrap', fontSize: 23 }),
    },
  );

const layout = dialog(
  { size: [880, 620], title: '鸿福大奖' },
  {
    'menus@ToggleContainer': tabs(['玩法介绍', '活动规则', '中奖记录'], { at: [0, 196], tab: TAB_SIZE, gap: TAB_GAP }),
    'pageIntro@': group(PAGE_AREA, {
      step0: stepCard(STEPS[0], 0),
      step1: stepCard(STEPS[1], 1),
      step2: stepCard(STEPS[2], 2),
      prize0: badge('鸿福小奖', PRIZE_COLORS[0], { at: [-288, -130], size: [160, 46] }),
      prize1: badge('鸿福中奖', PRIZE_COLORS[1], { at: [-96, -130], size: [160, 46] }),
      prize2: badge('鸿福大奖', PRIZE_COLORS[2], { at: [96, -130], size: [160, 46] }),
      prize3: badge('鸿福巨奖', PRIZE_COLORS[3], { at: [288, -130], size: [160, 46] }),
      hint: text('四档奖励，底分越高奖励越多', { at: [0, -178], fontSize: 22, color: INK.second }),
    }),
    'pageRule@': group(
      { ...PAGE_AREA, hidden: true },
      { 'scrollRule@ScrollView': ruleScroll({ size: PAGE_AREA.size }) },
    ),
    'pageNote@': group(
      { ...PAGE_AREA, hidden: true },
      { 'scrollNote@ListView': winnerList({ size: PAGE_AREA.size }), 'note@AnswerNote': winnerNote() },
    ),
    'btnClose@': closeBtn(),
  },
);

/** Explains how the jackpots of the coin rooms are won, and lists the winners. */
@window('ui_jackpot://uijackpotrule', layout)
export class uijackpotrule extends formOf(layout) {
  /**
   * The open page, or -1 if none has been chosen since the last `reload`. It matches no menu, so
   * the next choice always takes effect.
   */
  private curMenu = -1;
  /** The room whose winners and rules are shown. */
  private room = -1;
  /**
   * Created in `init`, since it needs the scroll view from the layout.
   */
  private rules!: RuleColumn;

  override init(node: Node): void {
    super.init(node);
    // Retrying runs the whole request again, including the change to the loading state.
    this.note.retried.on(() => void this.showWinners());
    this.rules = new RuleColumn(this, this.scrollRule);
    this.menus.chosen.on((_, menu) => {
      this.onMenuClick(menu);
    });
  }

  /** `hasNotes` is false if the tab with the winners should be hidden. */
  override reload(hasNotes = true, menu: number = kMenuType.INTRO): void {
    // Kept for the whole opening, so that the request and the currency of the prizes refer to the
    // same room even if the session changes meanwhile.
    this.room = globalData.goldSiteID;
    // The page that was open last has to load again, too.
    this.curMenu = -1;

    // Without the tab for winners, the other two are moved to the center.
    this.menus.toggles[kMenuType.NOTE]!.node.active = hasNotes;
    // Each tab takes 190 + 10 = 200, so dropping the last one moves the center of the rest by half
    // of that: x = 100.
    this.menus.node.x = hasNotes ? 0 : (TAB_SIZE[0] + TAB_GAP) / 2;

    // The tab is only marked here. The next line opens the page, so the page doesn't depend on an
    // event from the tabs.
    this.menus.chooseSilently(menu);
    this.onMenuClick(menu);
  }

  private onMenuClick(menu: number): void {
    // Choosing the open tab again must not send another request.
    if (menu === this.curMenu) return;
    this.curMenu = menu;

    this.pageIntro.active = menu === kMenuType.INTRO;
    this.pageRule.active = menu === kMenuType.RULE;
    this.pageNote.active = menu === kMenuType.NOTE;

    if (menu === kMenuType.RULE) void this.showRule();
    if (menu === kMenuType.NOTE) void this.showWinners();
  }

  /** If the request fails, the rules already shown stay. */
  private async showRule(): Promise<void> {
    const isCurrent = this.trackOpening();
    const url = await hub.deskManager.checkBlessingBigRule(SCENE_TYPE.COIN_TABLE, this.room);
    // Null means there is no address to load from. The opening is checked after the request,
    // before any text is replaced.
    if (url !== null && isCurrent()) await this.rules.show({ url });
  }

  private async showWinners(): Promise<void> {
    const isCurrent = this.trackOpening();
    // The list is told the room before its count is read below, because it may still hold the rows
    // of another room.
    this.scrollNote.expectContent(this.room);
    this.note.showState('loading', this.scrollNote.count);

    const response = await hub.deskManager.checkBlessingBigRewardRank(SCENE_TYPE.COIN_TABLE, this.room);
    // An outdated answer is dropped first, whether it succeeded or not, so it can't put a failure
    // note over a newer opening.
    if (!isCurrent()) return;
    if (!response) return this.note.showState('failed', this.scrollNote.count);

    this.note.showState('loaded', response.log_list.length);
    // The room is also the key under which the rows are stored, matching `expectContent` above.
    this.scrollNote.show(this.room, response.log_list, winnerRenderer(this.room));
  }
}
