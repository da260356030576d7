/*
 * Builds the node tree of the hall's main window and attaches the components that bring parts of
 * it to life. Placement constants come first, then a group for each edge of the screen, and
 * `mainLayout` at the end stacks these groups over the background and the figure. Positions inside
 * a group count from a point tied to an edge, so on a wider screen the groups move apart while
 * distances within each stay the same. Many nodes start with `hidden: true` and stay invisible
 * until other code shows them. The groups are built while the module loads, so a constant must be
 * declared above the group that uses it.
 */
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { clipped, dim, element, group, image, screen, text, withComponent } from '../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { headFrame } from '../../ui/kit/elements/headFrame.ts';
import { progress } from '../../ui/kit/elements/inputs.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { balancePill } from '../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { bubble, darkPanel } from '../../ui/kit/elements/surfaces.ts';
import type { NodeProps } from '../../ui/kit/layout.ts';
import { INK, NIGHT } from '../../ui/kit/palette.ts';
import { ActivityBtnEnter_Hall } from '../activities/bars/ActivityBtnEnter_Hall.ts';
import { activityStrip } from '../activities/bars/strip.ts';
import { assistantFigure } from '../company/assistant/figure/AssistantComp.ts';
import { beastEntry } from '../rooms/beasts/hallButton.ts';
import { danTag } from '../rooms/dan/danBadge.ts';
import { fastStartCaption, fastStartRoom } from '../widgets/fastStartTexts.ts';
import { hallBg } from '../widgets/HallBgComp.ts';
import { UserBeanComp } from '../widgets/UserBeanComp.ts';
import { COLUMN } from './ActivityColumn.ts';
import { barSkin } from './cardSkin.ts';
import { gameCards } from './cards.ts';
import { menuEntry, moreEntry, sideEntry, summonEntry, withCountDot, withRedDot } from './featureButtons.ts';
import { ENTRY } from './MenuBar.ts';

/**
 * Shared by the four pills, and also the source of the row's width and height, so a change of size
 * here resizes the row with them. `as const` keeps `size` a pair of numbers instead of an array of
 * any length.
 */
const pillStyle = { size: [168, 42] } as const;
/**
 * Used both for the spacing of the row and for its computed width; with separate numbers, the
 * pills would no longer fill the row exactly.
 */
const PILL_GAP = 11;
/** Position and width of the row with the player's currencies. */
export const COUNTERS = { x: 91, width: 4 * pillStyle.size[0] + 3 * PILL_GAP };
/**
 * The row has a fixed size because of `fit: false`: four pills of 168 and three gaps of 11 make 4
 * * 168 + 3 * 11 = 705. The number of pills is written by hand in `COUNTERS.width`, so adding or
 * removing one here means changing the 4 and the 3 there, too. `top` places the finished row in
 * its right-hand group, next to the mail button, which limits how far the row can grow.
 */
const counters = withComponent(
  autoLayout(
    {
      at: [COUNTERS.x, -49],
      size: [COUNTERS.width, pillStyle.size[1]],
      layout: { spacingX: PILL_GAP, align: 'start', fit: false },
    },
    {
      gold: balancePill('art://item-coin', pillStyle),
      diamond: balancePill('art://item-diamond', pillStyle),
      hammer: balancePill('art://item-hammer', pillStyle),
      suibei: balancePill('art://item-crystal', pillStyle),
    },
  ),
  'UserBeanComp',
  UserBeanComp,
);

/**
 * Holds only the look of the nickname. It is spread before `at` and `anchor`, so a position added
 * here would be overridden by the one given in `top`.
 */
const nameStyle = { color: '#ffffff', outline: NIGHT, outlineWidth: 4, fontSize: 26, weight: 700 } as const;
/**
 * Props for a group without an extent of its own. With a width and height of 0, a distance in
 * `edge` leads to a single point, and the children's `at` counts from there, however far they
 * reach. `place` is spread last, so it can add an `at`, as `left` does for its height of 226, and
 * would also replace `size` if it contained one.
 */
const edgeGroup = (place: NodeProps): NodeProps => ({ size: [0, 0], ...place });
/**
 * Bar as wide as the screen. Its groups are attached to the left or right edge, so that they keep their distance from
 * it on any screen.
 */
const fullWidthBar = (place: NodeProps['edge']): NodeProps => ({
  size: [1280, 0],
  edge: { left: 0, right: 0, ...place },
});
/** Position of a red dot in the upper right corner of a button's icon. */
const SIDE_DOT = { at: [34, 32] } as const;
/**
 * Offset from the menu button that the mark belongs to. Red dots and count dots share it, so that
 * both kinds appear at the same height along the menu; it is higher than `SIDE_DOT`, 40 instead of
 * 32.
 */
const MENU_DOT = { at: [30, 40] } as const;
/**
 * Puts the origin 640 from the left edge, which is the middle of a screen 1280 wide. Children can
 * thus use coordinates from -640 upwards: the portrait at x -574 is 640 - 574 = 66 from the edge
 * on any screen. If the screen is 1500 wide, its middle is at 750, and the origin stays 110 to the
 * left of it. The distance counts from the parent's edge, so the parent has to span the whole
 * screen, as `fullWidthBar` does.
 */
