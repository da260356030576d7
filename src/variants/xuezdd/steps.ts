import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { bloodSteps, layDownHand, restoreExchange, restoreOwnWin, winAndLeave } from '../../table/blood/bloodSteps.ts';
import { restorePayments } from '../../table/blood/payments.ts';
import { storeResultTexts } from '../../table/client/end.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { withoutWinners } from '../../table/client/seatStates.ts';
import type { Steps } from '../../table/client/steps.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** 300: restores the progress of a hand. */
function restore(client: mjClientBase, message: Message<300>): void {
  const { data, board } = client;
  const { mySite } = globalData;
  const { playerData } = message;
  data.huSites = [...playerData.keys()]
    .filter((site) => playerData[site]!.isHu)
    .sort((a, b) => playerData[a]!.hushunxu - playerData[b]!.hushunxu);
  for (const site of data.huSites) layDownHand(board.seats[site]!, site === mySite);
  if (data.huSites.includes(mySite)) restoreOwnWin(client);
  restoreExchange(client, message);
}

/**
 * Confirms that a step was seen. If the server asks for a delay, this happens two seconds later, while the table
 * continues.
 */
const confirmStep = (id: number) => ({
  play: (_client: mjClientBase, { delay }: Message<318>) => (delay === 1 ? sleep(2000) : undefined),
  holdSeconds: 0,
  ackId: id,
});

export const steps: Steps<mjClientBase> = {
  ...bloodSteps,
  206: { ...mahjongSteps[206], play: winAndLeave },
  300: { play: restore, holdSeconds: 0 },
  318: confirmStep(318),
  319: confirmStep(319),
  398: {
    play: ({ data }: mjClientBase, { playArr }: Message<398>) => {
      // A hand can have a name even if its player has only paid.
      const winners = playArr.filter(({ turn }) => turn > 0).sort((a, b) => a.turn - b.turn);
      if (winners.length) data.huSites = winners.map(({ site }) => site);
      storeResultTexts(
        data,
        playArr.map(({ site: pSite, huName: strContent }) => ({ pSite, strContent })),
      );
    },
    holdSeconds: 0,
  },
  [Opt_Enum_MJ.Reconnect_DeskInfo]: {
    play: (client, reply) => restorePayments(client, withoutWinners(client, reply)),
    holdSeconds: 0,
  },
};
