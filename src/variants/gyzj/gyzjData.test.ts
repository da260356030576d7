/*
 * Checks `gyzjData` on its own, with hand-made tiles and result texts instead of a running table:
 * which tiles a declared hand bars from being tapped, and which words the settlement shows.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { handOf } from '../../table/board/Board.ts';
import { tiles, tileValues } from '../../table/board/notation.ts';
import { storeWinnerTexts } from '../../table/client/end.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { allWords } from '../../table/protocol/resultWords.ts';
import { gyzjData } from './table.ts';

test.each([
  ['9筒', '9筒'],
  ['5筒 9筒', '5筒 9筒'],
  ['', ''],
])(
  'a player who has declared a ready hand can only tap tiles that are offered for discarding (offered: %s, tappable: %s)',
  (offered, touched) => {
    const data = new gyzjData();
    const own = data.board.seats[0]!;
    Object.assign(own, { hand: tiles('234万 55筒'), drawn: tiles('9筒'), declared: 0 });

    // Creates a client without running its constructor. The fixed `offer` takes precedence over
    // whatever the prototype defines, and its `discards` are what the test varies.
    const gameClient = Object.create(mjClientBase.prototype, { offer: { value: { discards: tileValues(offered) } } });
    setSession({ mySite: 0, gameClient });

    const tappable = handOf(own).filter((tile) => !data.isBarred(tile));
    expect(tappable.map(({ value }) => value)).toEqual(tileValues(touched));
  },
);

test('the settlement says who discarded the winning tile, and leaves out the server’s own list of score parts', () => {
  const data = new gyzjData();
  // Colons separate the patterns from what follows. `大对子:5分` keeps just the pattern, `:点炮:胡分-5`
  // has none but names the discarder, and `::鸡分-1` leaves no words.
  const texts = ['大对子:5分', ':点炮:胡分-5', '::鸡分-1'].map((strContent, pSite) => ({ pSite, strContent }));
  storeWinnerTexts(data, texts);
  expect([0, 1, 2].map((seat) => allWords(data.resultWords(seat)))).toEqual([['大对子'], ['点炮'], []]);
});

test('after a draw, the settlement also says that the player’s hand wasn’t ready', () => {
  setSession({ mySite: 0 });
  const data = new gyzjData();
  // The message contains only `未叫嘴`; `黄庄` has to be added by `resultWords`.
  storeWinnerTexts(data, [{ pSite: 0, strContent: ':未叫嘴' }]);
  expect(allWords(data.resultWords(0))).toEqual(['黄庄', '未叫嘴']);
});
