import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../../net/hall/hallBase.ts';
import { nameAt } from '../../services/player/showPlayer.ts';
import { type Board, type Tile, wonTilesOf } from '../../table/board/Board.ts';
import { storeResultTexts } from '../../table/client/end.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import { isPlayingHere, type mjClientBase } from '../../table/client/mjClientBase.ts';
import { hideDetails } from '../../table/client/showDetails.ts';
import { startHand } from '../../table/client/start.ts';
import { defineSteps, extendStep, type Step, type Steps, storeInData } from '../../table/client/steps.ts';
import { handleDiscard, refreshWaits, showMeld } from '../../table/client/turns.ts';
import { coverWinners, flowSteps, storeWinningTiles } from '../../table/flow/flowSteps.ts';
import { mjTools } from '../../table/mjTools.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { withoutTile } from '../../table/rules/hand.ts';
import { SIGN_SECONDS } from '../../table/screens/announceOper.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { type FlipMessage, flippedTilesIn, hasWon, winOfStage, zodiacChanges } from './changes.ts';
import { CODE, discardCode, FLIP_CODES, STAGE_CODES, WIN_CODES } from './codes.ts';
import { animals, requests } from './messages.ts';
import type { zodiacData } from './zodiacData.ts';

/** How long effects are shown at most while other messages wait, in seconds. */
export const EFFECT_SECONDS = { card: 5, fate: 3, phase: 3, star: 5 };

export const dataOf = ({ data }: mjClientBase) => data as zodiacData;

const stepsByCode = (codes: readonly number[], createStep: (id: number) => Step<mjClientBase>) =>
  Object.fromEntries(codes.map((id) => [id, createStep(id)]));

/** Reports the start of each hand to the server. */
function reportHand(): void {
  const room_id = globalData.entergame?.room_id ?? 0;
  hub.msgHelper.sendMsg(globalData.myUid, 0, createRequest(Hall.reportTreasureHand, { room_id }));
}

/** Hides a window after this time at the latest, so that a slow device doesn't delay the next message. */
export async function hideAfterTimeout(
  seconds: number,
  form: { hide(): void } | null,
  animation?: Promise<void>,
): Promise<void> {
  const hasAnimationEnded = await Promise.race([animation?.then(() => true), sleep(1000 * seconds)]);
  if (!hasAnimationEnded) form?.hide();
}

/** Returns the players who have won on these tiles, beginning with those who have won on the last one. */
export function winnersOf(message: FlipMessage): Seat[] {
  const tiles = flippedTilesIn(message).toReversed();
  const winners = tiles.flatMap(({ siteArr }) => siteArr);
  return [...new Set(winners)];
}

/** Returns those of the turned-over tiles that now belong to players who have won on them. */
function wonTilesIn(message: FlipMessage, { seats }: Board): Tile[] {
  const tiles = flippedTilesIn(message);
  return winnersOf(message).flatMap((site) => {
    const winCount = tiles.filter(({ siteArr }) => siteArr.includes(site)).length;
    return wonTilesOf(seats[site]!).slice(-winCount);
  });
}

/** Shows where turned-over tiles go: to a player who has won on them, or to the discards. */
async function showFlip(client: mjClientBase, message: FlipMessage): Promise<void> {
  client.offer.close();
  refreshWaits(client);

  const { gameDesk, board } = client;
  const flipperSite = message.pJsskSite;
  const flippedTiles = flippedTilesIn(message);
  const [winnerSite, ...otherWinners] = winnersOf(message);
  const isClaimable = !!board.latest?.tiles.length;
  // The board already contains the tiles in their new places, so the animations get none.
  const withoutTiles = { paiNum: 0, paiArr: [], flgReconn: 0 };

  if (winnerSite !== undefined) {
    gameDesk.deskLeftNum.stopTimer();
    hub.AudioHelper.Self?.playClip(AudioName.eff_lightning_hu);
    await gameDesk.strikeTiles(wonTilesIn(message, board));

    const mainForm = hub.uiManager.get_loaded_ui('UiGameMain');
    for (const site of otherWinners) void mainForm?.show_oper(mjTools.site_2_index(site), Opt_Enum_MJ.OPT_HU);
    await gameDesk.play_HuAni({ ...withoutTiles, pSite: winnerSite });
  } else if (isClaimable) {
    await gameDesk.ask_oper_chupai({ ...withoutTiles, pSite: flipperSite });
  } else if (flippedTiles.length) {
    // All tiles are flowers or treasures, which are set aside.
    await gameDesk.play_CpgAni(flipperSite, discardCode(flippedTiles[0]!.paiVal), flippedTiles);
  }

  coverWinners(board);
}

