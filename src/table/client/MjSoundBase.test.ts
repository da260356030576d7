/*
 * Checks which clip address `MjSoundBase` and its Sichuan subclass build for a seat, a move or a
 * chat phrase. Before each test, fake globals are set up: a player that records clip names in
 * `played`, a voice table, and a session with one other player at seat 1. A test then sets that
 * player's data and the dialect setting, awaits the announcement and compares the complete
 * addresses. Since the globals are shared, a test replaces the fakes it needs changed before it
 * makes a call.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { voice } from '../../../localhall/tables/voice.ts';
import { D } from '../../core/config/D.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { soundAt } from '../../engine/sound/sounds.ts';
import { MemoryStore, setStorage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { xuezddMjSoundBase } from '../blood/xuezddMjSoundBase.ts';
import { SICHUAN_PHRASES } from '../chat/phrases.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { MjSoundBase } from './MjSoundBase.ts';

const GAME = 4041;
/**
 * `DRESS` lies above 700,000, so as a `voice_pack` it counts as a voice for all games.
 */
const [DRESS, FRIEND] = [700_011, 7];
const common = new MjSoundBase();
const sichuan = new xuezddMjSoundBase();
let played: string[];

beforeEach(() => {
  setStorage(new MemoryStore());
  played = [];
  hub.AudioHelper = { Self: { playClip: (name: string) => void played.push(name) } } as never;
  hub.storyGuideHelper = { isGuideIng: false } as never;
  // The two numbers of `type` go into the clip name unchanged as sex and language, so tile 21
  // becomes `1_3_4_21_1`.
  D.voice = { 5: { type: [3, 4], dressId: DRESS } } as never;
  D.itemDress = { [DRESS]: { dressPrefab: 'audio_own:1' } } as never;

  const deskPlayers = [{ uid: FRIEND, site: 1, score: 0 }];
  setSession({
    gameID: GAME,
    mySite: 0,
    pNumMax: 4,
    deskPlayers,
    // Dialect needs both this flag and the player's setting, so with the flag on, `use_fangyan`
    // alone decides for players without a choice.
    getMjconfig: () => ({ isfangyan: true }),
  });
});

/**
 * Answers with the same data whichever player is asked about.
 */
const setPlayer = (fields: object) => {
  hub.userManager = { getUserBaseInfo: async () => ({ sex: 1, voice_pack: 0, ...fields }) } as never;
};
const withVoice = (voice: number) => ({ voice_pack_v2: { [GAME]: voice } });

// A voice chosen for the current game wins over both the setting and `voice_pack`: the fifth row
// has both voices and still gets the dialect clip. Chat phrases in dialect ignore the free choices
// 1 and 2, and only a bought voice changes them.
test.each<[object, boolean, string, string]>([
  // Columns: the player's data, whether the client is set to use dialects, the clip of a discard, and the clip of a
  // chat phrase in dialect.
  [{}, false, 'audio_normal://1_1_2_21_1', 'audio_tianjmj://2_1_1_3_1'],
  [{ sex: 2 }, true, 'audio_tianjmj://1_2_1_21_1', 'audio_tianjmj://2_8_1_3_1'],
  [withVoice(1), true, 'audio_normal://1_1_2_21_1', 'audio_tianjmj://2_1_1_3_1'],
  [withVoice(2), false, 'audio_tianjmj://1_1_1_21_1', 'audio_tianjmj://2_1_1_3_1'],
  [{ ...withVoice(2), voice_pack: DRESS }, false, 'audio_tianjmj://1_1_1_21_1', 'audio_tianjmj://2_1_1_3_1'],
  [withVoice(5), false, 'audio_own://1_3_4_21_1', 'audio_own://2_3_4_3_1'],
  [{ voice_pack: DRESS }, true, 'audio_own://1_100_0_21_1', 'audio_own://2_100_0_3_1'],
])(
  'a player with the data %j (client uses dialects: %s) announces a discard with the clip %s',
  async (fields, isDialect, tile, phrase) => {
    setPlayer(fields);
    settingHelper.use_fangyan = isDialect;
    await common.playOper(1, Opt_Enum_MJ.OPT_CHU_PAI, 21);
    // Passing has no clip, so the exact comparison of `played` below also proves that it stays
    // silent.
    await common.playOper(1, Opt_Enum_MJ.OPT_GUO);

    // Chat takes the sex from its argument, not from the player's data, so both have to agree
    // here.
    const sex = 'sex' in fields ? 2 : 1;
    await common.playQuickChatAudio(3, sex, true, 1);
    expect(played).toEqual([tile, phrase]);
    expect(await common.getQuickChatAudioUrl(5, 1, false, 1)).toBe('audio_normal://2_1_2_5_1');
  },
);

