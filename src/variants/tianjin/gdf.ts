import { hub } from '../../hub.ts';
import type { Board } from '../../table/board/Board.ts';
import { defineSteps } from '../../table/client/steps.ts';
import { TURN_UP_SECONDS } from '../../table/screens/wildRow.ts';
import { gdf as messages } from './messages.ts';
import { tianjin } from './table.ts';

/** Sorts the wild tiles: first the one that was turned up, then the others by value. */
const sortWildTiles = (turned: number, tiles: { paiVal: number }[]) =>
  tiles.map(({ paiVal }) => paiVal).sort((a, b) => Number(b === turned) - Number(a === turned) || a - b);

const showWildTiles = ({ wild }: Board, isNew = false) =>
  hub.uiManager.getUiFrm('uigameLaizi', (form) => form.show(wild, isNew));

/** If a wind is turned up, all winds are wild; if a dragon is turned up, all dragons are. */
export default tianjin({
  messages,
  steps: defineSteps(messages, {
    OPT_FAN_LAIZI: {
      change: (board, { laizp, paiArr }) => {
        board.wild = sortWildTiles(laizp, paiArr);
      },
      play: async ({ board, gameDesk }) => {
        showWildTiles(board, true);
        await gameDesk.wait(TURN_UP_SECONDS);
      },
      holdSeconds: 5,
      ackId: messages.OPT_FAN_LAIZI,
    },
    Reconect_SELF: {
      change: (board, { laizp, laiziArr }) => {
        board.wild = sortWildTiles(laizp, laiziArr);
      },
      play: ({ board, data }, { la_jiArr }) => {
        data.raises = la_jiArr;
        showWildTiles(board);
      },
      holdSeconds: 0,
    },
  }),
  details: 'UiGametgResult',
});
