import { D } from '../../core/config/D.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { withTimeout } from '../../engine/withTimeout.ts';
import { hub } from '../../hub.ts';
import type { UserData } from '../../services/player/UserData.ts';
import { ANY_AGE } from '../../services/player/UserManager.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { announcementOf } from '../table.ts';
import './voices.ts';

/**
 * Numbers of the audio clips that announce moves. An ordinary discard has no number here; its clip has the number of
 * the discarded tile.
 */
const OPERATION_CLIPS: Record<number, number | undefined> = {
  // Announces the discard of a wild tile, at tables that do so.
  [Opt_Enum_MJ.OPT_CHU_PAI]: 200,
  [Opt_Enum_MJ.OPT_CHI]: 51,
  [Opt_Enum_MJ.OPT_PENG]: 52,
  [Opt_Enum_MJ.OPT_MGANG]: 53,
  [Opt_Enum_MJ.OPT_AGANG]: 53,
  [Opt_Enum_MJ.OPT_BGANG]: 53,
  [Opt_Enum_MJ.GANG_SHANG_GANG]: 53,
  [Opt_Enum_MJ.FENGTOU_GANG_ZFB]: 53,
  [Opt_Enum_MJ.FENGTOU_GANG_DNXB]: 53,
  [Opt_Enum_MJ.OPT_BUHUA]: 114,
  [Opt_Enum_MJ.OPT_HU]: 500,
  [Opt_Enum_MJ.OPT_TING]: 107,
  [Opt_Enum_MJ.OPT_BAOTING]: 107,
};

/** A player's voice: sex, language, and the bundle that contains the clips. */
interface Voice {
  sex: string;
  language: string;
  bundle: string;
}

/**
 * What a player has chosen for the current game: a bought voice, or one of the two that everybody can choose. With
 * 'none', the settings decide between these two.
 */
type VoiceChoice = Voice | 'standard' | 'dialect' | 'none';

const DEFAULT_VOICE = { language: '2', bundle: 'audio_normal' };
/** Code for a woman's voice in the clip names of chat phrases that aren't in dialect. In other clips, it is 2. */
const WOMAN_IN_CHAT = '8';
const FIRST_VOICE_DRESS = 700_000;
/**
 * Numbers of the two voices that every player can choose for a game. Players have to buy voices with higher numbers.
 */
const [STANDARD_VOICE, DIALECT_VOICE] = [1, 2];
/** How long another player's data may be reused for choosing the voice, in seconds. */
const MAX_DATA_AGE = 30;
/** How long an announcement may wait for the player's current data, in milliseconds. */
const DATA_TIMEOUT = 500;
/** Sex and language in the clip names of a bought voice that speaks in all games. */
const UNIVERSAL_VOICE = { sex: '100', language: '0' };

/** Plays the voices of the players at a table. */
export class MjSoundBase {
  /**
   * The voices that speak the regional dialect. Their chat phrases are numbered from `first`, and `woman` is the code
   * for a woman's voice in the clip names of chat phrases.
   */
  protected readonly dialect = { language: '1', bundle: 'audio_tianjmj', first: 0, woman: '8' };

  /**
   * Spoken texts of the clips that only this game uses, by clip number. In other games, the same number may stand for a
   * tile or be unused.
   */
  readonly words: Readonly<Record<number, string | undefined>> = {};

  wordFor(clipNumber: number): string | undefined {
    return this.words[clipNumber];
  }

  async playOper(site: Seat, code: number, tile = 0): Promise<void> {
    const clipNumber = tile || (announcementOf(code)?.voice ?? OPERATION_CLIPS[code]);
    if (clipNumber) await this.speak(site, clipNumber);
  }

  /**
   * Announces the patterns of a winning hand. Does nothing here, because only some regional games have such clips. The
   * text may be empty, for example if several players win at once.
   */
  playHutypeSound(_site: Seat, _text: string): void {}

  /**
   * Plays a clip in the voice that the player has chosen or bought. If `isDressed` is false, ignores that choice,
   * because not every voice has all clips.
   */
  protected async speak(site: Seat, clipNumber: number, isDressed = true): Promise<void> {
    this.say(await this.voiceOf(site, isDressed), clipNumber);
  }

  protected say({ sex, language, bundle }: Voice, clipNumber: number): void {
    hub.AudioHelper.Self?.playClip(`${bundle}://1_${sex}_${language}_${clipNumber}_1`);
  }

