import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { seconds } from '../Players.ts';
import { addItems } from './bagItems.ts';

/** A card that tops up the player's coins, and for how many seconds it is valid. */
const [CARD, VALID_TIME] = [951, 86_400];
/** An item that grants a portrait frame for a week, the id of the frame, and that of the default one. */
const [FRAME_ITEM, FRAME, DEFAULT_FRAME] = [20_007, 2_000_002, 2_000_001];

test('the bag shows until when refills are valid, and expired ones don’t come back with the next purchase', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const cards = () => {
    const { data } = hall.handlers.getBag!({ hall, player, fields: {} } as never) as { data: any[] };
    return data.filter((item) => item.item_id === CARD).map((item) => [item.num, item.expire_time - seconds()]);
  };

  addItems(hall, player, [{ prop_id: CARD, prop_num: 5 }]);
  addItems(hall, player, [{ prop_id: CARD, prop_num: -1 }]);
  expect(cards()).toEqual([[4, VALID_TIME]]);

  time.advance(1000 * VALID_TIME);
  expect(cards()).toEqual([]);
  addItems(hall, player, [{ prop_id: CARD, prop_num: 5 }]);
  expect(cards()).toEqual([[5, VALID_TIME]]);
});

test('a portrait frame for a week expires at the end of the seventh day after today, and the default one takes its place', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const frame = () => (hall.handlers.getOwnUser!({ hall, player, fields: {} } as never) as any).head_frame;

  addItems(hall, player, [{ prop_id: FRAME_ITEM, prop_num: 1 }]);
  player.user.head_frame = FRAME;
  expect(frame()).toBe(FRAME);

  time.advance(1000 * 7 * 86_400);
  expect(frame()).toBe(FRAME);
  time.advance(1000 * 86_400);
  expect(frame()).toBe(DEFAULT_FRAME);
});
