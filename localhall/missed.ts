import { Push } from '../src/core/wire/pushes.ts';
import type { HallServer } from './HallServer.ts';
import type { Prop } from './handlers/bagItems.ts';
import { own, type Player } from './Players.ts';

type Missed = [id: number, content: object];

/** A reward to be shown, and a payment that was delivered. */
const KEPT: number[] = [Push.REWARD, Push.PAID];
const MOST = 20;

const missedBy = (player: Player) => own<Missed[]>(player, 'missed', () => []);

/**
 * Of what a player got while his line was down, or what it took with it, he hears after the next login. Returns what
 * forgets it, to be called when it has arrived.
 */
export function keepMissed(player: Player | undefined, id: number, content: object): (() => void) | undefined {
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

/** What players get by the requests that are being answered, and read in the answers alone. */
const given = new WeakMap<Player, Prop[]>();

export function beginAnswer(player: Player): void {
  if (!given.has(player)) given.set(player, []);
}

export const noteGiven = (player: Player, props: readonly Prop[]) =>
  void given.get(player)?.push(...props.filter(({ prop_num }) => prop_num > 0));

/** What a push tells of is not read in the answer. */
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

/** As `keepMissed`, for what the player got by his requests. */
export function endAnswer(player: Player): (() => void) | undefined {
  const data = given.get(player);
  given.delete(player);
  return data?.length ? keepMissed(player, Push.REWARD, { window_type: 0, data }) : undefined;
}

export function tellMissed(hall: HallServer, player: Player): void {
  for (const [id, content] of missedBy(player).splice(0)) hall.push(player.user_id, id, content);
}
