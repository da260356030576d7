/*
 * Runs the shared client messenger over the event bus, with listeners that record what it sends to
 * the server and what it hands on to the table.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { DESK_SITE } from '../../core/constants/DESK_SITE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { log } from '../../engine/log.ts';
import { clientMessager } from './messager.ts';

afterEach(() => {
  // Unloading only removes the bus listener. Both buffers keep their content, so a test has to
  // drain what it queues, as the two updates below do.
  clientMessager.unload();
  vi.restoreAllMocks();
});

test('the messenger between the two sides of a table sends and receives one message per update, and ignores messages for other seats and invalid JSON', () => {
  vi.spyOn(log, 'write').mockReturnValue();

  const [sent, received]: unknown[][] = [[], []];
  const stops = [
    eventMananger.AddListener(EventName.on_msg_toserver, (site, text) => sent!.push([site, JSON.parse(text).operID])),
    eventMananger.AddListener(EventName.on_client_dealmsg, (message) => received!.push(message)),
  ];

  clientMessager.init();
  for (const operID of [1, 2]) clientMessager.send_msg(DESK_SITE.site_2, 0, operID, null);

  for (const [site, text] of [
    [DESK_SITE.site_2, '"not mine"'],
    [DESK_SITE.site_0, 'no JSON'],
    [DESK_SITE.site_0, '"mine"'],
    [DESK_SITE.site_all, '"for all"'],
  ] as const) {
    eventMananger.sendEvent(EventName.on_msg_toclient, site, text);
  }

  clientMessager.pre_update();
  // The bus gets `site_none` although the message is for `site_2`, because the client's
  // `override_send` ignores the seat, which stays inside the JSON text.
  expect([sent, received]).toEqual([[[DESK_SITE.site_none, 1]], ['mine']]);
  clientMessager.pre_update();
  expect([sent!.length, received]).toEqual([2, ['mine', 'for all']]);
  for (const stop of stops) stop();
});
