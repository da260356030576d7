import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { markPopupShown } from '../../core/records/popupsShown.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClientOrNull, tableData } from '../../core/state/openTable.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { toGlodGameReplay } from '../../services/rooms/coinReplay.ts';
import { hasDeclared, isHandOpen, type SeatTiles } from '../../table/board/Board.ts';
import { tileValues } from '../../table/board/notation.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';

const client = new WholeClient();
const { time, line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

test('a player declares a ready hand, after which drawn tiles are discarded automatically, and wins', async () => {
  // Marks the rules as already shown, so that they don't open.
  markPopupShown('gamePopUi', 4128);
  void hub.deskManager.checkAndEnterGameByRoomId(2101);

  const table = () => tableClientOrNull(mjClientBase);
  const data = () => tableData(mjDataBase);
  const ownSeat = () => data().board.seats[globalData.mySite]!;
  await client.until('the player’s turn', () => table()?.offer?.isOpen, 120);

  const panel = () => hub.uiManager.get_loaded_ui('UiGameOper')!;
  const buttons = () => panel().root.children.map(({ name }) => name);
  expect(buttons()).toContain('bao');

  const pressButton = (name: string) => UIEventListener.Get(panel().root.child(name)!).onClick!(null!);
  pressButton('bao');
  expect([buttons(), data().hand.selecting?.tip]).toEqual([['tip', 'guo'], '请选择出牌完成报听']);

  const [east] = tileValues('东');
  expect(data().hand.allowed).toEqual([east]);
  // After a reconnect, the table is restored and the player is asked again.
  line.cut();
  await client.until('the question again', () => buttons().includes('bao') && !data().hand.selecting, 60);
  pressButton('bao');

  const tile = [...ownSeat().hand, ...ownSeat().drawn].find(({ value }) => value === east)!;
  await (table()!.gameDesk as any).input.playTile(tile);
  expect([ownSeat().declared, data().seatMarks(globalData.mySite).badges?.[0]?.words]).toEqual([0, '报听']);
  // The player can look up the tiles that they wait for even before anybody else has played.
  await time.pass(500);
  expect(hub.uiManager.get_loaded_ui('uiGameting')!.btnting.active).toBe(true);

  await client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 600);
  expect(data().currSuanfen302!.scoreArr[globalData.mySite]!.strContent).toContain('一条龙');
  expect(data().seatMarks(globalData.mySite)).toEqual({});
  await time.pass(1000);
  expect(problems).toEqual([]);

  // In a replay, the other players' hands lie open from the start, but all marks stay until the player's hand is laid
  // down, too.
  const desk_id = globalData.deskID;
  await client.leaveTable();
  toGlodGameReplay({ room_id: 2101, desk_id, end_time: Math.floor(clock.now() / 1000) });

  await client.seen('uibfPause');
  const isMarked = (seat: SeatTiles, site: number) => !hasDeclared(seat) || !!data().seatMarks(site).badges;
  await client.until('the win', () => table()?.data.isOver, 300);
  expect(data().board.seats.filter(hasDeclared).length).toBeGreaterThan(1);
  expect(data().board.seats.every(isMarked)).toBe(true);
  // Without a win, a replay never sets `isOver`. The marks have to disappear in that case, too.
  data().isOver = false;
  await client.until('the open hand', () => isHandOpen(ownSeat()), 20);
  expect(data().board.seats.map((_, site) => data().seatMarks(site))).toEqual([{}, {}, {}, {}]);
});
