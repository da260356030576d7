/*
 * Tests matches, friend rooms, rematches and interrupted levels by driving a whole client against
 * a local server in the same process. A test presses buttons or taps tiles, moves the clock on and
 * waits for a condition, then compares what the client shows with the server's own objects. The
 * client, its clock and the player's items are shared by all tests, so they run one after another
 * and each must leave the player in the hall. Several tests cut the connection or change the
 * server's state directly to reach moments that play alone would rarely hit.
 */
import { isDeepStrictEqual } from 'node:util';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { deskOf, findDesk } from '../../../../localhall/Desk.ts';
import { addItems, countOf } from '../../../../localhall/handlers/bagItems.ts';
import { closeRoom, ownTable } from '../../../../localhall/handlers/friendsRooms.ts';
import { handlers } from '../../../../localhall/handlers/makeTenRevenge.ts';
import { tap } from '../../../../testing/fakeFinger.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { clock } from '../../../engine/clock.ts';
import { keys } from '../../../engine/keys.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { c10_prop_id } from '../c10_prop_id.ts';
import { enterLevel } from '../hall/enterLevel.ts';
import { landingRow, tilesOf } from '../rules/Game.ts';
import { cellsOf } from './boards.ts';
import { ChallengeStatus } from './Challenge.ts';
import { END_REASON } from './messages.ts';
import { sendChallenge } from './revenge.ts';
import { isSearching } from './search.ts';

const client = new WholeClient();
const { time, hall, problems } = client;

/**
 * Looked up at each call, because the desk may be missing in the hall, and its game is replaced by
 * another object when the board is fetched again.
 */
const board = () => globalData.c10_GameDesk as c10ttlGameDesk;
const player = () => hall.players.find(globalData.myUid)!;
const form = (name: WindowName) => hub.uiManager.get_loaded_ui(name) as any;
/**
 * Calls the button's click listener without a position on the screen. The form has to be loaded
 * first, which is why the tests wait for a window before they press anything in it.
 */
const press = (name: WindowName, button: string) => UIEventListener.forQuickTaps(form(name)[button]).click();
const ownedCount = (item: number) => countOf(player(), item);
/**
 * The server's table, found by the desk id that the client holds. Changing it acts on the match
 * from the server's side, without a message from the client.
 */
const desk = () => findDesk(hall, globalData.deskID) as any;
/**
 * A match has two sides, and mySite is the player's index among them. The opponent's index is
 * therefore 1 - mySite: 1 for site 0, and 0 for site 1.
 */
const ownSide = () => desk().game.sides[globalData.mySite];

beforeAll(() => client.start());
// Brings each test to the same starting point, the page c10ttlNetPlay, from which the tests choose
// a mode.
beforeEach(async () => {
  navTo(5);
  await client.until('the lobby', () => board() && hub.uiManager.getUIVisible('c10ttlStart'));
  await time.pass(1000);
  press('c10ttlStart', 'btn_fight');
  await client.seen('c10ttlNetPlay');
});
afterEach(async () => {
  // The player's place is emptied before leaving. While the server still has the player at a
  // table, a reconnect leads back to that match, which would disturb the next test.
  hall.setPlace(globalData.myUid, {});
  hub.scenceManager.exit_thirdGGame();
  await client.until('the hall', () => hub.scenceManager.isInHall() && hub.uiManager.getUIVisible('UiHallMain'));
  await time.pass(3000);
});
afterAll(() => client.stop());

/**
 * Plays by following the hints. After every `dropInterval` turns the connection drops, and the board is fetched again.
 */
async function playFor(turns: number, dropInterval = 0): Promise<void> {
  for (let turn = 1; turn <= turns && board().isPlaying; turn++) {
    // The wait also ends when the game does, because a finished board need not come to rest. The
    // next line then leaves the loop without a move.
    await client.until('rest', () => board().isAtRest || !board().isPlaying, 30);
    if (!board().isPlaying) return;

    // Keeps the game object of this turn. A board that is fetched again arrives as a new object,
    // so comparing identities shows when it is there, even if its tiles are the same.
    const { game } = board();
    makeMove();
    await time.pass(900);

    // With playFor(6, 3), the connection drops after turns 3 and 6. With the default interval of
    // 0, it stays up.
    const dropsConnection = dropInterval > 0 && turn % dropInterval === 0;
    if (dropsConnection) {
      client.line.cut();
      await client.until('the board again', () => board().game !== game, 30);
    }
  }
}

