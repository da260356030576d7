import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

test('the last tiles are seen, and go again, also where another has chosen at once', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1051);
  await client.until('the deal', () => hub.uiManager.get_loaded_ui('UiGameOper')?.node.active, 120);
  const isSeen = () => hub.uiManager.getUIVisible('uigamedbxlTMSelect');
  const hear = (id: number, message: object) => eventMananger.sendEvent(EventName.on_deal_gamemsg, id, message);
  hear(320, { pSite: (globalData.mySite + 1) % 4, num: 3, PaiVal: [10, 11, 12] });
  hear(321, { PaiVal: 11 });
  await client.until('the tiles', isSeen, 10);
  await client.until('the table', () => !isSeen(), 10);
  expect(client.problems).toEqual([]);
});
