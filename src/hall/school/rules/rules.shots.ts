/*
 * Three calls to `overHall` for the rule window, differing only in their arguments.
 */
import { overHall } from '../../../demo/enterHall.ts';

export const shots = {
  UiHallRule: overHall('UiHallRule', 4041),
  ruleText: overHall('UiHallRule', 4041, 0),
  noRules: overHall('UiHallRule', 1066),
};
