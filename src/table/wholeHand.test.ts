import { afterAll, afterEach, beforeAll, expect, onTestFinished, test } from 'vitest';
import { deskOf } from '../../localhall/Desk.ts';
import { balanceIn } from '../../localhall/handlers/coinDesks.ts';
import type { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { differencesDuringHand, roomNameOf } from '../../testing/readTable/duringHand.ts';
import { type KnownSeat, knownSeats } from '../../testing/readTable/KnownSeat.ts';
import { differencesInRows, resultWindows } from '../../testing/readTable/resultRows.ts';
import { WatchedHand } from '../../testing/readTable/WatchedHand.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { DeskState } from '../core/state/DeskState.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient, tableData } from '../core/state/openTable.ts';
import { sleep } from '../core/timers/sleep.ts';
import { Hall } from '../core/wire/hallMessages.ts';
import { app } from '../engine/app.ts';
import { nodesAt } from '../engine/touch/hits.ts';
import { hub } from '../hub.ts';
import { request } from '../net/request.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import type { WindowName } from '../ui/forms/Forms.ts';
import { hideWindows } from '../ui/forms/hideWindows.ts';
import { openForm } from '../ui/forms/showForm.ts';
import { type Board, COVERED_FLAG, handOf, type Tile } from './board/Board.ts';
import { tileValues } from './board/notation.ts';
import { mjClientBase } from './client/mjClientBase.ts';
import { mjDataBase } from './client/mjDataBase.ts';
import { hideDetails } from './client/showDetails.ts';
import { openDeskRecord } from './coins/openDeskRecord.ts';

const client = new WholeClient();
const { time, hall, line, problems } = client;
const until = client.until.bind(client);
const seen = client.seen.bind(client);

beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const data = () => tableData(mjDataBase);
const player = () => hall.players.find(globalData.myUid)!;
const referee = () => ((deskOf(hall, player()) as any)?.game as MahjongDesk)?.hand;

/** Returns the values of the tiles. Tiles that lie face down have the value 0, because only their owner knows them. */
const knownValues = (tiles: readonly Tile[]) => tiles.map(({ value, flag }) => (flag === COVERED_FLAG ? 0 : value));

const values = (tiles: readonly Tile[]) => tiles.map(({ value }) => value);
const sorted = (tiles: readonly Tile[]) => values(tiles).sort((a, b) => a - b);

/** Returns the part of a board that the player may know. */
function visibleBoard(board: Board, wall: number, site: number): unknown {
  return {
    wall,
    wild: board.wild,
    hand: sorted([...board.seats[site]!.hand, ...board.seats[site]!.drawn]),
    seats: board.seats.map(({ hand, drawn, discards, melds, rows }) => ({
      count: hand.length + drawn.length,
      discards: knownValues(discards),
      won: values(rows.won ?? []),
      melds: melds.map(({ code, tiles }) => [code, tiles.length]),
    })),
  };
}

/** Whether client and server have the same tiles. Also true if no hand is being played, so that none can differ. */
function hasSameTiles(): boolean {
  const hand = referee();
  if (!hand || hand.outcome) return true;

  const { mySite } = globalData;
  const { board } = data();
  const shownTiles = visibleBoard(board, board.wall, mySite);
  const serverTiles = visibleBoard(hand.board, hand.tilesLeft, mySite);
  return JSON.stringify(shownTiles) === JSON.stringify(serverTiles);
}

/**
 * How far each player has raised the stake; empty if nobody has. In that case, a replay doesn't show whether the game
 * has raises at all.
 */
const actualRaises = () => (data().raises.some((raise) => raise > 0) ? data().raises : []);

/** The text next to a player who hasn’t raised the stake begins with this. Replays leave it out. */
const NOT_RAISED = '不';

/** The marks next to each player, without the warning light, which only matters while the hand is being played. */
const marksOfSeats = () =>
  data().board.seats.map((_, seat) => {
    const { badges = [], ...marks } = data().seatMarks(seat);
    return { ...marks, glows: false, badges: badges.filter(({ words }) => !words.startsWith(NOT_RAISED)) };
  });

