import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { deskOf } from '../../localhall/Desk.ts';
import type { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { DeskState } from '../core/state/DeskState.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { sleep } from '../core/timers/sleep.ts';
import { app } from '../engine/app.ts';
import { hitsAt } from '../engine/touch/hits.ts';
import { hub } from '../hub.ts';
import { request } from '../net/request.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import { showForm } from '../ui/forms/showForm.ts';
import { type Board, COVERED, handOf, type Tile } from './board/Board.ts';
import { tileValues } from './board/notation.ts';
import type { mjClientBase } from './client/mjClientBase.ts';
import type { mjDataBase } from './client/mjDataBase.ts';
import { openDeskRecord } from './coins/openDeskRecord.ts';

const client = new WholeClient();
const { time, hall, line, problems } = client;
const until = client.until.bind(client);
const seen = client.seen.bind(client);

beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const data = () => globalData.gameData as mjDataBase;
const player = () => hall.players.find(globalData.myUid)!;
const referee = () => ((deskOf(hall, player()) as any)?.game as MahjongDesk)?.hand;

/** Of tiles that lie face down only their owner knows what they are. */
const known = (tiles: readonly Tile[]) => tiles.map(({ value, flag }) => (flag === COVERED ? 0 : value));

const values = (tiles: readonly Tile[]) => tiles.map(({ value }) => value);
const sorted = (tiles: readonly Tile[]) => values(tiles).sort((a, b) => a - b);

/** What the player may know of the server's table. */
function asSeen(board: Board, wall: number, site: number): unknown {
  return {
    wall,
    wild: board.wild,
    hand: sorted([...board.seats[site]!.hand, ...board.seats[site]!.drawn]),
    seats: board.seats.map(({ hand, drawn, discards, melds, rows }) => ({
      count: hand.length + drawn.length,
      discards: known(discards),
      won: values(rows.won ?? []),
      melds: melds.map(({ code, tiles }) => [code, tiles.length]),
    })),
  };
}

/** Where nobody has raised a record doesn't say whether anybody could. */
const raised = () => (data().raises.some((raise) => raise > 0) ? data().raises : []);

const settlement = () => hub.uiManager.getUIVisible('uiGamediss');

/** Sits down in a room and lets the table play. */
async function play(room: number): Promise<void> {
  void hub.deskManager.checkAndEnterGameByRoomId(room);
  await firstTurn();
}
async function firstTurn(): Promise<void> {
  const isPlayed = () => {
    // Who plays a game for the first time reads about it first.
    if (hub.uiManager.getUIVisible('uigameguidepop')) hub.uiManager.HideFrm('uigameguidepop');
    return referee()?.open.size && data().board.wall > 0;
  };
  await until('the first turn', isPlayed, 90);
  hub.uiManager.get_loaded_ui('UiGameMain')!.askForTrustee();
}

/** What lies on the table when the hand is over; of covered kongs only the last tile is known. */
const laid = ({ seats } = data().board) =>
  seats.map(({ discards, melds, rows }) => {
    const open = melds.flatMap(({ tiles }) => (tiles[0]!.flag === 10 ? tiles.slice(-1) : tiles));
    return [...known(discards), ...[...open, ...(rows.won ?? [])].map(({ value }) => value)].join();
  });

test.each([
  ['the plain table', 1011, 0],
  ['a wild tile', 1021, 0],
  ['a wild tile that binds', 1031, 0],
  ['a line that is cut again and again', 1031, 7],
  ['declared hands', 2101, 0],
  ['declared hands with cuts', 2101, 4],
  ['declared hands with a wild tile', 2111, 5],
  ['all winds wild', 2121, 0],
  ['all winds wild, with cuts', 2121, 4],
  ['declared levels', 2131, 0],
  ['declared levels with cuts', 2131, 4],
  ['a win that is let go', 2141, 0],
  ['a win that is let go, with cuts', 2141, 5],
  ['birds after the win', 2201, 0],
  ['birds after the win, with cuts', 2202, 5],
  ['flowers', 2211, 0],
  ['flowers with cuts', 2212, 4],
  ['kongs that win at once', 2221, 0],
  ['kongs that win at once, with cuts', 2222, 5],
  ['tiles laid aside for fans', 2231, 0],
  ['tiles laid aside for fans, with cuts', 2232, 4],
  ['fans, and winners leave', 2241, 0],
  ['fans, and winners leave, with cuts', 2241, 5],
  ['fans, and one wins', 2242, 5],
  ['kongs that open tiles', 1261, 0],
  ['kongs that open tiles, with cuts', 1261, 4],
  ['kongs that open tiles, with a wild tile and cuts', 1262, 5],
  ['chickens', 1263, 0],
  ['chickens, with a wild tile and cuts', 1264, 5],
  ['shown hands', 1201, 0],
  ['shown hands with cuts', 1201, 4],
  ['shown hands, everything doubled', 1211, 0],
  ['shown hands, everything doubled, with cuts', 1211, 5],
  ['shown hands with numbers', 1221, 5],
  ['shown hands, and no more, with cuts', 1236, 4],
  ['bounties and flags', 1231, 0],
  ['bounties and flags, with cuts', 1231, 5],
  ['two players', 2301, 0],
  ['two players with cuts', 2301, 4],
  ['a blood battle', 1001, 0],
  ['a blood battle with cuts', 1001, 4],
  ['a blood battle to the last tile', 1041, 0],
  ['a blood battle to the last tile with cuts', 1041, 5],
  ['treasures, anger and flips', 1051, 0],
  ['treasures, anger and flips, with cuts', 1051, 5],
  ['animals and their stars, with cuts', 1061, 5],
  ['stars without anger, with cuts', 1071, 5],
  ['elements', 2311, 0],
  ['elements with cuts', 2311, 5],
])('%s: a whole hand, with the same tiles on both sides', async (_, room, cuts) => {
  const coins = player().user.gold_bean;
  await play(room);
  const isRecorded = globalData.getMjconfig()?.isreplay;
  for (let step = 1; !settlement(); step++) {
    if (step > 300) throw new Error('the hand has no end');
    if (cuts && step % cuts === 0 && deskOf(hall, player())?.isPlaying) {
      // Also while the whole table is on its way.
      globalData.gameClient!.askAnew();
      line.cut();
    }
    await time.pass(2000);
    // A great hand is celebrated until the player goes on.
    if (hub.uiManager.getUIVisible('uigameBigHu')) hub.uiManager.get_loaded_ui('uigameBigHu')!.next();
    const isSame = () => {
      const hand = referee();
      if (!hand || hand.outcome) return true;
      const { mySite } = globalData;
      const own = data().board;
      return JSON.stringify(asSeen(own, own.wall, mySite)) === JSON.stringify(asSeen(hand.board, hand.left, mySite));
    };
    if (step % 5 === 0) await until('the same table', isSame, 30);
  }
  const records = hub.goldRecordService.getFightHistory({ target_user_id: globalData.myUid });
  await time.pass(200);
  expect((await records)!.game_record_list[0]).toMatchObject({
    room_id: room,
    score: player().user.gold_bean - coins,
  });
  const before = [data().board.wild, raised(), laid()];
  hub.uiManager.get_loaded_ui('uiGamediss')!.back_hall();
  await until('the hall', () => {
    // Once a day another game is offered first.
    const offer = hub.uiManager.get_loaded_ui('uiSecondCoinTips');
    if (offer?.node.active) UIEventListener.Get(offer.btnno).onClick!(null!);
    return hub.scenceManager.isInHall();
  });
  expect(problems).toEqual([]);
  if (!isRecorded) return;

  hub.deskManager.toGlodGameReplay((await records)!.game_record_list[0]!);
  await until('the end of the replay', () => hub.uiManager.get_loaded_ui('uibfPause')?.btn_restart.active, 600);
  expect([data().board.wild, raised(), laid()]).toEqual(before);
  UIEventListener.Get(hub.uiManager.get_loaded_ui('uibfPause')!.btn_back).onClick!(null!);
  await until('the hall again', () => hub.scenceManager.isInHall());
  expect(problems).toEqual([]);
});

test.each([0, 800, 1600, 4000])('a line that is lost %i ms after the player has come to a table', async (delay) => {
  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  client.read.length = 0;
  await until('the table', () => hub.scenceManager.isInGamesceen());
  await time.pass(delay);
  line.cut();
  await firstTurn();
  // That his game is over, for example.
  expect([client.read, problems]).toEqual([[], []]);
});

test.each([1011, 1041, 2301])('a line that is lost just as the settlement is sent, in room %i', async (room) => {
  await play(room);
  const desk = deskOf(hall, player())!;
  const end = desk.end.bind(desk);
  desk.end = (scores) => {
    line.cut();
    end(scores);
  };
  await until('the settlement', settlement, 900);
  await time.pass(5000);
  expect([settlement(), player().place.desk_id, problems]).toEqual([true, 0, []]);
});

test('who comes back just as a hand ends sees how it ended', async () => {
  await play(1011);
  const hand = referee()!;
  const game = deskOf(hall, player())!.game as any;
  const end = game.end.bind(game);
  game.end = () => {
    line.cut();
    // He hears the table again, and has yet to ask for all of it.
    const welcome = hall.handlers[100002]!;
    hall.handlers[100002] = (call) => {
      hall.handlers[100002] = welcome;
      time.after(10, end);
      return welcome(call);
    };
  };
  await until('the settlement', settlement, 900);
  const held = ({ seats }: Board) => seats.map((seat) => sorted(handOf(seat)));
  expect([held(data().board), laid(), problems]).toEqual([held(hand.board), laid(hand.board), []]);
});

test('a great win is filmed, and the hand goes on to its settlement', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1021);
  await until('the desk', referee);
  // The first player waits for every bamboo tile, and soon draws one.
  Object.assign((referee() as any).wall, { draws: { [referee().banker]: tileValues('1112345678999条 东 5条') } });
  await firstTurn();
  // With luck the hand has another name.
  data().bigHuType.has = () => true;
  await seen('uiGameCameraShow', 900);
  const eye = app.scene.root.find('camera_root/center')!;
  expect(eye.active).toBe(true);
  // The seats are out of sight: a tap that finds one would open a card over the film.
  const { bg } = hub.uiManager.get_loaded_ui('uiGameCameraShow')!;
  const seat = hub.uiManager.get_loaded_ui('UiGameUser')!.node.child('seat1')!;
  expect(hitsAt(seat.worldPosition).next().value).toBe(bg.child('dark'));
  await until('the end of the film', () => !hub.uiManager.getUIVisible('uiGameCameraShow') && !eye.active, 12);
  await until('the settlement', settlement);
  expect(problems).toEqual([]);
});

