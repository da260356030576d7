import { hub } from '../../hub.ts';
import type { Board } from '../../table/board/Board.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { TURN_UP_SECONDS } from '../../table/screens/wildRow.ts';
import { gdf as messages } from './messages.ts';
import { tianjin } from './table.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** Sorts the wild tiles: first the one that was turned up, then the others by value. */
const sortWildTiles = (turned: number, tiles: { paiVal: number }[]) =>
  tiles.map(({ paiVal }) => paiVal).sort((a, b) => Number(b === turned) - Number(a === turned) || a - b);

const showWildTiles = ({ wild }: Board, isNew = false) =>
  hub.uiManager.getUiFrm('uigameLaizi', (form) => form.show(wild, isNew));

/** If a wind is turned up, all winds are wild; if a dragon is turned up, all dragons are. */
export default tianjin({
  messages,
  steps: {
    114: {
      change: (board, { laizp, paiArr }: Message<114>) => {
        board.wild = sortWildTiles(laizp, paiArr);
      },
      play: async ({ board, gameDesk }) => {
        showWildTiles(board, true);
        await gameDesk.wait(TURN_UP_SECONDS);
      },
      holdSeconds: 5,
      ackId: 114,
    },
    300: {
      change: (board, { laizp, laiziArr }: Message<300>) => {
        board.wild = sortWildTiles(laizp, laiziArr);
      },
      play: ({ board, data }, { la_jiArr }: Message<300>) => {
        data.raises = la_jiArr;
        showWildTiles(board);
      },
      holdSeconds: 0,
    },
  },
  details: 'UiGametgResult',
});
