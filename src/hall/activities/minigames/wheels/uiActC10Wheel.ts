import { c10WheelShowType } from '../../../../core/constants/miniGames.ts';
import { canShare } from '../../../../core/tools/shareFor.ts';
import { inOneLine } from '../../../../core/tools/texts.ts';
import type { Node } from '../../../../engine/Node.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { share_type } from '../../../../net/share/SharePointType.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, heading, image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../../../../ui/kit/elements/buttons.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { card, tray } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { activityWindow, ruleBtn } from '../../base/activityWindow.ts';
import { cardGlow } from '../frame/lit.ts';
import { miniGameFormOf, type Price } from '../frame/MiniGame.ts';
import { runLight } from '../frame/motions.ts';
import { prizeCell, wheelPrizes } from './prizes.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActC10Wheel: uiActC10Wheel;
  }
}

const { FREE, AD, SHARE, DIAMOND } = c10WheelShowType;

const CELL_SIZE = [202, 156] as const;
const CELL_STEP = [214, 168] as const;
/** The positions of the cells, clockwise from the upper left: columns and rows, counted from the middle. */
const CELL_POSITIONS = [
  { column: -1.5, row: 1 },
  { column: -0.5, row: 1 },
  { column: 0.5, row: 1 },
  { column: 1.5, row: 1 },
  { column: 1.5, row: 0 },
  { column: 1.5, row: -1 },
  { column: 0.5, row: -1 },
  { column: -0.5, row: -1 },
  { column: -1.5, row: -1 },
  { column: -1.5, row: 0 },
];

const cell = card(
  { size: CELL_SIZE },
  {
    'light@': image(cardGlow(...CELL_SIZE), { size: CELL_SIZE, opacity: 0 }),
    'icon@Sprite': image(null, { at: [0, 18], size: [84, 84] }),
    'name@Label': text('', {
      at: [0, -50],
      size: [180, 34],
      fit: 'shrink',
      fontSize: 24,
      weight: 900,
      color: '#7C0F18',
    }),
  },
);

/** About how many times the light runs around the ring before it stops at the prize. */
const FULL_TURNS = 3;

const button = { at: [0, 4], size: [300, 92] } as const;

const page = group(
  { size: PAGE_SIZE },
  {
    'cells@': group({}, {}),
    middle: tray(
      { size: [2 * CELL_STEP[0] - 12, CELL_SIZE[1]] },
      {
        'btn_free@': btn('免费抽奖', button),
        'btn_ad@': btn('看广告抽奖', { ...button, color: 'jade', icon: 'art://glyph-play' }),
        'btn_share@': btn('分享抽奖', { ...button, color: 'jade', icon: 'art://glyph-share' }),
        'btn_diamond@': btn(
          '',
          { ...button, color: 'blue' },
          {
            words: text('抽一次', { ...plateTextStyle('blue', 38), at: [-58, 5] }),
            icon: image('art://item-diamond', { at: [40, 5], size: [44, 44] }),
            'price@Label': text('', { ...plateTextStyle('blue', 34), font: 'text', weight: 900, at: [92, 5] }),
          },
        ),
        'btn_rule@': ruleBtn({ at: [180, 48], size: [40, 40] }),
        'count@Label': text('', { at: [0, -61], fontSize: 20, color: INK.second }),
        'none@Label': heading('次数不足，请明日再来', { at: [0, 14], align: 'center', hidden: true }),
      },
    ),
  },
);

/** One way to pay for draws, and how many draws it allows today. */
interface DrawOption {
  /** How these draws are paid for, a value of `c10WheelShowType`. */
  type: number;
  remain_num: number;
  /** Negative if the number of draws is unlimited. */
  total_num: number;
}

export interface WheelData {
  /** The row of `rewardConfig` that lists the prizes on the wheel. */
  reward: number;
  /** The price of a draw, in diamonds. */
  jewel_num: number;
  /** Fields that are 0 may be missing. */
  raffle_num?: Partial<DrawOption>[];
}

/** Ten prizes in a ring. A light moves around it and stops at one of them. */
@activityWindow('hall_wheels://uiActC10Wheel', { title: '幸运转盘' }, page)
export class uiActC10Wheel extends miniGameFormOf(page) {
  declare currDetailData: WheelData;
  /** The cell of the prize wheel on which the light last stopped. */
  private litCell = 0;

  override init(node: Node): void {
    super.init(node);
    for (const button of this.drawButtons) UIEventListener.Get(button).Click(() => this.startDraw());
  }

  override onPlayHideEnd(): void {
    this.litCell = 0;
    super.onPlayHideEnd();
  }

  protected override draw({ reward, jewel_num }: WheelData): void {
    const prizes = wheelPrizes(reward);
    if (!prizes.length) {
      this.leave();
      return;
    }

    this.showPrizes(prizes);
    this.showButtons(jewel_num);
    this.showDrawCount();
  }

