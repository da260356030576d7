import { D } from '../../core/config/D.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { seeSums } from '../../table/client/end.ts';
import { mahjongArrivals, mahjongSteps, scoresInTurn } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import type { TableRoom } from '../../table/client/roomOf.ts';
import type { Steps } from '../../table/client/steps.ts';
import { mahjong } from '../../table/mahjong.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { openWinners, showWins } from '../../table/shows/showWins.ts';
import { BeastClient } from './BeastClient.ts';
import { duelData } from './duelData.ts';
import { beastMessages } from './messages.ts';
import { places } from './places.ts';
import type { Run } from './run.ts';
import { duelArrivals, duelSteps } from './steps.ts';

/** By the beast that lives there. */
const DESKS = ['staticDesk_xuanwu', 'staticDesk_baihu', 'staticDesk_zhuque', 'staticDesk_qinglong'];

class beastData extends duelData {
  override readonly room = roomOfBeast();

  /** The multiples are said at the button alone. */
  override seatMarks(seat: Seat): SeatMarks {
    return { badges: super.seatMarks(seat).badges?.slice(1) };
  }
}

function roomOfBeast(): TableRoom | null {
  const row = D.godBeastRoom[globalData.entergame?.room_id ?? 0];
  return row ? { name: row.roomname ?? '', stake: row.base ?? 0, cap: row.MaxCoins ?? 0 } : null;
}

async function celebrate(client: mjClientBase, wins: Parameters<typeof showWins>[1], still = () => true) {
  await showWins(client, wins, still);
  const form = still() ? await hub.uiManager.getUiFrmPromise('uiGameshennbzhuType') : null;
  if (!still()) return;
  form?.show();
  await form?.show_hutype(wins);
}

const endHand = (): void => {
  globalData.deskStateType = DeskState.over;
};

/** A drawn hand says so before its chest covers the table. */
async function showChest(client: mjClientBase, run: Run): Promise<void> {
  if (await seeSums(client)) hub.uiManager.getUiFrm('uiGameshennbzdiss', (form) => form.show(run));
}

const steps: Steps = {
  ...mahjongSteps,
  ...duelSteps,
  322: { change: openWinners, play: celebrate, hold: 30 },
  // Also where the server tells it as in coin rooms, a hand is settled by the treasure alone.
  [Opt_Enum_MJ.Gold_Result]: { play: endHand, hold: 0 },
  45101: { play: showChest, hold: 0 },
};

/** The same in a room of the divine beasts: what the hands of a run bring is a treasure to be claimed. */
export default mahjong({
  messages: beastMessages,
  data: beastData,
  replaces: {
    UiGameOper: 'UiGameshennbzOper',
    uigameguidepop: 'uigamepopui',
    uiGameErrenmjBtns: 'uiGameshennbzBtns',
    uiGameErrenmjTingpai: 'uiGameshennbzTingpai',
    UiGameshennbzScore: 'uigamescore',
    UiGameshennbzTip: 'uiGametips',
  },
  beside: ['uiGameshennbzBtns'],
  details: 'UiGameshennbzResult',
  // Of 72 one is turned up as the treasure.
  tiles: 71,
  places,
  desk: () => DESKS[(D.godBeastRoom[globalData.entergame?.room_id ?? 0]?.godBeastLv ?? 0) - 1],
  // No coin room has its number.
  makeClient: () => new BeastClient(steps, { ...mahjongArrivals, ...scoresInTurn, ...duelArrivals, 13096: () => true }),
});
