/*
 * Lays out a window with a banner, discount flags, tabs and a button with states, then fills them
 * with sample data. `layout` only describes the window; calling `hallWidgets` builds it on the
 * scene's canvas and sets the widgets through their components. The flags are matched to their
 * data by position, so `discounts` decides both how many flags the upper row has and what they
 * show.
 */
import { app } from '../../engine/app.ts';
import { dim, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { tabs } from '../../ui/kit/elements/inputs.ts';
import { row } from '../../ui/kit/elements/rows.ts';
import { card, panel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { banner } from './banner.ts';
import { DiscountComp } from './DiscountComp.ts';
import { discountFlag } from './discountFlag.ts';
import { states } from './StatesButton.ts';
import { tabView } from './TabView.ts';

const page = (word: string) => card({}, { word: text(word, { fontSize: 28 }) });
/** Discounts for the upper row of flags. The last two show no flag. */
const discounts = ['8折', '7.5折', '8.88折', '0', ''];

const layout = screen({
  background: dim(),
  root: panel(
    { size: [1120, 630], title: '大厅部件' },
    {
      'banner@RollingPageView': banner({ at: [-330, 110], size: [400, 200] }),
      flags: card(
        { at: [170, 110], size: [520, 200] },
        {
          upper: row(
            { at: [0, 50], gap: 24 },
            Object.fromEntries(discounts.map((_, index) => [`flag${index}`, discountFlag()])),
          ),
          lower: row({ at: [0, -50], gap: 90 }, { times: discountFlag(), number: discountFlag() }),
        },
      ),
      'tabView@TabView': tabView({
        at: [-60, -180],
        size: [560, 180],
        tabs: tabs(['签到', '任务', '商店'], { at: [0, 118] }),
        pages: [page('签到页'), page('任务页'), page('商店页')],
      }),
      'states@StatesButton': states(
        { at: [400, -180], size: [200, 66] },
        { get: btn('领取'), got: btn('已领取', { color: 'off' }) },
      ),
      mark: image('art://cat-peek', { at: [430, -60], size: [110, 72] }),
    },
  ),
});

export const shots = {
  hallWidgets: () => {
    const window = buildNode(layout, 'hall widgets', app.scene.canvas);
    // These are the built components; within this method they hide the imported functions of the
    // same names.
    const { banner, tabView, states } = fieldsOf(window, layout);

    banner.setItem(['art://hall-day', 'art://hall-night', 'art://login-night'].map((icon) => ({ icon })));
    banner.startMove(true);

    const sizes = { numsize: [32, 32, 30, 24], descsize: [26, 26, 24, 18] };
    // The code below relies on the order of the layout: the upper row at 0 to 4, then `times` at 5
    // and `number` at 6.
    const flags = window.componentsBelow(DiscountComp);

    // `desk_type` alternates along the row: '8折' gets 1, '7.5折' gets 2, '8.88折' gets 1 again.
    for (const [index, discount] of discounts.entries())
      flags[index]!.setData({ discount, desk_type: index % 2 ? 2 : 1 }, sizes);

    const [multiplierFlag, numberFlag] = flags.slice(discounts.length);
    multiplierFlag!.setData_v2({ discount: '10' }, true);
    numberFlag!.setData_v3(null, true, 0.1, sizes);
    tabView.setCurrent(1);
    states.setState(1);
  },
};
