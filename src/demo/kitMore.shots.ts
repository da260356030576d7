/*
 * Shows kit elements that need data after they are built. `showMore` builds the layout, gets its
 * named parts from `fieldsOf` and then fills the menu, the calendar, the milestones and the
 * countdown with made-up values. Both scenes run the same steps and differ only in whether the
 * spotlight points at the button.
 */
import { serverTime } from '../core/tools/serverTime.ts';
import { ClaimState } from '../core/wire/ClaimState.ts';
import { app } from '../engine/app.ts';
import { group, heading, image, screen, text } from '../ui/kit/elements/basic.ts';
import { btn } from '../ui/kit/elements/buttons.ts';
import { countDownTo } from '../ui/kit/elements/countDownTo.ts';
import { dayCell, SIGNED, showDay } from '../ui/kit/elements/dayCell.ts';
import { flag } from '../ui/kit/elements/marks.ts';
import { milestones } from '../ui/kit/elements/milestones.ts';
import { numberPad } from '../ui/kit/elements/numberPad.ts';
import { numberedKids } from '../ui/kit/elements/rows.ts';
import { spotlight } from '../ui/kit/elements/spotlight.ts';
import { stamp } from '../ui/kit/elements/stamp.ts';
import { stepper } from '../ui/kit/elements/stepper.ts';
import { card } from '../ui/kit/elements/surfaces.ts';
import { tabList } from '../ui/kit/elements/tabList.ts';
import { buildNode, fieldsOf } from '../ui/kit/layout.ts';

/**
 * All four days share this description, and `showDay` gives them their different contents later.
 * With a step of 140, a width of 132 leaves 8 units between two days.
 */
const day = dayCell([132, 160]);

/** Examples of larger building blocks of windows, such as tabs, a calendar and a number pad. */
const kitParts = screen({
  night: image('art://hall-night'),
  menu: card({ at: [-510, 30], size: [230, 620] }, { 'menu@TabList': tabList({ size: [206, 596], tab: [200, 64] }) }),
  days: card(
    { at: [-90, 210], size: [590, 260] },
    {
      name: heading('日历', { at: [-240, 104] }),
      'days@': numberedKids(4, () => day, { at: [-210, -20], step: [140, 0] }),
    },
  ),
  steps: card(
    { at: [-90, 0], size: [590, 140] },
    { 'steps@Milestones': milestones({ at: [-20, 14], size: [490, 64] }) },
  ),
  numbers: card(
    { at: [-90, -200], size: [590, 240] },
    {
      stepper: stepper({ at: [-140, 50], least: 1, most: 9999 }),
      big: stepper({ at: [-100, -50], size: [350, 54], big: 10 }),
      'left@Label': text('', { at: [190, 70], weight: 700 }),
      sold: group(
        { at: [190, -30], size: [150, 110] },
        {
          card: card({ size: [150, 110] }, { icon: image('art://item-gift', { size: [70, 70] }) }),
          flag: flag('限时', 'red', { at: [-50, 44] }),
          mark: stamp('已售罄', { side: 88 }),
        },
      ),
    },
  ),
  pad: card({ at: [340, 170], size: [250, 300] }, { pad: numberPad({ size: [226, 276], gap: 8 }) }),
  'target@': btn('点这里', { at: [340, -150], size: [170, 62] }),
  'spot@Spotlight': spotlight(),
});

/**
 * The ids start at 0 and the names at 1. `corner` runs through 0 to 4 again and again, so twelve
 * entries show every value at least twice. At 64 units each, they are also taller than the list,
 * 768 to 596.
 */
const MENU = Array.from({ length: 12 }, (_, id) => ({ id, name: `活动${id + 1}`, corner: id % 5 }));

function showMore(hasSpotlight: boolean): void {
  const kit = buildNode(kitParts, 'kit', app.scene.canvas);
  const parts = fieldsOf(kit, kitParts);
  parts.menu.show(MENU);
  parts.menu.choose(1);

  const coin = 'art://item-coin';
  // One tone for each of the four days, in the same order.
  const tones = ['plain', 'today', 'plain', 'weekend'] as const;
  for (const [index, cell] of parts.days.children.entries()) {
    const dayNumber = index + 1;
    const isSigned = dayNumber === 1;
    showDay(cell, {
      title: `第${dayNumber}天`,
      icon: coin,
      words: `${dayNumber}000`,
      tone: tones[index],
      stamp: isSigned ? SIGNED : undefined,
    });
  }

  const states = [ClaimState.CLAIMED, ClaimState.CLAIMABLE, ClaimState.NOT_YET, ClaimState.NOT_YET];
  // The steps are spread evenly, at 0.25, 0.5, 0.75 and 1, and their titles double from 10 to 80
  // days. The divisor 4 has to match the number of states.
  const steps = states.map((state, i) => ({
    at: (i + 1) / 4,
    title: `${10 * 2 ** i}天`,
    icon: coin,
    count: `${i + 1}`,
    state,
  }));

  // 0.6 lies between the second step at 0.5 and the third at 0.75, which fits the states: the
  // first two are reached, the others aren't.
  parts.steps.show(steps, 0.6);
  // The end is given in seconds, hence the division. 190,000 seconds are 2 days, 4 hours, 46
  // minutes and 40 seconds.
  countDownTo(parts.steps, parts.left, serverTime.now() / 1000 + 190_000);
  if (hasSpotlight) parts.spot.point(parts.target, '点这里开始');
}

export const shots = { kitMore: () => showMore(false), kitGuide: () => showMore(true) };
