import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { log } from '../../engine/log.ts';
import { encodePaiData } from './bestHand.ts';
import { getHaveDahuData } from './greatHands.ts';

const [ME, FRIEND] = [1, 2];
const hand = encodePaiData({ handspaiArr: [{ val: 21, flg: 0 }], lpaiVal: 22, txt: '清一色' });
/** Two players, of whom the second has won with nothing great. */
const both = `0201000000${hand}020000000000`;

test.each([
  ['a great hand', both, hand, true],
  ['another one has it', both, '0000', false],
  ['nothing is told of the own one', both, undefined, false],
  ['nobody has one', '', hand, false],
  ['it breaks off', both.slice(0, 30), hand, false],
])('%s', (_, extradata, dan_pai_data, isShown) => {
  globalData.myUid = ME;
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
