/*
 * Checks the rules behind what is shown at the end of a hand and in the bonus games. All tests but
 * one call plain functions with made-up data; the one about closing the celebration opens a real
 * form on a virtual clock. Several write to shared objects such as `D`, `hub` and the session,
 * which the tested code reads.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import { tiles } from '../board/notation.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { arrangeGifts, giftsOf } from './envelopes/gifts.ts';
import { getMjValueByType } from './jackpot/sequence.ts';
import { revealWinners } from './showWins.ts';
import { scoringItems } from './uigameBigHu.ts';
import '../forms.ts';

const JACKPOT = { reward_pool_gold: [], prop_num: 0 };

test.each([
  [4, 0, 0, [7, 9]],
  [1, 1, 0, [8, 10]],
  [3, 2, 130, [8, 10]],
])(
  'jackpot %i is won when its third tile is turned over, which ends the game; no other jackpot has three tiles (type of the extra tile: %i)',
  (row, type, value, [minCount, maxCount]) => {
    // The length varies between runs, so a single run would prove little. The upper limit follows
    // from the counts below: three tiles of the winning row and at most two of each other row make
    // 3 + 3 * 2 = 9, or 10 with the extra tile.
    for (let run = 0; run < 300; run++) {
      const values = getMjValueByType({ ...JACKPOT, reward_type: row, question_type: type, question_value: value });
      expect(values.length).toBeGreaterThanOrEqual(minCount!);
      expect(values.length).toBeLessThanOrEqual(maxCount!);
      expect(values.at(-1)).toBe(row);
      const counts = [1, 2, 3, 4].map((jackpotRow) => values.filter((other) => other === jackpotRow).length);
      expect(counts.map((count, at) => (at === row - 1 ? count === 3 : count <= 2))).toEqual([true, true, true, true]);
      // Only the extra tile has a value above 4: there is none for type 0, it is 10 for type 1,
      // and `question_value` (130) for type 2.
      expect(values.filter((other) => other > 4)).toEqual(type === 0 ? [] : [type === 1 ? 10 : value]);
    }
  },
);

test('in the red envelope game, the card that the player chooses shows the prize that they have won', () => {
  const row = (reward_id: number, prop_id: number, prop_num: number) => ({
    reward_id,
    reward_name: `gift ${reward_id}`,
    prop_ids: [prop_id],
    prop_nums: [prop_num],
  });

  Object.assign(D.rewardConfig, { 1: row(1, 2, 50_000), 2: row(2, 2, 3000), 3: row(3, 901, 1) });
  D.itemList[1] = { itemId: 1, itemName: '钻石', itemType: 1 };

  const gifts = giftsOf([{ gift_id: 1 }, { gift_id: 2 }, { gift_id: 3 }]);
  const namesFor = (pressed: number, prop_id: number, prop_num: number) =>
    arrangeGifts(gifts, pressed, { prop_id, prop_num }).map(({ name, isSuper }) => name + (isSuper ? '!' : ''));

  // The prize matches gift 1, which trades places with the gift at the pressed index 2. The same
  // `gifts` are passed again below, so reordering them in place would break the next expectation.
  expect(namesFor(2, 2, 50_000)).toEqual(['gift 3', 'gift 2', 'gift 1!']);
  expect(namesFor(1, 2, 3000)).toEqual(['gift 1!', 'gift 2', 'gift 3']);
  // The prize is none of the three gifts shown on the cards.
  expect(namesFor(0, 1, 20)).toEqual(['钻石x20', 'gift 2', 'gift 3']);
});

test('the text about a great hand is split into its scoring items at the spaces, except for one at the end', () => {
  // Without the trimming, the space at the end would add an empty third item.
  expect([scoringItems('清一色 自摸 '), scoringItems('碰碰胡')]).toEqual([['清一色', '自摸'], ['碰碰胡']]);
});

test('the player can close the celebration of a great hand even if its tiles can’t be shown', async () => {
  const time = setClock(new VirtualClock());
  const logError = vi.spyOn(log, 'error').mockReturnValue();
  Object.assign(hub, createUiServices());
  onTestFinished(app.run());
  setSession({ gameData: new mjDataBase() });

  const form = (await hub.uiManager.getUiFrmPromise('uigameBigHu'))!;
  const failure = new Error('no such tile');
  // `showHand` gets here after two waits of 0.1 seconds, and the error becomes a rejected promise
  // that `reload` logs. `showButtons` runs independently and shows the button after 0.6 seconds.
  vi.spyOn(form, 'setHandPai').mockImplementation(() => {
    throw failure;
  });

  form.show({ huname: '清一色', extra_data: '清一色 自摸 ' });
  await time.pass(1000);
  expect(form.btnNext.activeInTree).toBe(true);
  expect(logError).toHaveBeenCalledWith(expect.anything(), failure);
});

test('when a win is shown, only the winners’ hands are turned face up', () => {
  const data = new mjDataBase();
  setSession({ gameData: data });
  const { board } = data;
  for (const seat of board.seats) seat.hand = tiles('??');

  // All four players get the same tiles, so only `huNames` can decide whose hand is revealed.
  const players = board.seats.map((_, pSite) => ({
    pSite,
    handNum: 2,
    paiArr: [12, 11].map((paiVal) => ({ paiVal, paiflg: 0 })),
    lpaiVal: 0,
    lpaiflg: 0,
    angNum: 0,
    angArr: [],
  }));

  // Names are trimmed before they are checked, so the spaces around 清一色 don't matter, while an
  // empty name means no win.
  revealWinners(board, { players, huNames: ['', ' 清一色 ', '', ''] });
  expect(board.seats.map(({ hand }) => hand.map(({ value, facing }) => [value, facing]))).toEqual(
    [0, 1, 2, 3].map((site) =>
      site === 1
        ? [
            [12, 'up'],
            [11, 'up'],
          ]
        : [
            [0, undefined],
            [0, undefined],
          ],
    ),
  );
});
