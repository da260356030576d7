/*
 * Plays the buy-tiles game with the whole client against a local hall, whose coins, chances and
 * action handler the tests read or change directly. Most steps start a move without awaiting it,
 * let time pass, and then compare the client's logic, the board, the windows and the player's
 * coins. The tests share one client and one player, so their order matters: the second begins at
 * the table that the first leaves waiting for a start, and the last needs the game that the third
 * leaves running.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { chances, kinds } from '../../../localhall/activities/buyTiles.ts';
import { Session } from '../../../localhall/tables/Session.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { preloadRequested } from '../../engine/assets/preloading.ts';
import { clock } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { handOf, isHandOpen } from '../../table/board/Board.ts';
import { NO_TILE } from '../../table/board/HandState.ts';
import { tileValues } from '../../table/board/notation.ts';
import { PASS_WIN_QUESTION } from '../../table/client/mjDataBase.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { handFace } from '../../table/tileFaces.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { maipai_action_type as Action } from './actions.ts';
import { CONCEALED_KONG } from './MaipaiHuCheck.ts';
import { maipaimjClient } from './maipaimjClient.ts';
import { removeOne, TILE_VALUES } from './wall.ts';

const whole = new WholeClient();
const { time, hall, line, problems } = whole;
const until = whole.until.bind(whole);

/** The action whose next response is lost with the connection. */
let lostAction = 0;

beforeAll(async () => {
  const kind = kinds[ActiveType.ActTypeMaiPai]!;
  const act = kind.act!;

  // The real handler runs before the line is cut, so the server has already charged or paid when
  // the response gets lost. Resetting `lostAction` first lets the repeated request through.
  kind.act = (server, player, fields) => {
    const answer = act(server, player, fields);
    if (fields.action_type === lostAction) {
      lostAction = 0;
      line.cut();
    }
    return answer;
  };
  await whole.start();
});
afterAll(() => whole.stop());

const logic = () => hub.maipaiLogic;
const client = () => tableClient(maipaimjClient);
const main = () => hub.uiManager.get_loaded_ui('uimaipaimjMain')!;
const coins = () => hall.players.find(globalData.myUid)!.user.gold_bean;
const isShown = (name: WindowName) => hub.uiManager.getUIVisible(name);
const waitForStart = () => until('the start', () => isShown('uimaipaimjMain') && main().btn_startGame.active);
/**
 * The button alone isn't enough: a payment may still be running, or the client may not be logged
 * in again after a cut line, and a purchase would then fail.
 */
const waitForNextTile = () =>
  until('the next tile', () => main().btn_getCard.active && !client().isPaying && globalData.loginState);

function choose(code: number): void {
  const panel = hub.uiManager.get_loaded_ui('uigameoper_maipaimj') as any;
  panel.pressButton(panel.optionsOf({ codes: [code] }));
}

async function startGame(): Promise<void> {
  // Neither call is awaited, so the second one begins while `isPlaying` is still false and the
  // first payment is under way.
  void client().sendStartGame();
  // A second tap must not pay again.
  void client().sendStartGame();
  await time.pass(9000);
}

/** Continues the game with this hand, and with all other tiles in the wall. */
async function continueWith(hand: number[], left = 10): Promise<void> {
  // Starts from four copies of each kind and takes out the hand, so that no tile exists more than
  // four times.
  const wall = TILE_VALUES.flatMap((kind) => [kind, kind, kind, kind]);
  for (const value of hand) removeOne(wall, value);
  Object.assign(logic(), { allPaiData: wall, handpaiData: hand, gangpaiData: [], dachupaiData: [], leavelPai: left });
  // The save must come before the table is requested, because `requestFullTable` replaces the
  // client's data with whatever the server has stored.
  client().sendSaveGameData();
  await time.pass(500);
  client().requestFullTable();
  await time.pass(3000);
}

async function rejoinGame(): Promise<boolean> {
  const returning = logic().returnToGame();
  await time.pass(2000);
  return returning;
}

/**
 * Sorted by number, because the board and the logic may hold the same tiles in a different order.
 * Kongs are left out.
 */
const tableTiles = () => {
  const seat = client().board.seats[0]!;
  return [...handOf(seat), ...seat.discards].map(({ value }) => value).sort((a, b) => a - b);
};

