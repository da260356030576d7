import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { handOf, type SeatTiles } from '../board/Board.ts';
import { mahjongSteps } from '../client/mahjongSteps.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { startHand } from '../client/start.ts';
import type { Step, Steps } from '../client/steps.ts';
import { beginAndTell, claim, win } from '../client/turns.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { bloodData } from './bloodData.ts';
import { type Exchange, exchange } from './exchange.ts';
import type { messages } from './messages.ts';
import { wayOf } from './swapRoutes.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

const ALL_CHOSEN = 3;
const OVER = 4;
/** Seconds in which a winner sees his win before he is offered another desk. */
const ENJOYED = 3.5;

function hideChoices(): void {
  for (const name of ['UiGamexuezhuansz', 'UiGamexuezdingq', 'uiGamexuezuserflg']) hub.uiManager.HideFrm(name);
}

// ---- the exchange

function askForTiles(_client: mjClientBase, { paiArr }: Message<303>): void {
  hub.uiManager.getUiFrm('UiGamexuezhuansz', (form) => form.show(paiArr.map(({ paiVal }) => paiVal)));
}

/** Somebody has chosen: the player himself, or the table for him. */
function hearChoice(client: mjClientBase, { pSite }: Message<304>): void {
  if (pSite === globalData.mySite) {
    (client.data as bloodData).hasGiven = true;
    hub.uiManager.get_loaded_ui('UiGamexuezhuansz')?.endChoice();
  } else (client.data as bloodData).readySites.push(pSite);
}

async function showExchange(client: mjClientBase, told: Exchange, still = () => true): Promise<void> {
  const { hand, board } = client.data;
  hand.picks = null;
  (client.data as bloodData).readySites = [];
  // Who has just come back gets his tiles with the whole table, after this.
  if (!board.seats.every((seat) => handOf(seat).length)) return;
  const travelling = exchange(board, told, globalData.mySite);
  hub.AudioHelper.Self?.playClip(AudioName.desk_saizi);
  const form = await hub.uiManager.getUiFrmPromise('UiGamexuezhuansz');
  form?.show();
  await form?.show_skani(wayOf(told.saiZi, told.siteArr.length));
  if (still()) await client.gameDesk.exchange(travelling);
  form?.hide();
  client.sendRequest(302, { over: 1 });
}

// ---- suits given up

function hearSuits(client: mjClientBase, { dqProcess, dqArr }: Message<315>): void {
  const { mySite } = globalData;
  // On a slow device it may still be showing the exchange.
  hub.uiManager.HideFrm('UiGamexuezhuansz');
  for (const [site, { dqValue }] of dqArr.entries()) if (dqValue) client.board.seats[site]!.missing = dqValue;
  if (dqProcess >= ALL_CHOSEN) {
    hub.uiManager.HideFrm('UiGamexuezdingq');
  } else if (mySite >= 0 && !dqArr[mySite]?.dqFlag) {
    if (!hub.uiManager.getUIVisible('UiGamexuezdingq')) {
      hub.uiManager.getUiFrm('UiGamexuezdingq', (form) => form.show());
    }
  } else {
    hub.uiManager.getUiFrm('UiGamexuezdingq', (form) => {
      if (!form.node.active) form.show();
      form.wait_others();
    });
  }
}

// ---- wins

/** A winner's hand is laid down: his own open, the others' covered. */
export function layDown(seat: SeatTiles, isOwn: boolean): void {
  for (const tile of handOf(seat)) tile.lies ??= isOwn ? 'up' : 'down';
}

/** 206 where the winner leaves the hand and the others play on. */
export async function winAndLeave(client: mjClientBase, message: MessageOf<typeof common, 206>): Promise<void> {
  const { pSite } = message;
  const isOwn = pSite === globalData.mySite;
  // Of this hand, also when the next one has begun meanwhile.
  const seat = client.board.seats[pSite]!;
  await win(client, message);
  layDown(seat, isOwn);
  if (isOwn && client.data.huSites.length < 3) offerAnotherDesk(client, ENJOYED);
}

export function offerAnotherDesk({ gameDesk }: mjClientBase, seconds: number): void {
  if (globalData.goldSiteID <= 0 || globalData.bfID > 0 || globalData.matchID > 0) return;
  gameDesk.scheduleOnce(() => {
    if (globalData.deskStateType === 1) hub.uiManager.getUiFrm('uiGamexuezuserflg', (form) => form.show());
  }, seconds);
}

/** 300: how far a restored hand is. */
function restore(client: mjClientBase, { changeProcess, playerData }: Message<300>): void {
  const { data, board } = client;
  const order = playerData.map(({ isHu, hushunxu }, site) => ({ site, isHu, hushunxu }));
  data.huSites = order
    .filter(({ isHu }) => isHu)
    .sort((a, b) => a.hushunxu - b.hushunxu)
    .map(({ site }) => site);
  for (const site of data.huSites) layDown(board.seats[site]!, site === globalData.mySite);
  // Who has won may leave.
  data.is_GoldFly ||= data.huSites.includes(globalData.mySite);
  if (data.huSites.includes(globalData.mySite)) offerAnotherDesk(client, 0.5);
  restoreExchange(client, changeProcess, !!playerData[globalData.mySite]?.kouPai);
}

export function restoreExchange({ data, gameDesk }: mjClientBase, process: number, hasChosen: boolean): void {
  // The choice has a time of its own.
  if (process < OVER) gameDesk.deskLeftNum.stopTimer();
  (data as bloodData).hasGiven = process >= OVER || hasChosen;
  if (process >= OVER) hub.uiManager.HideFrm('UiGamexuezhuansz');
}

/** Kongs bring wind and rain. */
const kong = (id: number): Step<mjClientBase> => ({
  ...mahjongSteps[id],
  play: (client, message) => {
    hub.uiManager.getUiFrm('uiGamerain_windy', (form) => form.show(message.pSite, id));
    return claim(id)(client, message);
  },
});

/** What a blood battle adds to the plain table. */
export const bloodSteps: Steps<mjClientBase> = {
  30: { play: beginAndTell, hold: 0 },
  101: {
    play: (client, message) => {
      hideChoices();
      return startHand(client, message);
    },
    hold: 0,
  },
  203: kong(203),
  204: kong(204),
  205: kong(205),
  206: { ...mahjongSteps[206], play: winAndLeave },
  300: { play: restore, hold: 0 },
  302: { play: showExchange, hold: 6 },
  303: { play: askForTiles, hold: 0 },
  304: { play: hearChoice, hold: 0 },
  315: { play: hearSuits, hold: 0 },
  318: { ack: 318 },
  319: { ack: 319 },
  398: {
    play: ({ data }: mjClientBase, { playArr }: Message<398>) => {
      const scoreArr = playArr.map(({ site: pSite, huName }) => ({
        pSite,
        strContent: huName,
        fennumber: 0,
        fenArr: [],
      }));
      data.currSuanfen302 = { zhuangSite: data.currZhuangSite, playerNum: scoreArr.length, scoreArr, showtime: 0 };
    },
    hold: 0,
  },
  501: {
    ...mahjongSteps[501],
    play: (client, message) => {
      hideChoices();
      return mahjongSteps[501]!.play!(client, message);
    },
  },
  [Opt_Enum_MJ.Gold_Score]: { ...mahjongSteps[Opt_Enum_MJ.Gold_Score], hold: 2 },
};
