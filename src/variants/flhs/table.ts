import { hub } from '../../hub.ts';
import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { mahjongArrivals } from '../../table/client/mahjongSteps.ts';
import type { Arrivals, mjClientBase } from '../../table/client/mjClientBase.ts';
import type { Steps } from '../../table/client/steps.ts';
import { flowSteps } from '../../table/flow/flowSteps.ts';
import type { HandScores } from '../../table/handResults.ts';
import { mahjong } from '../../table/mahjong.ts';
import { mjTools } from '../../table/mjTools.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { showSign } from '../../table/screens/callSigns.ts';
import { CARD_TILE, cardChanges, FOREST, PICTURES, USED } from './cards.ts';
import { flhsData } from './flhsData.ts';
import { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

const { Gold_Score } = Opt_Enum_MJ;
const SUMMONED = 3;
/** Seconds for which a card is seen. */
const SEEN = 0.8;

const dataOf = ({ data }: mjClientBase) => data as flhsData;

function learn(client: mjClientBase, { playerArr }: { playerArr: { finalTimes: number[] }[] }): void {
  dataOf(client).cards = playerArr.map(({ finalTimes }) => finalTimes);
}

/** Counts hold from the moment in which they arrive; the steps only show how that came about. */
const arrivals: Arrivals = {
  300: learn,
  320: (client, message: Message<320>) => {
    learn(client, message);
    return message.elementCardType === SUMMONED;
  },
  322: (client, { site, playerArr }: Message<322>) => {
    dataOf(client).cards[site] = playerArr.map(({ finalTimes }) => finalTimes);
  },
  /** Fire and mountains are used up by a payment. */
  [Gold_Score]: (client, scores: HandScores) => {
    for (const { user_id, is_pofeng } of scores.players) {
      const own = dataOf(client).cards[mjTools.getUidToSiteInGame(user_id)];
      if (is_pofeng && own) own[is_pofeng - USED]!--;
    }
    return mahjongArrivals[Gold_Score]!(client, scores);
  },
};

async function showCards({ gameDesk }: mjClientBase, site: Seat, kinds: readonly number[]): Promise<void> {
  const seats = hub.uiManager.get_loaded_ui('UiGameMain');
  for (const kind of kinds) {
    if (seats) showSign(seats.placeOf(mjTools.site_2_index(site)), `art://${PICTURES[kind]}`, SEEN);
    await gameDesk.wait(SEEN);
  }
}

const steps: Steps<mjClientBase> = {
  ...flowSteps,
  312: { ack: 312 },
  313: { ack: 313 },
  320: {
    change: cardChanges[320],
    play: (client, { elementCardPai, playerArr }: Message<320>) => {
      const site = playerArr.findIndex(({ changeTimes }) => changeTimes.some(Boolean));
      return elementCardPai ? showCards(client, site, [elementCardPai - CARD_TILE]) : client.gameDesk.wait(SEEN);
    },
    hold: 3,
    ack: 320,
  },
  322: {
    play: (client, { site, playerArr }: Message<322>) =>
      showCards(
        client,
        site,
        [...playerArr.keys()].filter((kind) => playerArr[kind]!.changeTimes),
      ),
    hold: ({ playerArr }: Message<322>) => (playerArr[FOREST]?.changeTimes ? 0 : 0.2),
    ack: 322,
    ackAfter: 1,
  },
};

/** The blood battle that flows on, and the elements take part. */
export default mahjong({
  messages,
  data: flhsData,
  steps,
  arrivals,
  voice: xuezddMjSoundBase,
  replaces: { uigamegoldscore: 'uigamehzxlHuType' },
  beside: ['uigamehzxlBtns'],
  replay: 'blood',
});
