import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { ask } from '../../net/ask.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen } from '../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../ui/kit/elements/buttons.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { make } from '../../ui/kit/layout.ts';
import type { Option } from '../client/offer.ts';
import { Opt_Enum_MJ as Code } from '../protocol/codes.ts';
import { showFlatTile } from '../screens/flatTiles.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameOper: OperPanel;
  }
}

/** A button of the panel: the operations that it stands for, and its picture. */
export interface OperButton {
  codes: readonly number[];
  art: string;
  size?: number;
}

export const PASS: OperButton = { codes: [Code.OPT_GUO], art: 'guo', size: 92 };
export const GANG: OperButton = {
  codes: [Code.OPT_MGANG, Code.OPT_AGANG, Code.OPT_BGANG, Code.YING_GANG, Code.JING_GANG],
  art: 'gang',
};
export const PENG: OperButton = { codes: [Code.OPT_PENG], art: 'peng' };
export const CHI: OperButton = { codes: [Code.OPT_CHI], art: 'chi' };
export const HU: OperButton = { codes: [Code.OPT_HU], art: 'hu', size: 114 };

export interface OperOptions {
  /** From the right edge on. */
  buttons: readonly OperButton[];
  /** Whoever passes on a win is asked once more. */
  asksBeforePassing?: boolean;
}

/** Three ways to do the same are the most that fit. */
const WAYS = 3;
const TILE = 46;

export const operLayout = screen({
  'root@': live({ at: [502, -134], anchor: [1, 0.5], layout: { spacingX: 10, align: 'middle' } }, {}),
  'select@': night(
    { at: [502, -134], size: [640, 104], anchor: [1, 0.5], hidden: true },
    {
      'bgselect@': live({ at: [-76, 0], anchor: [1, 0.5], layout: { spacingX: 22 } }, {}),
      'btnqx@': roundBtn('art://glyph-back', { at: [-40, 0], size: [56, 56] }),
    },
  ),
});

/** Offers the player what he may do beside discarding; how many ways there are to do it, he chooses next. */
export class OperPanel extends formOf(operLayout) {
  protected readonly options: OperOptions = { buttons: [PASS, HU, GANG, PENG, CHI], asksBeforePassing: true };
  private offered: Option[] = [];
  private answer: (option: Option) => void = () => {};

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnqx).Click(() => this.choose(null));
  }

  ask_oper_select(options: Option[], answer: (option: Option) => void): void {
    this.offered = options;
    this.answer = answer;
    const isWanted = this.options.buttons.some((button) => this.optionsOf(button).length);
    if (isWanted) (this as OperPanel).show();
    else this.hide();
  }

  override reload(): void {
    this.choose(null);
    this.root.removeChildren();
    for (const button of [...this.options.buttons].reverse()) {
      const options = this.optionsOf(button);
      if (!options.length) continue;
      const size = button.size ?? 102;
      const node = make(image(`art://tiles/op-${button.art}`, { size: [size, size] }), button.art, this.root);
      UIEventListener.Get(node).Click(() => this.press(options));
      stopTweens(node);
      node.setScale(0.5);
      tween(node).to(0.15, { scale: 1 }, { ease: 'backInOut' }).start();
    }
    hub.AudioHelper.Self?.playClip(AudioName.oper_show);
  }

  private optionsOf({ codes }: OperButton): Option[] {
    return this.offered.filter(({ operCode }) => codes.includes(operCode));
  }

  private press(options: Option[]): void {
    const [only] = options;
    const isPass = only!.operCode === Code.OPT_GUO;
    const couldWin = this.offered.some(({ operCode }) => operCode === Code.OPT_HU);
    if (options.length > 1) this.choose(options.slice(0, WAYS));
    else if (isPass && couldWin && this.options.asksBeforePassing) this.askToPass(only!);
    else this.take(only!);
  }

  private askToPass(option: Option): void {
    const { offered } = this;
    // Meanwhile somebody else may have answered.
    const pass = () => this.offered === offered && this.node.active && this.take(option);
    ask({ message: '是否放弃胡牌', ok: '确定', cancel: '取消' }, pass);
  }

  /** Shows the ways to do what was pressed; null goes back to the buttons. */
  private choose(options: Option[] | null): void {
    this.root.active = !options;
    this.select.active = !!options;
    this.bgselect.removeChildren();
    for (const [at, option] of (options ?? []).entries()) {
      const way = make(wayLayout(option), String(at), this.bgselect);
      option.paiArr.forEach(({ paiVal }, k) => {
        const isCovered = option.operCode === Code.OPT_AGANG && k < 3;
        showFlatTile(way.child(String(k))!, isCovered ? 0 : paiVal);
      });
      UIEventListener.Get(way).Click(() => this.take(option));
    }
    sizeOf(this.select).width = sizeOf(this.bgselect).width + 104;
  }

  private take(option: Option): void {
    this.hide();
    this.answer(option);
  }
}

const wayLayout = ({ paiArr }: Option) =>
  group(
    { size: [paiArr.length * TILE, 70] },
    Object.fromEntries(paiArr.map((_, at) => [at, flatTile(TILE, { at: [(at - (paiArr.length - 1) / 2) * TILE, 0] })])),
  );

/** The panel of a table whose operations differ. */
export function operPanel(options: OperOptions): typeof OperPanel {
  return class extends OperPanel {
    protected override readonly options = options;
  };
}
