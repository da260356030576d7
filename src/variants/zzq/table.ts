import { Node } from '../../engine/Node.ts';
import { defineHandlers } from '../../table/protocol/TableMessages.ts';
import '../../table/client/GameEntrance.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { mahjongArrivalHandlers } from '../../table/client/mahjongSteps.ts';
import type { ArrivalHandlers } from '../../table/client/mjClientBase.ts';
import type { SeatPlace } from '../../table/screens/SeatPlace.ts';
import type { Table } from '../../table/table.ts';
import { gameDesk_zzq } from './gameDesk_zzq.ts';
import type { MarketBoard } from './MarketBoard.ts';
import { messages } from './messages.ts';
import { marketSteps } from './steps.ts';
import { zzqClient } from './zzqClient.ts';
import { zzqData } from './zzqData.ts';
import './sounds.ts';

/**
 * At this table, messages about coins aren't handled when they arrive, but by steps, after the messages before them.
 */
const waitForTurn = () => false;
const arrivals: ArrivalHandlers = defineHandlers(messages, {
  ...mahjongArrivalHandlers,
  coinsPaid: waitForTurn,
  deskBalancesChanged: waitForTurn,
  playerOutOfCoins: waitForTurn,
  /** Stores the players' hands immediately, because `coinsPaid` may already be waiting to show them. */
  ROUND_RESULT: ({ board }, result) => {
    (board as MarketBoard).result = result;
  },
});

const PORTRAIT_X = -560;
/** All portraits are on the left. The player's own is next to their hand. */
const portraitPlace = (y: number): SeatPlace => ({ at: [PORTRAIT_X, y], shape: 'high', freeAreaAt: [74, 0] });

/** A game in which players buy tiles at a market. The player who puts together the best hand wins the round. */
export default {
  messages,
  makeData: () => new zzqData(),
  makeClient: () => new zzqClient(marketSteps, arrivals),
  makeVoice: () => new MjSoundBase(),
  fill: (root) => {
    root.add(new Node('GameDesk')).addComponent(gameDesk_zzq);
  },
  places: { 0: portraitPlace(-250), 1: portraitPlace(195), 2: portraitPlace(47), 3: portraitPlace(-101) },
  isWithoutTrustees: true,
  replaces: {
    UiGameSetting: 'UiPokerSetting',
    UiGameMatching: 'uigameMatch_zzq',
    uiGamediss: 'zzqGameDiss',
    uigameguidepop: 'uigamepopui',
    // During a round, players have little time to look up the winning hands, so these are shown at once.
    uigoldmainpop: 'UiHallRule',
  },
} satisfies Table;
