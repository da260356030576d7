/*
 * Plays through prize draws, token purchases and exchanges by tapping the real windows of a client
 * that is connected to a hall, then compares the hall's records with what the windows show. All
 * tests share one client and one player, so pulls, skins and the used free draw carry over from
 * test to test. Before each test the windows are hidden and the tokens set to 20, and a test that
 * needs any other state prepares it itself. Most draws end in `closePrizePopups`, which empties
 * the queue of prizes.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { addItems, countOf } from '../../../../localhall/handlers/bagItems.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { ShowArgs, WindowName } from '../../../ui/forms/Forms.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { awardsOf } from '../exchange/awards.ts';
import { pricedCell } from './prizeBrowser.ts';
import { prizeTile, pullButton } from './summonParts.ts';
import type { uidresssummon } from './uidresssummon.ts';
import type { uipanicsummon } from './uipanicsummon.ts';

const [TOKENS, FRAGMENTS, DIAMONDS] = [10041, 10042, 1];
const client = new WholeClient();
const { time, hall, line } = client;

const player = () => hall.players.find(globalData.myUid)!;
/**
 * The hall's own record for summon 1, the one that `D.DressCall[1]` configures. It is not a copy,
 * so tests can change it in place.
 */
const summons = () => (player().more.summons as Record<number, { pulls: number; free: number; hasBest: boolean }>)[1]!;
const ownSkins = () => (player().more.belongings as { dresses: Record<number, number> }).dresses;
const itemCount = (item: number) => countOf(player(), item);
const isOpen = (name: WindowName) => hub.uiManager.getUIVisible(name);
const tap = (node: Node) => node.component(UIEventListener)!.click();
/**
 * Returns the form as `any`, so callers that want checked fields annotate the variable. The second
 * that passes after `show` gives the window time to open and load.
 */
const openForm = async <Name extends WindowName>(name: Name, ...args: ShowArgs<Name>) => {
  const form = (await hub.uiManager.getUiFrmPromise(name)) as any;
  form.show(...args);
  await time.pass(1000);
  return form;
};
/** Closes all prize popups one after another and returns their names. */
async function closePrizePopups(): Promise<string[]> {
  const closed: string[] = [];
  // Without this wait the loop below would find the queue still empty and return no names at all.
  await client.until('a prize', () => hub.userManager.funcList.length);

  // A round in which no known popup is open yet just waits for the next one. Rounds 0 to 49 pass
  // the check, so after 50 × 1500 ms = 75 seconds the test fails instead of running forever.
  for (let attempts = 0; hub.userManager.funcList.length; attempts++) {
    expect(attempts, 'popups without end').toBeLessThan(50);
    await time.pass(1500);
    const name = (['UiPropRewards', 'uiPanicReward', 'uiPanicBigReward', 'uisummonbigreward'] as const).find(isOpen);
    if (!name) continue;
    closed.push(name);
    hub.uiManager.HideFrm(name);
  }

  return closed;
}

beforeAll(() => client.start());
beforeEach(async () => {
  hub.uiManager.hideAllUiFrm();
  // The amount is a difference: 13 tokens left over from the last test get 7 more, and 23 get -3.
  addItems(hall, player(), [{ prop_id: TOKENS, prop_num: 20 - itemCount(TOKENS) }]);
  await time.pass(500);
});
afterAll(() => client.stop());

test('a double tap draws prizes only once, and closing the window during the chest animation cancels the draw', async () => {
  const form: uipanicsummon = await openForm('uipanicsummon');
  const one = fieldsOf(form.one, pullButton).button;

  tap(one);
  await time.pass(600);
  tap(one);
  await closePrizePopups();
  // The single draw was the free one, so all 20 tokens are left. The absolute counts hold because
  // this is the first test on a new client.
  expect([summons().pulls, summons().free, itemCount(TOKENS)]).toEqual([1, 1, 20]);
  tap(fieldsOf(form.ten, pullButton).button);
  await time.pass(600);
  form.hide();
  await time.pass(5000);
  expect([summons().pulls, itemCount(TOKENS), globalData.isSummonOpened]).toEqual([1, 20, false]);
});

