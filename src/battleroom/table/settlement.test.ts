/*
 * Plays hands of the battle rooms in one whole client with a local hall, and checks how payments,
 * penalties and the settlement window turn out. Some tests let the hall play a hand, cut the
 * connection and compare the listed scores with the change in the player's balance. Others pass
 * server messages straight to the table or call a window directly. The tests share the client, so
 * they depend on their order: the first one enters the room and leaves the settlement window
 * loaded, which later ones fetch without a check. `time.pass` gives queued steps the time they
 * need before a result is read.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { linksOf } from '../../../localhall/battleroom/links.ts';
import { deskOf } from '../../../localhall/Desk.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { clipboard } from '../../engine/clipboard.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { contentOf } from '../net/schema.ts';
import { BattleClient } from './BattleClient.ts';
import type { battleData } from './battleData.ts';

const client = new WholeClient();
const { time, line, problems } = client;

beforeAll(() => client.start());
afterAll(() => client.stop());

test('the payments in the list add up to the result of the hand, even after a dropped connection', async () => {
  const balance = () => hub.userBagManager.getMySongJingCount();
  const before = balance();

  hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[0]!);
  await client.seen('uiActHZStart');

  const table = tableClient(BattleClient);
  table.battleFlow.start(false);

  const data = table.data as battleData;
  await client.until('some coins', () => data.Score_details.flat().length, 1500);
  table.cmd_506(1);
  // Cut only after coins have been paid, so payments that are already listed have to outlast the
  // reconnect.
  line.cut('/tt');
  await client.seen('uiGamebgbjgdiss', 1500);

  const own = data.Score_details[globalData.mySite] ?? [];
  // An empty list would add up to 0 and match an unchanged balance, so the sum below proves
  // something only with at least one payment.
  expect(own.length).toBeGreaterThan(0);
  expect(own.reduce((sum, { score }) => sum + score, 0)).toBe(balance() - before);
  await time.pass(5000);
  expect(problems).toEqual([]);
});

test("gold received after a hand isn't counted as coins of the battle rooms", async () => {
  const own = globalData.deskPlayers[globalData.mySite]!;
  // Copies the number before the gold changes. Reading it from `own` afterwards would compare the
  // score with itself.
  const { score } = own;
  me().gold_bean += 500;
  await time.pass(100);
  expect(own.score).toBe(score);
});

test.each(['while the player is disconnected', 'just before the connection drops'])(
  'a player sees the settlement of a hand that ends %s after the reconnect',
  async (when) => {
    const player = client.hall.players.find(globalData.myUid)!;
    const table = tableClient(BattleClient);
    const before = hub.userBagManager.getMySongJingCount();

    // The window is still open from an earlier hand. If it stayed open, waiting for it below could
    // succeed before the new settlement arrives.
    hub.uiManager.get_loaded_ui('uiGamebgbjgdiss')!.hide();
    table.battleFlow.start(false);

    const paymentCount = () => (table.data as battleData).Score_details.flat().length;
    // The payments of the previous hand stay listed until the next one begins. Without this wait,
    // the wait for coins would end at once on those old entries.
    await client.until('the next hand', () => deskOf(client.hall, player) && !paymentCount(), 60);
    await client.until('some coins', paymentCount, 1500);
    table.cmd_506(1);
    await time.pass(100);

    const { Socket } = line;
    // Ends each connection as soon as it is created, so attempts to reconnect fail for as long as
    // this class stands in for `WebSocket`.
    class Dead extends Socket {
      constructor(url: string) {
        super(url);
        this.end();
      }
    }

    const cutConnection = () => {
      // Replaced before the cut, because a reconnect that starts right after it would otherwise
      // get a working socket.
      vi.stubGlobal('WebSocket', Dead);
      line.cut('/tt');
    };

    const link = linksOf(client.hall).inside.get(globalData.myUid)!;
    // Bound before `link.send` is replaced: the wrapper needs the original method with its `this`,
    // and would call itself without end if it looked the method up later.
    const send = link.send.bind(link);

    link.send = (name, body) => {
      // Sends first and cuts afterwards, so the result is already on its way when the connection
      // drops.
      send(name, body);
      if (name === 'S2c_Litter_play_result') cutConnection();
    };

    if (when.startsWith('while')) cutConnection();
    await client.until('its end', () => !deskOf(client.hall, player), 1500);
    // The hand is over in the hall by now, so the client can learn of its result only through the
    // reconnect that this makes possible.
    vi.stubGlobal('WebSocket', Socket);
    await client.seen('uiGamebgbjgdiss', 60);

    const own = (table.data as battleData).Score_details[globalData.mySite] ?? [];
    expect(own.reduce((sum, { score }) => sum + score, 0)).toBe(hub.userBagManager.getMySongJingCount() - before);
    await time.pass(5000);
    expect([hub.uiManager.getUIVisible('uiGamebgbjgdiss'), problems]).toEqual([true, []]);
  },
);

test("a new payment doesn't scroll the list of payments back to the top while the player reads it", async () => {
  const table = tableClient(BattleClient);
  const { players, own } = table.model;
  const pay = () => {
    // With four players, a payment adds up to zero: 30 for the player and three times -10 for the
    // others.
    const currencys = players.map(({ id }, seat) => ({ p_id: id, gold_num: seat === own ? 30 : -10 }));
    table.onMessage('S2c_WlResult', contentOf('S2c_WlResult', { currencys }));
  };

  for (let count = 0; count < 20; count++) pay();
  // Leaves a little over a second for each of the 20 payments, which the table shows one after
  // another.
  await time.pass(21_000);

  const flow = (await hub.uiManager.getUiFrmPromise('uigamebgbjgLiuShui'))!;
  flow.show();
  await time.pass(1000);

  const { scrollView } = flow.content;
  scrollView!.scrollTo({ x: 0, y: 200 });
  pay();
  await time.pass(3000);
  expect(scrollView!.offset.y).toBe(200);
  flow.hide();
});

test('shows the reason for each penalty at the end before its coins', async () => {
  const table = tableClient(BattleClient);
  const [payer, other] = table.model.players.map(({ id }) => id) as [number, number];
  const currencys = [
    { p_id: payer, gold_num: -40 },
    { p_id: other, gold_num: 40 },
  ];

  // On a slow device, the second penalty arrives while the first one is still being shown.
  for (const eff_type of [1, 2]) {
    table.onMessage('S2c_Effect_appear', { pids: [payer], eff_type });
    const reason = { p_id: other, ioType: eff_type, multiple: 4, cTypes: [] };
    // Yields no step of its own. The model keeps the reason for the settlement that follows.
    table.onMessage('S2c_PIOShift', { IOChange: [reason] });
    table.onMessage('S2c_WlResult', contentOf('S2c_WlResult', { currencys }));
  }

  const visibleNames = () => {
    const { root } = hub.uiManager.get_loaded_ui('uigamebgbjggoldscore')!;
    return root.children.map(({ name }) => name);
  };

  // Each penalty takes two seconds, one for its name and one for its coins. The checks fall 100 ms
  // before each change: names at 900 and 2900, coins at 1900 and 3900.
  await time.pass(900);
  for (const _penalty of ['查花猪', '查大叫']) {
    expect(visibleNames()).toEqual(['name']);
    await time.pass(1000);
    expect(visibleNames()).toEqual(['score', 'score']);
    await time.pass(1000);
  }
});

test.each(['the connection drops', 'the server reports that the hand has ended'])(
  'a settlement that waits for earlier steps is still shown if %s in the meantime',
  async (event) => {
    const table = tableClient(BattleClient);
    const ids = table.model.players.map(({ id }) => id);

    hub.uiManager.get_loaded_ui('uiGamebgbjgdiss')!.hide();
    table.battleFlow.handleEvent('seated');
    // The announcement holds back the steps behind it for a second, so the settlement has to
    // queue.
    table.onMessage('S2c_Effect_appear', { pids: ids, eff_type: 2 });
    table.onMessage('S2c_Litter_play_result', { bills: ids.map((pid) => ({ pid, win_gold: 0 })) });
    // Proves that the settlement is still waiting. Otherwise the event below would come too late
    // to test anything.
    expect(hub.uiManager.getUIVisible('uiGamebgbjgdiss')).toBe(false);
    if (event.includes('drops')) line.cut('/tt');
    else table.onMessage('C2s_Rsp_Going_play_game', { result: false });
    await time.pass(5000);
    expect([hub.uiManager.getUIVisible('uiGamebgbjgdiss'), problems]).toEqual([true, []]);
  },
);

test('the settlement ignores players who aren’t at the table', async () => {
  const table = tableClient(BattleClient);
  const ids = table.model.players.map(({ id }) => id);
  // One more than the highest id, so it can't belong to anybody at the table.
  const unknownId = Math.max(...ids) + 1;

  hub.uiManager.get_loaded_ui('uiGamebgbjgdiss')!.hide();
  table.battleFlow.handleEvent('seated');
  table.onMessage('S2c_Litter_play_result', { bills: [unknownId, ...ids].map((pid) => ({ pid, win_gold: 0 })) });
  await time.pass(5000);
  expect([hub.uiManager.getUIVisible('uiGamebgbjgdiss'), problems]).toEqual([true, []]);
});

test("the settlement names the player's payment with the highest factor, its amount, and who has received it", async () => {
  const table = tableClient(BattleClient);
  const { own, players } = table.model;
  // The next seat, wrapping around at the end: with four players, seat 3 is followed by seat 0.
  const other = (own + 1) % players.length;
  const payment = { hu_type: 2, tile: 0, from: [other] };
  const payments = [
    { ...payment, detail: '退税', beishu: 1, score: 10 },
    { ...payment, detail: '被花猪', beishu: 32, score: -320 },
  ];

  const form = hub.uiManager.get_loaded_ui('uiGamebgbjgdiss')!;
  form.hide();
  Object.assign(table.data, { Score_details: players.map((_, seat) => (seat === own ? payments : [])) });
  // The total matches the two payments: 10 - 320 = -310.
  form.show([{ site: own, score: -310, gold: 1000 }]);
  await time.pass(1000);

  // Each badge is a node with its text as the name.
  const nodeNames: string[] = [];
  form.rows.walk(({ name }) => nodeNames.push(name));
  expect(nodeNames).toEqual(expect.arrayContaining(['最高番', '被花猪', '32番', '-320', '下家']));
});

test('a player in a browser can share the result of a hand as a copied link', async () => {
  const copied: string[] = [];
  vi.spyOn(clipboard, 'write').mockImplementation(async (text) => void copied.push(await text));

  UIEventListener.Get(hub.uiManager.get_loaded_ui('uiGamebgbjgdiss')!.btn_share).onClick!(null!);
  await client.until('the copied link', () => copied.length, 10);
  expect(copied).toEqual([expect.stringContaining(`userId=${globalData.myUid}`)]);
});

test.each([
  ['opens if the server has sent everything about the packs', {}, true],
  ['closes if the contents of the packs are missing', { award: null }, false],
  ['closes if the factors of the packs are missing', { rate: undefined }, false],
])('the offer of coin packs %s', async (_, changes, isOpen) => {
  // `JSON.stringify` drops a key that is `undefined` but keeps `null`, so the cases cover both a
  // missing field and an empty one.
  const conf = { award: [[{ num: 12_000 }]], rate: [2], recharge: [500321], ...changes };
  const offer = (await hub.uiManager.getUiFrmPromise('uiGamebgbjgpochangift'))!;
  offer.show({ name: 'lose_back', status: JSON.stringify({ conf }) });
  expect(offer.node.active).toBe(isOpen);
  offer.hide();
});