/** Taps the tiles of the pair that a hint would show. If there is no pair, drops the supply tile. */
function makeMove(): void {
  const { game, hintPair } = board();
  if (!hintPair) {
    // Takes the first column that still has a row to land on. If the landing rows are -1, -1 and
    // 2, the tile goes to index 2.
    board().dropSupplyOn(game!.columns.findIndex((column) => landingRow(column) >= 0));
    return;
  }

  for (const tile of hintPair) {
    const { x, y } = board().worldPositionOf(tile);
    // One tile of the pair may be selected already. It gets no second tap, so that its selection
    // stays as it is and the other tile completes the pair.
    if (!board().isSelected(tile)) tap(x, y);
  }
}

/** Checks that client and server have the same board and the same points. */
function expectSameState(): void {
  expect(cellsOf(ownSide().game)).toEqual(cellsOf(board().game!));
  // Without a supply tile on either side, both values are undefined and count as equal. A tile on
  // just one side makes the check fail.
  expect(ownSide().game.supply?.value).toBe(board().game!.supply?.value);
  expect(ownSide().score).toBe(board().topLayer.all_Score);
}

test('the back key cancels the search for an opponent', async () => {
  press('c10ttlNetPlay', 'fight');
  await client.seen('c10ttlMatching');
  keys.back.emit({ taken: false });
  await client.seen('c10ttlStart', 1);
  // Looks at both ends: the client has stopped searching, and the server has no table for the
  // player.
  expect([isSearching(), deskOf(hall, player())]).toEqual([false, undefined]);
});

test('a make-ten match finds an opponent, is paid for once and is played to its end', async () => {
  const staminaBefore = ownedCount(c10_prop_id.tili);
  press('c10ttlNetPlay', 'fight');
  await client.seen('c10ttlMatching');
  await client.until('the deal', () => board().game, 30);
  // The price is 4. Paying twice would give a difference of 8, so the exact number also proves
  // that the match is charged once.
  expect(staminaBefore - ownedCount(c10_prop_id.tili)).toBe(4);
  // The second drop comes after turn 6, the last one, so the comparison below directly follows a
  // board that was fetched again.
  await playFor(6, 3);
  expectSameState();

  // The server's board must also match after the effects of helping items, not only after removed pairs.
  for (const change of ['exchange', 'look', 'shuffle'] as const) {
    await client.until('rest', () => board().isAtRest, 30);
    // The change isn't awaited. The 3 seconds that pass next give it time to finish on both the
    // client and the server before they are compared.
    void board()[change]();
    await time.pass(3000);
    expectSameState();
  }

  // The player makes no further moves, so this long limit has to cover the remainder of the match.
  await client.seen('c10ttlGoldDiss', 400);
  // The server has to release the player's place by the time the result is visible, not when the
  // result is closed.
  expect(player().place.desk_id).toBe(0);
  // The result can't be closed before the player has seen how their dan (skill rank) has changed.
  keys.back.emit({ taken: false });
  await time.pass(500);
  expect(hub.uiManager.getUIVisible('c10ttlGoldDiss')).toBe(true);
  press('c10ttlGoldDiss', 'btn_hall');
  await client.seen('c10ttlStart');
  expect(problems).toEqual([]);
});

