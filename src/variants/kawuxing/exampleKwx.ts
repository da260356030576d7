import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { type Board, emptyBoard, type SeatTiles, type Tile } from '../../table/board/Board.ts';
import { tiles } from '../../table/board/notation.ts';
import { showBoard } from '../../table/exampleTable.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Table } from '../../table/table.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import type { kwxData } from './kwxData.ts';

const faceUp = (text: string): Tile[] => tiles(text).map((tile) => ({ ...tile, facing: 'up' }));
const faceDown = (count: number): Tile[] =>
  Array.from({ length: count }, () => ({ value: 0, flag: 0, facing: 'down' }));
const kong = (text: string) => ({ code: Opt_Enum_MJ.OPT_MGANG, tiles: tiles(text) });

/** Returns a board with two revealed hands. In one of them, a triplet stays face down. */
export function exampleBoard(): Board {
  const board = emptyBoard(3);
  const [ownSeat, right, left] = board.seats as [SeatTiles, SeatTiles, SeatTiles];
  board.wall = 48;

  ownSeat.hand = tiles('333467条 77条');
  ownSeat.drawn = tiles('2筒');
  ownSeat.discards = tiles('8筒 9条 1筒');
  ownSeat.melds = [kong('888888条')];
  ownSeat.rows = { flowers: tiles('中发') };

  right.hand = [...faceUp('68条 123筒 33567筒'), ...faceDown(3)];
  right.declared = 0;
  right.discards = tiles('2条 白 5筒');

  left.hand = faceUp('2345678条');
  left.declared = 0;
  left.discards = tiles('4筒 9条 发');
  left.melds = [kong('999999筒'), kong('1111筒')];

  return board;
}

const exampleWaits = (text: string) => tiles(text).map(({ value }, at) => ({ value, note: `${4 << (at % 6)}倍` }));

/** Shows one of the 卡五星 tables in the middle of a hand, with its players. */
export async function showKwx<Data extends kwxData>(
  game: number,
  table: Table,
  prepare: (data: Data) => void = () => {},
  board = exampleBoard(),
): Promise<void> {
  enterExampleRoom(game, table);

  const fillData = (data: Data) => {
    data.waits = [exampleWaits('25筒'), exampleWaits('7条'), exampleWaits('147条 23568筒')];
    data.raises = [1, 0, 2];
    data.userHuNum = [4, 2, 5];
    prepare(data);
  };
  await showBoard(board, fillData, table.makeData() as Data);
  setSession({ gameClient: table.makeClient() });

  for (const name of ['UiGameMain', 'UiGameUser'] as const) (await hub.uiManager.getUiFrmPromise(name))?.show();
  hub.uiManager.get_loaded_ui('UiGameUser')!.showMarks();
  showForm('uigamecjwfkwxhupai');
  showForm('uigameshiykwxbupai' as 'uigamecjwfkwxhupai');
}

/** Seats three players in a coin room of this game. */
function enterExampleRoom(game: number, table: Table): void {
  const deskPlayers = ['清风明月', '老茶客', '月牙儿'].map((nick, site) => ({
    uid: 600_000 + site,
    site,
    score: 12_000,
    nick,
  }));
  setSession({ deskPlayers, myUid: 600_000, goldSiteID: 1, gameID: game });
  D.roomRule = { 1: { rulename: '卡五星', roomname: '新手场', ruletype: 0, golddeposit: 50 } } as never;

  const config = globalData.getMjconfig(game)!;
  config.table = table;
  config.Overload();
}

export const createOption = (operCode: number, text: string) => ({
  operCode,
  flgAuto: 0,
  paiNum: 0,
  paiArr: tiles(text).map(({ value: paiVal }) => ({ paiVal, paiflg: 0 })),
});

/** Offers these moves to the player, and keeps them on the screen for the screenshot. */
export async function showOffer(options: readonly (readonly [code: number, text: string])[]): Promise<void> {
  const form = await hub.uiManager.getUiFrmPromise('UiGameOper');
  form!.ask_oper_select(
    options.map(([code, text]) => createOption(code, text)),
    () => {},
  );
}
