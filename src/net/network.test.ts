/*
 * Runs the client's network layer against a local hall server, from signing in to losing the
 * session. The server and the client are started once and shared, so the tests depend on their
 * order: each has to leave the client signed in for the next one. Most tests break the connection
 * or the session on the server's side, then wait for the client's events or for the question it
 * shows the player.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { HallServer } from '../../localhall/HallServer.ts';
import { refuse } from '../../localhall/handler.ts';
import { seconds } from '../../localhall/Players.ts';
import { TestClient } from '../../testing/testClient.ts';
import { waitFor } from '../../testing/waitFor.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { Hall } from '../core/wire/hallMessages.ts';
import { log } from '../engine/log.ts';
import { hub } from '../hub.ts';
import { LoginMethod } from './login/channels.ts';
import { request } from './request.ts';

let hall: HallServer;
let client: TestClient;
// `void` keeps the hook from returning the spy. Vitest would take a returned function for a
// cleanup function and call it after the test.
beforeEach(() => void vi.spyOn(log, 'write').mockReturnValue());

beforeAll(async () => {
  hall = new HallServer();
  await hall.start();
  client = await TestClient.start(hall);
});
afterAll(async () => {
  client.stop();
  await hall.stop();
});

test('a guest signs in, sends requests and receives pushes', async () => {
  expect(client.uid).toBeGreaterThan(500000);
  expect(await request(Hall.getOwnUser)).toMatchObject({ ret: 1, name: `玩家${client.uid}` });
  // A refusal (`ret: 0`) is passed on as a response. Only a missing response becomes null.
  expect(await request(Hall.getUserDetails, { target_user_id: 1 })).toMatchObject({ ret: 0 });

  // Start listening before the push, or the event could be missed.
  const push = client.nextEvent(EventName.on_deal_hallmsg);
  hall.push(client.uid, Hall.broadcastReceived, { nick: '你好', content: 'a b' });
  expect(await push).toEqual([Hall.broadcastReceived.id, { nick: '你好', content: 'a b' }]);

  const table = client.nextEvent(EventName.on_deal_gamemsg);
  hub.msgHelper.setGameDecoder({ DecodeMsg: (id, bytes) => [id, ...bytes] });
  hall.pushToTable(client.uid, 4041503, Uint8Array.of(7, 8), 5);
  // The event and the decoder get 503, the last three digits of 4041503. The decoder's result is
  // passed on as the content.
  expect(await table).toEqual([503, [503, 7, 8]]);
});

test('the keepalive sets the server time and measures the delay', async () => {
  // Sets a wrong time first, so that the check below passes only if the keepalive has corrected
  // it.
  globalData.setServerTime(1);
  const measured = client.nextEvent(EventName.on_net_delay_change);
  hub.msgHelper.send_keepalive();
  await measured;
  expect(Math.abs(globalData.getServerTime() / 1000 - seconds())).toBeLessThan(3);
  expect(globalData.netDelayTime).toBeLessThan(640);
});

test.each([
  ['a connection that was dropped is replaced', () => hall.dropConnection(client.uid)],
  [
    'a connection that no longer responds is replaced',
    () => {
      hall.muteConnection(client.uid);
      // Makes the connection count as dead after 1 ms without a message instead of 15 seconds. Keepalives are turned
      // off because the next one would restore the 15 seconds.
      hub.msgHelper.setMaxTime(1);
      vi.spyOn(hub.msgHelper, 'send_keepalive').mockReturnValue();
    },
  ],
])('%s', async (_, breakConnection) => {
  const signedIn = client.nextEvent(EventName.on_tcp_login_success);
  // The first request has a timeout of 60 seconds, so its null comes from the disconnect and not
  // from the timeout. The second gets null while the client is still signed out.
  breakConnection();
  // Pending requests get no response, but they still resolve.
  expect(await request(Hall.getOwnUser, {}, { timeout: 60 })).toBeNull();
  expect(await request(Hall.getOwnUser)).toBeNull();
  await signedIn;
  expect(await request(Hall.getOwnUser)).toMatchObject({ ret: 1 });
  expect(client.question).toBeNull();
});

test('invalid login tokens are replaced with new ones', async () => {
  // Ends the session in the hall, so the tokens that the client still holds are refused when it
  // reconnects.
  hall.players.closeSession(client.uid);
  const signedIn = client.nextEvent(EventName.on_tcp_login_success);
  hall.dropConnection(client.uid);
  await signedIn;
  expect(await request(Hall.getOwnUser)).toMatchObject({ ret: 1 });
});

test('if the hall refuses the new tokens as well, the player is offered a retry', async () => {
  const enter = hall.handlers.logIn;
  const login = vi.spyOn(hall.calls, 'logIn');

  hall.handlers.logIn = () => refuse(1002007);
  hall.dropConnection(client.uid);
  await waitFor(() => expect(client.question).not.toBeNull());
  // One attempt with the stored tokens and one with new ones. After the second refusal, the client
  // asks the player instead of trying again.
  expect(login).toHaveBeenCalledTimes(2);
  // Restore the handler before confirming the question, because the retry has to succeed and later
  // tests need it too.
  hall.handlers.logIn = enter;

  const signedIn = client.nextEvent(EventName.on_tcp_login_success);
  client.question!.ok();
  await signedIn;
});

test('a player who reconnects returns to their table', async () => {
  const enter_game_scene = vi.fn(() => true);
  hub.deskManager = { ...hub.deskManager, enter_game_scene };
  // The hall now reports a table for this player, which the client learns about when it signs in
  // again.
  hall.setPlace(client.uid, { room_id: 12, game_id: 4041, desk_id: 99 });
  hall.dropConnection(client.uid);
  await client.nextEvent(EventName.on_tcp_login_success);
  expect(enter_game_scene).toHaveBeenCalledWith(4041);
  expect(globalData.deskID).toBe(99);
  hall.setPlace(client.uid, {});
  hall.dropConnection(client.uid);
  await client.nextEvent(EventName.on_tcp_login_success);
  // Polls, because the table may be cleared only after the login event.
  await waitFor(() => expect(globalData.deskID).toBe(0));
});

test('a connection that is lost in the background isn’t restored until the player returns', async () => {
  globalData.setInBackground(true);

  const disconnected = client.nextEvent(EventName.on_net_disconnect);
  hall.dropConnection(client.uid);
  expect(await disconnected).toEqual([1]);
  // 0 means that the client isn't trying to connect, so the lost connection stays closed for now.
  expect(hub.netHelper.wantTo).toBe(0);
  globalData.setInBackground(false);

  const signedIn = client.nextEvent(EventName.on_tcp_login_success);
  hub.loginService.TCPLogin();
  await signedIn;
});

// The first row enters the hall with a second, dummy client for the same player. The ban has to be
// the last row, because it is never lifted and the client can't sign in afterwards.
test.each([
  [
    'the session ends when the player signs in on another device',
    () => hall.enter(client.uid, { clientId: 0, send: () => {} } as any),
    '其他设备登录',
  ],
  ['the session ends when the player is banned', () => hall.ban(client.uid, '作弊', seconds() + 300), '已被系统封停'],
])('%s', async (_, end, text) => {
  end();
  await waitFor(() => expect(client.question?.message).toContain(text));
  // Even an explicit attempt to reconnect must do nothing now, and the data for signing in
  // automatically must be gone.
  hub.loginService.TCPLogin();
  expect(hub.netHelper.wantTo).toBe(0);
  expect(hub.loginService.getAutoLoginData()).toBeNull();
  // Only the first row ends here. It signs in again, because the next one needs a signed-in player
  // to ban.
  if (!hall.players.find(client.uid)?.ban) return client.signIn();

  // A banned player who signs in again sees the reason and, on the next line, when the ban ends.
  hub.loginService.call_login({ loginMethod: LoginMethod.GUEST });
  await waitFor(() => expect(client.question?.message).toMatch(/^作弊\n解封时间为:\d{4}年/));
});
