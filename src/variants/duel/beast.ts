import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { mahjongArrivals, mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import type { Steps } from '../../table/client/steps.ts';
import { mahjong } from '../../table/mahjong.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { openWinners, showWins } from '../../table/shows/showWins.ts';
import { BeastClient } from './BeastClient.ts';
import { duelData } from './duelData.ts';
import { beastMessages } from './messages.ts';
import type { Run } from './run.ts';
import { duelSteps } from './steps.ts';

const DESK_OVER = 2;

export class beastData extends duelData {
  /** As the last hand has left it. */
  run: Run | null = null;

  /** The multiples are said at the button alone. */
  override seatMarks(seat: Seat): SeatMarks {
    return { badges: super.seatMarks(seat).badges?.slice(1) };
  }
}

const steps: Steps = {
  ...mahjongSteps,
  ...duelSteps,
  322: { change: openWinners, play: showWins, hold: 30 },
  45101: {
    play: ({ data }, run: Run) => {
      globalData.deskStateType = DESK_OVER;
      (data as beastData).run = run;
      hub.uiManager.getUiFrm('uiGameshennbzdiss', (form) => form.show(run));
    },
    hold: 0,
  },
};

/** The same in a room of the divine beasts: what the hands of a run bring is a treasure to be claimed. */
export default {
  ...mahjong({
    messages: beastMessages,
    data: beastData,
    replaces: { UiGameOper: 'UiGameshennbzOper', uiGamediss: 'uiGameshennbzdiss' },
    details: 'UiGameshennbzResult',
  }),
  // No coin room has its number.
  makeClient: () => new BeastClient(steps, { ...mahjongArrivals, 13096: () => true }),
};
