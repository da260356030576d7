/*
 * Tests the tools through `dovTools`, and the parser for remote JSON directly. Pure functions are
 * checked with tables of arguments and results; those that depend on the time, random numbers, the
 * URL or the configuration get a replacement first. These replacements are shared state, so
 * `afterEach` restores the session, the log, the configuration, stubbed globals and mocks. The
 * clock isn't among them: a test that depends on it sets its own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { D } from '../config/D.ts';
import { dovTools } from './DovTools.ts';
import { parseRemoteJson } from './remoteJson.ts';
import { scramble } from './scramble.ts';
import { serverTime } from './serverTime.ts';
import { session } from './session.ts';

const originalSession = { ...session };
const originalWrite = log.write;
let logged: unknown[][];
beforeEach(() => {
  logged = [];
  log.write = (_, parts) => logged.push(parts);
});
afterEach(() => {
  log.write = originalWrite;
  Object.assign(session, originalSession);
  D.Client_Config = {};
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * Returns a local time in milliseconds. Months count from 1 here but from 0 in `Date`, so
 * `at(2024, 9, 1, 12)` is noon on 1 September.
 */
const at = (...parts: [number, number, number?, number?, number?, number?, number?]) =>
  new Date(parts[0], parts[1] - 1, ...parts.slice(2)).getTime();

// Decimals are mostly cut, not rounded: 234567 is 23.4567万 and becomes 23.45万. Without decimals
// the amount is rounded: 234567890 is 23456.789万 and becomes 23457万.
test.each([
  [99999, '99999'],
  [100000, '10万'],
  [100300, '10.03万'],
  [234567, '23.45万'],
  [2345678, '234.5万'],
  ['23456789', '2345万'],
  [1e8, '10000万'],
  [234567890, '23457万'],
  [2345678901, '23.45亿'],
  [1e12, '10000亿'],
  [1.5e12, '15000亿'],
  [2.5e13, '25万亿'],
  [5e16, '50000兆'],
  [2.5e17, '25万兆'],
  [1e20, '10000京'],
  [-234567, '-234567'],
  [undefined, '0'],
])('formats the amount %s with the right unit and number of decimals', (value, text) => {
  expect(dovTools.format(value)).toBe(text);
});

test('converts amounts of the second currency for display, whether the caller passes the currency or its item ID', () => {
  // One unit of the second currency is displayed as 10, so 5 becomes 50.
  D.Client_Config = { 11: { globalInt32: 10 } };
  expect(dovTools.format(5, 2, 2)).toBe('50');
  expect(dovTools.formatItemNum(16, 5)).toBe('50');
  // Here 2 is an item ID, not the currency, so the amount isn't converted.
  expect(dovTools.formatItemNum(2, 5)).toBe('5');
  expect(dovTools.format_new(234567, 2, 2)).toBe('234.56万');
  // Without rounding, this would be 3.0000000000000004.
  expect(dovTools.format(0.1 + 0.2, 2, 2)).toBe('3');
});

/**
 * A Friday. Month, day, hour, minute and second have one digit each, so that missing or unwanted
 * padding shows.
 */
const morning = at(2024, 1, 5, 8, 3, 9, 7);

