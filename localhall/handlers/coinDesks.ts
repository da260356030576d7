import { randomInt } from 'node:crypto';
import { currencyOfType } from '../../src/core/config/currencies.ts';
import type { HandResult } from '../../src/core/wire/hall/coinRooms.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock } from '../../src/engine/clock.ts';
import { SUMMON_ITEM_TYPE } from '../../src/variants/flhs/cards.ts';
import { affordableScores } from '../affordable.ts';
import { TOOLS, useTool } from '../cards/deskTools.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { Desk, deskOf, findDesk, isInTournament } from '../Desk.ts';
import { summon } from '../flhs/summon.ts';
import type { HallServer } from '../HallServer.ts';
import { type Call, type Handlers, refuse } from '../handler.ts';
import { arrangeHunts, endHunts, huntOf } from '../hunts.ts';
import { COINS, DOUBLING_WEEK_CARD } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { addItems, countOf } from './bagItems.ts';
import { deliverSettlement, forgetSettlement, sendSettlement } from './coinEnds.ts';
import { announceNewLevel, updateStandings } from './danTiers.ts';
import { refundLoss, resendRefund } from './insurance.ts';
import { addHandExperience } from './userLevels.ts';

/** `roomround` minus this is the number of hands played in a row. */
const ROUNDS_OFFSET = 100;
const FIRST_BOT = 100_000;
/**
 * Random ids of bots are drawn below this number, so that they never reach the ids of assistants (characters that play
 * for a player).
 */
const LAST_BOT = 299_000;
const FIRST_HUMAN = 500_000;
/** The balances of the poorest bots, in coins and in other currencies. */
const [MIN_BOT_COINS, MIN_BOT_BALANCE] = [20_000, 400];
/**
 * In games in which players who have lost all coins are out of the hand, this many of 1000 bots have so few coins that
 * they may lose all of them. Otherwise, players would never see what happens then, unless they lose their own coins.
 * There are fewer of them where a win costs more.
 */
const POOR_BOTS_PER_THOUSAND: Record<number, number | undefined> = {
  4041: 100,
  4064: 100,
  4119: 30,
  4123: 30,
  4146: 20,
  4150: 20,
};
/** One in this many bots doubles its winnings, in rooms where this is possible. */
const BOTS_PER_DOUBLING = 8;
/** Values of `item_type` in `useDeskItem`. */
const DOUBLING_CARDS = 9;
const INSURANCE_CARD = 13;

/**
 * Returns a bot's balance, which is always enough for the room. The bot's id decides how much more it has. The factor
 * gives bots with consecutive ids, such as those at a table, very different balances.
 */
export function botBalance(uid: number, room = 0): number {
  const wealth = (uid * 617) % 1000;
  const { gameid: gameId = 0, mincoins: entryBalance = 0, leavecoins: lowestBalance = 0 } = coinRoomRow(room) ?? {};

  const poorBots = POOR_BOTS_PER_THOUSAND[gameId] ?? 0;
  // Between two hands, players may stay in the room until they have less than its lowest balance.
  if (wealth < poorBots) return lowestBalance + Math.floor((2 * lowestBalance * wealth) / poorBots);

  const poorest = currencyOf(room) === COINS ? MIN_BOT_COINS : MIN_BOT_BALANCE;
  const minBalance = Math.max(poorest, entryBalance);
  return minBalance + (wealth * minBalance) / 200;
}

interface CoinRoomState {
  /** The last coin room in which the player sat. */
  lastRoom: number;
  /** The id of the last desk at which the player sat in a coin room. */
  lastDesk?: number;
  /** Whether the player's next hand is doubled in any room. */
  isDoubled: boolean;
  /** The rooms in which the player has paid for doubling their next hand. The price isn't the same everywhere. */
  doubledRooms?: number[];
}

export const coinRoomStateOf = (player: Player) =>
  playerData<CoinRoomState>(player, 'coinRooms', () => ({ lastRoom: 0, isDoubled: false }));

