import { BoxState, TownItemID } from '../../src/hall/town/rules/kinds.ts';
import { ChangeReason } from '../changeReasons.ts';
import { today, weekEnd, weekOf } from '../days.ts';
import { WRONG_FIELDS } from '../errorIds.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { withItemRecords } from '../itemRecords.ts';
import { type Player, seconds } from '../Players.ts';
import { BrocadeBox } from '../tables/BrocadeBox.ts';
import { card } from '../tables/card.ts';
import { KeyBox } from '../tables/KeyBox.ts';
import { TownError } from '../tables/townErrors.ts';
import { drawTownCards } from '../town/drawTownCards.ts';
import type { Town } from '../town/Town.ts';
import { townOf } from '../town/towns.ts';
import { addItems, type Prop, takeItems } from './bagItems.ts';

const { TownItem_Chuizi: HAMMER, TownItem_Key: KEY } = TownItemID;
type StarBox = (typeof BrocadeBox.rows)[number];

/** How many times each key box can be opened per week. */
const WEEKLY_OPENINGS = 10;

interface Contents {
  /** The number of cards in the box. */
  cards: number;
  /**
   * The best card in the box has at most this many stars fewer than the best card available. If absent, the box may
   * contain only cards with few stars.
   */
  starGap?: number;
}

/** Boxes with a `starGap` contain a card with at least this many stars, if one is available. */
const GOOD_CARD_STARS = 2;
const KEY_BOXES: Record<number, Contents> = {
  1: { cards: 1 },
  2: { cards: 2 },
  3: { cards: 3, starGap: 1 },
  4: { cards: 5, starGap: 0 },
};
const STAR_BOXES: Record<number, Contents> = {
  1: { cards: 2 },
  2: { cards: 3, starGap: 1 },
  3: { cards: 5, starGap: 0 },
};

/** Draws the cards of a box from those that are available in the player's street. */
function drawCardsFor({ street }: Town, { cards, starGap }: Contents): Prop[] {
  if (starGap === undefined) return drawTownCards(street, cards, 1);
  const availableCards = card.rows.filter(({ condition }) => condition <= street);
  const mostStars = Math.max(...availableCards.map(({ star }) => star));
  return drawTownCards(street, cards, Math.max(GOOD_CARD_STARS, mostStars - starGap));
}

/** The number of cards left in each key box this week, by the box's id. Fills the boxes again in a new week. */
function cardsLeftIn(town: Town): Record<number, number> {
  const week = weekOf(today());
  if (town.keyBoxes.week === week) return town.keyBoxes.left;

  const left: Record<number, number> = {};
  for (const { Id } of KeyBox.rows) left[Id] = WEEKLY_OPENINGS * KEY_BOXES[Id]!.cards;
  town.keyBoxes = { week, left };
  return left;
}

/** The state of a star box, and how long the player has to wait before opening it again, in seconds. */
function starBoxOf({ street, starBoxes }: Town, { Id, condition }: StarBox) {
  const remain_time = Math.max(0, (starBoxes[Id] ?? 0) - seconds());
  let state: number = BoxState.READY;
  if (remain_time) state = BoxState.COOLING;
  if (street < condition) state = BoxState.LOCKED;
  return { starbox_id: Id, state, remain_time };
}

/** Ends the waiting time of a star box, so that the player can open it at once. This costs hammers. */
function endWaitingTime(hall: HallServer, player: Player, town: Town, row: StarBox) {
  // If the waiting time has ended in the meantime, the reset is free.
  const isWaiting = starBoxOf(town, row).state === BoxState.COOLING;
  const price = { prop_id: HAMMER, prop_num: row.refresh };
  if (isWaiting && !takeItems(hall, player, [price])) return refuse(TownError.NO_HAMMERS);

  delete town.starBoxes[row.Id];
  return { star: town.cardStars, reward: [] };
}

export const handlers = withItemRecords(ChangeReason.TOWN, {
  getTownBoxes: ({ hall, player }) => {
    const town = townOf(hall, player.user_id);
    const left = cardsLeftIn(town);
    return {
      star: town.cardStars,
      starbox: BrocadeBox.rows.map((row) => starBoxOf(town, row)),
      paibox: KeyBox.rows.map(({ Id }) => ({ paibox_id: Id, leftcard: left[Id]! })),
      paibox_retime: weekEnd(),
    };
  },

  openKeyBox: ({ hall, player, fields: { paibox_id } }) => {
    const row = KeyBox.rows.find(({ Id }) => Id === paibox_id);
    if (!row) return refuse(WRONG_FIELDS);

    const town = townOf(hall, player.user_id);
    const left = cardsLeftIn(town);
    const contents = KEY_BOXES[paibox_id]!;
    if (left[paibox_id]! < contents.cards) return refuse(TownError.BOX_EMPTY);
    if (!takeItems(hall, player, [{ prop_id: KEY, prop_num: row.exchange }])) return refuse(TownError.NO_KEYS);

    left[paibox_id]! -= contents.cards;
    town.tasks.t5 = seconds();

    const cards = drawCardsFor(town, contents);
    addItems(hall, player, cards);

    return { leftcard: left[paibox_id]!, reward: cards };
  },

  openStarBox: ({ hall, player, fields: { box_id, reset_cd: endsWaitingTime } }) => {
    const row = BrocadeBox.rows.find(({ Id }) => Id === box_id);
    if (!row) return refuse(WRONG_FIELDS);

    const town = townOf(hall, player.user_id);
    if (endsWaitingTime) return endWaitingTime(hall, player, town, row);
    if (starBoxOf(town, row).state !== BoxState.READY) return refuse(TownError.BOX_NOT_READY);
    if (town.cardStars < row.exchange) return refuse(TownError.NO_STARS);

    town.cardStars -= row.exchange;
    town.starBoxes[box_id] = seconds() + row.cd;

    const cards = drawCardsFor(town, STAR_BOXES[box_id]!);
    addItems(hall, player, cards);

    return { star: town.cardStars, reward: cards };
  },
});
