/*
 * Draws a window in which the player digs prizes out of a grid of cells, beside an upright
 * progress bar with extra rewards for reaching certain numbers of wins. `draw` fills the cells,
 * the bar and the pay buttons from the activity's details. A press on a pay button runs `dig`,
 * which works out the payment, sends the request and passes the reply to `runLightTo`, which moves
 * a light to the won cell. Extra rewards take a separate path: a click on their row claims them
 * directly. Cells, lights and entries of `prize` share the same indexes, and the light depends on
 * that.
 */
import { D } from '../../../../core/config/D.ts';
import { GetType } from '../../../../core/constants/miniGames.ts';
import { canShare } from '../../../../core/tools/shareFor.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { share_type } from '../../../../net/share/SharePointType.ts';
import { amountOf } from '../../../../services/player/rewards/rewards.ts';
import { showItemIcon } from '../../../../services/player/showItemIcon.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image, leftAligned, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, setSubtitle } from '../../../../ui/kit/elements/buttons.ts';
import { progress } from '../../../../ui/kit/elements/inputs.ts';
import { dot } from '../../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { stamp } from '../../../../ui/kit/elements/stamp.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { listRow } from '../../../../ui/kit/skins/panels.ts';
import { barFilling, barGroove } from '../../../../ui/kit/skins/parts.ts';
import { PAGE_SIZE, parseActivityData } from '../../../../ui/rules/activityPage.ts';
import type { ClaimReply } from '../../base/ActivityForm.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import { iconOf } from '../../base/propTexts.ts';
import { miniGameFormOf, type Price } from '../frame/MiniGame.ts';
import {
  BAR_STEPS,
  barPosition,
  type DigBoxData,
  hasFreeReward,
  nextPayType,
  PrizeState,
  reverseState,
  type Stage,
  wonCount,
} from './digBox.ts';
import { runPrizeLight, turnOffLights } from './lots.ts';

/**
 * With `GAP`, cells repeat every 156 units across and 132 down, so a full grid measures 458 by
 * 386.
 */
const CELL_SIZE = [146, 122] as const;
const GAP = 10;
/**
 * Also the number of rows: `drawPrizes` shows at most 3 * 3 = 9 prizes.
 */
const COLUMNS = 3;
/**
 * Shared by the bar, its step marks and the reward rows. The last two groups start at y = 28 - 172
 * = -144, so a share of this length is the height above the bar's lower end.
 */
const BAR_LENGTH = 344;
/** Size of a step on the progress bar, and how much larger the steps with an extra reward are. */
const STEP_SIZE = 24;
const STAGE_SCALE = 1.5;
/**
 * Used both to ask whether sharing is possible and as the price of a dig, so that the check and
 * the payment concern the same kind of share.
 */
const SHARE = { type: share_type.type_23 };
const LIGHT_SLOWNESS = 2;

/**
 * `select` is the frame that serves as the cell's light. It starts fully transparent, and `lights`
 * collects it from each cell.
 */
const prizeCell = card(
  { size: CELL_SIZE },
  {
    'select@': image(listRow('chosen'), { size: CELL_SIZE, opacity: 0 }),
    'icon@Sprite': image(null, { at: [0, 14], size: [70, 70] }),
    'name@Label': text('', { at: [0, -42], size: [132, 28], fit: 'shrink', fontSize: 20, weight: 700 }),
    'gotten@': stamp('已获得', { at: [0, 10], side: 88 }),
  },
);

const barStep = group(
  {},
  {
    groove: image(barGroove(STEP_SIZE, true), { size: [STEP_SIZE, STEP_SIZE] }),
    'filling@': image(barFilling(STEP_SIZE), { size: [STEP_SIZE, STEP_SIZE] }),
  },
);

/**
 * `closedBox` and `tick` share one place. `showStage` shows the box before the reward is reached
 * and the tick after it is claimed; in between, only the red dot is on.
 */
const stageCell = group(
  { size: [264, 76] },
  {
    'bg@': card({ size: [264, 74] }, {}),
    'icon@Sprite': image(null, { at: [-90, 0], size: [58, 58] }),
    'info@Label': text('', { at: [-48, 14], ...leftAligned(124, 28), fontSize: 20, weight: 700 }),
    'desc@Label': text('', { at: [-48, -16], anchor: [0, 0.5], fontSize: 18, color: INK.second }),
    'closedBox@': image('art://item-box-closed', { at: [101, 0], size: [46, 46] }),
    'tick@': image('art://glyph-check', { at: [101, 0], size: [40, 40], color: '#128562' }),
    'point@': dot({ at: [124, 32] }),
  },
);

const size = [270, 84] as const;

/**
 * The note stands where the buttons are, since it explains why no dig is possible.
 */
