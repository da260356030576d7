/*
 * Plays card games through the whole client against a local hall in the same process, so that a
 * test can compare what the client shows with what the server's desk holds. The tests share one
 * `world`, whose clock they move forward themselves and whose line they can cut. A typical test
 * sits down in a room, lets the hand run to its end or to the settlement, and then checks windows,
 * coins or records. `world.problems` collects errors along the way, and closing the room after
 * each test lets the next one start from the hall.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { CardDesk } from '../../localhall/cards/CardDesk.ts';
import { DouDiZhuDesk } from '../../localhall/cards/DouDiZhuDesk.ts';
import { presetDeck } from '../../localhall/cards/presetDeck.ts';
import { deskOf, games } from '../../localhall/Desk.ts';
import { addItems, countOf } from '../../localhall/handlers/bagItems.ts';
import { COINS } from '../../localhall/items.ts';
import { tournaments } from '../../localhall/tables/tournaments.ts';
import { down, up } from '../../testing/fakeFinger.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient } from '../core/state/openTable.ts';
import { Hall } from '../core/wire/hallMessages.ts';
import { app } from '../engine/app.ts';
import { waitForUrgentFiles } from '../engine/assets/importDownloaded.ts';
import { preloadRequested } from '../engine/assets/preloading.ts';
import type { Node } from '../engine/Node.ts';
import { Label } from '../engine/widgets/Label.ts';
import { hub } from '../hub.ts';
import { roomRow } from '../services/rooms/roomRows.ts';
import { coverUntilDrawn } from '../table/client/cover.ts';
import { loadPlayerRecord, rulesOfGame } from '../table/players/playerRecord.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import { openForm } from '../ui/forms/showForm.ts';
import { CardClient } from './client/CardClient.ts';
import { doudizhu, type Ranks } from './rules/CardGame.ts';
import { cardValue } from './rules/cardIds.ts';
import { CardTableView } from './view/CardTableView.ts';
import type { HandFan } from './view/HandFan.ts';

const world = new WholeClient();

beforeAll(() => world.start());
// The problems are cleared last, so that whatever is reported while the room closes isn't counted
// against the next test.
afterEach(async () => {
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await world.time.pass(30_000);
  world.problems.length = 0;
});
afterAll(() => world.stop());

/**
 * These are functions because tables and desks come and go during a test: each call looks up the
 * current one. `referee` gives undefined while the player has no desk, which some tests wait for.
 */
const client = () => tableClient(CardClient);
const player = () => world.hall.players.find(globalData.myUid)!;
const referee = () =>
  (deskOf(world.hall, player()) as any)?.game as (CardDesk & { hands: number[][]; ranks: Ranks }) | undefined;
const settlement = () => hub.uiManager.getUIVisible('UiPokerDiss');

/**
 * The client's errors and warnings, except those for messages that were being sent just when the connection dropped.
 */
const realProblems = () => world.problems.filter((words) => !JSON.stringify(words).includes('ws已被关闭'));

/** The part of the table that the player can see, as the client has it. `serverView` returns the server's version. */
function clientView() {
  // Both views use the same fallbacks, such as -1 for no turn, and list their keys in the same
  // order, because they are compared as JSON text. The hands are sorted, so the order in which
  // each side keeps its cards doesn't matter.
  const { board } = client();
  return {
    hand: (board.seats[board.own]?.cards ?? []).map(cardValue).sort(),
    counts: board.seats.map(({ count }) => count),
    last: board.last,
    turn: board.turn?.seat ?? -1,
    wild: board.wild,
  };
}
/**
 * Needs a desk, so callers must check `referee()` first.
 */
function serverView() {
  const { hands, tricks, ranks } = referee()!;
  return {
    hand: (hands[globalData.mySite] ?? []).map(cardValue).sort(),
    counts: hands.map(({ length }) => length),
    last: tricks?.last ?? null,
    turn: tricks?.turn ?? -1,
    wild: ranks.wild,
  };
}

/** Presses the start button if the hand waits for it, as it does where the stake can be doubled. */
function startHand(): void {
  const start = hub.uiManager.get_loaded_ui('uigameDoubleStart');
  if (start?.node.active) start.onClickStart();
}

/**
 * Joins a room and waits for the first turn. With `cuts` the connection is dropped every `cuts` tenths of a second,
 * even during the deal.
 */
