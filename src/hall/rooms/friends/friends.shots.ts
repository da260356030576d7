/*
 * Prepares two views of the window for creating rooms, both with game 4117 selected: one with the
 * rules as they are, and one with extra option texts added to the configuration.
 */
import { D } from '../../../core/config/D.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { type OptionName, positionOf } from '../../../services/rooms/roomOptions.ts';

/** Texts of the options in game 4117 that the local hall plays without, by value. */
const OTHER_TEXTS: { [Option in OptionName<4117>]?: Record<number, string> } = {
  elimination: { 0: '不出局', 1: '输100分出局', 2: '输200分出局' },
  fourOfAKind: { 0: '明四归', 1: '明暗四归' },
  other7: { 1: '杠上开花翻两番' },
  other9: { 1: '碰碰胡翻两番' },
  other10: { 1: '海底捞月翻番' },
  other11: { 1: '全番包胡', 2: '半番包胡' },
  other12: { 1: '全包家', 2: '半包家' },
  other13: { 1: '对亮翻番' },
  other14: { 1: '卡五星翻两番' },
  other15: { 1: '查大叫' },
  other16: { 1: '过胡' },
  other17: { 4: '四张起' },
  other18: { 5: '五张起' },
  other19: { 6: '六张起' },
  region: { 0: '东区', 1: '南区', 2: '西区', 3: '北区' },
};

/**
 * The rows must be in place before the game is chosen, because UiBfCreate builds a game's panel on
 * first selection and then keeps it.
 */
const openKawuxing =
  (texts: typeof OTHER_TEXTS = {}) =>
  async () => {
    await enterHall();
    for (const [option, txts] of Object.entries(texts)) {
      const id = 411_700 + positionOf(4117, option);
      // Keys and values come in the same order, so each value lines up with its text: other17
      // becomes [4] and ['四张起'].
      D.gameRoomRule[id] = { gameRule: Object.keys(txts).map(Number), txts: Object.values(txts) };
    }
    const form = (await openForm('UiBfCreate'))!;
    form.games.choose(4117);
  };

export const shots = {
  kawuxingRules: openKawuxing(),
  kawuxingRulesWhole: openKawuxing(OTHER_TEXTS),
};