// Some rows guard special cases. 0.29 * 100 is slightly less than 29 in floating point, so merely
// cutting decimals would give 28.9. In `formatStr`, the value of `a` contains both `$&` and a
// placeholder, and neither may be interpreted; `toString` must not be found on the prototype of
// the values. For `getWeekStr`, 17 January 2024 is a Wednesday: its Saturday is the 20th, and 20 /
// 7 rounded up, minus 1, is 2.
test.each<[keyof typeof dovTools, unknown[], unknown]>([
  ['numberFormat', [9999.999], '9999.999'],
  ['numberFormat', [10000], '1万'],
  ['numberFormat', [2345678], '234.56万'],
  ['numberFormat', [23456, -1], '2.3456万'],
  ['numberFormat', [1e12], '10000亿'],
  ['numberFormat', [1.5e12], '1.5万亿'],
  ['format', [23456, 2, 1, 2], '2.34万'],
  ['numberFormat2', [99999999], { num: '10000', unit: '万' }],
  ['numberFormat2', [234567], { num: '23.46', unit: '万' }],
  ['numberFormat2', [234567, -1], { num: '23.45', unit: '万' }],
  ['numberFormat2', [9999.5, -1], { num: '9999', unit: '' }],
  ['numberFormat2', [500], { num: 500, unit: '' }],
  ['numberFormat2', [3e16], { num: '3', unit: '兆' }],
  ['numberFormat4', [234567, 2, 1], { value: 23.45, unit: '万' }],
  ['cutZero', ['1.0000'], '1'],
  ['cutZero', ['1.2000'], '1.2'],
  ['cutZero', ['100'], '100'],
  ['cutZero', ['12.3456', true], '12.34'],
  ['cutZero', ['1.23450', true], '1.234'],
  ['cutZero', ['1.0004', true], '1'],
  ['toDecimal', [57.499], 57.49],
  ['setPrent', [0.234567], '23.4'],
  ['setPrent', [0.29], '29'],
  ['setPrent', [1], '100'],
  ['setPrent', [-0.5], '50'],
  ['setPrent', [1.005], '100'],
  ['numToStr', ['10'], '十'],
  ['numToStr', [11], ''],

  ['formatDate', ['yyyy-MM-dd hh:mm:ss', morning], '2024-01-05 08:03:09'],
  ['formatDate', ['yy/M/d h:m q S, d', morning], '24/1/5 8:3 1 7, d'],
  ['formatDateNew', ['YYYY年MM月DD日 HH:mm:ss dddd', morning], '2024年01月05日 08:03:09 星期五'],
  ['formatDateDay', [morning], '20240105'],
  ['formatDateDay_obj', [morning], { y: 2024, m: '01', d: '05' }],
  ['getDateString', [morning], '2024/1/5'],
  ['parseDate', ['2024-01-05 08:03:09'], at(2024, 1, 5, 8, 3, 9)],
  ['parseDate', ['2024-01-05'], at(2024, 1, 5)],
  ['getDayxOfWeek', [at(2024, 1, 7)], 7],
  ['getWeekStr', ['2024-01-17'], 2],
  ['fortmatSecond', [125], '02:05'],
  ['formatTime_obj', [90061.9], { d: 1, h: 1, m: 1, s: 1, dd: '01', hh: '01', mm: '01', ss: '01' }],
  ['timeDuration', [0], ''],
  ['timeDuration', [3725], '1小时2分5秒'],
  ['timeDuration', [90000], '25小时'],
  ['timeDurationDay', [59], ''],
  ['timeDurationDay', [90061], '1天1小时1分'],

  ['formatStr', [`\${a}和\${ b }，\${c}`, { a: `$&\${b}`, b: 0 }], `$&\${b}和0，\${c}`],
  ['formatStr', [`\${toString}`, {}], `\${toString}`],
  ['getNumParms', ['menu12_3'], 12],
  ['getNumParms', ['bg'], -1],
  ['splitText', ['100钻石'], ['100', '钻石']],
  ['splitText', ['100'], ['', '']],
  ['checkInputName', ['张三.Li9'], true],
  ['checkInputName', ['张 三'], false],
  ['fixedEncodeURIComponent', ["a*b!'() "], 'a%2ab%21%27%28%29%20'],
  ['fromHexString', ['0aFF3'], Uint8Array.of(10, 255, 3)],
  ['groupNumbers', [[1, 2, 3], 2], [[1, 2], [3]]],
])('the function %s returns the expected result for the arguments %j', (name, args, result) => {
  expect((dovTools[name] as (...args: unknown[]) => unknown)(...args)).toEqual(result);
});

test('the first days of a month can belong to the last week of the previous month', () => {
  // The clock decides which month came before. 1 September 2024 is a Sunday whose Saturday falls
  // on day 0, so its own week isn't above 0. The result then comes from 31 August, a Saturday: 31
  // / 7 rounded up, minus 1, is 4.
  setClock(new VirtualClock(at(2024, 9, 1, 12)));
  expect(dovTools.getWeekStr('2024-09-01')).toBe(4);
});

test('weeks begin on Friday in UTC, days at local midnight', () => {
  // This Thursday is day 19726 since 1970, exactly 2818 weeks. The Friday after it is day 19727,
  // which rounds up to week 2819, as does the following Thursday, day 19733.
  const thursday = Date.UTC(2024, 0, 4, 23);
  const friday = Date.UTC(2024, 0, 5, 1);
  expect(dovTools.isSameWeek(thursday, friday)).toBe(false);
  expect(dovTools.isSameWeek(friday, Date.UTC(2024, 0, 11, 23))).toBe(true);
  expect(dovTools.isSameDay(at(2024, 1, 5), at(2024, 1, 5, 23, 59))).toBe(true);
  expect(dovTools.isSameDay(at(2024, 1, 5, 23, 59), at(2024, 1, 6))).toBe(false);
});

// Each row has the opening hours, then hours at which they are open, then hours at which they are
// closed. The closing hour itself counts as closed.
test.each([
  [
    [22, 2],
    [23, 1],
    [2, 12],
  ],
  [
    [8, 20],
    [8, 19],
    [20, 7],
  ],
  [[8, 8], [0, 8, 23], []],
  [[0, 6], [0, 5], [6]],
  [[8], [], [8, 12]],
  [undefined, [], [8]],
])('`inHours` returns true only during the opening hours %j', (hours, open, closed) => {
  for (const [list, result] of [
    [open, true],
    [closed, false],
  ] as const) {
    for (const hour of list) {
      // Half past, because only the hour counts: 20:30 is already closed if the hours end at 20.
      setClock(new VirtualClock(at(2024, 1, 5, hour, 30)));
      expect(dovTools.inHours(hours), `${hour}:30`).toBe(result);
    }
  }
});