const isSettlementOpen = () => hub.uiManager.getUIVisible('uiGamediss');

/** Enters a room and waits until the tiles are dealt and somebody has to move. */
async function sitDown(room: number): Promise<void> {
  void hub.deskManager.checkAndEnterGameByRoomId(room);
  await waitForFirstTurn();
}

/** Enters a room and switches to auto-play. */
async function playRoom(room: number): Promise<void> {
  await sitDown(room);
  requestAutoPlay();
}

async function startAutoPlay(): Promise<void> {
  await waitForFirstTurn();
  requestAutoPlay();
}

const requestAutoPlay = () => hub.uiManager.get_loaded_ui('UiGameMain')!.requestAutoPlay();

async function waitForFirstTurn(): Promise<void> {
  const hasStarted = () => {
    // Players who play a game for the first time see its introduction first.
    if (hub.uiManager.getUIVisible('uigameguidepop')) hub.uiManager.HideFrm('uigameguidepop');
    return referee()?.openChoices.size && data().board.wall > 0;
  };

  await until('the first turn', hasStarted, 90);
}

/** The tiles on the table at the end of the hand. Of concealed kongs, only the last tile is known. */
const tableTiles = ({ seats } = data().board) =>
  seats.map(({ discards, melds, rows }) => {
    const knownMeldTiles = melds.flatMap(({ tiles }) => (tiles[0]!.flag === COVERED_FLAG ? tiles.slice(-1) : tiles));
    return [...knownValues(discards), ...values(knownMeldTiles), ...values(rows.won ?? [])].join();
  });

/** After a reconnect, the list of tiles that the hand waits for may only return with the next discard. */
const LATE_AFTER_RECONNECT = /^waits/;

const subjectOf = (difference: string) => difference.split(':')[0];

/**
 * Lets time pass until the player reads nothing wrong next to the tiles, because the client shows each move a little
 * later than the server makes it. Returns what was wrong for seconds, even if the hand has ended meanwhile.
 */
async function lastingDifferences(watched: WatchedHand | null): Promise<string[]> {
  const findDifferences = () => {
    const desk = deskOf(hall, player());
    const isHandOver = !desk?.isPlaying || !!referee().outcome;
    if (isHandOver) return null;

    const differences = differencesDuringHand(desk, globalData.myUid);
    if (watched) return [...differences, ...watched.findDifferencesInWaits()];
    return differences.filter((text) => !LATE_AFTER_RECONNECT.test(text));
  };

  let lasting: string[] = [];
  for (let polls = 0; polls < 100; polls++) {
    const differences = findDifferences();
    const isHandOver = !differences;
    if (isHandOver) return polls > 40 ? lasting : [];
    if (!differences.length) return [];

    // The numbers in a difference change while the hand goes on.
    const isLasting = (text: string) => lasting.some((earlier) => subjectOf(earlier) === subjectOf(text));
    lasting = polls ? differences.filter(isLasting) : differences;
    await time.pass(100);
  }
  return lasting;
}

/** Fails if there are differences, and names the game and the room in front of each. */
function expectNone(room: number, differences: readonly string[]): void {
  expect(differences.map((text) => `${roomNameOf(room)}, room ${room}: ${text}`)).toEqual([]);
}

/** Lists what is wrong in the settlement, and in the details that one of its buttons opens. */
async function differencesInSettlement(seats: readonly KnownSeat[], stake: number): Promise<string[]> {
  const differencesInOpenWindows = () => resultWindows().flatMap((window) => differencesInRows(window, seats, stake));
  // The balances count up to their new values, and the patterns may arrive after the settlement has opened.
  await time.pass(3000);
  const differences = differencesInOpenWindows();

  const { btndetail } = hub.uiManager.get_loaded_ui('uiGamediss')!;
  if (!btndetail.active) return differences;
  UIEventListener.Get(btndetail).onClick!(null!);
  await time.pass(1000);
  differences.push(...differencesInOpenWindows());
  hideDetails();
  return differences;
}