const page = group(
  { size: PAGE_SIZE },
  {
    'box@': group({ at: [-346, 182] }, {}),
    // The bar is turned by 90 degrees, so it fills upwards.
    'fill@ProgressBar': progress({ at: [96, 28], size: [BAR_LENGTH, 16], angle: 90, light: true }),
    'steps@': group({ at: [96, 28 - BAR_LENGTH / 2] }, {}),
    'stages@': group({ at: [276, 28 - BAR_LENGTH / 2] }, {}),
    buttons: autoLayout(
      { at: [-190, -202], layout: {} },
      {
        'btn_free@': btn('免费挖宝', { size }),
        'btn_share@': btn('分享挖宝', { size, color: 'blue' }),
        'btn_ad@': btn('看广告挖宝', { size, color: 'jade', fontSize: 32 }),
        'btn_diamond@': btn('挖宝', { size, sub: ' ' }),
      },
    ),
    'note@Label': text('', { at: [-190, -202], fontSize: 24, color: INK.faded }),
    'btn_rule@': ruleBtn({ at: [396, -208] }),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActDigBox: uiActDigBox;
  }
}

/** A box of prizes, each of which can be won once. */
@activityWindow('hall_boxes://uiActDigBox', { title: '挖宝箱' }, page)
export class uiActDigBox extends miniGameFormOf(page) {
  /**
   * `declare` only narrows the type. It creates no field, so it can't overwrite a value that the
   * base class has set.
   */
  declare currDetailData: DigBoxData;
  /**
   * With empty lists, `draw` can loop over details that lack them.
   */
  protected override readonly defaultDetails: Partial<DigBoxData> = { prize: [], accumulated_rewards: [] };
  protected override readonly ruleForm = 'UiActRule_CJ';

  /**
   * Read anew on each use, because `drawPrizes` may change the cells. Hidden cells are included,
   * so that index 4 here is still prize 4.
   */
  private get lights(): Node[] {
    return this.box.children.map((node) => fieldsOf(node, prizeCell).select);
  }

  override init(node: Node): void {
    super.init(node);
    // The buttons share one handler: `dig` works out the payment from the details, not from the
    // button that was pressed.
    for (const button of [this.btn_free, this.btn_ad, this.btn_share, this.btn_diamond]) {
      UIEventListener.Get(button).Click(() => this.dig());
    }
  }

  /**
   * The prizes have to be drawn before the lights are turned off, because the lights are parts of
   * the prize cells.
   */
  protected override draw(data: DigBoxData): void {
    this.drawPrizes(data);
    turnOffLights(this.lights);
    this.drawStages(data);

    // One button for the way in which the next dig is paid for, or a note that says why there is none.
    const payType = nextPayType(data, canShare(SHARE));
    // There is one pay type at a time, so at most one button shows. Without a pay type all four
    // are hidden.
    this.btn_free.active = payType === GetType.FREE;
    this.btn_ad.active = payType === GetType.AD;
    this.btn_share.active = payType === GetType.SHARE;
    this.btn_diamond.active = payType === GetType.DIAMOND;
    // Shows the same `jewel_num` that `dig` charges: 20 gives "20钻石".
    setSubtitle(this.btn_diamond, `${data.jewel_num}钻石`);

    // This is also true for an empty list, as `every` finds nothing that contradicts it.
    const isEmpty = data.prize.every(({ is_receive }) => is_receive === PrizeState.WON);
    if (isEmpty) this.note.text = '宝箱已经挖空了';
    else this.note.text = payType ? '' : '次数不足，请明日再来';
  }

  protected override keepsRedDot(data: DigBoxData): boolean {
    return hasFreeReward(data);
  }

  private drawPrizes({ prize }: DigBoxData): void {
    const [cellWidth, cellHeight] = CELL_SIZE;
    repeat(this.box, prizeCell, prize.slice(0, COLUMNS * COLUMNS), (node, entry, index) => {
      // Index 5 is in column 2 and row 1, so it goes to x = 2 * 156 = 312 and y = -132. Rows grow
      // downwards, hence the minus sign.
      const column = index % COLUMNS;
      const row = Math.floor(index / COLUMNS);
      node.setPosition(column * (cellWidth + GAP), -row * (cellHeight + GAP));
      showPrize(node, entry);
    });
  }

  /**
   * The filling, the step marks and the reward rows all get their height from `barPosition`, so
   * the reward for a number of wins stands level with its mark.
   */
  private drawStages(data: DigBoxData): void {
    const won = wonCount(data);
    this.fill.progress = barPosition(won);
    repeat(this.steps, barStep, BAR_STEPS, (node, step) => {
      const hasReward = data.accumulated_rewards.some(({ num }) => num === step);
      node.y = BAR_LENGTH * barPosition(step);
      node.setScale(hasReward ? STAGE_SCALE : 1);
      fieldsOf(node, barStep).filling.active = step <= won;
    });

    repeat(this.stages, stageCell, data.accumulated_rewards, (node, stage) => {
      node.y = BAR_LENGTH * barPosition(stage.num);
      showStage(node, stage);
      // The handler holds the `stage` of this draw, so it is set again whenever new details are
      // drawn.
      UIEventListener.Get(node).Click(() => {
        // Rows take clicks in every state, so the state is checked here. `is_receive` has to go
        // through `reverseState` before it can be compared with `ClaimState`.
        if (reverseState(stage.is_receive) !== ClaimState.CLAIMABLE) return;
        void this.claim({ take_type: GetType.EXTRA, total_receive: stage.num, window_flag: 1 });
      });
    });
  }

