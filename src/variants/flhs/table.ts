import { globalData } from '../../core/state/GlobalData.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { paymentHoldSeconds } from '../../table/blood/payments.ts';
import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import type { ArrivalHandlers, mjClientBase } from '../../table/client/mjClientBase.ts';
import { defineSteps, extendStep, type Steps } from '../../table/client/steps.ts';
import { flowArrivalHandlers, flowSteps } from '../../table/flow/flowSteps.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { defineHandlers, type MessageOf } from '../../table/protocol/TableMessages.ts';
import { JACKPOT_BESIDE_PLAYER } from '../../table/table.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { CARD_KINDS, CARD_TILE, cardChanges, DEALT, FOREST, SUMMONED } from './cards.ts';
import { flhsData } from './flhsData.ts';
import { messages } from './messages.ts';

/** How long a drawn element card is shown as a tile before it leaves the hand, in seconds. */
const SHOWN_TIME = 0.7;
/** Windows that show element cards. They close at the end of the hand. */
const CARD_WINDOWS = ['uigameflhsSkill', 'uigameflhsSkill_cardinfo', 'uigameflhsSkill_get'] as const;

const dataOf = ({ data }: mjClientBase) => data as flhsData;

/** Updates the player's card bar and the cards next to the other players' portraits. */
function updateCards(): void {
  hub.uiManager.get_loaded_ui('uigameflhsSkill')?.updateAllCardState();
  hub.uiManager.get_loaded_ui('UiGameUser')?.showMarks();
}

/** Stores how many element cards each player has now, and how many the player can still summon for free. */
function storeCards(
  client: mjClientBase,
  message: MessageOf<typeof messages.Reconect_SELF> | MessageOf<typeof messages.CARDS_RECEIVED>,
): void {
  const data = dataOf(client);
  data.cards = message.playerArr.map(({ finalTimes: cardCounts }) => cardCounts);
  data.free = message.free_getSkillCount;
}

function showAllCards(client: mjClientBase): void {
  dataOf(client).showAllCards();
  updateCards();
}

/** Clears all element cards between two hands, because the next hand may have other players. */
function clearCards(client: mjClientBase): void {
  dataOf(client).cards = [];
  showAllCards(client);
}

/** Store the cards as soon as a message arrives. The steps show the change, and only then update the numbers. */
const arrivals: ArrivalHandlers = defineHandlers(messages, {
  ...flowArrivalHandlers,
  // After a reconnect, a payment may arrive before the players are seated, and removes the cards that it uses up.
  OPT_REFLASH_SITE: (client, { playerArr }: MessageOf<typeof messages.OPT_REFLASH_SITE>) => {
    dataOf(client).seatOf = new Map(playerArr.map(({ uid, site }) => [uid, site]));
  },
  OPT_INIT: clearCards,
  Reconect_SELF: (client, message: MessageOf<typeof messages.Reconect_SELF>) => {
    storeCards(client, message);
    showAllCards(client);
  },
  CARDS_RECEIVED: (client, message: MessageOf<typeof messages.CARDS_RECEIVED>) => {
    storeCards(client, message);
    updateCards();
    // A summoned card is shown at once, because the player is waiting for it.
    const isSummoned = message.elementCardType === SUMMONED;
    if (isSummoned) void showNewCards(client, message);
    return isSummoned;
  },
  CARDS_USED: (client, { site, playerArr }: MessageOf<typeof messages.CARDS_USED>) => {
    dataOf(client).cards[site] = playerArr.map(({ finalTimes }) => finalTimes);
  },
  OPT_DAOPAI: clearCards,
});

/** Returns which seat got cards, and how many of each kind. */
function readNewCards(message: MessageOf<typeof messages.CARDS_RECEIVED>): { site: Seat; counts: number[] } {
  const { elementCardType, elementCardPai: drawnCardTile, playerArr } = message;
  const { mySite } = globalData;

  const gainingSeat = playerArr.findLastIndex(({ changeTimes }) => changeTimes.some((count) => count > 0));
  const isSeatMissing = gainingSeat < 0;
  let site = isSeatMissing ? 0 : gainingSeat;
  // The first cards are dealt to all players at the same time, but only the player's own are shown.
  if (elementCardType === DEALT) site = mySite;

  const counts = [...(playerArr[site]?.changeTimes ?? [])];

  // Some messages contain the tile value of the card, but not which player has drawn it.
  const isOnlyTileSent = isSeatMissing && drawnCardTile > 0;
  if (isOnlyTileSent && site === mySite) {
    const drawnKind = drawnCardTile - CARD_TILE;
    counts[drawnKind] = 1;
  }

  return { site, counts };
}

