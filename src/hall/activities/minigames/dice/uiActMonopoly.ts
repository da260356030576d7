/*
 * Lays out and runs a dice game window with the board, a column of daily tasks and two kinds of
 * dice, which are items in the player's bag. Both kinds go through the inherited `roll`, and
 * differ only in the `index` sent: 0 leaves the number to chance, while 1 to 6 is the player's
 * choice from a panel of faces. The bag is checked before anything is sent. `DiceGame` then plays
 * the roll, moves the piece and reports its arrival, and `showItemCounts` refreshes the counts
 * from the bag.
 */
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { countOf, itemCountText } from '../../../../services/player/me.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { dieFace } from '../../../../ui/kit/dice.ts';
import { clipped, group, heading, image, leftAligned, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, pictureBtn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { progress } from '../../../../ui/kit/elements/inputs.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { badge, dot } from '../../../../ui/kit/elements/marks.ts';
import { balancePill, setNumber } from '../../../../ui/kit/elements/rewards.ts';
import { autoLayout, numberedKids } from '../../../../ui/kit/elements/rows.ts';
import { darkPanel, rowCard, tray } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf, withOwnFields } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import type { ActivityParms } from '../../base/ActivityForm.ts';
import { periodText } from '../frame/period.ts';
import { gameScreen, slideInTopBar } from '../frame/stage.ts';
import { diceBoard } from './DiceBoard.ts';
import { type DiceData, diceGameOf } from './DiceGame.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActMonopoly: uiActMonopoly;
  }
}

/** Sent to the server instead of a number from 1 to 6 if the player rolls the die instead of choosing a number. */
const RANDOM_POINTS = 0;

/** A track of 24 cells. */
const TRACK = { columns: 9, rows: 5, start: 1, leftwardCells: [10, 21] } as const;

/**
 * Shared by the two buttons, the text and the badge that show the state of a task, so that they
 * all occupy the same spot in the row.
 */
const button = { at: [84, -34], size: [104, 46] } as const;

/** The same task row as on task pages, but for a narrow column. */
const narrowRow = rowCard(
  { size: [288, 128] },
  {
    'name@Label': text('', { at: [-130, 42], ...leftAligned(262, 28), weight: 700 }),
    'bar@ProgressBar': progress({ at: [-58, 12], size: [144, 16], light: true }),
    'progress@Label': text('', { at: [26, 12], ...leftAligned(108, 26), fontSize: 20, color: INK.second }),
    'rewards@Layout': autoLayout(
      {
        at: [-130, -32],
        anchor: [0, 0.5],
        size: [196, 74],
        scale: 0.78,
        layout: { spacingX: 6, align: 'start', fit: false },
      },
      {},
    ),
    'btn_get@': btn('领取', button),
    'btn_togame@': btn('前往', { ...button, color: 'jade' }),
    'btn_notget@': text('未完成', { at: button.at, fontSize: 20, weight: 700, color: INK.faded }),
    'btn_alreadyget@': badge('已领取', 'bronze', { at: button.at }),
  },
);

/**
 * Each side button keeps its own `button` field, so the gift and shop buttons can use the same
 * name without a clash. `init` reaches it through `fieldsOf`.
 */
const sideButton = withOwnFields((icon: string, caption: string) =>
  group(
    {},
    {
      'button@': roundBtn(icon, { size: [78, 78], iconSize: 58 }),
      words: badge(caption, 'red', { at: [0, -46], round: true }),
    },
  ),
);

/**
 * The six faces of the chooser are centered on the panel: (at - 2.5) * 84 puts the first at -210
 * and the last at 210. Their order matters, because `init` derives the chosen number from a face's
 * position.
 */
const layout = gameScreen('掷骰寻宝', 'art://hall-day', {
  middle: darkPanel(
    { at: [-168, -44], size: [684, 320], radius: 8 },
    {
      backdrop: clipped({ size: [676, 312] }, { 'qpbg@Sprite': image(null, { size: [676, 406] }) }),
      'die@': image(dieFace(6), { at: [0, 76], size: [120, 120] }),
      'touzi_n@': balancePill('art://item-die', { at: [-148, -26], size: [150, 42], plus: false }),
      'touzi_s@': balancePill('art://item-die-gold', { at: [148, -26], size: [150, 42], plus: false }),
      'btn_touzi_n@': btn('掷骰子', { at: [-148, -100], size: [250, 84] }, { 'touzi_n_redPoint@': dot() }),
      'btn_touzi_s@': btn(
        '自选点数',
        { at: [148, -100], size: [250, 84], color: 'jade' },
        { 'touzi_s_redPoint@': dot() },
      ),
      'gift@': { ...sideButton('art://menu-gift', '礼包'), place: { at: [-256, 96] } },
      'shop@': { ...sideButton('art://menu-shop', '商店'), place: { at: [256, 96] } },
      'chooseUI@': darkPanel(
        { at: [0, -24], size: [524, 100], radius: 18, hidden: true },
        {
          'touziArr@': numberedKids(6, (at) =>
            pictureBtn(dieFace(at + 1), { at: [(at - 2.5) * 84, 2], size: [70, 70] }),
          ),
        },
      ),
    },
  ),
  'board@DiceBoard': diceBoard({ at: [-168, -44], track: TRACK, pitch: [100, 112], amountPrefix: 'x' }),
  tasks: tray(
    { at: [464, -44], size: [316, 552] },
    {
      title: heading('每日任务', { at: [0, 248], align: 'center' }),
      'task_view@ListView': list({ at: [-4, -20], size: [288, 492], item: narrowRow, empty: '暂时没有任务' }),
    },
  ),
});

