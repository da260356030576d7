/*
 * Plays the server by hand against a `BattleLine`, from the platform file to the owner's
 * `entered`. The first socket carries a JSON greeting and gets a ticket, the second one presents
 * that ticket, and `200 OK` ends the sign-in. The sockets share `HandSocket.all`, where their
 * order tells the steps apart.
 */
import { expect, test, vi } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { files } from '../../engine/assets/files.ts';
import { useClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { BattleLine } from './BattleLine.ts';

/** Says nothing by itself. */
class HandSocket {
  static all: HandSocket[] = [];
  readyState = 1;
  onopen = () => {};
  onmessage = (_message: { data: string }) => {};
  close = vi.fn();
  send = vi.fn();

  constructor(readonly url: string) {
    HandSocket.all.push(this);
  }
}

const encoded = (text: string) => Buffer.from(text).toString('base64');

test('two texts lead inside, in the words that the server knows', async () => {
  const time = useClock(new VirtualClock());
  vi.stubGlobal('WebSocket', HandSocket);
  vi.spyOn(files, 'text').mockResolvedValue('{"ip":"first.test","port2":7,"version":"3","pass":"123"}');
  globalData.myUid = 42;
  const userManager = { getLocalUserData: () => ({ gold_bean: 500 }) };
  Object.assign(hub, { userManager, msgHelper: { getHeadToken: () => 77 } });
  const owner = { entered: vi.fn(), lost: vi.fn(), heard: vi.fn(), refused: vi.fn() };
  const line = new BattleLine();
  line.own(owner);
  // `own` awaits the platform file before it opens a socket, so the list is still empty until this
  // has passed.
  await time.pass(10);

  const [first] = HandSocket.all as [HandSocket];
  first.onopen();
  const greeting = Buffer.from(first.send.mock.calls[0]![0], 'base64').toString();
  expect(first.url).toBe('wss://first.test:7/tt');
  // `toMatchObject` ignores the order of keys, so it is checked here.
  expect(Object.keys(JSON.parse(greeting)).join()).toBe('server,pass,channel,os,sdk,gold,version,user,token');
  expect(JSON.parse(greeting)).toMatchObject({ pass: '123', gold: 500, version: '3', user: '?42', token: 77 });

  first.onmessage({ data: `200 ${encoded('sub 9 ws://second.test 8')}` });
  const second = HandSocket.all[1]!;
  second.onopen();
  expect(second.url).toBe('ws://second.test:8/tt');
  // The uid goes first here, though the ticket has it second. The 1 counts the entries with this
  // ticket.
  expect(second.send).toHaveBeenCalledWith(`${encoded('9')}@${encoded('resk_saas')}#${encoded('sub')}:1`);
  second.onmessage({ data: '200 OK' });
  expect(owner.entered).toHaveBeenCalledOnce();
  line.disown(owner);
});
