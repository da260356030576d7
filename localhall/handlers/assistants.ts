/*
 * Answers the requests about a player's assistants: raising them with presents, items, adverts and
 * stars, and sending them out to play for coins. Most handlers run through `withCompanion`, which
 * looks up the assistant's stored record and lets them change it in place. A dispatch begins by
 * taking the stake, passes through waiting and playing as the clock advances, and stays on the
 * record once the assistant is back, until the player collects the gains. When a dispatch starts
 * or its end changes, `watchDispatches` has to be called again. The events restart this watching
 * on entering and stop it on leaving.
 */
import { AssistantState } from '../../src/core/wire/hall/assistants.ts';
import { dispatchEnergy, giftPrice, starCosts } from '../../src/hall/company/assistant/rules/costs.ts';
import { UseType } from '../../src/hall/company/assistant/rules/rows.ts';
import {
  AdvertType,
  advertsLeft,
  assistantIdOf,
  type Companion,
  companionOf,
  companyOf,
  dailyPresentLimit,
  experienceFor,
  NO_LIMIT,
  rowOfKind,
  skillsOf,
  stakePerStar,
  starRow,
  unlockAssistant,
} from '../assistants/assistants.ts';
import { createDispatch, endAfterHand, FOR_DIAMONDS, stateOf } from '../assistants/dispatches.ts';
import { pushReports, sendDispatchChange, stopDispatchTimer, watchDispatches } from '../assistants/dispatchNews.ts';
import { endDispatch, gameRecordsOf, reportFor } from '../assistants/gameRecords.ts';
import { assistantDataOf, showFollower } from '../assistants/shownAssistants.ts';
import { stopWatching, watchHand } from '../assistants/watchedHands.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { type Answer, type Call, type Handler, type Handlers, refuse } from '../handler.ts';
import { COINS, DIAMONDS } from '../items.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { multiplyProps } from '../rewards.ts';
import { assistant } from '../tables/assistant.ts';
import { AssistantError } from '../tables/assistantErrors.ts';
import { LoveItem } from '../tables/LoveItem.ts';
import { addAndShowItems, type Prop, takeItems } from './bagItems.ts';

const KINDS = assistant.rows.map(({ assistant_id }) => assistant_id);
const TUTORIAL_REWARD = [{ prop_id: COINS, prop_num: 5000 }];
/** The price of one point of closeness in coins. */
const COINS_PER_POINT = 20;
/** What an advertisement gives, depending on its kind. */
const AD_REWARD = { closeness: 10, energy: 20 };

export const events: PlayerEvents = {
  entered: (hall, player) => {
    showFollower(player);
    // A dispatch goes on while the player is offline, but its timer was stopped when they left, so
    // watching starts again here.
    watchDispatches(hall, player);
  },
  left: stopDispatchTimer,
  sold: (hall, player, { goods_id }) => {
    const kind = assistant.rows.find(({ shopID }) => shopID === goods_id)?.assistant_id;
    if (!kind) return;
    unlockAssistant(player, kind);
    sendDispatchChange(hall, player, kind);
  },
};

type OwnedRequest =
  | 'addAssistantStar'
  | 'giveCoinsToAssistant'
  | 'useItemOnAssistant'
  | 'makeAssistantFollow'
  | 'sendAssistantToPlay'
  | 'callAssistantBack'
  | 'getAssistantReport'
  | 'collectAssistantGains'
  | 'reportAssistantAdvert';

/** Whether an assistant has as much experience or energy as it can have. There is no such limit for closeness. */
function isFull(own: Companion, useType: number): boolean {
  // The value before use is what counts, so an item may still carry it past the limit. Surplus
  // experience isn't lost, because `addAssistantStar` subtracts just what the star needs: 90 of
  // 100 plus an item worth 20 gives 110, and 10 remain after the star.
  if (useType === UseType.EXPERIENCE) return own.experience >= experienceFor(own);
  if (useType === UseType.ENERGY) return own.energy >= starRow(own.star).VITlimit;
  return false;
}

/** Wraps a handler so that it only runs for an assistant that the player owns. */
function withCompanion<Id extends OwnedRequest>(
  handleRequest: (call: Call<Id>, own: Companion, kind: number) => Answer<Id>,
): Handler<Id> {
  return (call) => {
    const kind = call.fields.assistant_id;
    const companion = companionOf(call.player, kind);
    return companion ? handleRequest(call, companion, kind) : refuse(AssistantError.NOT_YOURS);
  };
}

