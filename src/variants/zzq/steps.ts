import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { hub } from '../../hub.ts';
import { settle } from '../../table/client/end.ts';
import { learnOf, seated } from '../../table/client/start.ts';
import type { Steps } from '../../table/client/steps.ts';
import type { HandScores } from '../../table/handResults.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { changes, type Message } from './MarketBoard.ts';
import type { zzqClient } from './zzqClient.ts';

/** Milliseconds for which the result of a round is looked at; more when somebody is out. */
const RESULT = { usual: 5500, out: 8000 };

function startGame(client: zzqClient): Promise<void> {
  client.data.init();
  client.align();
  return sleep(1500);
}

function takeSeats(client: zzqClient, { deskId, playerArr }: Message<104>): void {
  const deskPlayers = seated(playerArr);
  const mySite = playerArr.find(({ uid }) => uid === globalData.myUid)?.site ?? -1;
  Object.assign(globalData, { deskStateType: 1, deskID: deskId, deskPlayers, mySite });
  void Promise.all(deskPlayers.map((player) => learnOf(player))).then(() => {
    hub.uiManager.getUiFrm('UiGameUser', (form) => form.show());
    client.align();
  });
}

function restore(client: zzqClient, message: Message<503>): void {
  client.data.init();
  client.forget();
  changes[503](client.board, message);
}

const showRound = (_client: zzqClient, { players }: HandScores) =>
  sleep(players.some(({ is_kick }) => is_kick === 1) ? RESULT.out : RESULT.usual);

/** What the market does with each message. */
export const marketSteps: Steps<zzqClient> = {
  101: { play: startGame, hold: 2, ack: 101 },
  104: { play: takeSeats, hold: 0 },
  300: { change: changes[300] },
  301: { play: (client, answer: Message<301>) => client.hearAnswer(answer), hold: 0 },
  302: { change: changes[302] },
  303: {},
  304: { change: changes[304] },
  312: { change: changes[312] },
  313: { change: changes[313] },
  314: { change: changes[314] },
  315: { change: changes[315] },
  316: { change: changes[316] },
  317: { play: (_client, { errinfo }: Message<317>) => hub.UiToast.showToast(errinfo), hold: 0 },
  318: { change: changes[318], play: () => sleep(1250), hold: 2 },
  319: { change: changes[319], play: () => sleep(1000), hold: 1.5 },
  503: { play: restore, hold: 0 },
  [Opt_Enum_MJ.Gold_Score]: { play: showRound, hold: 9, ack: 302 },
  [Opt_Enum_MJ.Gold_Result]: { play: settle, hold: 0 },
  13050: { play: (client) => client.align(), hold: 0 },
};
