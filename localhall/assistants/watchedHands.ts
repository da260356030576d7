import { PlayType } from '../../src/core/constants/PlayType.ts';
import { clock } from '../../src/engine/clock.ts';
import { common } from '../../src/table/protocol/common.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { Desk, type DeskPlan, deskOf, findDesk, isInTournament } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { botBalance, botIds, sendScores } from '../handlers/coinDesks.ts';
import { type Player, seconds } from '../Players.ts';
import { assistantIdOf, companionOf, deskIdOf, kindOf } from './assistants.ts';
import { type Dispatch, endHandAt, type Hand, holdings, limitLosses, nextChange, runningHand } from './dispatches.ts';
import { pushReports, sendDispatchChange, watchDispatches } from './dispatchNews.ts';

/**
 * The maximum length of a hand that the player watches, in seconds. The assistant's next hand is planned for the end of
 * this time, but starts as soon as the watched hand ends.
 */
const MAX_HAND_TIME = 900;
/** How long all tiles stay revealed after the hand, in milliseconds. */
const REVEAL_TIME = 8000;

/**
 * Shows the player the hand that their assistant is playing now. From then on, the hand is really played at a desk.
 * Returns false if there is no such hand, or if the player sits at another desk or takes part in a tournament.
 */
export function watchHand(hall: HallServer, player: Player, a_id: number): boolean {
  const kind = kindOf(a_id);
  const isOwnAssistant = a_id === assistantIdOf(player, kind);
  const isPlaying = isInTournament(player) || !!deskOf(hall, player);
  if (!isOwnAssistant || isPlaying) return false;

  const dispatch = companionOf(player, kind)?.dispatch;
  const hand = dispatch && runningHand(dispatch);
  if (!hand) return false;

  // If the player has watched this hand before, it already has a desk.
  const desk = findDesk(hall, deskIdOf(a_id, hand)) ?? openDesk(hall, player, a_id, dispatch, hand);
  desk.watchers.set(0, player.user_id);

  const { gameId: game_id, room: room_id } = desk.plan;
  hall.setPlace(player.user_id, { desk_id: desk.id, room_id, game_id, play_type: PlayType.WATCHING });

  return true;
}

export function stopWatching(hall: HallServer, player: Player): void {
  if (player.place.play_type !== PlayType.WATCHING) return;
  findDesk(hall, player.place.desk_id)?.watchers.clear();
  hall.setPlace(player.user_id, {});
}

/** Replaces the random result of this hand with the real one from the desk. */
function recordResult(dispatch: Dispatch, hand: Hand, coinsWon: number): void {
  hand.gold_num = coinsWon;
  limitLosses(dispatch);
  hand.bag = hand.gold_num > 0 ? (hand.bag ?? 1) : undefined;
  endHandAt(dispatch, hand, seconds());
}

/** Sends the player back to the hall, unless they have already left this desk. */
function closeDesk(hall: HallServer, player: Player, desk: Desk): void {
  if (player.place.desk_id !== desk.id) return;
  desk.send(0, common.room_99, common.encode(common.room_99, { room_id: desk.plan.room }));
  stopWatching(hall, player);
}

/** Opens a desk for a hand that the player watches. The assistant has seat 0, and bots have the others. */
function openDesk(hall: HallServer, player: Player, a_id: number, dispatch: Dispatch, hand: Hand): Desk {
  const { room } = dispatch;
  const { gameid: gameId, roomrule: rule, personnum } = coinRoomRow(room);
  const players = [a_id, ...botIds(personnum - 1)];
  const coinsHeld = holdings(dispatch).coins;
  const close = () => closeDesk(hall, player, desk);

  // Called at the end of the hand. The desk stays open for a moment, so that the player sees all tiles.
  const settle = (scores: number[]) => {
    recordResult(dispatch, hand, scores[0]!);
    reportResult(hall, player, kindOf(a_id), dispatch);
    clock.after(REVEAL_TIME, close);
    return scores;
  };

  const plan: DeskPlan = {
    gameId,
    room,
    rule,
    players,
    place: {},
    balance: (seat) => (seat === 0 ? coinsHeld : botBalance(players[seat]!, room)),
    showScores: (...args) => sendScores(desk, ...args),
    settle,
    sendLastResult: close,
  };
  const desk: Desk = new Desk(hall, plan, deskIdOf(a_id, hand));

  // The assistant's next hand has to wait until this one has really been played.
  hand.isSeen = true;
  endHandAt(dispatch, hand, seconds() + MAX_HAND_TIME);
  watchDispatches(hall, player);

  desk.beginHand();
  return desk;
}

/** Notifies the player after a watched hand, and also if the assistant has returned from their trip. */
function reportResult(hall: HallServer, player: Player, kind: number, dispatch: Dispatch): void {
  sendDispatchChange(hall, player, kind);
  watchDispatches(hall, player);

  const hasReturned = !nextChange(dispatch);
  if (hasReturned) pushReports(hall, player);
}
