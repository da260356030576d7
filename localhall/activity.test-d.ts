import { test } from 'vitest';
import { ActiveType } from '../src/core/constants/ActiveType.ts';
import type { TimeLoginData } from '../src/hall/activities/signIn/timeSlots.ts';
import type { VipSignData } from '../src/hall/activities/signIn/uiActVipSignin.ts';
import type { ActivityKind } from '../src/services/activity/kinds.ts';
import type { ActivityKinds } from './activity.ts';

// This file is never run. `npm run check` compiles it and reports every `@ts-expect-error` above a line that compiles.

const { ActTypeVipSignin, ActTypeShareGift } = ActiveType;
const data = (): VipSignData => ({ vip: [], ymd: 0, value: 0 });

test('an activity of the local hall only compiles with the data of its type', () => {
  ({ [ActTypeVipSignin]: { data } }) satisfies ActivityKinds;
  // @ts-expect-error: fields are missing
  ({ [ActTypeVipSignin]: { data: () => ({ vip: [] }) } }) satisfies ActivityKinds;
  // @ts-expect-error: no data is declared for this type
  ({ [ActTypeShareGift]: { data } }) satisfies ActivityKinds;
});

test('a window for other data, or a function that reads an unknown field, doesn’t compile', () => {
  const look = { name: '', icon: '' };
  ({ ...look, window: 'uiActVipSignin' }) satisfies ActivityKind<VipSignData>;
  // @ts-expect-error: the window shows other data
  ({ ...look, window: 'uiActVipSignin' }) satisfies ActivityKind<TimeLoginData>;
  // @ts-expect-error: the data doesn't have this field
  ({ ...look, ends: ({ end }) => end }) satisfies ActivityKind<VipSignData>;
});