test.each([
  ['at a standard table', 1011, 0],
  ['in a game with a wild tile', 1021, 0],
  ['in a game with a discarded wild tile that restricts the other players', 1031, 0],
  ['in a game with a discarded wild tile that restricts the other players, with many disconnects', 1031, 7],
  ['in a game with declared ready hands', 2101, 0],
  ['in a game with declared ready hands, with disconnects', 2101, 4],
  ['in a game with declared ready hands and a wild tile, with disconnects', 2111, 5],
  ['in a game where all winds can be wild', 2121, 0],
  ['in a game where all winds can be wild, with disconnects', 2121, 4],
  ['in a game where ready hands can be declared at a level that raises the score', 2131, 0],
  ['in a game where ready hands can be declared at a level that raises the score, with disconnects', 2131, 4],
  ['in a game with wins that can be declined', 2141, 0],
  ['in a game with wins that can be declined, with disconnects', 2141, 5],
  ['in a game with bird tiles drawn after a win', 2201, 0],
  ['in a game with bird tiles drawn after a win, with disconnects', 2202, 5],
  ['in a game with flowers', 2211, 0],
  ['in a game with flowers, with disconnects', 2212, 4],
  ['in a game with kongs that win at once', 2221, 0],
  ['in a game with kongs that win at once, with disconnects', 2222, 5],
  ['in a game with tiles laid aside to raise the score', 2231, 0],
  ['in a game with tiles laid aside to raise the score, with disconnects', 2232, 4],
  ['in a game where tiles laid aside raise the score and winners leave the hand', 2241, 0],
  ['in a game where tiles laid aside raise the score and winners leave the hand, with disconnects', 2241, 5],
  ['in a game where tiles laid aside raise the score and the first win ends the hand, with disconnects', 2242, 5],
  ['in a game with kongs that turn up tiles', 1261, 0],
  ['in a game with kongs that turn up tiles, with disconnects', 1261, 4],
  ['in a game with a wild tile and with kongs that turn up tiles, with disconnects', 1262, 5],
  ['in a game with chicken tiles, which bring extra points', 1263, 0],
  ['in a game with chicken tiles (bonus tiles) and a wild tile, with disconnects', 1264, 5],
  ['in a game with hands laid open', 1201, 0],
  ['in a game with hands laid open, with disconnects', 1201, 4],
  ['in a game with hands laid open, where equal dice double all wins', 1211, 0],
  ['in a game with hands laid open, where equal dice double all wins, with disconnects', 1211, 5],
  ['in a game with hands laid open, where each player’s minimum win is shown, with disconnects', 1221, 5],
  ['in a simpler game with hands laid open, with disconnects', 1236, 4],
  ['in a game with flag tiles, and with bounty tiles, which double a win', 1231, 0],
  ['in a game with flag tiles, and with bounty tiles, which double a win, with disconnects', 1231, 5],
  ['in a game with two players', 2301, 0],
  ['in a game with two players, with disconnects', 2301, 4],
  ['in a blood battle', 1001, 0],
  ['in a blood battle, with disconnects', 1001, 4],
  ['in a blood battle for the second currency', 1101, 0],
  ['in a blood battle to the last tile', 1041, 0],
  ['in a blood battle to the last tile, with disconnects', 1041, 5],
  ['in a game with treasure tiles, where players who have paid a lot can multiply a win with a card', 1051, 0],
  [
    'in a game with treasure tiles, where players who have paid a lot can multiply a win with a card, with disconnects',
    1051,
    5,
  ],
  ['in a game with animal tiles, where lit stars multiply wins, with disconnects', 1061, 5],
  ['in a game with star sign tiles, with disconnects', 1071, 5],
  ['in a game with element cards, which improve a player’s draws and payments', 2311, 0],
  ['in a game with element cards, which improve a player’s draws and payments, with disconnects', 2311, 5],
])(
  'throughout a hand, client and server have the same tiles %s; if the game has replays, the replay of the hand ends with the same tiles and marks',
  async (_, room, cutInterval) => {
    const balance = balanceIn(player(), room);
    // If the connection isn't cut, the test makes the player's moves and compares everything that the player sees.
    // Otherwise, auto-play makes the moves.
    const watched = cutInterval ? null : new WatchedHand(hall, globalData.myUid);
    onTestFinished(() => watched?.stop());
    await sitDown(room);

    const isRecorded = globalData.getMjconfig()?.isreplay;
    const desk = deskOf(hall, player())!;
    const hand = referee();
    const seats = knownSeats(desk, hand, globalData.myUid);
    if (watched) watched.play(desk);
    else requestAutoPlay();

    for (let step = 1; !isSettlementOpen(); step++) {
      if (step > 300) throw new Error('the hand has no end');

      const mustCut = cutInterval > 0 && step % cutInterval === 0;
      if (mustCut && deskOf(hall, player())?.isPlaying) {
        // This also covers disconnects while the whole table is being fetched.
        globalData.gameClient!.requestFullTable();
        line.cut();
      }

      await time.pass(2000);
      // A great hand is celebrated until the player continues.
      if (hub.uiManager.getUIVisible('uigameBigHu')) hub.uiManager.get_loaded_ui('uigameBigHu')!.openSettlement();
      if (step % 5 === 0) {
        await until('the same table', hasSameTiles, 30);
        expectNone(room, await lastingDifferences(watched));
      }
    }

    // The settlement may only just have opened, so its content needs a moment to appear.
    await time.pass(200);
    watched?.stop();
    const differences = watched?.findDifferences(desk, hand) ?? [];
    expectNone(room, [...differences, ...(await differencesInSettlement(seats, desk.stake))]);

    const records = hub.goldRecordService.getFightHistory({ target_user_id: globalData.myUid });
    await time.pass(200);
    expect((await records)!.game_record_list[0]).toMatchObject({
      room_id: room,
      score: balanceIn(player(), room) - balance,
    });

    const before = [data().board.wild, actualRaises(), tableTiles(), marksOfSeats()];
    hub.uiManager.get_loaded_ui('uiGamediss')!.back_hall();
    await until('the hall', () => {
      // Once a day, players who leave a table are offered another game before they reach the hall.
      const offer = hub.uiManager.get_loaded_ui('uiSecondCoinTips');
      if (offer?.node.active) UIEventListener.Get(offer.btnno).onClick!(null!);
      return hub.scenceManager.isInHall();
    });
    expect(problems).toEqual([]);
    if (!isRecorded) return;

    hub.deskManager.toGlodGameReplay((await records)!.game_record_list[0]!);
    await until('the end of the replay', () => hub.uiManager.get_loaded_ui('uibfPause')?.btn_restart.active, 600);
    expect([data().board.wild, actualRaises(), tableTiles(), marksOfSeats()]).toEqual(before);
    UIEventListener.Get(hub.uiManager.get_loaded_ui('uibfPause')!.btn_back).onClick!(null!);
    await until('the hall again', () => hub.scenceManager.isInHall());
    expect(problems).toEqual([]);
  },
);

