import type { Board } from '../../table/board/Board.ts';
import { changes } from '../../table/board/changes.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { ignoreTouchesDuring } from '../../table/client/start.ts';
import { defineSteps, type Steps } from '../../table/client/steps.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { common } from '../../table/protocol/common.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';

/** The only seat at this table. */
export const SEAT = 0;

/** A tile in the format of table messages. */
export const tileMessage = (paiVal: number, paiflg = 0) => ({ paiVal, paiflg, paiOwner: SEAT });
/** A concealed kong in the format of table messages: three tiles face down, the last one face up. */
export const kongMessage = (paiVal: number) => [10, 10, 10, 0].map((flag) => tileMessage(paiVal, flag));

/** The player gets a tile, which leaves the wall at the same moment. */
function buyTile(board: Board, message: MessageOf<typeof common.OPT_MO_PAI>): void {
  changes[common.OPT_MO_PAI]!(board, message);
  board.wall--;
}

/**
 * How the table shows each move of this game. The client creates the moves itself instead of receiving them from the
 * server.
 */
export const buyTilesSteps: Steps<mjClientBase> = defineSteps(common, {
  OPT_FA_PAI: {
    change: changes[common.OPT_FA_PAI],
    play: ({ data, gameDesk }, { paiArr }) => ignoreTouchesDuring(data, gameDesk.play_FapaiAni(paiArr)),
  },
  OPT_MO_PAI: {
    change: buyTile,
    // Each bought tile falls from high above and lands loudly, like a tile drawn after a kong at other tables.
    play: ({ gameDesk }, message) => gameDesk.on_oper_qipai({ ...message, showAni: 1 }),
  },
  OPT_CHU_PAI: {
    change: changes[common.OPT_CHU_PAI],
    play: ({ gameDesk }, message) => gameDesk.ask_oper_chupai(message),
  },
  OPT_AGANG: {
    change: changes[common.OPT_AGANG],
    play: ({ gameDesk }, { paiArr }) => gameDesk.play_CpgAni(SEAT, Opt_Enum_MJ.OPT_AGANG, paiArr),
  },
  OPT_HU: { change: changes[common.OPT_HU], play: ({ gameDesk }, message) => gameDesk.play_HuAni(message) },
});
