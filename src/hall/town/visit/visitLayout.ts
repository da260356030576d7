/*
 * Builds the node tree of a screen for a visited town around a `view` that the caller supplies, so
 * the same controls can surround different drawings of a town. A full-screen layer that blocks
 * input and a meadow lie at the back, followed by the view with its panels and buttons. The last
 * layer, `forbid`, covers everything and also blocks input, but starts hidden, as does the hint.
 * Most texts start empty, so whoever uses the layout has to fill them in. The pets' holder sits
 * beyond the right side, which is why a pet must move left to come into view.
 */
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { element, fullScreen, group, image, screen, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { backBtn } from '../../../ui/kit/elements/buttons.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { type Element, withOwnFields } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { roundPlate } from '../../../ui/kit/skins/buttons.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';
import { playerTag } from '../shared/playerTag.ts';
import { GRASS } from '../views/ground.ts';
import { raidPanel } from './RaidPanel.ts';
import { targetPanel } from './uiFriendList.ts';

/** Button for an action, with the number of times that it is still possible. */
export const actionBtn = (label: string, icon: string, x: number) => {
  // The count is anchored at its right end and placed at x 50, the right side of a button 100
  // wide. A longer number therefore grows to the left, over its own button, and not into the next
  // one.
  const count = { fontSize: 24, weight: 900, color: INK.sum, outline: '#3A0610', outlineWidth: 6 } as const;
  // The width of 100 matches the positions passed in below: buttons at -100, 0 and 100 reach from
  // -150 to 150 and exactly fill their group, which is 300 wide. Changing one of these numbers
  // means changing the others.
  const parts = group(
    { size: [100, 108], at: [x, 0] },
    {
      plate: image(roundPlate(92), { size: [92, 92], at: [0, 6] }),
      'icon@Sprite': image(icon, { at: [0, 14], size: [60, 60] }),
      'caption@': badge(label, 'red', { at: [0, -36], round: true, size: [96, 30] }),
      'num@Label': text('', { ...count, at: [50, 36], anchor: [1, 0.5] }),
    },
  );
  // The names icon, caption and num recur in all three action buttons, so they are unique only
  // within one button.
  return withOwnFields(withComponent(parts, 'Button', Button));
};

/** Panel with the owner of the town, its street, and the hammers that can be won there. */
const ownerPanel = darkPanel(
  { size: [372, 72], at: [-356, 316], edge: { left: 98, top: 8 }, radius: 22 },
  {
    'imghead@': playerTag({ at: [-142, 0] }),
    'townlevel@Label': text('', { at: [-100, -17], anchor: [0, 0.5], fontSize: 22, color: INK.cream }),
    hammer: image('art://item-hammer', { at: [52, -17], size: [34, 34] }),
    'chuiziInfo@Label': text('', { at: [74, -17], anchor: [0, 0.5], fontSize: 22, weight: 700, color: INK.sum }),
  },
);

/** Layout of the screen for another player's town. The controls are placed in front of `view`, which draws the town. */
export const visitLayout = <Binds>(view: Element<any, Binds>) =>
  screen({
    ground: element(fullScreen, (node) => void node.addComponent(BlockInput)),
    'meadow@': image(solidColor(GRASS), fullScreen),
    'root@': group(fullScreen, {
      'buildNode@': view,
      'petNode@': group({ size: [0, 0], at: [760, -196], edge: { right: -120 } }, {}),
      'closeBtn@': backBtn({ at: [-590, 316], edge: { left: 20, top: 14 } }),
      owner: ownerPanel,
      'history@': darkPanel(
        { size: [744, 72], at: [248, 316], edge: { right: 20, top: 8 }, radius: 22 },
        {
          'lines@': autoLayout(
            { layout: { kind: 'column', spacingY: 2 } },
            {
              upper: text('', { fontSize: 22, color: INK.cream }),
              lower: text('', { fontSize: 22, color: INK.cream }),
            },
          ),
        },
      ),
      'hint@': darkPanel(
        { size: [520, 46], at: [40, -329], edge: { bottom: 8 }, radius: 23, hidden: true },
        { 'tip@Label': text('', { fontSize: 24, weight: 700, color: INK.sum }) },
      ),
      'targetNode@uiFriendList': targetPanel({ at: [-510, 32], edge: { left: 20 } }),
      'tuxiNode@': raidPanel,
      'operNode@': group(
        { size: [300, 108], at: [484, -302], edge: { right: 6, bottom: 4 } },
        {
          'attcard@': actionBtn('拆房子', 'art://item-missile', -100),
          'tuxicard@': actionBtn('抢锤子', 'art://item-bomb', 0),
          'stealBtn@': actionBtn('捞金币', 'art://item-coin-some', 100),
        },
      ),
    }),
    'forbid@': element({ ...fullScreen, hidden: true }, (node) => void node.addComponent(BlockInput)),
  });
