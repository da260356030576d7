import { D } from '../../core/config/D.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { UserData } from '../../services/player/UserData.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { callOf } from '../table.ts';
import './voices.ts';

/** Numbers of the spoken operations; a discard is its tile. */
const SPOKEN: Record<number, number | undefined> = {
  // Without a tile: a discard that is called out.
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

/** Who speaks, in which language, and where his clips lie. */
export interface Voice {
  sex: string;
  language: string;
  bundle: string;
}

const PLAIN = { language: '2', bundle: 'audio_normal' };
const FIRST_VOICE_DRESS = 700_000;
/** Voices of a game that everybody can choose; later ones are bought. */
const [STANDARD, DIALECT] = [1, 2];
/** Seconds for which what is known of a player is good enough to speak for him. */
const KNOWN = 30;

/** Speaks for the players of a table. */
export class MjSoundBase {
  /** The region's own voices; its phrases are counted from `first`, and a woman's have a kind of their own. */
  protected readonly dialect = { language: '1', bundle: 'audio_tianjmj', first: 0, woman: '8' };

  /** What numbers of its own say, that are tiles or nothing elsewhere. */
  readonly words: Readonly<Record<number, string | undefined>> = {};

  wordFor(number: number): string | undefined {
    return this.words[number];
  }

  async playOper(site: Seat, code: number, tile = 0): Promise<void> {
    const number = tile || (callOf(code)?.voice ?? SPOKEN[code]);
    if (number) await this.speak(site, number);
  }

  /** Says what somebody has won with, where a region has words for it; no text stands for a win that several share. */
  playHutypeSound(_site: Seat, _text: string): void {}

  /** In the voice that the player has chosen or bought, unless told otherwise. */
  protected async speak(site: Seat, number: number, isDressed = true): Promise<void> {
    this.say(await this.voiceOf(site, isDressed), number);
  }

  protected say({ sex, language, bundle }: Voice, number: number): void {
    hub.AudioHelper.Self?.playClip(`${bundle}://1_${sex}_${language}_${number}_1`);
  }

  protected async voiceOf(site: Seat, isDressed = true): Promise<Voice> {
    const uid = site === globalData.mySite ? globalData.myUid : mjTools.getuidBySite(site);
    const player = await hub.userManager.getUserBaseInfo(
      { target_user_id: uid },
      uid === globalData.myUid ? -1 : KNOWN,
    );
    const choice = isDressed ? choiceOf(player) : 0;
    const isDialect = choice === DIALECT || (choice !== STANDARD && this.speaksDialect());
    const own = { sex: isWoman(site, player.sex) ? '2' : '1', ...(isDialect ? this.dialect : PLAIN) };
    return (isDressed && boughtVoice(player)) || own;
  }

  async playQuickChatAudio(phrase: number, sex: number, isDialect: boolean, view: View): Promise<void> {
    hub.AudioHelper.Self?.playClip(await this.getQuickChatAudioUrl(phrase, sex, isDialect, view));
  }

  /** The clip of a phrase of the chat; only those of the dialect are spoken in it, or in a bought voice. */
  async getQuickChatAudioUrl(phrase: number, sex: number, isDialect: boolean, view: View): Promise<string> {
    const site = mjTools.index_2_site(view);
    const { first, woman, ...language } = isDialect ? this.dialect : { ...PLAIN, first: 0, woman: '8' };
    const own = { sex: isWoman(site, sex) ? woman : '1', ...language };
    const uid = mjTools.getuidBySite(site);
    const bought = isDialect && boughtVoice(await hub.userManager.getUserBaseInfo({ target_user_id: uid }, 0));
    const voice = bought || own;
    return `${voice.bundle}://2_${voice.sex}_${voice.language}_${bought ? phrase : phrase + first}_1`;
  }

  // ---- clips that nobody speaks

  playDaFeiSound(name: string): void {
    hub.AudioHelper.Self?.playClip(`audio_xuezdd://${name}`);
  }

  playEffectSound(name: string): void {
    hub.AudioHelper.Self?.playClip(`audio_effect://${name}`);
  }

  playSound(name: string, isEffect = false): void {
    hub.AudioHelper.Self?.playClip(`${isEffect ? 'audio_eff' : 'audio_tianjmj'}://${name}`);
  }

  private speaksDialect(): boolean {
    return !!settingHelper.use_fangyan && !!globalData.getMjconfig()?.isfangyan;
  }
}

type Speaker = Pick<UserData, 'voice_pack' | 'voice_pack_v2'>;

/** The voice that a player has chosen for this game, or 0. */
const choiceOf = ({ voice_pack_v2 }: Speaker): number => voice_pack_v2?.[globalData.gameID] ?? 0;

/** One that he has bought: for this game, or for all in which he has not chosen a common one. */
function boughtVoice(player: Speaker): Voice | null {
  const choice = choiceOf(player);
  if (choice > DIALECT) {
    const row = D.voice[choice] as { type: [number, number]; dressId: number } | undefined;
    return row ? { sex: String(row.type[0]), language: String(row.type[1]), bundle: bundleOf(row.dressId) } : null;
  }
  const { voice_pack } = player;
  return !choice && voice_pack > FIRST_VOICE_DRESS ? { sex: '100', language: '0', bundle: bundleOf(voice_pack) } : null;
}

/** In the story for new players all others are women. */
const isWoman = (site: Seat, sex: number | undefined): boolean =>
  sex === 2 || (site !== globalData.mySite && hub.storyGuideHelper.isGuideIng);

const bundleOf = (dress: number): string => D.itemDress[dress]?.dressPrefab?.split(':')[0] ?? PLAIN.bundle;