/**
 * Returns whether a player has won on one of these tiles. If so, the server waits until the client has shown the win.
 */
const isWinningFlip = (message: FlipMessage): boolean => winOfStage(message) !== null || winnersOf(message).length > 0;

/** Some tables don't send `jsskstate`, which says whether the last phase of the hand has begun. */
type RestoreMessage = Pick<MessageOf<typeof animals.Reconect_SELF>, 'playerData'> &
  Partial<MessageOf<typeof animals.Reconect_SELF>>;

/** Restores who has already won, and whether the last phase of the hand has begun. */
function restore(client: mjClientBase, { playerData, jsskstate = 0 }: RestoreMessage): void {
  const data = dataOf(client);
  data.isBack = true;
  data.isLastPhase = jsskstate > 0;
  data.huSites = [...playerData.keys()].filter((site) => hasWon(client.board, site));
  coverWinners(client.board);
}

function showOpenHand({ gameDesk }: mjClientBase, { site }: MessageOf<typeof animals.REVEALED_HAND>): void {
  hub.AudioHelper.Self?.playClip(AudioName.desk_daopai);
  void hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(mjTools.site_2_index(site), 'liang');
  gameDesk.layDown(site);
}

// ---- choosing a card that multiplies a win

/**
 * Lets the player turn over a card that multiplies their win. Players can win in this way after they have paid a lot
 * (anger).
 */
function askForCard(
  client: mjClientBase,
  { pSite, AngerBeiNum: cardCount }: MessageOf<typeof animals.ANGER_CARDS_OFFER>,
): void {
  const isOwnChoice = pSite === globalData.mySite && isPlayingHere();
  if (!isOwnChoice) return;

  const sendChoice = (index: number) =>
    client.sendGameRequest(requests, requests.ANGER_CARD_CHOICE, { Site: pSite, Index: index });

  // Players who have won before win again automatically, so they may be reading the list of payments.
  hideDetails();
  showAndSetUp('uigame12xzAngerSelect', (form) => form.offer(cardCount, sendChoice));
}

/** Turns over the card that a player has chosen, which multiplies their win. */
async function showCard(_client: mjClientBase, message: MessageOf<typeof animals.ANGER_CARD>): Promise<void> {
  const { Site: winnerSite, Index: chosenIndex, BeiVal: chosenMultiple, BeiVals: allMultiples } = message;
  const form = await hub.uiManager.getUiFrmPromise('uigame12xzAngerSelect');
  if (!form) return;

  const isOwnCard = winnerSite === globalData.mySite && form.node.active;
  if (isOwnCard) {
    // The chosen card always shows the multiplier that the server applies, in whatever order the server lists the
    // cards.
    const multiplesOfOthers = withoutTile(allMultiples, chosenMultiple);
    const shownMultiples = multiplesOfOthers.toSpliced(chosenIndex, 0, chosenMultiple);
    await hideAfterTimeout(EFFECT_SECONDS.card, form, form.reveal(chosenIndex, shownMultiples));
    return;
  }

  // While the player is choosing a card for their own win, the cards of other winners aren't shown.
  if (form.isOwnChoice) return;

  // Of another player's cards, only the chosen one is shown.
  form.show();
  form.offer(1, null, nameAt(winnerSite));
  await hideAfterTimeout(EFFECT_SECONDS.card, form, form.reveal(0, [chosenMultiple]));
}

