/*
 * Describes the battle lobby's screen as nested data: a bar at the top, a column of entries on the
 * left, the room list beside it and a quick start button at the bottom. The form class builds on
 * this description and fills in what changes, such as the title and the recommended room. The room
 * list is empty here because the form adds a card for each room. `ROOM_LIST_X` is shared with the
 * form, whose opening animation has to end where the list is laid out.
 */
import { barSkin } from '../../hall/main/cardSkin.ts';
import { plateEntry } from '../../hall/main/featureButtons.ts';
import { ROOM_GRID } from '../../hall/rooms/coin/cardPlaces.ts';
import { fastStartCaption, fastStartRoom } from '../../hall/widgets/fastStartTexts.ts';
import { hallBg } from '../../hall/widgets/HallBgComp.ts';
import { UserBeanComp } from '../../hall/widgets/UserBeanComp.ts';
import { group, image, screen, text, withComponent } from '../../ui/kit/elements/basic.ts';
import { backBtn, btn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { balancePill } from '../../ui/kit/elements/rewards.ts';
import { screenName, screenTop } from '../../ui/kit/elements/screenTop.ts';
import { scroll } from '../../ui/kit/elements/scroll.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { tabPlate } from '../../ui/kit/skins/parts.ts';

/** Shows the player's balance of coins for the battle rooms. */
const purse = withComponent(
  group(
    { at: [-150, -48], edge: { right: 190 } },
    {
      bgbjg: balancePill('art://item-pine-crystals', { size: [210, 46] }),
    },
  ),
  'UserBeanComp',
  UserBeanComp,
);

/** The x position of the room list, next to the column on the left. */
export const ROOM_LIST_X = 110;

/**
 * The form reads the part of a key before the @ sign as a field: 'btnFastEnter@' is
 * `this.btnFastEnter`, and 'changci@Label' is the label whose text it sets. Renaming such a key
 * therefore means changing the form too. The three entries on the left are 130 apart, at 108, -22
 * and -152.
 */
export const battleLobby = screen({
  'bg@HallBgComp': hallBg,
  'top@': screenTop({
    'btn_back@': backBtn(),
    'lb_title@Label': screenName(),
    purse,
    'btn_rule@': roundBtn('art://glyph-help', { at: [590, -48], edge: { right: 22 } }),
  }),
  'left@': darkPanel(
    { at: [-516, 10], size: [212, 510], edge: { left: 16 }, radius: 18 },
    {
      tab: image(tabPlate(true, 58), { at: [0, 206], size: [180, 58] }),
      'desc@Label': text('', {
        at: [0, 206],
        font: 'title',
        fontSize: 26,
        color: '#FFF1C2',
        outline: '#7C0F18',
        outlineWidth: 4,
      }),
      'btn372@': plateEntry('开局福卡', 'art://item-ticket', { at: [0, 108], scale: 1.2 }),
      'btn408@': plateEntry('牌局赐福', 'art://crit-card', { at: [0, -22], scale: 1.2 }),
      'btnBackpack@': plateEntry('背包', 'art://menu-backpack', { at: [0, -152], scale: 1.2 }),
    },
  ),
  'roomScrollView@ScrollView': scroll({ at: [ROOM_LIST_X, 10], size: ROOM_GRID.size, bar: false }, {}),
  down: group(
    { size: [1280, 0], edge: { left: 0, right: 0, bottom: 0 } },
    {
      bar: image(barSkin(), { at: [0, 54], size: [2600, 112], kind: 'simple' }),
      'btnFastEnter@': btn(
        '',
        { at: [444, 74], size: [344, 100], edge: { right: 24 } },
        { words: fastStartCaption, 'changci@Label': fastStartRoom },
      ),
    },
  ),
});