export const handlers: Handlers = {
  // The request asks for all assistants, for one kind, or for one assistant by its id at the table.
  getAssistants: ({ player, fields: { a_type: isTableId, assistant_id: requestedId } }) => {
    // With `a_type` set, the request carries a table id, so kinds are translated before comparing.
    // An id of 0 asks for all assistants, and an unknown id gives an empty list.
    const idOf = (kind: number) => (isTableId ? assistantIdOf(player, kind) : kind);
    const kinds = requestedId ? KINDS.filter((kind) => idOf(kind) === requestedId) : KINDS;
    return {
      assistant_arr: kinds.map((kind) => assistantDataOf(player, kind)),
      guidance: Number(companyOf(player).isTaught),
    };
  },

  addAssistantStar: withCompanion(({ hall, player }, own, kind) => {
    // Read before the star is added, because the requirement of the old star is what gets
    // subtracted below.
    const needed = experienceFor(own);
    if (own.experience < needed || own.star >= rowOfKind(kind).maxLevel) return refuse(AssistantError.NO_STAR_YET);

    const costs = starCosts(starRow(own.star + 1)).map(({ item, count }) => ({ prop_id: item, prop_num: count }));
    if (!takeItems(hall, player, costs)) return refuse(AssistantError.TOO_EXPENSIVE);

    own.star++;
    own.experience -= needed;
    showFollower(player);

    return { plus_max_gold: stakePerStar(kind) };
  }),

  giveCoinsToAssistant: withCompanion(({ hall, player }, own, kind) => {
    if (own.presents >= dailyPresentLimit(player, kind)) return refuse(AssistantError.NO_PRESENTS_TODAY);
    // Depends on how many presents were given today, so it is worked out before `presents` goes
    // up. A price of 200 coins adds 200 / 20 = 10 points of closeness.
    const price = giftPrice(rowOfKind(kind), own.presents);
    if (!takeItems(hall, player, [{ prop_id: COINS, prop_num: price }])) return refuse(AssistantError.TOO_EXPENSIVE);
    own.presents++;
    own.closeness += price / COINS_PER_POINT;
    return {};
  }),

  useItemOnAssistant: withCompanion(({ hall, player, fields: { use_type, item_id } }, own, kind) => {
    const row = LoveItem.rows.find(({ id, type }) => id === item_id && type === use_type);
    if (!row) return refuse(AssistantError.NO_SUCH_ITEM);

    // Checked before the item is taken, so that a full assistant doesn't cost the player an item.
    if (isFull(own, use_type)) return refuse(AssistantError.FULL);
    if (!takeItems(hall, player, [{ prop_id: item_id, prop_num: 1 }])) return refuse(AssistantError.NO_SUCH_ITEM);

    if (use_type === UseType.EXPERIENCE) {
      own.experience += row.addval;
    } else if (use_type === UseType.ENERGY) {
      own.energy += row.addval;
    } else {
      // The assistant's favourite presents count twice.
      const isFavourite = row.ASid === kind;
      own.closeness += isFavourite ? 2 * row.addval : row.addval;
    }

    return { xp1: own.experience, xp2: experienceFor(own) };
  }),

  makeAssistantFollow: withCompanion(({ player }, _own, kind) => {
    companyOf(player).follower = kind;
    showFollower(player);
    return {};
  }),

  sendAssistantToPlay: withCompanion(({ hall, player, fields: { score: coins, room_ids } }, own, kind) => {
    // An assistant who is back still has her dispatch until the gains are collected, and is
    // refused here too.
    if (own.dispatch) return refuse(AssistantError.AWAY);

    const row = rowOfKind(kind);
    if (own.energy < dispatchEnergy(row)) return refuse(AssistantError.TIRED);

    const { dispatch_min_gold_nums: minCoins, dispatch_max_gold_nums: maxCoins } = assistantDataOf(player, kind);
    const rooms = room_ids.filter(coinRoomRow);
    const isStakeAllowed = coins >= minCoins && (maxCoins === NO_LIMIT || coins <= maxCoins);
    if (!rooms.length || !isStakeAllowed) return refuse(AssistantError.BAD_STAKE);
    // Comes last among the checks, because it already takes the stake, and nothing after it may
    // refuse.
    if (!takeItems(hall, player, [{ prop_id: COINS, prop_num: coins }])) return refuse(AssistantError.BAD_STAKE);

    own.energy -= row.crusadeCost[0]!;
    // The counter goes up after its value is used and is shared by all of the player's assistants.
    // Counting from 0, successive dispatches get 0, 1, 2, 0 and so on.
    own.dispatch = createDispatch(coins, rooms, skillsOf(kind, own), companyOf(player).dispatches++ % 3);
    watchDispatches(hall, player);

    return {};
  }),

  callAssistantBack: withCompanion(({ hall, player }, { dispatch }) => {
    if (!dispatch || stateOf(dispatch) === AssistantState.BACK) return refuse(AssistantError.NOT_AWAY);
    endAfterHand(dispatch);
    // The end has moved, so the dispatch has to be watched anew. An assistant who hadn't begun a
    // hand is back at once, and her report is announced right away.
    watchDispatches(hall, player);
    if (stateOf(dispatch) === AssistantState.BACK) pushReports(hall, player);
    return {};
  }),

  getAssistantReport: withCompanion((_call, { dispatch }, kind) =>
    stateOf(dispatch) === AssistantState.BACK ? reportFor(kind, dispatch!) : refuse(AssistantError.NO_REPORT),
  ),

  getAssistantHands: ({ player, fields }) => ({ assistant_record: gameRecordsOf(player, fields.assistant_id) }),

  collectAssistantGains: withCompanion(({ hall, player, fields: { busness_type: offer } }, own, kind) => {
    if (stateOf(own.dispatch) !== AssistantState.BACK) return refuse(AssistantError.NO_REPORT);

    const report = reportFor(kind, own.dispatch!);
    // The player can accept an offer that multiplies the gains. Without one, `offer` is 0.
    if (offer && offer !== report.busness_type) return refuse(AssistantError.NO_REPORT);

    const diamonds = { prop_id: DIAMONDS, prop_num: report.diamond_nums };
    // Payment comes before `endDispatch`, so a player without enough diamonds keeps the report and
    // can still collect without the offer.
    if (offer === FOR_DIAMONDS && !takeItems(hall, player, [diamonds])) return refuse(AssistantError.TOO_EXPENSIVE);

    // With a stake of 5000, gains of 1000, 200 coins found and a factor of 2, the sum below is
    // 6000 + 1000 + 400 = 7400.
    const { gold_num_2: coinsLeft, gold_nums: gains, bag_golds: coinsFound, get_xp1: experience } = report;
    const factor = offer ? report.busness_times : 1;
    // `coinsLeft` already includes `gains` once, so only the additional times are added.
    const coins = coinsLeft + gains * (factor - 1) + coinsFound * factor;
    const items = report.prop_info.flatMap(({ drop_prop_info }) => multiplyProps(drop_prop_info as Prop[], factor));

    // Has to come before `pushReports`, which would otherwise still count this dispatch. It also
    // makes a second request to collect fail, so the gains are paid out once.
    endDispatch(player, kind);
    own.experience += experience;
    if (coins) items.unshift({ prop_id: COINS, prop_num: coins });
    addAndShowItems(hall, player, items);
    pushReports(hall, player);

    return {};
  }),

  reportAssistantAdvert: withCompanion(({ fields: { adv_type } }, own) => {
    if (advertsLeft(own, adv_type) <= 0) return refuse(AssistantError.NO_ADVERTS_TODAY);
    // Kinds of adverts are numbered from 1, their counters from 0.
    own.adverts[adv_type - 1]!++;
    if (adv_type === AdvertType.closeness) own.closeness += AD_REWARD.closeness;
    else own.energy += AD_REWARD.energy;
    return { cohesion: own.closeness };
  }),

  reportDispatchTutorial: ({ hall, player, fields: { guidance_is_get: claimsReward } }) => {
    const company = companyOf(player);
    // The reward is tied to the first report: afterwards `isTaught` is set, even if no reward was
    // claimed, and later claims give nothing.
    if (!company.isTaught && claimsReward) addAndShowItems(hall, player, TUTORIAL_REWARD);
    company.isTaught = true;
    return {};
  },

  // In this request, the head's `Key` holds the assistant's id at the table.
  watchAssistant: ({ hall, player, head }) =>
    watchHand(hall, player, head.Key) ? {} : refuse(AssistantError.NOT_TO_BE_WATCHED),

  stopWatchingAssistant: ({ hall, player }) => {
    stopWatching(hall, player);
    return {};
  },
};
