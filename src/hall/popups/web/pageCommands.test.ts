/*
 * Checks which commands are found in messages from embedded pages, including input that holds
 * none, such as null or a numeric cmd.
 */
import { expect, test } from 'vitest';
import { commandsOf, parseGameCommand, paymentUrl } from './pageCommands.ts';

test.each([
  [{ cmd: 'close', params: {} }, ['close']],
  ['ccgame://a=1&cmd = changeSuccess&junk&cmd=onKefuClose', ['changeSuccess', 'onKefuClose']],
  ['https://x/?cmd=close', []],
  [null, []],
  [{ cmd: 5 }, []],
])('the message %o from an embedded page contains the commands %o', (data, names) =>
  expect(commandsOf(data)).toEqual(names),
);

test.each([
  ['uniwebview://close_webview?x=1', 'close_webview', 'x=1'],
  ['uniwebview://pay?url=https://pay/?a=1&b=2', 'pay', 'https://pay/?a=1&b=2'],
  ['uniwebview://pay', 'pay', ''],
])('the page address %s contains the command %s', (address, name, page) => {
  // Each address in the table has the uniwebview scheme, so the result is not null. In the second
  // row, the query is cut at "http", which drops "url=" but keeps the later "?".
  const command = parseGameCommand(address)!;
  expect([command.name, paymentUrl(command.query)]).toEqual([name, page]);
});
