import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../testing/wholeClient.ts';
import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { hub } from '../hub.ts';
import { tileValues } from '../table/board/notation.ts';
import type { Option } from '../table/client/offer.ts';
import { Opt_Enum_MJ } from '../table/protocol/codes.ts';
import type { BattleClient } from './table/BattleClient.ts';

const { OPT_OPERLIST, OPT_CHU_PAI, OPT_HU, OPT_MGANG } = Opt_Enum_MJ;
const [EXCHANGE, GIVEN_UP, BACK, RUINED] = [303, 194, 195, 199];

const client = new WholeClient();

beforeAll(() => client.start());
afterAll(() => client.stop());

test('who plays his first hand as he is advised wins twice, and ruins somebody who comes back', async () => {
  hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[0]!);
  await client.seen('uiActHZStart');
  const table = globalData.gameClient as BattleClient;
  const balance = () => globalData.deskPlayers[globalData.mySite]!.score;
  const told: (string | number)[] = [];
  let options: readonly Option[] = [];
  eventMananger.AddListener(EventName.on_deal_gamemsg, (id, message) => {
    if (id === OPT_OPERLIST) options = message.optArr;
    if (id === OPT_HU) told.push(`${message.paiArr[0].paiVal} ${message.pSite === globalData.mySite}`);
    if ([GIVEN_UP, BACK, RUINED].includes(id)) told.push(id);
    if (id !== EXCHANGE) return;
    const [chuPai1, chuPai2, chuPai3] = message.paiArr.map(({ paiVal }: any) => paiVal);
    table.sendRequest(EXCHANGE, { chuPai1, chuPai2, chuPai3 });
  });
  table.between.start(false);

  const [spare, , dragon, shared] = tileValues('9条 5筒 中 8筒');
  const wanted = [
    ({ operCode }: Option) => operCode === OPT_HU || operCode === OPT_MGANG,
    ({ operCode, paiArr }: Option) => operCode === OPT_CHU_PAI && paiArr[0]!.paiVal === spare,
  ];
  const play = () => {
    const choice = wanted.map((fits) => options.find(fits)).find(Boolean);
    if (table.offer.isOpen && choice) table.offer.answer(choice);
    return told.includes(BACK);
  };
  await client.until('the return', play, 150);
  expect(told).toEqual([`${dragon} true`, `${shared} false`, `${shared} true`, RUINED, BACK]);
  expect(balance()).toBe(100_000 + 10 * (2 + 3 * 4 + 2));
  expect(client.problems).toEqual([]);
});
