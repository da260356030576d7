import type { Opening } from '../../src/core/wire/hall/beastRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { Desk, deskOf, isInTournament } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { COINS, DIAMONDS } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { godBeastItem } from '../tables/godBeastItem.ts';
import { godBeastRoom } from '../tables/godBeastRoom.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { addItems, countOf, takeItems } from './bagItems.ts';
import { botBalance, botIds } from './coinDesks.ts';
import { deliverSettlement, forgetSettlement, sendSettlement } from './coinEnds.ts';

const MAX_HANDS = 3;
const BEAST_PLAY_TYPE = 6;
/** The `type` of a beast room's price if it is paid in diamonds. */
const FOR_DIAMONDS = 2;
/** How long the treasure of a room can still be claimed after the room has closed, in seconds. */
const CLAIM_TIME = 600;

const openingsOf = (player: Player) => playerData<Opening[]>(player, 'beastRooms', () => []);
const roomRowOf = (room: number) => godBeastRoom.rows.find(({ roomid }) => roomid === room)!;
const isOpen = ({ end, recv }: Opening) => end > seconds() && !recv;
const findOpening = (player: Player, room: number) =>
  openingsOf(player).find((other) => other.room_id === room && isOpen(other));

/** The room whose treasure the player can still claim: an open one, or one that has closed only a moment ago. */
const findUnclaimed = (player: Player, room: number) =>
  openingsOf(player).findLast((other) => other.room_id === room && !other.recv && other.end + CLAIM_TIME > seconds());

/** Opens the room for the player, who can then play a few hands there within a limited time. */
export function openBeastRoom(player: Player, room_id: number): void {
  const start = seconds();
  const end = start + roomRowOf(room_id).validTime;
  openingsOf(player).push({ room_id, start, end, ju: 0, limit: MAX_HANDS, score: 0, recv: 0 });
}

/** Returns how many diamonds something in a beast room costs; 0 if it isn't paid in diamonds. */
const diamondPriceOf = (type: number, count: number) => (type === FOR_DIAMONDS ? count : 0);

/** Takes the diamonds from the player. Returns false if they have too few. */
function payDiamonds(hall: HallServer, player: Player, prop_num: number): boolean {
  if (countOf(player, DIAMONDS) < prop_num) return false;
  if (prop_num) takeItems(hall, player, [{ prop_id: DIAMONDS, prop_num }]);
  return true;
}

/**
 * Adds what the player has won in a hand to the room's reward, and sends the result. In beast rooms, players can't lose
 * anything. Returns the results by seat.
 */
function settleHand(desk: Desk, { user_id, place }: Player, opening: Opening, scores: number[]): number[] {
  const gain = Math.max(0, scores[desk.players.indexOf(user_id)]!);
  opening.ju++;
  opening.score += gain;

  // The player's tournament may have started during the hand. Sending the result would take them away from it.
  const isAtDesk = place.desk_id === desk.id;
  const result = { ...progressOf(opening), total_score: opening.score, cur_score: gain };
  if (isAtDesk) deliverSettlement(desk, user_id, Hall.beastHandSettled, result);

  return desk.players.map((uid) => (uid === user_id ? gain : 0));
}

/** Opens a desk for the next hand in this room. */
function openTable(hall: HallServer, player: Player, opening: Opening): Desk {
  const { room_id } = opening;
  const { gameid: gameId, player_count, roomrule: rule, base } = roomRowOf(room_id);
  const players = [player.user_id, ...botIds(player_count - 1)];
  const desk: Desk = new Desk(hall, {
    gameId,
    rule,
    players,
    stake: base,
    place: { room_id, play_type: BEAST_PLAY_TYPE },
    balance: (seat) => (players[seat] === player.user_id ? opening.score : botBalance(players[seat]!)),
    settle: (scores) => settleHand(desk, player, opening, scores),
    sendLastResult: (uid) => sendSettlement(desk, uid),
  });
  desk.beginHand();

  return desk;
}

function progressOf({ room_id, ju, limit }: Opening) {
  const [single_type, single_cost, multi_n, multi_cost] = roomRowOf(room_id).recv;
  return { room_id, ju, ju_limit: limit, single_type, single_cost, multi_n, multi_cost };
}

/**
 * The price in diamonds for claiming a room's reward, multiplied by `factor`. Returns undefined if the player can't have
 * it multiplied like this.
 */