/**
 * Hides the advice on which hand to aim for, because it would cover the table. The player can open it again with a
 * button.
 */
export const hideAdvice = () => hub.uiManager.HideFrm('uigame12xzTuiJian');

/** Announces the last phase of the hand, once earlier announcements have disappeared. */
async function beginLastPhase(client: mjClientBase, { jueSheng }: MessageOf<typeof animals.ENTER_JSSK>): Promise<void> {
  dataOf(client).isLastPhase = jueSheng > 0;

  const form = await hub.uiManager.getUiFrmPromise('uigame12xzJssk');
  await hub.uiManager.get_loaded_ui('UiGameMain')?.announcementShown;
  hideAdvice();
  form?.show();
  await hideAfterTimeout(EFFECT_SECONDS.phase, form, form?.play_ani());
}

/** Stores what each player has won with, for the settlement. */
function storeWinningHands(client: mjClientBase, message: MessageOf<typeof animals.WINNING_HANDS>): void {
  const texts = message.player_n.map(({ txt: strContent }, pSite) => ({ pSite, strContent }));
  storeResultTexts(client.data, texts);
  storeWinningTiles(client, message);
}

/** Shows a discard. Flowers and treasures are set aside instead. */
function showDiscard(client: mjClientBase, message: MessageOf<typeof animals.TREASURE_SET_ASIDE>): unknown {
  const code = discardCode(message.paiArr[0]!.paiVal);
  const isDiscard = code === Opt_Enum_MJ.OPT_CHU_PAI;
  return isDiscard ? handleDiscard(client, message) : showMeld(code)(client, message);
}

/**
 * Called for each draw and discard. Clears the value of a win, because the server sends a new one with each offer. Advice
 * that arrives from now on is new, even if the player has just reconnected.
 */
function beginMove(client: mjClientBase): void {
  Object.assign(dataOf(client), { worth: null, coins: 0, isBack: false });
}

/**
 * Removes the advice on which hand to aim for, together with the button that opens it. Called when the player can't
 * change their hand any more, because they have won or the hand is over.
 */
function endAdvice(client: mjClientBase): void {
  dataOf(client).advice = null;
  hideAdvice();
  hub.uiManager.get_loaded_ui('uigame12xzBtns')?.refresh();
}

