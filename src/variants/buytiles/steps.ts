import { changes } from '../../table/board/changes.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { Steps } from '../../table/client/steps.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';

/** The only seat at this table. */
export const SEAT = 0;

/** A tile in the format of table messages. */
export const tileMessage = (paiVal: number, paiflg = 0) => ({ paiVal, paiflg, paiOwner: SEAT });
/** The tiles of a concealed kong in that format; only the last one is face up. */
export const kongMessage = (paiVal: number) => [10, 10, 10, 0].map((flag) => tileMessage(paiVal, flag));

/** The table's steps, which the client creates itself instead of receiving them from the server. */
export const buyTilesSteps: Steps<mjClientBase> = {
  110: { change: changes[110], play: ({ gameDesk }, { paiArr }) => gameDesk.play_FapaiAni(paiArr) },
  111: { change: changes[111], play: ({ gameDesk }, message) => gameDesk.on_oper_qipai(message) },
  200: { change: changes[200], play: ({ gameDesk }, message) => gameDesk.ask_oper_chupai(message) },
  204: {
    change: changes[204],
    play: ({ gameDesk }, { paiArr }) => gameDesk.play_CpgAni(SEAT, Opt_Enum_MJ.OPT_AGANG, paiArr),
  },
  206: { change: changes[206], play: ({ gameDesk }, message) => gameDesk.play_HuAni(message) },
};