test('clips of Sichuan chat phrases are numbered from 1, except those of a bought voice', async () => {
  setPlayer({ sex: 2 });
  // Phrase 3 becomes clip 4, and a woman's code is 2 here instead of 8.
  expect(await sichuan.getQuickChatAudioUrl(3, 2, true, 1)).toBe('audio_xuezdd://2_2_1_4_1');
  setPlayer(withVoice(5));
  expect(await sichuan.getQuickChatAudioUrl(3, 2, true, 1)).toBe('audio_own://2_3_4_3_1');
});

test.each([{}, withVoice(101)])(
  'a player with the data %j says the Sichuan chat phrase that is shown',
  async (fields) => {
    D.voice = { 101: voice.rows[0] } as never;
    D.itemDress = { 700101: { dressPrefab: 'audio_xuezdd://sample' } } as never;
    setPlayer(fields);

    const { str, audioId } = SICHUAN_PHRASES[3]!;
    // Without a bought voice the number is shifted, with voice 101 it isn't, yet both clips must
    // speak the same text.
    const clip = await sichuan.getQuickChatAudioUrl(audioId, 2, true, 1);
    expect(soundAt(clip)?.say).toBe(str);
  },
);

test('a bot without an account in the hall speaks without a request to the hall', async () => {
  setSession({ deskPlayers: [{ uid: -FRIEND, site: 1, score: 0 }] });
  settingHelper.use_fangyan = false;
  const getUserBaseInfo = vi.fn(async () => ({}));
  hub.userManager = { getUserBaseInfo, getLocalUserData: () => ({ sex: 1, voice_pack: 0 }) } as never;

  await common.playOper(1, Opt_Enum_MJ.OPT_PENG);
  expect(played).toEqual(['audio_normal://1_1_2_52_1']);
  expect(getUserBaseInfo).not.toHaveBeenCalled();
});

test('in the story for new players, all other players speak with women’s voices', async () => {
  setPlayer({});
  settingHelper.use_fangyan = false;
  hub.storyGuideHelper = { isGuideIng: true } as never;
  await common.playOper(1, Opt_Enum_MJ.OPT_PENG);
  // Seat 0 is the player's own, so it keeps the man's voice from the data.
  await common.playOper(0, Opt_Enum_MJ.OPT_PENG);
  expect(played).toEqual(['audio_normal://1_2_2_52_1', 'audio_normal://1_1_2_52_1']);
});

test('if the player’s current data doesn’t arrive, a discard is announced in the voice that was known before', async () => {
  const time = setClock(new VirtualClock());
  settingHelper.use_fangyan = false;
  hub.userManager = {
    getUserBaseInfo: () => new Promise(() => {}),
    getLocalUserData: () => ({ sex: 2, voice_pack: 0 }),
  } as never;

  // Not awaited, because the request never settles and the 500 ms limit only runs out once the
  // virtual clock is moved on.
  void common.playOper(1, Opt_Enum_MJ.OPT_CHU_PAI, 21);
  await time.pass(1000);
  expect(played).toEqual(['audio_normal://1_2_2_21_1']);
});
