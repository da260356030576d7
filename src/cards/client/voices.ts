import { globalData } from '../../core/state/GlobalData.ts';
import { registerSounds, type SpokenRow } from '../../engine/sound/sounds.ts';
import { hub } from '../../hub.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat, View } from '../../table/protocol/seats.ts';
import type { pokerOperShow } from '../board/CardBoard.ts';
import { dialectPhrases, phrases } from '../chat/phrases.ts';
import { bombKind, isPlane, pokerHandType as t } from '../rules/patterns.ts';

const FACE_NAMES = [
  '',
  'A',
  '二',
  '三',
  '四',
  '五',
  '六',
  '七',
  '八',
  '九',
  '十',
  '勾',
  '圈',
  'K',
  'A',
  '二',
  '小王',
  '大王',
];

const CLIP_TEXTS: Record<string, string | undefined> = {
  callLord: '叫地主',
  callNo: '不叫',
  grabLord1: '抢地主',
  grabLord2: '我抢',
  grabNo: '不抢',
  pass: '不出',
  yaobuqi: '要不起',
  guanshang: '管上',
  yasi: '压死',
  pairs: '连对',
  threeofaSort: '三张',
  threeWithSingle: '三带一',
  threeWithPair: '三带二',
  plane: '飞机',
  threePairs: '三连对',
  twoTriples: '钢板',
  straight: '顺子',
  fourWithTwo: '四带二',
  wozha: '炸弹',
  shuangwangzha: '王炸',
  eff_brightcard: '明牌',
};
const QUIET_CLIPS = ['callNo', 'grabNo', 'pass', 'yaobuqi'];

/** Returns what a clip says, such as "对K" for "pair13". */
function clipText(name: string): string | undefined {
  const [, kind, digits] = name.match(/^(single|pair|chat)(\d+)$/) ?? [];
  const number = Number(digits);

  if (kind === 'chat') return [...phrases, ...dialectPhrases].find(({ audioId }) => audioId === number)?.str;
  if (kind === 'single') return FACE_NAMES[number] ?? '';
  if (kind === 'pair') return `对${FACE_NAMES[number] ?? ''}`;
  return CLIP_TEXTS[name];
}

/** Returns the sound that is played instead if a clip can't be spoken. */
function fallbackSound(name: string): string {
  if (name.startsWith('chat')) return 'ui-message';
  return QUIET_CLIPS.includes(name) ? 'card-pass' : 'card-play';
}

const voiceRow =
  (pitch: number) =>
  (name: string): SpokenRow | null => {
    const say = clipText(name);
    return say ? { say, pitch, file: fallbackSound(name) } : null;
  };

registerSounds({
  'audio_ddz://effect/eff_out_card': 'card-deal-one',
  'audio_ddz://effect/eff_shunzi': 'card-straight',
  'audio_ddz://effect/effect_feiji': 'card-plane',
  'audio_ddz://effect/effect_huojian': 'card-rocket',
  'audio_ddz://effect/effect_zhadan': 'card-bomb',
  'audio_ddz://effect/effect_dapai': 'card-play',
  'audio_ddz://effect/eff_chuntian': 'card-spring',
  'audio_ddz://effect/effect_jingbao': 'ui-countdown-urgent',
  'audio_ddz://effect/effect_dizhu': 'card-landlord',
  'audio_ddz://man/*': voiceRow(0.85),
  'audio_ddz://female/*': voiceRow(1.25),
});

export const playEffect = (name: string): void => hub.AudioHelper.Self?.playClip(`audio_ddz://effect/${name}`);

const folderOf = (sex?: number) => (sex === 1 ? 'man' : 'female');

/** Plays a voice clip in the voice of a seat's player. Nothing is played if `name` is empty. */
export function playVoice(site: Seat, name: string): void {
  if (!name) return;
  const uid = site === globalData.mySite ? globalData.myUid : mjTools.getuidBySite(site);
  const { sex } = hub.userManager.getLocalUserData(uid);
  hub.AudioHelper.Self?.playClip(`audio_ddz://${folderOf(sex)}/${name}`);
}

const pickRandom = (...names: string[]) => names[Math.floor(Math.random() * names.length)]!;

/** Returns the voice clip for a call or a pass. */
export function CallDZStep_SoundStr(word: pokerOperShow): string {
  const names = {
    jiaodizhu: 'callLord',
    bujiao: 'callNo',
    qiangdizhu: pickRandom('grabLord1', 'grabLord2'),
    buqiang: 'grabNo',
    buchu: pickRandom('pass', 'yaobuqi'),
  };

  return names[word];
}

const PATTERN_CLIPS: Record<number, string | undefined> = {
  [t._2n0]: 'pairs',
  [t._3_0]: 'threeofaSort',
  [t._3_1]: 'threeWithSingle',
  [t._3_2]: 'threeWithPair',
  [t._1n0]: 'straight',
  [t._4_2]: 'fourWithTwo',
  [t._4_4]: 'fourWithTwo',
};

/**
 * Returns the voice clip for a play, or an empty text if it has none. `follows` is true if the play had to beat another
 * one, and `face` is the face printed on its first card.
 */
export function XingPai_SoundStr(follows: boolean, code: number, face: number): string {
  if (code === t._1_0) return `single${face}`;
  if (code === t._2_0) return `pair${face}`;
  if (code === t._2_w) return 'shuangwangzha';
  if (bombKind(code)) return 'wozha';

  const name = isPlane(code) ? 'plane' : PATTERN_CLIPS[code];
  if (!name) return '';
  return follows ? pickRandom('guanshang', 'yasi') : name;
}

/** Plays the voice clips of the table chat. */
export class CardVoice {
  playQuickChatAudio(phrase: number, sex: number, _isDialect: boolean, _view: View): void {
    if (phrase) hub.AudioHelper.Self?.playClip(`audio_ddz://${folderOf(sex)}/chat${phrase}`);
  }
}
