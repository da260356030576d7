import type { HallMessage } from '../src/core/wire/defineMessages.ts';
import { findMessage, Hall } from '../src/core/wire/hallMessages.ts';
import type { HallServer } from './HallServer.ts';
import type { Prop } from './handlers/bagItems.ts';
import { type Player, playerData } from './Players.ts';

/**
 * A message that the player may have missed. Its id is stored instead of its name, because the name may change in later
 * versions.
 */
type Missed = [id: number, content: object];

/**
 * Push messages that are kept for disconnected players: rewards to be shown, payments that were delivered, and the
 * results of friend rooms.
 */
const STORED_PUSHES: readonly HallMessage[] = [Hall.rewardReceived, Hall.purchaseDelivered, Hall.friendRoomSettled];
const MAX_MISSED = 20;

const missedBy = (player: Player) => playerData<Missed[]>(player, 'missed', () => []);

/**
 * Keeps a message until the next login, in case the player is disconnected or the message gets lost. Returns a function
 * that discards it, to be called when it has arrived.
 */
export function storeUntilDelivered(
  player: Player | undefined,
  message: HallMessage,
  content: object,
): (() => void) | undefined {
  if (!player || !STORED_PUSHES.includes(message)) return undefined;

  if (message === Hall.rewardReceived) removeReportedItems(player, content as { data?: Prop[] });

  const missed = missedBy(player);
  const entry: Missed = [message.id, content];
  missed.push(entry);
  // Only the latest messages are kept.
  missed.splice(0, missed.length - MAX_MISSED);

  const discard = () => {
    const index = missed.indexOf(entry);
    if (index >= 0) missed.splice(index, 1);
  };
  return discard;
}

/**
 * Items that a player has received from a request whose reply hasn't been sent yet. Items that a push message has
 * already reported are removed.
 */
const unreportedItems = new WeakMap<Player, Prop[]>();

/** Called before a request is handled: from now on, items that the player receives are recorded. */
export function beginAnswer(player: Player): void {
  if (!unreportedItems.has(player)) unreportedItems.set(player, []);
}

export function recordGivenItems(player: Player, props: readonly Prop[]): void {
  const givenItems = props.filter(({ prop_num }) => prop_num > 0);
  unreportedItems.get(player)?.push(...givenItems);
}

/** Removes items that a push message reports, so that they aren't reported a second time. */
function removeReportedItems(player: Player, { data = [] }: { data?: Prop[] }): void {
  const isReported = (item: Prop) =>
    data.some(({ prop_id, prop_num }) => prop_id === item.prop_id && prop_num === item.prop_num);
  const items = unreportedItems.get(player);
  if (!items) return;
  const remainingItems = items.filter((item) => !isReported(item));
  unreportedItems.set(player, remainingItems);
}

/**
 * Called after a request was handled. Stores the items that the request gave to the player, in case the reply gets
 * lost. Returns a function that discards them once the reply has arrived, or undefined if there were no items.
 */
export function endAnswer(player: Player): (() => void) | undefined {
  const data = unreportedItems.get(player);
  unreportedItems.delete(player);
  return data?.length ? storeUntilDelivered(player, Hall.rewardReceived, { window_type: 0, data }) : undefined;
}

const isRoomResult = ([id]: Missed) => id === Hall.friendRoomSettled.id;

/**
 * Sends the rewards and payments that the player has missed. Messages that are still on their way to the player aren't
 * sent again, because the player would see them twice.
 */
export function sendMissedPushes(hall: HallServer, player: Player): void {
  const undelivered = missedBy(player).filter((entry) => !isRoomResult(entry));
  if (!undelivered.length) return;
  const connection = hall.connectionOf(player.user_id);
  connection?.afterDelivery(() => sendAgain(hall, player, (entry) => undelivered.includes(entry)));
}

/** Sends the result of a friend room that has ended while the player was disconnected. */
export const sendMissedRoomResult = (hall: HallServer, player: Player): void => sendAgain(hall, player, isRoomResult);

function sendAgain(hall: HallServer, player: Player, isWanted: (entry: Missed) => boolean): void {
  const missed = missedBy(player);
  const entries = missed.filter(isWanted);
  for (const entry of entries) missed.splice(missed.indexOf(entry), 1);
  for (const [id, content] of entries) hall.push(player.user_id, findMessage(id)!, content);
}
