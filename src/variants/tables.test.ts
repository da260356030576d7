/*
 * Checks rules that hold across the registered tables, and special rules of single games. The
 * imports without names and the glob below run the modules that register forms and tables, so
 * `entriesByScene` is filled before a test reads it. Each test then loads table modules and builds
 * data, voices or clients from their default exports. Some put fakes into the shared `hub` or the
 * session, which stay there for the tests that follow.
 */
import { expect, test } from 'vitest';
import { D } from '../core/config/D.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { setSession } from '../demo/setSession.ts';
import { openBundle } from '../engine/assets/bundles.ts';
import { classByName } from '../engine/registry.ts';
import { soundAt } from '../engine/sound/sounds.ts';
import { hub } from '../hub.ts';
import { tiles, tileValues } from '../table/board/notation.ts';
import type { MjSoundBase } from '../table/client/MjSoundBase.ts';
import type { mjClientBase } from '../table/client/mjClientBase.ts';
import type { mjDataBase } from '../table/client/mjDataBase.ts';
import type { OperButton } from '../table/families/operPanel.ts';
import { messages as flowMessages } from '../table/flow/messages.ts';
import { Opt_Enum_MJ } from '../table/protocol/codes.ts';
import { common, OPERATION } from '../table/protocol/common.ts';
import { winSignPicture } from '../table/screens/winSigns.ts';
import { entriesByScene } from '../table/table.ts';
import { UI_CONFIG } from '../ui/forms/UI_CONFIG.ts';
import { messages as bloodMessages } from './xuezdd/messages.ts';

import '../chess/forms.ts';
import '../table/forms.ts';

// `eager` runs the modules at once instead of returning loaders. A variant in a folder directly
// below this one is thus tested without being listed here.
import.meta.glob('./*/forms.ts', { eager: true });

test('every table module can be loaded and defines its messages', async () => {
  const entries = Object.values(entriesByScene).flat();
  // If nothing were registered, the loop below would check nothing and the test would pass.
  expect(entries.length).toBeGreaterThan(5);
  for (const { load } of entries) expect((await load()).default.messages).toBeDefined();
});

test('at every table, chat phrases are spoken exactly as written', async () => {
  const spoken: (string | undefined)[] = [];
  // Records the words of a clip instead of playing it. An address without a known clip is recorded
  // as `undefined`, so that it shows up in the comparison.
  hub.AudioHelper = { Self: { playClip: (address: string) => void spoken.push(soundAt(address)?.say) } } as never;
  const speaker = { sex: 1 };
  hub.userManager = { getUserBaseInfo: async () => speaker, getLocalUserData: () => speaker } as never;
  hub.storyGuideHelper = { isGuideIng: false } as never;
  Object.assign(D, { behaviorCost: { 1: {} }, godBeastRoom: {} });

  const expected: string[] = [];
  for (const { load, isfangyan } of Object.values(entriesByScene).flat()) {
    const { makeData, makeVoice } = (await load()).default;
    // Has to come before the next line, which reads the phrases of this table back from
    // `globalData`.
    setSession({ gameData: makeData() });
    const [common, dialect] = globalData.gameData!.chatDc;
    // Dialect phrases are only expected at tables that were registered with `isfangyan`.
    for (const phrase of [...common, ...(isfangyan ? dialect : [])]) {
      expected.push(phrase.str);
      // Waiting for each phrase keeps `spoken` in the same order as `expected`. `includes`
      // compares objects, so a phrase only counts as dialect if it comes from that list itself.
      await (makeVoice() as MjSoundBase).playQuickChatAudio(phrase.audioId, 1, dialect.includes(phrase), 0);
    }
  }

  expect(spoken).toEqual(expected);
});

/** Moves that are made by tapping a tile, or automatically. */
const WITHOUT_BUTTON = /BUHUA|SET_ASIDE/;
/** Moves that aren't announced. */
const WITHOUT_CALL = ['FLOWER_BY_BUTTON', 'OPT_ANGER_OUTBURST', 'OPT_JSSK_LESS_NORMAL'];

test('the moves that a game adds have a button, an announcement and spoken words', async () => {
  const missing: string[] = [];
  for (const { load } of Object.values(entriesByScene).flat()) {
    const { messages, calls = {}, replaces, makeVoice } = (await load()).default;
    const panelName = replaces?.UiGameOper ?? 'UiGameOper';
    // The panel class is registered by the bundle's windows, so it can only be looked up by name
    // once the bundle is open.
    await openBundle(UI_CONFIG[panelName]!.bundle);
    const { buttons } = new (classByName<any>(panelName)!)().options;
    const codes = buttons.flatMap((button: OperButton) => button.codes);

    for (const [name, layout] of Object.entries(messages.layouts)) {
      const code = (messages as any)[name];
      // A move belongs to the game itself if it uses the shared `OPERATION` layout, has a code
      // below 300 and isn't in `common`. For example, `DU_BAO` of a Tianjin table (261) is
      // checked, but `OTHER_TINGDATA` (601, another layout) is not.
      const isOwnMove = layout === OPERATION && code < 300 && !(name in common);
      if (!isOwnMove) continue;
      if (!codes.includes(code) && !WITHOUT_BUTTON.test(name)) missing.push(`button for ${name}`);
      // Moves named in `Opt_Enum_MJ` pass without an entry in `calls`.
      const isAnnounced = calls[code] || name in Opt_Enum_MJ || WITHOUT_CALL.includes(name);
      if (!isAnnounced) missing.push(`${name} in calls`);
    }

    setSession({ gameSound: makeVoice() });
    // `flatMap` accepts a single call as well as a list of calls for a code, and skips codes
    // without one.
    for (const { voice } of Object.values(calls).flatMap((call) => call ?? [])) {
      // Without words, the clip would speak the name of a tile.
      const isTile = voice && soundAt(`audio_normal://1_1_2_${voice}_1`)!.files.includes('mj-tile-pick');
      if (isTile) missing.push(`words for clip ${voice}`);
    }
  }

  // Gaps are collected over all tables, so that one run names all of them.
  expect(missing).toEqual([]);
});

