/*
 * Checks when an offer reply opens its window: 'lose_back' needs a visible settlement and is
 * otherwise dropped, while 'comeout_back' opens without one, with a stubbed UI manager counting
 * the requests for a form.
 */
import { expect, test, vi } from 'vitest';
import { hub } from '../../hub.ts';
import { hearOffers } from './hearOffers.ts';

test.each([
  ['lose_back', true, 1],
  ['lose_back', false, 0],
  ['comeout_back', false, 1],
])('%s, the settlement stands: %s', (name, isSettled, times) => {
  const uiManager = { getUIVisible: () => isSettled, getUiFrm: vi.fn() };
  Object.assign(hub, { uiManager });
  const result = JSON.stringify({ name, status: JSON.stringify({ conf: { recharge: [1] } }) });
  hearOffers('C2s_Rsp_Event_condition', { result }, { room: 1, goOn: () => {} });
  expect(uiManager.getUiFrm).toHaveBeenCalledTimes(times);
});