test('lost responses don’t make the player pay twice, and the game continues to its win', async () => {
  const requested = new Set<unknown>();
  // Must listen before the table is entered, or the first requests would be missed.
  const stop = preloadRequested.on((asset) => void requested.add(asset));

  hub.maipaiLogic.enterGame(4145001, 1120, true);
  await waitForStart();
  stop();
  // The tile faces must be loaded before the first hand is dealt, and the win button before the first win.
  expect(requested).toContain(handFace);
  expect(requested).toContain(pictureAt('art://tiles/op-hu'));

  const initialCoins = coins();
  // The server carries out the first start, but the client never learns of it and stays out of the
  // game. The second start must deliver the hand while the total cost remains 1000.
  lostAction = Action.start;
  await startGame();
  expect(client().isPlaying).toBe(false);
  await startGame();
  expect([client().isPlaying, initialCoins - coins(), logic().handpaiData.length]).toEqual([true, 1000, 14]);

  void client().discard(logic().handpaiData[0]!);
  await waitForNextTile();
  lostAction = Action.maipai;

  // The first purchase returns false although its 200 coins are gone, which makes 1200 with the
  // start. The second returns the tile for the same 1200. The count of 80 at the start of both
  // rounds shows that the lost purchase took nothing from the wall.
  for (const bought of [false, true]) {
    expect(client().data.commonPlaces.size).toBe(80);
    const buying = client().buyTile();
    await time.pass(9000);
    expect([await buying, initialCoins - coins()]).toEqual([bought, 1200]);
  }
  // The bought tile has left the wall.
  expect(client().data.commonPlaces.size).toBe(79);

  expect(tableTiles()).toEqual([...logic().handpaiData, ...logic().dachupaiData].sort((a, b) => a - b));

  // After a kong, the replacement tile is drawn and paid for automatically. From now on, every tile that is drawn for a
  // ready hand wins, as soon as the player has bought enough tiles.
  chances.tiles = 1;
  // A full hand of 14 tiles. The kong takes the four 1条 and leaves 234567条, 888筒 and a single 东,
  // so the replacement tile can win only as a second 东.
  await continueWith(tileValues('1111234567条 888筒 东'));
  // While the kong is offered, the list of winning tiles appears above the buttons, which would otherwise cover it.
  const waits = hub.uiManager.get_loaded_ui('uimaipaiTing')!;
  waits.click_tingByval(tileValues('东')[0]!);
  // `y` is the middle of the list, so half of its height is subtracted to get the lower edge.
  // Larger values are higher on the screen.
  const lowerEdge = waits.tingroot.y - transformOf(waits.tingroot).height / 2;
  expect(lowerEdge).toBeGreaterThan(hub.uiManager.get_loaded_ui('uigameoper_maipaimj')!.root.y);
  waits.click_tingByval(NO_TILE);

  const equippedEffect = 3_000_002;
  hub.userManager.getLocalUserData(globalData.myUid).eff_gocard = equippedEffect;
  choose(Opt_Enum_MJ.OPT_AGANG);
  // The player has equipped an animated figure, which announces the kong instead of the usual sign.
  expect(main().effroot.child('sign')?.child('figure')).toBeTruthy();
  await until('the tile for the kong', () => logic().gangpaiData.length === 1 && logic().isFull);
  // Drawing the replacement tile must not overwrite the record that the last move was a kong.
  expect(logic().lastId).toBe(CONCEALED_KONG);
  // 13 tiles with four complete sets and a single 东, so the hand can buy at once and wins with
  // another 东.
  await continueWith(tileValues('123456条 234筒 888筒 东'));

  for (let buys = 0; buys < 4 && !logic().checkHu(); buys++) {
    void client().buyTile();
    await time.pass(3000);
    // Stops before the discard, which would throw the winning tile away. Any other bought tile is
    // discarded, so the hand waits for 东 again.
    if (logic().checkHu()) break;
    void client().discard(logic().lpaiVal);
    await waitForNextTile();
  }

  await until('the offer', () => isShown('uigameoper_maipaimj'));
  // Neither the pass button nor a tap on a tile may give up the win without asking.
  const touchTile = () => (client().gameDesk as any).input.playTile(client().board.seats[0]!.hand[0]);
  for (const pass of [() => choose(Opt_Enum_MJ.OPT_GUO), touchTile]) {
    pass();
    await whole.seen('UiHallTip');
    const tip = hub.uiManager.get_loaded_ui('UiHallTip')!;
    expect(tip.lbmsg.text).toContain(PASS_WIN_QUESTION);
    // Answering no must keep the full hand and leave the buttons open, so the second way of
    // passing starts from the same state as the first.
    (tip as any).nocallback(1);
    await time.pass(500);
    expect([logic().isFull, isShown('uigameoper_maipaimj')]).toEqual([true, true]);
  }

  // The expected payout is worked out before the win is declared, because showing the win already
  // changes the logic's count of wins.
  const coinsBeforeWin = coins();
  const times = logic().getAllHuTimes();
  const reward = Session.rows[0]!.Base_score;

  // The server pays, but the client gets no rewards and offers the win again. Declaring it a
  // second time must open the result without raising the coins further.
  lostAction = Action.hupai;
  choose(Opt_Enum_MJ.OPT_HU);
  await time.pass(9000);
  expect([isShown('uigameoper_maipaimj'), coins() - coinsBeforeWin]).toEqual([true, reward * times]);
  choose(Opt_Enum_MJ.OPT_HU);
  await until('the result', () => isShown('uimaipaimjDiss'));
  expect(coins() - coinsBeforeWin).toBe(reward * times);
  // The whole winning hand has been laid down, not only the tile that completed it.
  expect(isHandOpen(client().board.seats[0]!)).toBe(true);
  hub.uiManager.get_loaded_ui('uimaipaimjDiss')!.closeDiss();
  await waitForStart();
  expect(main().label_lianxucount.text).toBe('1次');
}, 60_000);