/** Whether the player's next hand in this room is doubled. */
const isDoubledIn = (room: number, { isDoubled, doubledRooms = [] }: CoinRoomState) =>
  isDoubled || doubledRooms.includes(room);

/** Whether a bot doubles its winnings in this room. The bot's id decides this, like its balance. */
function doublesIn(room: number, bot: number): boolean {
  const isPossible = !!coinRoomRow(room)?.itemuse?.length;
  return isPossible && bot % BOTS_PER_DOUBLING === 0;
}

/** The player's balance in the currency of the room. */
export const balanceIn = (player: Player, room: number): number => countOf(player, currencyOf(room));

/** The balance of a player or bot in the room's currency. */
function balanceOf(hall: HallServer, uid: number, room: number): number {
  const player = hall.players.find(uid);
  return player ? balanceIn(player, room) : botBalance(uid, room);
}

/** The item that players win and lose in a room. */
export const currencyOf = (room: number) => currencyOfType(coinRoomRow(room)?.ruletype).item;

/**
 * Returns what the player or bot `uid` has won or lost at the desk where `player` sits or watches, as long as it isn't
 * part of their balance yet. Returns 0 if that desk uses another currency.
 */
export function unsettledAmountAt(hall: HallServer, player: Player, uid: number, currency: number): number {
  const desk = findDesk(hall, player.place.desk_id);
  return desk?.room && currencyOf(desk.room) === currency ? desk.unsettledAmount(uid) + desk.botWinnings(uid) : 0;
}

/**
 * Returns a bot's coins, for its profile. If `player` sits with the bot, or did so in their last hand, these are the
 * coins that the table shows.
 */
export function botCoinsFor(hall: HallServer, player: Player, uid: number): number {
  const { lastDesk = 0 } = coinRoomStateOf(player);
  const desk = findDesk(hall, player.place.desk_id || lastDesk);
  const showsCoins = !!desk?.room && currencyOf(desk.room) === COINS;
  if (!showsCoins || !desk.players.includes(uid)) return botBalance(uid);

  return botBalance(uid, desk.room) + desk.unsettledAmount(uid) + desk.botWinnings(uid);
}

/** Whether the id belongs to a bot or an assistant. */
export const isBot = (uid: number) => uid >= FIRST_BOT && uid < FIRST_HUMAN;

/** Returns the user ids of randomly chosen bots. */
export function botIds(count: number): number[] {
  const first = randomInt(FIRST_BOT, LAST_BOT);
  return Array.from({ length: count }, (_, index) => first + index);
}

const newBot = () => botIds(1)[0]!;

/**
 * Returns the user id of a bot that joins these players. It follows the ids of the bots among them, because bots with
 * consecutive ids have different names and portraits.
 */
export function nextBot(players: readonly number[]): number {
  const bots = players.filter(isBot);
  return bots.length ? Math.max(...bots) + 1 : newBot();
}

/** Seats the players and fills the remaining seats with bots. */
export function openDesk(hall: HallServer, room: number, users: Player[]): void {
  const { gameid: gameId, roomrule: rule, personnum, roomround = 0 } = coinRoomRow(room);
  const { players, hunts } = arrangeHunts(hall, room, users);

  players.push(...botIds(personnum - players.length));
  // Rotates the seats, so that nobody always gets the first one.
  players.push(...players.splice(0, randomInt(players.length)));

  // The balance of a seat before the hand.
  const balance = (seat: number) => {
    const uid = players[seat]!;
    return balanceOf(hall, uid, room) + desk.botWinnings(uid) - (desk.paidOut.get(uid) ?? 0);
  };

  const desk: Desk = new Desk(hall, {
    gameId,
    room,
    rule,
    hands: Math.max(1, roomround - ROUNDS_OFFSET),
    players,
    place: { room_id: room },
    balance,
    announce: () => announce(desk),
    showScores: (...args) => sendScores(desk, ...args),
    payOut: (uid) => payOut(desk, uid),
    settle: (scores) => settle(desk, scores),
    sendLastResult: (uid) => {
      sendSettlement(desk, uid);
      resendRefund(hall, uid);
    },
  });

  desk.hunts = hunts;
  desk.beginHand();
}

