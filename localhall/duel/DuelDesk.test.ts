/*
 * Tests what the desk of two-player mahjong sends. Each test begins a hand on a virtual clock,
 * then replaces `desk.send` to collect one kind of message, so nothing sent while the hand begins
 * is counted. It writes the situation straight into the hand and calls the desk method that should
 * report it.
 */
import { expect, test } from 'vitest';
import { PlayType } from '../../src/core/constants/PlayType.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { tiles } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { beastMessages, messages, requests } from '../../src/variants/duel/messages.ts';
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
  // `askPlayer` decides by the hand's open choices, not by its argument, whether the player may
  // double. Without this entry, seat 0 would be told nothing.
  game.hand.openChoices.set(1, choices);
  game.askPlayer(1, choices);
  expect(toldSeats).toEqual([0]);
});

test('a player who sees both hands is told for each how many of the awaited tiles they can’t see', () => {
  setClock(new VirtualClock());
  const { desk, game } = beginHand({ gameId: 4040, players: [1, 2] });
  const [own, other] = game.hand.board.seats;
  // `declared: 0` counts as a declared ready hand, which is what lets seat 0 get the opponent's
  // waits too.
  Object.assign(own, { hand: tiles('1123万 东东东 南南南 北北北'), drawn: [], declared: 0, discards: [], rows: {} });
  const open = tiles('23万 456789万 西西西 白白').map((tile) => ({ ...tile, facing: 'up' }));
  Object.assign(other, { hand: open, drawn: [], discards: [], rows: {} });
  game.hand.turnedUpValues = [];
  game.hand.openChoices.clear();

  const lists: any[] = [];
  desk.send = (_seat, id, body) => {
    if (id === messages.OPT_TINGPAI_ERRENMJ) lists.push(messages.DecodeMsg(id, body));
  };
  // The body needs at least one byte, because the desk hands an empty request on to its base
  // class.
  game.handleRequest(0, requests.OPT_TINGPAI_ERRENMJ, new Uint8Array(1));

  const tilesLeft = lists[0].playerTingArr.map(({ tingArr }: any) =>
    tingArr.map(({ paiVal, leavenum }: any) => [paiVal, leavenum]),
  );
  // Both lists count what seat 0 sees. Of 1万 (21), two are in its own hand, so 4 - 2 = 2 are left.
  // One 4万 (24) and one 7万 (27) lie in the open hand, which leaves 3 of each.
  expect(tilesLeft).toEqual([
    [
      [21, 2],
      [24, 3],
    ],
    [
      [21, 2],
      [24, 3],
      [27, 3],
    ],
  ]);
});

test('the table of a divine-beast room shows how much the winner gets, and for which patterns and doublings', () => {
  setClock(new VirtualClock());
  const place = { play_type: PlayType.DIVINE_BEASTS };
  const { desk, game } = beginHand({ gameId: 4115, players: [1, 2], stake: 500, place });

  const shownScores: unknown[] = [];
  desk.send = (_seat, id, body) => {
    if (id === beastMessages.OPT_RESULT) shownScores.push(beastMessages.DecodeMsg(id, body));
  };

  game.hand.multiples = [1, 2];
  // `times` already contains the doubling: 2 fans × 1 × 2 = 4. The winner gains 4 × 500 = 2000,
  // sent in hundredths as 200,000.
  game.hand.outcome = { winner: 0, from: 1, kinds: [{ name: '混一色', times: 2 }], times: 4 };
  game.reportWin(game.scores());
  expect(shownScores).toMatchObject([{ scoreArr: [{ pSite: 0, change: 200_000, txt: '混一色 加倍×2:4倍' }] }]);
});
