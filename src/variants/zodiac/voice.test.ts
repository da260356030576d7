/*
 * Checks what the table's voice says by swapping hub.AudioHelper for a recorder and counting or
 * decoding the clips that reach it. Most of the tests build a voice with makeVoice from the
 * animals or the treasures table, then announce moves through playOper or patterns through
 * playHutypeSound. The session is shared state, so a test that needs a hand, a table or a current
 * voice sets it before anything is spoken.
 */
import { expect, test, vi } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { soundAt } from '../../engine/sound/sounds.ts';
import { hub } from '../../hub.ts';
import { COPIED_FLAG } from '../../table/board/Board.ts';
import type { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { uigamehzxlHuType } from '../../table/flow/uigamehzxlHuType.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import table from './animals.ts';
import { CODE } from './codes.ts';
import treasures from './dbxl.ts';
import { chooseStars } from './faces.ts';
import type { zodiacData } from './zodiacData.ts';

test.each([
  ['a win is announced', Opt_Enum_MJ.OPT_HU, 0, 1],
  ['the second win on one discard isn’t announced', Opt_Enum_MJ.OPT_HU, COPIED_FLAG, 0],
  ['setting a flower aside isn’t announced', CODE.FLOWER, 0, 0],
  ['setting a treasure aside is announced', CODE.TREASURE, 0, 1],
])('the voice of the table with animals only announces certain moves: %s', async (_, code, flag, times) => {
  let played = 0;
  hub.AudioHelper = { Self: { playClip: () => void played++ } } as never;
  const speaker = { sex: 1, voice_pack: 0 };
  hub.userManager = { getUserBaseInfo: async () => speaker, getLocalUserData: () => speaker } as never;
  hub.storyGuideHelper = { isGuideIng: false } as never;

  const data = table.makeData() as zodiacData;
  // The announcement is for seat 1, so the winning tile lies in that seat's row. The tile is the
  // same in all cases; in the two cases with a win, only COPIED_FLAG makes the difference between
  // one clip and none.
  data.board.seats[1]!.rows.won = [{ value: 11, flag }];
  setSession({ mySite: 0, gameData: data, getMjconfig: () => ({ table }) });
  await (table.makeVoice() as MjSoundBase).playOper(1, code);
  expect(played).toBe(times);
});

test('at the table with treasures, the voice says the name of a pattern, or just the win if it has none', async () => {
  const played: string[] = [];
  // The clip number is the second to last part of the address between underscores. For 封顶, which
  // has the number 0, it is 600 + 0 = 600, and words[600] gives the name back.
  hub.AudioHelper = { Self: { playClip: (clip: string) => void played.push(clip.split('_').at(-2)!) } } as never;

  const sound = treasures.makeVoice() as MjSoundBase;
  // This call must leave no entry in the list, which is expected to hold just the three patterns
  // below. An empty name plays clip 500, which has no text in words, hence the undefined.
  await sound.playOper(1, Opt_Enum_MJ.OPT_HU);
  for (const name of ['清一色', '', '封顶']) sound.playHutypeSound(1, name);
  await vi.waitFor(() =>
    expect(played.map((number) => sound.words[Number(number)])).toEqual(['清一色', undefined, '封顶']),
  );
});

test.each([
  ['with a plain hand is announced by the name of its pattern', 58, '平胡'],
  ['whose pattern has no name is announced without one', 57, ''],
])('a win %s if nothing else announces the win', async (_, pattern, text) => {
  const played = vi.fn();
  hub.uiManager = { get_loaded_ui: () => null } as never;
  setSession({ gameData: treasures.makeData(), gameSound: { playHutypeSound: played } });

  // One entry per seat: the pattern is at index 1, so the announcement must name seat 1.
  const texiao = [[], [pattern], [], []].map((idxArr) => ({ idxArr }));
  // Creates the form without running its constructor, so nothing that the constructor sets up
  // exists. The two methods replaced below therefore do without it.
  const form: uigamehzxlHuType = Object.create(uigamehzxlHuType.prototype);

  Object.assign(form, { hideAnnouncedName: () => {}, trackOpening: () => () => true });
  await form.showEffects({ texiao, site: 0 } as never);
  expect(played).toHaveBeenCalledWith(1, text);
});

test('after the player has moved to another table, wins are announced by the names used there', async () => {
  const played: (string | undefined)[] = [];
  hub.AudioHelper = { Self: { playClip: (address: string) => void played.push(soundAt(address)?.say) } } as never;

  // Both patterns have the same number, each at its own table.
  const first = [
    [treasures, '大珠联'],
    [table, '百兽之王'],
  ] as const;

  for (const [at, [{ makeVoice }, name]] of first.entries()) {
    const sound = makeVoice() as MjSoundBase;
    setSession({ gameSound: sound });
    sound.playHutypeSound(1, name);
    // playHutypeSound doesn't return its promise, so the clip may arrive later. Waiting here keeps
    // the session from changing to the second voice before the first name has been looked up.
    await vi.waitFor(() => expect(played[at]).toBe(name));
  }
});

test.each([
  [false, ['鼠', '福', '三筒']],
  [true, ['白羊', '福星', '三筒']],
])(
  'a discard is announced by the picture on the tile (star signs instead of animals: %s)',
  async (areStarsChosen, expected) => {
    const played: (string | undefined)[] = [];
    hub.AudioHelper = { Self: { playClip: (address: string) => void played.push(soundAt(address)?.say) } } as never;

    const sound = table.makeVoice() as MjSoundBase;
    setSession({ gameData: table.makeData(), gameSound: sound, getMjconfig: () => ({ table }) });
    // Also called with false, so that the case with animals doesn't depend on a choice made
    // earlier.
    chooseStars(areStarsChosen);
    for (const tile of [58, 81, 34]) await sound.playOper(1, Opt_Enum_MJ.OPT_CHU_PAI, tile);
    expect(played).toEqual(expected);
  },
);
