/*
 * Describes the coin lobby's screen as a tree of elements, which `UiGoldMain` passes to `formOf`
 * and then reads and fills through fields such as `games` and `purse`. The tree holds positions,
 * looks and starting visibility, while texts, room cards and click handlers for the rooms come
 * from that class. The purse is the exception to the fixed tree: its children are built in a loop
 * from `CURRENCIES`. The room list takes its size from `ROOM_GRID`, so the viewport and the card
 * positions computed from the same constant stay in step.
 */
import { CURRENCIES } from '../../../core/config/currencies.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { dim, element, group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { backBtn, btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap, closeOnTapOutside } from '../../../ui/kit/elements/closeOnTap.ts';
import { balancePill } from '../../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { screenName, screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { tabList } from '../../../ui/kit/elements/tabList.ts';
import { buildNode, type Element } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { activityStrip } from '../../activities/bars/strip.ts';
import { barSkin } from '../../main/cardSkin.ts';
import { sideEntry, withRedDot } from '../../main/featureButtons.ts';
import { fastStartCaption, fastStartRoom } from '../../widgets/fastStartTexts.ts';
import { hallBg } from '../../widgets/HallBgComp.ts';
import { UserBeanComp } from '../../widgets/UserBeanComp.ts';
import { ROOM_GRID } from './cardPlaces.ts';

/** Balance of the currency that the rooms are played for. */
const purse: Element<'UITransform'> = element({ at: [-150, -48], edge: { right: 190 } }, (node) => {
  // All pills are built up front with the same options, and `showFastEnterRoom` then leaves active
  // only those whose name equals the key of the room's currency.
  for (const { key, icon, ruletype } of CURRENCIES) {
    // The comparison with `undefined` keeps a currency whose `ruletype` is 0, which a plain truth
    // test would drop.
    const hasRooms = ruletype !== undefined;
    if (key && hasRooms) buildNode(balancePill(icon, { size: [190, 46] }), key, node);
  }
  node.addComponent(UserBeanComp);
});

/**
 * Keys with an `@` that `UiGoldMain` uses as fields must be renamed there too. The room list
 * starts at x = 110 to leave space for the tabs: at a width of 1280, the panel ends at -516 + 106
 * = -410 and the list begins at 110 - 490 = -380. `slideRoomsIn` repeats this 110, so change both
 * together. The jackpot button, the card counter, the empty text and the picture start hidden,
 * until the lobby knows that they apply.
 */
export const lobbyLayout = screen({
  'bg@HallBgComp': hallBg,
  'top@': screenTop({
    'btn_back@': backBtn(),
    'lb_title@Label': screenName(),
    'purse@': purse,
    'btn_img@': btn('鸿福大奖', {
      color: 'red',
      at: [150, -48],
      size: [170, 56],
      edge: { right: 410 },
      hidden: true,
    }),
    'btn_rule@': roundBtn('art://glyph-help', { at: [590, -48], edge: { right: 22 } }),
  }),
  'side@': group(
    { at: [0, 10], size: [1280, 510], edge: { left: 0, right: 0 } },
    {
      'left@': darkPanel(
        { at: [-516, 0], size: [212, 510], edge: { left: 16 }, radius: 18 },
        { 'games@TabList': tabList({ size: [196, 490], tab: [180, 58], gap: 12 }) },
      ),
    },
  ),
  'roomScrollView@ScrollView': scroll({ at: [110, 10], size: ROOM_GRID.size, bar: false }, {}),
  'empty@Label': text('功能暂未开放,尽请期待!', { at: [110, 10], fontSize: 28, color: INK.cream, hidden: true }),
  'down@': group(
    { size: [1280, 0], edge: { left: 0, right: 0, bottom: 0 } },
    {
      bar: image(barSkin(), { at: [0, 54], size: [2600, 112], kind: 'simple' }),
      'btn_freecoin@': withRedDot(
        { ...sideEntry('btn_freecoin'), place: { at: [-560, 56], size: [92, 86], edge: { left: 30 } } },
        'freecoin_redPoint',
        { at: [34, 32] },
      ),
      goods: autoLayout(
        { at: [-410, 56], layout: { spacingX: 14 } },
        {
          'btn_shop@': btn('兑换', { color: 'jade', size: [150, 64] }),
          'cards@': balancePill(null, { size: [130, 46], hidden: true }),
        },
      ),
      activities: autoLayout(
        { at: [-250, 58], anchor: [0, 0.5], layout: { spacingX: 8 } },
        {
          'activeBtnArr@': activityStrip({ scene: SCENE_TYPE.COIN_LOBBY }),
          'activeBtnArr2@': activityStrip({ scene: SCENE_TYPE.RULE_SET_LOBBY }),
        },
      ),
      'btnFastEnter@': btn(
        '',
        { at: [444, 74], size: [344, 100], edge: { right: 24 } },
        { words: fastStartCaption, 'changci@Label': fastStartRoom },
      ),
    },
  ),
  'popui@': screen(
    {
      ground: closeOnTapOutside(dim()),
      'pop@Sprite': image(null, { size: [860, 500] }),
      'btn_popClose@': closeOnTap(roundBtn('art://glyph-close', { at: [440, 256] })),
    },
    { hidden: true },
  ),
});
