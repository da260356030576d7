/*
 * Checks when a card counter is requested from the client at the start of a hand. Each row sets
 * the room, the bag and the stored setting, then builds the counter with a fake client that only
 * records the item ids it receives.
 */
import { expect, test } from 'vitest';
import { resetScreen } from '../../../testing/fakeFinger.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { MemoryStore, setStorage, storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import type { CardBoard } from '../board/CardBoard.ts';
import { type CardClient, DESK_ITEM } from '../client/CardClient.ts';
import type { CardTableView } from '../view/CardTableView.ts';
import { CardCounter } from './CardCounter.ts';

// Rows without a sixth value have no counter on the board. Empty counts still mean that one is in
// use.
test.each([
  ['the client uses one single-use card counter', 1301, 104, true, true],
  ['the client uses no single-use card counter if automatic use is off', 1301, 104, false, false],
  ['the client uses a card counter that lasts for a time, even if automatic use is off', 1301, 105, false, true],
  ['the client uses no card counter if the player has none', 1301, 0, true, false],
  ['the client uses no card counter in a tournament', -1, 104, true, false],
  ['the client uses no card counter if one is already in use', 1301, 104, true, false, { left: {}, played: {} }],
])(
  'automatic use of card counters (items that show which cards are left) when a new hand starts: %s',
  (_, room, owned, isAuto, isUsed, counter: CardBoard['counter'] = null) => {
    setSession({ goldSiteID: room });
    setStorage(new MemoryStore());
    // Must be stored before the counter is built, because the constructor reads it into the
    // toggle.
    storage.set('card_counter_auto', String(isAuto));
    // One item of the owned id, and none of the others.
    hub.userBagManager = { getValidItemCountById: (id: number) => Number(id === owned) } as never;

    const used: number[] = [];
    const client = { useItem: (item: number) => used.push(item), board: { counter } };
    const desk = { node: app.scene.canvas };
    const box = new CardCounter(desk as unknown as CardTableView, client as unknown as CardClient);

    // The second call must add nothing: `board.counter` never changes here, so only the counter's
    // own record of its request prevents a second use.
    box.useIfWanted();
    box.useIfWanted();
    expect(used).toEqual(isUsed ? [DESK_ITEM.countCards] : []);
    resetScreen();
  },
);
