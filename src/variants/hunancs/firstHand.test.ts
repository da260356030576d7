/*
 * Plays this variant through the whole client and checks both the board and the windows that the
 * player sees. All tests share one client and run in order: some leave the table and enter a new
 * one, while the later ones go on at the table that the previous test left behind. Some tests play
 * through the buttons, others reach into the server's game or hand a message directly to the
 * table's `steps`. Time passes only as far as a test asks for it through `client.until`,
 * `client.seen` or `time.pass`.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../core/state/openTable.ts';
import { setSession } from '../../demo/setSession.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { tileName, tiles, tileValues } from '../../table/board/notation.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { GameDesk } from '../../table/desk/GameDesk.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { messages, requests } from './messages.ts';

const client = new WholeClient();
const { time, hall, line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

/**
 * Looked up at each call, because the tests leave tables and enter new ones. A stored object could
 * belong to an earlier table.
 */
const data = () => tableData(mjDataBase);
const ownSeat = () => data().board.seats[globalData.mySite]!;
const windowOf = (name: string) => hub.uiManager.get_loaded_ui(name as 'UiGameOper')!;
const press = (node: object) => UIEventListener.Get(node as never).onClick!(null!);

/** Makes the next hand the player's first one, which is arranged so that it wins before the first discard. */
const startWithFirstHand = () => {
  // This replaces the whole `more` object, so it has to happen before the player enters the next
  // room.
  hall.players.find(globalData.myUid)!.more = {};
};

/** Waits for a question at the table and presses its button number `at`. */
async function choose(name: WindowName, at: number): Promise<void> {
  // The visibility check comes first, so that the window's buttons are only read once it is shown.
  // A visible window isn't enough for a press: the button itself must be active, too.
  const buttons = () => hub.uiManager.getUIVisible(name) && (windowOf(name) as any).btns.children[at];
  await client.until(name, () => buttons()?.active, 120);
  press(buttons());
}

test('a player shows a win before the first discard, makes a kong that turns up two tiles, and wins with one of them', async () => {
  // The promise isn't awaited. The test follows the progress through the windows that appear, and
  // has to answer them along the way.
  void hub.deskManager.checkAndEnterGameByRoomId(1261);
  await choose('uihunancsjiapiao', 2);
  await client.until(
    'the player’s tiles',
    () => ownSeat()?.drawn.length && hub.uiManager.getUIVisible('uihunanfirsthu'),
    120,
  );

  // The badge shows the raise that was chosen with button number 2 above.
  expect(data().seatMarks(globalData.mySite).badges?.[0]?.words).toBe('漂2');
  // After the reconnect, the player is asked again whether to show the win.
  line.cut();
  await time.pass(8000);
  await choose('uihunanfirsthu', 1);
  // The open hand must be seen first. Before the win is shown, no tile has a `facing`, so the next
  // condition would be met at once and prove nothing.
  await client.until('the open hand', () => ownSeat().hand.some(({ facing }) => facing === 'up'));
  await client.until('the same hand upright', () => ownSeat().hand.every(({ facing }) => !facing), 60);
  // Replays have to show this win, too, because the others have paid for it.
  const recordedSteps = (client.desk as any).game.record.steps as { operCode: number }[];
  expect(recordedSteps.map(({ operCode }) => operCode)).toContain(messages.EARLY_WIN);

  const buttons = () => {
    const panel = windowOf('uihunancsgameoper');
    return panel?.node.active ? panel.root.children.map(({ name }) => name) : [];
  };

  await client.until('the player’s turn', () => buttons().includes('kaigang'), 60);
  expect(buttons()).toEqual(['bu', 'kaigang', 'guo']);
  press(windowOf('uihunancsgameoper').root.child('kaigang')!);
  await client.until('the opened tiles', () => buttons().includes('hu'), 60);

  const [nine, one] = tileValues('9筒 1条');
  // `declared` is 0 because `OPENED_TILES` sets it to that number; it doesn't stand for a missing
  // value here.
  expect([ownSeat().declared, ownSeat().discards.map(({ value }) => value)]).toEqual([0, [nine, one]]);
  press(windowOf('uihunancsgameoper').root.child('hu')!);
  // `beside` is filled by a win on opened tiles, so it shows that the `isGang` branch of `OPT_HU`
  // was taken.
  await client.until('the win', () => ownSeat().rows.beside);
  // 9筒 completes the hand and 1条 is placed beside it. Both must be gone from the discards, or they
  // would be on the table twice.
  expect([ownSeat().discards, ownSeat().drawn[0]!.value, ownSeat().rows.beside![0]!.value]).toEqual([[], nine, one]);

  line.cut();
  await client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 120);
  // The other tile that was turned up stays on the table, too, even after the reconnect.
  const { tiles: tilePictures } = tableClient(mjClientBase).gameDesk as GameDesk;
  expect(tilePictures.nodeOf(ownSeat().rows.beside![0]!)).toBeTruthy();
  // The pattern leaves open what stands between the points and 起手胡, so other wins may be listed
  // there.
  expect(data().currSuanfen302!.scoreArr[globalData.mySite]!.strContent).toMatch(/清一色 杠上开花:12分:.*、起手胡/);
  await time.pass(1000);
  expect(problems).toEqual([]);
});

