import { Push } from '../src/core/wire/pushes.ts';
import type { HallServer } from './HallServer.ts';
import type { Prop } from './handlers/bagItems.ts';
import { type Player, playerData } from './Players.ts';

type Missed = [id: number, content: object];

/** Push messages that are kept for disconnected players: rewards to be shown, and payments that were delivered. */
const KEPT: number[] = [Push.REWARD, Push.PAID];
const MOST = 20;

const missedBy = (player: Player) => playerData<Missed[]>(player, 'missed', () => []);

/**
 * Keeps a message until the next login, in case the player is disconnected or the message gets lost. Returns a function
 * that discards it, to be called when it has arrived.
 */
export function storeMissedPush(player: Player | undefined, id: number, content: object): (() => void) | undefined {
  if (!player || !KEPT.includes(id)) return undefined;
  if (id === Push.REWARD) forgetGiven(player, content as { data?: Prop[] });
  const missed = missedBy(player);
  const kept: Missed = [id, content];
  missed.push(kept);
  missed.splice(0, missed.length - MOST);
  return () => {
    if (missed.includes(kept)) missed.splice(missed.indexOf(kept), 1);
  };
}

/** Items that players have received from requests still being answered, and that only the replies report. */
const given = new WeakMap<Player, Prop[]>();

export function beginAnswer(player: Player): void {
  if (!given.has(player)) given.set(player, []);
}

export const noteGiven = (player: Player, props: readonly Prop[]) =>
  void given.get(player)?.push(...props.filter(({ prop_num }) => prop_num > 0));

/** Removes items that a push message reports, so that they aren't reported a second time. */
function forgetGiven(player: Player, { data = [] }: { data?: Prop[] }): void {
  const isTold = (prop: Prop) =>
    data.some(({ prop_id, prop_num }) => prop_id === prop.prop_id && prop_num === prop.prop_num);
  const props = given.get(player);
  if (props)
    given.set(
      player,
      props.filter((prop) => !isTold(prop)),
    );
}

/** Like `storeMissedPush`, for items that the player got from requests. */
export function endAnswer(player: Player): (() => void) | undefined {
  const data = given.get(player);
  given.delete(player);
  return data?.length ? storeMissedPush(player, Push.REWARD, { window_type: 0, data }) : undefined;
}

export function sendMissedPushes(hall: HallServer, player: Player): void {
  for (const [id, content] of missedBy(player).splice(0)) hall.push(player.user_id, id, content);
}
