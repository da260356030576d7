import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { wordFilter } from '../../core/text/WordFilter.ts';
import { type ChatPush, ChatType } from '../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { me } from '../../services/player/me.ts';
import { readJsonText } from '../../services/shared/jsonText.ts';
import { isEmote } from './emotes.ts';
import type { Phrase } from './phrases.ts';

/** Maximum length of a phrase, in characters. All ready-made phrases are shorter. */
const MAX_PHRASE_LENGTH = 24;

/** The `type` of a chat message at a table. */
const RecordType = { phrase: 0, emote: 1, dialectPhrase: 2 } as const;
type RecordType = (typeof RecordType)[keyof typeof RecordType];
/** Value of `emoji` in chat messages that contain a phrase instead of an emote. */
export const NO_EMOTE = -1;
/** Value of `chanel` for phrases and emotes sent at a table. */
const TABLE_CHANNEL = 1;

/** A phrase or an emote from a player. It is sent as JSON inside a request. */
export interface QuickChatJsonData {
  type: RecordType;
  vip: number;
  /** Number of the emote, or `NO_EMOTE` for phrases. */
  emoji: number;
  quickChat: string;
  chanel: number;
  uid: number;
  audioId: number;
  sex: number;
  /** Name of the emote that the player has sent. */
  spine_name?: string;
  isfangyan: boolean;
}

type Speaker = Pick<QuickChatJsonData, 'uid' | 'sex'>;

const ownSpeaker = (): Speaker => ({ uid: globalData.myUid, sex: me().sex ?? 1 });

const emptyRecord = (type: RecordType, { uid, sex }: Speaker = ownSpeaker()): QuickChatJsonData => ({
  type,
  vip: 0,
  emoji: NO_EMOTE,
  quickChat: '',
  chanel: TABLE_CHANNEL,
  uid,
  audioId: 0,
  sex,
  isfangyan: type === RecordType.dialectPhrase,
});

export const phraseRecord = ({ str, audioId }: Phrase, isDialect = false): QuickChatJsonData => ({
  ...emptyRecord(isDialect ? RecordType.dialectPhrase : RecordType.phrase),
  quickChat: str,
  audioId,
});

export const emoteRecord = (emoji: number, spine_name: string): QuickChatJsonData => ({
  ...emptyRecord(RecordType.emote),
  emoji,
  spine_name,
});

/** Sends a phrase or an emote to the other players at the table. The sender's own client already shows it. */
export function sendQuickChat(record: QuickChatJsonData): void {
  const content = JSON.stringify(record);
  const msg_type = record.type === RecordType.emote ? ChatType.EMOTE : ChatType.PHRASE;

  const { bfID: friendRoom, goldSiteID: coinRoom, deskID } = globalData;
  if (friendRoom > 0) {
    void request(Hall.chatInFriendRoom, { bf_id: friendRoom, content, msg_type }, { key: deskID });
  } else {
    void request(Hall.chatAtDesk, { room_id: coinRoom, content, msg_type }, { key: deskID });
  }
}

/**
 * Reads a phrase or an emote that a player has sent. Returns null if it can't be read or if the emote doesn't exist.
 * Censors phrases, and shortens them so that they fit next to a seat.
 */
export function readQuickChat(push: ChatPush): QuickChatJsonData | null {
  if (!push.content) return readReferencedPhrase(push);

  const record = readJsonText<Partial<QuickChatJsonData>>(push.content);
  if (!record) return null;

  const speaker = { uid: Number(record.uid), sex: Number(record.sex) };

  const { emoji = NO_EMOTE, spine_name: emoteName = '' } = record;
  if (emoji === NO_EMOTE) return readPhrase(record, speaker);

  if (!isEmote(emoteName)) return null;
  return { ...emptyRecord(RecordType.emote, speaker), emoji: Number(emoji), spine_name: emoteName };
}

function readPhrase(record: Partial<QuickChatJsonData>, speaker: Speaker): QuickChatJsonData {
  const { quickChat: phrase = '', audioId, isfangyan: isDialect } = record;
  const censoredPhrase = wordFilter.doString(`${phrase}`);
  return {
    ...emptyRecord(isDialect ? RecordType.dialectPhrase : RecordType.phrase, speaker),
    quickChat: shorten(censoredPhrase),
    audioId: Number(audioId) || 0,
  };
}

const shorten = (text: string) => (text.length > MAX_PHRASE_LENGTH ? `${text.slice(0, MAX_PHRASE_LENGTH)}…` : text);

/** Reads a message that only names one of the ready-made phrases. Returns null if there is no such phrase. */
function readReferencedPhrase(push: ChatPush): QuickChatJsonData | null {
  const { emo_id: phraseId = 0, is_emo_id: idKind, sender_id: speaker = 0 } = push;
  const row = D.quickChattavo[phraseId];
  const refersToPhrase = Number(idKind) === ChatType.PHRASE;
  if (!row || !refersToPhrase) return null;

  const phrase = { str: row.chat, audioId: row.audioId };
  const isDialect = row.is_dialect === 1;
  const { sex = 1 } = hub.userManager.getLocalUserData(speaker);
  return { ...phraseRecord(phrase, isDialect), uid: speaker, sex };
}