export interface MonopolyData extends DiceData {
  /** The items that serve as the two kinds of dice, and how many of each a roll uses. */
  prop_id: number;
  /**
   * Compared with the number of `prop_id` items in the bag before a normal roll.
   */
  prop_num: number;
  step_prop_id: number;
  /**
   * Compared with the number of `step_prop_id` items in the bag before a roll with a chosen
   * number.
   */
  step_prop_num: number;
  /** The ids of the packs with dice that the board game's gift window sells. */
  luxury?: number[];
  /** URL of a picture in the middle of the board. */
  qp_bg?: string;
}

/** A dice game with two kinds of dice: one is rolled, and the other lets the player choose the number. */
@window('hall_dice://uiActMonopoly', layout)
export class uiActMonopoly extends diceGameOf(layout) {
  declare currDetailData: MonopolyData;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_touzi_n).Click(() => this.rollNormal());
    // A second press closes the chooser again.
    UIEventListener.Get(this.btn_touzi_s).Click(() => this.setChooserOpen(!this.chooseUI.active));
    UIEventListener.Get(fieldsOf(this.gift, sideButton).button).Click(() => this.openGifts());
    UIEventListener.Get(fieldsOf(this.shop, sideButton).button).Click(() => this.showDiceSources());

    // Children are counted from 0 and points from 1, so the child at index 3, which shows the face
    // with 4 points, sends 4.
    for (const [index, die] of this.touziArr.children.entries()) {
      UIEventListener.Get(die).Click(() => this.rollSpecial(index + 1));
    }
  }

  override reload(parms: ActivityParms): void {
    this.task_view.scrollView!.scrollToTop();
    super.reload(parms);
  }

  override onPlayShowEnd(): void {
    slideInTopBar(this.top);
  }

  protected override draw(data: MonopolyData): void {
    this.actTime.text = `活动时间：${periodText(this.currActiveData!)}`;
    // Each redraw closes the chooser, so it doesn't stay open over newly loaded details.
    this.setChooserOpen(false);
    if (data.qp_bg) void hub.util_ui.setStatic(this.qpbg, { url: data.qp_bg });
    this.showTasks(this.task_view, data.daily_tasks);
    // Comes last because it may start to play an interrupted move, after the rest of the window
    // has been filled in.
    super.draw(data);
  }

  /**
   * Counts the items in the bag and ignores `num`, although `roll` sets it from each reply. The
   * same pass updates the window's red dot, since that depends on the same counts.
   */
  protected override showItemCounts(): void {
    const { prop_id: normalDie, step_prop_id: specialDie, daily_tasks = [] } = this.currDetailData;
    const normalDice = countOf(normalDie);
    setNumber(this.touzi_n, itemCountText(normalDie, String));
    this.touzi_n_redPoint.active = normalDice > 0;

    const specialDice = countOf(specialDie);
    setNumber(this.touzi_s, itemCountText(specialDie, String));
    this.touzi_s_redPoint.active = specialDice > 0;

    // Counts tasks rather than grades: a task with several claimable grades adds 1.
    const claimableTasks = daily_tasks.filter(({ status }) => status.includes(ClaimState.CLAIMABLE));
    // For example, 2 claimable tasks, 3 normal dice and 1 special die give 6.
    this.setRedDotCount(claimableTasks.length + normalDice + specialDice);
  }

  /**
   * A request to open is ignored while the game is busy, so a number can't be picked during a
   * move. Closing works at any time.
   */
  private setChooserOpen(isOpen: boolean): void {
    this.chooseUI.active = isOpen && !this.isBusy;
  }

  /**
   * Closes the chooser even if the roll is then rejected for lack of dice. Nothing is sent in that
   * case.
   */
  private rollNormal(): void {
    const { prop_id: die, prop_num: dicePerRoll } = this.currDetailData;
    this.setChooserOpen(false);
    if (countOf(die) >= dicePerRoll) void this.roll({ index: RANDOM_POINTS });
    else hub.UiToast.showToast('道具不足！');
  }

  /**
   * Takes a number from 1 to 6, as 0 would ask for a random one. If the special dice run short,
   * the player is offered the way to the shop, whereas `rollNormal` only shows a toast.
   */
  private rollSpecial(chosenPoints: number): void {
    const { step_prop_id: die, step_prop_num: dicePerRoll } = this.currDetailData;
    this.setChooserOpen(false);
    if (countOf(die) >= dicePerRoll) void this.roll({ index: chosenPoints });
    else this.offerMoreDice('道具不足，是否前往获取？');
  }

  /**
   * Passes on the activity, since the gift window needs its id to attribute purchases and to
   * recognize them afterwards. Does nothing until the activity's data is there.
   */
  private openGifts(): void {
    const { luxury } = this.currDetailData;
    if (this.currActiveData) showForm('uiActMonopolyGift', { currActiveData: this.currActiveData, luxury });
  }

  /**
   * Opened by the shop button, and by the question that `offerMoreDice` asks when dice run short.
   */
  protected override showDiceSources(): void {
    showForm('uiActMonopolyShop');
  }
}
