import { withComponent } from '../../ui/kit/elements/basic.ts';
import { balancePill } from '../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { UserBeanComp } from './UserBeanComp.ts';

const pillStyle = { size: [160, 42] } as const;

/** Bar with the player's balances. `at` is the position of the bar's right end. */
export const purse = (at: readonly [number, number]) =>
  withComponent(
    autoLayout(
      { at, anchor: [1, 0.5], size: [500, 42], layout: { spacingX: 10 } },
      {
        gold: balancePill('art://item-coin', pillStyle),
        diamond: balancePill('art://item-diamond', pillStyle),
        suibei: balancePill('art://item-crystal', pillStyle),
      },
    ),
    'UserBeanComp',
    UserBeanComp,
  );