/** Notifies waiting players that their desk is ready, and who sits there. */
export function announceDesk(desk: Desk): void {
  const { id: desk_id, players, plan } = desk;
  const { room_id = 0 } = plan.place;
  desk.broadcast(Hall.deskFound, { desk_id, room_id, show_room_id: 0, is_mix: 0, shadow_players: [], players });
}

/**
 * Called before each hand. Lets bots replace the players who have left, doubles the winnings of the players who have
 * chosen this, and notifies the players of a new desk.
 */
function announce(desk: Desk): void {
  desk.replaceDeparted(newBot);
  desk.doubled = desk.players.filter((uid) => isBot(uid) && doublesIn(desk.room, uid));

  for (const player of desk.people) {
    const roomState = coinRoomStateOf(player);
    if (isDoubledIn(desk.room, roomState)) desk.doubled.push(player.user_id);

    // A doubling that is valid in any room is used first.
    const { isDoubled, doubledRooms = [] } = roomState;
    const remaining = isDoubled ? doubledRooms : doubledRooms.filter((room) => room !== desk.room);
    Object.assign(roomState, {
      lastRoom: desk.room,
      lastDesk: desk.id,
      isDoubled: false,
      doubledRooms: remaining,
    });
  }

  if (desk.isFirst) announceDesk(desk);
}

/**
 * Returns what each player actually wins or loses in a hand: some players' winnings are doubled, and losers pay no more
 * than they have.
 */
function resultsOf(desk: Desk, scores: number[]) {
  const balances = scores.map((_, seat) => desk.plan.balance(seat));

  // In games with payments during the hand, the scores already include the doubled winnings.
  const paysDuringHand = !!desk.game?.runningScores;
  const payouts = paysDuringHand
    ? scores
    : affordableScores(scores, balances).map((score, seat) => desk.payoutOf(seat, score));

  return desk.players.map((user_id, seat) => ({
    user_id,
    init_score: balances[seat]!,
    // Nobody pays more than they have left.
    real_score: Math.max(payouts[seat]!, -balances[seat]!),
    is_double: Number(desk.doubled.includes(user_id)),
  }));
}

/**
 * Shows the players what they have won or lost, and with what (`winTexts`, by seat). The coins aren't transferred yet.
 */
export function sendScores(desk: Desk, scores: number[], winTexts: string[], extraFields?: object): void {
  const players = resultsOf(desk, scores).map(({ user_id, init_score, real_score, is_double }) => {
    return { user_id, real_score, is_double, cur_score: init_score, is_kick: 0 };
  });
  desk.shownScores = players.map(({ real_score }) => real_score);

  desk.broadcast(Hall.coinsPaid, {
    desk_id: desk.id,
    is_over: 1,
    extradata: winTexts.join(','),
    players,
    ...extraFields,
  });
}

/**
 * Pays a player who leaves during the hand what they have won or lost so far, because they may want to use these coins
 * to play elsewhere.
 */
function payOut(desk: Desk, uid: number): void {
  const { hall, room, paidOut } = desk;
  const player = hall.players.find(uid);
  if (!player) return;

  // The player may already have spent elsewhere what the hand has cost them.
  const prop_num = Math.max(desk.unsettledAmount(uid), -balanceIn(player, room));
  if (!prop_num) return;

  paidOut.set(uid, (paidOut.get(uid) ?? 0) + prop_num);
  addItems(hall, player, [{ prop_id: currencyOf(room), prop_num }]);
}

/** Sends the result of a hand to the players who are still at the desk. After the last hand, they are free to go. */
function sendResult(desk: Desk, { players, new_grade_info }: Pick<HandResult, 'players' | 'new_grade_info'>): void {
  for (const { user_id, place } of desk.people) {
    const hasLeft = desk.departedUids.has(user_id);
    const isElsewhere = !!place.desk_id && place.desk_id !== desk.id;
    if (hasLeft || isElsewhere) continue;

    const hasWon = players[desk.players.indexOf(user_id)]!.real_score > 0;
    const result = {
      players,
      is_last_ju: Number(desk.isLast),
      is_win: Number(hasWon),
      end_time: seconds(),
      new_grade_info,
    };
    if (desk.isLast) deliverSettlement(desk, user_id, Hall.coinHandSettled, result);
    else desk.hall.push(user_id, Hall.coinHandSettled, result);
  }
}

