import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { c10ttlConditionManager } from '../c10ttlConditionManager.ts';
import { type Condition, conditionText, shownConditions } from '../rules/conditions.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlCTowerCondition: c10ttlCTowerCondition;
  }
}

/** Distance between the centers of two goals. */
const GOAL_DISTANCE = 188;
const goalLayout = group(
  { size: [180, 28] },
  {
    'words@Label': text('', { at: [8, 0], size: [150, 28], fit: 'shrink', fontSize: 20, weight: 700 }),
    'tick@': image('art://glyph-check', { at: [-80, 0], size: [24, 24], color: '#68EE97', hidden: true }),
  },
);

const layout = screen({
  'panel@': darkPanel(
    { size: [400, 74], radius: 18, edge: { top: 8 } },
    {
      'title@Label': text('', { at: [0, 18], fontSize: 20, weight: 700, color: INK.cream }),
      'goals@': group({ at: [0, -14] }, {}),
    },
  ),
});

/** The goals of a tower floor, ticked off as the player reaches them. */
@window('ui_c10ttl://c10ttlCTowerCondition', layout)
export class c10ttlCTowerCondition extends formOf(layout) {
  private shown: Condition[] = [];

  override reload(): void {
    this.shown = shownConditions(c10ttlConditionManager.conditions);

    const floor = globalData.c10_GameDesk.game_Data.real_ClimbingTower_level;
    this.title.text = `第${floor}关通关条件`;

    // The goals are next to each other, and the middle of the panel is at 0.
    const middleIndex = (this.shown.length - 1) / 2;
    repeat(this.goals, goalLayout, this.shown, (node, condition, index) => {
      node.x = (index - middleIndex) * GOAL_DISTANCE;
      this.showCondition(node, condition);
    });
    if (!this.shown.length) this.hide();
  }

  check_accomplish(type: number): void {
    const index = this.shown.findIndex((entry) => entry.type === type);
    if (index >= 0) this.showCondition(this.goals.children[index]!, this.shown[index]!);
  }

  private showCondition(node: Node, condition: Condition): void {
    const { words, tick } = fieldsOf(node, goalLayout);
    words.assign({ text: conditionText(condition), color: condition.isMet ? '#68EE97' : INK.sum });
    tick.active = condition.isMet;
  }
}
