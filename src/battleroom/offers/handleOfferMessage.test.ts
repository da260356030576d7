/*
 * Checks which window opens, or which other offer is requested, when the server answers a request
 * for an offer. Replies go straight into `handleOfferMessage` without a connection, and stubs on
 * `hub` record the windows asked for. `GameModel`, `D` and `hub` are shared, so values set by one
 * test stay in place for the next.
 */
import { expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { flushPromises } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { GameModel } from '../model/GameModel.ts';
import { handleOfferMessage } from './handleOfferMessage.ts';

/**
 * Each of these two records meets only the condition of its own kind of offer, so a check of the
 * wrong condition would fail the test.
 */
const AFTER_LOSS = { name: 'lose_back', isSettlementOpen: true, ruinEnds: 0, goods: 1 };
const WITHOUT_COINS = { name: 'comeout_back', isSettlementOpen: false, ruinEnds: 60, goods: 1 };

test.each([
  ['an offer made after a loss is shown while the settlement window is open', AFTER_LOSS, 1],
  ['an offer of goods that the shop doesn’t have isn’t shown', { ...AFTER_LOSS, goods: 2 }, 0],
  [
    'an offer made after a loss isn’t shown once the player has gone on to the next hand',
    { ...AFTER_LOSS, isSettlementOpen: false },
    0,
  ],
  ['an offer for a player without coins is shown during the hand', WITHOUT_COINS, 1],
  ['an offer for a player without coins isn’t shown once they have some again', { ...WITHOUT_COINS, ruinEnds: 0 }, 0],
])('%s', (_, { name, isSettlementOpen, ruinEnds, goods }, times) => {
  // The handler took its reference to `battleData` when it was imported, so the test changes a
  // property instead of replacing the object.
  GameModel.battleData.ruinEnds = ruinEnds;
  D.shopGoods = { 1: {} } as never;

  const uiManager = { getUIVisible: () => isSettlementOpen, getUiFrm: vi.fn() };
  Object.assign(hub, { uiManager });

  // `status` is JSON inside JSON, so it is stringified twice.
  const result = JSON.stringify({ name, status: JSON.stringify({ conf: { recharge: [goods] } }) });
  handleOfferMessage('C2s_Rsp_Event_condition', { result }, { room: 1, onReliefReceived: () => {} });
  expect(uiManager.getUiFrm).toHaveBeenCalledTimes(times);
});

// All three values yield an empty list of packs: `JSON.stringify` drops an undefined `status`, and
// '{}' has no `conf`.
test.each(['', '{}', undefined])('requests the usual offer if there is none for new players (status: %j)', (status) => {
  // With 0 here, `offerReturn` would stop before looking for another offer.
  GameModel.battleData.ruinEnds = 60;
  const requestOffer = vi.spyOn(GameModel.battleData, 'sendEventCondition').mockReturnValue();
  const result = JSON.stringify({ name: 'comeout_back_newplayer', status });
  handleOfferMessage('C2s_Rsp_Event_condition', { result }, { room: 1, onReliefReceived: () => {} });
  expect(requestOffer.mock.lastCall).toEqual(['comeout_back']);
});

test.each([
  ['a coin pack recommended by the server is offered', { mall_ids: [500301], content: [[{ num: 30_000 }]] }, 1],
  ['a recommended coin pack that the shop lacks isn’t offered', { mall_ids: [1], content: [[{ num: 30_000 }]] }, 0],
  ['no coins are offered if the server recommends none', '', 0],
])('%s', (_, status, times) => {
  const uiManager = { getUiFrm: vi.fn() };
  Object.assign(hub, { uiManager });
  D.shopGoods = { 500301: {} } as never;
  // An empty status has to stay empty: stringified, it would become two quotation marks, and the
  // handler would no longer replace it with '{}'.
  const result = JSON.stringify({ name: 'recommended_recharge', status: status && JSON.stringify(status) });
  handleOfferMessage('C2s_Rsp_Event_condition', { result }, { room: 1, onReliefReceived: () => {} });
  expect(uiManager.getUiFrm).toHaveBeenCalledTimes(times);
});

test('a player without coins gets free ones even if the server sells none', async () => {
  const getUiFrm = vi.fn();
  const getSubsidyBgbjgNum = async () => ({ ret: 1, take_subsidies_num: 0, total_subsidies_num: 2 });
  Object.assign(hub, { uiManager: { getUiFrm }, activityService: { getSubsidyBgbjgNum } });
  onOffManager.onoffConfig = [{ id: 1, key: 'hall_bgbpc', ids: 0 }];

  const result = JSON.stringify({ name: 'recommended_recharge', status: '' });
  handleOfferMessage('C2s_Rsp_Event_condition', { result }, { room: 1, onReliefReceived: () => {} });
  // The subsidy stub answers with a promise, so what depends on it runs only after
  // `handleOfferMessage` has returned.
  await flushPromises();
  expect(getUiFrm.mock.lastCall?.[0]).toBe('uiActSubsidy_bgbjg');
});
