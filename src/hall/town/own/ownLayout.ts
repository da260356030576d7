/*
 * Describes the screen of the player's own town as a tree of nested elements. Later children lie
 * in front of earlier ones, so the order in `ownLayout` matters: input blocker, town view,
 * grass-colored sheet, controls, and finally the street celebration and the clouds. A key with `@`
 * becomes a field that code can use under the name before it. A bare `@` gives the node, and a
 * name after it gives a component, as in `townlv@Label`. Classes such as `TownStatus` and
 * `UiCityMain` rely on these names, so renaming a key means changing them as well.
 */
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import {
  element,
  fullScreen,
  group,
  image,
  screen,
  text,
  title,
  withComponent,
} from '../../../ui/kit/elements/basic.ts';
import { backBtn, btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { check, progress } from '../../../ui/kit/elements/inputs.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { balancePill } from '../../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { addKids, buildNode, type Checked, type Element, type Fields, type Kids } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { roundPlate } from '../../../ui/kit/skins/buttons.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';
import { activityStrip } from '../../activities/bars/strip.ts';
import { withRedDot } from '../../main/featureButtons.ts';
import { UserBeanComp } from '../../widgets/UserBeanComp.ts';
import { GRASS } from '../views/ground.ts';
import { targetPanel } from '../visit/uiFriendList.ts';
import { cloudCurtain } from './CloudCurtain.ts';
import { streetEnd } from './StreetEnd.ts';
import { vaultBox } from './VaultBox.ts';

/**
 * Side length of a side button, which is square. The buttons are placed at tops of 92, 204 and
 * 316, so they are 112 apart with gaps of 12 between them. The 310 in `sideButton` depends on this
 * size too: it is 360, the upper edge of the layout, minus half a button. With a top of 92, the
 * center is at 218 and the button's upper edge at 268, which is 92 below 360.
 */
const BUTTON_SIZE = 100;

/** The plate and the icon of a button. They turn gray if the feature is locked. */
const roundFace = (icon: string) =>
  group({}, { plate: image(roundPlate(92), { size: [92, 92] }), icon: image(icon, { at: [0, 6], size: [62, 62] }) });

/** Round button at the right edge that opens another window of the town. */
const sideButton = <K extends Kids>(label: string, top: number, face: K & Checked<K>) =>
  element<'Button', Fields<K>>(
    { size: [BUTTON_SIZE, BUTTON_SIZE], at: [530, 310 - top], edge: { right: 60, top } },
    (node) => {
      // The face goes in first, so that the label built next lies in front of it. Its keys are
      // kept in the type through `K`, which is how `cardFace@` and `petFace@` become fields of the
      // whole layout. The face of the task button has no `@`, so it is there for display only.
      addKids(node, face);
      // The label is 28 high and centered at -38, so it reaches from -52 to -24. It overlaps the
      // lower part of the plate, which ends at -46.
      buildNode(badge(label, 'red', { at: [0, -38], round: true, size: [84, 28] }), 'text', node);
      // The component sits on the outer node, so that face and label act as one button, whatever
      // face the caller passes in. It also has to match the kind `Button` that the element
      // declares.
      node.addComponent(Button);
    },
  );

/** Panel with the name of the street, and how many of its stars the player has. */
const statusPanel = darkPanel(
  { size: [330, 78], at: [-390, -52], edge: { left: 100 }, radius: 20 },
  {
    'townlv@Label': title('', { at: [-148, 16], anchor: [0, 0.5], fontSize: 30 }),
    'starProgressBg@ProgressBar': progress({ at: [-44, -18], size: [208, 18] }),
    'starAni@': image('art://item-exp-star', { at: [-146, -18], size: [34, 34] }),
    numbers: autoLayout(
      { at: [112, -18], layout: {} },
      {
        'starnum@Label': text('', { fontSize: 22, weight: 700, color: INK.sum }),
        slash: text('/', { fontSize: 22, color: INK.cream }),
        'starnummax@Label': text('', { fontSize: 22, weight: 700, color: INK.cream }),
      },
    ),
  },
);

/** Layout of the screen for the player's own town. The controls are placed in front of `view`, which draws the town. */
export const ownLayout = <Binds>(view: Element<any, Binds>) =>
  screen({
    ground: element(fullScreen, (node) => void node.addComponent(BlockInput)),
    'buildNode@': view,
    'mist@': image(solidColor(GRASS), fullScreen),
    'root@': group(fullScreen, {
      top: screenTop({
        'closeBtn@': backBtn({ at: [-590, -52], edge: { left: 20 } }),
        status: statusPanel,
        counters: autoLayout(
          {
            at: [68, -52],
            size: [520, 42],
            edge: { left: 448 },
            layout: { spacingX: 12, align: 'start', fit: false },
          },
          {
            'defNum@': balancePill('art://item-shield', { size: [120, 42], plus: false }),
            'hammerBg@': withComponent(
              group({ size: [168, 42] }, { hammer: balancePill('art://item-hammer') }),
              'UserBeanComp',
              UserBeanComp,
            ),
            'userstarNum@': balancePill('art://item-exp-star', { size: [130, 42], plus: false }),
          },
        ),
        'noticeBtn@': withRedDot(
          roundBtn('art://glyph-bell', { size: [60, 60], at: [514, -52], edge: { right: 96 } }),
          'noticeRed',
          {},
        ),
        'helpBtn@': roundBtn('art://glyph-help', { size: [60, 60], at: [590, -52], edge: { right: 20 } }),
      }),
      'targetNode@uiFriendList': targetPanel({ at: [-510, 32], edge: { left: 20 } }),
      'btnNode@': group(fullScreen, {
        'cardBtn@': withRedDot(sideButton('勋章', 92, { 'cardFace@': roundFace('art://item-medal-gold') }), 'cardRed', {
          at: [36, 36],
        }),
        'petBtn@': withRedDot(sideButton('宠物', 204, { 'petFace@': roundFace('art://pet-cat') }), 'petRed', {
          at: [36, 36],
        }),
        'taskBtn@': sideButton('任务', 316, { face: roundFace('art://menu-tasks') }),
        'actbtn@ActivityBtnEnter': activityStrip({
          scene: SCENE_TYPE.TOWN,
          at: [530, -160],
          size: [92, 92],
          edge: { right: 64 },
          kind: 'column',
        }),
        'buildBtn@': btn('修建小镇', {
          size: [180, 70],
          at: [530, -309],
          edge: { right: 20, bottom: 16 },
          fontSize: 34,
        }),
      }),
      'vault@VaultBox': vaultBox({ at: [-514, -280], edge: { left: 20, bottom: 16 } }),
      'past@': group(
        { at: [-330, -324], edge: { left: 240, bottom: 12 }, size: [180, 48] },
        {
          'showToggle@Toggle': check({ at: [-60, 0], on: true }),
          label: text('往日街区', {
            at: [-28, 0],
            anchor: [0, 0.5],
            fontSize: 22,
            color: '#ffffff',
            outline: '#1C5A46',
            outlineWidth: 5,
          }),
        },
      ),
    }),
    'levelUp@StreetEnd': streetEnd(),
    'cloud@CloudCurtain': cloudCurtain(),
  });