/** Makes sure that the next draw wins the best skin, even if an earlier test has won it. */
function prepareBestPrize(): void {
  // With 49 pulls made, the next one is number 50. The skin is removed as well, because a player
  // who owns it gets no popup for it, as a later test shows.
  Object.assign(summons(), { pulls: 49, hasBest: false });
  delete ownSkins()[D.DressCall[1]!.preview_reward[0]!];
}

test('the best prize gets a popup of its own, opened by the window in which it was drawn', async () => {
  prepareBestPrize();
  // This window stays open below the next one and has a popup of its own for the best prize,
  // `uisummonbigreward`. The names expected below thus prove that the right window reacted.
  await openForm('uidresssummon');
  const form: uipanicsummon = await openForm('uipanicsummon');
  tap(fieldsOf(form.one, pullButton).button);
  expect(await closePrizePopups()).toEqual(['uiPanicReward', 'uiPanicBigReward']);
  // The draw costs one token, 20 - 1 = 19, because the first test has already used up the free
  // draw.
  expect([itemCount(TOKENS), form.specialOwned.active]).toEqual([19, true]);
});

test('a player who has exchanged fragments for the best prize doesn’t draw it again', async () => {
  // Has to run before the loop, since it deletes the first skin, which the loop then adds again.
  prepareBestPrize();
  // The second skin in the list has such a popup, too.
  for (const skin of D.DressCall[1]!.preview_reward.slice(0, 2)) ownSkins()[skin] = 1;
  const form: uipanicsummon = await openForm('uipanicsummon');
  tap(fieldsOf(form.one, pullButton).button);
  expect(await closePrizePopups()).toEqual(['uiPanicReward']);
});

test('a gift bought from the window for prize draws still counts as bought when the gifts are opened again', async () => {
  const form: uidresssummon = await openForm('uidresssummon');
  const [act_id, goods] = [1904, 104001];
  // Opens and hides the gift window on each call, so that the count comes from a new opening and
  // not from a window that stayed open during the purchase.
  const fetchRemaining = async () => {
    tap(form.btn_super_gift);
    await time.pass(1000);
    const gifts = (await hub.uiManager.getUiFrmPromise('uiActSuperGift')) as any;
    const { remain_buy_count: remaining = 0 } = gifts.currDetailData.goods_list[0];
    gifts.hide();
    return remaining;
  };
  const before = await fetchRemaining();

  // The promise isn't awaited, as the next line waits for the prize and closes its popups.
  void hub.shopManager.buy(goods, { activity: { act_id }, isAgreed: true });
  await closePrizePopups();
  expect(await fetchRemaining()).toBe(before - 1);
});

test('the button for drawing prizes still works after the connection was lost during a draw', async () => {
  const form: uidresssummon = await openForm('uidresssummon');
  tap(fieldsOf(form.one, pullButton).button);
  line.cut();
  await client.until('the line', () => globalData.loginState, 60);
  await time.pass(10_000);

  // Read only after the reconnection, because the interrupted draw may have counted or not. The
  // difference below then covers the second draw alone.
  const before = summons().pulls;
  hub.uiManager.hideAllUiFrm();
  await openForm('uidresssummon');
  tap(fieldsOf(form.one, pullButton).button);
  await closePrizePopups();
  expect(summons().pulls).toBe(before + 1);
});

test('the best prize gets its popup even if the connection was lost during the draw', async () => {
  prepareBestPrize();
  const form: uidresssummon = await openForm('uidresssummon');
  tap(fieldsOf(form.one, pullButton).button);
  // By now the hall server has received the request.
  await time.pass(20);
  line.cut();
  // Checks for this one popup only, so the test doesn't depend on which others open around it.
  expect(await closePrizePopups()).toContain('uisummonbigreward');
});

test('tokens missing for ten prize draws are bought for diamonds after a single confirmation', async () => {
  // Leaves 4 tokens, 6 fewer than ten draws need.
  addItems(hall, player(), [{ prop_id: TOKENS, prop_num: 4 - itemCount(TOKENS) }]);

  const diamonds = itemCount(DIAMONDS);
  const form: uipanicsummon = await openForm('uipanicsummon');

  tap(fieldsOf(form.ten, pullButton).button);
  await time.pass(1000);
  tap(hub.uiManager.get_loaded_ui('uipanicbuy')!.btnSure);
  await closePrizePopups();
  // The balance goes from 4 to 10, so 6 tokens were bought for 120 diamonds, 20 for each.
  expect([itemCount(TOKENS), diamonds - itemCount(DIAMONDS), isOpen('uipanicbuy')]).toEqual([10, 120, false]);
});