test('the last tile ends a game without a win, and a player who has left a game returns to it', async () => {
  await startGame();

  // A phone's back button must neither leave the page nor end the hand.
  const back = { taken: false };
  keys.back.emit(back);
  expect([back.taken, client().isPlaying]).toEqual([true, true]);
  void client().discard(logic().handpaiData[0]!);
  await waitForNextTile();

  // A copy, so that later changes to the logic's own array can't affect the comparison.
  const hand = [...logic().handpaiData];
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await until('the hall', () => hub.scenceManager.isInHall());
  expect(await rejoinGame()).toBe(true);
  await until('the hand', () => isShown('uimaipaimjMain') && main().btn_getCard.active);
  // 13 tiles in the hand and one discard make 14.
  expect([logic().handpaiData, tableTiles().length]).toEqual([hand, 14]);
  // Without a response the state of the game is unknown, so it must not count as ended.
  lostAction = Action.get_gamedata;
  client().requestFullTable();
  await time.pass(9000);
  expect([client().isPlaying, logic().handpaiData, tableTiles().length]).toEqual([true, hand, 14]);
  // These 13 tiles are all different and far from complete, so no tile can win, even though
  // `chances.tiles` is still 1 from the first test. With one tile left, the next purchase ends the
  // game.
  await continueWith(tileValues('1357条 2468筒 东南西北 9条'), 1);
  void client().buyTile();
  await until('the end', () => isShown('uimaipaimjDiss'));
  hub.uiManager.get_loaded_ui('uimaipaimjDiss')!.closeDiss();
  await waitForStart();
  await startGame();
  (main() as any).giveUp();
  await whole.seen('UiHallTip');
  (hub.uiManager.get_loaded_ui('UiHallTip') as any).okcallback(0);
  await waitForStart();
  // A game that was given up can't be rejoined, and the streak of one win from the first test is
  // gone.
  expect([await rejoinGame(), main().label_lianxucount.text]).toEqual([false, '0次']);
  expect(problems.filter(([level]) => level === 'error')).toEqual([]);
}, 60_000);

test("reporting the end of a game twice doesn't end the next game", async () => {
  await startGame();
  await continueWith(tileValues('1357条 2468筒 东南西北 9条'), 1);

  // Bound before the spy is installed, so that messages can still reach the real method.
  const send = hub.msgHelper.sendMsg.bind(hub.msgHelper);
  const sendSpy = vi
    .spyOn(hub.msgHelper, 'sendMsg')
    .mockImplementation((key, module, message: any, answer, ...rest) => {
      if (message.action_type !== Action.exit) return send(key, module, message, answer, ...rest);
      // Only the first report of the end is tampered with. It reaches the server, but its answer
      // is dropped and replaced by an error after five seconds, so the client reports the end
      // again through the restored method.
      sendSpy.mockRestore();
      clock.after(5000, () => answer?.({ __retErr: 1 } as never));
      return send(key, module, message, () => {}, ...rest);
    });

  void client().buyTile();
  await until('the end', () => isShown('uimaipaimjDiss'));
  hub.uiManager.get_loaded_ui('uimaipaimjDiss')!.closeDiss();
  await waitForStart();
  await startGame();
  void client().discard(logic().handpaiData[0]!);
  await waitForNextTile();
  // The purchase succeeds only if the repeated report arrived before the new start; otherwise it
  // would have ended this game. Time has to pass alongside, because the purchase waits for the
  // response and the move.
  expect(await Promise.all([client().buyTile(), time.pass(3000)])).toEqual([true, undefined]);
}, 60_000);

test('after a reconnect, a player leaves a game that the server has ended, without saving it again', async () => {
  // The game of the last test is still running.
  const kind = kinds[ActiveType.ActTypeMaiPai]!;
  const player = hall.players.find(globalData.myUid)!;
  // Calls the handler directly, so the client isn't told that its game is over.
  kind.act!(hall, player, { action_type: Action.exit } as never);

  // Installed after the exit above, so that only the client's own actions are recorded.
  const actSpy = vi.spyOn(kind, 'act');
  line.cut();
  await until('the hall', () => hub.scenceManager.isInHall());
  const actions = actSpy.mock.calls.map(([, , { action_type }]) => action_type);
  expect(actions).toContain(Action.get_gamedata);
  // The client still holds the tiles of the ended game, and saving them would send that game back
  // to the server.
  expect(actions).not.toContain(Action.save_gamedata);
}, 60_000);