test.each([0, 800, 1600, 4000])(
  'a hand starts normally if the connection drops %i ms after the player has reached the table',
  async (delay) => {
    void hub.deskManager.checkAndEnterGameByRoomId(1011);
    client.read.length = 0;
    await until('the table', () => hub.scenceManager.isInGamesceen());
    await time.pass(delay);
    line.cut();
    await startAutoPlay();
    // The player must not see any notice, for example that the game has ended.
    expect([client.read, problems]).toEqual([[], []]);
  },
);

test.each([1011, 1041, 2301])(
  'the settlement is shown even if the connection drops just as it is sent, in room %i',
  async (room) => {
    await playRoom(room);

    const desk = deskOf(hall, player())!;
    const end = desk.endHand.bind(desk);

    desk.endHand = (scores) => {
      line.cut();
      end(scores);
    };

    await until('the settlement', isSettlementOpen, 900);
    await time.pass(5000);
    expect([isSettlementOpen(), player().place.desk_id, problems]).toEqual([true, 0, []]);
  },
);

test.each([1001, 1041, 1261, 1263])(
  'the settlement names the patterns of the hands even if the player has reloaded the page at the end of the hand, in room %i',
  async (room) => {
    await playRoom(room);
    // The server also sends the patterns if nobody has won, as empty texts.
    await until('the patterns', () => data().currSuanfen302, 900);

    await client.reload();
    await until('the settlement', isSettlementOpen);
    expect(data().currSuanfen302).not.toBe(null);
  },
);

