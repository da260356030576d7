/*
 * Builds real option panels, taps their toggles by the text shown on them, and compares the
 * settings that the panel returns. Some tests run for each game in `RULE_PANELS`, others follow
 * the special rules of a single game. The rule texts come from the local hall's table, which is
 * put into the shared `D` before any test runs. In the tests that loop over taps, one panel stays
 * open, so each step starts from the state that the previous one left.
 */
import { expect, test } from 'vitest';
import { gameRoomRule } from '../../../../localhall/tables/gameRoomRule.ts';
import '../../../../localhall/tables.ts';
import { D } from '../../../core/config/D.ts';
import { app } from '../../../engine/app.ts';
import { Node } from '../../../engine/Node.ts';
import { ScrollView } from '../../../engine/widgets/ScrollView.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { hub } from '../../../hub.ts';
import { choiceTxt } from '../../../services/friends/ruleTexts.ts';
import { Horses, optionsOf, positionOf } from '../../../services/rooms/roomOptions.ts';
import { type CreateData, defaultSettings, RULE_PANELS, type RuleGroup } from './panels.ts';
import { RuleChoose } from './RuleChoose.ts';

D.gameRoomRule = Object.fromEntries(gameRoomRule.rows.map((row) => [row.id, row]));
// The panel requests the fees as soon as it is created. With `null` as the answer, its list of
// fees stays empty.
Object.assign(hub, { stateRoomService: { getStateRoom: async () => null } });

/**
 * Opens a panel and returns a function that flips the toggles with the given text. A text that
 * isn't on the panel changes nothing and raises no error.
 */
function open(game: number, before?: CreateData) {
  const parent = app.scene.root.add(new Node('parent'));
  const panel = new RuleChoose(parent, game, before);
  const tap = (words: string) => {
    panel.node.walk((node) => {
      const toggle = node.name === words ? node.component(Toggle) : null;
      if (toggle) toggle.isChecked = !toggle.isChecked;
    });
  };

  return { panel, tap };
}

/** Returns the options of a group, each with the values that the panel offers. Flags are 0 while they are off. */
function offeredValues(group: RuleGroup): [option: string, values: readonly number[]][] {
  // A flag without a value of its own counts as 1 when it is on.
  if ('flags' in group) return group.flags.map((flag, index) => [flag, [group.values?.[index] ?? 1]]);
  // The value for a free choice comes first, then each number up to the maximum: with `most` 3,
  // these are 0, 1, 2 and 3.
  if ('free' in group) return [[group.option, [group.free, ...Array(group.most + 1).keys()]]];
  return 'option' in group ? [[group.option, group.values]] : [];
}

const GAMES = Object.keys(RULE_PANELS).map(Number);

test.each(GAMES)('in game %i, the panel for room options returns the settings that it was opened with', (game) => {
  expect(open(game).panel.getBfRule()).toEqual(defaultSettings(game));
  const { groups, locks } = RULE_PANELS[game]!;
  // Where options lock each other, changing all of them at once could give a combination that the
  // panel doesn't allow.
  if (locks) return;

  const other = defaultSettings(game);
  // The loop below only changes `rule`, so the number of hands is changed separately.
  other.ju_shu *= 2;
  for (const [option, values] of groups.flatMap(offeredValues)) {
    const at = positionOf(game, option);
    // Takes the first offered value that differs from the default. A flag that is on by default
    // offers only its own value, so it falls back to 0, which is off.
    other.rule[at] = values.find((value) => value !== other.rule[at]) ?? 0;
  }

  expect(open(game, other).panel.getBfRule()).toEqual(other);
});

test.each(GAMES)('in game %i, the local hall has texts for exactly the options that players can choose', (game) => {
  const choices = RULE_PANELS[game]!.groups.flatMap(offeredValues).flatMap(([option, values]) =>
    values.map((value) => ({ option, text: choiceTxt(game, positionOf(game, option), value) })),
  );

  // The local hall plays game 4117 without these. The panel itself has the text for the highest number of horses.
  const mayLackText = /^(other\d+|elimination|fourOfAKind|region|horsePairs)$/;
  // Comparing with an empty list, rather than counting, makes a failure name the options that lack
  // a text.
  expect(choices.filter(({ option, text }) => !text && !mayLackText.test(option))).toEqual([]);

  // The id of a row is the game followed by two digits for the position of the rule: 404103 / 100,
  // rounded down, is 4041.
  const rows = gameRoomRule.rows.filter(({ id }) => Math.floor(id! / 100) === game);
  const shownTexts = choices.flatMap(({ text }) => text ?? []);
  // Both lists are sorted because only their content matters. A text that occurs twice on one side
  // must also occur twice on the other.
  expect(shownTexts.toSorted()).toEqual(rows.flatMap(({ txts }) => txts).toSorted());
});

test.each([
  [['6局'], { ju_shu: 6 }],
  [['4番封顶', '点杠花（自摸）'], { maxDoublings: 4, allPayAfterKong: 1 }],
  [['换三张', '天地胡', '自摸加底'], { exchanges: 0, countsFirst: 1, doublesSelfDrawn: 0 }],
  // Tapping the selected option of a group doesn't deselect it.
  [['不封顶'], {}],
])('tapping %j in the room options of the blood battle (a rule set) only changes %j', (taps, changes) => {
  const { panel, tap } = open(4041);
  for (const words of taps) tap(words);

  const settingsOf = ({ ju_shu, rule }: CreateData) => ({ ju_shu, ...optionsOf(4041, rule) });
  // Starting from the defaults, this also fails if a tap changes an option that isn't listed in
  // `changes`.
  expect(settingsOf(panel.getBfRule())).toEqual({ ...settingsOf(defaultSettings(4041)), ...changes });
});

