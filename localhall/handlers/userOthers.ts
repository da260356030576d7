import { seatedAssistant } from '../assistants/assistants.ts';
import { findDesk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import type { Handlers } from '../handler.ts';
import { COINS } from '../items.ts';
import { defaultPortrait, type Player } from '../Players.ts';
import { fans } from '../tables/fans.ts';
import { gameInfo } from '../tables/gameInfo.ts';
import { botBalance, unsettledAmountAt } from './coinDesks.ts';
import { storyCharacterOf } from './story.ts';
import { botCharm } from './throwing.ts';

const NAMES = ['清风', '老茶客', '小满', '阿福', '南山', '月牙儿', '三饼', '竹里馆'];

/** Each bot always has the same name. Streamers keep the name they are known by. */
const botName = (uid: number) => streamerName(uid) ?? `${NAMES[uid % NAMES.length]}${uid % 1000}`;
const streamerName = (uid: number) => fans.rows.find(({ anchor_uid }) => anchor_uid === uid)?.anchor_name;

export const botProfileOf = (uid: number) => ({
  name: botName(uid),
  head: defaultPortrait(uid),
  // The bot's sex fits most of the portraits, which are chosen by the same id.
  sex: 2 - (uid % 2),
  gold_bean: botBalance(uid),
  // About half of the bots have no VIP level.
  vip_level: Math.max(0, (uid % 13) - 6),
  title: uid % 5 ? 0 : FIRST_TITLE,
  eff_paizhuo: uid % 4 ? 0 : FINE_TABLE_SKIN,
  ...storyCharacterOf(uid),
});

/** The profile of a bot, including its charm, which changes when something is thrown at it. */
export const botProfileWithCharm = (hall: HallServer, uid: number) => ({
  ...botProfileOf(uid),
  charm: botCharm(hall, uid),
});

const FIRST_TITLE = 1700001;
/** A table skin that some bots have, and that everybody at their table sees. */
const FINE_TABLE_SKIN = 6000003;

type Profile = Pick<Player['user'], 'name' | 'head' | 'head_frame'>;

/** The portrait frame of players who haven't chosen one. */
const DEFAULT_FRAME = 2000001;

export const handlers: Handlers = {
  // The profile of a bot or an assistant at the player's table.
  getTableBot: ({ hall, player, fields: { target_user_id: uid } }) => {
    const assistant = seatedAssistant(hall, uid);
    const { desk_id, room_id } = player.place;
    // Unlike a bot's balance, an assistant's coins already include the hands that are over.
    const gold_bean = assistant
      ? assistant.gold_bean + (findDesk(hall, desk_id)?.unsettledAmount(uid) ?? 0)
      : botBalance(uid, room_id) + unsettledAmountAt(hall, player, uid, COINS);
    return { ...botProfileWithCharm(hall, uid), ...assistant, gold_bean };
  },
  // Contains every game, because players also look at a bot's profile after the hand, when their desk no longer exists.
  getBotStatistics: ({ fields: { uid } }) => ({
    name: botProfileOf(uid).name,
    rule_data: gameInfo.rows.map(({ gameid }) => ({
      rule_id: Number(gameid),
      total_count: 200 + (uid % 700),
      win_rate_2: 2200 + (uid % 900),
    })),
  }),

  // The profiles have the same order as the requested ids.
  getUsers: ({ hall, fields }) => ({
    user_list: fields.user_id_list.map((uid) => {
      const user: Profile = hall.players.find(uid)?.user ?? botProfileOf(uid);
      const { name, head = '', head_frame = DEFAULT_FRAME } = user;
      return { name, head, head_frame };
    }),
  }),

  // If `to_do` is 0, the player has to watch advertisements. Above 0, they can skip them.
  canSkipAdverts: () => ({ to_do: 0 }),
};