test('a great hand is celebrated before the settlement, and a jackpot is turned up tile by tile', async () => {
  await play(1011);
  data().dahuData = { huname: '清一色', extra_data: '清一色 自摸 ' };
  await seen('uigameBigHu', 900);
  await time.pass(2000);
  expect(settlement()).toBe(false);
  const jackpot = { reward_type: 2, reward_pool_gold: [1, 2, 3, 4], prop_num: 2, question_type: 1, question_value: 0 };
  hall.push(globalData.myUid, 8028, jackpot);
  const game = hub.uiManager.get_loaded_ui('uigamejackpot')!;
  await until('the tiles', () => game.isTouchMj);
  for (const at of game.list.children.keys()) {
    game.touch(at);
    await time.pass(1000);
  }
  await until('the reward', () => game.rewardRoot.active);
  game.hide();
  hub.uiManager.get_loaded_ui('uigameBigHu')!.next();
  await until('the settlement', settlement);
  expect(problems).toEqual([]);
});

test('a jackpot won at the desk before covers no hand, but comes with its settlement', async () => {
  await play(1014);
  const jackpot = { reward_type: 1, reward_pool_gold: [1, 2, 3, 4], prop_num: 1, question_type: 0, question_value: 0 };
  hall.push(globalData.myUid, 8028, jackpot);
  await time.pass(4000);
  const game = hub.uiManager.get_loaded_ui('uigamejackpot')!;
  expect([settlement(), game.seletRoot.active]).toEqual([false, false]);
  await until('the settlement', settlement, 900);
  await until('the tiles', () => game.isTouchMj);
  game.initLayer();
  // One that is told only now doesn't wait for another hand of the row.
  hall.push(globalData.myUid, 8028, jackpot);
  await until('the other tiles', () => game.isTouchMj, 8);
  expect(problems).toEqual([]);
});

