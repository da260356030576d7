import { isDeepStrictEqual } from 'node:util';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { TianjinDesk } from '../../../localhall/tianjin/TianjinDesk.ts';
import { TianjinHand } from '../../../localhall/tianjin/TianjinHand.ts';
import { advanceUntilDone, endRoom, sitWithFriends } from '../../../testing/friendsRoom.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { letOnlyPlayerWin } from '../../../testing/wins.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { markPopupShown } from '../../core/records/popupsShown.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { HallMessage } from '../../core/wire/defineMessages.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { enter_replay_by_bfInfo } from '../../services/friends/replays.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { handOf } from '../../table/board/Board.ts';
import { tileValues } from '../../table/board/notation.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import { allWords } from '../../table/protocol/resultWords.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { tjfk as messages } from './messages.ts';

const client = new WholeClient();
const { time, line, hall, problems } = client;
beforeAll(() => client.start());
afterEach(async () => {
  vi.restoreAllMocks();
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await time.pass(20_000);
  hall.setPlace(globalData.myUid, {});
  problems.length = 0;
});
afterAll(() => client.stop());

const table = () => globalData.gameClient as mjClientBase;
const data = () => globalData.gameData as mjDataBase;
const ownSeat = () => data().board.seats[globalData.mySite]!;
const badgesOf = (seat: Seat) =>
  data()
    .seatMarks(seat)
    .badges?.map(({ words }) => words);
const badges = () => badgesOf(globalData.mySite);
/** The badges of all players that change payments. Replays leave out the others if nobody has raised the payments. */
const effectiveBadges = () =>
  data().board.seats.map((_, seat) => (badgesOf(seat) ?? []).filter((words) => words !== '不坐' && words !== '不拉'));
const panel = () => hub.uiManager.get_loaded_ui('UiGameOper')!;
const buttons = () => panel().root.children.map(({ name }) => name);
const settlement = () => hub.uiManager.getUIVisible('uiGamediss');

const pressButton = (name: string) => UIEventListener.Get(panel().root.child(name)!).onClick!(null!);
const untilOwnTurn = () => client.until('the player’s turn', () => table()?.offer?.isOpen, 120);
async function discard(name: string): Promise<void> {
  const [value] = tileValues(name);
  const tile = handOf(ownSeat()).find((candidate) => candidate.value === value)!;
  await (table().gameDesk as any).input.playTile(tile);
}

/** Makes the player the banker of the next hand. */
function becomeBanker(): void {
  const deskClass = TianjinDesk.prototype as any;
  const { createHand } = deskClass;

  vi.spyOn(deskClass, 'createHand').mockImplementationOnce(function (this: any, _banker: unknown, wall: unknown) {
    return createHand.call(this, this.desk.players.indexOf(globalData.myUid), wall);
  });
}

/**
 * Enters a room where the player is the banker of their first hand, chooses whether the banker doubles the payments
 * (`stays`), and waits for the player's turn.
 */
async function enterRoom(room: number, { stays }: { stays: boolean }): Promise<void> {
  // Marks the rules as already shown, so that they don't open.
  markPopupShown('gamePopUi', roomRow(room)!.gameid);
  void hub.deskManager.checkAndEnterGameByRoomId(room);
  await client.seen('uigamezhuangselect', 120);

  const { btns } = hub.uiManager.get_loaded_ui('uigamezhuangselect')!;
  UIEventListener.Get(btns.child(stays ? '1' : '0')!).onClick!(null!);
  await untilOwnTurn();
}

test('after a reconnect, a player still sees the level at which they have declared a ready hand, and later how the hand ended', async () => {
  await enterRoom(2131, { stays: true });
  expect(badges()).toEqual(['坐庄']);
  pressButton('gang');
  await client.until('the dragons on the table', () => ownSeat().melds.length && table().offer.isOpen);
  expect(buttons()).toEqual(expect.arrayContaining(['shangtai-1', 'dubao-alone']));
  pressButton('shangtai-1');
  expect(badges()).toEqual(['坐庄', '上大台']);
  await time.pass(1000);
  // After a reconnect, the restored table still contains the declaration.
  line.cut();
  await client.until('the win', () => data().huSites.length, 600);
  // After a reconnect at this point, the player still learns how the hand has ended, and the other players don't have
  // to wait.
  await time.pass(500);
  data().currSuanfen302 = null;
  line.cut();
  await client.until('the settlement', settlement, 15);
  expect(data().huSites).toEqual([globalData.mySite]);
  expect(data().currSuanfen302!.scoreArr[globalData.mySite]!.strContent).toMatch(/^龙 :\d+倍$/);
  expect(badges()).toEqual(['坐庄', '上大台']);
  expect(allWords(data().resultWords(globalData.mySite)).join(' ')).toMatch(/^龙 上大台 \d+倍 坐庄$/);
  expect(problems).toEqual([]);
});

