import { expect, test } from 'vitest';
import { ActBtnEntrance } from '../../src/core/constants/ActBtnEntrance.ts';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { activities } from './activities.ts';

test("every activity in the hall's left column has a button", () => {
  const listed = activities.filter(({ scenes }) => scenes.includes(SCENE_TYPE.HALL));
  expect(listed.filter(({ act_type }) => !ActBtnEntrance[act_type]).map(({ act_name }) => act_name)).toEqual([]);
  expect(listed.length).toBeGreaterThan(10);
});
