import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { wordFilter } from '../../core/text/WordFilter.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { me } from '../../services/player/me.ts';
import { readJsonText } from '../../services/shared/jsonText.ts';
import { isEmote } from './emotes.ts';
import type { Phrase } from './phrases.ts';

/** Letters of what somebody says; all ready-made phrases are shorter. */
const LONGEST = 24;

/** What somebody says: a phrase, or an emote. It travels as JSON inside a request. */
export interface QuickChatJsonData {
  /** 0 a phrase, 1 an emote, 2 a phrase in dialect. */
  type: number;
  vip: number;
  /** -1 for phrases. */
  emoji: number;
  quickChat: string;
  /** 1: for the table. */
  chanel: number;
  uid: number;
  audioId: number;
  sex: number;
  /** The emote's name. */
  spine_name?: string;
  isfangyan: boolean;
}

/** The pushes 13016 and, from friends, 16056. */
export interface ChatPush {
  /** Friends are told it by the record alone at some servers. */
  sender_id?: number;
  /** Empty where only a phrase is named. */
  content: string;
  /** Its row of `quickChattavo`. */
  emo_id?: number;
  /** 2 for phrases. */
  is_emo_id?: number;
  /** Among friends, as they have sent it. */
  msg_type?: number;
}

type Speaker = Pick<QuickChatJsonData, 'uid' | 'sex'>;

const own = (): Speaker => ({ uid: globalData.myUid, sex: me().sex ?? 1 });

const empty = (type: number, { uid, sex }: Speaker = own()): QuickChatJsonData => ({
  type,
  vip: 0,
  emoji: -1,
  quickChat: '',
  chanel: 1,
  uid,
  audioId: 0,
  sex,
  isfangyan: type === 2,
});

export const phraseRecord = ({ str, audioId }: Phrase, isDialect = false): QuickChatJsonData => ({
  ...empty(isDialect ? 2 : 0),
  quickChat: str,
  audioId,
});

export const emoteRecord = (emoji: number, spine_name: string): QuickChatJsonData => ({
  ...empty(1),
  emoji,
  spine_name,
});

/** To the others at the table; it has been shown here already. */
export function sendQuickChat(record: QuickChatJsonData): void {
  const content = JSON.stringify(record);
  const msg_type = record.type === 1 ? 1 : 2;
  const { bfID, goldSiteID, deskID: key } = globalData;
  if (bfID > 0) void request(116058, { bf_id: bfID, content, msg_type }, { key });
  else void request(113004, { room_id: goldSiteID, content, msg_type }, { key });
}

/** Whatever others send: an emote that there is, or words that fit beside a seat. */
export function readQuickChat(push: ChatPush): QuickChatJsonData | null {
  if (!push.content) return namedPhrase(push);
  const record = readJsonText<Partial<QuickChatJsonData>>(push.content);
  if (!record) return null;
  const { emoji = -1, spine_name = '', quickChat = '', audioId, isfangyan } = record;
  const speaker = { uid: Number(record.uid), sex: Number(record.sex) };
  if (emoji !== -1) return isEmote(spine_name) ? { ...empty(1, speaker), emoji: Number(emoji), spine_name } : null;
  return {
    ...empty(isfangyan ? 2 : 0, speaker),
    quickChat: shortened(wordFilter.doString(`${quickChat}`)),
    audioId: Number(audioId) || 0,
  };
}

const shortened = (words: string) => (words.length > LONGEST ? `${words.slice(0, LONGEST)}…` : words);

function namedPhrase({ emo_id = 0, is_emo_id, sender_id: uid = 0 }: ChatPush): QuickChatJsonData | null {
  const row = D.quickChattavo[emo_id];
  if (!row || Number(is_emo_id) !== 2) return null;
  const { sex = 1 } = hub.userManager.getLocalUserData(uid);
  return { ...phraseRecord({ str: row.chat, audioId: row.audioId }, row.is_dialect === 1), uid, sex };
}
