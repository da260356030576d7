/*
 * Opens the windows of these tables through the real UI services and checks what they show or
 * which option a click returns. Before each test, a virtual clock, fresh services and a running
 * app are set up; the test then puts its data into the session, opens a window by name and drives
 * it through its methods or click listeners. The session has to be filled first, because the
 * windows work on the data of the current hand.
 */
import { beforeEach, expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { tileName, tileValues } from '../../table/board/notation.ts';
import type { Option } from '../../table/client/offer.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import { CODE } from './codes.ts';
import './forms.ts';
import { zodiacData } from './zodiacData.ts';

let time: VirtualClock;

beforeEach(() => {
  time = new VirtualClock();
  setClock(time);
  Object.assign(hub, createUiServices());
  // Without a rule for the room there is no highest multiple, so reachesCap returns false for any
  // win.
  D.roomRule = {};
  setSession({ gameID: 4146 });
  const stop = app.run();

  // Vitest runs the returned function after each test. It stops the app and empties the canvas, so
  // that windows of one test don't remain for the next.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

test.each([
  // The list shows all flowers as a single tile. The most valuable tiles come first; those of equal value are in tile
  // order.
  ['春夏 258筒', '', '春2筒5筒8筒', '共10张'],
  ['春夏 12345678筒 鼠牛', '春', '1筒2筒3筒4筒5筒6筒7筒8筒鼠牛', '共24张'],
])('the tiles that a hand waits for are listed: %s', async (waits, beside, listed, count) => {
  const data = new zodiacData();
  setSession({ gameData: data });

  // With equal multiples, sortByValue falls back to tile order. Two copies of each tile are left,
  // so the first case counts 5 × 2 = 10 and the second 12 × 2 = 24. Both flowers are included,
  // although they are merged into one tile.
  const paiArr = tileValues(waits).map((paiVal) => ({ paiVal, paiflg: 0, paiBeiShu: 4, leavenum: 2 }));
  // The key is the discard after which the hand is ready. It must equal the argument of
  // click_tingByval below.
  data.tingArr.set(1, { chuPai: 1, tingcnt: paiArr.length, paiArr });

  const form = (await hub.uiManager.getUiFrmPromise('uigame12xzting' as 'uiGameting'))!;
  form.click_tingByval(1);

  // The nodes of listed tiles are named after the tile's value, so their names can be turned back
  // into notation.
  const names = ({ children }: Node) => children.map(({ name }) => tileName(Number(name))).join('');
  expect([names(form.aside), names(form.tingparent), form.count.text]).toEqual([beside, listed, count]);
});

test('while the player holds the button, the list follows the number of tiles that are left', async () => {
  const data = new zodiacData();
  setSession({ gameData: data });
  const form = (await hub.uiManager.getUiFrmPromise('uigame12xzting' as 'uiGameting'))!;

  // Returns false while the list is hidden, otherwise the text with the number of tiles. Thus one
  // value shows both whether the list is open and whether it was refreshed.
  const countAfterUpdate = (leavenum: number) => {
    data.canHuArr = { chuPai: 0, tingcnt: 1, paiArr: [{ paiVal: 5, paiflg: 0, paiBeiShu: 4, leavenum }] };
    form.setbtn_ting(true);
    return form.tingroot.active && form.count.text;
  };
  expect(countAfterUpdate(3)).toBe(false);
  UIEventListener.Get(form.btnting).onPress!(true);
  expect([countAfterUpdate(2), countAfterUpdate(1)]).toEqual(['共2张', '共1张']);
  UIEventListener.Get(form.btnting).onPress!(false);
  expect(countAfterUpdate(0)).toBe(false);
});

test.each(['uiGame12xzOper', 'uiGameSexzOper'])(
  'a single tap on the button in %s sets the first of two flowers aside',
  async (panel) => {
    setSession({ gameData: new zodiacData(), mySite: 0 });

    const form = (await hub.uiManager.getUiFrmPromise(panel as 'UiGameOper'))!;
    const options = tileValues('春夏').map(
      (paiVal): Option => ({ operCode: CODE.FLOWER_BUTTON, flgAuto: 0, paiNum: 1, paiArr: [{ paiVal, paiflg: 0 }] }),
    );
    let answer: Option | undefined;

    form.ask_oper_select(options, (option) => {
      answer = option;
    });

    // The button is found by the name of its art. At these tables CODE.FLOWER_BUTTON is removed
    // from the kong button, so the offer belongs to this one, and firstOption answers with the
    // first flower without asking further.
    UIEventListener.Get(form.root.child('buhua')!).onClick!(null!);
    expect(answer).toBe(options[0]);
  },
);

test('a tap on the tile above a button makes a kong with this tile', async () => {
  setSession({ gameData: new zodiacData(), mySite: 0 });

  const form = (await hub.uiManager.getUiFrmPromise('uiGame12xzOper' as 'UiGameOper'))!;
  const options = tileValues('鼠牛').map(
    (paiVal): Option => ({ operCode: Opt_Enum_MJ.OPT_AGANG, flgAuto: 0, paiNum: 1, paiArr: [{ paiVal, paiflg: 0 }] }),
  );
  let answer: Option | undefined;

  form.ask_oper_select(options, (option) => {
    answer = option;
  });

  // Each kong has its own button here, in the order of the options, so the second tile must answer
  // with the second option.
  const tiles = form.root.children.map((button) => button.child('tile')!);
  UIEventListener.Get(tiles[1]!).onClick!(null!);
  expect(answer).toBe(options[1]);
});

test.each([
  [false, ['-50', '-30', '+50', '+30']],
  [true, ['-80', '+50', '+30']],
])(
  'a player who pays two winners sees each payment, but only the total in a replay (is a replay: %s)',
  async (isReplay, sums) => {
    // The index serves as user and as seat. Seat 0 pays 50 + 30 = 80: during a game this appears
    // as -50 and -30, in a replay as -80.
    const players = [-80, 50, 30].map((real_score, user_id) => ({ user_id, real_score }));
    const deskPlayers = players.map(({ user_id: uid }, site) => ({ uid, site }));
    setSession({ gameData: new zodiacData(), mySite: 0, deskPlayers, IsReplaying: isReplay });

    const form = (await hub.uiManager.getUiFrmPromise('uigame12xzHuType' as 'uigamegoldscore'))!;
    form.show();
    // The sums are read right after the call, while the virtual clock stands still, so none of
    // them has had time to disappear.
    void form.showScore({ players } as HandScores);
    expect(form.root.children.map((sum) => sum.component(Label)!.text)).toEqual(sums);
  },
);

test('a player’s doubled gains each take only one line, so that none of them covers the next one', async () => {
  const gain = (real_score: number) => [{ user_id: 0, real_score, is_double: 1 }];
  const deskPlayers = [{ uid: 0, site: 0 }];
  setSession({ gameData: new zodiacData(), mySite: 0, deskPlayers, IsReplaying: false });
  const form = (await hub.uiManager.getUiFrmPromise('uigame12xzHuType' as 'uigamegoldscore'))!;
  form.show();
  // The total of 320,000 consists of two gains of 160,000. Each must appear as one label that
  // includes the note about doubling, so two labels are expected rather than four.
  void form.showScore({ players: gain(320_000), players2: [gain(160_000), gain(160_000)] } as never);
  expect(form.root.children.map((sum) => sum.component(Label)!.text)).toEqual(['+16万(加倍)', '+16万(加倍)']);
});

test.each([
  ['the player', { user: 0, amounts: [50, -30], lowest: '+50' }],
  ['another player', { user: 1, amounts: [-50, -30], lowest: '+30' }],
])('a golden bell appears below all amounts of %s, so that it covers none of them', async (_, example) => {
  const { user, amounts, lowest } = example;
  const deskPlayers = [0, 1].map((site) => ({ uid: site, site }));
  const gameData = Object.assign(new zodiacData(), { bells: [2, 2] });
  setSession({ gameData, mySite: 0, deskPlayers, IsReplaying: false });
  const form = (await hub.uiManager.getUiFrmPromise('uigame12xzHuType' as 'uigamegoldscore'))!;
  form.show();
  // Isn't awaited, because the display goes on while the next statement moves the virtual clock.
  void form.showScore({ players: [], players2: amounts.map((real_score) => [{ user_id: user, real_score }]) } as never);
  await time.pass(600);

  // Sums that have been hidden by now don't count. Although negative amounts were sent, the ones
  // still visible are +30 and +50; they are sorted because their order among the nodes doesn't
  // matter here.
  const sums = form.root.children.filter((sum) => sum.active);
  expect(sums.map((sum) => sum.component(Label)!.text).toSorted()).toEqual(['+30', '+50']);
  const sumsWithBell = sums.filter((sum) => sum.child('bell'));
  expect(sumsWithBell.map((sum) => sum.component(Label)!.text)).toEqual([lowest]);
});