test('a player who reconnects just as a hand ends sees its final tiles', async () => {
  await playRoom(1011);

  const hand = referee();
  const game = deskOf(hall, player())!.game as any;
  const end = game.endHand.bind(game);

  game.endHand = () => {
    line.cut();

    // Ends the hand right after the client has logged in again, but before it requests the whole table.
    const welcome = hall.handlers.completeLogin!;
    hall.handlers.completeLogin = (call) => {
      hall.handlers.completeLogin = welcome;
      time.after(10, end);
      return welcome(call);
    };
  };
  await until('the settlement', isSettlementOpen, 900);

  const handValues = ({ seats }: Board) => seats.map((seat) => sorted(handOf(seat)));
  expect([handValues(data().board), tableTiles(), problems]).toEqual([
    handValues(hand.board),
    tableTiles(hand.board),
    [],
  ]);
});

test('a great win is shown with a camera move, then the settlement opens', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1021);
  await until('the desk', referee);
  // The banker's hand is ready to win with any bamboo tile, and soon draws one.
  Object.assign((referee() as any).wall, { draws: { [referee().banker]: tileValues('1112345678999条 东 5条') } });
  await startAutoPlay();
  // The camera only moves over great hands, so every winning hand counts as one here, whatever its name.
  data().bigHuType.has = () => true;
  await seen('uiGameCameraShow', 900);

  const cameraNode = app.scene.root.find('camera_root/center')!;
  expect(cameraNode.active).toBe(true);

  // The seats are hidden, so a tap must not reach one and open a profile over the camera move.
  const { bg } = hub.uiManager.get_loaded_ui('uiGameCameraShow')!;
  const seat = hub.uiManager.get_loaded_ui('UiGameUser')!.node.child('seat1')!;

  expect(nodesAt(seat.worldPosition).next().value).toBe(bg.child('dark'));
  await until('the end of the film', () => !hub.uiManager.getUIVisible('uiGameCameraShow') && !cameraNode.active, 12);
  await until('the settlement', isSettlementOpen);
  expect(problems).toEqual([]);
});

test('a great hand is celebrated before the settlement and can be shared, and the tiles of a jackpot can be turned over one by one', async () => {
  await playRoom(1011);
  data().dahuData = { huname: '清一色', extra_data: '清一色 自摸 ' };
  await seen('uigameBigHu', 900);
  await time.pass(2000);
  const celebration = hub.uiManager.get_loaded_ui('uigameBigHu')!;
  expect([isSettlementOpen(), celebration.btnShare.active]).toEqual([false, true]);

  const jackpot = { reward_type: 2, reward_pool_gold: [1, 2, 3, 4], prop_num: 2, question_type: 1, question_value: 0 };
  hall.push(globalData.myUid, Hall.jackpotWon, jackpot);

  const game = hub.uiManager.get_loaded_ui('uigamejackpot')!;
  await until('the tiles', () => game.isTouchMj);

  for (const at of game.list.children.keys()) {
    game.touch(at);
    await time.pass(1000);
  }

  await until('the reward', () => game.rewardRoot.active);
  game.hide();
  celebration.openSettlement();
  await until('the settlement', isSettlementOpen);
  expect(problems).toEqual([]);
});

test('if the connection drops while a great hand is being celebrated, the settlement replaces the celebration', async () => {
  await playRoom(1011);
  data().dahuData = { huname: '清一色', extra_data: '清一色 自摸 ' };
  await seen('uigameBigHu', 900);
  line.cut();
  await until('the settlement', isSettlementOpen);
  expect(hub.uiManager.getUIVisible('uigameBigHu')).toBe(false);
});