  /** Returns the voice of the player at this seat. If `isDressed` is false, ignores the voice that they have chosen. */
  protected async voiceOf(site: Seat, isDressed = true): Promise<Voice> {
    const uid = site === globalData.mySite ? globalData.myUid : mjTools.getuidBySite(site);
    // The player's own data is always up to date.
    const maxAge = uid === globalData.myUid ? ANY_AGE : MAX_DATA_AGE;
    const player = await speakerOf(uid, maxAge);

    const choice = isDressed ? voiceChoiceOf(player) : 'none';
    const isBought = typeof choice === 'object';
    if (isBought) return choice;

    // The standard voice and the dialect exist for men and women.
    const isDialectSet = !!settingHelper.use_fangyan && !!globalData.getMjconfig()?.isfangyan;
    const speaksDialect = choice === 'dialect' || (choice === 'none' && isDialectSet);
    const { language, bundle } = speaksDialect ? this.dialect : DEFAULT_VOICE;
    const sex = isWoman(site, player.sex) ? '2' : '1';

    return { sex, language, bundle };
  }

  async playQuickChatAudio(phrase: number, sex: number, isDialect: boolean, view: View): Promise<void> {
    hub.AudioHelper.Self?.playClip(await this.getQuickChatAudioUrl(phrase, sex, isDialect, view));
  }

  /**
   * Returns the clip of a chat phrase. Phrases that aren't in dialect always have a standard voice, even if the player
   * has bought another one.
   */
  async getQuickChatAudioUrl(phrase: number, sex: number, isDialect: boolean, view: View): Promise<string> {
    const site = mjTools.index_2_site(view);
    const isFemale = isWoman(site, sex);
    if (!isDialect) return phraseUrl({ ...DEFAULT_VOICE, sex: isFemale ? WOMAN_IN_CHAT : '1' }, phrase);

    const choice = voiceChoiceOf(await speakerOf(mjTools.getuidBySite(site), 0));
    const isBought = typeof choice === 'object';
    if (isBought) return phraseUrl(choice, phrase);

    const { language, bundle, first, woman } = this.dialect;
    return phraseUrl({ sex: isFemale ? woman : '1', language, bundle }, first + phrase);
  }

  // ---- clips that don't depend on a player's voice

  /** Unused so far. Meant for tables that play a sound when a player runs out of coins. */
  playDaFeiSound(name: string): void {
    hub.AudioHelper.Self?.playClip(`audio_xuezdd://${name}`);
  }

  /** Unused so far. Plays a clip from the bundle of sound effects. */
  playEffectSound(name: string): void {
    hub.AudioHelper.Self?.playClip(`audio_effect://${name}`);
  }

  playSound(name: string, isEffect = false): void {
    hub.AudioHelper.Self?.playClip(`${isEffect ? 'audio_eff' : 'audio_tianjmj'}://${name}`);
  }
}

/** Returns the address of the clip in which this voice speaks a chat phrase. */
const phraseUrl = ({ bundle, sex, language }: Voice, clipNumber: number): string =>
  `${bundle}://2_${sex}_${language}_${clipNumber}_1`;

/**
 * Returns a player's data, which is updated first if it is older than `maxAge` seconds. If the response is late, returns
 * what is already known, because a late announcement would be heard during somebody else's move.
 */
async function speakerOf(uid: number, maxAge: number): Promise<UserData> {
  // Some bots in the battle rooms have no account in the hall. Requests about them fail, and would delay their voices.
  if (uid < 0) return hub.userManager.getLocalUserData(uid);

  const update = hub.userManager.getUserBaseInfo({ target_user_id: uid }, maxAge);
  return withTimeout(update, DATA_TIMEOUT).catch(() => hub.userManager.getLocalUserData(uid));
}

/** A voice for all games only counts if the player has chosen none for the current game. */
function voiceChoiceOf({ voice_pack, voice_pack_v2 }: UserData): VoiceChoice {
  const voiceId = voice_pack_v2?.[globalData.gameID];
  if (!voiceId) {
    const hasVoiceForAllGames = voice_pack > FIRST_VOICE_DRESS;
    return hasVoiceForAllGames ? { ...UNIVERSAL_VOICE, bundle: bundleOf(voice_pack) } : 'none';
  }

  if (voiceId === STANDARD_VOICE) return 'standard';
  if (voiceId === DIALECT_VOICE) return 'dialect';

  const row = D.voice[voiceId];
  if (!row) return 'none';

  const [sex, language] = row.type;
  return { sex: String(sex), language: String(language), bundle: bundleOf(row.dressId) };
}

/** In the story for new players, all other players are women. */
const isWoman = (site: Seat, sex: number | undefined): boolean =>
  sex === 2 || (site !== globalData.mySite && hub.storyGuideHelper.isGuideIng);

const bundleOf = (dress: number): string => D.itemDress[dress]?.dressPrefab?.split(':')[0] ?? DEFAULT_VOICE.bundle;