test('the name of every great hand, which is celebrated on the whole screen, has a picture', async () => {
  const names = new Set<string>();
  for (const { load } of Object.values(entriesByScene).flat()) {
    // Tables without great hands add nothing. Names that several tables share are only kept once.
    const { bigHuType = [] } = (await load()).default.makeData() as Partial<mjDataBase>;
    for (const name of bigHuType) names.add(name);
  }

  expect(names.size).toBeGreaterThan(10);
  expect([...names].filter((name) => !winSignPicture(name))).toEqual([]);
});

/**
 * Returns the table definition for a game number. A number that no table has registered makes the
 * test fail with an error here.
 */
async function tableOf(game: number) {
  const entry = Object.values(entriesByScene)
    .flat()
    .find(({ games }) => games.includes(game))!;
  return (await entry.load()).default;
}

const messagesOf = async (game: number) => (await tableOf(game)).messages;

test.each([
  ['places wild tiles in front of all suits', 1066, {}],
  ['places skin tiles (bonus tiles) next to the wild tiles', 4118, { skinMarks: new Map([[5, 'pi']]) }],
  ['sorts wild tiles within their suit', 4137, {}],
])('hidden tiles keep their places when they are laid down in a game that %s', async (_, game, state) => {
  const { makeData, makeClient } = await tableOf(game);
  const data = Object.assign(makeData() as mjDataBase, state);
  setSession({ gameData: data });
  data.board.wild = tileValues('8条');
  const seat = data.board.seats[1]!;
  seat.hand = tiles('????');
  // The order in which the four tiles stand while their faces are unknown.
  const standing = data.sortTiles(seat);

  // The faces arrive unsorted: the wild 8条 is second, and 中 stands between two 条 tiles.
  const paiArr = tileValues('3万 8条 中 9条').map((paiVal) => ({ paiVal, paiflg: 0 }));
  const { steps } = makeClient() as unknown as mjClientBase;
  steps[common.OPT_DAOPAI]!.change!(data.board, { players: [{ pSite: 1, paiArr, angArr: [] }] });

  // Looks up each tile in the earlier order, so 0, 1, 2, 3 means that none has moved. `indexOf`
  // compares objects: if the step replaced the tiles instead of changing them, it would return -1.
  expect(data.sortTiles(seat).map((tile) => standing.indexOf(tile))).toEqual([0, 1, 2, 3]);
});

test.each([4123, 4146])(
  'in game %i, the request to confirm that everything was shown can be read although it has no content',
  async (game) => {
    expect((await messagesOf(game)).DecodeMsg(flowMessages.SHOWN_REQUEST, new Uint8Array())).toEqual({});
  },
);

test('if a confirmation request of a blood battle (a hand that goes on after a win) has no delay, it is read as 0', () => {
  for (const id of [bloodMessages.SEEN_REQUEST, bloodMessages.SHOWN_REQUEST]) {
    expect(bloodMessages.DecodeMsg(id, new Uint8Array())).toEqual({ delay: 0 });
    expect(bloodMessages.DecodeMsg(id, Uint8Array.of(1))).toEqual({ delay: 1 });
  }
});

test.each([
  ['the table with element cards', 4113, [common.OPT_TINGDATA, common.OPT_RESULT, common.OPT_RECONECT]],
  ['the table with red dragons', 4127, [common.OPT_RESULT]],
  ['the table with red dragons and flowers', 4142, [common.OPT_RESULT]],
  ['the table with kongs that win at once', 4137, [common.LAZHUANG_START, common.OPT_RESULT]],
])(
  '%s reads messages that all mahjong tables share in the same format as a table without special rules',
  async (_, game, ids) => {
    const messages = await messagesOf(game);
    // One body serves all the message types in the table above. Its lists are filled, because a
    // difference in the format of their elements wouldn't show in an empty list.
    const body = {
      la_ji: [1, 2],
      tingArr: [5, 6].map((chuPai) => ({ chuPai, paiArr: [{ paiVal: 10, leavenum: 2, paiBeiShu: 4 }] })),
      scoreArr: [{ pSite: 2, change: 200 }],
      showtime: 5,
      fendArr: [{ fendArr: [300] }],
      thinkTime: [7, 8],
    };

    for (const id of ids) {
      const bytes = common.encode(id, body);
      expect(messages.DecodeMsg(id, bytes), String(id)).toEqual(common.DecodeMsg(id, bytes));
    }
  },
);

test.each([
  ['a skin tile', 4118, { value: 5, flag: 0 }, 'pi'],
  ['a chicken', 4133, { value: 10, flag: 13 }, 'ji'],
] as const)('%s (bonus tile) keeps its mark next to advice to discard it', async (_, game, tile, mark) => {
  const data = (await tableOf(game)).makeData() as mjDataBase;
  Object.assign(data, { skinMarks: new Map([[5, 'pi']]) });
  data.board.seats[0]!.hand = [tile, { value: 22, flag: 0 }];
  // Without advice, both methods return the bonus mark.
  expect([data.markOf(tile, true), data.worthMarkOf(tile, true)]).toEqual([mark, mark]);

  // Now discarding the tile leaves the hand ready. `markOf` switches to that advice, so only
  // `worthMarkOf` still tells that this is a bonus tile.
  data.hand.ready = [tile.value];
  expect([data.markOf(tile, true), data.worthMarkOf(tile, true)]).toEqual(['ting', mark]);
});
