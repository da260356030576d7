import { D } from '../../../../core/config/D.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Node } from '../../../../engine/Node.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, image } from '../../../../ui/kit/elements/basic.ts';
import { dayCell, showDay } from '../../../../ui/kit/elements/dayCell.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { bagStates, type DayBags } from './dayPass.ts';

const BAG_HEIGHT = 168;
const GAP = 8;
const CLAIMED_STAMP = { words: '已领取', ink: 'jade' } as const;

/** The two bags of items for one day of the pass: the free one above, the paid one below. */
export const dayColumn = (width: number) =>
  group(
    { size: [width, 2 * BAG_HEIGHT + GAP] },
    {
      free: group({ at: [0, (BAG_HEIGHT + GAP) / 2] }, { 'freeBag@': dayCell([width, BAG_HEIGHT]) }),
      paid: group({ at: [0, -(BAG_HEIGHT + GAP) / 2] }, { 'paidBag@': dayCell([width, BAG_HEIGHT]) }),
      'lockicon_c@': image('art://game-lock', { at: [width / 2 - 19, -GAP / 2 - 50], size: [34, 34] }),
    },
  );

interface BagView {
  /** The number of the day, counted from 1. */
  day: number;
  /** The row of `rewardConfig` with the contents of the bag. */
  rewardId: number;
  /** Without it, the bag is shown without a state. */
  status?: ClaimState;
  isPaid: boolean;
  /** Whether the player has to unlock the bag first. */
  isLocked?: boolean;
}

/** Shows a day's bag of items. An unknown bag leaves its place empty. */
export function showBag(cell: Node, { day, rewardId, status, isPaid, isLocked = false }: BagView): void {
  const reward = D.rewardConfig[rewardId];
  cell.active = !!reward;
  if (!reward) return;

  showDay(cell, {
    title: `第${day}天`,
    icon: reward.reward_icon,
    words: reward.reward_name ?? '',
    note: bagNote(status, isLocked),
    tone: isPaid ? 'today' : 'plain',
    stamp: status === ClaimState.CLAIMED ? CLAIMED_STAMP : undefined,
    isOpen: status === ClaimState.CLAIMABLE && !isLocked,
  });
}

function bagNote(status: ClaimState | undefined, isLocked: boolean): string | undefined {
  if (status === ClaimState.NOT_YET) return '未到';
  if (status === ClaimState.CLAIMABLE) return isLocked ? '待解锁' : '可领取';
  return undefined;
}

interface DayView {
  day: number;
  bags: DayBags;
  isUnlocked: boolean;
  tapFree(): void;
  tapPaid(): void;
}

export function showColumn(node: Node, { day, bags, isUnlocked, tapFree, tapPaid }: DayView): void {
  const { freeBag, paidBag, lockicon_c } = fieldsOf(node, dayColumn);
  const states = bagStates(bags);

  showBag(freeBag, { day, rewardId: bags.free_shop_id, status: states.free, isPaid: false });
  UIEventListener.Get(freeBag).Click(tapFree);

  const isLocked = !isUnlocked;
  showBag(paidBag, {
    day,
    rewardId: bags.senior_shop_id,
    status: states.paid,
    isPaid: true,
    isLocked,
  });
  // `showBag` hides a bag whose contents are unknown.
  lockicon_c.active = isLocked && paidBag.active;
  UIEventListener.Get(paidBag).Click(tapPaid);
}
