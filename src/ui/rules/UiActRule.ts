/*
 * Provides the rule window in two looks, a plain dialog and a panel with a cat, and leaves loading
 * and showing the text to a `RuleColumn`. Both layouts get their title, scroll view and close
 * button from `ruleWindow`, so one class can drive either. `init` has to run before the other
 * methods, because it creates the column that they use.
 */
import type { Node } from '../../engine/Node.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { dim, image, screen } from '../kit/elements/basic.ts';
import { closeBtn } from '../kit/elements/buttons.ts';
import { closeOnTapOutside } from '../kit/elements/closeOnTap.ts';
import { changingTitle, dialog } from '../kit/elements/dialog.ts';
import { panel } from '../kit/elements/surfaces.ts';
import { type Rule, RuleColumn, ruleScroll } from './RuleColumn.ts';

/**
 * For 960 by 620, the title is 780 wide and the scroll view measures 872 by 486.
 */
const ruleWindow = (width: number, height: number) => ({
  'lb_title@Label': changingTitle(height, { size: [width - 180, 56], fit: 'shrink' }),
  'scrollview@ScrollView': ruleScroll({ at: [0, -31], size: [width - 88, height - 74 - 60] }),
  'btnClose@': closeBtn(),
});

export const layout = dialog({ size: [960, 620], title: '' }, ruleWindow(960, 620));

/** Rule window with a cat that looks over its upper edge. */
const layoutCJ = screen({
  background: closeOnTapOutside(dim()),
  root: panel({ at: [0, -30], size: [760, 540], title: '' }, ruleWindow(760, 540)),
  cat: image('art://cat-peek', { at: [-230, 280], size: [150, 99] }),
});

declare module '../forms/Forms.ts' {
  interface Forms {
    UiActRule: UiActRule;
    UiActRule_CJ: UiActRule;
  }
}

/** A title and a text in paragraphs, for rules and explanations. */
@window('ui_rules://UiActRule', layout)
export class UiActRule extends formOf(layout) {
  private column!: RuleColumn;

  override init(node: Node): void {
    super.init(node);
    this.column = new RuleColumn(this, this.scrollview);
  }

  override reload(rule: Rule = {}): void {
    // An empty title also falls back to the default one, because `||` is used instead of `??`.
    this.lb_title.text = rule.title || '规则说明';
    void this.setUi(rule);
  }

  override onPlayHideEnd(): void {
    this.column.hide();
  }

  setUi(rule: Rule): Promise<void> {
    return this.column.show(rule);
  }

  setContent(text: string): void {
    this.column.setContent(text);
  }
}

/**
 * Inherits all behavior. This works as long as `layoutCJ` has the same named parts as `layout`.
 */
@window('ui_rules://UiActRule_CJ', layoutCJ)
export class UiActRule_CJ extends UiActRule {}
