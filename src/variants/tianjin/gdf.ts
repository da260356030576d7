import type { Board } from '../../table/board/Board.ts';
import { restoreRaises } from '../../table/client/raises.ts';
import { ignoreTouchesDuring } from '../../table/client/start.ts';
import { defineSteps } from '../../table/client/steps.ts';
import { TURN_UP_SECONDS } from '../../table/screens/wildRow.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { gdf as messages } from './messages.ts';
import { tianjin } from './table.ts';

/** Returns the values of the wild tiles: first the one that was turned up, then the others from low to high. */
function sortWildTiles(turnedTile: number, tiles: { paiVal: number }[]): number[] {
  const values = tiles.map(({ paiVal }) => paiVal).sort((a, b) => a - b);
  return [...values.filter((value) => value === turnedTile), ...values.filter((value) => value !== turnedTile)];
}

const showWildTiles = ({ wild }: Board, { isTurnedUpNow }: { isTurnedUpNow: boolean }) =>
  showForm('uigameLaizi', wild, isTurnedUpNow);

/** If a wind is turned up, all winds are wild; if a dragon is turned up, all dragons are. */
export default tianjin({
  messages,
  steps: defineSteps(messages, {
    OPT_FAN_LAIZI: {
      change: (board, { laizp, paiArr }) => {
        board.wild = sortWildTiles(laizp, paiArr);
      },
      play: async ({ board, data, gameDesk }) => {
        showWildTiles(board, { isTurnedUpNow: true });
        await ignoreTouchesDuring(data, gameDesk.wait(TURN_UP_SECONDS));
        gameDesk.sortWildTiles();
      },
      holdSeconds: 5,
      ackId: messages.OPT_FAN_LAIZI,
    },
    Reconect_SELF: {
      change: (board, { laizp, laiziArr }) => {
        board.wild = sortWildTiles(laizp, laiziArr);
      },
      play: (client, { la_jiArr }) => {
        restoreRaises(client, la_jiArr);
        showWildTiles(client.board, { isTurnedUpNow: false });
      },
      holdSeconds: 0,
    },
  }),
  details: 'UiGametgResult',
});
