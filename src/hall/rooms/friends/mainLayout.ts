/*
 * Describes the node tree of the main friends screen, which UiBfMain extends and fills. Keys with
 * an @ are the ones that UiBfMain reads as fields, with the component type after the @ where one
 * is needed, so renaming them breaks that class. Two small helpers build the entry cards and the
 * menu buttons, so that those differ only in words, picture, colours and place.
 */
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { element, group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { backBtn } from '../../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { screenName, screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { buildNode, type Element, type NodeProps } from '../../../ui/kit/layout.ts';
import { activityStrip } from '../../activities/bars/strip.ts';
import { barSkin, type CardColors, cardSkin } from '../../main/cardSkin.ts';
import { barEntry } from '../../main/featureButtons.ts';
import { banner } from '../../widgets/banner.ts';
import { hallBg } from '../../widgets/HallBgComp.ts';

/**
 * Used for both the node and its skin, so the painted card and its node keep the same size.
 */
const CARD_SIZE = [266, 400] as const;
const JADE: CardColors = ['#A6F2C8', '#2BB583', '#0F7A5A', '#064534'];
const BLUE: CardColors = ['#8FD6FF', '#3E9CE6', '#1B62B4', '#0C356E'];
const textStyle = { color: '#ffffff', outline: '#2A1440', outlineWidth: 6 } as const;

/** Card for one of the two ways into a room: creating or joining one. */
const entryCard = (words: string, subtitle: string, picture: string, colors: CardColors, place: NodeProps) =>
  element<'Button'>({ ...place, size: CARD_SIZE }, (node) => {
    // The skin is built on the card's own node and comes first, so that the picture and the texts
    // appear in front of it.
    image(cardSkin(colors, ...CARD_SIZE, 128), { size: CARD_SIZE }).build(node);
    buildNode(image(`art://${picture}`, { at: [0, 52], size: [220, 187] }), 'picture', node);
    buildNode(text(words, { at: [0, -112], font: 'title', fontSize: 42, ...textStyle }), 'name', node);
    buildNode(text(subtitle, { at: [0, -160], fontSize: 22, color: '#E4FFF1' }), 'sub', node);
    // The element's type promises a Button, so the component has to be added here.
    node.addComponent(Button);
  });

const menuButton = (words: string, icon: string): Element<'Button' | 'UITransform'> =>
  barEntry(words, image(`art://${icon}`, { at: [0, 16], size: [62, 62] }));

/**
 * The two cards are 266 wide and centred at -142 and 142, which leaves a gap of 18 between them.
 * Their group is 560 wide at x 342, so it ends at 622, matching the right margin of 18 on a 1280
 * wide screen. UiBfMain slides `top` and `btnArr` in as wholes, so parts that should move together
 * belong inside them. The menu uses an automatic layout instead of fixed positions, and its town
 * button may be hidden.
 */
export const friendsLayout = screen({
  'bg@HallBgComp': hallBg,
  stage: image('art://stage-drum', { at: [-450, -215], scale: 0.82 }),
  'rolespine@Skeleton': skeleton(null, { at: [-450, -21], scale: 0.76 }),
  'rolling@RollingPageView': banner({ at: [-116, 92], size: [330, 192] }),
  'activeBtnArr@ActivityBtnEnter': activityStrip({
    scene: SCENE_TYPE.FRIENDS_HALL,
    at: [-116, -66],
    size: [330, 92],
  }),
  down: group(
    { size: [1280, 0], edge: { left: 0, right: 0, bottom: 0 } },
    {
      bar: image(barSkin(), { at: [0, 54], size: [2600, 112], kind: 'simple' }),
      menu: autoLayout(
        { at: [0, 52], layout: {} },
        {
          'btn_rooms@': menuButton('我的房间', 'menu-friends'),
          'btn_record@': menuButton('战绩', 'menu-records'),
          'btn_bag@': menuButton('背包', 'menu-backpack'),
          'btn_myTown@': menuButton('小镇', 'menu-town'),
          'btn_setting@': menuButton('设置', 'menu-settings'),
        },
      ),
    },
  ),
  'top@': screenTop({
    'btn_back@': backBtn(),
    title: screenName('好友房'),
  }),
  'side@': group(
    { at: [0, 20], size: [1280, 420], edge: { left: 0, right: 0 } },
    {
      'btnArr@': group(
        { size: [560, 420], at: [342, 0], edge: { right: 18 } },
        {
          'btn_create@': entryCard('创建房间', '自己定规则', 'game-friends', JADE, { at: [-142, 0] }),
          'btn_join@': entryCard('加入房间', '输入六位房号', 'game-mahjong', BLUE, { at: [142, 0] }),
        },
      ),
    },
  ),
});