async function sitDown(room: number, cuts = 0): Promise<void> {
  void hub.deskManager.checkAndEnterGameByRoomId(room);

  // Counts checks of the condition below, and only those made once the desk exists. With `cuts` at
  // 45, the line is cut at checks 45, 90 and so on until the first turn.
  let steps = 0;
  const isPlayed = () => {
    // The start button may appear at any moment while waiting, so each check tries to press it.
    startHand();
    if (cuts && referee()) {
      steps++;
      if (steps % cuts === 0) world.line.cut();
    }
    // Both sides must have reached the first turn: the server has begun the tricks, and the client
    // knows whose turn it is.
    return referee()?.tricks && client().board.turn;
  };
  await world.until('the first turn', isPlayed, 180);
}

test('a player whose table can’t be created returns to the hall', async () => {
  // Only the first call throws. Later tables, including those of other tests, load as usual.
  vi.spyOn(CardClient.prototype, 'load_game').mockImplementationOnce(() => {
    throw new Error('the table is broken');
  });
  void hub.deskManager.checkAndEnterGameByRoomId(1301);
  await world.until('the error', () => world.problems.length > 0);
  await world.seen('UiHallMain');
});

test('the loading screen covers a table until its pictures have loaded, and music waits for them', async () => {
  // Keeps the promise's resolver outside, so that the test decides when the pictures have loaded.
  let finishLoading = () => {};
  const pictures = new Promise<void>((done) => {
    finishLoading = done;
  });
  // Adds the unfinished pictures to whatever is preloaded from now on. `stop` removes this
  // listener again, as otherwise later tables would wait for them too.
  const stop = preloadRequested.on((_, loads) => void loads.push(pictures));

  void hub.deskManager.checkAndEnterGameByRoomId(1301);
  await world.until('the table', () => hub.scenceManager.isInGamesceen(), 30);
  const loadMusic = vi.fn();
  void waitForUrgentFiles().then(loadMusic);
  // A second is allowed to pass first, to show that the cover doesn't lift and the music doesn't
  // start merely because the table is there.
  await world.time.pass(1000);
  const isCovered = () => hub.uiManager.getUIVisible('UiHallLoading');
  expect(isCovered()).toBe(true);
  expect(loadMusic).not.toHaveBeenCalled();

  finishLoading();
  await world.time.pass(500);
  expect(isCovered()).toBe(false);
  expect(loadMusic).toHaveBeenCalled();
  stop();
});

// Follows two hands in a row and tracks two items. Of the five items 104, one is used in each
// hand, which leaves 4 and then 3. Of the two items 103, one is used in the second hand, which
// leaves 1.
test('auto-play starts after two missed turns, and the next hand starts without it', async () => {
  addItems(world.hall, player(), [
    { prop_id: 103, prop_num: 2 },
    { prop_id: 104, prop_num: 5 },
  ]);

  // This hand is too low to win soon, but high enough to leave the player a choice.
  const hands = ['3 3 4 4 5 5 6 6 7 7 9 9 11 11 13 13 14', '', '', '8 10 12'];
  // Deals the 17 cards above to the player, so that the course of the hand doesn't depend on a
  // random deal.
  games[1001] = (desk) => new DouDiZhuDesk(desk, presetDeck(desk, doudizhu, hands));
  await sitDown(1301);

  // The settlement also ends this wait, in case the hand is over before the player gets a turn.
  const isOwnTurn = () => client().board.turn?.seat === client().board.own || settlement();
  await world.until('the own turn', isOwnTurn, 120);
  await world.until('two turns without an answer', () => client().data.trusteeshipState, 120);
  // Opens the table's window again when the state of the table is already known, as happens after a reload.
  hub.uiManager.closeFrm('UiGameMain');
  hub.uiManager.getUiFrm('UiGameMain', (form) => form.show());
  await world.until('the way back', () => hub.uiManager.get_loaded_ui('UiGameMain')?.tuoguan.active, 5);
  // Dropping the connection in the middle of a hand must not use up a second card counter, an item that shows which
  // cards are left.
  world.line.cut();
  await world.until('the settlement', settlement, 600);
  expect(countOf(player(), 104)).toBe(4);
  expect(client().board.isOver).toBe(true);

  const playerPanels = hub.uiManager.get_loaded_ui('UiGameUser')!;
  // Marks all three players as having doubled, so that there is a mark to hide when the search for
  // the next hand begins.
  playerPanels.updateDoubleState([true, true, true]);
  hub.deskManager.goldAgainPlayGame();
  // While the next players are being searched for, the mark for a doubled stake must be hidden.
  expect(playerPanels.node.find('seat0/double@')!.active).toBe(false);
  await world.until('the next hand', () => !settlement() && client().board.seats[0]!.count === 17, 60);

  // Nothing of the last hand may remain on the board: no landlord, no played cards, and no player
  // on auto-play.
  const { seats, landlord, isOver } = client().board;
  expect([landlord, isOver, seats.map(({ played, auto }) => [played, auto])]).toEqual([
    -1,
    false,
    Array(3).fill([null, 0]),
  ]);

  await world.until('the calls', () => client().board.turn, 60);
  // Auto-play can't be switched on before a landlord is chosen, because it would only decline that role.
  hub.uiManager.get_loaded_ui('UiGameMain')!.requestAutoPlay();
  expect(client().data.trusteeshipState).toBe(false);

  // Looking at the bottom cards a second time must not use a second item.
  for (const _ of 'ab') {
    client().useItem(1);
    await world.time.pass(100);
  }

  await world.until('a look at the bottom cards', () => client().board.bottom.length === 3, 5);
  // Leaves time for a second deduction to arrive, which the count below would then reveal.
  await world.time.pass(500);
  expect(countOf(player(), 103)).toBe(1);
  await world.until('the settlement', settlement, 600);
  expect(countOf(player(), 104)).toBe(3);
  expect(Object.values(client().board.counter?.played ?? {}).some((count) => count > 0)).toBe(true);
  expect(realProblems()).toEqual([]);
});

