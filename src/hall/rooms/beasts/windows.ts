import { hallTipLayout as question, UiHallTip } from '../../../ui/common/UiHallTip.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { layout as rule, UiActRule } from '../../../ui/rules/UiActRule.ts';
import './uigameslreasure.ts';
import './uiShenshouRecord.ts';
import './uiShenshouRoom.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiShenshouRule: UiActRule;
    uiShenShouTip: UiHallTip;
  }
}

// Applies the decorator as a plain function to a class without a name.
window('ui_shenshou://uiShenshouRule', rule)(class extends UiActRule {});
window(
  'ui_shenshou://uiShenShouTip',
  question,
)(
  class extends UiHallTip {
    protected override readonly messageColor = '#7d3b24';
  },
);