test('a player who passes up a win gets twice as much for the next one', async () => {
  letOnlyPlayerWin();
  // The banker doesn't double the payments. Even the doubled win then remains below the maximum payment, whatever the
  // other players raise.
  await enterRoom(2141, { stays: false });
  await discard('东');

  const untilOffered = (name: string) => {
    const isOffered = () => {
      if (!table().offer.isOpen || !panel().node.active) return false;
      if (buttons().includes(name)) return true;
      // The player claims no discards while waiting for a win.
      if (buttons().includes('guo')) pressButton('guo');
      return false;
    };
    return client.until(name, isOffered, 120);
  };
  await untilOffered('guohu');

  const winMultiple = () => (client.desk!.game as any).hand.currentWorth(globalData.mySite);
  const usualMultiple = winMultiple();

  pressButton('guohu');
  await client.until('the mark', () => badges()?.includes('x2倍'));
  await untilOwnTurn();
  await discard('9万');
  await untilOffered('hu');
  expect(winMultiple()).toBe(2 * usualMultiple);
  // Simulates that the value of the win only arrives when the buttons are already shown.
  eventMananger.sendEvent(EventName.on_deal_hallmsg, Hall.winValueChanged.id, { real_score: 777 });

  const note = () => panel().root.child('hu')!.child('note')!.component(Label)!.text;
  await client.until('the sum', () => note() === '777金币', 5);
  pressButton('hu');
  await client.until('the settlement', settlement, 60);

  // The replay shows the doubled win next to the player, too.
  const records = hub.goldRecordService.getFightHistory({ target_user_id: globalData.myUid });
  hub.uiManager.get_loaded_ui('uiGamediss')!.back_hall();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  hub.deskManager.toGlodGameReplay((await records)!.game_record_list[0]!);
  await client.until('its end', () => hub.uiManager.get_loaded_ui('uibfPause')?.btn_restart.active, 600);
  expect(badges()).toContain('x2倍');
  expect(problems).toEqual([]);
});

test('a banker who reconnects while choosing whether to double the payments sees the other players at once', async () => {
  becomeBanker();
  markPopupShown('gamePopUi', roomRow(2141)!.gameid);
  void hub.deskManager.checkAndEnterGameByRoomId(2141);
  await client.seen('uigamezhuangselect', 120);

  // Simulates a server that only names the players in the state of the desk. After a reconnect, the client then knows
  // no other players.
  const uids = globalData.deskPlayers.map(({ uid }) => uid);
  setSession({ deskPlayers: globalData.deskPlayers.filter(({ uid }) => uid === globalData.myUid) });
  const players = uids.map((user_id) => ({ user_id }));
  hall.push(globalData.myUid, Hall.getDeskState as HallMessage, { ret: 1, players });

  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('uigamezhuangselect')).toBe(true);
  expect(globalData.deskPlayers.map(({ uid }) => uid)).toEqual(uids);
  expect(problems).toEqual([]);
});

test('passing up a win doubles the next one, even if the server restored an empty list of multipliers', async () => {
  await enterRoom(2141, { stays: false });

  const receive = (id: number, body: object) =>
    eventMananger.sendEvent(EventName.on_deal_gamemsg, id, messages.DecodeMsg(id, messages.encode(id, body)));
  receive(messages.Reconect_SELF, { jiabei: [] });
  receive(messages.GUO_HU, { pSite: globalData.mySite });

  await client.until('the badge', () => badges()?.some((badge) => badge.startsWith('x')), 10);
  expect(badges()).toContain('x2倍');

  // After a reconnect, some servers send the last move again, although the restored multiplier already includes it.
  receive(messages.Reconect_SELF, { jiabei: [2, 2, 2, 2] });
  receive(messages.GUO_HU, { pSite: globalData.mySite, flgReconn: 1 });
  await time.pass(3000);
  expect(badges()).toContain('x2倍');
  expect(problems).toEqual([]);
});

test('the banker of a friend room sees a waiting message while the other players choose their raises, also after a reload', async () => {
  becomeBanker();
  const room = await sitWithFriends(client, 4010);
  const desk = () => client.desk?.game as any;

  await client.until('the question to the others', () => desk()?.sharedQuestion);
  // Keeps the other players from choosing.
  desk().sharedQuestion.stop();

  const expectToWait = async () => {
    await client.seen('UiGameLazhuang');
    const { lbtips, btns } = hub.uiManager.get_loaded_ui('UiGameLazhuang')!;
    expect(lbtips.text).toBe('请等待其他玩家选择拉庄...');
    expect(btns.children.some(({ active }) => active)).toBe(false);
  };

  await expectToWait();
  await client.reload();
  await expectToWait();
  for (const seat of [0, 1, 2, 3]) desk().sharedQuestion?.submit(seat, 1);
  await client.until('the deal', () => !hub.uiManager.getUIVisible('UiGameLazhuang') && data().board.wall > 0);
  // In this room, the banker isn't asked for a raise.
  const badgeCounts = data().board.seats.map((_, seat) => badgesOf(seat)?.length ?? 0);
  expect(badgeCounts).toEqual([1, 1, 1, 1].with(globalData.mySite, 0));
  await endRoom(client, room);
  expect(problems).toEqual([]);
});