// The last column is the number of steps between two cuts of the connection while the hand is
// played; 0 means that it's never cut.
test.each([
  ['Dou-Di-Zhu cards', 1301, 0],
  ['Dou-Di-Zhu cards despite dropped connections', 1301, 5],
  ['Dou-Di-Zhu cards despite many dropped connections', 1301, 2],
  ['Guandan cards', 1401, 0],
  ['Guandan cards despite dropped connections', 1401, 6],
  ['Dou-Di-Zhu tiles', 1411, 0],
  ['Dou-Di-Zhu tiles despite dropped connections', 1411, 5],
  ['Dou-Di-Zhu tiles despite many dropped connections', 1411, 2],
])('a whole hand is played without errors, and client and server have the same %s', async (_, room, cuts) => {
  const coinsBefore = player().user.gold_bean;
  // During the deal, the interval is nine times that number, counted in checks of `sitDown`: 5
  // becomes 45 and 2 becomes 18, while 0 still means no cuts.
  await sitDown(room, 9 * cuts);
  client().cmd_506(1);

  // Without tricks on the server there is nothing to compare, so the tables count as the same.
  // This also keeps `serverView` from running without a desk.
  const isSameTable = () => {
    const isPlayed = !!referee()?.tricks;
    return !isPlayed || JSON.stringify(clientView()) === JSON.stringify(serverView());
  };
  // The loop makes no moves itself; it only lets time pass, 1.5 seconds per step. The limit of 500
  // steps turns a hand that hangs into a failure.
  for (let step = 1; !settlement(); step++) {
    if (step > 500) throw new Error('the hand has no end');

    const isTimeToCut = cuts > 0 && step % cuts === 0;
    // Cuts only while the desk is playing, so the connection stays up once the hand has ended.
    if (isTimeToCut && deskOf(world.hall, player())?.isPlaying) world.line.cut();

    await world.time.pass(1500);
    // The client may lag behind the server, above all after a cut, so the views get time to become
    // equal. With `cuts` at 2, each of these comparisons comes right after a cut.
    if (step % 4 === 0) await world.until('the same table', isSameTable, 30);
  }

  // The promise is awaited further down, so that the clock can move on while the request is under
  // way.
  const records = hub.goldRecordService.getFightHistory({ target_user_id: globalData.myUid });
  await world.time.pass(200);

  const score = player().user.gold_bean - coinsBefore;
  // The stake shown in the settlement must be what was paid.
  const { golddeposit } = roomRow(room) as unknown as { golddeposit: number };
  // Multiplies the room's base stake by all factors shown. With a base of 100 and factors of 2 and
  // 3, the stake is 600, and the score must be 600 or -600.
  const shownStake = client().data.factors.reduce((product, [, times]) => product * times, golddeposit);
  if (!cuts || room === 1411) expect(Math.abs(score)).toBe(shownStake);

  expect((await records)!.game_record_list[0]).toMatchObject({ room_id: room, score });
  // A score of 0 would mean that no coins had changed hands, and the checks above would prove
  // little.
  expect(score).not.toBe(0);

  const ownRecord = loadPlayerRecord(globalData.myUid, rulesOfGame()[0]!.ruleid);
  await world.time.pass(200);
  // A loss counts as 0 here. The record may be higher than this hand's multiplier, because it
  // covers earlier hands too.
  expect((await ownRecord)!.highestMultiplier).toBeGreaterThanOrEqual(Math.max(0, score) / golddeposit);
  expect(realProblems()).toEqual([]);
});

