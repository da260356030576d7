/*
 * Prepares example scenes of the friend room's windows, one per entry of `shots`. Each goes
 * through `showAtTable`, which opens an empty table with four players and passes their ids on in
 * seat order. The entries then open their windows with made-up data, and replace `getPlayerInfo`
 * where a window would ask the server for the seats.
 */
import { globalData } from '../../core/state/GlobalData.ts';
import { enterHall } from '../../demo/enterHall.ts';
import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { hub } from '../../hub.ts';
import { ruleWith } from '../../services/rooms/roomOptions.ts';
import { emptyBoard } from '../board/Board.ts';
import { tiles } from '../board/notation.ts';
import { createExampleBoard, leaveHall, showBoard } from '../exampleTable.ts';
import { MIDDLE_VIEW } from '../protocol/seats.ts';

const OTHERS = [100_123, 200_456, 300_789];

/** Opens a table where the player has the first seat, and then calls `show`. */
const showAtTable = (show: (uids: number[]) => unknown) => async () => {
  await enterHall();
  await leaveHall();
  await showBoard(emptyBoard());

  // The index in this list is also the seat, so the player is on seat 0, in line with `mySite`.
  const uids = [globalData.myUid, ...OTHERS];
  const deskPlayers = uids.map((uid, site) => ({ uid, site, score: 0 }));

  setSession({ bfID: 7, mySite: 0, pNumMax: uids.length, deskPlayers });
  await show(uids);
};

/**
 * Moves east from a fixed point. At this latitude of about 30.5 degrees, one unit of longitude is
 * roughly 0.96 metres, so the argument is close to real metres.
 */
const positionAt = (metres: number) => ({ gps_x: 11_434_000 + metres, gps_y: 3_049_900 });

const ROOM = { game_id: 4041, rule: ruleWith(4041, { doublesSelfDrawn: 1, exchanges: 1, passesKongs: 1 }) };

export const shots = {
  /** One friend is there, one has lost the connection, and one seat is free. */
  uiGameIndesk: showAtTable(async (uids) => {
    const room_user = uids.map((uid, site) => {
      const state = { ready: 1 + (site % 2), score: 0, ip: '', gps_x: 0, gps_y: 0, u_netstate: Number(site === 1) };
      return { site, uid: site === 2 ? 0 : uid, ...state };
    });

    // The replacement stays after this scene, so a scene that needs other seats has to set its
    // own.
    hub.stateRoomService.getPlayerInfo = async () => ({ ret: 1, err_id: 0, state: 9, max_site: 4, room_user });
    setSession({ bfData: { bf_pwd: '10070', owner_id: uids[0] } });
    await openForm('uiGameIndesk');

    const bar = (await openForm('uibfRoomInfo'))!;
    bar.setBfRuleinfo(ROOM);
    bar.showRulesWhileWaiting();
  }),
  uibfresult: showAtTable(async (uids) => {
    const scores = [1250, -250, 0, -1000];
    const exp = { account_exp: 60, final_account_exp: 140, account_exp_week_limit: false };

    await openForm('uibfresult', {
      jushu: 3,
      max_jushu: 3,
      bf_pwd: 123_457,
      end_time: 1_800_000_000,
      ...ROOM,
      owner_id: uids[0]!,
      players: uids.map((user_id, seat) => ({ user_id, score: scores[seat]! })),
      exp: uids.map(() => exp),
    });
    // `openForm` bypasses the friend room's steps, so the result has to be opened explicitly.
    hub.uiManager.get_loaded_ui('uibfresult')!.showResult();
  }),
  uibfgamerecord: showAtTable((uids) => {
    // The scores are in hundredths. The first hand gives 300, 100, -100 and -300, which is 3, 1,
    // -1 and -3 points.
    const list = uids.map((user_id, at) => ({ user_id, score: [300 - at * 200, -150, 0] }));
    return openForm('uibfgamerecord', { list });
  }),
  uiBfdismiss: showAtTable((uids) =>
    openForm('uiBfdismiss', {
      time: 42,
      apply_uid: uids[1]!,
      room_user: uids.map((uid, at) => ({ uid, state: Number(at > 0 && at < 3) })),
    }),
  ),
  uibfgpsinfo: showAtTable(async (uids) => {
    const seats = uids.map((uid, site) => {
      // Seat 3 is at 500 degrees, which is out of range, so its distances are unknown. The others
      // are at 0, 600 and 2400 units. Squaring the seat makes their distances differ: about 575
      // metres, 1.7 and 2.3 kilometres.
      const position = site === 3 ? { gps_x: 50_000_000, gps_y: 50_000_000 } : positionAt(site * site * 600);
      return { uid, site, ready: 1, score: 0, ip: '', u_netstate: 0, ...position };
    });
    hub.stateRoomService.getPlayerInfo = async () => ({ ret: 1, err_id: 0, state: 10, max_site: 4, room_user: seats });
    await openForm('uibfgpsinfo');
  }),
  uibfRoomInfo: showAtTable(async () => {
    const bar = await hub.uiManager.getUiFrmPromise('uibfRoomInfo');
    bar!.show();
    bar!.setBfRuleinfo(ROOM);

    for (const show of [bar!.setFaceActive, bar!.setgpsActive, bar!.SetbtnRecordActive, bar!.SetNextBtnActive]) {
      // The methods were taken off the bar, so `call` has to supply `this` again.
      show.call(bar, true);
    }

    bar!.setUpdateTime();
    bar!.rules.active = true;
    for (const site of [1, 2, 3]) bar!.set_oneready(site);

    const form = await hub.uiManager.getUiFrmPromise('uigamescore');
    const changes = [7.5, -2.5, 0, -5];

    form!.setpiaofen(
      changes.map((change, pSite) => ({ pSite, change, txt: pSite % 2 ? '' : '清一色 报听 自摸 宝牌 花牌:46倍' })),
    );
    (await hub.uiManager.getUiFrmPromise('UiGameUser'))!.show();
  }),
  /** A hand that nobody has won, although a kong has changed the points. */
  friendsDraw: showAtTable(async () => {
    const board = createExampleBoard();
    for (const seat of board.seats.slice(1)) {
      // Shows the other players' hands face up. The row has 13 tiles and is cut to the length of
      // each hand, so a hand shortened by melds keeps its size.
      seat.hand = tiles('1122334455667万')
        .slice(0, seat.hand.length)
        .map((tile) => ({ ...tile, facing: 'up' }));
    }
    await showBoard(board);
    await openForm('UiGameUser');
    await openForm('UiGameMain');

    const form = await hub.uiManager.getUiFrmPromise('uigamescore');
    const parts = ['豆分:6', '鸡分:1', '连庄分:2', '估卖分:4'];
    // The changes add up to 0, as one player's 13 points are paid by the other three.
    form!.setpiaofen([13, -4, -4, -5].map((change, pSite) => ({ pSite, change, txt: '', parts })));
    void hub.uiManager.get_loaded_ui('UiGameMain')!.show_sign(MIDDLE_VIEW, 'liuju', 60);
  }),
};