test('a jackpot won at the previous desk doesn’t cover the new hand, but appears with its settlement', async () => {
  await playRoom(1014);

  const jackpot = { reward_type: 1, reward_pool_gold: [1, 2, 3, 4], prop_num: 1, question_type: 0, question_value: 0 };
  hall.push(globalData.myUid, Hall.jackpotWon, jackpot);
  await time.pass(4000);

  const game = hub.uiManager.get_loaded_ui('uigamejackpot')!;
  expect([isSettlementOpen(), game.seletRoot.active]).toEqual([false, false]);
  await until('the settlement', isSettlementOpen, 900);
  await until('the tiles', () => game.isTouchMj);
  game.initLayer();
  // A jackpot that arrives during the settlement is shown immediately.
  hall.push(globalData.myUid, Hall.jackpotWon, jackpot);
  await until('the other tiles', () => game.isTouchMj, 8);
  expect(problems).toEqual([]);
});

test('closing all activity windows also closes the red envelope game that the player has opened', async () => {
  await playRoom(1011);
  const isOpen = () => hub.uiManager.getUIVisible('UiActGameHongbao');
  await openForm('UiActGameHongbao', { act_id: 0 });
  expect(isOpen()).toBe(true);
  hub.activityManager.hideAllActUi();
  await until('the red envelope to close', () => !isOpen());
});

test('the next hand doesn’t wait for a player who has missed the end of the last one', async () => {
  await playRoom(1014);

  const desk = deskOf(hall, player())!;
  const end = desk.endHand.bind(desk);

  desk.endHand = (scores) => {
    line.cut();
    end(scores);
  };

  await until('the end', () => desk.hand === 2, 900);
  await until('the next hand', () => referee()?.board.seats.some(({ hand }) => hand.length), 12);
  expect(problems).toEqual([]);
});

test('a hand that has started while the player was disconnected isn’t covered by windows of the last one', async () => {
  await playRoom(1014);
  await until('the settlement', isSettlementOpen, 900);
  // Stops the countdown to the next hand, because the settlement would close when it ends.
  hub.uiManager.get_loaded_ui('uiGamediss')!.unscheduleAll();
  await openForm('UiActGameHongbao', { act_id: 0 });
  hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.show(1, 0));

  const hasStarted = () => {
    line.cut();
    return referee()?.board.seats.some(({ discards }) => discards.length);
  };

  await until('the next hand', hasStarted, 120);
  await until('its tiles', () => data().board.wall > 0);
  await time.pass(1000);

  const openForms = (['uiGamediss', 'UiActGameHongbao', 'uiGamegoldflytip'] as const).filter((name) =>
    hub.uiManager.getUIVisible(name),
  );
  expect([openForms, problems]).toEqual([[], []]);
});

test('after some hands, the player can turn over a card with a prize in front of the settlement', async () => {
  player().more.handEnvelopes = { 1011: { step: 0, hands: 2 } };
  await playRoom(1011);
  await until('the settlement', isSettlementOpen, 900);
  // The red envelope waits until the player has closed the details of the hand.
  UIEventListener.Get(hub.uiManager.get_loaded_ui('uiGamediss')!.btndetail).onClick!(null!);
  await time.pass(6000);
  hideDetails();
  await until('the red envelope', () => {
    // A jackpot and a new rank can be won in any hand, and are shown first.
    hideWindows('uigamejackpot', 'uiNewDan');
    return hub.uiManager.getUIVisible('UiActGameHongbao');
  });

  const cards = hub.uiManager.get_loaded_ui('UiActGameHongbao')!;
  await until('the cards', () => !cards.block.active);

  const [room] = Object.values<{ hands: number }>(player().more.handEnvelopes as any);
  // The card was already turned over by a tap whose response was lost.
  room!.hands = 0;
  void cards.chooseCard(1);
  await until('the hands that are left', () => cards.tips.text === '再玩3局可翻牌');
  room!.hands = 3;
  cards.renew();
  await until('the cards', () => cards.tips.text === '点击红包即可翻牌' && !cards.block.active);

  // Only one of two taps counts, however late its response arrives.
  const claim = hall.handlers.claimActivityReward!;
  hall.handlers.claimActivityReward = async (call) => {
    const response = await claim(call);
    await sleep(5500);
    return response;
  };

  void cards.chooseCard(2);
  void cards.chooseCard(0);
  await until('the gift', () => cards.confirmBtn.active);
  hall.handlers.claimActivityReward = claim;
  expect(player().more.handEnvelopes).toEqual({ 1011: { step: 1, hands: 0 } });
  cards.hide();
  expect(problems).toEqual([]);
});

