/*
 * Checks which sound clip `kkfMjSoundBase` plays for an operation, depending on the voice pack of
 * the player at seat 0. The fake audio helper only records clip names in `played`, which the tests
 * then compare with the expected name. The session, the voice table and the user's voice pack all
 * use the game 4118, so the streamer's voice can be found.
 */
import { beforeEach, expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { tileValues } from '../../table/board/notation.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { kkfData } from './kkfData.ts';
import { SKIN, WILD } from './layingAside.ts';
import { kkfMjSoundBase } from './voices.ts';

const { OPT_CHU_PAI, OPT_HU } = Opt_Enum_MJ;
const [PLAIN, DIALECT, STREAMER, UNKNOWN] = [1, 2, 102, 999];
const PUSHES = 115;
const played: string[] = [];

beforeEach(() => {
  // The helper below keeps pushing to this same array, so it is emptied instead of replaced.
  played.length = 0;
  hub.AudioHelper = { Self: { playClip: (clip: string) => played.push(clip) } } as never;
  D.voice = { [STREAMER]: { voiceid: STREAMER, gameid: 4118, type: [2, 0], dressId: 700102 } };
  D.itemDress = { 700102: { dressPrefab: 'audio_tofra://sample' } } as never;

  // One row plays 中, which is a skin tile here, so the streamer stays silent. 2条 isn't in the map,
  // so it gets its usual clip.
  const gameData = Object.assign(new kkfData(), {
    skinMarks: new Map(tileValues('3筒 中').map((skin) => [skin, 'pi'])),
  });
  setSession({ gameID: 4118, mySite: 0, myUid: 7, gameData });
  setSession({ getMjconfig: () => undefined });
});

test.each([
  [PLAIN, OPT_HU, '', 'audio_normal://1_1_2_500_1'],
  [UNKNOWN, OPT_HU, '', 'audio_normal://1_1_2_500_1'],
  [PLAIN, PUSHES, '', undefined],
  [DIALECT, SKIN, '', 'audio_kkf://1_1_1_56_1'],
  [DIALECT, WILD, '', 'audio_kkf://1_1_1_55_1'],
  [DIALECT, OPT_HU, '', 'audio_kkf://1_1_1_58_1'],
  [STREAMER, PUSHES, '', 'audio_tofra://1_2_0_115_1'],
  [STREAMER, SKIN, '', undefined],
  [STREAMER, OPT_CHU_PAI, '中', undefined],
  [STREAMER, OPT_CHU_PAI, '2条', 'audio_tofra://1_2_0_11_1'],
])(
  'with voice pack %i, the operation with code %i (tile: %s) plays the sound clip %s',
  async (voice, code, tile, clip) => {
    hub.userManager = { getUserBaseInfo: async () => ({ sex: 1, voice_pack_v2: { 4118: voice } }) } as never;
    await new kkfMjSoundBase().playOper(0, code, tileValues(tile)[0]);
    // An expected `undefined` becomes an empty list, which means that nothing at all may be
    // played.
    expect(played).toEqual([clip].flatMap((entry) => entry ?? []));
  },
);