test('a player who returns from another app sees no animations of the pairs that the opponent has removed meanwhile', async () => {
  // The price of this match, so that the player can still afford those of the other tests.
  addItems(hall, player(), [{ prop_id: c10_prop_id.tili, prop_num: 4 }]);
  press('c10ttlNetPlay', 'fight');
  await client.until('the first row', () => board().game && board().isAtRest, 60);
  const opponentSide = () => desk().game.sides[1 - globalData.mySite];
  const scoreBefore = opponentSide().score;

  // The page is hidden for exactly as long as the clock is moved on, so the checks happen right at
  // the player's return.
  client.hidePage(20_000);
  await time.pass(20_000);
  // Proves that the opponent has scored in the meantime. Otherwise, the missing animations would
  // say nothing.
  expect(opponentSide().score).toBeGreaterThan(scoreBefore);
  // If the form was never loaded, there are no animations either, so that case counts as an empty
  // list.
  expect(form('c10ttlGoldRemoveAni')?.pairs.children ?? []).toHaveLength(0);
  // If the opponent makes no move for 6 seconds, the hidden client disconnects and logs this.
  problems.length = 0;
});

test('the endless game uses the selected items and is restored after a reconnect', async () => {
  const [double, bomb] = [ownedCount(3041), ownedCount(3043)];
  press('c10ttlNetPlay', 'endless');
  await client.seen('c10ttlEndlessMatching');
  await time.pass(1000);
  UIEventListener.forQuickTaps(form('c10ttlEndlessMatching').props.parts.items.children[0]).click();
  press('c10ttlEndlessMatching', 'btn_start');
  press('c10ttlEndlessMatching', 'btn_setting');
  // The diamond shop can be opened above this page. It has to close when the game starts, like the settings.
  hub.uiManager.getUiFrm('uiShoppingMallEx', (mall) => mall.show());
  await client.until('the deal', () => board().game, 30);
  // Each comparison includes the page's name, so that a failure tells which page stayed open.
  for (const page of ['c10ttlSetting', 'uiShoppingMallEx'] as const)
    expect([page, hub.uiManager.getUIVisible(page)]).toEqual([page, false]);
  // After the click on the first item, the start uses up one item 3043 and leaves 3041 alone.
  // Counts of 5 and 5 would become 5 and 4.
  expect([ownedCount(3041), ownedCount(3043)]).toEqual([double, bomb - 1]);
  await client.seen('c10ttlOpening');

  const { game } = board();
  // The line is cut while c10ttlOpening is on the screen. The restored game has to go on without
  // that window.
  client.line.cut();
  await client.until('the board again', () => board().game !== game, 30);
  expect(hub.uiManager.getUIVisible('c10ttlOpening')).toBe(false);
  // Drops the connection after turns 5, 10, 15 and 20, as long as the game lasts.
  await playFor(24, 5);
  expectSameState();
  expect(board().topLayer.all_Score).toBeGreaterThan(500);
  await client.seen('c10ttlGoldDiss', 200);
  expect(problems).toEqual([]);
});

test('a player who leaves as soon as a match has ended sees no result in the lobby', async () => {
  press('c10ttlNetPlay', 'fight');
  await client.until('the deal', () => board().game, 30);
  await client.until('rest', () => board().isAtRest);
  desk().game.finish(END_REASON.time);
  // The client knows that the match is over before the result appears. The player leaves within
  // this gap.
  await client.until('the end', () => globalData.deskStateType === DeskState.over, 20);
  UIEventListener.forQuickTaps(board().node.find('left@/btn_back@')!).click();
  await client.seen('UiHallTip');
  press('UiHallTip', 'btnok');
  await client.seen('c10ttlStart');
  // A result that was already scheduled would have appeared within these two seconds.
  await time.pass(2000);
  expect(hub.uiManager.getUIVisible('c10ttlGoldDiss')).toBe(false);
  expect(problems).toEqual([]);
});