const LEFT = edgeGroup({ edge: { left: 640 } });
/**
 * Mirror image of `LEFT`: x 640 is the right edge, so the settings button at 586 has its center 54
 * away from it. The currencies, the games, the quick-start button and the guide's layer all use
 * this object, and changing its distance moves them together.
 */
const RIGHT = edgeGroup({ edge: { right: 640 } });

/** Upper edge of the hall: the player's details and currencies, with the buttons for mail and settings. */
const top = group(fullWidthBar({ top: 0 }), {
  player: group(LEFT, {
    'btn_userinfo@': element<'Button'>({ at: [-574, -66], size: [100, 100] }, (node) => void node.addComponent(Button)),
    'imghead@Sprite': image('art://face-01', { at: [-574, -64], size: [78, 78] }),
    'icon_Frame@Skeleton': headFrame({ at: [-574, -64], size: [78, 78] }),
    'lb_level@Label': text('1级', {
      at: [-574, -112],
      fontSize: 20,
      weight: 900,
      color: INK.cream,
      outline: '#6E3206',
      outlineWidth: 6,
    }),
    'lbname@Label': nick(150, { ...nameStyle, at: [-512, -36], anchor: [0, 0.5] }),
    'btn_vip@': withRedDot(badge('', 'gold', { at: [-322, -36], round: true, size: [72, 28] }), 'vip_redPoint', {
      at: [34, 12],
    }),
    'vipLB@Label': text('VIP0', { at: [-322, -36], fontSize: 20, weight: 900, color: '#6E2C06' }),
    // If the player has neither a title nor a rank, the bar with the level is centered vertically.
    lines: autoLayout(
      { at: [-512, -76], anchor: [0, 0.5], size: [220, 48], layout: { kind: 'column', spacingY: 4, fit: false } },
      {
        titles: autoLayout(
          { anchor: [0, 0.5], size: [0, 26], layout: { spacingX: 8, room: 240 } },
          {
            'user_designation@': badge('', 'violet', { size: [110, 26], hidden: true }),
            'danInfo@': danTag({ hidden: true, outline: '#3A1424' }),
          },
        ),
        level: group(
          { at: [110, 0], size: [220, 18] },
          {
            'lvBar@ProgressBar': progress({ size: [220, 18] }),
            'lvBarLabel@Label': text('0%', {
              fontSize: 20,
              color: '#ffffff',
              outline: '#3A1424',
              outlineWidth: 5,
            }),
          },
        ),
      },
    ),
  }),
  corner: group(RIGHT, {
    'counters@UserBeanComp': counters,
    'btn_mail@': withRedDot(roundBtn('art://menu-mail', { at: [512, -48], iconSize: 38 }), 'mail_redPoint', {
      at: [22, 20],
      number: '',
    }),
    'btn_setting@': roundBtn('art://glyph-settings', { at: [586, -48] }),
  }),
});

/** Left edge of the hall: free coins, other features, and activities. */
const left = group(edgeGroup({ edge: { left: 22 }, at: [0, 226] }), {
  'features@': autoLayout(
    { at: [46, 0], anchor: [0.5, 1], size: [92, 180], layout: { kind: 'column', spacingY: COLUMN.gap } },
    {
      'btn_freecoin@': withRedDot(sideEntry('btn_freecoin'), 'freecoin_redPoint', SIDE_DOT),
      'btn_bounty@': withRedDot(sideEntry('btn_bounty'), 'bounty_redPoint', SIDE_DOT),
      'btn_dress_call@': withRedDot(summonEntry(), 'dresscall_redPoint', SIDE_DOT),
      'btn_assistant@': sideEntry('btn_assistant'),
    },
  ),
  'activityBeside@': closeOnTap(group({ size: [6000, 4000], hidden: true }, {})),
  'activityBack@': darkPanel({ at: [-10, 0], anchor: [0, 1], hidden: true }, {}),
  'mask_activel@': clipped(
    { anchor: [0, 1] },
    {
      'activeBtnArr@': withComponent(
        autoLayout(
          {
            anchor: [0, 1],
            size: [COLUMN.width, 0],
            layout: { kind: 'grid', spacingX: 4, spacingY: COLUMN.gap },
          },
          {},
        ),
        'ActivityBtnEnter_Hall',
        ActivityBtnEnter_Hall,
        () => ({ scene_type: SCENE_TYPE.HALL }),
      ),
    },
  ),
  'btn_moreact@': withRedDot(
    roundBtn('art://glyph-arrow-right', { size: [48, 48], hidden: true }),
    'moreact_redPoint',
    {
      at: [15, 15],
    },
  ),
});

/** Right side of the hall: the games, and next to them another column of activities. */
const right = group(RIGHT, {
  'btns_right@': group({}, gameCards()),
  'activeBtnArr_tr@': activityStrip({
    scene: SCENE_TYPE.HALL_TOP_RIGHT,
    kind: 'column',
    at: [-252, 230],
    anchor: [0.5, 1],
  }),
});

