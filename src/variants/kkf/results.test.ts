/*
 * Checks the words and the glow that a seat gets when a hand is settled. Most tests put a small
 * `currSuanfen302` into the data and read the words back through `resultWords` or `wordsOf`. The
 * payment list is instead built up by successive calls of `analysis_Details`.
 */
import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { setSession } from '../../demo/setSession.ts';
import { ruleWith } from '../../services/rooms/roomOptions.ts';
import { storeWinnerTexts } from '../../table/client/end.ts';
import type { PaymentListData } from '../../table/flow/paymentList.ts';
import { allWords } from '../../table/protocol/resultWords.ts';
import fkkkf from './fkkkf.ts';
import type { kkfData } from './kkfData.ts';
import { wordsOf } from './results.ts';
import table from './table.ts';

test('the settlement shows which player was paid for seven skin tiles (bonus tiles) or ten kongs', () => {
  const data = table.makeData() as kkfData;
  setSession({ mySite: 0 });

  const names = ['清一色:32倍', ''];
  const currSuanfen302 = {
    scoreArr: names.map((strContent, pSite) => ({ pSite, strContent })),
    scoreArr2: ['', '七皮'].map((hu_name) => ({ hu_name })),
  };

  // Seat 1 has not won and its win text is empty, so its word can only come from `scoreArr2`.
  Object.assign(data, { currSuanfen302, huSites: [0] });
  expect([0, 1].map((seat) => allWords(data.resultWords(seat)))).toEqual([['清一色', '32倍'], ['七皮']]);
});

test.each([
  ['平胡 自摸:16倍', '', '平胡 自摸 4番 16倍'],
  ['清一色:32倍', '金顶', '清一色 32倍'],
])('the settlement names the fans (番) of the win "%s" if they have multiplied it', (strContent, hu_name, text) => {
  // Both rows have 4 fans, but a `hu_name` in `scoreArr1` keeps them out of the text.
  const data = table.makeData() as kkfData;
  const currSuanfen302 = { scoreArr: [{ pSite: 0, strContent }], scoreArr1: [{ fanshu: 4, hu_name }] };
  Object.assign(data, { currSuanfen302, huSites: [0] });
  expect(allWords(data.resultWords(0)).join(' ')).toBe(text);
});

test('where players play on after a win, the settlement lists what each player has paid for the wins of others', () => {
  D.roomRule = { 2241: { roomid: 2241, roomrule: ruleWith(4120, { playsOn: 1 }) } } as never;
  setSession({ mySite: 0, goldSiteID: 2241 });

  const data = fkkkf.makeData() as PaymentListData;
  storeWinnerTexts(data, [{ pSite: 0, strContent: '平胡 自摸:4倍' }]);
  // Payments for seven skin tiles (bonus tiles) have no name.
  data.analysis_Details([-1600, 4800, -1600, -1600], ',,,');
  // Amounts and names are ordered by seat: seat 0 pays 50 to seat 2, whose win is named at index
  // 2. Seat 3 has 0 here, so its line below has no entry for this win.
  data.analysis_Details([-50, 0, 50, 0], ',,平胡,');
  data.analysis_Details([400, -200, 0, -200], '平胡,,,');

  expect([0, 3].map((seat) => allWords(data.resultWords(seat)).join(' '))).toEqual([
    '平胡 自摸 4倍 七皮十杠-1600 被平胡-50 胡+400',
    '七皮十杠-1600 被平胡-200',
  ]);
});

// Without a pattern before the colon, the hand counts as not won and its fans are shown as a
// total; 0 fans give no text. Only digits followed by 倍 are kept as the multiplier, while other
// texts move behind the fans.
test.each([
  ['清一色:32倍', 8, '清一色 （8番出门）', '32倍'],
  ['清一色:杠上开花', 8, '清一色 （8番出门） 杠上开花', ''],
  [':杠上开花', 3, '（合计3番） 杠上开花', ''],
  [':杠上开花', 0, '杠上开花', ''],
])('the details of a hand show the result "%s" with %i fans (番) as "%s"', (strContent, fanshu, text, value) => {
  const currSuanfen302 = { scoreArr: [{ strContent }], scoreArr1: [{ fanshu }] };
  const { patterns, details } = wordsOf({ currSuanfen302 } as unknown as kkfData, 0);
  // `wordsOf` leaves empty strings for absent parts, which would add extra spaces here.
  expect([patterns.filter(Boolean).join(' '), ...details]).toEqual([text, value]);
});

test('the warning glow at a player with a dangerous hand disappears when all hands are laid down', () => {
  const data = table.makeData() as kkfData;
  data.pushing = [1];
  expect(data.seatMarks(1).glows).toBe(true);
  // Seat 1 stays in `pushing`, so only the open hands can turn the glow off.
  data.areHandsOpen = true;
  expect(data.seatMarks(1).glows).toBe(false);
});
