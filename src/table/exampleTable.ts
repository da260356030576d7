import { D } from '../core/config/D.ts';
import { setSession } from '../demo/setSession.ts';
import { openForm } from '../demo/shots.ts';
import { app } from '../engine/app.ts';
import { type Board, emptyBoard, type Meld, type Tile } from './board/Board.ts';
import { tiles } from './board/notation.ts';
import { mjDataBase } from './client/mjDataBase.ts';
import { buildDeskScene } from './desk/fillDesk.ts';
import { GameDesk } from './desk/GameDesk.ts';
import { Opt_Enum_MJ } from './protocol/codes.ts';

/** Creates a meld with these tiles, of which one was claimed from another seat. */
export const meldFrom = (code: number, text: string, ownerSite: number, claimedIndex = 0): Meld => ({
  code,
  tiles: tiles(text).map((tile, index) => (index === claimedIndex ? { ...tile, owner: ownerSite } : tile)),
});
const hiddenTiles = (count: number): Tile[] => Array.from({ length: count }, () => ({ value: 0, flag: 0 }));

/** Creates an example of a board in the middle of a hand. */
export function createExampleBoard(): Board {
  const board = emptyBoard();
  const discards = [
    '1筒 7万 5万 9筒 9条 9万 2筒 4条 2万 8筒',
    '3筒 9万 5条 1条 7筒 4万 6万 2筒 3条 9筒 8万',
    '5条 7筒 7万 8筒 3万 9条 1筒 2条 8万 4筒 2万',
    '6万 6条 2筒 6筒 1条 2万 7筒 8条 9万 3条 1筒',
  ];

  for (const [site, seat] of board.seats.entries()) {
    seat.discards = tiles(discards[site]!);
    seat.hand = hiddenTiles(13);
  }

  // Only the player's own tiles are visible.
  const ownSeat = board.seats[0]!;
  ownSeat.hand = tiles('234678条 345万 3345筒');
  ownSeat.drawn = tiles('4筒');

  // Two of the other players have melds, and therefore fewer tiles in their hands.
  const rightSeat = board.seats[1]!;
  rightSeat.hand = hiddenTiles(7);
  rightSeat.melds = [meldFrom(Opt_Enum_MJ.OPT_MGANG, '1111万', 2), meldFrom(Opt_Enum_MJ.OPT_PENG, '555筒', 0)];

  const leftSeat = board.seats[3]!;
  leftSeat.hand = hiddenTiles(10);
  leftSeat.melds = [meldFrom(Opt_Enum_MJ.OPT_PENG, '777条', 1)];

  board.wall = 14;
  board.latest = { seat: 3, tiles: [leftSeat.discards.at(-1)!] };
  return board;
}

/** Leaves the hall for an empty scene, in which a table can be built. */
export async function leaveHall(): Promise<void> {
  app.registerScene('exampleTable', { fill: () => {} });
  await app.showScene('exampleTable');
}

/** Shows a board as if it were being played. `data` is the data object of the game that is shown. */
export async function showBoard<Data extends mjDataBase>(
  board: Board,
  prepare: (data: Data) => void = () => {},
  data = new mjDataBase() as Data,
): Promise<void> {
  data.board = board;
  prepare(data);
  setSession({ gameData: data, mySite: 0, pNumMax: board.seats.length });
  buildDeskScene(app.scene.root);

  const desk = app.scene.root.componentBelow(GameDesk)!;
  desk.align();

  // It is the player's own turn, with 12 seconds left.
  desk.deskLight_show(0);
  desk.deskLeftNum.startTimer(12);
}

/** Shows a board with four players as if it were being played, and the windows that surround the table. */
export async function showExampleTable<Data extends mjDataBase>(
  data: Data,
  prepare: (data: Data) => void,
): Promise<void> {
  await showBoard(createExampleBoard(), prepare, data);
  const names = ['小麻雀', '清一色的陈师傅', '阿福', '杠上开花'];
  const deskPlayers = names.map((nick, site) => ({ uid: 500001 + site, site, score: 9000, nick, head: '' }));
  setSession({ myUid: 500001, deskPlayers });

  // The players sit in a coin room, whose name the main window shows.
  setSession({ goldSiteID: 1 });
  D.roomRule = { 1: { rulename: '大众麻将', roomname: '新手场', ruletype: 0 } } as any;

  await openForm('UiGameMain');
  await openForm('UiGameUser');
}
