/*
 * Plays this game with the whole client against a simulated hall, and checks what the player sees,
 * pays and sends back. All tests share one client, so each enters a room itself, and the cleanup
 * after it leaves the room again. Most steps press real buttons or wait for windows while the
 * client's time passes. Where the exact order of messages matters, a test hands them to the table
 * itself.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { ElementDesk } from '../../../localhall/flhs/ElementDesk.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { markPopupShown } from '../../core/records/popupsShown.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../core/state/openTable.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { formatAmount } from '../../table/coins/amounts.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { DRAWN, FOREST, SUMMONED } from './cards.ts';
import { flhsData } from './flhsData.ts';
import { messages } from './messages.ts';

const client = new WholeClient();
const { hall, problems } = client;
beforeAll(() => client.start());
afterEach(async () => {
  // Leaves the room first and lets the remaining timers run out. The problems are cleared last, so
  // that those caused by leaving don't count against the next test.
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await client.time.pass(20_000);
  hall.setPlace(globalData.myUid, {});
  // Empties the list in place, because the client holds the same array. A new array would no
  // longer receive its problems.
  problems.length = 0;
});
afterAll(() => client.stop());

const data = () => tableData(flhsData);

test('a player can summon three element cards per hand, the first of them for free, and used cards are removed', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(2311);
  await client.seen('uigamepopui');
  hub.uiManager.HideFrm('uigamepopui');

  const bar = () => hub.uiManager.get_loaded_ui('uigameflhsSkill');
  await client.until('the choice of tiles', () => hub.uiManager.getUIVisible('UiGamexuezhuansz'), 90);
  // In their first hand, the player always gets a forest card and a fire card, whatever their seat.
  expect(data().cardCountsOf(globalData.mySite)).toEqual([0, 1, 1, 0]);

  const { user } = hall.players.find(globalData.myUid)!;
  const [price, before] = [1000, user.gold_bean];
  const spent: number[] = [];
  // The fourth call goes beyond the limit of three cards and must neither cost anything nor
  // succeed.
  for (let call = 0; call < 4; call++) {
    expect(data().free).toBe(call ? 0 : 1);
    UIEventListener.Get(bar()!.btn_get).onClick!(null!);
    await client.time.pass(3000);
    spent.push(before - user.gold_bean);
  }

  // These are running totals, not single prices: the first card is free, the next two cost 1000
  // each, and the refused call leaves the total at 2000.
  expect(spent).toEqual([0, price, 2 * price, 2 * price]);
  const shownBalance = hub.uiManager.get_loaded_ui('UiGameUser')!.node.find('seat0/purse@/lb_coins@Label')!;
  expect(shownBalance.component(Label)!.text).toBe(formatAmount(user.gold_bean));
  const summons = client.read.filter((words) => words.includes('召换'));
  expect(summons).toEqual([...Array(3).fill('召换元素卡成功！'), '本局召换元素卡次数已达上限！']);

  // From here on, only this test sends messages on behalf of the server.
  client.desk!.stop();

  // The message after a payment already leaves out the card that the payment has used up, so that card must not be
  // subtracted again when the coins are shown.
  const table = tableClient(mjClientBase);
  const countsBySeat = (counts: number[], others: number[]) =>
    globalData.deskPlayers.map(({ site }) => (site === globalData.mySite ? counts : others));
  // The other players keep one mountain card throughout, which is the badge '3 1' expected further
  // down.
  const sendCards = (finalTimes: number[]) =>
    table.receiveMessage(messages.CARDS_RECEIVED, {
      elementCardType: 3,
      elementCardPai: 0,
      playerArr: countsBySeat(finalTimes, [0, 0, 0, 1]).map((counts) => ({
        finalTimes: counts,
        changeTimes: [0, 0, 0, 0],
      })),
      free_getSkillCount: 0,
    });

  sendCards([0, 0, 2, 0]);
  table.receiveMessage(messages.CARDS_USED, {
    site: globalData.mySite,
    playerArr: [0, 0, 2, 0].map((finalTimes) => ({ changeTimes: 0, finalTimes })),
  });

  // 102 stands for a fire card, so this payment lowers the player's two fire cards to one. The
  // next message already says one, plus a new wind card. Subtracting again would leave [1, 0, 0,
  // 0].
  const players = [{ user_id: globalData.myUid, real_score: 5, is_pofeng: 102 }];
  table.receiveMessage(Hall.coinsPaid.id, { players, extradata: '', is_over: 0 });
  sendCards([1, 0, 1, 0]);
  // A payment changed by a card holds up the next message for 4 seconds, so after 8 seconds its
  // effects are over.
  await client.time.pass(8000);
  expect(data().cardCountsOf(globalData.mySite)).toEqual([1, 0, 1, 0]);

  // Another player's new card only appears at their portrait after it has flown there.
  const other = (globalData.mySite + 1) % 4;
  // The words of a badge are the kind and the count, so '1 1' is one forest card.
  const shownCards = () =>
    data()
      .seatMarks(other)
      .badges!.map(({ words }) => words);
  const sendOthersCard = (elementCardType: number, finalTimes: number[], changeTimes: number[]) =>
    table.receiveMessage(messages.CARDS_RECEIVED, {
      elementCardType,
      elementCardPai: 0,
      playerArr: globalData.deskPlayers.map(({ site }) => {
        if (site === other) return { finalTimes, changeTimes };
        // A message replaces the counts of all seats, so the seats that gain nothing must repeat
        // what they have.
        return { finalTimes: data().cardCountsOf(site), changeTimes: [0, 0, 0, 0] };
      }),
      free_getSkillCount: 0,
    });
  sendOthersCard(DRAWN, [0, 1, 0, 1], [0, 1, 0, 0]);
  await client.time.pass(500);
  // The new forest card is already in `cards`, but `shownCards` only follows after the animation.
  expect(shownCards()).toEqual(['3 1']);
  await client.time.pass(3000);
  expect(shownCards()).toEqual(['1 1', '3 1']);

  // A summoned card is shown at once, even before an earlier message that has to wait for a payment.
  table.receiveMessage(Hall.coinsPaid.id, { players, extradata: '', is_over: 0 });
  // This message leaves [0, 0, 0, 1] and waits behind the payment. The wind card summoned next
  // arrives in the meantime. When the waiting message is shown at last, it must use the current
  // counts, as its own would remove the wind card again.
  table.receiveMessage(messages.CARDS_USED, {
    site: other,
    playerArr: [0, 0, 0, 1].map((finalTimes, kind) => ({ changeTimes: Number(kind === FOREST), finalTimes })),
  });
  sendOthersCard(SUMMONED, [1, 0, 0, 1], [1, 0, 0, 0]);
  await client.time.pass(10_000);
  expect(shownCards()).toEqual(['0 1', '3 1']);

  // The next hand may have other players, so all cards are cleared.
  const badges = () => [0, 1, 2, 3].flatMap((site) => data().seatMarks(site).badges);
  expect([bar()!.bar.active, badges().length > 0]).toEqual([true, true]);
  table.receiveMessage(messages.OPT_DAOPAI, { players: [] });
  // No time passes before this check, so the cards must disappear as soon as the message arrives.
  expect([bar()!.bar.active, badges()]).toEqual([false, []]);
  expect(problems).toEqual([]);
});

test('a player who refuses to exchange tiles keeps their hand', async () => {
  // Marks the popup as already shown, so that it doesn't have to be closed as in the first test.
  markPopupShown('gamePopUi', 4113);
  void hub.deskManager.checkAndEnterGameByRoomId(2312);
  // The player can double hands in this room, so none begins by itself.
  await client.seen('uigameDoubleStart');
  UIEventListener.Get(hub.uiManager.get_loaded_ui('uigameDoubleStart')!.btn_start).onClick!(null!);

  const form = () => hub.uiManager.get_loaded_ui('UiGamexuezhuansz');
  await client.until('the choice of tiles', () => form()?.root.active, 90);

  // The drawn tile is included and the values are sorted, so only the tiles themselves count, not
  // their places. Without the comparing function, `sort` would order numbers as text, with 10
  // before 9.
  const handValues = () => {
    const { hand, drawn } = data().board.seats[globalData.mySite]!;
    return [...hand, ...drawn].map(({ value }) => value).sort((a, b) => a - b);
  };
  const before = handValues();

  UIEventListener.Get(form()!.btnbuhuan).onClick!(null!);
  await client.time.pass(500);
  expect(data().seatMarks(globalData.mySite).badges).toMatchObject([{ words: '不换' }]);
  // The hand is only compared once the next window is open, because the exchange is over by then.
  await client.seen('UiGamexuezdingq', 60);
  expect(handValues()).toEqual(before);
  expect(problems).toEqual([]);
});

test('the settlement opens the list of payments, because a player’s result is the sum of many wins', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(2311);
  await client.until('the choice of tiles', () => hub.uiManager.getUIVisible('UiGamexuezhuansz'), 90);
  hub.uiManager.get_loaded_ui('UiGameMain')!.requestAutoPlay();

  // The element cards disappear when the hands are laid open. They also stay hidden if the player reloads the page then.
  await client.until('the end of the hand', () => data().areHandsOpen, 900);
  // Gives everyone a card of each kind on the server's side. Otherwise, the check could pass just
  // because nobody had any cards left.
  for (const cards of (client.desk!.game as ElementDesk).hand.cards) cards.fill(1);
  let wasCardShown = false;
  // Looks every 100 ms during the reload, because the cards might only flash up briefly. Once a
  // count has been seen, `||=` keeps the result true.
  const stopWatching = client.time.every(100, () => {
    const labels = hub.uiManager.get_loaded_ui('UiGameUser')?.node.componentsBelow(Label) ?? [];
    for (const { node } of labels) wasCardShown ||= node.name === 'count' && node.activeInTree;
  });
  await client.reload();
  stopWatching();
  expect(wasCardShown).toBe(false);

  await client.seen('uiGamediss');
  const { btndetail } = hub.uiManager.get_loaded_ui('uiGamediss')!;
  expect(btndetail.active).toBe(true);
  UIEventListener.Get(btndetail).onClick!(null!);
  await client.seen('uigamehzxlLiuShui');
  expect(problems).toEqual([]);
});

// With a delay of 0, the page is hidden before the payment arrives, so no fireball is created.
// With 300 ms, the three fireballs, one per payer, are already flying.
test.each([
  ['just before', 0, 0],
  ['while', 300, 3],
])(
  'the others don’t wait for a player who looks at another app %s element cards change a payment',
  async (_, delay, fireballs) => {
    markPopupShown('gamePopUi', 4113);
    void hub.deskManager.checkAndEnterGameByRoomId(2311);
    await client.until('the choice of tiles', () => hub.uiManager.getUIVisible('UiGamexuezhuansz'), 90);

    const table = tableClient(mjClientBase);
    const acknowledge = vi.spyOn(table, 'acknowledge');
    const [thrower, ...payers] = globalData.deskPlayers.map(({ uid }) => uid);
    const players = [
      { user_id: thrower, real_score: 15, is_pofeng: 102 },
      ...payers.map((user_id) => ({ user_id, real_score: -5 })),
    ];

    client.time.after(delay, () => client.hidePage(5000));
    // Lets a timer with no delay run, so that in the first case the page is hidden before the
    // message arrives.
    await client.time.pass(0);
    table.receiveMessage(Hall.coinsPaid.id, { players, extradata: '', is_over: 0 });
    await client.time.pass(1000);
    // The confirmation must be sent once within a second, although such a payment normally holds
    // for 4 seconds.
    expect(acknowledge.mock.calls).toEqual([[messages.SHOWN_REQUEST]]);
    // Otherwise, the coins would only be shown when the player returns.
    expect(hub.uiManager.getUIVisible('uigameflhsHuType')).toBe(false);
    expect(hub.uiManager.get_loaded_ui('uigameflhsSkill_use')?.infoRoot.children ?? []).toHaveLength(fireballs);
  },
);