/** Pays out a hand and sends the result. Returns what each seat has won or lost. */
function settle(desk: Desk, scores: number[]): number[] {
  const { hall, room, plan } = desk;
  const results = resultsOf(desk, scores);

  const players: HandResult['players'] = [];
  for (const result of results) {
    const experience = addHandExperience(hall, result.user_id);
    players.push({ ...result, multiple: 1, ...huntOf(desk, result.user_id), ...experience });
  }
  const new_grade_info = updateStandings(hall, plan.gameId, results);

  for (const { user_id, real_score } of results) {
    const player = hall.players.find(user_id);
    // Players who left during the hand have already received or paid a part of their result.
    const alreadyPaid = desk.paidOut.get(user_id) ?? 0;
    if (player) addItems(hall, player, [{ prop_id: currencyOf(room), prop_num: real_score - alreadyPaid }]);
  }

  sendResult(desk, { players, new_grade_info });
  for (const uid of desk.departedUids) announceNewLevel(hall, uid, new_grade_info[uid]);
  endHunts(desk, players);

  return results.map(({ real_score }) => real_score);
}

/** How long players wait for the others to agree to another series of hands, in milliseconds. */
const AGREEMENT_TIME = 20_000;

/** By finished desk, the user ids of players who want to play another series of hands with the same players. */
const agreedUids = new WeakMap<Desk, Set<number>>();
/** Finished desks at which no further series of hands is possible. */
const closedDesks = new WeakSet<Desk>();

/** The desk with this id if the player has finished a series of hands there. */
function finishedDesk({ hall, player, fields }: Call<'playAgainAtDesk'> | Call<'leaveDesk'>): Desk | undefined {
  const desk = findDesk(hall, fields.desk_id);
  return desk?.room && !desk.isPlaying && desk.people.includes(player) ? desk : undefined;
}

/** Begins another series of hands once all players at the desk want it. Until then, the others wait. */
function agreeToSeries(desk: Desk, { user_id }: Player): void {
  const uids = agreedUids.get(desk) ?? new Set();
  agreedUids.set(desk, uids.add(user_id));

  const findUndecided = () => desk.people.find((other) => !uids.has(other.user_id));
  if (!findUndecided()) {
    agreedUids.delete(desk);
    for (const uid of uids) forgetSettlement(desk.hall, uid);
    desk.beginHand();
    return;
  }

  const isFirst = uids.size === 1;
  if (!isFirst) return;
  clock.after(AGREEMENT_TIME, () => {
    if (agreedUids.get(desk) === uids) closeDesk(desk, findUndecided()!);
  });
}

/** Called when a player wants no further series of hands. Those who wait for it have to look for a new desk. */
function closeDesk(desk: Desk, { user_id }: Player): void {
  closedDesks.add(desk);
  for (const uid of agreedUids.get(desk) ?? []) {
    if (uid !== user_id) desk.hall.push(uid, Hall.deskClosed, { desk_id: desk.id });
  }
  agreedUids.delete(desk);
}

/** Takes the player out of their coin room. Also works if the desk no longer exists. */
export function leaveCoinDesk({ hall, player }: Pick<Call, 'hall' | 'player'>): object {
  const { room_id, play_type } = player.place;
  const isInCoinRoom = !!room_id && !play_type;
  if (!isInCoinRoom) return {};

  const desk = deskOf(hall, player);
  desk?.plan.payOut?.(player.user_id);
  desk?.departedUids.add(player.user_id);
  hall.setPlace(player.user_id, {});

  const isBetweenHands = desk?.game?.isWaiting && !desk.isFirst;
  if (isBetweenHands) {
    desk.replaceDeparted(newBot);
    if (!desk.people.length) desk.stop();
  }

  return {};
}