/** Shows which player got which cards, and then updates the numbers of cards on the table. */
async function showNewCards(client: mjClientBase, message: MessageOf<typeof messages.CARDS_RECEIVED>): Promise<void> {
  // While the page is hidden, animations stand still, and all of them would be played when the player returns.
  if (globalData.isInBackground) return showAllCards(client);

  const { elementCardType } = message;
  const { site, counts } = readNewCards(message);
  const isAtTable = () => hub.scenceManager.isInGamesceen() && client.gameDesk.isValid;

  // A spectator has no seat, so there are no cards to show when the first ones are dealt.
  const hasSeat = site >= 0;
  const form = hasSeat ? await hub.uiManager.getUiFrmPromise('uigameflhsSkill_get') : null;

  if (!isAtTable()) return;

  // With the first cards, the player's card bar moves in.
  if (elementCardType === DEALT) await hub.uiManager.get_loaded_ui('uigameflhsSkill')?.moveByLeft();
  if (!isAtTable()) return;

  await form?.showAni(mjTools.site_2_index(site), elementCardType, counts);
  if (!isAtTable()) return;

  showAllCards(client);
}

/** Element cards can be drawn from the wall like tiles. Shows such a card, and then removes its tile from the hand. */
function showDrawnCard(
  client: mjClientBase,
  message: MessageOf<typeof messages.CARDS_RECEIVED>,
  isCurrent = () => true,
): Promise<void> {
  client.gameDesk.scheduleOnce(() => {
    if (isCurrent()) client.gameDesk.align();
  }, SHOWN_TIME);
  return showNewCards(client, message);
}

/** Shows the element cards that a player has used to improve their next draw. */
async function showUsedCards(
  client: mjClientBase,
  { site, playerArr: changesByKind }: MessageOf<typeof messages.CARDS_USED>,
): Promise<void> {
  const { cards, shownCards } = dataOf(client);
  // The player may already have summoned another card, which this message doesn't contain. If the hand has already ended,
  // all cards have been removed.
  const currentCards = cards[site];
  if (currentCards) shownCards[site] = [...currentCards];
  updateCards();

  const usedKinds = CARD_KINDS.filter((kind) => (changesByKind[kind]?.changeTimes ?? 0) > 0);
  if (!usedKinds.length) return;

  const form = await hub.uiManager.getUiFrmPromise('uigameflhsSkill_use');
  await form?.showAni(mjTools.site_2_index(site), usedKinds);
}

const steps: Steps<mjClientBase> = defineSteps(messages, {
  ...flowSteps,
  CARDS_RECEIVED: {
    change: cardChanges[messages.CARDS_RECEIVED],
    play: showDrawnCard,
    holdSeconds: 3,
    ackId: messages.CARDS_RECEIVED,
  },
  CARDS_USED: {
    play: showUsedCards,
    holdSeconds: ({ playerArr }) => (playerArr[FOREST]?.changeTimes ? 0 : 0.2),
    ackId: messages.CARDS_USED,
    ackAfter: 1,
  },
  OPT_DAOPAI: extendStep(flowSteps[messages.OPT_DAOPAI], () => {
    hideWindows(...CARD_WINDOWS);
  }),
  // If an element card has changed the payment, its effect is shown before the coins, so the next message has to wait
  // longer.
  coinsPaid: {
    ...extendStep(flowSteps[Hall.coinsPaid.id], updateCards),
    holdSeconds: (scores: HandScores) => {
      const isChangedByCard = scores.players.some(({ is_pofeng }) => is_pofeng);
      return isChangedByCard ? 4 : paymentHoldSeconds(scores);
    },
  },
});

/** The blood battle (mahjong in which winners play on) with element cards, which improve draws and change payments. */
export default mahjongTable({
  messages,
  data: flhsData,
  steps,
  arrivals,
  voice: xuezddMjSoundBase,
  // The left player's panel must fit between the player's own cards below it and the opposite player's sums above it.
  places: { 3: { freeAreaAt: [66, -30], phoneY: 117 } },
  // The player's own cards are directly below the left player.
  jackpotAt: JACKPOT_BESIDE_PLAYER,
  replaces: {
    uiGameting: 'uiGameting_flhs',
    uigamegoldscore: 'uigameflhsHuType',
    uigamehzxlHuType: 'uigameflhsHuType',
    uigameguidepop: 'uigamepopui',
  },
  sideWindows: ['uigamehzxlBtns', 'uigameflhsSkill'],
  details: 'uigamehzxlLiuShui',
  detailsName: '流水',
  replay: 'blood',
  tiles: 108,
});