test('the window that sells missing tokens closes even if the response to the purchase was lost', async () => {
  addItems(hall, player(), [{ prop_id: TOKENS, prop_num: -itemCount(TOKENS) }]);

  const form: uipanicsummon = await openForm('uipanicsummon');
  tap(fieldsOf(form.ten, pullButton).button);
  await time.pass(1000);
  tap(hub.uiManager.get_loaded_ui('uipanicbuy')!.btnSure);
  // By now the hall server has received the request.
  await time.pass(20);
  // The purchase is already made in the hall at this point, and only its response gets lost. The
  // tokens must therefore arrive and the window must close without it.
  line.cut();
  await closePrizePopups();
  expect([itemCount(TOKENS), isOpen('uipanicbuy')]).toEqual([10, false]);
});

test('fragments can be exchanged for several copies of a prize at once', async () => {
  addItems(hall, player(), [{ prop_id: FRAGMENTS, prop_num: 35 - itemCount(FRAGMENTS) }]);
  await time.pass(500);

  const awards = awardsOf(101);
  const { prizes } = await openForm('uipanicexchange', awards);
  const { count } = fieldsOf(prizes.scrollView.content.children[4], pricedCell);
  expect(count.text).toBe('20/20');

  const confirm = await openForm('uiPanicExchangeConfirm', D.awardList[10106]!);
  // Each copy costs 10 fragments, so 35 fragments are enough for 3 copies, with 5 left over.
  expect(confirm.control.most).toBe(3);
  confirm.control.value = 3;
  tap(confirm.btnSure);
  await closePrizePopups();
  // Three copies take 30 of the 35 fragments and raise the tokens from 20 to 23. `count` was
  // looked up before the exchange, so this also checks that the cell in the open window is
  // updated.
  expect([itemCount(FRAGMENTS), itemCount(TOKENS), count.text]).toEqual([5, 23, '17/20']);
});

test('a skin exchanged for fragments is marked as owned among the prizes', async () => {
  addItems(hall, player(), [{ prop_id: FRAGMENTS, prop_num: 240 - itemCount(FRAGMENTS) }]);
  // An earlier test may have drawn this skin by chance.
  delete ownSkins()[D.DressCall[1]!.preview_reward[1]!];

  const form: uipanicsummon = await openForm('uipanicsummon');
  // The first tile shows the second skin of the preview list, the one deleted above.
  const { owned } = fieldsOf(form.prizes.scrollView!.content!.children[0]!, prizeTile);
  const before = owned.active;
  const confirm = await openForm('uiPanicExchangeConfirm', D.awardList[10102]!);

  tap(confirm.btnSure);
  await closePrizePopups();
  // The skin costs exactly the 240 fragments that the player was given, which leaves 0.
  expect([before, itemCount(FRAGMENTS), owned.active]).toEqual([false, 0, true]);
});

test('when the exchange opens for the first time, it selects a prize that the player can still get', async () => {
  addItems(hall, player(), [{ prop_id: D.awardList[10101]!.item_id, prop_num: 1 }]);
  // Earlier tests may have used the exchange, and emptying this map makes the next opening count
  // as the first.
  hub.duihuanManager.duihuanMap.clear();

  const exchange = await openForm('uisummonexchange', awardsOf(101), D.DressCall[1]!);
  expect(exchange.btn_buy.active).toBe(true);
});

test('the hall’s button for prize draws has a red dot until the free draw of the day is used', async () => {
  const { dresscall_redPoint: redDot } = hub.uiManager.get_loaded_ui('UiHallMain')!;
  // Earlier tests have used the free draw, so the hall's count is reset before the new day is
  // announced.
  summons().free = 0;
  hall.emitPlayerEvent('newDay', player());
  await time.pass(500);
  // Kept in a variable, because the same node changes its flag after the draw.
  const hadDot = redDot.active;

  const form: uipanicsummon = await openForm('uipanicsummon');
  tap(fieldsOf(form.one, pullButton).button);
  await closePrizePopups();
  expect([hadDot, redDot.active]).toEqual([true, false]);
});
