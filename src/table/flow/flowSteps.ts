import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { bloodSteps, endTrusteeship, restoreExchange } from '../blood/bloodSteps.ts';
import { paymentHoldSeconds } from '../blood/payments.ts';
import type { Board } from '../board/Board.ts';
import { storeWinnerTexts } from '../client/end.ts';
import { mahjongSteps, queuedScoreHandlers } from '../client/mahjongSteps.ts';
import type { ArrivalHandlers, mjClientBase } from '../client/mjClientBase.ts';
import type { Step, Steps } from '../client/steps.ts';
import { handleWin, showWin } from '../client/turns.ts';
import { showTip } from '../overlays/showTip.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { flowData } from './flowData.ts';
import type { messages } from './messages.ts';
import { coverHand, wonTileChanges } from './wonTiles.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** The players are notified when this many tiles are left in the wall. */
const LAST_ROUND_TILES = 4;

const dataOf = ({ data }: mjClientBase) => data as flowData;

export function coverWinners(board: Board): void {
  for (const [site, seat] of board.seats.entries()) if (site !== globalData.mySite) coverHand(seat);
}

async function winAndPlayOn(client: mjClientBase, message: MessageOf<typeof common, 206>): Promise<void> {
  // The board of this hand, as the next one may begin before the win has been shown.
  const { board } = client;
  const isOwn = message.pSite === globalData.mySite;
  // As there are many wins, the device vibrates only for the player's own.
  await (isOwn ? handleWin : showWin)(client, message);
  coverWinners(board);
  if (isOwn && !dataOf(client).asksWinners) endTrusteeship();
}

/** The server continues when the effects of a win have been shown. If there are none, it doesn't wait. */
async function showEffects(client: mjClientBase, message: Message<309>, isCurrent = () => true): Promise<void> {
  if (!message.site && message.texiao.every(({ idxArr }) => !idxArr.length)) return;
  const form = await hub.uiManager.getUiFrmPromise('uigamehzxlHuType');
  if (isCurrent()) {
    form?.show();
    await form?.showEffects(message);
  }
  client.sendRequest(318, { idx: dataOf(client).data_318 });
}

export function storeWinningTiles(client: mjClientBase, { player_n }: Message<398>): void {
  dataOf(client).wonWith = player_n.map(({ lpaiVal1_add: value, lpaiflg1_add: flag }) => ({ value, flag }));
}

/** The server also waits for an empty message after a kong. */
const kongStep = (id: number): Step<mjClientBase> => ({ ...bloodSteps[id], ackId: 318 });

/** Handlers that run when a message arrives, before it is queued. */
export const flowArrivalHandlers: ArrivalHandlers = {
  ...queuedScoreHandlers,
  // The number of a win may arrive while its effects are already being shown.
  318: (client, { idx }: Message<318>) => {
    dataOf(client).data_318 = idx;
  },
};

/** Steps of a blood battle in which winners play on until the last tile. */
export const flowSteps: Steps<mjClientBase> = {
  ...bloodSteps,
  118: {
    ...mahjongSteps[118],
    play: (_client, { pai_leavenum }: Message<118>) => {
      if (pai_leavenum === LAST_ROUND_TILES) showTip('最后四手牌');
    },
  },
  203: kongStep(203),
  204: kongStep(204),
  205: kongStep(205),
  206: { change: wonTileChanges[206], play: winAndPlayOn, holdSeconds: 3 },
  300: {
    change: wonTileChanges[300],
    play: (client, message: Message<300>) => {
      const { playerData } = message;
      client.data.huSites = [...playerData.keys()].filter((site) => playerData[site]!.huNum);
      coverWinners(client.board);
      restoreExchange(client, message);
    },
    holdSeconds: 0,
  },
  309: { play: showEffects, holdSeconds: 6 },
  312: { ackId: 312 },
  313: { ackId: 313 },
  319: {},
  398: {
    play: (client, message: Message<398>) => {
      const texts = message.player_n.map(({ txt: strContent }, pSite) => ({ pSite, strContent }));
      storeWinnerTexts(client.data, texts);
      storeWinningTiles(client, message);
    },
    holdSeconds: 0,
  },
  502: {},
  [Opt_Enum_MJ.Gold_Score]: {
    ...bloodSteps[Opt_Enum_MJ.Gold_Score],
    ackId: 319,
    ackAfter: (scores) => (paymentHoldSeconds(scores) ? undefined : 0.3),
  },
};
