import { afterAll, beforeAll, expect, test } from 'vitest';
import { deskOf } from '../../../localhall/Desk.ts';
import { decide } from '../../../localhall/mahjong/ComputerPlayer.ts';
import type { ZodiacHand } from '../../../localhall/zodiac/ZodiacHand.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { zodiacData } from './zodiacData.ts';

const client = new WholeClient();
const { time, hall, line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

test('in his first hand a player lays a flower and a treasure aside, and wins in anger, which a card multiplies', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1051);
  const table = () => globalData.gameClient as mjClientBase | undefined;
  const data = () => globalData.gameData as zodiacData;
  const hand = () => (deskOf(hall, hall.players.find(globalData.myUid)!) as any).game.hand as ZodiacHand;
  const own = () => data().board.seats[globalData.mySite]!;
  const panel = () => hub.uiManager.get_loaded_ui('UiGameOper');
  const press = (name: string) => UIEventListener.Get(panel()!.root.child(name)!).onClick!(null!);
  const offered = () => (table()?.offer?.isOpen ? (panel()?.root.children.map(({ name }) => name) ?? []) : []);

  // The treasure goes by itself, the flower at a touch on its button.
  await client.until('the flower', () => offered().includes('buhua'), 120);
  expect([own().rows.bao?.length, data().treasures[globalData.mySite]]).toEqual([1, 2]);
  press('buhua');
  await client.until('his turn', () => own().rows.flowers?.length === 1 && table()!.offer.isOpen);

  // He has paid often enough.
  hand().anger[globalData.mySite] = 50;
  const cards = () => hub.uiManager.get_loaded_ui('uigame12xzAngerSelect')!;
  const isAsked = () => hub.uiManager.getUIVisible('uigame12xzAngerSelect') && cards().cards.children.length === 3;
  await client.until(
    'the cards',
    () => {
      const { offer } = table()!;
      if (offer.isOpen && hand().open.has(globalData.mySite)) {
        const { code: operCode, tiles } = decide(hand(), globalData.mySite);
        const paiArr = tiles.map((paiVal) => ({ paiVal, paiflg: 0 }));
        offer.answer({ operCode, flgAuto: 0, paiNum: tiles.length, paiArr });
      }
      return isAsked();
    },
    900,
  );
  const { beishu } = data().worth!;
  UIEventListener.Get(cards().cards.children[1]!).onClick!(null!);
  await client.until('the payment', () => data().Score_details[globalData.mySite]?.some(({ tile }) => tile > 0), 60);
  const won = data().Score_details[globalData.mySite]!.find(({ tile }) => tile > 0)!;
  expect([2, 3, 5]).toContain(won.beishu / beishu);

  hub.uiManager.get_loaded_ui('UiGameMain')!.askForTrustee();
  // What was won outlives a line that is cut.
  line.cut();
  await client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 900);
  expect(data().currSuanfen302!.scoreArr[globalData.mySite]!.strContent).toContain('共胡');
  await time.pass(1000);
  expect(problems).toEqual([]);
});
