/*
 * Describes the report window as a tree, with the assistant's figure on the left and a column of
 * facts, sums, bags, offer and button on the right. The labels for results start empty;
 * `UiAssistantResult` fills them through the names before the `@`, however deeply they are nested,
 * so those names must match its code. `bagCell` stands apart from the tree because it is repeated
 * inside `bcontent`, once for each kind of bag shown.
 */
import { group, image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { check } from '../../../../ui/kit/elements/inputs.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { scroll } from '../../../../ui/kit/elements/scroll.ts';
import { card, tray } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';

/** Width of the report, which is shown next to the assistant's figure. */
const WIDTH = 604;

/**
 * A caption and its `valueLabel` are given the same x, which keeps the pair in one column of the
 * card.
 */
const caption = (words: string, x: number, y: number) => text(words, { at: [x, y], fontSize: 20, color: INK.second });
const valueLabel = (x: number) => text('', { at: [x, -16], fontSize: 26, weight: 700 });
/**
 * Anchored at the left edge, so both sums start at the same x and grow to the right, for instance
 * when a note about a penalty is appended.
 */
const sumLabel = (y: number) => text('', { at: [-150, y], anchor: [0, 0.5], fontSize: 28, weight: 700 });
/**
 * Shared by the texts on both sides of the diamond, which read as one sentence. For an
 * advertisement, the first holds all of it and the second is empty.
 */
const offerStyle = { fontSize: 22, weight: 700, color: INK.second } as const;

/** Cell with the lucky bags of one kind that the assistant has won. */
export const bagCell = group(
  { size: [112, 132] },
  {
    'item@Sprite': image(null, { at: [0, 16], size: [84, 84] }),
    'name@RichText': rich('', { at: [0, -46], fontSize: 21, weight: 700 }),
  },
);

/**
 * The figure's box reaches from x = -490 to -150, and the column, centered at 162 and 604 wide,
 * from -140 to 464. A wider column would cover the figure. The box of 340 by 360 is also the one
 * that `draw` passes when it fits the picture, so the two sizes belong together.
 */
export const layout = dialog(
  { size: [1000, 620], title: '派遣战报' },
  {
    stage: image('art://stage-drum', { at: [-320, -158], scale: 0.8 }),
    'sp_role@Sprite': image(null, { at: [-320, 14], size: [340, 360] }),
    'figures@': group(
      { at: [162, 112], size: [WIDTH, 204] },
      {
        facts: card(
          { at: [0, 56], size: [WIDTH, 92] },
          {
            time: caption('用时', -232, 20),
            'lb_time@Label': valueLabel(-232),
            hands: caption('对局', -110, 20),
            'lb_duiju@Label': valueLabel(-110),
            wins: caption('胜率', -4, 20),
            'lb_shenglv@Label': valueLabel(-4),
            energy: caption('消耗体力', 110, 20),
            'lb_tili@Label': valueLabel(110),
            experience: caption('获得经验', 232, 20),
            'lb_jinyan@Label': valueLabel(232),
          },
        ),
        sums: card(
          { at: [0, -50], size: [WIDTH, 100] },
          {
            won: caption('派遣战绩', -222, 22),
            'lb_zhanji@Label': sumLabel(22),
            left: caption('带回本金', -222, -22),
            'lb_left@Label': sumLabel(-22),
          },
        ),
      },
    ),
    bags: tray(
      { at: [162, -73], size: [WIDTH, 146] },
      {
        'scrollView@ScrollView': scroll(
          { size: [WIDTH - 24, 140], horizontal: true },
          { 'bcontent@': autoLayout({ anchor: [0, 0.5], layout: { spacingX: 5 } }, {}) },
        ),
        'obj_empty@Label': text('这次没有带回福袋', { color: INK.faded }),
      },
    ),
    'offer@': autoLayout(
      { at: [162, -174], layout: { spacingX: 6 } },
      {
        'toggle_extra@Toggle': check({ on: true }),
        'desc@Label': text('', offerStyle),
        'sp_consume@': image('art://item-diamond', { size: [32, 32] }),
        'lb_toggle@Label': text('', offerStyle),
      },
    ),
    'btn_open@': btn('领取', { at: [162, -234], size: [240, 72] }),
    'btnClose@': closeBtn(),
  },
);
