/*
 * Gives each player a daily envelope of coins that others can open too. Envelopes are stored with
 * their owner, by date, as lists of receivers, and a claim adds the opener to the list and pays
 * the coins to the opener. The same list limits the number of receivers, stops repeated claims and
 * is what the client gets to show.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import { escapeText } from '../../src/core/wire/percentTexts.ts';
import { clock } from '../../src/engine/clock.ts';
import { type EnvelopeData, MAX_RECEIVERS } from '../../src/hall/activities/minigames/packets/envelope.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { COINS } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { randomBelow } from '../random.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeFreeHongbao: act_type } = ActiveType;
const MIN_COINS = 2000;
const MAX_COINS = 20000;

type Receiver = { uid: number; name: string; head: string; money: number };
/**
 * A date has no entry until somebody opens that day's envelope or the owner shares it.
 */
type Envelopes = Record<string, Receiver[] | undefined>;

/** The player's envelopes, by date. */
const envelopesOf = (owner: Player) => playerData<Envelopes>(owner, 'envelopes', () => ({}));

/**
 * Without an owner's id, or with one that finds nobody, the player's own envelopes are used.
 */
const findOwner = (hall: HallServer, player: Player, uid?: string) => hall.players.find(Number(uid)) ?? player;

/**
 * The key is the local year, month and day, padded to two digits: 5 March 2024 gives 20240305.
 * Months count from 0 in Date, hence the added 1.
 */
function currentDate(): string {
  const now = new Date(clock.now());
  return [now.getFullYear(), now.getMonth() + 1, now.getDate()].map((part) => `${part}`.padStart(2, '0')).join('');
}

export const activities: LocalActivity[] = [{ act_id: 2065, act_type, act_name: '免费红包', scenes: ['FREE_COINS'] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, _, { hall, fields: { red_bag_owner_uid, date = currentDate() } }): EnvelopeData => ({
      min: MIN_COINS,
      max: MAX_COINS,
      shop_id: COINS,
      receive_detail: envelopesOf(findOwner(hall, player, red_bag_owner_uid))[date],
    }),
    claim: (hall, player, { red_bag_owner_uid, date = currentDate() }) => {
      const envelopes = envelopesOf(findOwner(hall, player, red_bag_owner_uid));
      // Players get a new envelope each day. Older ones can only be opened if they were shared.
      const exists = date === currentDate() || !!envelopes[date];
      if (!exists) return refuse(ActivityError.NOTHING_TO_CLAIM);

      const receivers = envelopes[date] ?? [];
      const { user_id: uid, user } = player;
      // The uid is that of the player who opens the envelope, so an owner also takes one of the
      // places and can open it only once.
      if (receivers.length >= MAX_RECEIVERS || receivers.some((other) => other.uid === uid)) {
        return refuse(ActivityError.NOTHING_TO_CLAIM);
      }

      // The added 1 makes the maximum reachable: randomBelow(18001) gives at most 18000, so the
      // amount is 2000 to 20000.
      const prop_num = MIN_COINS + randomBelow(MAX_COINS - MIN_COINS + 1);
      envelopes[date] = [...receivers, { uid, name: escapeText(user.name), head: `${user.head}`, money: prop_num }];
      addAndShowItems(hall, player, [{ prop_id: COINS, prop_num }]);

      return {};
    },
    // Sharing again, or after somebody has opened the envelope, keeps the receivers, since only a
    // missing entry is filled.
    act: (_, player, { action_type }) => {
      if (action_type !== ActivityAction.ENVELOPE_SHARED) return refuse(ActivityError.NO_SUCH_ACTION);
      // From now on, the owner sees the list of players who have opened the envelope, which is still empty.
      envelopesOf(player)[currentDate()] ??= [];
      return {};
    },
  },
};