export const events: PlayerEvents = {
  countChanged: (hall, player, item) => {
    const desk = deskOf(hall, player);
    const isAtTable = !!desk?.isPlaying && desk.room > 0 && item === currencyOf(desk.room);
    if (isAtTable) desk.game?.handleNewBalance?.(desk.players.indexOf(player.user_id));
  },
};

export const handlers: Handlers = {
  // Depends on `item_type`: 8 (for watching an advertisement) and 9 (with the room's cards) double the player's
  // winnings in the next hand, 11 summons an element card, and 13 refunds a part of the last hand's loss.
  useDeskItem: ({ hall, player, fields: { room_id, item_type } }) => {
    if (item_type === INSURANCE_CARD) return refundLoss(hall, player, room_id, currencyOf(room_id));
    if (item_type === SUMMON_ITEM_TYPE) return summon(hall, player);
    // Types 1 and 2 are items for the running hand.
    if (TOOLS[item_type]) return useTool(hall, player, item_type);

    // The next hand is already doubled if the client repeats the request because the reply got lost.
    const roomState = coinRoomStateOf(player);
    if (isDoubledIn(room_id, roomState)) return {};

    if (item_type === DOUBLING_CARDS) {
      const { itemuse: [card, price = 0] = [], roomlve } = coinRoomRow(room_id) ?? {};
      // In higher rooms, doubling every hand would bring far more than the weekly card costs.
      const isFree = roomlve <= 2 && countOf(player, DOUBLING_WEEK_CARD) > 0;
      const neededCards = isFree ? 0 : price;
      if (!card || countOf(player, card) < neededCards) return refuse(RoomError.NO_CARDS);
      if (neededCards) addItems(hall, player, [{ prop_id: card, prop_num: -neededCards }]);
    }

    roomState.doubledRooms = [...(roomState.doubledRooms ?? []), room_id];

    return {};
  },

  // Plays another series of hands with the same players, if all of them are still there and want it.
  playAgainAtDesk: (call) => {
    const { hall, player } = call;
    const desk = finishedDesk(call);
    if (!desk || closedDesks.has(desk) || desk.departedUids.size) return refuse(RoomError.NO_SUCH_DESK);

    const isElsewhere = ({ place }: Player) => !!place.desk_id && place.desk_id !== desk.id;
    const isGone = (other: Player) => isElsewhere(other) || isInTournament(other) || !hall.isOnline(other.user_id);
    if (desk.people.some(isGone)) return refuse(RoomError.NO_SUCH_DESK);

    agreeToSeries(desk, player);
    return {};
  },

  leaveDesk: (call) => {
    const desk = finishedDesk(call);
    if (desk) closeDesk(desk, call.player);
    forgetSettlement(call.hall, call.player.user_id);
    return leaveCoinDesk(call);
  },
  leaveDeskDuringHand: leaveCoinDesk,
  getDeskBalance: ({ hall, player, fields: { room_id, user_id } }) => ({
    number: balanceOf(hall, user_id, room_id) + unsettledAmountAt(hall, player, user_id, currencyOf(room_id)),
  }),

  reportTreasureHand: () => ({}),

  // A player who has run out of coins goes to the shop during a hand. All players at the desk are told until when the
  // game waits for them.
  reportShopVisit: ({ hall, player }) => {
    const desk = deskOf(hall, player);
    if (!desk) return refuse(RoomError.NO_SUCH_DESK);
    const wait_to = desk.game?.waitForShopVisit?.(desk.players.indexOf(player.user_id));
    if (wait_to) desk.broadcast(Hall.deskPlayerWentShopping, { wait_to });
    return {};
  },

  getDeskScores: ({ hall, fields: { desk_id } }) => {
    const desk = findDesk(hall, desk_id);
    if (!desk) return refuse(RoomError.NO_SUCH_DESK);
    return { user_list: desk.players, score_list: desk.scores.map((hand) => hand.map((score) => ({ score }))) };
  },
};