test('the next hand starts without the marks of the last one', async () => {
  const countWinMarks = () => {
    const found: string[] = [];
    hub.uiManager.get_loaded_ui('UiGameUser')!.node.walk(({ name, activeInTree }) => {
      if (activeInTree && name.startsWith('won')) found.push(name);
    });
    return found.length;
  };

  const playNextHand = async () => {
    hub.deskManager.goldAgainPlayGame();
    await until('another desk', () => !isSettlementOpen() && !referee()?.outcome && referee()?.board.wall === -1);
    await startAutoPlay();
  };
  await playRoom(1001);

  // A hand can end without a winner, so hands are played until there is one.
  for (;;) {
    await until('the settlement', isSettlementOpen, 900);
    if (countWinMarks()) break;
    await playNextHand();
  }

  await playNextHand();
  expect(countWinMarks()).toBe(0);
});

test.each([
  ['a friend room can be played to its end and then again, and its last hand can be replayed', 0],
  ['a friend room can be played, played again and replayed, with a disconnect in every phase', 100],
  ['a friend room can be played, played again and replayed, with slightly later disconnects', 5000],
])('%s', async (_, delay) => {
  const shown = (name: WindowName) => hub.uiManager.getUIVisible(name);
  const { stateRoomService } = hub;
  const room = () => ({ bf_id: globalData.bfID });
  /** Waits for a response while the virtual clock advances. */
  const response = async <T>(promise: Promise<T>): Promise<T> => {
    let isDone = false;
    void promise.finally(() => {
      isDone = true;
    });
    await until('the response', () => isDone);
    return promise;
  };

  hub.uiManager.getUiFrm('UiBfCreate', (form) => form.show());
  await seen('UiBfCreate');

  const disconnect = async () => {
    if (!delay) return;
    await time.pass(delay);
    line.cut();
    await time.pass(8000);
  };

  const startRoom = async () => {
    await until('a seat', () => shown('uiGameIndesk') && globalData.mySite >= 0);
    await disconnect();
    for (const _ of '123') await response(request(Hall.reportFriendRoomShared, room()));
    await response(stateRoomService.operateReadyState({ ...room(), opt: 1 }));
  };

  await response(hub.uiManager.get_loaded_ui('UiBfCreate')!.onBtnCreateRoom());
  await startRoom();
  const first = globalData.bfID;

  // Auto-play plays each hand, and the next one starts automatically.
  for (const hand of [1, 2, 3]) {
    await until(`hand ${hand}`, () => data().currJu === hand && data().board.wall > 0);
    await disconnect();
    const seats = (await response(stateRoomService.getPlayerInfo(room())))!.room_user;
    expect(globalData.deskPlayers.map(({ score }) => 100 * score)).toEqual(seats.map(({ score }) => score));
    tableClient(mjClientBase).cmd_506(1);
    await until('its end', () => globalData.deskStateType === DeskState.over || shown('uibfresult'), 900);
    if (hand < 3) await disconnect();
  }

  await until('the result', () => shown('uibfresult'));
  const [record] = (await response(hub.fightInfoService.getStateRoomFightInfo()))!.room_record_list;
  expect(record).toMatchObject({ desk_id: first, game_id: 4041, jushu: 3, max_jushu: 3 });

  const sums = record!.user_list.map((_, at) => record!.score_list.reduce((sum, { score }) => sum + score[at]!, 0));
  expect(record!.user_list.map(({ score }) => score)).toEqual(sums);
  expect(sums.reduce((sum, score) => sum + score)).toBe(0);

  const last = tableTiles();

  await response(hub.uiManager.get_loaded_ui('uibfresult')!.playAgain());
  await startRoom();
  expect(globalData.bfID).toBeGreaterThan(first);
  await until('tiles', () => data().board.wall > 0);
  // The other players agree to close the room.
  await response(stateRoomService.dismissStateRoom({ ...room(), opt: 0 }));
  await until('the friends hall', () => hub.scenceManager.isInHall() && shown('UiBfMain'));

  const { end_time, desk_id, game_id, bf_pwd } = record!;
  hub.stateRoomManger.enter_replay_by_bfInfo({ end_time, desk_id, game_id, bf_pwd, index: 3, playerNum: 4 });
  await disconnect();
  await until('the end of the replay', () => hub.uiManager.get_loaded_ui('uibfPause')?.btn_restart.active, 600);
  expect(tableTiles()).toEqual(last);
  expect([globalData.bfID, globalData.isAmongFriends()]).toEqual([0, true]);
  expect(globalData.deskPlayers.map(({ score }) => 100 * score)).toEqual(record!.user_list.map(({ score }) => score));
  expect(problems).toEqual([]);
});

