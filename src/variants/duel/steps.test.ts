import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { OpenOffer } from '../../table/client/offer.ts';
import { duelData } from './duelData.ts';
import { duelSteps } from './steps.ts';

test('flowers of the deal are laid aside before the other player can close the question', () => {
  Object.assign(globalData, { mySite: 0, bfID: 1 });
  hub.uiManager = { HideFrm: () => {}, getUiFrm: () => {} } as never;
  const sent: unknown[] = [];
  const client = {
    data: new duelData(),
    gameDesk: { endChoice: () => {}, deskLeftNum: { stopTimer: () => {} } },
    sendAnswer: (code: number, { paiArr }: { paiArr: number[] }) => void sent.push([code, paiArr]),
    steps: {},
    align: () => {},
  } as unknown as mjClientBase;
  Object.assign(client, { offer: new OpenOffer(client) });
  const paiArr = [46, 49].map((paiVal) => ({ paiVal, paiflg: 0 }));
  const message = { pSite: 0, operIndex: 1, optArr: [{ operCode: 272, flgAuto: 1, paiArr }] };
  duelSteps[500]!.play!(client, message);
  client.offer.close();
  expect(sent).toEqual([[272, [46, 49]]]);
});