  private dig(): void {
    const data = this.currDetailData;
    // Worked out again instead of being kept from `draw`, because whether sharing is possible may
    // have changed since then.
    const payType = nextPayType(data, canShare(SHARE));
    if (!payType) return;

    // A free dig has no entry here and gets the empty price `{}` below.
    const prices: Record<number, Price> = {
      [GetType.AD]: { advert: AdSceneType.ad_70 },
      [GetType.SHARE]: { share: SHARE },
      [GetType.DIAMOND]: { diamonds: data.jewel_num, purpose: '\n进行一次挖宝' },
    };

    // The request is sent from the callback only. It names the `payType` from before the payment,
    // so it matches what the player paid with even if the details change in the meantime.
    this.payThen(prices[payType] ?? {}, () => {
      void this.makeMove({
        send: () => this.requestPrize({ take_type: payType, total_receive: 0, window_flag: 2 }),
        showResult: (reply, isCurrent) => this.runLightTo(reply, isCurrent),
        showPrize: ({ reward: props = [] }) => hub.UiPropRewards.showProp({ props }),
      });
    });
  }

  /**
   * Shows which prize the player has won: a light moves over all prizes that were left before this dig, and stops at
   * the won one.
   */
  private async runLightTo({ act_data = '' }: ClaimReply, isCurrent: () => boolean): Promise<void> {
    // An index into `prize`, counted from 0. A reply without it stands for the first prize.
    const { reward_inx: wonPrize = 0 } = parseActivityData<DigBoxData>({ act_data });

    // `currDetailData` is still from before this dig. Prizes whose cell is hidden are left out.
    const { prize: prizes } = this.currDetailData;
    const isLeft = (index: number) => prizes[index]?.is_receive === PrizeState.LEFT;
    // Prizes beyond the ninth have no cell, which also counts as not shown.
    const isShown = (index: number) => !!this.box.children[index]?.active;
    const remainingPrizes = [...prizes.keys()].filter((index) => isLeft(index) && isShown(index));

    // The position among the remaining prizes, not in the box. If prizes 1 and 4 of six are gone,
    // `remainingPrizes` is [0, 2, 3, 5], and prize 3 is at position 2. A result of -1 means there
    // is no cell to stop at, so the animation is skipped.
    const wonPosition = remainingPrizes.indexOf(wonPrize);
    if (wonPosition < 0) return;

    const allLights = this.lights;
    const remainingLights = remainingPrizes.map((index) => allLights[index]!);
    await runPrizeLight(remainingLights, wonPosition, LIGHT_SLOWNESS, isCurrent);
  }
}

/** Shows a prize on its cell. Unknown items are hidden. */
function showPrize(node: Node, prize: DigBoxData['prize'][number]): void {
  const { icon, name, gotten } = fieldsOf(node, prizeCell);
  const item = D.itemList[prize.prop_id];
  // Hiding the cell leaves a gap in the grid, because positions follow the index in the list.
  node.active = !!item;
  void showItemIcon(icon, prize.prop_id);

  // A single item shows just its name. The amount is added from 2 upwards.
  const count = Number(prize.prop_num) > 1 ? `x${amountOf(prize)}` : '';
  name.text = (item?.itemName ?? '') + count;
  gotten.active = prize.is_receive === PrizeState.WON;
}

function showStage(node: Node, { num, reward_id, is_receive }: Stage): void {
  const parts = fieldsOf(node, stageCell);
  const reward = D.rewardConfig[reward_id];
  // `||` lets an empty `reward_icon` fall back as well, to the icon of the reward's first item.
  const iconUrl = reward?.reward_icon || iconOf(reward?.prop_ids[0] ?? 0);
  if (iconUrl) void hub.util_ui.setStatic(parts.icon, { url: iconUrl });
  parts.info.text = reward?.reward_info || reward?.reward_name || '';

  // The three states exclude each other, so each part below depends on one comparison.
  const state = reverseState(is_receive);
  const isClaimed = state === ClaimState.CLAIMED;
  const isClaimable = state === ClaimState.CLAIMABLE;
  parts.desc.text = `挖${num}次获得`;
  if (isClaimable) parts.desc.text = '可领取';
  if (isClaimed) parts.desc.text = '已领取';
  parts.closedBox.active = state === ClaimState.NOT_YET;
  parts.tick.active = isClaimed;
  parts.point.active = isClaimable;
  node.opacity = isClaimed ? 140 : 255;
}
