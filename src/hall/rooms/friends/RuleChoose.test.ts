import { expect, test } from 'vitest';
import { gameRoomRule as kawuxing } from '../../../../localhall/tables/gameRoomRule.kawuxing.ts';
import { gameRoomRule } from '../../../../localhall/tables/gameRoomRule.ts';
import { D } from '../../../core/config/D.ts';
import { app } from '../../../engine/app.ts';
import { Node } from '../../../engine/Node.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { hub } from '../../../hub.ts';
import { type CreateData, defaultsOf, PANELS } from './panels.ts';
import { RuleChoose } from './RuleChoose.ts';

D.gameRoomRule = Object.fromEntries([...gameRoomRule.rows, ...kawuxing].map((row) => [row.id, row]));
Object.assign(hub, { stateRoomService: { getStateRoom: async () => null } });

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

test.each(Object.keys(PANELS).map(Number))('game %i: what is shown is what is read', (game) => {
  expect(open(game).panel.getBfRule()).toEqual(defaultsOf(game));
  const { ju_shu, rule, ...common } = defaultsOf(game);
  for (const group of PANELS[game]!.groups) {
    if ('at' in group) rule[group.at] = group.values.find((value) => value !== rule[group.at])!;
    if ('flags' in group) for (const at of group.flags) rule[at] = 1 - rule[at]!;
  }
  const other = { ...common, ju_shu: 2 * ju_shu, rule };
  expect(open(game, other).panel.getBfRule()).toEqual(other);
});

test.each([
  [['6局'], { ju_shu: 6 }],
  [['4番封顶', '点杠花(自摸)'], { rule: [4, 1, 1, 1, 1, 0, 0, 1] }],
  [['换三张', '天地胡', '自摸加底'], { rule: [0, 0, 0, 0, 1, 0, 1, 1] }],
  // One of a group stays on.
  [['不封顶'], { rule: [0, 1, 0, 1, 1, 0, 0, 1] }],
])('the blood battle with %j', (taps, outcome) => {
  const { panel, tap } = open(4041);
  for (const words of taps) tap(words);
  expect(panel.getBfRule()).toMatchObject(outcome);
});

test('a room that was made stays as it was, and one with other rules counts for nothing', () => {
  const last = { ...defaultsOf(4041), ju_shu: 6 };
  const { panel, tap } = open(4041, last);
  tap('3局');
  expect(panel.getBfRule().ju_shu).toBe(3);
  expect(last.ju_shu).toBe(6);
  expect(open(4041, { ...last, rule: [1] }).panel.getBfRule()).toEqual(defaultsOf(4041));
});
