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

/** Horizontal distance between the centers of two goals. */
const GOAL_DISTANCE = 188;
/** Number of goals that fit next to each other. */
const GOALS_PER_ROW = 2;
/** Vertical positions of the two rows. The title is in the upper one, the goals are in the lower one. */
const [UPPER_ROW, LOWER_ROW] = [18, -14];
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
      'title@Label': text('', { at: [0, UPPER_ROW], fontSize: 20, weight: 700, color: INK.cream }),
      'goals@': group({}, {}),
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

    repeat(this.goals, goalLayout, this.shown, (node, condition) => this.showCondition(node, condition));
    this.placeGoals();
    if (!this.shown.length) this.hide();
  }

  /** Places the goals below the title. The tiles leave no room for a third row, so a third goal is next to the title. */
  private placeGoals(): void {
    const goals = this.goals.children.slice(0, this.shown.length);
    const lowerGoals = goals.slice(-GOALS_PER_ROW);
    const upperGoals = goals.slice(0, -GOALS_PER_ROW);

    const middleIndex = (lowerGoals.length - 1) / 2;
    for (const [index, node] of lowerGoals.entries())
      node.setPosition((index - middleIndex) * GOAL_DISTANCE, LOWER_ROW);

    for (const node of upperGoals) node.setPosition(GOAL_DISTANCE / 2, UPPER_ROW);
    this.title.node.x = upperGoals.length ? -GOAL_DISTANCE / 2 : 0;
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