test('a player who has given up can ask for a rematch', async () => {
  press('c10ttlNetPlay', 'fight');
  await client.until('the deal', () => board().game, 30);

  const giveUp = () => board().node.find('left@/btn_giveup@')!;
  expect(giveUp().active).toBe(false);
  // The button is inactive after the deal and turns up later in the match, so the limit is much
  // longer than that for the deal.
  await client.until('the offer to give up', () => giveUp().active, 90);
  // The player has been idle, so the hint is pointed out, although the opponent goes on playing.
  expect(board().node.find('side@/tip@/hand@')!.active).toBe(true);
  UIEventListener.forQuickTaps(giveUp()).click();
  await client.seen('UiHallTip');
  press('UiHallTip', 'btnok');
  await client.until('the end of the player’s own game', () => !board().isPlaying);

  // After a reconnect, the player can't go on playing either.
  const { game } = board();
  client.line.cut();
  await client.until('the board again', () => board().game !== game);
  await time.pass(100);
  expect(board().isPlaying).toBe(false);

  await client.seen('c10ttlGoldDiss', 20);
  // No clock is running behind the result.
  expect(form('c10ttlUser').clock.active).toBe(false);
  await time.pass(1000);

  const firstDeskId = globalData.deskID;
  press('c10ttlGoldDiss', 'btn_revenge');
  await client.seen('c10ttlHallTip');
  await client.seen('c10ttlMatching');
  // The board may still hold the finished game, so a game alone doesn't prove a new deal. The desk
  // id has to differ from the first one as well.
  await client.until('the next deal', () => board().game && globalData.deskID !== firstDeskId, 30);
  expect(hub.uiManager.getUIVisible('c10ttlHallTip')).toBe(false);
  await playFor(2);
  expectSameState();
  expect(problems).toEqual([]);
});

test('a player can cancel a challenge to a rematch that the server no longer knows', async () => {
  const [source_user_id, target_user_id] = [globalData.myUid, 100_003];
  // Not awaited, because the challenge stays open while the test goes on and presses the button of
  // its window.
  void sendChallenge(target_user_id, C10TTL_MODE.FIGHT);
  await client.seen('c10ttlHallTip');

  // The server ends the challenge, but its response is lost.
  const fields = { source_user_id, target_user_id, opt: ChallengeStatus.cancelled };
  // Calls the server's handler directly instead of sending a request, so the client gets no answer
  // and still shows the challenge.
  void handlers.answerRevenge!({ hall, player: player(), fields } as never);
  press('c10ttlHallTip', 'btnok');
  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('c10ttlHallTip')).toBe(false);
  expect(problems).toEqual([]);
});

test('a challenge to a rematch isn’t shown if it is withdrawn while the game is loading', async () => {
  // The test needs the game to be closed, so that the challenge itself makes it load.
  hub.scenceManager.exit_thirdGGame();
  await client.until('the hall', () => hub.scenceManager.isInHall() && hub.uiManager.getUIVisible('UiHallMain'));

  const invitation = { source_user_id: 100_003, target_user_id: globalData.myUid, room_id: C10TTL_MODE.FIGHT };
  hall.push(globalData.myUid, Hall.revengeChanged, { ...invitation, opt: ChallengeStatus.asked });
  // Both messages are pushed without time passing between them, so the withdrawal arrives before
  // the game can have finished loading.
  hall.push(globalData.myUid, Hall.revengeChanged, { ...invitation, opt: ChallengeStatus.cancelled });
  // The first message has already started the loading, so the player still ends up in the lobby,
  // but without the challenge.
  await client.seen('c10ttlStart', 20);
  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('c10ttlHallTip')).toBe(false);
  expect(problems).toEqual([]);
});

test('a challenge to a rematch is refused while a table is loading, so that the player arrives there', async () => {
  hub.scenceManager.exit_thirdGGame();
  await client.until('the hall', () => hub.scenceManager.isInHall() && hub.uiManager.getUIVisible('UiHallMain'));
  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  // The challenge must arrive during the loading. Before it, the player would still be in the
  // hall, and after it, at the table.
  await client.until('the loading screen', () => globalData.isLoadGameScence);

  // The spy records the calls and still passes them on, so the refusal really goes out to the
  // server.
  const sendReply = vi.spyOn(hub.GC10ttlService, 'req_replyRevenge');
  const fields = { target_user_id: globalData.myUid, room_id: C10TTL_MODE.FIGHT };
  // The handler is given a bare user id as the challenger, because no second client takes part.
  void handlers.requestRevenge!({ hall, player: { user_id: 100_003 }, fields } as never);
  // Arriving at the table shows that the challenge didn't divert the player. The refusal alone
  // wouldn't prove that.
  await client.seen('UiGameMain', 20);
  expect(sendReply).toHaveBeenCalledWith(100_003, globalData.myUid, C10TTL_MODE.FIGHT, ChallengeStatus.refused);
  sendReply.mockRestore();
});

