/*
 * Runs getHaveDahuData on results whose hands are encoded here, and checks both its return value
 * and what it adds to the result.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { log } from '../../engine/log.ts';
import { encodePaiData } from './bestHand.ts';
import { getHaveDahuData } from './greatHands.ts';

/**
 * Both ids are also written into the text below as four-byte numbers, so they must change
 * together.
 */
const [ME, FRIEND] = [1, 2];
const hand = encodePaiData({ handspaiArr: [{ val: 21, flg: 0 }], lpaiVal: 22, txt: '清一色' });
/**
 * Data about high-value hands (大胡) of two players. The second player's hand is empty, because they haven't won with
 * one.
 */
const both = `0201000000${hand}020000000000`;

// 30 digits are 15 bytes: 5 for the count and the first id, then only 10 of the first hand, so
// reading fails before danFanData is set.
test.each([
  ['shows the high-value hand that the player has won with', both, hand, true],
  ['shows no high-value hand if the player’s own hand is empty', both, '0000', false],
  ['shows no high-value hand if the player’s own hand is missing', both, undefined, false],
  ['shows no high-value hand if no player has won with one', '', hand, false],
  ['shows no high-value hand if the data about these hands is truncated', both.slice(0, 30), hand, false],
])('%s', (_, extradata, dan_pai_data, isShown) => {
  setSession({ myUid: ME });
  log.write = () => {};

  const result = { extradata, players: [{ user_id: FRIEND }, { user_id: ME, dan_pai_data }] };
  expect([getHaveDahuData(result), 'isShowDaHu' in result]).toEqual([isShown, isShown]);

  if (isShown)
    expect(result).toMatchObject({
      dahuData: [
        { uid: ME, txt: '清一色' },
        { uid: FRIEND, txt: '' },
      ],
    });
});
