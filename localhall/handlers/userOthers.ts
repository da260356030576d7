import { seatedAssistant } from '../assistants/shownAssistants.ts';
import { botWinRate } from '../botHands.ts';
import { botName } from '../botNames.ts';
import { findDesk } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import type { Handlers } from '../handler.ts';
import { defaultPortrait, type Player } from '../Players.ts';
import { fans } from '../tables/fans.ts';
import { gameInfo } from '../tables/gameInfo.ts';
import { botBalance, botCoinsFor } from './coinDesks.ts';
import { storyCharacterOf } from './story.ts';
import { botCharm } from './throwing.ts';

/** The lowest account level of bots. All of them have a town, which is unlocked at this level. */
const MIN_BOT_LEVEL = 3;
const FIRST_TITLE = 1700001;
/**
 * A table skin that some bots have. Everybody at their table sees it instead of their own choice, so it has to be rare:
 * one in this many bots has it, which is one table in four.
 */
const FINE_TABLE_SKIN = 6000003;
const BOTS_PER_FINE_TABLE = 12;
/**
 * Other skins that bots can have, by the field of their profile. Of three bots with consecutive ids, such as those at a
 * table, one has a skin of each kind: the one whose id has this `remainder` when divided by 3.
 */
const BOT_SKINS = [
  { field: 'head_frame', remainder: 0, ids: [2000002, 2000003, 2000004] },
  { field: 'eff_gocard', remainder: 0, ids: [3000002, 3000003] },
  // Only effects with the usual sound of a win. The others play the melody of a big win, or the rain that stands for a
  // kong, so that players would hear these at the wrong moments.
  { field: 'eff_hupai', remainder: 1, ids: [8000006, 8000007, 8000012, 8000013] },
  { field: 'chat_pop', remainder: 2, ids: [2120002, 2120003, 2120004] },
  { field: 'eff_chupai', remainder: 2, ids: [13000002, 13000004, 13000005, 13000006, 13000007] },
] as const;
/** Where bots come from. Friends see this in their profiles. */
const CITIES = ['武汉市', '成都市', '长沙市', '贵阳市', '太原市', '天津市', '杭州市'];
/** The portrait frame of players who haven't chosen one. */
const DEFAULT_FRAME = 2000001;

/** Returns a bot's profile. It only depends on the bot's id, so that players recognise a bot they meet again. */
export function botProfileOf(uid: number) {
  // Streamers keep the name they are known by.
  const streamer = fans.rows.find(({ anchor_uid }) => anchor_uid === uid);
  const isOneIn = (count: number) => uid % count === 0;

  return {
    name: streamer?.anchor_name ?? botName(uid),
    head: defaultPortrait(uid),
    // The bot's sex fits most of the portraits, which are chosen by the same id.
    sex: isOneIn(2) ? 2 : 1,
    gold_bean: botBalance(uid),
    account_level: MIN_BOT_LEVEL + (uid % 12),
    // About half of the bots have no VIP level, and the others have one from 1 to 6.
    vip_level: Math.max(0, (uid % 13) - 6),
    title: isOneIn(5) ? FIRST_TITLE : 0,
    ip_address: CITIES[uid % CITIES.length]!,
    // The characters of the story have no skins, so that a new player's first hand looks plain.
    ...(storyCharacterOf(uid) ?? skinsOf(uid)),
  };
}

/** Returns the skins that a bot has equipped. */
function skinsOf(uid: number): { head_frame?: number } {
  const hasFineTable = uid % BOTS_PER_FINE_TABLE === 0;
  const skins: Record<string, number> = { eff_paizhuo: hasFineTable ? FINE_TABLE_SKIN : 0 };
  for (const { field, remainder, ids } of BOT_SKINS) {
    if (uid % 3 === remainder) skins[field] = ids[Math.floor(uid / 3) % ids.length]!;
  }

  return skins;
}

/** Returns a bot's profile with what changes during play: its charm, and the coins that `player` sees at the table. */
export const currentBotProfile = (hall: HallServer, player: Player, uid: number) => ({
  ...botProfileOf(uid),
  charm: botCharm(hall, uid),
  gold_bean: botCoinsFor(hall, player, uid),
});

type Profile = Pick<Player['user'], 'name' | 'head' | 'head_frame'>;

export const handlers: Handlers = {
  // The profile of a bot or an assistant at the player's table.
  getTableBot: ({ hall, player, fields: { target_user_id: uid } }) => {
    const profile = currentBotProfile(hall, player, uid);
    const assistant = seatedAssistant(hall, uid);
    if (!assistant) return profile;

    // An assistant's coins already include the hands that are over.
    const runningAmount = findDesk(hall, player.place.desk_id)?.unsettledAmount(uid) ?? 0;
    return { ...profile, ...assistant, gold_bean: assistant.gold_bean + runningAmount };
  },
  // Contains every game, because players also look at a bot's profile after the hand, when their desk no longer exists.
  getBotStatistics: ({ fields: { uid } }) => ({
    name: botProfileOf(uid).name,
    rule_data: gameInfo.rows.map(({ gameid }) => ({
      rule_id: Number(gameid),
      // From 200 to 899 hands.
      total_count: 200 + (uid % 700),
      win_rate_2: botWinRate(uid, Number(gameid)),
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
};