test('accepting a challenge to a rematch on the tower’s page leaves no window above the board', async () => {
  hub.uiManager.getUiFrm('c10ttlClimbingTowerMain', (page) => page.show());
  // The text of the floor is empty until the page has its data. Waiting for it makes sure that the
  // page is fully open when the challenge comes.
  await client.until('his floor', () => form('c10ttlClimbingTowerMain')?.floorName.text);

  const fields = { target_user_id: globalData.myUid, room_id: C10TTL_MODE.FIGHT };
  void handlers.requestRevenge!({ hall, player: { user_id: 100_003 }, fields } as never);
  await client.seen('c10ttlHallTip');
  press('c10ttlHallTip', 'btnok');
  await client.until('the deal', () => board().game, 30);
  await time.pass(1000);
  for (const page of ['c10ttlNetPlay', 'c10ttlClimbingTowerMain', 'c10ttlStart'] as const)
    expect([page, hub.uiManager.getUIVisible(page)]).toEqual([page, false]);
  // Two moves show that the board can really be reached and played, beyond the closed pages
  // checked above.
  await playFor(2);
  expectSameState();
  expect(problems).toEqual([]);
});

test('a player can continue a level that was interrupted by a challenge to a rematch', async () => {
  enterLevel(C10TTL_MODE.SIMPLENESS, form('c10ttlNetPlay'));
  await client.until('the first row', () => board().isAtRest, 15);

  const { columns } = board().game!;
  const fields = { target_user_id: globalData.myUid, room_id: C10TTL_MODE.FIGHT };

  void handlers.requestRevenge!({ hall, player: { user_id: 100_003 }, fields } as never);
  await client.seen('c10ttlHallTip');
  press('c10ttlHallTip', 'btnok');
  // The interrupted level already has a game on the board. Without the check of isAgainstOthers,
  // the wait would end at once with the level's game instead of the match's.
  await client.until('the deal', () => board().game_Data.isAgainstOthers && board().game, 30);
  await client.until('rest', () => board().isAtRest);
  // Ends the match from the server, so that the test needn't play it out before it returns to the
  // level.
  desk().game.finish(END_REASON.time);
  await client.seen('c10ttlGoldDiss', 20);
  await time.pass(3000);
  press('c10ttlGoldDiss', 'btn_hall');
  await client.seen('UiHallTip');
  press('UiHallTip', 'btnok');
  // This check and the next follow the press without any wait, so the level's tiles and its mode
  // have to be back immediately.
  expect(board().game!.columns).toEqual(columns);
  expect(board().game_Data.isAgainstOthers).toBe(false);
  await client.until('the level', () => board().isAtRest);
  expect(problems).toEqual([]);
});

