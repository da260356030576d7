/*
 * Builds a sheet of kit elements side by side on a night picture. The layout is described once,
 * when the module loads, and its nodes are made when the scene `kit` is opened. The cards are
 * placed by hand in three columns around x -420, 0 and 420. In the left column, for example, the
 * first card reaches down to 189 - 292 / 2 = 43 and the second up to -155 + 362 / 2 = 26, which
 * leaves 17 units between them. A card that grows therefore needs new positions for its neighbors,
 * too.
 */
import { app } from '../engine/app.ts';
import { heading, image, screen, text } from '../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../ui/kit/elements/buttons.ts';
import { check, input, progress, slider, tabs, toggle } from '../ui/kit/elements/inputs.ts';
import { badge, dot, flag } from '../ui/kit/elements/marks.ts';
import { balancePill, rewardCell } from '../ui/kit/elements/rewards.ts';
import { grid, row } from '../ui/kit/elements/rows.ts';
import { bubble, card, darkPanel, panel, rowCard } from '../ui/kit/elements/surfaces.ts';
import { buildNode } from '../ui/kit/layout.ts';
import { scrollGroove, scrollHandle } from '../ui/kit/skins/parts.ts';

/**
 * Shared by the three small buttons. Two of them spread it into a new object to add a color, so
 * the shared one stays unchanged. Side by side they take 3 * 110 + 2 * 12 = 354, which is exactly
 * the width of their grid, so none of them can become wider.
 */
const small = { size: [110, 50] } as const;
/**
 * Quality, icon and amount of each example cell. The quality also becomes the key of the cell in
 * `Object.fromEntries`, so it has to be unique: a second entry with the same quality would replace
 * the first. The amount is a text, which allows short forms such as "2万". Four cells take 4 * 86 +
 * 3 * 10 = 374 of the 410 units of the card, and a fifth would stick out.
 */
const rewards = [
  ['plain', 'art://item-ticket', '20'],
  ['rare', 'art://item-hammer', '5'],
  ['precious', 'art://item-diamond', '60'],
  ['heirloom', 'art://item-coin', '2万'],
] as const;

/** Examples of the building blocks of windows, such as buttons, inputs and cards, side by side. */
const kit = screen({
  night: image('art://hall-night'),
  buttons: card(
    { at: [-420, 189], size: [390, 292] },
    {
      name: heading('按钮', { at: [-140, 120] }),
      all: grid(
        { at: [0, -24], size: [354, 226], gap: 12 },
        {
          gold: btn('主要', { size: [170, 66] }),
          jade: btn('次要', { color: 'jade', size: [170, 66] }),
          red: btn('危险', { color: 'red', size: [170, 66] }),
          off: btn('禁用', { color: 'off', size: [170, 66] }),
          small: btn('小号', small),
          paper: btn('普通', { ...small, color: 'paper' }),
          blue: btn('购买', { ...small, color: 'blue' }),
        },
      ),
    },
  ),
  inputs: card(
    { at: [-420, -155], size: [390, 362] },
    {
      name: heading('开关与输入', { at: [-98, 154] }),
      on: toggle({ at: [-129, 106], on: true }),
      off: toggle({ at: [-25, 106] }),
      ticked: check({ at: [63, 106], on: true }),
      empty: check({ at: [141, 106] }),
      slider: slider({ at: [-10, 46], size: [236, 48], progress: 0.7 }),
      progress: progress({ at: [-10, -4], size: [236, 22], progress: 0.64 }),
      room: input({ at: [0, -64], size: [350, 54], placeholder: '请输入房间号' }),
      number: input({ at: [0, -134], size: [350, 54], placeholder: '286 415' }),
    },
  ),
  tabs: card(
    { at: [0, 234], size: [410, 202] },
    {
      name: heading('页签 徽标 红点', { at: [-80, 76] }),
      tabs: tabs(['选中', '未选', '有新'], { at: [0, 34], tab: [118, 50], gap: 10 }),
      dot: dot({ at: [182, 56], number: '3' }),
      marks: row(
        { at: [-62, -24], gap: 14 },
        {
          hot: flag('热门'),
          fresh: flag('新区', 'jade'),
          worth: flag('超值', 'gold'),
        },
      ),
      dots: row({ at: [130, -24], gap: 10 }, { plain: dot({ at: [0, 0] }), five: dot({ at: [0, 0], number: '5' }) }),
      badges: row(
        { at: [0, -70] },
        {
          vip: badge('VIP6', 'gold', { round: true }),
          title: badge('雀坛高手', 'violet'),
          rank: badge('黄金三段', 'bronze'),
        },
      ),
    },
  ),
  rewards: card(
    { at: [0, 31], size: [410, 168] },
    {
      cells: row(
        { gap: 10 },
        Object.fromEntries(
          rewards.map(([quality, icon, num]) => [quality, rewardCell({ quality, icon, num, side: 86 })]),
        ),
      ),
    },
  ),
  rows: card(
    { at: [0, -203], size: [410, 262] },
    {
      name: heading('列表行 滚动条', { at: [-88, 104] }),
      chosen: rowCard(
        { at: [-10, 50], size: [350, 60], state: 'chosen' },
        { text: text('选中', { at: [-90, 0], weight: 700 }) },
      ),
      plain: rowCard({ at: [-10, -20], size: [350, 60] }, { text: text('未读', { at: [-90, 0], weight: 700 }) }),
      read: rowCard(
        { at: [-10, -90], size: [350, 60], state: 'read' },
        { text: text('已读', { at: [-90, 0], color: '#7A5A40' }) },
      ),
      groove: image(scrollGroove(), { at: [184, -20], size: [10, 200] }),
      handle: image(scrollHandle(), { at: [184, 30], size: [10, 100] }),
    },
  ),
  panel: panel(
    { at: [420, 200], size: [390, 268], title: '面板标题' },
    {
      line: text('标题栏 74 高，圆角 30', { at: [0, 20], weight: 700 }),
      ok: btn('确定', { at: [0, -70], size: [170, 62] }),
      close: closeBtn(),
    },
  ),
  night2: darkPanel(
    { at: [420, -143], size: [390, 380] },
    {
      coins: balancePill('art://item-coin', { at: [-92, 130], num: '128.6万' }),
      diamonds: balancePill('art://item-diamond', { at: [92, 130], num: '3,280' }),
      says: bubble('来一局？', { at: [-50, 40], size: [250, 62], tail: 'right' }),
      face: image('art://face-01', { at: [140, 40], size: [84, 84] }),
      buttons: row(
        { at: [0, -60] },
        {
          chat: roundBtn('art://glyph-chat'),
          settings: roundBtn('art://glyph-settings'),
          mail: roundBtn('art://menu-mail', { iconSize: 40 }),
        },
      ),
    },
  ),
});

/**
 * The key is the name by which `show` finds the scene. All scene files are merged into one object
 * there, so a name that is used twice would hide one of the scenes. This one needs neither a login
 * nor the hall, because it is built straight on the canvas.
 */
export const shots = { kit: () => buildNode(kit, 'kit', app.scene.canvas) };
