import { globalData } from '../../core/state/GlobalData.ts';
import type { WinValue } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { storeWinnerTexts } from '../../table/client/end.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { ArrivalHandlers, mjClientBase } from '../../table/client/mjClientBase.ts';
import { ignoreTouchesDuring } from '../../table/client/start.ts';
import { defineSteps, extendStep, type Steps, storeInData, withChanges } from '../../table/client/steps.ts';
import {
  handleDiscard,
  handleDraw,
  handleOfferWithLight,
  showMeld,
  updateReadyHand,
} from '../../table/client/turns.ts';
import { mjTools } from '../../table/mjTools.ts';
import { showTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { defineHandlers, type MessageOf } from '../../table/protocol/TableMessages.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { duelChanges } from './changes.ts';
import { type duelData, TREASURE } from './duelData.ts';
import { messages } from './messages.ts';

const dataOf = ({ data }: mjClientBase) => data as duelData;

/** Stores what the offered win would bring. */
const storeWorth = storeInData<duelData, WinValue>(({ real_score = 0 }) => ({ worth: real_score }));

const shownSteps: Steps<mjClientBase> = defineSteps(messages, {
  // ---- flowers and treasures
  OPT_BUHUA: { play: showMeld(messages.OPT_BUHUA), holdSeconds: 2 },
  OPT_BUHUA_DUO: { play: showMeld(messages.OPT_BUHUA_DUO), holdSeconds: 2 },
  OPT_FAPAI_BUHUA: { play: handleDraw, holdSeconds: 2 },
  OPT_BAIPAI_ERRENMJ: {
    play: (client, message) => ignoreTouchesDuring(client.data, showTreasures(client, message)),
    holdSeconds: 5,
    ackId: messages.OPT_BAIPAI_ERRENMJ,
  },

  // ---- ready hands
  OPT_BAOTING: { play: showDeclaration, holdSeconds: 2, isOptimistic: true },
  OPT_TINGDATA: { ...mahjongSteps[messages.OPT_TINGDATA], play: updateWaits },
  OPT_HANDPAI_ERRENMJ: { play: revealHand, holdSeconds: 2 },

  // ---- an offered win, and the choice between taking it and doubling the next one
  OPT_OPERLIST: { ...mahjongSteps[messages.OPT_OPERLIST], play: offerMoves },
  // The same message in coin rooms, friend rooms and divine-beast rooms.
  winValueChanged: storeWorth,
  friendRoomWinValueChanged: storeWorth,
  beastWinValueChanged: storeWorth,
  OPT_TIP_ERRENMJ: { play: showThinkingTip, holdSeconds: 0 },
  OPT_JIABEI: { play: applyDouble, holdSeconds: 1 },
  // The opponent has passed on the win, so the tip about their choice closes.
  OPT_MO_PAI: extendStep(mahjongSteps[messages.OPT_MO_PAI], hideThinkingTip),
  OPT_CHU_PAI: extendStep(mahjongSteps[messages.OPT_CHU_PAI], hideThinkingTip),

  // ---- the end of the hand
  OPT_HU: extendStep(mahjongSteps[messages.OPT_HU], hideHints),
  PIAOFEN: { play: storeRecord, holdSeconds: 0 },
  // The opponent may have passed on the win after the last discard, so that no other move has closed the tip.
  Opt_END: extendStep(mahjongSteps[messages.Opt_END], hideHints),

  // ---- after a reconnect
  OPT_RECONECT_ERRENMJ: { play: restoreMultipliers, holdSeconds: 0 },
});

export const duelSteps = withChanges(shownSteps, duelChanges);

export const duelArrivals: ArrivalHandlers = defineHandlers(messages, {
  // Shown at once instead of after other animations, because the player is holding the button that requests it.
  OPT_TINGPAI_ERRENMJ: (client, message) => {
    showBothWaits(client, message);
    return true;
  },
});

/** Duration for tips that stay until they are hidden. */
const UNTIL_HIDDEN = 0;
/** Position next to the opponent's discards. */
const BESIDE_DISCARDS = [290, 214] as const;
/** Why the offered win can't be doubled, by the flag of its tile. */
const LIMIT_TEXTS: Record<number, string | undefined> = { 1: '已达加倍上限', 2: '对家死听，已达加倍上限' };

/**
 * Shows the player the possible moves. Flower tiles from the deal are laid aside automatically, because a move of the
 * opponent would close the offer.
 */
function offerMoves(client: mjClientBase, message: MessageOf<typeof messages.OPT_OPERLIST>): void {
  const flowers = message.optArr.findLast(({ operCode }) => operCode === Opt_Enum_MJ.OPT_BUHUA_DUO);
  if (flowers) {
    // Offered as an automatic move, even if the server hasn't marked it so, because the player has nothing to choose.
    handleOfferWithLight(client, { ...message, optArr: [{ ...flowers, flgAuto: 1 }] });
    client.offer.answer(flowers);
    return;
  }

  showLimit(message);
  handleOfferWithLight(client, message);
}

/** Explains to the player why the offered win can no longer be doubled, if that is so. */
function showLimit({ pSite, optArr }: MessageOf<typeof messages.OPT_OPERLIST>): void {
  if (pSite !== globalData.mySite) return;

  const winOption = optArr.find(({ operCode }) => operCode === Opt_Enum_MJ.OPT_HU);
  const tileFlag = winOption?.paiArr[0]?.paiflg ?? 0;
  // The flag of the winning tile is the reason. If that tile is a treasure, the server adds `TREASURE` to it.
  const isTreasure = tileFlag >= TREASURE;
  const reason = isTreasure ? tileFlag - TREASURE : tileFlag;
  const limitText = LIMIT_TEXTS[reason];
  if (limitText) showTip(limitText);
}

/**
 * Shows the sign for the declaration of a ready hand, and the discard with which it is declared. Only the tile's name is
 * spoken, not the declaration.
 */
function showDeclaration(client: mjClientBase, message: MessageOf<typeof messages.OPT_BAOTING>): Promise<void> {
  if (message.pSite === globalData.mySite) showWaitsButton(true);
  showSign(message.pSite, Opt_Enum_MJ.OPT_BAOTING);
  return handleDiscard(client, message);
}

/** Updates the tiles that the player's hand is waiting for, and the button that shows them. */
function updateWaits(client: mjClientBase, message: MessageOf<typeof messages.OPT_TINGDATA>): void {
  updateReadyHand(client, message);
  // A player who has declared a ready hand gets a different button, which shows the tiles that each of the two hands is
  // waiting for.
  if (client.data.isHandFixed(globalData.mySite)) hub.uiManager.HideFrm('uiGameting');
}

function showSign(site: Seat, code: number): void {
  void hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(mjTools.site_2_index(site), code);
}

/**
 * Shows or hides the button for the tiles that each of the two hands is waiting for. Players get it once they have
 * declared a ready hand.
 */
function showWaitsButton(on: boolean): void {
  hub.uiManager.getUiFrm('uiGameErrenmjBtns', (form) => form.setbtntingState(on));
}

/**
 * Shows the tiles that each of the two hands is waiting for, unless the player has already released the button that
 * requests them.
 */
function showBothWaits(client: mjClientBase, { playerTingArr }: MessageOf<typeof messages.OPT_TINGPAI_ERRENMJ>): void {
  if (dataOf(client).isshow) showForm('uiGameErrenmjTingpai', playerTingArr);
}

function applyDouble(client: mjClientBase, { pSite, beiShu, maxbeiShu }: MessageOf<typeof messages.OPT_JIABEI>): void {
  hideThinkingTip();
  showSign(pSite, Opt_Enum_MJ.OPT_JIABEI);
  dataOf(client).multiples[pSite] = beiShu;
  dataOf(client).mostOf = maxbeiShu;
}

/**
 * Stores the details of the winning hand. Also stores its patterns in the data that all mahjong games have, where the
 * settlement reads them.
 */
function storeRecord(client: mjClientBase, record: MessageOf<typeof messages.PIAOFEN>): void {
  // The server may also send a record if nobody has won.
  const hasWinner = record.husite >= 0;
  dataOf(client).record = hasWinner ? record : null;
  storeWinnerTexts(
    client.data,
    record.scoreArr.map(({ strContent }, pSite) => ({ pSite, strContent })),
  );
}

/** Stores the treasure tiles of this hand, and shows the first one as it is turned up. */
async function showTreasures(
  client: mjClientBase,
  { baopaiArr: turnedTiles }: MessageOf<typeof messages.OPT_BAIPAI_ERRENMJ>,
): Promise<void> {
  const treasures = turnedTiles.filter(({ paiflg }) => paiflg === TREASURE);
  dataOf(client).currBaopaiArr = treasures.map(({ paiVal }) => paiVal);

  // After a reconnect, the message may arrive before the window has loaded.
  const mainForm = await hub.uiManager.getUiFrmPromise('UiGameMain');
  const firstValue = turnedTiles.slice(0, 1).map(({ paiVal }) => paiVal);
  await mainForm?.show_laizi(firstValue);
  await client.gameDesk.wait(0.5);
}

async function revealHand(
  { gameDesk }: mjClientBase,
  { pSite }: MessageOf<typeof messages.OPT_HANDPAI_ERRENMJ>,
): Promise<void> {
  gameDesk.layDown(pSite);
  await gameDesk.wait(0.4);
}

/**
 * Tells the player that their opponent is choosing between doubling and winning. The tip stays until the opponent has
 * decided.
 */
function showThinkingTip(_client: mjClientBase, { pSite }: MessageOf<typeof messages.OPT_TIP_ERRENMJ>): void {
  if (pSite !== globalData.ownerSite) showTip('对方正在考虑加倍还是胡牌', UNTIL_HIDDEN, BESIDE_DISCARDS);
}

function hideThinkingTip(): void {
  hub.uiManager.HideFrm('uiGametips');
}

/** Hides what helps the players during the hand: the tip about the opponent's choice, and the tiles they wait for. */
function hideHints(): void {
  hideThinkingTip();
  showWaitsButton(false);
  hub.uiManager.HideFrm('uiGameErrenmjTingpai');
}

function restoreMultipliers(
  client: mjClientBase,
  { beishuArr, maxbeiShu }: MessageOf<typeof messages.OPT_RECONECT_ERRENMJ>,
): void {
  Object.assign(dataOf(client), { multiples: beishuArr, mostOf: maxbeiShu });
  showWaitsButton(client.data.isHandFixed(globalData.mySite));
}