test('an opponent’s profile shows the same coins as their seat, and the same number of hands, before and after the hand', async () => {
  addItems(world.hall, player(), [{ prop_id: COINS, prop_num: 300_000 }]);
  await sitDown(1302);
  // Finds the player in the next seat, wrapping around the table: from seat 2, the next is (2 + 1)
  // % 3 = 0. On the screen this player is at `seat1`, since `seat0` is the player's own.
  const { uid } = globalData.deskPlayers.find(({ site }) => site === (globalData.mySite + 1) % 3)!;
  const coinsAtSeat = () => hub.uiManager.get_loaded_ui('UiGameUser')!.node.find('seat1/purse@/lb_coins@Label')!;
  // Compares the coins each time it opens the profile, and returns the number of hands so that the
  // test can compare it across the hand.
  const readProfile = async () => {
    const profile = (await openForm('UiGameUserInfo', { uid }))!;
    await world.time.pass(500);
    expect(profile.lb_coins.text).toBe(coinsAtSeat().component(Label)!.text);
    profile.hide();
    return profile.total_count.text;
  };

  const handsBefore = await readProfile();
  client().cmd_506(1);
  await world.until('the settlement', settlement, 900);
  await world.time.pass(2000);
  expect(await readProfile()).toBe(handsBefore);
});

test.each([2000, 4900])(
  'a spring (shut-out) is announced and the hand is settled only once when the connection drops %i ms after the last play',
  async (ms) => {
    // Gives the player a town, for which each hand earns something.
    player().user.account_exp = 300;
    await sitDown(1301);
    // Makes the desk report a spring however the cards fall. This has to wait until the player
    // sits down, because the desk doesn't exist before.
    vi.spyOn(referee() as any, 'findSpring').mockReturnValue(1);
    const announce = vi.spyOn(client().gameDesk.effects, 'showWord');
    client().cmd_506(1);
    await world.until('the last play', () => client().board.isOver, 900);

    // The list of profits carries over between hands, so the test counts from its current length.
    // One more entry means that the connection's return hasn't recorded the hand again.
    const hands = globalData.gold_profit_recordList.length;
    await world.time.pass(ms);
    world.line.cut();
    await world.time.pass(15_000);
    expect(announce.mock.calls.filter(([word]) => word === 'cards/show-chuntian')).toHaveLength(1);
    expect(globalData.gold_profit_recordList.length).toBe(hands + 1);
    expect(globalData.gold_profit_recordList.at(-1).prop_count).toBeGreaterThan(0);
    expect(hub.uiManager.get_loaded_ui('UiGameMain')!.tuoguan.active).toBe(false);
    expect(hub.uiManager.get_loaded_ui('UiPokerDiss')!.activeBtnArr.content.children.length).toBeGreaterThan(0);
  },
);

test('the player can go from the settlement to their town, and from there to the hall', async () => {
  player().user.account_exp = 300;
  await sitDown(1301);
  client().cmd_506(1);
  await world.until('the settlement', settlement, 900);
  await world.time.pass(2000);

  // Calls the button's click handler directly, without a finger on the screen.
  const tap = (button: Node) => button.component(UIEventListener)!.click();
  // The settlement's `visitTown` closes the room first and enters the town from there, which is
  // why the hall counts as the current scene below.
  tap(hub.uiManager.get_loaded_ui('UiPokerDiss')!.node.find('root@/btnTown')!);
  await world.until('the town', () => hub.uiManager.getUIVisible('UiCityMain'), 20);
  expect([hub.scenceManager.isInHall(), hub.uiManager.getUIVisible('uiClickAnim')]).toEqual([true, true]);
  await world.time.pass(2000);
  tap(hub.uiManager.get_loaded_ui('UiCityMain')!.closeBtn);
  await world.until('the hall', () => hub.uiManager.getUIVisible('UiHallMain'), 20);
  expect(realProblems()).toEqual([]);
});

test('the table has its menu even if the connection drops just when the players are found', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1301);
  await world.until('the desk', () => {
    startHand();
    return referee();
  });

  // The desk exists on the server at this point, but the first turn hasn't been reached.
  world.line.cut();
  await world.until('the first question', () => client().board.turn, 60);
  expect(hub.uiManager.get_loaded_ui('UiGameMain')!.btnMenu.active).toBe(true);
});

