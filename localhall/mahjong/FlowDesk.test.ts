/*
 * Checks that `announcementIds` and `kindsToAnnounce` together reduce a win's pattern names to a
 * single announcement, such as 清七对 for 七对 with 清一色.
 */
import { expect, test } from 'vitest';
import { kindsToAnnounce, WIN_KINDS } from '../../src/table/flow/winKinds.ts';
import { announcementIds } from './FlowDesk.ts';

test.each([
  ['平胡 自摸', '自摸'],
  ['平胡 自摸 杠上开花 根', '杠上开花'],
  ['七对 自摸', '七对'],
  ['七对 清一色 自摸', '清七对'],
])('of a win with %s, %s is announced', (names, announcement) => {
  const ids = announcementIds(names.split(' '), WIN_KINDS);
  expect(kindsToAnnounce(ids, WIN_KINDS).map(({ name }) => name)).toEqual([announcement]);
});