test('only test environments use the device’s clock for opening hours', () => {
  setClock(new VirtualClock(at(2024, 1, 5, 7, 30)));
  // The server is an hour ahead: 8:30 instead of 7:30 on the device. Only the server's time lies
  // within the hours from 8 to 9.
  serverTime.offset = 3600_000;
  expect(dovTools.inHours([8, 9])).toBe(false);
  session.environment = () => 2;
  expect(dovTools.inHours([8, 9])).toBe(true);
  // `afterEach` doesn't restore the offset.
  serverTime.offset = 0;
});

test('reads URL parameters', () => {
  // Covers a repeated name, of which the first counts, a plus sign, which isn't decoded to a
  // space, an invalid escape sequence and a value with an equals sign.
  vi.stubGlobal('location', { search: '?env=2&name=%E5%BC%A0+a&bad=%E5%zz&eq=a=b&env=3' });
  expect(dovTools.getQuery('env')).toBe('');
  env.browser = true;
  expect(['env', 'name', 'bad', 'eq', 'ip'].map(dovTools.getQuery)).toEqual(['2', '张+a', '%E5%zz', 'a=b', '']);
  env.browser = false;
});

test('null from a server counts as missing, but keeps its place in a list', () => {
  const read = parseRemoteJson('{"list":null,"rows":[null,{"count":null,"id":0}]}');
  // Strict, because `toEqual` would also accept a `count` that is present but undefined.
  expect(read).toStrictEqual({ rows: [null, { id: 0 }] });
  // This text has no colon before null, so it is parsed without any cleaning.
  expect(parseRemoteJson('null')).toBeNull();
});

test('merging adds up values, ignores those of another type and never changes the prototype', () => {
  const target = { n: 1, text: 'a', list: [1], deep: { n: 1 }, flag: true, odd: 'x' };
  combine('{"n":2,"text":"b","list":[2],"deep":{"n":1,"m":[3]},"flag":false,"odd":5,"fresh":{"a":1}}');
  combine('{"__proto__":{"hacked":1},"constructor":{"prototype":{"hacked":1}}}');
  expect(target).toEqual({
    n: 3,
    text: 'ab',
    list: [1, 2],
    deep: { n: 2, m: [3] },
    flag: true,
    odd: 'x',
    fresh: { a: 1 },
  });

  // Only the mismatch of text and number is logged. The flag also keeps its value, but without a
  // message.
  expect(logged).toEqual([['combineData:类型无法合并方法 键值：', 'odd']]);
  expect({}).not.toHaveProperty('hacked');

  function combine(json: string) {
    // Plain `JSON.parse` keeps `__proto__` as an ordinary key, so the unsafe keys really reach
    // `combineData`.
    dovTools.combineData(target, JSON.parse(json));
  }
});

test('decodes a configuration file as it was written, without keys that would change the prototype', () => {
  const content = { name: '大厅😀', list: [1, { url: 'https://hall/~' }] };
  expect(dovTools.decodeText(scramble(content))).toEqual(content);

  const bytes = new TextEncoder().encode('{"a":1,"\\u005f_proto__":{"b":1},"deep":[{"constructor":{}}]}');
  const message = dovTools.readJson(bytes);

  expect(JSON.stringify(message)).toBe('{"a":1,"deep":[{}]}');
  // `JSON.stringify` writes only an object's own keys, so a `b` inherited from a replaced
  // prototype needs this separate check.
  expect(message.b).toBeUndefined();
  // Plain text is masked by decoding: "{}" turns into "nh", which isn't JSON.
  expect(() => dovTools.decodeText('{}')).toThrow(SyntaxError);
});

test('a deep copy shares nothing with the original', () => {
  const source = { list: [{ a: 1 }], none: null };
  const copy = dovTools.DeepCopy(source);
  source.list[0]!.a = 2;
  expect(copy).toEqual({ list: [{ a: 1 }], none: null });
});

test('random numbers stay within their bounds', () => {
  const random = vi.spyOn(Math, 'random');
  // The columns are the random share, then the results for the bounds 0 and 2, whose upper one is
  // excluded, and for 0.5 and 3.5, where the whole numbers 1 and 3 can both occur. Equal bounds
  // return that number.
  for (const [share, half, both] of [
    [0, 0, 1],
    [0.999999, 1, 3],
  ] as const) {
    random.mockReturnValue(share);
    expect([dovTools.randomInt(0, 2), dovTools.randomIntInclusive(0.5, 3.5), dovTools.randomInt(3, 3)]).toEqual([
      half,
      both,
      3,
    ]);
  }

  // With 0, swapping the last item with the first gives [3, 2, 1], and then the second with the
  // first gives [2, 3, 1].
  random.mockReturnValue(0);
  const list = [1, 2, 3];
  expect(dovTools.shuffleArray(list)).toEqual([2, 3, 1]);
  expect(list).toEqual([1, 2, 3]);
});
