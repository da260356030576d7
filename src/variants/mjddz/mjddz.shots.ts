import type { CardBoard } from '../../cards/board/CardBoard.ts';
import { showTable } from '../../cards/exampleTable.ts';
import { cardValue, idsOf } from '../../cards/rules/cardIds.ts';
import { pokerHandType as t } from '../../cards/rules/patterns.ts';
import { tileValues } from '../../table/board/notation.ts';
import table from './table.ts';
import { tileOfFace } from './tileGame.ts';

const ids = (text: string) => idsOf(tileValues(text).map(tileOfFace));
const played = (res: number, text: string) => ({
  res,
  cards: ids(text).map((id) => ({ paiVal: cardValue(id), paifrom: 0 })),
  follows: true,
});

const OWN = '12345筒 334455条 777888万 1199万 2万 中中 发发发发 白白 夏兰';

function layTiles(board: CardBoard): void {
  const [own, right, across, left] = board.seats;
  Object.assign(own!, { cards: ids(OWN), count: 32 });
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

export const shots = {
  mjddz: () => {
    const client = showTable(table, 4143, 4, layTiles);
    client.gameDesk.hand.raise(ids('12345筒'));
  },
  mjddzGive: () => {
    showTable(table, 4143, 4, (board) => {
      layTiles(board);
      for (const seat of board.seats) Object.assign(seat, { count: 32, played: null, word: null });
      Object.assign(board, {
        turn: { seat: 0, kind: 'give', since: 0 },
        last: null,
        chosen: [false, true, false, false],
      });
    });
  },
};
