import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { messages } from '../../src/variants/duel/messages.ts';
import { beginHand } from '../../testing/localDesk.ts';

const { OPT_HU, OPT_JIABEI } = Opt_Enum_MJ;

test('a player is told that their opponent is choosing between winning and doubling, even if the opponent is a bot', () => {
  setClock(new VirtualClock());
  const { desk, game } = beginHand({ gameId: 4040, players: [1, 2] });

  const toldSeats: number[] = [];
  desk.send = (seat, id) => {
    if (id === messages.OPT_TIP_ERRENMJ) toldSeats.push(seat);
  };

  const choices = [OPT_HU, OPT_JIABEI].map((code) => ({ code, tiles: [21] }));
  game.hand.openChoices.set(1, choices);
  game.askPlayer(1, choices);
  expect(toldSeats).toEqual([0]);
});