test('a new hand finds no red envelope open, also none that a tap has opened', async () => {
  await play(1011);
  const isOpen = () => hub.uiManager.getUIVisible('UiActGameHongbao');
  await showForm('UiActGameHongbao', { act_id: 0 });
  expect(isOpen()).toBe(true);
  hub.activityManager.hideAllActUi();
  await until('an end', () => !isOpen());
});

test('nobody waits for who has missed how the last hand ended', async () => {
  await play(1014);
  const desk = deskOf(hall, player())!;
  const end = desk.end.bind(desk);
  desk.end = (scores) => {
    line.cut();
    end(scores);
  };
  await until('the end', () => desk.hand === 2, 900);
  await until('the next hand', () => referee()?.board.seats.some(({ hand }) => hand.length), 12);
  expect(problems).toEqual([]);
});

test('nothing of the last hand lies over one that has begun while the line was lost', async () => {
  await play(1014);
  await until('the settlement', settlement, 900);
  // What asks whether he is ready for the next one was lost, too.
  hub.uiManager.get_loaded_ui('uiGamediss')!.unscheduleAll();
  await showForm('UiActGameHongbao', { act_id: 0 });
  hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.show(1, 0));
  const isPlayed = () => {
    line.cut();
    return referee()?.board.seats.some(({ discards }) => discards.length);
  };
  await until('the next hand', isPlayed, 120);
  await until('its tiles', () => data().board.wall > 0);
  await time.pass(1000);
  const old = ['uiGamediss', 'UiActGameHongbao', 'uiGamegoldflytip'].filter((name) => hub.uiManager.getUIVisible(name));
  expect([old, problems]).toEqual([[], []]);
});

