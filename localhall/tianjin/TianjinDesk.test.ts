/*
 * Checks what players are told about payments, raises and ready hands in three Tianjin games. The
 * tests start a hand on a local desk, overwrite parts of its state, and call single steps of the
 * game directly instead of playing a hand through. Results are read from spies on outgoing
 * messages or from the hand itself. Each test sets a new virtual clock before it begins a hand.
 */
import { expect, test, vi } from 'vitest';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { ruleWith } from '../../src/services/rooms/roomOptions.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import { gdf, tg } from '../../src/variants/tianjin/messages.ts';
import { beginHand } from '../../testing/localDesk.ts';

/** Starts a hand in which the player at seat 1 has laid down a kong, for which each other player pays two stakes. */
function handWithKong(gameId: number) {
  setClock(new VirtualClock());
  const showScores = vi.fn();
  const { desk, game } = beginHand({ gameId, showScores });
  const { hand } = game;
  hand.raises = [0, 0, 0, 0];
  hand.board.seats[1].melds.push({ code: Opt_Enum_MJ.OPT_AGANG, tiles: tiles('3333条') });
  return { desk, game, hand, showScores };
}

test('after a drawn hand, the players see what they pay for kongs, and who has made them', () => {
  const { desk, game, hand, showScores } = handWithKong(1079);
  const send = vi.spyOn(desk, 'send');
  // Without a winner, `reportWin` finds no wins and takes its own path, which still reports the
  // kong payments.
  hand.outcome = { winner: null, from: null, kinds: [], times: 0 };
  // Three players pay two stakes each, so seat 1 gets 3 * 2 = 6, and the scores add up to 0.
  const scores = [-2, 6, -2, -2].map((stakes) => stakes * desk.stake);

  game.revealHands();
  expect(showScores.mock.calls[0]![0]).toEqual(scores);
  const [, , bytes] = send.mock.calls.find(([, id]) => id === common.PIAOFEN)!;
  const { scoreArr } = gdf.DecodeMsg(gdf.PIAOFEN, bytes as Uint8Array)!;
  // `countsOf` puts the raise at index 0 and the number of kongs at index 1.
  const kongCounts = scoreArr.map(({ fenArr }) => fenArr[1]!.count);
  expect(kongCounts).toEqual([0, 1, 0, 0]);
});

test('the coins shown for a win are what the player gets at the end of the hand, after paying for kongs', () => {
  const { desk, game, hand } = handWithKong(4098);
  const push = vi.spyOn(desk.hall, 'push');
  // The 13 tiles and the drawn 5筒 form 123, 456, 789条, 555筒 and the pair 中中, so seat 0 can win at
  // once.
  Object.assign(hand.board.seats[0], { hand: tiles('123456789条 中中 55筒'), drawn: tiles('5筒') });
  hand.turn = 0;
  hand.begin();

  // The offer has to come before the answer: it pushes the predicted amount, while `scores` below
  // is computed from the finished win.
  game.sendOffer(0);
  hand.answer(0, Opt_Enum_MJ.OPT_HU, tileValues('5筒'));
  const [real_score] = game.scores();
  // The 1 is the player at seat 0, not the seat with the kong.
  expect(push).toHaveBeenCalledWith(1, Hall.winValueChanged, { real_score });
});

test('in a friend room without raises, players see none, not even after a reconnect', async () => {
  setClock(new VirtualClock());
  const { desk, game } = beginHand({ gameId: 4024, rule: ruleWith(4024, {}) });
  const send = vi.spyOn(desk, 'send');
  await game.raiseStakes(() => game.deal(() => {}));
  game.sendWholeTable(0);

  const sentIds = send.mock.calls.map(([, id]) => id);
  // Proves that the deal took place, so the missing raise messages below aren't due to an early
  // stop.
  expect(sentIds).toContain(common.OPT_FA_PAI);
  expect(sentIds).not.toContain(common.LAZHUANG_BROST);
  expect(sentIds).not.toContain(common.LAZHUANG_END);
  const [, , bytes] = send.mock.calls.find(([, id]) => id === common.Reconect_SELF)!;
  // The hand itself holds four zeros by now, but `restoredState` sends an empty list when raises
  // are switched off.
  expect(tg.DecodeMsg(tg.Reconect_SELF, bytes as Uint8Array)!.la_jiArr).toEqual([]);
});

test('in a friend room, players can always declare a ready hand, and the room’s options add a doubling', () => {
  setClock(new VirtualClock());
  const { DU_BAO, SHANG_DA_TAI } = Opt_Enum_MJ;
  const multiplesWith = (option: number) => {
    const rule = ruleWith(4024, { declaredLevel: option, declaredAlone: option });
    const { hand } = beginHand({ gameId: 4024, rule }).game;
    hand.board.wild = tileValues('3条 4条');
    // Once 东 is discarded, the wild 4条 can complete 78万, and the hand waits for 中 or 5筒 among
    // others.
    Object.assign(hand.board.seats[0], { hand: tiles('12345678万 中中 55筒 4条'), drawn: tiles('东') });
    hand.turn = 0;
    hand.begin();

    const codes = hand.openChoices.get(0).map(({ code }: { code: number }) => code);
    expect(codes).toEqual(expect.arrayContaining([DU_BAO, SHANG_DA_TAI]));
    return [0, 1, 2].map((level) => {
      // Sets the level directly, so that one hand yields all three multiples. Level 0 is the
      // declaration alone (`DU_BAO`).
      hand.board.seats[0].declared = level;
      return hand.declaredTimes(0);
    });
  };

  expect(multiplesWith(0)).toEqual([2, 2, 4]);
  // Each multiple is twice the one above: 2 becomes 4, and 4 becomes 8.
  expect(multiplesWith(1)).toEqual([4, 4, 8]);
});