test('bots keep the names that the server gives them if the connection drops', async () => {
  // Gives all bots one fixed name, so that any other name at their seats shows up as a difference.
  const names = vi.spyOn(hub.userManager, 'getAiRandomInfo').mockResolvedValue({ name: '阿明' } as never);
  const haveNames = () => globalData.deskPlayers.every(({ uid, nick }) => uid === globalData.myUid || nick === '阿明');
  await sitDown(1411);
  await world.until('the names of the bots', haveNames, 60);

  const { deskPlayers } = globalData;
  world.line.cut();
  // The old players already have their names, so checking names right after the cut would pass too
  // early. A different `deskPlayers` object shows that the table has been restored.
  await world.until('the restored table', () => globalData.deskPlayers !== deskPlayers, 60);
  await world.until('the names of the bots', haveNames, 60);
  names.mockRestore();

  client().cmd_506(1);
  await world.until('the last play', () => client().board.isOver, 900);
});

test('coins that the player receives during a hand of cards appear at their seat at once', async () => {
  await sitDown(1301);
  // Pushes the new balance straight from the hall, with no play at the table that could have
  // refreshed the seat.
  world.hall.push(globalData.myUid, Hall.balanceChanged, { change_type: 2, cur_value: 7700 });
  await world.time.pass(100);
  const coins = hub.uiManager.get_loaded_ui('UiGameUser')!.node.find('seat0/purse@/lb_coins@Label')!;
  expect(coins.component(Label)!.text).toBe('7700');

  client().cmd_506(1);
  await world.until('the last play', () => client().board.isOver, 900);
});

test('no acknowledgement is sent to a desk that has closed', async () => {
  await sitDown(1411);
  client().cmd_506(1);
  await world.until('the last play', () => client().board.isOver, 900);
  // Fetching the whole table shows the server that the player has seen the end. The desk closes, and the next login
  // finds none.
  world.line.cut();
  await world.until('the closed desk', () => !referee(), 30);
  world.line.cut();
  // Leaves time for a late message to the closed desk, which would show up among the problems.
  await world.time.pass(10_000);
  expect(realProblems()).toEqual([]);
});

test('a tournament announces the rules of the round before the deal, shows points in place of coins, and only goes on after players have seen the end of the hand', async () => {
  const { entry } = tournaments.find(({ entry: { match_name } }) => match_name === '斗地主赛')!;
  void hub.matchService.enrollMatchByMatchID(entry.match_entry_id);
  const announcement = () => hub.uiManager.get_loaded_ui('MatchGameRoundInfoDialog');
  await world.until('the rules of the round', () => announcement()?.words.text.includes('本桌晋级'));
  await world.until('the first turn', () => referee()?.tricks && client().board.turn);
  // The announcement must be gone by the first turn, so that it doesn't cover the game.
  expect(announcement()!.node.active).toBe(false);
  expect(globalData.deskPlayers.map(({ score }) => score)).toEqual([1000, 1000, 1000]);
  client().cmd_506(1);
  await world.until('the last play', () => client().board.isOver, 900);
  // Three seconds after the last play, the scores must still be hidden; they may only appear
  // later.
  await world.time.pass(3000);
  expect(hub.uiManager.getUIVisible('uigamescore')).toBe(false);
  await world.seen('uigamescore');
  expect(realProblems()).toEqual([]);
});

test('raised cards stay raised when a thumb is lifted that has only rested on the table', async () => {
  await sitDown(1301);
  const { hand } = app.scene.root.componentsBelow(CardTableView)[0]!;
  const card = (hand as HandFan).node.worldPosition;

  // The last argument tells the fingers apart: 1 is the thumb resting beside the cards, 2 the one
  // that chooses.
  down(-300, 120, 1);
  down(card.x, card.y, 2);
  up(card.x, card.y, 2);
  up(-300, 120, 1);
  expect(hand.raised.size).toBe(1);

  // This time, the thumb only arrives when the other one is already choosing cards.
  down(card.x + 200, card.y, 2);
  down(-300, 120, 1);
  up(card.x + 200, card.y, 2);
  up(-300, 120, 1);
  expect(hand.raised.size).toBeGreaterThan(1);

  // A tap on the table by itself, with no other finger down, lowers all cards.
  down(-300, 120);
  up(-300, 120);
  expect(hand.raised.size).toBe(0);
});

test('effects don’t wait forever for a picture that is missing on the server', async () => {
  // This promise never settles, like a picture that doesn't arrive. The effect must therefore be
  // released by a time limit, which has to run out within the 31 seconds below.
  const stop = preloadRequested.on((_, loads) => void loads.push(new Promise(() => {})));
  void coverUntilDrawn(app.scene.root);
  const loadEffect = vi.fn();
  void waitForUrgentFiles().then(loadEffect);
  await world.time.pass(31_000);
  expect(loadEffect).toHaveBeenCalled();
  stop();
});
