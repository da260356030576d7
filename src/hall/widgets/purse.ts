import { CURRENCIES } from '../../core/config/currencies.ts';
import { withComponent } from '../../ui/kit/elements/basic.ts';
import { balancePill } from '../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import type { Element } from '../../ui/kit/layout.ts';
import { UserBeanComp } from './UserBeanComp.ts';

const balances: Record<string, Element<'Sprite' | 'UITransform'>> = {};
for (const { key, icon } of CURRENCIES) {
  if (key) balances[key] = balancePill(icon, { size: [160, 42] });
}

/** Space for three balances. If there are more, the bar is scaled down to this width. */
const WIDTH = 500;

/** Bar with the player's balances. `at` is the position of the bar's right end. */
export const purse = (at: readonly [number, number]) =>
  withComponent(
    autoLayout({ at, anchor: [1, 0.5], size: [WIDTH, 42], layout: { spacingX: 10, room: WIDTH } }, balances),
    'UserBeanComp',
    UserBeanComp,
  );