test("a player who has finished can watch the opponent's board and return to their own", async () => {
  press('c10ttlNetPlay', 'fight');
  await client.until('the deal', () => board().game, 30);
  await client.until('rest', () => board().isAtRest);
  // Ends the player's own game on this client while the opponent goes on, which is the condition
  // for watching.
  board().timeIsUp();

  const watchButton = () => form('c10ttlUser').other.node.find('panel/witness@');
  await client.until('the way to look', () => watchButton().active);

  // Taken before watching begins, because board().game then holds the opponent's tiles. The copy
  // is compared with the board after the return.
  const ownCells = cellsOf(board().game!);
  UIEventListener.forQuickTaps(watchButton()).click();
  await client.until('his board', () => globalData.gameClient && (globalData.gameClient as any).watched);

  // Reads the opponent's board from the server. The client's copy has to catch up with it, so the
  // two are compared later.
  const opponentCells = () => cellsOf(desk().game.sides[1 - globalData.mySite].game);
  // Both players were dealt the same tiles, so wait until the opponent's board differs.
  await client.until(
    'his next move',
    () => `${opponentCells().map(({ back }) => back)}` !== `${ownCells.map(({ back }) => back)}`,
    60,
  );

  // The opponent may move again at any moment.
  await client.until('it here, too', () => isDeepStrictEqual(cellsOf(board().game!), opponentCells()));
  // Equal data isn't enough: each tile of the watched board must also have a view on the grid, or
  // it would be missing on the screen.
  expect(tilesOf(board().game!).every((tile) => board().grid.viewOf(tile))).toBe(true);
  // The server may send the player's own board without the scores.
  const sendScores = vi.spyOn(desk().game, 'sendScores').mockReturnValue(undefined);
  UIEventListener.forQuickTaps(board().node.find('left@/btn_back@')!).click();
  await client.until('the own board', () => !(globalData.gameClient as any).watched);
  await client.until('the button for watching again', () => watchButton().active);
  sendScores.mockRestore();
  expect(cellsOf(board().game!)).toEqual(ownCells);
  // Returning to the board must not start the player's finished game again.
  expect(board().isPlaying).toBe(false);
  await client.until('the words to wait', () => form('c10ttlTips').desc.text === '游戏结束，请等待对手完成游戏');
  expect(hub.uiManager.getUIVisible('c10ttlTips')).toBe(true);
  // Hides the message that asks the player to wait, as happens when another message replaces it for a few seconds. It
  // must appear again.
  hub.uiManager.HideFrm('c10ttlTips', false);
  await client.until('them again', () => hub.uiManager.getUIVisible('c10ttlTips'), 30);
  expect(problems).toEqual([]);
});

test('a player who leaves in the middle of a match is returned to its board after a reconnect', async () => {
  press('c10ttlNetPlay', 'fight');
  await client.until('the deal', () => board().game, 30);
  await playFor(2);

  const ownCells = cellsOf(board().game!);
  // Leaves for the hall without emptying the player's place, so the server still counts the player
  // in the match and can lead them back.
  hub.scenceManager.exit_thirdGGame();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  client.line.cut();
  // In the hall there may be no desk at all, hence the optional access. The long limit covers the
  // reconnect and the loading of the game.
  await client.until('the board', () => board()?.game, 60);
  expect(cellsOf(board().game!)).toEqual(ownCells);
  await client.seen('c10ttlUser');
  await playFor(2);
  expectSameState();
  expect(problems).toEqual([]);
});

test('a player whose match ends while its board is loading is taken to the lobby', async () => {
  press('c10ttlNetPlay', 'fight');
  await client.until('the deal', () => board().game, 30);

  // The promise is kept and awaited later, so that the place can be emptied while the loading is
  // under way. Awaiting it here would miss that moment.
  const reloaded = client.reload();
  await client.until('the way back', () => globalData.isLoadGameScence);
  hall.setPlace(globalData.myUid, {});
  await reloaded;
  await client.seen('c10ttlStart', 20);
});

test('a friend room opens even if the first responses are lost', async () => {
  press('c10ttlNetPlay', 'endless');
  await client.seen('c10ttlEndlessMatching');

  const { stateRoomService } = hub;
  const spies = [vi.spyOn(stateRoomService, 'getStateRoomInfo'), vi.spyOn(stateRoomService, 'getPlayerInfo')];

  // The first call of each method gives null, and later calls reach the real method. A seat can
  // therefore appear only if the client asks again.
  for (const spy of spies) spy.mockResolvedValueOnce(null);
  press('c10ttlEndlessMatching', 'btn_create');
  await client.until('a seat', () => form('c10ttlBfReadyView')?.btn_ready.active);
  press('c10ttlBfReadyView', 'btn_back');
  await client.until('the way out', () => !globalData.bfID);
  expect(problems).toEqual([]);
});

