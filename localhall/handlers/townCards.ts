/*
 * Manages the town's cards and the medals that are earned by completing sets of them. The cards
 * are ordinary items in the player's bag, so counts come from there, while the town keeps which
 * medals were seen and claimed and how many card stars were earned. Spare cards turn into stars,
 * and a wild card turns into a card that is missing.
 */
import { TownItemID } from '../../src/hall/town/rules/kinds.ts';
import { ChangeReason } from '../changeReasons.ts';
import { WRONG_FIELDS } from '../errorIds.ts';
import { refuse } from '../handler.ts';
import { withItemRecords } from '../itemRecords.ts';
import type { Player } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { card } from '../tables/card.ts';
import { medal } from '../tables/medal.ts';
import { TownError } from '../tables/townErrors.ts';
import { townOf } from '../town/towns.ts';
import { addAndShowItems, addItems, countOf, isNewItem, takeItems } from './bagItems.ts';

const { TownItem_LaiziCard: WILD_CARD } = TownItemID;

/**
 * Counts kinds of cards, not copies: three copies of one card still count as one towards a medal.
 */
const ownedCards = (player: Player, cards: readonly number[]) => cards.filter((id) => countOf(player, id) > 0);

/** The player's duplicate cards, how many they are, and the card stars that they are worth. */
function sparesOf(player: Player) {
  // One copy of each card is kept. Three copies of a card with 2 stars give 2 spares worth 4
  // stars. A card that the player doesn't have comes out as -1 and is filtered out, like a single
  // copy.
  const spares = card.rows
    .map(({ Id, star }) => ({ prop_id: Id, prop_num: countOf(player, Id) - 1, star }))
    .filter(({ prop_num }) => prop_num > 0);

  let card_num = 0;
  let star_num = 0;
  for (const { prop_num, star } of spares) {
    card_num += prop_num;
    star_num += prop_num * star;
  }

  return { spares, card_num, star_num };
}

export const handlers = withItemRecords(ChangeReason.TOWN, {
  getMedals: ({ hall, player }) => {
    const { seen, claimed } = townOf(hall, player.user_id).medals;
    return {
      medal: medal.rows.map(({ Id, cards }) => ({
        medal_id: Id,
        card_num: ownedCards(player, cards).length,
        new_medal: Number(!seen.includes(Id)),
        receive: Number(claimed.includes(Id)),
      })),
    };
  },

  getTownCards: ({ hall, player, fields: { medal_id } }) => {
    const row = medal.rows.find(({ Id }) => Id === medal_id);
    if (!row) return refuse(WRONG_FIELDS);

    const { seen } = townOf(hall, player.user_id).medals;
    // Opening a medal's cards is what marks it as seen, so `getMedals` no longer reports it as
    // new. The check avoids duplicates in the list.
    if (!seen.includes(medal_id)) seen.push(medal_id);

    return {
      card: row.cards.map((card_id) => {
        const num = countOf(player, card_id);
        // A card that the player doesn't have is never shown as new.
        const new_card = Number(num > 0 && isNewItem(player, card_id));
        // `state` is 1 for a missing card and 0 for an owned one. `user_prop_id` is the card's id,
        // or 0 if it is missing.
        return { card_id, num, new_card, state: Number(!num), user_prop_id: num && card_id };
      }),
    };
  },

  claimMedal: ({ hall, player, fields: { medal_id } }) => {
    const row = medal.rows.find(({ Id }) => Id === medal_id);
    const { claimed } = townOf(hall, player.user_id).medals;
    if (!row) return refuse(WRONG_FIELDS);
    if (claimed.includes(medal_id)) return refuse(TownError.MEDAL_CLAIMED);
    // Claiming only checks the cards and doesn't take them, so they stay in the bag.
    if (ownedCards(player, row.cards).length < row.cards.length) return refuse(TownError.MEDAL_NOT_COMPLETE);

    // Recorded before the reward is given, so a second request is refused by the check above.
    claimed.push(medal_id);
    addAndShowItems(hall, player, rewardOf(row.reward));

    return {};
  },

  replaceMissingTownCard: ({ hall, player, fields: { card_id } }) => {
    if (!card.rows.some(({ Id }) => Id === card_id)) return refuse(WRONG_FIELDS);
    // Only missing cards can be replaced, so a wild card can't be used to make spares for stars.
    if (countOf(player, card_id)) return refuse(TownError.CARD_OWNED);
    // The wild card is taken last, after all other checks, so a refused request doesn't cost one.
    if (!takeItems(hall, player, [{ prop_id: WILD_CARD, prop_num: 1 }])) return refuse(TownError.NO_WILD_CARD);
    addItems(hall, player, [{ prop_id: card_id, prop_num: 1 }]);
    return {};
  },

  exchangeSpareTownCards: ({ hall, player }) => {
    const { spares, star_num } = sparesOf(player);
    if (!spares.length) return refuse(TownError.NO_SPARE_CARDS);
    // The spares leave the bag before their stars are added. Each entry holds one less than the
    // count, so the medals' progress doesn't suffer.
    takeItems(hall, player, spares);
    const town = townOf(hall, player.user_id);
    town.cardStars += star_num;
    return { star: town.cardStars };
  },

  // A preview of the exchange that changes nothing. It shares its sum with
  // `exchangeSpareTownCards`, so both agree on the stars.
  countSpareTownCards: ({ player }) => {
    const { card_num, star_num } = sparesOf(player);
    return { card_num, star_num };
  },
});