test('new choices don’t change the last room’s settings, and settings that don’t fit the game are ignored', () => {
  const last = { ...defaultSettings(4041), ju_shu: 6 };
  const { panel, tap } = open(4041, last);
  tap('3局');
  expect(panel.getBfRule().ju_shu).toBe(3);
  expect(last.ju_shu).toBe(6);
  // A list with one rule has the wrong length for this game, so all of the last settings are
  // dropped, including the 6 hands.
  expect(open(4041, { ...last, rule: [1] }).panel.getBfRule()).toEqual(defaultSettings(4041));
});

test('the number of horses (tiles drawn after a win that can raise its payment) can only be chosen if players buy several', () => {
  const { panel, tap } = open(4117);
  for (const [words, horses, horsePairs] of [
    ['亮倒自摸买马', Horses.pairsForShownHands, 3],
    ['四马', Horses.pairsForShownHands, 2],
    ['自摸买马', Horses.pairs, 2],
    ['买独马', Horses.single, 3],
  ] as const) {
    // The choice of 2 from the second tap survives the switch to 自摸买马, but 买独马 sets it back to 3.
    tap(words);
    const options = optionsOf(4117, panel.getBfRule().rule);
    expect(options, words).toMatchObject({ horses, horsePairs });
  }
});

test('choosing a region in the room options replaces the selected rules with the usual ones of that region', () => {
  // The table is shared with the other tests, so it is put back once the panel has been built from
  // the replacement.
  const originalRules = D.gameRoomRule;
  // Value 0 has no text for the rules 2 (buying horses, which are tiles drawn after a win), 11 and 12, so it isn't
  // offered as an option.
  const values = (at: number) => [0, 1, 2, 3, 4, 5, 6].slice([2, 11, 12].includes(at) ? 1 : 0);
  // Each text names its rule and value, such as `2=1` in row 411702, so taps and results can be
  // written in the same form.
  const rows = defaultSettings(4117).rule.map((_, at) => [
    `4117${String(at).padStart(2, '0')}`,
    { gameRule: values(at), txts: values(at).map((value) => `${at}=${value}`) },
  ]);
  D.gameRoomRule = Object.fromEntries(rows);

  const { panel, tap } = open(4117);
  D.gameRoomRule = originalRules;
  // A group without any offered option would be left out, so equal numbers show that the
  // replacement table covers them all.
  expect(panel.node.component(ScrollView)!.content!.children).toHaveLength(RULE_PANELS[4117]!.groups.length);

  // Rules with value 0 are left out. The second tap on `2=2` switches rule 2 off, so it disappears
  // from the list, and rule 3 returns from 2 to 3.
  const chosen = () => panel.getBfRule().rule.flatMap((value, at) => (value ? [`${at}=${value}`] : []));
  for (const [words, expected] of [
    ['2=2', ['2=2', '3=3', '4=1', '8=1']],
    ['3=2', ['2=2', '3=2', '4=1', '8=1']],
    ['2=2', ['3=3', '4=1', '8=1']],
    ['11=1', ['3=3', '4=1', '8=1', '11=1']],
    ['11=2', ['3=3', '4=1', '8=1', '11=2']],
    ['18=5', ['3=3', '4=1', '8=1', '11=2', '18=5']],
    ['11=2', ['3=3', '4=1', '8=1', '18=5']],
    ['20=2', ['3=3', '4=1', '8=1', '13=1', '14=1', '20=2']],
    ['8=1', ['3=3', '4=1', '13=1', '14=1', '20=2']],
    // Rule 20 is the region. Tapping the selected region again restores its usual rules.
    ['20=2', ['3=3', '4=1', '8=1', '13=1', '14=1', '20=2']],
    ['20=1', ['3=3', '13=1', '20=1']],
  ] as const) {
    tap(words);
    // The tapped text is on both sides only so that a failure shows which step went wrong.
    expect([words, chosen()]).toEqual([words, expected]);
  }

  // Choosing a region (`20=0`) also resets the number of hands.
  tap('16局');
  tap('20=0');
  expect(panel.getBfRule()).toMatchObject({ user_num: 3, ju_shu: 8 });
});

test('options that can’t be combined are switched off, or can’t be selected', () => {
  const { panel, tap } = open(4118);
  // Lists the positions of the rules that are on, leaving out position 0 even if it is set.
  const flags = () => panel.getBfRule().rule.flatMap((on, at) => (at && on ? [at] : []));
  expect(flags()).toEqual([1, 2, 3]);

  // 见风连赖 (flag 2) requires 连赖翻番 (flag 1). Only three players can leave out tiles: either the winds (flag 8) or one suit
  // (flag 7).
  for (const [words, expectedFlags] of [
    ['连赖翻番', [3]],
    ['见风连赖', [1, 2, 3]],
    ['3人', [1, 2, 3]],
    ['去风', [1, 3, 8]],
    ['去万', [1, 3, 7]],
    ['4人', [1, 3]],
  ] as const) {
    // Switching flag 1 off takes flag 2 with it, and switching flag 2 on brings flag 1 back. 去风
    // removes flag 2, which doesn't return when 去万 takes its place. With four players, flag 7 is
    // switched off too.
    tap(words);
    expect([words, flags()]).toEqual([words, expectedFlags]);
  }
});
