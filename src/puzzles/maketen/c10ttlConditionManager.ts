import { hub } from '../../hub.ts';
import { floorOf } from './levels.ts';
import { type Condition, conditionsOf } from './rules/conditions.ts';

/** What the floor that is played asks for, and what of it is done. */
export const c10ttlConditionManager = {
  conditions: [] as Condition[],

  condition_init(floor: number): void {
    this.conditions = conditionsOf(floorOf(floor));
  },

  /** Notes what was reached, and shows it. */
  condition_check(type: number, value: number, force = false): boolean {
    const condition = this.conditions.find((one) => one.type === type);
    if (!condition) return false;
    condition.isMet ||= force || value >= condition.rate;
    if (condition.isMet) hub.uiManager.get_loaded_ui('c10ttlCTowerCondition')?.check_accomplish(type);
    return condition.isMet;
  },

  condition_succeed(): boolean {
    return this.conditions.every(({ isMet }) => isMet);
  },
};
