import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { wordFilter } from '../../core/text/WordFilter.ts';
import type { ChatPush } from '../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { me } from '../../services/player/me.ts';
import { readJsonText } from '../../services/shared/jsonText.ts';
import { isEmote } from './emotes.ts';
import type { Phrase } from './phrases.ts';

/** Maximum length of a phrase, in characters. All ready-made phrases are shorter. */
const MAX_PHRASE_LENGTH = 24;

/** A phrase or an emote from a player. It is sent as JSON inside a request. */
export interface QuickChatJsonData {
  /** 0 a phrase, 1 an emote, 2 a phrase in dialect. */
  type: number;
  vip: number;
  /** Number of the emote, or -1 for phrases. */
  emoji: number;
  quickChat: string;
  /** 1: sent to the table. */
  chanel: number;
  uid: number;
  audioId: number;
  sex: number;
  /** The emote's name. */
  spine_name?: string;
  isfangyan: boolean;
}

type Speaker = Pick<QuickChatJsonData, 'uid' | 'sex'>;

const ownSpeaker = (): Speaker => ({ uid: globalData.myUid, sex: me().sex ?? 1 });

const emptyRecord = (type: number, { uid, sex }: Speaker = ownSpeaker()): QuickChatJsonData => ({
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
  ...emptyRecord(isDialect ? 2 : 0),
  quickChat: str,
  audioId,
});

export const emoteRecord = (emoji: number, spine_name: string): QuickChatJsonData => ({
  ...emptyRecord(1),
  emoji,
  spine_name,
});

/** Sends the record to the other players at the table. The sender already sees it. */
export function sendQuickChat(record: QuickChatJsonData): void {
  const content = JSON.stringify(record);
  const msg_type = record.type === 1 ? 1 : 2;
  const { bfID, goldSiteID, deskID: key } = globalData;
  if (bfID > 0) void request(Hall.chatInFriendRoom, { bf_id: bfID, content, msg_type }, { key });
  else void request(Hall.chatAtDesk, { room_id: goldSiteID, content, msg_type }, { key });
}

/**
 * Reads what other players have sent. Accepts only existing emotes, and shortens text so that it fits next to a seat.
 */
export function readQuickChat(push: ChatPush): QuickChatJsonData | null {
  if (!push.content) return readReferencedPhrase(push);
  const record = readJsonText<Partial<QuickChatJsonData>>(push.content);
  if (!record) return null;
  const { emoji = -1, spine_name = '', quickChat = '', audioId, isfangyan } = record;
  const speaker = { uid: Number(record.uid), sex: Number(record.sex) };
  if (emoji !== -1)
    return isEmote(spine_name) ? { ...emptyRecord(1, speaker), emoji: Number(emoji), spine_name } : null;
  return {
    ...emptyRecord(isfangyan ? 2 : 0, speaker),
    quickChat: shorten(wordFilter.doString(`${quickChat}`)),
    audioId: Number(audioId) || 0,
  };
}

const shorten = (text: string) => (text.length > MAX_PHRASE_LENGTH ? `${text.slice(0, MAX_PHRASE_LENGTH)}…` : text);

function readReferencedPhrase({ emo_id = 0, is_emo_id, sender_id: uid = 0 }: ChatPush): QuickChatJsonData | null {
  const row = D.quickChattavo[emo_id];
  if (!row || Number(is_emo_id) !== 2) return null;
  const { sex = 1 } = hub.userManager.getLocalUserData(uid);
  return { ...phraseRecord({ str: row.chat, audioId: row.audioId }, row.is_dialect === 1), uid, sex };
}