test('a player whose connection has dropped during the search for players knows their seat after the change of seats', async () => {
  await client.leaveTable();
  void hub.deskManager.checkAndEnterGameByRoomId(1261);
  await client.seen('UiGameMatching');
  line.cut();
  await client.seen('uihunancsjiapiao');
  // The order of the players at the server's desk is the reference. The client was cut off while
  // seats could still change, so it has to learn its own seat after the reconnect.
  expect(globalData.mySite).toBe(client.desk!.players.indexOf(globalData.myUid));
});

test('auto-play also shows a win before the first discard', async () => {
  await client.leaveTable();
  startWithFirstHand();
  void hub.deskManager.checkAndEnterGameByRoomId(1261);
  await choose('uihunancsjiapiao', 0);
  tableClient(mjClientBase).cmd_506(1);
  // Nobody presses a button of `uihunanfirsthu` in this test, so the hand can only open because
  // auto-play answers the question.
  await client.until('the open hand', () => ownSeat()?.hand.some(({ facing }) => facing === 'up'), 120);
});

test('once the time to show a win before the first discard is over, the player can tap all tiles again', async () => {
  await client.leaveTable();
  startWithFirstHand();
  void hub.deskManager.checkAndEnterGameByRoomId(1261);
  await choose('uihunancsjiapiao', 0);
  // `allowed` must be set at this point. Otherwise the later check for `null`, which means that no
  // tile is blocked, would pass even if nothing had been reset.
  await client.until('the question', () => hub.uiManager.getUIVisible('uihunanfirsthu') && data().hand.allowed, 120);

  const game = client.desk!.game as any;
  // On a slow connection, the server's time limit ends before the client's.
  game.handleAnswer(globalData.mySite, requests.EARLY_WIN_CHOICE, []);
  await client.until('the player’s turn', () => tableClient(mjClientBase).offer.isOpen, 120);
  expect(data().hand.allowed).toBe(null);

  // Another player's question is only shown if the message's `flag` is 0.
  const table = tableClient(mjClientBase);
  const clock = vi.spyOn(table.gameDesk.deskLeftNum, 'startTimer');
  // The flag 1 has to come first: the window and the clock must stay untouched. Then the flag 0
  // shows the window and starts the clock exactly once. In the reverse order, the window would
  // already be open and the call already counted.
  for (const flag of [1, 0]) {
    await table.steps[messages.EARLY_WIN_OFFER]!.play!(table, {
      pSite: (globalData.mySite + 1) % 4,
      flag,
      liangpaiArr: [],
    });
    await time.pass(100);
    expect(hub.uiManager.getUIVisible('uihunanfirsthu')).toBe(!flag);
    expect(clock.mock.calls.length).toBe(flag ? 0 : 1);
  }
});

test('a player who reconnects still sees that another player is deciding about the last tile', async () => {
  const game = client.desk!.game as any;
  // Nobody answers during this test.
  const answerLater = vi.spyOn(game, 'answerLater').mockReturnValue(() => {});
  // Open questions are closed before the last tile is offered to the next seat, so that the hand
  // continues with this offer alone.
  game.questions.close();
  game.hand.offerLastTile([(globalData.mySite + 1) % 4]);
  game.continueHand();

  await client.seen('uihunancshaidi');
  line.cut();
  await time.pass(8000);
  const question = hub.uiManager.get_loaded_ui('uihunancshaidi')!;
  // A loaded window can be inactive, so finding it isn't enough. The text shows that the player is
  // waiting and isn't asked to choose.
  expect([question.node.active, question.lbtips.text]).toEqual([true, '请等待其他玩家选择海底牌...']);
  answerLater.mockRestore();
});

