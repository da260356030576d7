import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { tileValues } from '../../table/board/notation.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { TimedChoice } from '../../table/families/timedChoice.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

const client = new WholeClient();
const { time, line, hall, problems } = client;
beforeAll(() => client.start());
afterEach(async () => {
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await time.pass(20_000);
  hall.setPlace(globalData.myUid, {});
  problems.length = 0;
});
afterAll(() => client.stop());

const table = () => globalData.gameClient as mjClientBase;
const data = () => globalData.gameData as mjDataBase;
const own = () => data().board.seats[globalData.mySite]!;
const badges = () =>
  data()
    .seatMarks(globalData.mySite)
    .badges?.map(({ words }) => words);
const panel = () => hub.uiManager.get_loaded_ui('UiGameOper')!;
const buttons = () => panel().root.children.map(({ name }) => name);
const settlement = () => hub.uiManager.getUIVisible('uiGamediss');

const press = (name: string) => UIEventListener.Get(panel().root.child(name)!).onClick!(null!);
const turn = () => client.until('his turn', () => table()?.offer?.isOpen, 120);
async function discard(name: string): Promise<void> {
  const [value] = tileValues(name);
  const tile = [...own().hand, ...own().drawn].find((one) => one.value === value)!;
  await (table().gameDesk as any).input.play(tile);
}
/** He stays as the banker, and sits before his first hand at the game. */
async function begin(room: number): Promise<void> {
  void hub.deskManager.checkAndEnterGameByRoomId(room);
  await client.seen('uigamezhuangselect', 120);
  const { btns } = hub.uiManager.get_loaded_ui('uigamezhuangselect') as unknown as TimedChoice;
  UIEventListener.Get(btns.child('1')!).onClick!(null!);
  await turn();
}

test('he lays dragons down, declares his level, sees what he draws go, and wins', async () => {
  await begin(2131);
  expect(badges()).toEqual(['坐庄']);
  press('gang');
  await client.until('the dragons on the table', () => own().melds.length && table().offer.isOpen);
  expect(buttons()).toEqual(expect.arrayContaining(['shangtai-1', 'dubao-alone']));
  press('shangtai-1');
  expect(badges()).toEqual(['坐庄', '上大台']);
  await time.pass(1000);
  // The whole table brings it back.
  line.cut();
  await client.until('the settlement', settlement, 600);
  expect(data().currSuanfen302!.scoreArr[globalData.mySite]!.strContent).toBe('龙 ');
  expect(badges()).toEqual(['坐庄', '上大台']);
  expect(problems).toEqual([]);
});

test('he lets a win go, and the next one counts twice', async () => {
  await begin(2141);
  await discard('东');
  await turn();
  press('gang');
  await client.until('a win', () => table().offer.isOpen && buttons().includes('guohu'));
  const worth = () => data().noteOf({ operCode: 206 } as any);
  const before = worth();
  press('guohu');
  await client.until('the mark', () => badges()?.includes('×2倍'));
  await turn();
  await discard('9万');
  await client.until('the next win', () => table().offer.isOpen && buttons().includes('hu'), 120);
  // The first one came after a kong, which counts as much.
  expect([before, worth()]).toEqual([expect.stringMatching(/^\+\d/), before]);
  press('hu');
  await client.until('the settlement', settlement, 60);
  expect(problems).toEqual([]);
});

test.each([
  [4010, 2, 0],
  [4023, 3, 4],
  [4024, 4, 3],
  [4035, 3, 0],
  [4035, 4, 2],
])('friends play game %i, %i of them, with cuts: %i', async (game, players, cuts) => {
  const answer = async <T>(asked: Promise<T>): Promise<T> => {
    let isThere = false;
    void asked.finally(() => {
      isThere = true;
    });
    await client.until('an answer', () => isThere);
    return asked;
  };
  hub.uiManager.getUiFrm('UiBfCreate', (form) => form.show());
  await client.seen('UiBfCreate');
  const form = hub.uiManager.get_loaded_ui('UiBfCreate') as any;
  form.showGameContent(game);
  form.lastRuleChosee.createData.user_num = players;
  form.lastRuleChosee.initDefultShow();
  await answer(form.onBtnCreateRoom());
  await client.until('a seat', () => hub.uiManager.getUIVisible('uiGameIndesk') && globalData.mySite >= 0);
  const room = { bf_id: globalData.bfID };
  for (let others = players - 1; others > 0; others--) await answer(request(116071, room));
  await answer(hub.stateRoomService.operateReadyState({ ...room, opt: 1 }));
  for (const hand of [1, 2]) {
    for (let step = 1; !(data()?.currJu === hand && globalData.deskStateType === 2); step++) {
      if (step > 400) throw new Error('the hand has no end');
      // Later the next hand waits for him, and for some time without a cut.
      if (cuts && step % cuts === 0 && step < 20) line.cut();
      await time.pass(2000);
      if (data()?.currJu === hand && !data().trusteeshipState) table().cmd_506(1);
    }
    expect(data().board.seats.length).toBe(players);
  }
  // The others agree.
  await answer(hub.stateRoomService.dismissStateRoom({ ...room, opt: 0 }));
  await client.until('the friends hall', () => hub.scenceManager.isInHall() && hub.uiManager.getUIVisible('UiBfMain'));
  expect(problems).toEqual([]);
});
