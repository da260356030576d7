/*
 * Checks how a recorded hand becomes table messages again. Two tests run event lists through
 * `replayMessages`, one directly and one after a round trip through the file's bytes, and the last
 * calls `raisesIn` alone. The deal message comes first in each result, even when no deal was
 * recorded.
 */
import { expect, test } from 'vitest';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { common } from '../protocol/common.ts';
import { type ReplayData, readReplay, writeReplay } from './replayFile.ts';
import { raisesIn, replayMessages } from './replayMessages.ts';
import { recordMessage } from './sentMessages.ts';

test('a replay shows the scores of a single move after that move, and leaves out those at the end of the hand', () => {
  const move = (operCode: number, value: number) => {
    return { operCode, pSite: 0, paiArr: [{ paiVal: value, paiflg: 0, paiIndex: 0, paifrom: 0 }] };
  };

  const scores = (...list: number[]) => ({ operCode: common.OPT_RESULT, pSite: 0, scores: list });
  const operList = [
    move(110, 5),
    move(Opt_Enum_MJ.OPT_AGANG, 5),
    scores(3, -3),
    move(Opt_Enum_MJ.OPT_CHU_PAI, 5),
    scores(8, -8),
  ];

  // Without a `change` in their step, `messageOf` would drop both moves.
  const steps = { 200: { change: () => {} }, 204: { change: () => {} } };
  const messages = replayMessages(
    { operList, zhuangSite: 0, touzArr: [], playerNum: 2 } as unknown as ReplayData,
    steps,
  );
  // 110 is the deal. Only the last scores, 8 and -8, are missing.
  expect(messages.map(({ id, message }) => message.scores ?? id)).toEqual([110, 204, [3, -3], 200]);
});

test('a recorded message is replayed exactly as it was sent, and a move with the same code isn’t taken for one', () => {
  const text = '清一色 自摸';
  const { id, message } = common.create(common.PIAOFEN, {
    zhuangSite: -1,
    scoreArr: [{ pSite: 2, strContent: text, fenArr: [{ flag: -7, count: 100 }] }],
  });
  // Its first tile has value 5 instead of the mark -1, so it counts as a move, which the empty
  // steps then drop.
  const move = { operCode: id, pSite: 0, paiArr: [{ paiVal: 5, paiflg: 0, paiIndex: 200, paifrom: 0 }] };
  const file = writeReplay({ operList: [recordMessage(common, id, message), move] });
  const [, ...messages] = replayMessages(readReplay(file), {});
  expect(messages).toEqual([{ id, message }]);
});

// Negative raises become 0, but a list without any raise above 0 becomes empty.
test.each([
  [[0, 0, 0, 0], []],
  [
    [-1, 0, 2, 1],
    [0, 0, 2, 1],
  ],
])('in a replay, recorded stake raises of %j are shown as %j', (jiaPiaoArr, raises) => {
  expect(raisesIn({ jiaPiaoArr } as unknown as ReplayData)).toEqual(raises);
});