function claimPriceOf(opening: Opening, factor: number): number | undefined {
  const { single_type, single_cost, multi_n: offeredFactor, multi_cost } = progressOf(opening);
  if (factor === 1) return diamondPriceOf(single_type, single_cost);

  // Only a player who can't play any more hands here can have the reward multiplied.
  const isOver = opening.ju >= opening.limit || opening.end <= seconds();
  return isOver && factor === offeredFactor ? multi_cost : undefined;
}

/**
 * Opens a room if the player has enough of its key items, which are then used up. Does nothing as long as the player can
 * still claim the treasure of the last time.
 */
function openWithKeys(hall: HallServer, player: Player, room_id: number): void {
  if (findUnclaimed(player, room_id)) return;
  const { keyItemId: prop_id, keyItemNum: prop_num } = roomRowOf(room_id);
  if (takeItems(hall, player, [{ prop_id, prop_num }])) openBeastRoom(player, room_id);
}

/**
 * Gives the player one of the items that open a beast room, if hands in this coin room bring any. The beast room opens
 * once the player has enough of them.
 */
function giveKeyItem(hall: HallServer, player: Player, coinRoom: number): void {
  const keyItem = godBeastItem.rows.find(({ roomid }) => roomid === coinRoom)?.lootItemId as number;
  const beastRoom = godBeastRoom.rows.find(({ keyItemId }) => keyItemId === keyItem);
  if (!beastRoom) return;

  const { roomid: room_id, keyItemNum: neededCount } = beastRoom;
  const isAlreadyOpen = !!findOpening(player, room_id);
  if (isAlreadyOpen) return;

  addItems(hall, player, [{ prop_id: keyItem, prop_num: 1 }]);
  const ownedCount = countOf(player, keyItem);
  hall.push(player.user_id, Hall.beastBallsWon, {
    room_id,
    ball_id: keyItem,
    change_num: 1,
    ball_num: ownedCount,
    limit_num: neededCount,
  });
  openWithKeys(hall, player, room_id);
}

export const events: PlayerEvents = {
  played: (hall, player, { room }, score) => {
    if (room && score > 0) giveKeyItem(hall, player, room);
  },
};

export const handlers: Handlers = {
  getBeastRooms: ({ hall, player }) => {
    // The treasure chest sends this request when it shows the hand's result, so the player has seen that result.
    if (!player.place.desk_id) forgetSettlement(hall, player.user_id);

    // Winning the last key opens a room at once, but players can also buy keys in the shop.
    for (const { roomid } of godBeastRoom.rows) openWithKeys(hall, player, Number(roomid));

    const rooms = openingsOf(player).filter(isOpen);
    const state = ({ room_id, end, ju, limit, score }: Opening) => ({
      room_id,
      active: 1,
      expire_at: end,
      ju,
      ju_limit: limit,
      win_score: score,
      recv_type: roomRowOf(room_id).recv,
    });

    return { data: Object.fromEntries(rooms.map((opening) => [opening.room_id, state(opening)])) };
  },

  // If the reply got lost and the request is repeated, it returns the same desk and costs nothing.
  playInBeastRoom: ({ hall, player, fields: { room_id } }) => {
    if (isInTournament(player)) return refuse(RoomError.AT_A_DESK);

    const opening = findOpening(player, room_id);
    if (!opening || opening.ju >= opening.limit) return refuse(RoomError.ROOM_CLOSED);

    const { ticketsType, ticketsCounts } = roomRowOf(room_id);
    let desk = deskOf(hall, player);
    if (!desk) {
      const price = diamondPriceOf(ticketsType[opening.ju]!, ticketsCounts[opening.ju]!);
      if (!payDiamonds(hall, player, price)) return refuse(RoomError.NOT_ENOUGH);
      desk = openTable(hall, player, opening);
    }

    return { desk_id: desk.id, room_id, players: desk.players };
  },

  claimBeastReward: ({ hall, player, fields: { room_id, multi: factor } }) => {
    const opening = findUnclaimed(player, room_id);
    if (!opening || deskOf(hall, player)) return refuse(RoomError.ROOM_CLOSED);

    const price = claimPriceOf(opening, factor);
    if (price === undefined) return refuse(RoomError.ROOM_CLOSED);

    // A reward of 0 coins costs nothing.
    const gold_num = opening.score * factor;
    if (gold_num && !payDiamonds(hall, player, price)) return refuse(RoomError.NOT_ENOUGH);

    // This closes the room. The player's records show it as open until its end.
    opening.recv = 1;
    opening.end = Math.min(opening.end, seconds());
    addItems(hall, player, [{ prop_id: COINS, prop_num: gold_num }]);
    return { gold_num };
  },

  getBeastRoomRecords: ({ player }) => ({ data: openingsOf(player).toReversed() }),
};
