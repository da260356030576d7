import { expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { hub } from '../../hub.ts';
import { GameModel } from '../model/GameModel.ts';
import { handleOfferMessage } from './handleOfferMessage.ts';

test.each([
  ['lose_back', true, 0, 1, 1],
  // The shop doesn't have these goods.
  ['lose_back', true, 0, 2, 0],
  ['lose_back', false, 0, 1, 0],
  ['comeout_back', false, 60, 1, 1],
  // The player has received coins since requesting the offer.
  ['comeout_back', false, 0, 1, 0],
])(
  'shows the offer %s only while it still applies (settlement open: %s, player can come back until %i)',
  (name, isSettled, ruinEnds, goods, times) => {
    GameModel.battleData.ruinEnds = ruinEnds;
    D.shopGoods = { 1: {} } as never;
    const uiManager = { getUIVisible: () => isSettled, getUiFrm: vi.fn() };
    Object.assign(hub, { uiManager });
    const result = JSON.stringify({ name, status: JSON.stringify({ conf: { recharge: [goods] } }) });
    handleOfferMessage('C2s_Rsp_Event_condition', { result }, { room: 1, onReliefReceived: () => {} });
    expect(uiManager.getUiFrm).toHaveBeenCalledTimes(times);
  },
);

test.each(['', '{}', undefined])('requests the usual offer if there is none for new players (status: %j)', (status) => {
  GameModel.battleData.ruinEnds = 60;
  const requestOffer = vi.spyOn(GameModel.battleData, 'sendEventCondition').mockReturnValue();
  const result = JSON.stringify({ name: 'comeout_back_newplayer', status });
  handleOfferMessage('C2s_Rsp_Event_condition', { result }, { room: 1, onReliefReceived: () => {} });
  expect(requestOffer.mock.lastCall).toEqual(['comeout_back']);
});

test.each([
  ['goods in the shop', { mall_ids: [500301], content: [[{ num: 30_000 }]] }, 1],
  ['goods missing from the shop', { mall_ids: [1], content: [[{ num: 30_000 }]] }, 0],
  ['nothing', '', 0],
])('offers coins only if the shop has the goods (the server names %s)', (_, status, times) => {
  const uiManager = { getUiFrm: vi.fn() };
  Object.assign(hub, { uiManager });
  D.shopGoods = { 500301: {} } as never;
  const result = JSON.stringify({ name: 'recommended_recharge', status: status && JSON.stringify(status) });
  handleOfferMessage('C2s_Rsp_Event_condition', { result }, { room: 1, onReliefReceived: () => {} });
  expect(uiManager.getUiFrm).toHaveBeenCalledTimes(times);
});
