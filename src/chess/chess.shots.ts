/*
 * Sets up chess scenes for screenshots without a server. `play` fills the session with two
 * invented players, builds the client and its data, and applies messages straight to the board
 * through `changes`, which skips the animations of the steps. Only then does it show the windows,
 * one after another. Each shot starts from that state and adds at most one thing, such as a chosen
 * piece, a question or an effect.
 */
import { D } from '../core/config/D.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { setSession } from '../demo/setSession.ts';
import { app } from '../engine/app.ts';
import { hub } from '../hub.ts';
import { changes } from './ChessBoard.ts';
import type { chinaxqClient } from './chinaxqClient.ts';
import { chinaxqTools } from './chinaxqTools.ts';
import { messages } from './messages.ts';
import { openingPosition, piecesOf, pointAt } from './position.ts';
import table from './table.ts';

const SECONDS = 597;
const ROOM = { ruletype: 0, roomlve: 1, mincoins: 1000, rulename: '象棋', roomname: '新手场', golddeposit: 500 };

/** Opens a game in its opening position, with the player to move. */
async function play(mySite = 0): Promise<chinaxqClient> {
  D.roomRule = { 1601: ROOM as any };
  setSession({ myUid: 600_002, goldSiteID: 1601 });

  const players = [
    { uid: 600_001, site: 1 - mySite, score: 88_000, nick: '清风明月' },
    { uid: globalData.myUid, site: mySite, score: 123_456, nick: '棋逢对手' },
  ];

  const client = table.makeClient();
  const data = table.makeData();

  setSession({ gameID: 4003, gameData: data, gameClient: client, mySite, pNumMax: 2, deskPlayers: players });
  globalData.getMjconfig(4003)!.table = table;
  table.fill(app.scene.root);
  client.load_game();
  changes[messages.STARTING_PIECES]!(data.board, { qiziinum: 32, chessArr: piecesOf(openingPosition()) });

  const time = { countdown: SECONDS };
  changes[messages.CLOCKS]!(data.board, {
    chessType: 1,
    pSite: mySite,
    playerNum: 2,
    timeArr: [time, time],
    ...time,
    timeStamp: 0,
  });

  // Comes after `setSession`, because the turn number is kept only if `pSite` equals the player's
  // own seat. Without this message, `canMoveSite` would still be -1.
  changes[messages.TURN]!(data.board, { pSite: mySite, operIndex: 1 });
  // No move has been played, so the end of a last move is set by hand: (1, 7) if the player has
  // seat 0, (1, 2) if they have seat 1.
  data.board.lastMoveQizi = pointAt(1, mySite ? 2 : 7);

  for (const name of ['UiGameUser', 'chinaxqMain', 'chinaxqPlayerOpt', 'chinaxqInfoBtn'] as const) {
    (await hub.uiManager.getUiFrmPromise(name))!.show();
  }

  client.gameDesk.deskLight_show(mySite);

  return client;
}

export const shots = {
  chess: async () => {
    await play();
    hub.uiManager.get_loaded_ui('chinaxqMain')!.touch(pointAt(7, 2));
  },
  chessBlack: () => play(1),
  chessQuestion: async () => {
    await play();
    chinaxqTools.openTips((form) => form.ask('是否同意对方悔棋？', 15, () => {}));
  },
  chessCheck: async () => {
    await play();
    chinaxqTools.playEffect('jiangjun');
  },
  chessSettings: async () => {
    await play();
    (await hub.uiManager.getUiFrmPromise('chinaxqSetting'))!.show();
  },
};