  private showPrizes(prizes: ReturnType<typeof wheelPrizes>): void {
    repeat(this.cells, cell, CELL_POSITIONS, (node, { column, row }, cellIndex) => {
      const { icon, name, light } = fieldsOf(node, cell);
      node.setPosition(column * CELL_STEP[0], row * CELL_STEP[1]);
      stopTweens(light);
      light.opacity = 0;

      const prize = prizes[cellIndex];
      node.active = !!prize;
      if (!prize) return;

      name.text = inOneLine(prize.reward_name ?? '');
      void hub.util_ui.setStatic(icon, { url: prize.reward_icon });
    });
  }

  /** Shows the button for the next draw, or that no draws are left. */
  private showButtons(priceInDiamonds: number): void {
    const payType = this.nextDraw?.type;
    this.btn_free.active = payType === FREE;
    this.btn_ad.active = payType === AD;
    this.btn_share.active = payType === SHARE;
    this.btn_diamond.active = payType === DIAMOND;
    this.none.node.active = payType === undefined;
    this.price.text = `${priceInDiamonds}`;
  }

  private showDrawCount(): void {
    const { draws } = this;
    const isUnlimited = draws.some(({ total_num }) => total_num < 0);
    const drawsLeft = draws.reduce((sum, { remain_num }) => sum + Math.max(0, remain_num), 0);
    this.count.text = isUnlimited ? '' : `剩余抽奖次数：${drawsLeft}次`;
  }

  /** The red dot is only shown for free draws. */
  protected override keepsRedDot(): boolean {
    return this.nextDraw?.type === FREE;
  }

  private get drawButtons(): Node[] {
    return [this.btn_free, this.btn_ad, this.btn_share, this.btn_diamond];
  }

  private get draws(): DrawOption[] {
    const { raffle_num = [] } = this.currDetailData;
    return raffle_num.map((draws) => ({ type: FREE, remain_num: 0, total_num: 0, ...draws }));
  }

  /** The next draw and how it is paid for. Sharing is skipped where it isn't possible. */
  private get nextDraw(): DrawOption | undefined {
    const isAvailable = ({ type, remain_num, total_num }: DrawOption) => {
      const hasDrawsLeft = remain_num > 0 || total_num < 0;
      const isPossible = type !== SHARE || canShare({ type: share_type.type_22 });
      return hasDrawsLeft && isPossible;
    };
    return this.draws.find(isAvailable);
  }

  private startDraw(): void {
    const { nextDraw } = this;
    if (!nextDraw) return;

    const { type } = nextDraw;
    const prices: Record<number, Price> = {
      [AD]: { advert: AdSceneType.ad_39 },
      [SHARE]: { share: { type: share_type.type_22 } },
      [DIAMOND]: { diamonds: this.currDetailData.jewel_num, purpose: '\n进行一次抽奖' },
    };
    this.payThen(prices[type] ?? {}, () => void this.spin(type));
  }

  private spin(take_type: number): Promise<void> {
    return this.makeMove({
      send: () => this.requestPrize({ take_type }),
      showResult: ({ reward_new = [] }, isCurrent) => {
        const wonCell = prizeCell(wheelPrizes(this.currDetailData.reward), reward_new[0]);
        this.dimButtons(true);
        return this.runToPrize(wonCell, isCurrent);
      },
      showPrize: ({ reward_new = [] }) => {
        this.dimButtons(false);
        hub.UiPropRewards.showProp({ props: reward_new });
      },
    });
  }

  /** Dims the buttons while the light moves, because taps on them are ignored then. */
  private dimButtons(isDimmed: boolean): void {
    for (const button of [this.btn_close!, ...this.drawButtons]) button.opacity = isDimmed ? 140 : 255;
  }

  /** Moves the light to the prize. If no cell shows the prize (`wonCell` is -1), it is given without this animation. */
  private async runToPrize(wonCell: number, isCurrent: () => boolean): Promise<void> {
    if (wonCell < 0) return;

    const { litCell: from } = this;
    const cells = CELL_POSITIONS.length;
    // Some full turns, and then on to the prize.
    const steps = FULL_TURNS * cells + wonCell - from;
    const lightUp = (cellIndex: number) => {
      this.flash(cellIndex, 1);
      hub.AudioHelper.Self?.playClip('ui_act://static/rouletteroll');
    };
    await runLight({ cells, from, steps, seconds: 3, lightUp, isVisible: isCurrent });
    if (!isCurrent()) return;

    this.litCell = wonCell;
    this.flash(wonCell, 3);
    await this.wait(1);
  }

  private flash(cellIndex: number, times: number): void {
    const { light } = fieldsOf(this.cells.children[cellIndex]!, cell);
    stopTweens(light);
    light.opacity = 0;
    tween(light).to(0.05, { opacity: 255 }).delay(0.1).to(0.05, { opacity: 0 }).delay(0.1).repeat(times).start();
  }
}
