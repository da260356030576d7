import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { bloodSteps, endTrusteeship, restoreExchange } from '../blood/bloodSteps.ts';
import type { Board } from '../board/Board.ts';
import { keepWinners, showScores } from '../client/end.ts';
import { mahjongSteps } from '../client/mahjongSteps.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { restoreSeatStates } from '../client/seatStates.ts';
import { keeps, type Step, type Steps } from '../client/steps.ts';
import { showWin, win } from '../client/turns.ts';
import type { HandScores } from '../handResults.ts';
import { showTip } from '../overlays/showTip.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { flowData } from './flowData.ts';
import type { messages } from './messages.ts';
import { coverHand, wonTileChanges } from './wonTiles.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** Tiles left in the wall when the players are told. */
const LAST_ROUND = 4;

const dataOf = ({ data }: mjClientBase) => data as flowData;

export function coverWinners(board: Board): void {
  for (const [site, seat] of board.seats.entries()) if (site !== globalData.mySite) coverHand(seat);
}

async function winAndPlayOn(client: mjClientBase, message: MessageOf<typeof common, 206>): Promise<void> {
  // Of this hand, also when the next one has begun meanwhile.
  const { board } = client;
  const isOwn = message.pSite === globalData.mySite;
  // Of so many wins only the own ones are felt.
  await (isOwn ? win : showWin)(client, message);
  coverWinners(board);
  if (isOwn && !dataOf(client).asksWinners) endTrusteeship();
}

/** The server goes on when the effects of a win have been seen; where there are none it doesn't wait. */
async function showEffects(client: mjClientBase, message: Message<309>, still = () => true): Promise<void> {
  if (!message.site && message.texiao.every(({ idxArr }) => !idxArr.length)) return;
  const form = await hub.uiManager.getUiFrmPromise('uigamehzxlHuType');
  if (still()) {
    form?.show();
    await form?.showEffects(message);
  }
  client.sendRequest(318, { idx: dataOf(client).data_318 });
}

function addToFlow(client: mjClientBase, scores: readonly number[], text: string): void {
  dataOf(client).analysis_Details(scores, text);
  eventMananger.sendEvent(EventName.on_game_liushui_updata);
}

type Payments = NonNullable<HandScores['players2']>;

/** What payments come to that are told one by one; who is out of coins may be said there alone. */
const totalsOf = (payments: Payments, players?: HandScores['players']): HandScores['players'] =>
  payments[0]!.map(({ user_id }, seat) => {
    const parts = payments.flatMap((payment) => payment[seat] ?? []);
    const real_score = parts.reduce((sum, part) => sum + part.real_score, 0);
    const is_kick = Number([players?.[seat], ...parts].some((part) => part?.is_kick));
    return { user_id, real_score, ...players?.[seat], is_kick };
  });

function showPayment(client: mjClientBase, scores: HandScores): Promise<void> {
  const bySeat = (players: HandScores['players']) => players.map(({ real_score }) => real_score);
  const { players, extradata = '', players2 = [] } = scores;
  for (const list of players2) addToFlow(client, bySeat(list), list.map(({ name }) => name).join());
  if (players2.length) return showScores(client, { ...scores, extradata, players: totalsOf(players2, players) });
  addToFlow(client, bySeat(players), extradata);
  return showScores(client, scores);
}

/** How things stand at the desk, and everything that was paid before the line was lost. */
function restoreFlow(client: mjClientBase, reply: HallReply<113008>): Promise<void> {
  dataOf(client).restoreDetails(reply);
  eventMananger.sendEvent(EventName.on_game_liushui_updata);
  return restoreSeatStates(client, reply);
}

/** After a kong the server waits for an empty word, too. */
const kong = (id: number): Step<mjClientBase> => ({ ...bloodSteps[id], ack: 318 });

/** A blood battle to the last tile. */
export const flowSteps: Steps<mjClientBase> = {
  ...bloodSteps,
  118: {
    ...mahjongSteps[118],
    play: (_client, { pai_leavenum }: Message<118>) => {
      if (pai_leavenum === LAST_ROUND) showTip('最后四手牌');
    },
  },
  200: { ...mahjongSteps[200], change: wonTileChanges[200] },
  203: kong(203),
  204: kong(204),
  205: kong(205),
  206: { change: wonTileChanges[206], play: winAndPlayOn, hold: 3 },
  300: {
    change: wonTileChanges[300],
    play: (client, message: Message<300>) => {
      const { playerData } = message;
      client.data.huSites = [...playerData.keys()].filter((site) => playerData[site]!.huNum);
      coverWinners(client.board);
      restoreExchange(client, message);
    },
    hold: 0,
  },
  309: { play: showEffects, hold: 6 },
  312: { ack: 312 },
  313: { ack: 313 },
  318: keeps<flowData, Message<318>>(({ idx }) => ({ data_318: idx })),
  319: {},
  398: {
    play: ({ data }, { player_n }: Message<398>) =>
      keepWinners(
        data,
        player_n.map(({ txt: strContent }, pSite) => ({ pSite, strContent })),
      ),
    hold: 0,
  },
  502: {},
  [Opt_Enum_MJ.Gold_Score]: { play: showPayment, hold: 2, ack: 319 },
  [Opt_Enum_MJ.Reconnect_DeskInfo]: { play: restoreFlow, hold: 0 },
};
