import type { Club, Trend } from '../../src/core/wire/hall/clubs.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { isCardValid, isLeader } from '../../src/hall/company/anchors/clubs/clubs.ts';
import { type SharedHand, sharedHandsOf, shareHand } from '../clubTrends.ts';
import { DAY } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { rewardOf } from '../rewards.ts';
import { AnchorError } from '../tables/anchorErrors.ts';
import { fans, VIEWER_CODES } from '../tables/fans.ts';
import { PlayerError } from '../tables/playerErrors.ts';
import { addItems } from './bagItems.ts';

type Card = Pick<Club, 'begin_time' | 'end_time'>;

interface Memberships {
  /** Membership cards by club. */
  cards: Record<number, Card | undefined>;
  /** The club whose card the player has equipped; 0 for none. */
  worn: number;
}

/** How long a membership card is valid, in seconds. */
const CARD_TIME = 30 * DAY;
/** The `end_time` of a membership card that never expires. */
const PERMANENT = -1;
/** Values of a club's `type`: the player is a member, or its leader. */
const [MEMBER, LEADER] = [0, 1];
/** The `opt` with which a player likes a shared hand. Any other value takes the like back. */
const LIKE = 1;
/** The clubs that bots belong to; 0 means none. A bot's user id selects the entry. */
const BOT_CLUBS = [0, 1, 0, 2, 0, 0, 4];

const membershipsOf = (player: Player) => playerData<Memberships>(player, 'fansClubs', () => ({ cards: {}, worn: 0 }));
const clubOf = (id: number) => fans.rows.find((club) => club.id === id);
const clubLedBy = ({ user_id }: Player) => fans.rows.find(({ anchor_uid }) => anchor_uid === user_id);

/** A club as the player sees it, with their own membership card. */
function clubFor(player: Player, id: number): Club {
  if (clubOf(id)?.anchor_uid === player.user_id) {
    return { id, type: LEADER, begin_time: player.register_time, end_time: PERMANENT };
  }
  const { begin_time, end_time } = membershipsOf(player).cards[id] ?? { begin_time: 0, end_time: 0 };
  return { id, type: MEMBER, begin_time, end_time };
}

/**
 * The membership card that other players see; id 0 if there is none or it has expired. Some bots have a permanent card.
 */
function equippedCard(hall: HallServer, uid: number): Pick<Club, 'id' | 'end_time'> {
  const player = hall.players.find(uid);
  if (!player) return { id: BOT_CLUBS[uid % BOT_CLUBS.length]!, end_time: PERMANENT };
  const club = clubFor(player, membershipsOf(player).worn);
  return isCardValid(club) ? club : { id: 0, end_time: 0 };
}

function trendFor({ strangers, likes, ...entry }: SharedHand, { user_id }: Player): Trend {
  return { ...entry, help_num: strangers + likes.size, is_help: Number(likes.has(user_id)) };
}

export const events: PlayerEvents = {
  sold: (hall, player, { goods_id }) => {
    const id = fans.rows.find(({ entry_cost }) => entry_cost === goods_id)?.id;
    if (!id) return;

    const previous = clubFor(player, id);
    const begin_time = isCardValid(previous) ? previous.begin_time : seconds();
    const extendedEnd = Math.max(seconds(), previous.end_time) + CARD_TIME;
    const end_time = previous.end_time === PERMANENT ? PERMANENT : extendedEnd;

    membershipsOf(player).cards[id] = { begin_time, end_time };
    hall.push(player.user_id, Hall.clubCardChanged, clubFor(player, id));
  },
};

/** How long a code from `VIEWER_CODES` links a viewer to the streamer, in seconds. */
const LINK_TIME = 365 * DAY;
const CODE_REWARD = 25111;

/** The code that links the player to a streamer; null if there is none or it has expired. */
function linkOf(player: Player) {
  const link = playerData<{ exchange_code: string; expired: number } | null>(player, 'promotionCode', () => null);
  return link && link.expired > seconds() ? link : null;
}

export const handlers: Handlers = {
  redeemStreamerCode: ({ hall, player, fields: { exchange_code } }) => {
    if (linkOf(player)) return refuse(AnchorError.USED_CODE);
    if (!VIEWER_CODES.includes(exchange_code.trim())) return refuse(AnchorError.WRONG_CODE);
    player.more.promotionCode = { exchange_code: exchange_code.trim(), expired: seconds() + LINK_TIME };
    addItems(hall, player, rewardOf(CODE_REWARD));
    return { reward: rewardOf(CODE_REWARD) };
  },

  getPromotionCode: ({ player }) => {
    const link = linkOf(player);
    return link ? { data: JSON.stringify(link) } : refuse(PlayerError.NO_PROMOTION_CODE);
  },

  getClubs: ({ player }) => ({ fanclub_list: fans.rows.map(({ id }) => clubFor(player, id)) }),

  getClubDetail: async ({ hall, player, fields: { id } }) => {
    if (!clubOf(id)) return refuse(AnchorError.NO_SUCH_CLUB);
    const user_num = 86 * id + 40 + Number(isCardValid(clubFor(player, id)));
    const logs = (await sharedHandsOf(hall, id)).map((entry) => trendFor(entry, player));
    return { info: { user_num, logs } };
  },

  getClubCards: ({ hall, fields: { user_id } }) => {
    const worn = user_id.map((uid) => equippedCard(hall, uid));
    return { id: worn.map(({ id }) => id), end_time: worn.map(({ end_time }) => end_time) };
  },

  shareWithClub: async ({ hall, player, fields: { data } }) => {
    const club = clubLedBy(player);
    if (!club) return refuse(AnchorError.LEADS_NONE);
    await shareHand(hall, club.id, data);
    return {};
  },

  leaveClub: ({ player, fields: { id } }) => {
    const club = clubFor(player, id);
    if (isLeader(club)) return refuse(AnchorError.LEADS);
    if (!isCardValid(club)) return refuse(AnchorError.NO_CARD);

    const memberships = membershipsOf(player);
    delete memberships.cards[id];
    if (memberships.worn === id) memberships.worn = 0;

    return {};
  },

  toggleClubCard: ({ player, fields: { id } }) => {
    if (!isCardValid(clubFor(player, id))) return refuse(AnchorError.NO_CARD);
    const memberships = membershipsOf(player);
    memberships.worn = memberships.worn === id ? 0 : id;
    return { id: memberships.worn };
  },

  likeClubPost: async ({ hall, player, fields: { id, log_id, opt: action } }) => {
    const entry = clubOf(id) && (await sharedHandsOf(hall, id)).find((other) => other.log_id === log_id);
    if (!entry) return refuse(AnchorError.NO_SUCH_CLUB);
    if (action === LIKE) entry.likes.add(player.user_id);
    else entry.likes.delete(player.user_id);
    const { help_num, is_help } = trendFor(entry, player);
    return { help_num, is_help };
  },
};
