import { group, image, text, title } from '../../../ui/kit/elements/basic.ts';
import { backBtn, btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { balancePill } from '../../../ui/kit/elements/rewards.ts';
import { autoLayout, row } from '../../../ui/kit/elements/rows.ts';
import { screenName, screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { type NodeProps, withOwnFields } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { nightPanel } from '../../../ui/kit/skins/parts.ts';
import { turningRays } from '../../popups/rewards/rewardBackdrop.ts';
import { nightBackground } from '../../widgets/nightBackground.ts';

const OUTLINED_TEXT = { weight: 700, color: INK.cream, outline: '#2A0A22', outlineWidth: 5 } as const;
export const nightTextStyle = (fontSize: number) => ({ ...OUTLINED_TEXT, fontSize });

/** Background of the windows for prize draws: a lantern festival at night. */
export const summonBackground = nightBackground('art://login-night');

/** The upper left corner of a screen: back button and title. */
export const backAndTitle = (name: string, y = -48) => ({
  'btn_back@': backBtn(),
  heading: screenName(name, { at: [-490, y] }),
});

export const summonTop = (name: string) =>
  screenTop({
    ...backAndTitle(name, -40),
    'leftTime@Label': text('', { ...nightTextStyle(20), at: [-490, -78], anchor: [0, 0.5], edge: { left: 102 } }),
    purse: row(
      { at: [440, -48], edge: { right: 24 }, gap: 14 },
      {
        'tokens@': balancePill('art://item-summon', { size: [168, 44] }),
        'fragments@': balancePill('art://item-fragment', { size: [150, 44], plus: false }),
        'btn_rule@': roundBtn('art://glyph-help', { size: [54, 54] }),
      },
    ),
  });

/** Button that draws one or ten prizes, with the price above it. */
export const pullButton = withOwnFields((label: string, x: number) =>
  group(
    { at: [x, 0] },
    {
      plate: image(nightPanel(18), { at: [0, 62], size: [190, 36] }),
      cost: autoLayout(
        { at: [0, 62], size: [10, 32], layout: { spacingX: 6 } },
        {
          // The price's picture is in a group that is hidden for free draws. Otherwise a picture that loads late would
          // still appear.
          'icon@': group({ size: [32, 32] }, { 'picture@Sprite': image(null, { size: [32, 32] }) }),
          'price@Label': text('', nightTextStyle(20)),
        },
      ),
      'button@': btn(label, { size: [236, 82], color: label.includes('十') ? 'gold' : 'jade', fontSize: 36 }),
    },
  ),
);

export const pulls = group(
  { at: [-150, -272] },
  { 'one@': pullButton('召唤一次', -136), 'ten@': pullButton('召唤十次', 136) },
);

const ownedBadge = (place: NodeProps) => badge('已拥有', 'gold', { ...place, round: true, hidden: true });

/** A prize that can be drawn, with its picture, its name and a badge if the player owns it. */
export const prizeTile = group(
  { size: [132, 122] },
  {
    ground: image(nightPanel(14, 0.6), { size: [132, 122] }),
    'icon@Sprite': image(null, { at: [0, 14] }),
    'prizeName@Label': text('', { at: [0, -44], size: [122, 26], fit: 'shrink', fontSize: 20, color: INK.cream }),
    'owned@': ownedBadge({ at: [24, 46], scale: 0.8 }),
  },
);

/** The best prize above the stage, and the other prizes on the right. */
export const prizeParts = {
  'best@': group(
    { at: [-150, 62] },
    {
      rays: turningRays(760),
      light: image('art://light-glow', { size: [560, 560], color: '#FFB84D', glow: true }),
      'bestIcon@Sprite': image(null, { at: [0, 24] }),
      stage: image('art://stage-drum', { at: [0, -158], size: [380, 112] }),
      ribbon: image('art://ribbon-red', { at: [0, -126], size: [380, 58] }),
      'bestName@Label': title('', { at: [0, -122], fontSize: 30 }),
      'specialOwned@': ownedBadge({ at: [150, 110] }),
    },
  ),
  'pool@': darkPanel(
    { at: [442, -22], size: [348, 520], edge: { right: 24 }, radius: 22 },
    {
      heading: title('奖池', { at: [-116, 224], fontSize: 28 }),
      'btn_reward_preview@': btn('预览', { at: [104, 224], size: [112, 48], color: 'jade', icon: 'art://glyph-eye' }),
      'prizes@ListView': list({ at: [0, 2], size: [269, 376], item: prizeTile, column: 2, gap: 5 }),
      'btn_exchange_rewards@': btn('碎片兑换', { at: [0, -222], size: [236, 58], color: 'blue', fontSize: 26 }),
    },
  ),
} as const;
