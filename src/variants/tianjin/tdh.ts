import { hub } from '../../hub.ts';
import { type Board, handOf } from '../../table/board/Board.ts';
import { mahjongSteps, queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase, type SeatMarks, withPerHandFields } from '../../table/client/mjDataBase.ts';
import { restoreTable, showWildTiles } from '../../table/client/restore.ts';
import { defineSteps, extendStep } from '../../table/client/steps.ts';
import { askForStake, resumeStakeChoice } from '../../table/families/stakes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { isWild } from '../../table/tiles/looks.ts';
import { tdh as messages } from './messages.ts';
import { STAKE_NAMES } from './stakeNames.ts';
import { tianjin } from './table.ts';

const STAKE_WINDOW = 'UiGameTianjtdhjiapiao';

/**
 * Each player has a stake that is added to the payments for a win that they make or receive. This is independent of the
 * raises, which multiply the payments between the banker and another player.
 */
class tianjtdhData extends withPerHandFields({ stakes: [] as number[] }, mjDataBase) {
  override seatMarks(seat: Seat): SeatMarks {
    const marks = super.seatMarks(seat);
    const stake = this.stakes[seat];
    if (stake === undefined) return marks;
    const badge = { words: STAKE_NAMES[stake] ?? `${stake}炮`, color: stake ? 'gold' : 'red' } as const;
    return { ...marks, badges: [badge, ...(marks.badges ?? [])] };
  }
}

function revealStakes({ data }: mjClientBase, stakes: number[]): void {
  hub.uiManager.HideFrm(STAKE_WINDOW);
  (data as tianjtdhData).stakes = stakes;
}

/** Finds the values of the wild tiles among the tiles that the client knows, by their flags. */
function findWildValues({ seats }: Board): number[] {
  const visibleTiles = seats.flatMap((seat) => [...handOf(seat), ...seat.discards]);
  const wildTiles = visibleTiles.filter((tile) => isWild(tile, []));
  return [...new Set(wildTiles.map(({ value }) => value))];
}

/**
 * Restores the table. The message doesn't contain the wild tiles: after a reconnect, the client still knows them; after
 * a reload, it looks for them on the table.
 */
function restoreWithWildTiles(client: mjClientBase, message: MessageOf<typeof messages.OPT_RECONECT>): void {
  const isSameHand = client.data.currJu === message.currJu;
  const knownValues = isSameHand ? client.board.wild : [];
  restoreTable(client, message);
  client.board.wild = knownValues.length ? knownValues : findWildValues(client.board);
  showWildTiles(client);
}

/** Before the deal, everybody chooses a stake of their own. */
export default tianjin({
  messages,
  data: tianjtdhData,
  arrivals: queuedScoreHandlers,
  steps: defineSteps(messages, {
    OPT_JIA_PIAO: { play: (client) => askForStake(client, STAKE_WINDOW), holdSeconds: 5 },
    OPT_NOTICE_PIAO: { play: (client, { piaoArr }) => revealStakes(client, piaoArr), holdSeconds: 0 },
    // The scores of the winner's last kong may still be shown where the win is announced, so they are removed.
    OPT_HU: extendStep(mahjongSteps[messages.OPT_HU], (_, { pSite }: MessageOf<typeof messages.OPT_HU>) => {
      hub.uiManager.getUiFrm('uigamescore', (form) => form.hideAmountOf(pSite));
    }),
    Reconect_SELF: {
      play: (client, { infoList }) => {
        // Despite its name, `PiaoOver` is set while the player still has to choose.
        const isChoosing = infoList.map(({ PiaoOver }) => PiaoOver);
        if (isChoosing.some(Boolean)) return resumeStakeChoice(client, STAKE_WINDOW, isChoosing);
        const stakes = infoList.map(({ piao }) => piao);
        return revealStakes(client, stakes);
      },
      holdSeconds: 5,
    },
    OPT_RECONECT: { play: restoreWithWildTiles, holdSeconds: 0 },
  }),
  replaces: { uigamescore: 'uigamescoretdh' },
  details: 'UiGameResult',
});
