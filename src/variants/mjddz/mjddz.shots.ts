import type { CardBoard } from '../../cards/board/CardBoard.ts';
import type { CardClient } from '../../cards/client/CardClient.ts';
import { pairResult, showTable } from '../../cards/exampleCards.ts';
import { cardValue, idsOf } from '../../cards/rules/cardIds.ts';
import { pokerHandType as t } from '../../cards/rules/patterns.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { tileValues } from '../../table/board/notation.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { TileBoard } from './TileBoard.ts';
import type { TileTable } from './TileTable.ts';
import table from './table.ts';
import { tileGame, tileOfFace } from './tileGame.ts';

const ids = (text: string) => idsOf(tileValues(text).map(tileOfFace));
function played(res: number, text: string) {
  const cards = ids(text).map((id) => ({ paiVal: cardValue(id), paifrom: 0 }));
  return { res, cards, main: tileGame.analyser.getPaiXingNums(res, cards.length), follows: true };
}

const OWN_TILES = '12345筒 334455条 777888万 1199万 2万 中中 发发发发 白白 夏兰';

function fillBoard(board: CardBoard): void {
  const [own, right, across, left] = board.seats;
  Object.assign(own!, { cards: ids(OWN_TILES), count: 32 });
  Object.assign(right!, { count: 27, played: played(t._1n0, '34567万') });
  Object.assign(across!, { count: 22, played: played(t._3n2, '111222筒 3344条') });
  Object.assign(left!, { count: 4, word: 'buchu' });
  Object.assign(board, {
    turn: { seat: 0, kind: 'follow', since: 0 },
    index: 1,
    last: { res: t._1n0, num: 5, minpai: 21, site: 1 },
    multiple: 4,
    isCalling: false,
  });
}

const showGame = (prepare: (board: TileBoard) => void): CardClient =>
  showTable(table, 4143, 4, (board) => prepare(board as TileBoard), '麻将斗地主');

/** Fills the board as it is before the first play. */
function fillNewBoard(board: TileBoard): void {
  fillBoard(board);
  for (const seat of board.seats) Object.assign(seat, { count: 32, played: null, word: null });
  Object.assign(board, { turn: null, last: null, multiple: 1 });
}

/** Shows the settlement. `places` says in which place each seat has finished. */
async function showSettlement(state: Partial<TileBoard>, places: readonly number[], is_double = 0): Promise<void> {
  const { board } = showGame(fillBoard);
  Object.assign(board, { isOver: true, turn: null, ...state });
  for (const [site, place] of places.entries()) board.seats[site]!.place = place;

  const result = pairResult();
  const players = result.players.map((player) => ({ ...player, is_double }));
  const form = await hub.uiManager.getUiFrmPromise('uiGamemjddzdiss');
  form!.show(() => {}, { ...result, players });
}

export const shots = {
  mjddz: () => {
    const client = showGame(fillBoard);
    // As in a hint, and in the play of the player on the right, a flower takes the place of another tile.
    const [flower] = ids('夏');
    const record = tileGame.recordOf(flower!, client.board);
    client.gameDesk.hand.raise([...ids('1234筒'), flower!], [{ ...record, laival: 5 }]);
    client.board.seats[1]!.played!.cards[2] = { paiVal: 46, paifrom: 25 };
    client.align();
  },
  /** Auto-play is on, and the tiles that it has played for the player are visible. */
  mjddzTrustee: async () => {
    const client = showGame((board) => {
      fillBoard(board);
      Object.assign(board, { turn: null });
      Object.assign(board.seats[0]!, { auto: 1, played: played(t._2n0, '334455条') });
    });

    (await hub.uiManager.getUiFrmPromise('UiGameMain'))!.set_tuoguanPanel(true);
    client.align();
  },
  mjddzGive: () => {
    showGame((board) => {
      fillNewBoard(board);
      Object.assign(board, { turn: { seat: 0, kind: 'give', since: 0 }, chosen: [false, true, false, true] });
    });
  },
  mjddzExchange: () => {
    const client = showGame((board) => {
      fillNewBoard(board);
      Object.assign(board, { chosen: [true, true, true, true], arriving: ids('发发发') });
    });
    void (client.gameDesk as TileTable).showExchange();
  },
  mjddzHou: () => {
    showGame((board) => {
      fillNewBoard(board);
      // The turn only starts in 12 seconds, because the picture may be taken after the 10 seconds that the player has.
      const since = globalData.getServerTime() / 1000 + 12;
      board.turn = { seat: 0, kind: 'call', since };
      board.seats[3]!.word = 'bujiao';
    });
  },
  /** Three revealed hands, each next to a play of ten tiles. */
  mjddzFull: () => {
    const client = showGame((board) => {
      fillBoard(board);

      const open = ids('123456789筒 123456789条 12345万');
      for (const seat of board.seats.slice(1)) {
        Object.assign(seat, { isOpen: true, cards: open, count: open.length, word: null });
        seat.played = played(t._3n2, '111222筒 3344条');
      }

      Object.assign(board, { multiple: 64, cap: 64, landlord: 2 });
    });
    client.gameDesk.hand.raise(ids('777888万 33条 44条'));
  },
  mjddzCounter: () => {
    const client = showGame(fillBoard);
    UIEventListener.forQuickTaps(client.gameDesk.node.child('btnjipaiqi')!).onPress!(true);
    client.board.counter = { left: Object.fromEntries(tileGame.pack.map((value) => [value, 3])), played: {} };
    client.align();
  },
  /** The hand has ended, and the tiles that the players have left are laid open. */
  mjddzOver: () => {
    showGame((board) => {
      fillBoard(board);
      const remainingTiles = ['12345筒 334455条 777888万 1199万', '34567万 112233条 中中', '', '12345筒'];
      for (const [site, text] of remainingTiles.entries()) {
        const cards = ids(text);
        Object.assign(board.seats[site]!, { cards, count: cards.length, word: null });
        if (cards.length) board.seats[site]!.played = null;
      }
      Object.assign(board, { isOver: true, turn: null });
    });
  },
  mjddzDiss: () => showSettlement({ opened: [true] }, [1, 3, 2, 0]),
  /** The player has played alone, and all players had doubled their win. */
  mjddzDissAlone: () => showSettlement({ opened: [true], landlord: 0, multiple: 32, cap: 64 }, [1, 0, 0, 0], 2),
};