/** Steps that the tables with treasures, animals and star signs have in common. */
export const zodiacSteps: Steps<mjClientBase> = defineSteps(animals, {
  ...flowSteps,
  OPT_INIT: extendStep({ play: startHand, holdSeconds: 0 }, reportHand),
  OPT_MO_PAI: {
    ...extendStep(mahjongSteps[animals.OPT_MO_PAI], beginMove),
    change: zodiacChanges[animals.OPT_MO_PAI],
  },
  OPT_CHU_PAI: {
    ...extendStep({ ...mahjongSteps[animals.OPT_CHU_PAI], play: showDiscard }, beginMove),
    change: zodiacChanges[animals.OPT_CHU_PAI],
  },
  // With `flgReconn`, the kong is only announced, because other players may still win on its tile. It is shown once the
  // message arrives again without it.
  OPT_AGANG: {
    ...flowSteps[animals.OPT_AGANG],
    change: zodiacChanges[animals.OPT_AGANG],
    play: (client, message) => (message.flgReconn ? undefined : flowSteps[animals.OPT_AGANG]!.play!(client, message)),
    ackId: ({ flgReconn }) => (flgReconn ? undefined : animals.WIN_EFFECTS_INDEX),
  },
  OPT_BGANG: { ...flowSteps[animals.OPT_BGANG], change: zodiacChanges[animals.OPT_BGANG] },
  ...stepsByCode([CODE.FLOWER, CODE.TREASURE], (id) => ({
    change: zodiacChanges[id],
    play: showMeld(id),
    holdSeconds: 2,
    isOptimistic: true,
  })),
  OPT_HU: {
    ...extendStep(flowSteps[animals.OPT_HU], (client, { pSite }: MessageOf<typeof animals.OPT_HU>) => {
      if (pSite === globalData.mySite) endAdvice(client);
    }),
    change: zodiacChanges[animals.OPT_HU],
    ackId: animals.WIN_EFFECTS_INDEX,
  },
  OPT_JSSK_HU: {
    change: zodiacChanges[animals.OPT_JSSK_HU],
    play: showFlip,
    holdSeconds: 2,
    ackId: (message) => (isWinningFlip(message) ? animals.WIN_EFFECTS_INDEX : undefined),
  },
  Reconect_SELF: { change: zodiacChanges[animals.Reconect_SELF], play: restore, holdSeconds: 0 },
  REVEALED_HAND: { change: zodiacChanges[animals.REVEALED_HAND], play: showOpenHand, holdSeconds: 1 },
  TREASURE_MULTIPLIERS: storeInData<zodiacData, MessageOf<typeof animals.TREASURE_MULTIPLIERS>>(({ playerDatas }) => ({
    treasures: playerDatas.map(({ MultiFlag, Multi }) => (MultiFlag ? Multi : 0)),
    treasureKinds: playerDatas.map(({ MultiFlag }) => MultiFlag),
  })),
  // At these tables, no tiles are exchanged and no suit is given up.
  HUAN_SAN_Z: {},
  HUAN_SAN_Z_REPLY: {},
  LAZHUANG_END: {},
  SHOWN_REQUEST: { ackId: animals.SHOWN_REQUEST },
  OPT_OPERLIST: extendStep(
    mahjongSteps[animals.OPT_OPERLIST],
    (_client, { pSite }: MessageOf<typeof animals.OPT_OPERLIST>) => {
      if (pSite === globalData.mySite) hideAdvice();
    },
  ),
  // Otherwise, advice that the player opens now would cover the settlement.
  OPT_DAOPAI: extendStep(flowSteps[animals.OPT_DAOPAI], endAdvice),
  ENTER_JSSK: { play: beginLastPhase, holdSeconds: EFFECT_SECONDS.phase + SIGN_SECONDS },
  TILE_MULTIPLIER: storeInData<zodiacData, MessageOf<typeof animals.TILE_MULTIPLIER>>((worth) => ({ worth })),
  WINNING_HANDS: { play: storeWinningHands, holdSeconds: 0 },
});

/** Steps for tables where players get angry when they pay, and can then turn over a card that multiplies a win. */
export const angrySteps: Steps<mjClientBase> = defineSteps(animals, {
  ANGER_CARDS_OFFER: { play: askForCard, holdSeconds: 0 },
  ANGER_CARD: { play: showCard, holdSeconds: EFFECT_SECONDS.card, ackId: animals.ANGER_CARD },
  ANGER_VALUES: storeInData<zodiacData, MessageOf<typeof animals.ANGER_VALUES>>(({ angerInfo }) => ({
    anger: angerInfo.map(({ angerVal, enableGray }) => (enableGray ? 0 : angerVal)),
  })),
});

function beginStage(client: mjClientBase, message: FlipMessage, isCurrent?: () => boolean): unknown {
  const immediateWin = winOfStage(message);
  if (immediateWin) return zodiacSteps[animals.OPT_HU]!.play!(client, immediateWin, isCurrent);
  return showFlip(client, message);
}

/** Steps for a table where each kind of win, and each way to turn over tiles, has its own operation code. */
export const codedSteps: Steps<mjClientBase> = {
  ...stepsByCode(WIN_CODES, () => zodiacSteps[animals.OPT_HU]!),
  ...stepsByCode(FLIP_CODES, () => zodiacSteps[animals.OPT_JSSK_HU]!),
  ...stepsByCode(STAGE_CODES, (id) => ({
    ...zodiacSteps[animals.OPT_JSSK_HU],
    change: zodiacChanges[id],
    play: beginStage,
    holdSeconds: 3,
  })),
};
