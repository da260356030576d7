import { hub } from '../../hub.ts';
import { floorOf } from './levels.ts';
import { type Condition, conditionsOf } from './rules/conditions.ts';

/** The goals of the current tower floor, and which of them have been reached. */
export const c10ttlConditionManager = {
  conditions: [] as Condition[],

  condition_init(floor: number): void {
    this.conditions = conditionsOf(floorOf(floor));
  },

  /**
   * Ticks off the goal of this type if `value` reaches it, or in any case with `force`. Returns whether the goal has
   * been reached.
   */
  condition_check(type: number, value: number, force = false): boolean {
    const condition = this.conditions.find((entry) => entry.type === type);
    if (!condition) return false;
    condition.isMet ||= force || value >= condition.rate;
    if (condition.isMet) hub.uiManager.get_loaded_ui('c10ttlCTowerCondition')?.check_accomplish(type);
    return condition.isMet;
  },

  condition_succeed(): boolean {
    return this.conditions.every(({ isMet }) => isMet);
  },
};
