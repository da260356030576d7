import { withPart } from '../../ui/kit/elements/basic.ts';
import { capsule } from '../../ui/kit/elements/rewards.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { UserBeanComp } from './UserBeanComp.ts';

const part = { size: [160, 42] } as const;

/** Bar with the balances that pay for skins and packs. `at` is the position of the bar's right end. */
export const purse = (at: readonly [number, number]) =>
  withPart(
    live(
      { at, anchor: [1, 0.5], size: [500, 42], layout: { spacingX: 10 } },
      {
        gold: capsule('art://item-coin', part),
        diamond: capsule('art://item-diamond', part),
        suibei: capsule('art://item-crystal', part),
      },
    ),
    'UserBeanComp',
    UserBeanComp,
  );