test('friends can play in their own room, play again and leave', async () => {
  press('c10ttlNetPlay', 'endless');
  await client.seen('c10ttlEndlessMatching');
  press('c10ttlEndlessMatching', 'btn_create');

  const readyView = () => form('c10ttlBfReadyView');
  for (const round of [1, 2]) {
    // In the second round, the form is still loaded from the first one, so the test also needs its
    // node to be active. In the first round, it may not be loaded at all.
    await client.until('a seat', () => readyView()?.node.active && readyView().btn_ready.active);
    // No other player is signed in here, so a bot joins as the friend, and goes on in the next room.
    expect(readyView().btn_invite.active).toBe(round === 1);
    if (round === 1) press('c10ttlBfReadyView', 'btn_invite');
    await time.pass(600);
    expect(readyView().btn_invite.active).toBe(false);
    press('c10ttlBfReadyView', 'btn_ready');
    await client.until('the deal', () => board().game, 30);
    // The first round drops the connection after turn 2 of 3. The second round is played without a
    // drop.
    await playFor(3, round === 1 ? 2 : 0);
    expectSameState();
    await client.seen('c10ttlGoldDiss', 200);
    // The result stays open after a reconnect.
    client.line.cut();
    // Leaves enough time for the reconnect, after which the result could have been closed by
    // mistake.
    await time.pass(8000);
    expect(hub.uiManager.getUIVisible('c10ttlGoldDiss')).toBe(true);
    // Going on from the first result leads to the ready page for the second round. The second
    // result leads out of the room.
    if (round === 1) press('c10ttlGoldDiss', 'btn_goon');
    else press('c10ttlGoldDiss', 'btn_hall');
  }

  await client.seen('c10ttlEndlessMatching');
  await time.pass(1000);
  press('c10ttlEndlessMatching', 'btn_create');
  await client.until('a seat', () => readyView().node.active && readyView().btn_ready.active);
  press('c10ttlBfReadyView', 'btn_back');
  await client.seen('c10ttlEndlessMatching');
  // Leaving has to show in three places: the page is hidden, the client has forgotten the room,
  // and the server has no table for the player.
  expect([readyView().node.active, globalData.bfID, player().place.desk_id]).toEqual([false, 0, 0]);
  expect(problems).toEqual([]);
});

test('the result of a second match is shown, even if the connection dropped at its beginning', async () => {
  press('c10ttlNetPlay', 'fight');

  const finish = async () => {
    await client.until('the deal', () => board().game, 30);
    await client.until('rest', () => board().isAtRest, 30);
    desk().game.finish(END_REASON.time);
    await client.seen('c10ttlGoldDiss', 20);
  };

  await finish();
  // The buttons become active some time after the result appears, so the window alone isn't enough
  // to go on.
  await client.until('the way on', () => form('c10ttlGoldDiss').buttons.active);

  const stop = eventMananger.AddListener(EventName.GOLD_MATE_SUSS, () => clock.after(20, () => client.line.cut()));
  press('c10ttlGoldDiss', 'btn_goon');
  // Waits for the old game to go away first. Otherwise, the wait for the deal in finish would
  // accept the first match's board.
  await client.until('the next game', () => !board().game);
  await finish();
  stop();
});

test.each(['c10ttlMatching', 'c10ttlEndlessMatching'] as const)(
  'a player who found an opponent but missed the whole match is taken from %s to the lobby',
  async (page) => {
    press('c10ttlNetPlay', page === 'c10ttlMatching' ? 'fight' : 'endless');
    await client.seen(page);
    await time.pass(1000);
    if (page === 'c10ttlEndlessMatching') press(page, 'btn_start');
    // The heading shows that the client itself knows of the opponent. Cutting the line earlier
    // would test an ordinary search instead.
    await client.until('an opponent', () => form(page).heading.text === '匹配成功');
    // The line is cut before the match is stopped and the place emptied, so the client hears of
    // neither and has to find out after the reconnect.
    client.line.cut();
    deskOf(hall, player())!.stop();
    hall.setPlace(globalData.myUid, {});
    await client.seen('c10ttlStart', 20);
    expect(hub.uiManager.getUIVisible(page)).toBe(false);
  },
);