test('several hands can be played in a row at one desk, and an insurance card refunds part of a loss', async () => {
  await playRoom(1014);

  const desk = deskOf(hall, player())!;
  const own = desk.players.indexOf(globalData.myUid);
  const end = desk.endHand.bind(desk);
  desk.endHand = () => end(desk.players.map((_, seat) => (seat === own ? -9000 : 3000)));

  const form = () => hub.uiManager.get_loaded_ui('uiGamediss')!;
  const others = () => globalData.deskPlayers.filter(({ site }) => site !== own).map(({ score }) => score);
  const before = others();
  await until('the settlement', isSettlementOpen, 900);

  const coins = player().user.gold_bean;
  expect(form().insure.active).toBe(true);
  hub.baoPeiCardHelper.onClickBaoPeiCard(-9000);
  await seen('uigameBaoPeiUseTip');
  // Uses two insurance cards. Four would cover the whole loss.
  void hub.baoPeiCardHelper.useBaoPeiCard(2, 906);
  await until('the refund', () => form().baopeiCard.node.active);
  expect([player().user.gold_bean - coins, form().insure.active]).toEqual([2880, false]);
  expect(hub.uiManager.getUIVisible('uigameBaoPeiUseTip')).toBe(false);

  await until('the question', () => form().btnReady.active);
  // The settlement closes without any tap.
  await until('the end of the settlement', () => !isSettlementOpen(), 20);
  await seen('uiGameGoldReady');
  await startAutoPlay();
  expect([deskOf(hall, player()), hub.uiManager.getUIVisible('uiGameGoldReady')]).toEqual([desk, false]);
  expect(others()).toEqual(before.map((score) => score + 3000));
  void openDeskRecord();
  await seen('uiGameGoldRecord');

  for (const last of [false, true]) {
    await until('the settlement', isSettlementOpen, 900);
    await time.pass(1000);
    const buttons = [form().btnReady, form().btnNext_Qaun, form().btnHall, form().btnClose];
    expect(buttons.map(({ active }) => active)).toEqual([!last, last, last, last]);
    expect(hub.uiManager.getUIVisible('uiGameGoldRecord')).toBe(false);
    if (!last) await startAutoPlay();
  }

  hub.deskManager.goldAgainPlayGame(1014, true);
  await until('another row of hands', () => desk.hand === 4 && !isSettlementOpen());
  await startAutoPlay();
  expect([desk.scores.length, deskOf(hall, player())]).toEqual([3, desk]);
  expect(problems).toEqual([]);
});

test('the next hand starts on time after a player has reloaded the page between two hands', async () => {
  await playRoom(1014);
  await until('the settlement', isSettlementOpen, 900);
  await until('the question', () => hub.uiManager.get_loaded_ui('uiGamediss')!.btnReady.active);
  await client.reload();
  await until('the next hand', () => referee()?.openChoices.size, 6);
  expect(problems).toEqual([]);
});