test('after a random change of seats, each player sits where the server says, in whatever order it lists them', async () => {
  const table = tableClient(mjClientBase);
  const uids = globalData.deskPlayers.map(({ uid }) => uid);
  // Everyone moves up one seat, and the last player goes to seat 0: the order 0, 1, 2, 3 becomes
  // 3, 0, 1, 2.
  const playerArr = uids.map((uid, site) => ({ uid, site: (site + 1) % 4 }));
  void table.steps[messages.SEATS_BY_DICE]!.play!(table, { playerArr });

  const [first, second, third, last] = uids;
  // There is no waiting before this check, so the step must change the seats at once and not only
  // after its animation.
  expect(globalData.deskPlayers.map(({ uid }) => uid)).toEqual([last, first, second, third]);
  expect(globalData.deskPlayers[globalData.mySite]!.uid).toBe(globalData.myUid);
  // Lets the rest of the step run out before the next test uses the same table.
  await time.pass(4000);
});

test('if several players win, another player’s patterns are announced at their seat', async () => {
  const table = tableClient(mjClientBase);
  const huname = ['', '', '', ''];

  huname[globalData.mySite] = '碰碰胡';
  huname[(globalData.mySite + 1) % 4] = '清一色 七对';
  void table.steps[messages.PATTERN_NAMES]!.play!(table, { huname });
  // The player's own seat has a pattern as well. Only a sign with a positive `x` proves that the
  // one of the next seat, on the right, is announced.
  await client.until('a pattern on the right', () => {
    const sign = hub.uiManager.get_loaded_ui('uigamegoldscore')?.sign.node;
    return sign?.active && sign.x > 0;
  });
});

test('if a run can be formed in several ways, its tiles are shown in order, and the claimed one is raised', async () => {
  const { OPT_CHI } = Opt_Enum_MJ;
  // After a kong, two tiles can be claimed.
  data().board.latest = { seat: (globalData.mySite + 1) % 4, tiles: tiles('3万 5万') };
  // The server lists the claimed tile second.
  const runs = ['132万', '354万', '456万'].map((run) => tileValues(run).map((paiVal) => ({ paiVal, paiflg: 0 })));
  const options = runs.map((paiArr) => ({ operCode: OPT_CHI, flgAuto: 0, paiNum: 3, paiArr }));

  const panel = (await hub.uiManager.getUiFrmPromise('uihunancsgameoper'))!;
  const answer = vi.fn();
  panel.ask_oper_select(options, answer);
  press(panel.root.child('chi')!);

  const shownTiles = panel.bgselect.children.map(({ children }) =>
    children.map((tile) => {
      // The last part of the picture's address is the tile's value, so this reads what is really
      // drawn and not what was sent.
      const value = tile.child('face')!.component(Sprite)!.picture!.address.split('/').at(-1);
      return `${tileName(Number(value))}${tile.y > 0 ? ' raised' : ''}`;
    }),
  );
  // The second run contains both claimable tiles. It was sent as 354万, so 5万 in second place is
  // the claimed one, and 3万 stays down.
  expect(shownTiles).toEqual([
    ['1万', '2万', '3万 raised'],
    ['3万', '4万', '5万 raised'],
    ['4万', '5万 raised', '6万'],
  ]);

  press(panel.bgselect.children[0]!);
  // The groups are in the order of the options, so pressing the first one must answer with the
  // first option.
  expect(answer).toHaveBeenCalledWith(options[0]);
});

test('a player who reconnects before the hand begins isn’t asked to raise the stake', async () => {
  const table = tableClient(mjClientBase);
  hideWindows('uihunancsjiapiao');
  data().init();
  const playerData = globalData.deskPlayers.map(() => ({ piao: 0, state: 0, IsKaiGang: 0 }));

  // The message is the same both times, so only the state of the desk decides. `waiting` comes
  // first, because nothing closes the window once `playing` has opened it.
  for (const state of [DeskState.waiting, DeskState.playing]) {
    setSession({ deskStateType: state });
    table.steps[messages.Reconect_SELF]!.play!(table, { playerData });
    await time.pass(500);
    expect(hub.uiManager.getUIVisible('uihunancsjiapiao')).toBe(state === DeskState.playing);
  }
});