test('a friend room that ended while the connection was down is closed', async () => {
  press('c10ttlNetPlay', 'endless');
  await client.seen('c10ttlEndlessMatching');
  await time.pass(1000);
  press('c10ttlEndlessMatching', 'btn_create');
  await client.until('a seat', () => form('c10ttlBfReadyView')?.btn_ready.active);
  client.line.cut();
  // The room closes while the line is down, so the client can't receive the news and learns of it
  // when it connects again.
  closeRoom(hall, ownTable(hall, player())!);
  await client.seen('c10ttlStart', 20);
  expect(hub.uiManager.getUIVisible('c10ttlBfReadyView')).toBe(false);
});

test('a player can leave the page of a friend room that the server has already closed', async () => {
  press('c10ttlNetPlay', 'endless');
  await client.seen('c10ttlEndlessMatching');
  await time.pass(1000);
  press('c10ttlEndlessMatching', 'btn_create');
  await client.until('a seat', () => form('c10ttlBfReadyView')?.btn_ready.active);
  closeRoom(hall, ownTable(hall, player())!);
  // Pressed right after the room was closed, with no time for the client to react. Leaving has to
  // work although the server no longer has the room.
  press('c10ttlBfReadyView', 'btn_back');
  await client.seen('c10ttlEndlessMatching', 5);
  expect(hub.uiManager.getUIVisible('c10ttlBfReadyView')).toBe(false);
});

test('the question whether to give up a match closes when the match ends', async () => {
  press('c10ttlNetPlay', 'fight');

  const giveUp = () => board().node.find('left@/btn_giveup@')!;
  await client.until('the offer to give up', () => giveUp().active, 120);
  UIEventListener.forQuickTaps(giveUp()).click();
  await client.seen('UiHallTip');
  // The match ends while the question is still unanswered. An answer given afterwards would
  // concern a match that no longer exists.
  desk().game.finish(END_REASON.time);
  await client.seen('c10ttlGoldDiss', 20);
  expect(hub.uiManager.getUIVisible('UiHallTip')).toBe(false);
});

test('a match begins without a long wait if the connection drops just as an opponent is found', async () => {
  // Supplies plenty for the price of a match, so this test doesn't depend on what the earlier ones
  // have spent.
  addItems(hall, player(), [{ prop_id: c10_prop_id.tili, prop_num: 50 }]);
  await time.pass(1000);
  hub.deskManager.checkAndEnterGameC10ttlByRoomId(C10TTL_MODE.FIGHT);
  // Watches the server's table instead of the client's page, so the line is cut as soon as the
  // table exists, whether or not the client has heard of it.
  await client.until('the opponent', () => deskOf(hall, player()));
  client.line.cut();
  // The limit of 12 is the point of this test. Other tests allow 30 for a deal.
  await client.until('the game', () => board()?.isPlaying, 12);
  // Stops the table here, because the cleanup after each test just empties the player's place.
  deskOf(hall, player())!.stop();
});

test('a player who wins a jackpot during a match turns over its tiles when the result is shown', async () => {
  press('c10ttlNetPlay', 'fight');
  await client.until('the deal', () => board().game, 30);
  await client.until('rest', () => board().isAtRest);

  const jackpot = { reward_type: 1, reward_pool_gold: [1, 2, 3, 4], prop_num: 1, question_type: 0, question_value: 0 };
  hall.push(globalData.myUid, Hall.jackpotWon, jackpot);
  await time.pass(3000);
  // After 3 seconds, the tiles must still be hidden, so that the jackpot doesn't interrupt the
  // match.
  expect(form('uigamejackpot').seletRoot.active).toBe(false);

  // The jackpot isn't pushed again. The one received during the match has to be kept until the
  // result is shown.
  desk().game.finish(END_REASON.time);
  await client.until('the tiles', () => form('uigamejackpot').isTouchMj, 20);
});