test('after some hands a card may be turned over the settlement', async () => {
  player().more.handEnvelopes = { 1011: { step: 0, hands: 2 } };
  await play(1011);
  await until('the settlement', settlement, 900);
  await until('the red envelope', () => {
    // A jackpot may fall in any hand, and comes first.
    if (hub.uiManager.getUIVisible('uigamejackpot')) hub.uiManager.HideFrm('uigamejackpot');
    return hub.uiManager.getUIVisible('UiActGameHongbao');
  });
  const cards = hub.uiManager.get_loaded_ui('UiActGameHongbao')!;
  await until('the cards', () => !cards.block.active);
  const [room] = Object.values<{ hands: number }>(player().more.handEnvelopes as any);
  // Turned already, by a tap whose answer was lost.
  room!.hands = 0;
  void cards.press(1);
  await until('the hands that are left', () => cards.tips.text === '再玩3局可翻牌');
  room!.hands = 3;
  cards.renew();
  await until('the cards', () => cards.tips.text === '点击红包即可翻牌' && !cards.block.active);
  // Only one of two taps counts, however late its answer comes.
  const claim = hall.handlers[108003]!;
  hall.handlers[108003] = async (call) => {
    const answer = await claim(call);
    await sleep(5500);
    return answer;
  };
  void cards.press(2);
  void cards.press(0);
  await until('the gift', () => cards.confirmBtn.active);
  hall.handlers[108003] = claim;
  expect(player().more.handEnvelopes).toEqual({ 1011: { step: 1, hands: 0 } });
  cards.hide();
  expect(problems).toEqual([]);
});

test('the next hand begins without the marks of the one before', async () => {
  const wins = () => {
    const found: string[] = [];
    hub.uiManager.get_loaded_ui('UiGameUser')!.node.walk(({ name, activeInTree }) => {
      if (activeInTree && name.startsWith('won')) found.push(name);
    });
    return found.length;
  };
  const playOn = async () => {
    hub.deskManager.goldAgainPlayGame();
    await until('another desk', () => !settlement() && !referee()?.outcome && referee()?.board.wall === -1);
    await firstTurn();
  };
  await play(1001);
  // Now and then nobody wins a hand.
  for (;;) {
    await until('the settlement', settlement, 900);
    if (wins()) break;
    await playOn();
  }
  await playOn();
  expect(wins()).toBe(0);
});