/** Lower edge of the hall: the menu and the quick-start button. */
const down = group(fullWidthBar({ bottom: 0 }), {
  bar: image(barSkin(), { at: [0, 54], size: [2600, 112], kind: 'simple' }),
  menu: group(LEFT, {
    'btns_bl_1@': autoLayout(
      { at: [-616, 52], anchor: [0, 0.5], layout: { kind: 'row', spacingX: ENTRY.gap } },
      {
        'btn_shop@': menuEntry('btn_shop'),
        'btn_exchange@': menuEntry('btn_exchange'),
        'btn_dressup@': withCountDot(menuEntry('btn_dressup'), 'backpack_new', MENU_DOT),
        'btn_bag@': withCountDot(menuEntry('btn_bag'), 'backpack', MENU_DOT),
        'btn_act@': withRedDot(menuEntry('btn_act'), 'act_redPoint', MENU_DOT),
        'btn_task@': withRedDot(menuEntry('btn_task'), 'task_redPoint', MENU_DOT),
        'btn_town@': withRedDot(menuEntry('btn_town'), 'town_redPoint', MENU_DOT),
        'btn_shenshou@': beastEntry(),
        'btn_achieve@': withRedDot(menuEntry('btn_achieve'), 'achieve_redp', MENU_DOT),
        'btn_dan@': menuEntry('btn_dan'),
        'btn_exchange_new@': menuEntry('btn_exchange_new'),
        'btn_msxy@': withRedDot(menuEntry('btn_msxy'), 'msxy_redPoint', MENU_DOT),
        'btn_teaching@': menuEntry('btn_teaching'),
        'btn_goldrecord@': menuEntry('btn_goldrecord'),
        'btn_qa@': menuEntry('btn_qa'),
        'btn_more@': withRedDot(moreEntry(), 'more_redPoint', MENU_DOT),
      },
    ),
    'more_panel@': closeOnTap(
      group(
        { size: [6000, 4000], hidden: true },
        {
          'more_list@': darkPanel({ at: [0, 120], anchor: [1, 0] }, {}),
        },
      ),
    ),
  }),
  start: group(RIGHT, {
    'btn_fast@': btn(
      '',
      { at: [444, 74], size: [344, 100] },
      {
        words: fastStartCaption,
        'lb_fast@Label': fastStartRoom,
        'extratips_6@': darkPanel(
          { at: [0, 60], size: [250, 30], radius: 15, hidden: true },
          { 'lbextratips_6@Label': text('', { fontSize: 20, color: INK.sum }) },
        ),
        'anim_node@': group(
          { at: [136, -18], hidden: true },
          { 'hand@': image('art://hand-pointing', { size: [88, 88] }) },
        ),
      },
    ),
  }),
});

/**
 * Width of the figure's speech bubble, and its distance from the middle of the figure. It leaves space for an activity
 * button on its right.
 */
const BUBBLE = { x: -46, width: 220 };

/**
 * Later children lie in front of earlier ones, so their order matters: the figure stands on the
 * stage, the buttons in `root@` cover both, the guide for new players dims all of these, and
 * `guide_bg@` covers even the guide. Stage, figure, bubble and assistant are built around x -366
 * and have to be moved together; the bubble ends up at -366 - 46 = -412. `guideLayer@` is placed
 * like `right@`, so coordinates among the games mean the same spot in it, and it comes after
 * `guideBackground@` to stay bright.
 */
export const mainLayout = screen({
  'bg_spine@HallBgComp': hallBg,
  stage: image('art://stage-drum', { at: [-366, -215], scale: 0.82 }),
  'rolespine@Skeleton': skeleton(null, { at: [-366, -21], scale: 0.76 }),
  'role_tips@': bubble('今晚手气旺，\n来一局？', {
    at: [-366 + BUBBLE.x, 204],
    size: [BUBBLE.width, 90],
    tail: 'right',
  }),
  'assistantComp@AssistantComp': assistantFigure({
    at: [-366, -196],
    scale: 0.76,
    bubbleX: BUBBLE.x,
    bubbleWidth: BUBBLE.width,
  }),
  'assistanttips@': badge('点我看看助理', 'red', { at: [-366, -232], round: true, hidden: true }),
  'root@': screen({
    'top@': top,
    'right@': right,
    // In front of the games, so that a tap on a game only closes the opened activity panel.
    'left@': left,
    'down@': down,
  }),
  'newplayerGuideRoot@': screen(
    {
      'guideBackground@': dim(0.72),
      'guideLayer@': group(RIGHT, {}),
      hint: bubble('选一个游戏开始吧', { at: [-366, 204], size: [288, 60] }),
      'auto_game@Label': text('', { at: [-366, 130], fontSize: 22, color: INK.cream, outline: NIGHT, outlineWidth: 5 }),
    },
    { hidden: true },
  ),
  // On a slow connection, the story for new players takes several seconds to open.
  'guide_bg@': screen(
    { dim: dim(0.96), loading: text('加载中...', { at: [0, -74], fontSize: 26, color: INK.cream }) },
    { hidden: true },
  ),
});
