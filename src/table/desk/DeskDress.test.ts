/*
 * Checks which desk model a player's desk skin leads to, and that a skin without a matching model
 * ends at the plain desk.
 */
import { expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { DeskDress } from './DeskDress.ts';

test.each([
  ['desk_Node_sea', 'desk_Node_sea'],
  ['desk_Node_of_tomorrow', 'desk_Node_default'],
])('a player with the desk skin %s sees the desk model %s', (dressPrefab, expected) => {
  Object.assign(D, { itemDress: { 7: { dressPrefab } } });
  Object.assign(hub, { userManager: { getLocalUserData: () => ({ eff_paizhuo: 7 }) } });
  vi.spyOn(globalData, 'getMjconfig').mockReturnValue(undefined);
  const desk = new Node('desk');
  // No older model has to stay visible here, so the new one is added within this call.
  new DeskDress(desk).showDeskOf(1);
  expect(desk.children.map(({ name }) => name)).toEqual([expected]);
});