test('a friend whose connection drops while the wild tile is turned up sees it after the reconnect and after a reload', async () => {
  const room = await sitWithFriends(client, 4035);
  const desk = () => client.desk?.game as any;
  await client.until('the stakes', () => desk()?.sharedQuestion);

  const { hand } = desk();
  vi.spyOn(hand, 'turnUpWildTile').mockImplementationOnce(() => {
    line.cut();
    TianjinHand.prototype.turnUpWildTile.call(hand);
  });
  await client.until('the wild tile', () => {
    for (const seat of [0, 1, 2, 3]) desk().sharedQuestion?.submit(seat, 0);
    return hand.board.wild.length;
  });

  const expectWildTiles = async () => {
    await time.pass(8000);
    expect(data().board.wild).toEqual(hand.board.wild);
    expect(hub.uiManager.get_loaded_ui('UiGameMain')!.laiziroot.active).toBe(true);
  };

  await expectWildTiles();
  await client.reload();
  await expectWildTiles();
  await endRoom(client, room);
  expect(problems).toEqual([]);
});

test('a friend who has chosen a stake still waits for the others after a reconnect', async () => {
  const room = await sitWithFriends(client, 4035);
  const desk = () => client.desk?.game as any;

  await client.until('the stakes', () => desk()?.sharedQuestion);
  // Keeps the other players from choosing.
  desk().sharedQuestion.stop();
  await client.seen('UiGameTianjtdhjiapiao');

  const form = hub.uiManager.get_loaded_ui('UiGameTianjtdhjiapiao')!;
  UIEventListener.Get(form.btns.child('1')!).onClick!(null!);
  await time.pass(1000);
  line.cut();
  await time.pass(8000);
  expect(form.node.active).toBe(true);
  expect(form.lbtips.text).toBe('请等待其他玩家选择下炮...');
  for (const seat of [0, 1, 2, 3]) desk().sharedQuestion?.submit(seat, 2);
  await client.until('the deal', () => {
    desk().sharedQuestion?.submit(globalData.mySite, 0);
    return !form.node.active && data().board.wall > 0;
  });

  // Checks that the wild tiles are still shown after a reconnect.
  await client.until('the wild tiles', () => {
    desk().sharedQuestion?.submit(globalData.mySite, 0);
    return data().board.wild.length;
  });

  const { wild } = data().board;
  line.cut();
  await time.pass(8000);
  expect(data().board.wild).toEqual(wild);
  expect(hub.uiManager.get_loaded_ui('UiGameMain')!.laiziroot.active).toBe(true);

  // Checks that no stakes are shown after a reconnect between two hands, because nobody has chosen one. The hand is
  // stopped first, so that the other players don't go on with it.
  desk().stop();
  client.desk!.endHand([0, 0, 0, 0]);
  await time.pass(1000);
  line.cut();
  await time.pass(4000);
  expect(badges() ?? []).toEqual([]);
  await endRoom(client, room);
  expect(problems).toEqual([]);
});

test.each([
  [4010, 2, 0],
  [4023, 3, 4],
  [4024, 4, 3],
  [4035, 3, 0],
  [4035, 4, 2],
])(
  'friends can play game %i with %i players, even if the connection drops every %i steps (0: never), and see the same badges in the replay',
  async (game, players, cuts) => {
    hub.uiManager.getUiFrm('UiBfCreate', (form) => form.show());
    await client.seen('UiBfCreate');

    const form = hub.uiManager.get_loaded_ui('UiBfCreate') as any;
    form.showGameContent(game);
    form.lastRuleChosee.createData.user_num = players;
    form.lastRuleChosee.initDefultShow();
    await advanceUntilDone(client, form.onBtnCreateRoom());
    await client.until('a seat', () => hub.uiManager.getUIVisible('uiGameIndesk') && globalData.mySite >= 0);

    const room = { bf_id: globalData.bfID };
    for (let others = players - 1; others > 0; others--)
      await advanceUntilDone(client, request(Hall.reportFriendRoomShared, room));
    await advanceUntilDone(client, hub.stateRoomService.operateReadyState({ ...room, opt: 1 }));

    for (const hand of [1, 2]) {
      for (let step = 1; !(data()?.currJu === hand && globalData.deskStateType === DeskState.over); step++) {
        if (step > 400) throw new Error('the hand has no end');
        // Only drops the connection early in a hand. After the end, the client needs some time without an interruption
        // to start the next hand.
        if (cuts && step % cuts === 0 && step < 20) line.cut();
        await time.pass(2000);
        if (data()?.currJu === hand && !data().trusteeshipState) table().cmd_506(1);
      }
      expect(data().board.seats.length).toBe(players);
    }

    const [desk_id, badgesAtEnd] = [client.desk!.recordId, effectiveBadges()];
    await endRoom(client, room);

    enter_replay_by_bfInfo({ game_id: game, desk_id, index: 2, end_time: 0, playerNum: players, bf_pwd: 1 });
    await client.until('the replay', () => hub.uiManager.getUIVisible('uibfPause'));
    await client.until('the same badges', () => isDeepStrictEqual(effectiveBadges(), badgesAtEnd), 600);
    expect(problems).toEqual([]);
  },
);
