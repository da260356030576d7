/*
 * Describes the whole main assistant window as a tree of elements: the list at the left, the
 * assistant with her buttons in the middle, and a two-tab page at the right. Small helpers place
 * labels, values and bars, figures and story use them to build the two tab pages, and layout joins
 * everything. Texts that depend on the assistant start empty, to be filled at run time. The part
 * of a key before the @ is the name code uses, so button keys must match those in REQUEST_ACTIONS
 * and WINDOW_ACTIONS.
 */
import '../../../widgets/lightBurst.ts';
import { answerNote } from '../../../../ui/kit/elements/answerNote.ts';
import { group, image, screen, text, title } from '../../../../ui/kit/elements/basic.ts';
import { backBtn, btn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../../../ui/kit/elements/figures.ts';
import { progress, tabs } from '../../../../ui/kit/elements/inputs.ts';
import { labelledCheck } from '../../../../ui/kit/elements/labelledCheck.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { badge } from '../../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { card, panel } from '../../../../ui/kit/elements/surfaces.ts';
import type { Checked, Kids } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { plateEntry } from '../../../main/featureButtons.ts';
import { hallBg } from '../../../widgets/HallBgComp.ts';
import { purse } from '../../../widgets/purse.ts';
import { battlePanel } from '../battle/PanelBattle.ts';
import { stakePanel } from '../battle/PanelSetBattle.ts';
import { assistantFigure } from '../figure/AssistantComp.ts';
import { CELL, cell } from './assistantCell.ts';

/**
 * The height equals that of the list at the left, and both sit at y -40, so their top and bottom
 * edges line up.
 */
const PAPER_SIZE = [480, 588] as const;
/**
 * Leaves 32 free at each side of the 480 wide paper. The fixed x positions inside the rows assume
 * this width, whose half is 208.
 */
const ROW_WIDTH = 416;
/** Horizontal center of the area between the list and the right page, where the assistant stands above her buttons. */
const STAGE_X = -140;

/** Row of the right page: an icon, and the assistant's values with their buttons. */
const infoBox = <K extends Kids>(top: number, height: number, icon: string, kids: K & Checked<K>) =>
  card<K>(
    { at: [0, top - height / 2], size: [ROW_WIDTH, height] },
    {
      icon: image(icon, { at: [-178, height / 2 - 33], size: [42, 42] }),
      ...kids,
    },
  );

/**
 * Anchored at the left, so x is where the words begin and longer words grow to the right.
 */
const label = (words: string, x: number, y: number) =>
  text(words, { at: [x, y], anchor: [0, 0.5], fontSize: 22, color: INK.second });
/**
 * Also starts at x, which must therefore leave room for the label before it. Two characters of
 * size 22 from -148 end near -104, so the value starts at -96; the three characters of 亲密度 end
 * near -82, so that value starts at -72.
 */
const value = (x: number, y: number) => text('', { at: [x, y], anchor: [0, 0.5], fontSize: 26, weight: 700 });
const sideButton = { size: [104, 48], fontSize: 22 } as const;
/**
 * Spans x -196 to 80. A side button centered at 144 spans 92 to 196, which leaves 12 between them
 * and 12 to both edges of the row.
 */
const bar = (y: number) => progress({ at: [-58, y], size: [276, 26] });
/**
 * Uses the bar's own center, so a bar and its text stay together only if both get the same y. The
 * dark outline keeps white text readable on filled and empty parts.
 */
const onBar = (y: number) =>
  text('', { at: [-58, y], fontSize: 20, weight: 700, color: '#ffffff', outline: '#3A1424', outlineWidth: 5 });
/**
 * Two of these fit side by side in a row: centered at -98 and 106, they span -194 to -2 and 10 to
 * 202.
 */
const wide = { size: [192, 54], fontSize: 24 } as const;
const priced = { fontSize: 24, weight: 700, color: '#ffffff', outline: '#0B5A43', outlineWidth: 5 } as const;

/**
 * The rows stack from y 214 down to -266 with gaps of 8: the first is 66 high and ends at 148, and
 * the next starts at 140. A changed height means moving every row below it. Row contents are
 * relative to the row's center, so labels use height / 2 - 33 to line up with the icon, for
 * example 26 in the row of height 118. Several buttons share a spot, such as btn_expup with
 * btn_starup and btn_coin with btn_closeness_ad, so showing both of a pair would overlap them.
 */
const figures = group(
  {},
  {
    'box_skill@': infoBox(214, 66, 'art://item-medal-gold', {
      'btn_tech@': group(
        { at: [-76, 0], size: [170, 60] },
        { name: label('技巧值', -72, 0), 'lb_tech@Label': value(4, 0) },
      ),
      'btn_luck@': group(
        { at: [108, 0], size: [170, 60] },
        { name: label('幸运值', -72, 0), 'lb_luck@Label': value(4, 0) },
      ),
    }),
    'box_star@': infoBox(140, 118, 'art://item-exp-star', {
      name: label('星级', -148, 26),
      'lb_star@Label': value(-96, 26),
      'experience@': group({}, { 'bar_exp@ProgressBar': bar(-28), 'lb_exp@Label': onBar(-28) }),
      'star_desc@': text('已满星', { at: [144, -28], fontSize: 22, weight: 700, color: INK.warning }),
      'cost_startup@Layout': autoLayout({ at: [192, 26], anchor: [1, 0.5], layout: { spacingX: 12 } }, {}),
      'btn_expup@': btn('加经验', { at: [144, -24], ...sideButton, color: 'jade' }),
      'btn_starup@': btn('升星', { at: [144, -24], ...sideButton }),
    }),
    'box_energy@': infoBox(14, 112, 'art://item-energy', {
      name: label('体力', -148, 23),
      'lb_energy@Label': value(-96, 23),
      'energy@': group({}, { 'bar_energy@ProgressBar': bar(-26), 'lb_energybar@Label': onBar(-26) }),
      'btn_energy@': btn('补充', { at: [144, -22], ...sideButton, color: 'jade' }),
      'btn_energy_small@': btn('补充', { at: [144, 26], ...sideButton, color: 'jade' }),
      'btn_energy_ad@': btn('看广告', { at: [144, -26], ...sideButton }),
    }),
    'box_cohesion@': infoBox(-106, 160, 'art://card-heart', {
      name: label('亲密度', -148, 47),
      'lb_cohesion@Label': value(-72, 47),
      'lb_left@Label': text('', { at: [-194, 5], anchor: [0, 0.5], fontSize: 20, color: INK.faded }),
      'toggle_closeness_ad@': labelledCheck('看视频', { at: [92, 47] }),
      'btn_coin@': btn(
        '',
        { at: [-98, -43], ...wide, color: 'jade' },
        {
          coin: image('art://item-coin', { at: [-68, 2], size: [34, 34] }),
          'lb_coin@Label': text('', { at: [16, 2], ...priced }),
        },
      ),
      'btn_closeness_ad@': btn('看广告增加', { at: [-98, -43], ...wide }),
      'btn_item@': btn('送礼', { at: [106, -43], ...wide, color: 'jade', icon: 'art://menu-gift' }),
    }),
  },
);

/**
 * The width leaves 20 at each side of a card, and longer text wraps within it.
 */
const paragraph = { size: [ROW_WIDTH - 40, 40], align: 'left', fit: 'wrap', lineHeight: 1.7 } as const;
/**
 * Starts hidden because it takes the same place as figures. Its two cards cover the same height,
 * 214 to -266, also with a gap of 8.
 */
const story = group(
  { hidden: true },
  {
    about: card({ at: [0, 126], size: [ROW_WIDTH, 176] }, { 'lb_desc@Label': text('', paragraph) }),
    limits: card(
      { at: [0, -118], size: [ROW_WIDTH, 296] },
      { 'lb_limits@Label': text('', { ...paragraph, color: INK.second, lineHeight: 2.2 }) },
    ),
  },
);

/**
 * Children of acts are placed relative to STAGE_X: btn_record at x 212 lands at 72. The three
 * large buttons at y -308 share one spot, as do btn_active1 and btn_active2, so only one of each
 * set should be active. upstar starts hidden because playOnce shows it for the length of its
 * animation.
 */
export const layout = screen({
  ground: hallBg,
  stage: image('art://stage-drum', { at: [STAGE_X, -252], scale: 0.93 }),
  'assistantComp@AssistantComp': assistantFigure({ at: [STAGE_X, -226], scale: 0.86 }),
  'upstar@Skeleton': skeleton('effspine://baoxianxiang', { at: [STAGE_X, -40], scale: 1.8, hidden: true }),
  'root@': screen({
    'compTop@': group(
      { size: [1280, 84], edge: { left: 0, right: 0, top: 0 } },
      {
        head: group(
          { size: [300, 84], edge: { left: 0 } },
          {
            'btn_back@': backBtn({ at: [-96, 0] }),
            heading: title('助理', { at: [-50, 0], anchor: [0, 0.5], fontSize: 40 }),
            'btn_rule@': roundBtn('art://glyph-help', { size: [48, 48], at: [76, 0] }),
          },
        ),
        money: group({ size: [600, 84], edge: { right: 0 } }, { purse: purse([276, 0]) }),
      },
    ),
    'root_l@': group(
      { size: [CELL[0], 588], edge: { left: 24 }, at: [0, -40] },
      { 'list@ListView': list({ size: [CELL[0], 588], item: cell, gap: 10, bar: false }) },
    ),
    'root_r@': panel(
      { size: PAPER_SIZE, edge: { right: 24 }, at: [0, -40] },
      {
        who: autoLayout(
          { at: [-204, 246], anchor: [0, 0.5], layout: { spacingX: 10 } },
          {
            'lb_name@Label': text('', { widest: 124, font: 'title', fontSize: 30 }),
            'quality@': badge('', 'jade', { size: [60, 30] }),
          },
        ),
        'toggleContainer@ToggleContainer': tabs(['属性', '简介'], { at: [108, 246], tab: [96, 46] }),
        'panel0@': figures,
        'panel1@': story,
      },
    ),
    'acts@': group(
      { at: [STAGE_X, 0] },
      {
        'unlock_state@': image('art://game-lock', { at: [-128, -166], size: [94, 80] }),
        'btn_record@': plateEntry('战绩', 'art://menu-records', { at: [212, 200] }),
        'btn_active1@': plateEntry('激活', 'art://menu-notice', { at: [212, 96] }),
        'btn_active2@': badge('跟随中', 'gold', { at: [212, 96], round: true, size: [92, 32] }),
        'btn_gobattle@': btn('派遣', { at: [0, -308], size: [240, 80] }),
        'btn_getreport@': btn('领取战报', { at: [0, -308], size: [240, 80] }),
        'btn_buy@BtnBuyComp': buyBtn({ at: [0, -308], size: [290, 80] }),
      },
    ),
    'note@AnswerNote': answerNote('暂时没有助理', { at: [0, 120] }),
    'panel_setbattle@PanelSetBattle': stakePanel({ edge: { bottom: 0 }, at: [STAGE_X, 0], size: [540, 0] }),
    'panel_battle@PanelBattle': battlePanel({ edge: { bottom: 0 }, at: [STAGE_X, 0], size: [540, 0] }),
  }),
});