test.each([
  ['friends play a room to its end, then once more, and look at a hand again', 0],
  ['the same with a line that is cut in every phase', 100],
  ['the same with a line that is cut a little later', 5000],
])('%s', async (_, delay) => {
  const shown = (name: string) => hub.uiManager.getUIVisible(name);
  const { stateRoomService } = hub;
  const room = () => ({ bf_id: globalData.bfID });
  /** Answers take time, which only passes here. */
  const answer = async <T>(asked: Promise<T>): Promise<T> => {
    let isThere = false;
    void asked.finally(() => {
      isThere = true;
    });
    await until('an answer', () => isThere);
    return asked;
  };

  hub.uiManager.getUiFrm('UiBfCreate', (form) => form.show());
  await seen('UiBfCreate');
  const cut = async () => {
    if (!delay) return;
    await time.pass(delay);
    line.cut();
    await time.pass(8000);
  };
  const begin = async () => {
    await until('a seat', () => shown('uiGameIndesk') && globalData.mySite >= 0);
    await cut();
    for (const _ of '123') await answer(request(116071, room()));
    await answer(stateRoomService.operateReadyState({ ...room(), opt: 1 }));
  };
  await answer(hub.uiManager.get_loaded_ui('UiBfCreate')!.onBtnCreateRoom());
  await begin();
  const first = globalData.bfID;
  // The table plays each hand for the player; the next one comes after a while.
  for (const hand of [1, 2, 3]) {
    await until(`hand ${hand}`, () => data().currJu === hand && data().board.wall > 0);
    await cut();
    const seats = (await answer(stateRoomService.getPlayerInfo(room())))!.room_user;
    expect(globalData.deskPlayers.map(({ score }) => 100 * score)).toEqual(seats.map(({ score }) => score));
    (globalData.gameClient as mjClientBase).cmd_506(1);
    await until('its end', () => globalData.deskStateType === DeskState.over || shown('uibfresult'), 900);
    if (hand < 3) await cut();
  }
  await until('the result', () => shown('uibfresult'));
  const [record] = (await answer(hub.fightInfoService.getStateRoomFightInfo()))!.room_record_list;
  expect(record).toMatchObject({ desk_id: first, game_id: 4041, jushu: 3, max_jushu: 3 });
  const sums = record!.user_list.map((_, at) => record!.score_list.reduce((sum, { score }) => sum + score[at]!, 0));
  expect(record!.user_list.map(({ score }) => score)).toEqual(sums);
  expect(sums.reduce((sum, score) => sum + score)).toBe(0);
  const last = laid();

  await answer(hub.uiManager.get_loaded_ui('uibfresult')!.playAgain());
  await begin();
  expect(globalData.bfID).toBeGreaterThan(first);
  await until('tiles', () => data().board.wall > 0);
  // The others agree.
  await answer(stateRoomService.dismissStateRoom({ ...room(), opt: 0 }));
  await until('the friends hall', () => hub.scenceManager.isInHall() && shown('UiBfMain'));

  const { end_time, desk_id, game_id, bf_pwd } = record!;
  hub.stateRoomManger.enter_replay_by_bfInfo({ end_time, desk_id, game_id, bf_pwd, index: 3, playerNum: 4 });
  await cut();
  await until('the end of the replay', () => hub.uiManager.get_loaded_ui('uibfPause')?.btn_restart.active, 600);
  expect(laid()).toEqual(last);
  expect([globalData.bfID, globalData.isAmongFriends()]).toEqual([0, true]);
  expect(globalData.deskPlayers.map(({ score }) => 100 * score)).toEqual(record!.user_list.map(({ score }) => score));
  expect(problems).toEqual([]);
});

test('hands in a row at one desk, with a loss that is insured', async () => {
  await play(1014);
  const desk = deskOf(hall, player())!;
  const own = desk.players.indexOf(globalData.myUid);
  const end = desk.end.bind(desk);
  desk.end = () => end(desk.players.map((_, seat) => (seat === own ? -900 : 300)));
  const form = () => hub.uiManager.get_loaded_ui('uiGamediss')!;
  const others = () => globalData.deskPlayers.filter(({ site }) => site !== own).map(({ score }) => score);
  const before = others();
  await until('the settlement', settlement, 900);
  const coins = player().user.gold_bean;
  expect(form().insure.active).toBe(true);
  hub.baoPeiCardHelper.onClickBaoPeiCard(-900);
  await seen('uigameBaoPeiUseTip');
  // Two of the five cards that it takes.
  void hub.baoPeiCardHelper.useBaoPeiCard(2, 906);
  await until('the refund', () => form().baopeiCard.node.active);
  expect([player().user.gold_bean - coins, form().insure.active]).toEqual([240, false]);
  expect(hub.uiManager.getUIVisible('uigameBaoPeiUseTip')).toBe(false);

  await until('the question', () => form().btnReady.active);
  // Nobody has to press anything.
  await until('the end of the settlement', () => !settlement(), 20);
  await seen('uiGameGoldReady');
  await firstTurn();
  expect([deskOf(hall, player()), hub.uiManager.getUIVisible('uiGameGoldReady')]).toEqual([desk, false]);
  expect(others()).toEqual(before.map((score) => score + 300));
  void openDeskRecord();
  await seen('uiGameGoldRecord');
  for (const last of [false, true]) {
    await until('the settlement', settlement, 900);
    await time.pass(1000);
    const ways = [form().btnReady, form().btnNext_Qaun, form().btnHall, form().btnClose];
    expect(ways.map(({ active }) => active)).toEqual([!last, last, last, last]);
    expect(hub.uiManager.getUIVisible('uiGameGoldRecord')).toBe(false);
    if (!last) await firstTurn();
  }
  hub.deskManager.goldAgainPlayGame(1014, true);
  await until('another row of hands', () => desk.hand === 4 && !settlement());
  await firstTurn();
  expect([desk.scores.length, deskOf(hall, player())]).toEqual([3, desk]);
  expect(problems).toEqual([]);
});

test('who reloads the page between two hands in a row lets nobody wait', async () => {
  await play(1014);
  await until('the settlement', settlement, 900);
  await until('the question', () => hub.uiManager.get_loaded_ui('uiGamediss')!.btnReady.active);
  await client.reload();
  await until('the next hand', () => referee()?.open.size, 6);
  expect(problems).toEqual([]);
});
