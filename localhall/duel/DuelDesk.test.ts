import { expect, test } from 'vitest';
import { PlayType } from '../../src/core/constants/PlayType.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { beastMessages, messages } from '../../src/variants/duel/messages.ts';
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

/** Lets the player at seat 0 win with seven pairs in a divine-beast room. Returns the messages with this id. */
function winInBeastRoom(messageId: number): unknown[] {
  setClock(new VirtualClock());
  const place = { play_type: PlayType.DIVINE_BEASTS };
  const { desk, game } = beginHand({ gameId: 4115, players: [1, 2], stake: 500, place });

  const sentMessages: unknown[] = [];
  desk.send = (_seat, id, body) => {
    if (id === messageId) sentMessages.push(beastMessages.DecodeMsg(id, body));
  };

  const kinds = [
    { name: '七对', times: 16 },
    { name: '混一色', times: 2 },
  ];
  game.hand.outcome = { winner: 0, from: 1, kinds, times: 18 };
  game.reportWin(game.scores());
  return sentMessages;
}

test('the table of a divine-beast room shows how much the winner gets, and for which patterns', () => {
  const score = { pSite: 0, change: 900_000, txt: '七对 混一色:18倍' };
  expect(winInBeastRoom(beastMessages.OPT_RESULT)).toMatchObject([{ scoreArr: [score] }]);
});

test('a win in a divine-beast room is announced with a pattern that has lettering there, even if another is worth more', () => {
  expect(winInBeastRoom(beastMessages.WIN_ANIMATION)).toMatchObject([{ huNames: ['混一色', ''] }]);
});
